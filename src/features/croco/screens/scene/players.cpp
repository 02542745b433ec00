#include "features/croco/screens/scene/players.h"

#include "base/runtime.h"
#include "engine/motion/animate.h"
#include "engine/text/text.h"
#include "features/croco/rules/crossing.h"
#include "features/events/content/event_assets.h"

namespace croco {

namespace {
constexpr std::uint32_t UserFigure = 0;

// How far from the first crocodile a player's figure lands if it misses.
constexpr int MaxHorizontalMiss = 20;
constexpr int MinVerticalMiss = 50;
constexpr int VerticalMissRange = 20;

engine::Tween SquashTo(engine::Node& node, const JumpSettings::Squash& squash, const JumpSettings& jump) {
  return engine::ScaleTo(node, squash.Scale, squash.Duration).SetEase(jump.JumpEase);
}

// Appends a squat and a jump to the sequence, for one figure or for all of them.
void AppendJump(engine::Sequence& sequence, engine::Node& node, const JumpSettings& jump,
                engine::Tween jumpTween, Action onTakeOff) {
  sequence.Append(SquashTo(node, jump.SquattingBeforeJump, jump))
      .AppendCallback(std::move(onTakeOff))
      .Append(jumpTween.SetEase(jump.JumpEase));
  for (const JumpSettings::Squash& squash : {jump.JumpScale1, jump.JumpScale2, jump.JumpScale3})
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

void CrocoQuestEventScreenPlayer::RunFailAnimationOnStartPoint(base::Vec2 destination,
                                                               const JumpSettings& jump) {
  base::Random& random = base::Runtime::Current().random;
  destination.x += random.Range(-float{MaxHorizontalMiss}, float{MaxHorizontalMiss});
  destination.y -= static_cast<float>(MinVerticalMiss + random.Range(0, VerticalMissRange));
  RaiseEvent("startPointFailStart");
  engine::Sequence fallSequence = engine::MakeSequence(*this);
  AppendJump(fallSequence, node(), jump,
             engine::JumpTo(node(), destination, jump.JumpFailValue, jump.JumpFailDuration),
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
  _flock = node().AddChild("flock");
  _flock->SetPosition(FlockPosition());

  const std::size_t figuresCount = enemies.size() + 1;
  std::size_t slotIndex = 0;
  _players[UserFigure] = CreateFigure(assets.OwnText("um_croco_me"), settings.UserColor, settings.UserSize,
                                      GetSlot(slotIndex, figuresCount));
  _players[UserFigure]->node().SetName("me");
  for (const auto& [figure, name] : enemies) {
    ++slotIndex;
    _players.emplace(figure, CreateFigure(name, GetColourKey(figure), settings.EnemySize,
                                          GetSlot(slotIndex, figuresCount)));
  }
}

const std::string& CrocoQuestEventScreenPlayers::GetColourKey(std::uint32_t figure) const {
  constexpr std::uint32_t firstEnemy = UserFigure + 1;
  const std::vector<std::string>& palette = _settings->BackgroundsPalette;
  return palette[(figure - firstEnemy) % palette.size()];
}

auto CrocoQuestEventScreenPlayers::CreateFigure(const std::string& name, const std::string& colourKey,
                                                base::Vec2 size, Slot slot) -> Figure {
  auto& figure = _settings->PlayerTemplate.Make<CrocoQuestEventScreenPlayer>(*_flock);
  figure.node().SetAsFirstSibling();  // behind the earlier figures
  figure.node().SetPosition(slot.Position);
  figure.Configure(name, _assets->Colour(colourKey), size);
  figure.ShowName(slot.IsInFront);
  figure.SetSoundPlayer([assets = _assets](std::string_view id) { assets->PlaySound(id); });
  return figure;
}

Slot CrocoQuestEventScreenPlayers::GetSlot(std::size_t index, std::size_t figuresCount) const {
  return GetFinalPlayerPosition(_settings->LinesPatterns, _settings->ExtraOffsetY, static_cast<int>(index),
                                static_cast<int>(figuresCount));
}

base::Vec2 CrocoQuestEventScreenPlayers::FlockPosition() const {
  if (const auto* crocodile = _crocodiles->GetCrocodile(_currentPosition - 1))
    return crocodile->PlayersPosition();
  const base::Rect point = (_currentPosition == 0 ? _startPoint : _finishPoint)->BoundsIn(node());
  return {point.x, point.y};
}

// Removes the figures that have dropped out, and returns them. Each figure represents several bots. If many
// bots but only a few figures have dropped out, adds extra figures that only play the falling animation.
auto CrocoQuestEventScreenPlayers::RemoveFailedPlayers(const FlockMove& move) -> std::vector<Figure> {
  std::vector<Figure> failedFigures;
  const auto removeFigure = [&](std::uint32_t figure) {
    if (auto player = _players.extract(figure)) failedFigures.push_back(player.mapped());
  };
  if (move.HasPlayerFailed) removeFigure(UserFigure);
  for (const std::uint32_t figure : move.FailedEnemies) removeFigure(figure);

  const int minFailedFigures =
      static_cast<int>(std::min<std::int64_t>(move.FailedBotsCount, _settings->MinimalFailedCountPerMove));
  const int missingFigures = minFailedFigures - static_cast<int>(move.FailedEnemies.size());
  if (missingFigures > 0) AddExtraFailedFigures(static_cast<std::uint32_t>(missingFigures), failedFigures);
  return failedFigures;
}

void CrocoQuestEventScreenPlayers::AddExtraFailedFigures(std::uint32_t extraFigures,
                                                         std::vector<Figure>& failedFigures) {
  base::Random& random = base::Runtime::Current().random;
  for (const std::string& name : GenerateNames(extraFigures, random)) {
    const std::size_t figuresBefore = _players.size() + failedFigures.size();
    failedFigures.push_back(CreateFigure(name, random.Choose(_settings->BackgroundsPalette),
                                         _settings->EnemySize,
                                         GetSlot(figuresBefore, figuresBefore + extraFigures)));
  }
}

void CrocoQuestEventScreenPlayers::MoveToNextPoint(const FlockMove& move, Action onMoveDone) {
  _jump.Kill();
  _flock->SetScale(1);
  const CrocoQuestEventScreenCrocodile* previousCrocodile = _crocodiles->GetCrocodile(_currentPosition - 1);
  ++_currentPosition;
  ClipVariation variation;
  for (const Figure& failedFigure : RemoveFailedPlayers(move)) {
    DropFigure(*failedFigure, previousCrocodile, variation);
    variation = {.Delay = variation.Delay + _settings->FallInterval, .IsMirrored = !variation.IsMirrored};
  }
  AnimateJump(std::move(onMoveDone));
}

// `crocodile` is null if the figure falls at the start point.
void CrocoQuestEventScreenPlayers::DropFigure(CrocoQuestEventScreenPlayer& figure,
                                              const CrocoQuestEventScreenCrocodile* crocodile,
                                              ClipVariation variation) {
  engine::Node& newParent = crocodile ? crocodile->LosePlayersHolder() : node();
  figure.node().SetParent(&newParent, engine::KeepTransform::World);
  figure.node().SetAsFirstSibling();
  constexpr bool isNameShown = true;
  figure.ShowName(isNameShown);
  if (crocodile)
    figure.RunFailAnimationOnCroco(variation);
  else
    figure.RunFailAnimationOnStartPoint(FlockPosition(), _settings->JumpSettings);
}

void CrocoQuestEventScreenPlayers::AnimateJump(Action onMoveDone) {
  const JumpSettings& jump = _settings->JumpSettings;
  const auto onTakeOff = [this] {
    _assets->PlaySound(Sounds::JumpPlayers);
    MoveFiguresToSlots();
  };
  const auto onLanded = [this, onMoveDone = std::move(onMoveDone)] {
    if (auto* reachedCrocodile = _crocodiles->GetCrocodile(_currentPosition - 1))
      reachedCrocodile->OnPlayersDown();
    onMoveDone();
  };
  _jump = engine::MakeSequence(*this);
  AppendJump(_jump, *_flock, jump,
             engine::JumpTo(*_flock, FlockPosition(), jump.JumpValue, jump.JumpDuration), onTakeOff);
  _jump.AppendCallback(onLanded)
      .Append(SquashTo(*_flock, jump.BounceScale1, jump))
      .Append(SquashTo(*_flock, jump.BounceScale2, jump))
      .Append(engine::ScaleTo(*_flock, 1, jump.BounceScaleReleaseDuration).SetEase(jump.JumpEase));
}

void CrocoQuestEventScreenPlayers::MoveFiguresToSlots() {
  for (std::size_t slotIndex = 0; const auto& [id, figure] : _players) {
    const Slot slot = GetSlot(slotIndex++, _players.size());
    engine::MoveTo(figure->node(), slot.Position, _settings->JumpSettings.JumpDuration)
        .SetEase(engine::Ease::Linear);
    figure->ShowName(slot.IsInFront);
  }
}

}  // namespace croco
