#include "features/croco/screens/scene/players.h"

#include "base/runtime.h"
#include "engine/motion/animate.h"
#include "engine/text/text.h"
#include "features/croco/rules/crossing.h"
#include "features/events/content/event_assets.h"

namespace croco {

namespace {
constexpr std::uint32_t UserId = 0;

// A player who misses the first crocodile lands at this distance from it.
constexpr int MaxHorizontalMiss = 20;
constexpr int MinVerticalMiss = 50;
constexpr int VerticalMissRange = 20;

engine::Tween SquashTo(engine::Node& node, const JumpSettings::Squash& squash, const JumpSettings& jump) {
  return engine::ScaleTo(node, squash.Scale, squash.Duration).SetEase(jump.JumpEase);
}

// Adds a squat and a jump to an empty sequence, for one player or for the whole group.
void AppendJump(engine::Sequence& sequence, engine::Node& node, const JumpSettings& jump,
                engine::Tween jumpTween, Action onTakeOff) {
  sequence.Append(SquashTo(node, jump.SquattingBeforeJump, jump))
      .AppendCallback(std::move(onTakeOff))
      .Append(jumpTween.SetEase(jump.JumpEase));
  for (const JumpSettings::Squash& squash : {jump.TakeOffScale, jump.AscentScale, jump.DescentScale})
    sequence.Insert(jump.SquattingBeforeJump.Duration + squash.Delay, SquashTo(node, squash, jump));
}
}  // namespace

// --- CrocoQuestEventScreenPlayer

void CrocoQuestEventScreenPlayer::Describe(engine::Fields& fields) {
  fields("label", _label);
  fields("background", _background);
}

void CrocoQuestEventScreenPlayer::Configure(const std::string& name, base::Colour colour, base::Vec2 size) {
  node().SetSize(size);
  _label->SetText(name);
  _background->SetColour(colour);
}

void CrocoQuestEventScreenPlayer::ShowName(bool isShown) {
  _label->node().SetActive(isShown);
}

void CrocoQuestEventScreenPlayer::RunFailAnimationOnStartPoint(base::Vec2 crocodilePosition,
                                                               const JumpSettings& jump) {
  base::Random& random = base::Runtime::Current().random;
  base::Vec2 landingPoint = crocodilePosition;
  landingPoint.x += random.Range(-float{MaxHorizontalMiss}, float{MaxHorizontalMiss});
  landingPoint.y -= static_cast<float>(MinVerticalMiss + random.Range(0, VerticalMissRange));
  RaiseEvent("startPointFailStart");
  engine::Sequence fallSequence = engine::MakeSequence(*this);
  AppendJump(fallSequence, node(), jump,
             engine::JumpTo(node(), landingPoint, jump.JumpFailValue, jump.JumpFailDuration),
             [this] { PlaySoundId(Sounds::JumpPlayers); });
  fallSequence.AppendCallback([this] {
    node().SetScale(1);
    RaiseEvent("startPointFailTouch");
  });
}

bool CrocoQuestEventScreenPlayer::OnCue(std::string_view key) {
  if (key != "completed") return false;
  node().Destroy();
  return true;
}

// --- CrocoQuestEventScreenPlayers

void CrocoQuestEventScreenPlayers::Describe(engine::Fields& fields) {
  fields("start", _startPoint);
  fields("finish", _finishPoint);
  fields("crocodiles", _crocodiles);
}

void CrocoQuestEventScreenPlayers::Show(const PlayersSettings& settings, const events::EventAssets& assets,
                                        const Enemies& enemies, int levelsWon) {
  _settings = &settings;
  _assets = &assets;
  _currentPosition = levelsWon;
  _jump.Kill();
  _players.clear();
  node().DestroyChildren();
  _group = node().AddChild("flock");
  _group->SetPosition(GroupPosition());

  const std::size_t playersCount = enemies.size() + 1;
  std::size_t slotIndex = 0;
  _players[UserId] = CreatePlayer(assets.OwnText("um_croco_me"), settings.UserColor, settings.UserSize,
                                  GetSlot(slotIndex, playersCount));
  _players[UserId]->node().SetName("me");
  for (const auto& [enemyId, name] : enemies) {
    ++slotIndex;
    _players.emplace(enemyId, CreatePlayer(name, GetColourKey(enemyId), settings.EnemySize,
                                           GetSlot(slotIndex, playersCount)));
  }
}

const std::string& CrocoQuestEventScreenPlayers::GetColourKey(std::uint32_t enemyId) const {
  constexpr std::uint32_t firstEnemyId = UserId + 1;
  const std::vector<std::string>& palette = _settings->BackgroundsPalette;
  return palette[(enemyId - firstEnemyId) % palette.size()];
}

auto CrocoQuestEventScreenPlayers::CreatePlayer(const std::string& name, const std::string& colourKey,
                                                base::Vec2 size, Slot slot) -> PlayerRef {
  auto& player = _settings->PlayerTemplate.Make<CrocoQuestEventScreenPlayer>(*_group);
  player.node().SetAsFirstSibling();  // behind the earlier players
  player.node().SetPosition(slot.Position);
  player.Configure(name, _assets->Colour(colourKey), size);
  player.ShowName(slot.IsInFront);
  player.SetSoundPlayer([assets = _assets](std::string_view id) { assets->PlaySound(id); });
  return player;
}

Slot CrocoQuestEventScreenPlayers::GetSlot(std::size_t index, std::size_t playersCount) const {
  return GetFinalPlayerPosition(_settings->LinesPatterns, _settings->ExtraOffsetY, static_cast<int>(index),
                                static_cast<int>(playersCount));
}

base::Vec2 CrocoQuestEventScreenPlayers::GroupPosition() const {
  if (const auto* crocodile = _crocodiles->GetCrocodile(_currentPosition - 1))
    return crocodile->PlayersPosition();
  const base::Rect point = (_currentPosition == 0 ? _startPoint : _finishPoint)->BoundsIn(node());
  return {point.x, point.y};
}

// Removes the players that have dropped out, and returns them. Only a few of the bots are displayed. If too
// few of these have dropped out for the animation, creates extra bots that are only shown falling.
auto CrocoQuestEventScreenPlayers::RemoveFailedPlayers(const FailedPlayers& failed)
    -> std::vector<PlayerRef> {
  std::vector<PlayerRef> failedPlayers;
  const auto removePlayer = [&](std::uint32_t id) {
    if (auto player = _players.extract(id)) failedPlayers.push_back(player.mapped());
  };
  if (failed.IncludesUser) removePlayer(UserId);
  for (const std::uint32_t botId : failed.DisplayedBotIds) removePlayer(botId);

  const auto minFallingBots =
      std::min<std::int64_t>(failed.AllBotsCount, _settings->MinimalFailedCountPerMove);
  const std::int64_t missingBots = minFallingBots - std::ssize(failed.DisplayedBotIds);
  if (missingBots > 0) AddBotsToShowFalling(static_cast<std::uint32_t>(missingBots), failedPlayers);
  return failedPlayers;
}

void CrocoQuestEventScreenPlayers::AddBotsToShowFalling(std::uint32_t botsCount,
                                                        std::vector<PlayerRef>& failedPlayers) {
  base::Random& random = base::Runtime::Current().random;
  for (const std::string& name : GenerateNames(botsCount, random)) {
    const std::size_t playersInFront = _players.size() + failedPlayers.size();
    const Slot slotBehindThem = GetSlot(playersInFront, playersInFront + botsCount);
    const std::string colourKey = random.Choose(_settings->BackgroundsPalette);
    failedPlayers.push_back(CreatePlayer(name, colourKey, _settings->EnemySize, slotBehindThem));
  }
}

void CrocoQuestEventScreenPlayers::MoveToNextPoint(const FailedPlayers& failed, Action onMoveDone) {
  _jump.Kill();
  _group->SetScale(1);
  const CrocoQuestEventScreenCrocodile* previousCrocodile = _crocodiles->GetCrocodile(_currentPosition - 1);
  ++_currentPosition;
  ClipVariation variation;
  for (const PlayerRef& player : RemoveFailedPlayers(failed)) {
    StartFall(*player, previousCrocodile, variation);
    variation = {.Delay = variation.Delay + _settings->FallInterval, .IsMirrored = !variation.IsMirrored};
  }
  AnimateJump(std::move(onMoveDone));
}

// `crocodile` is null if the player falls at the start point.
void CrocoQuestEventScreenPlayers::StartFall(CrocoQuestEventScreenPlayer& player,
                                             const CrocoQuestEventScreenCrocodile* crocodile,
                                             ClipVariation variation) {
  engine::Node& parentOfFallen = crocodile ? crocodile->LosePlayersHolder() : node();
  player.node().SetParent(&parentOfFallen, engine::KeepTransform::World);
  player.node().SetAsFirstSibling();
  constexpr bool isNameShown = true;
  player.ShowName(isNameShown);
  if (crocodile)
    player.RunFailAnimationOnCroco(variation);
  else
    player.RunFailAnimationOnStartPoint(GroupPosition(), _settings->JumpSettings);
}

void CrocoQuestEventScreenPlayers::AnimateJump(Action onMoveDone) {
  const JumpSettings& jump = _settings->JumpSettings;
  const auto onTakeOff = [this] {
    _assets->PlaySound(Sounds::JumpPlayers);
    MovePlayersToSlots();
  };
  const auto onLanded = [this, onMoveDone = std::move(onMoveDone)] {
    if (auto* reachedCrocodile = _crocodiles->GetCrocodile(_currentPosition - 1))
      reachedCrocodile->OnPlayersDown();
    onMoveDone();
  };
  _jump = engine::MakeSequence(*this);
  AppendJump(_jump, *_group, jump,
             engine::JumpTo(*_group, GroupPosition(), jump.JumpValue, jump.JumpDuration), onTakeOff);
  _jump.AppendCallback(onLanded)
      .Append(SquashTo(*_group, jump.FirstBounceScale, jump))
      .Append(SquashTo(*_group, jump.SecondBounceScale, jump))
      .Append(engine::ScaleTo(*_group, 1, jump.BounceScaleReleaseDuration).SetEase(jump.JumpEase));
}

void CrocoQuestEventScreenPlayers::MovePlayersToSlots() {
  for (std::size_t slotIndex = 0; const auto& [id, player] : _players) {
    const Slot slot = GetSlot(slotIndex++, _players.size());
    engine::MoveTo(player->node(), slot.Position, _settings->JumpSettings.JumpDuration)
        .SetEase(engine::Ease::Linear);
    player->ShowName(slot.IsInFront);
  }
}

}  // namespace croco
