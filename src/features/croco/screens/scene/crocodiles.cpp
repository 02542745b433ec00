#include "features/croco/screens/scene/crocodiles.h"

#include <algorithm>

#include "base/runtime.h"
#include "engine/text/text.h"

namespace croco {

using CrocodileState = CrocoQuestScreenCrocodileState;

namespace {
// Each inactive crocodile starts to breathe after a random delay of up to this many seconds, so that they
// don't breathe in unison.
constexpr float MaxInactiveDelay = 1.6f;

std::string GetEventKey(CrocodileState state, std::string_view suffix) {
  constexpr std::array StateNames{"inactive", "active", "done"};
  return std::string(StateNames.at(static_cast<std::size_t>(state) - 1)).append(suffix);
}

CrocodileState GetCrocodileState(int level, int levelsWon) {
  if (level < levelsWon) return CrocodileState::Done;
  return level == levelsWon ? CrocodileState::Active : CrocodileState::Inactive;
}

void ShowOneChild(const engine::Node& parent, int index) {
  const auto children = parent.Children();
  const int count = static_cast<int>(std::ssize(children));
  for (int i = 0; i < count; ++i) children[static_cast<std::size_t>(i)]->SetActive(i == index % count);
}
}  // namespace

void CrocoQuestEventScreenCrocodile::Describe(engine::Fields& fields) {
  fields("direction", _directionRoot);
  fields("loseHolder", _losePlayersHolder);
}

void CrocoQuestEventScreenCrocodile::Configure(bool isMirrored, State state, base::Vec2 playersOffset) {
  const base::Vec2 directionScale{isMirrored ? -1.f : 1.f, 1};
  _directionRoot->SetScale(directionScale);
  _losePlayersHolder->SetPosition(playersOffset * directionScale);
  _state = state;
  const float breathingDelay =
      state == State::Inactive ? base::Runtime::Current().random.Range(0.f, MaxInactiveDelay) : 0;
  RaiseEvent(GetEventKey(state, "Prepare"));
  RaiseEvent(GetEventKey(state, "Play"), {.Delay = breathingDelay});
}

void CrocoQuestEventScreenCrocodile::SetNewState(State state) {
  if (state == _state) return;
  _state = state;
  if (state == State::Inactive) return;
  RaiseEvent(state == State::Done ? "activeToDone" : "inactiveToActive");
}

bool CrocoQuestEventScreenCrocodile::OnCue(std::string_view key) {
  if (key != "applied") return false;
  if (_state != State::Inactive) RaiseEvent(GetEventKey(_state, "Play"));
  return true;
}

// --- CrocoQuestEventScreenCrocodiles

void CrocoQuestEventScreenCrocodiles::CreateCrocodiles(const engine::Template& layout, int count,
                                                       const AnimatedPiece::SoundPlayer& playSound) {
  node().DestroyChildren();
  _crocodiles.clear();
  for (int level = 1; level <= count; ++level) {
    auto& crocodile = layout.Make<CrocoQuestEventScreenCrocodile>(node());
    crocodile.node().SetName("crocodile_" + std::to_string(level));
    crocodile.node().SetAsFirstSibling();  // lower crocodiles are in front
    crocodile.SetSoundPlayer(playSound);
    // Older packs have crocodiles without numbers.
    if (engine::Node* number = crocodile.node().FindDeep("number")) {
      number->SetActive(true);
      number->Find("level")->Get<engine::Text>()->SetText(std::to_string(level));
    }
    // In older packs, all sleeping crocodiles have the same head.
    if (const engine::Node* heads = crocodile.node().FindDeep("asleep")) ShowOneChild(*heads, level - 1);
    _crocodiles.emplace_back(crocodile);
  }
}

Path CrocoQuestEventScreenCrocodiles::Show(const CrocodilesSettings& settings, int totalLevels, int levelsWon,
                                           const AnimatedPiece::SoundPlayer& playSound) {
  const int count = std::max(0, totalLevels - 1);
  CreateCrocodiles(settings.Layout, count, playSound);
  const base::Vec2 crocodileSize = _crocodiles.empty() ? base::Vec2{} : _crocodiles.front()->node().Size();
  Path path = CalculatePath(settings, count, crocodileSize, node().Size().x);
  for (int index = 0; index < count; ++index) {
    const Path::CrocodilePose& pose = path.Crocodiles[static_cast<std::size_t>(index)];
    CrocoQuestEventScreenCrocodile& crocodile = *GetCrocodile(index);
    crocodile.node().SetScale(path.Coefficient);
    crocodile.node().SetPosition(pose.Position);
    const int level = index + 1;
    crocodile.Configure(pose.IsMirrored, GetCrocodileState(level, levelsWon), settings.PlayersOffset);
  }
  return path;
}

CrocoQuestEventScreenCrocodile* CrocoQuestEventScreenCrocodiles::GetCrocodile(int index) const {
  return index >= 0 && index < std::ssize(_crocodiles) ? _crocodiles[static_cast<std::size_t>(index)].Get()
                                                       : nullptr;
}

void CrocoQuestEventScreenCrocodiles::MoveToNextPoint(int newActiveIndex) {
  if (auto* previous = GetCrocodile(newActiveIndex - 1)) previous->SetNewState(CrocodileState::Done);
  if (auto* reached = GetCrocodile(newActiveIndex)) reached->SetNewState(CrocodileState::Active);
}

}  // namespace croco
