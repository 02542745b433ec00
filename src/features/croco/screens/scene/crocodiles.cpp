#include "features/croco/screens/scene/crocodiles.h"

#include "base/runtime.h"

namespace croco {

using CrocodileState = CrocoQuestScreenCrocodileState;

namespace {
// Each inactive crocodile starts to breathe after a random delay of up to this many seconds, so that they
// don't breathe in unison.
constexpr float MaxInactiveDelay = 1.6f;

std::string EventOf(CrocodileState state, std::string_view ending) {
  constexpr std::array Names{"inactive", "active", "done"};
  return std::string(Names.at(static_cast<std::size_t>(state) - 1)).append(ending);
}
}  // namespace

void CrocoQuestEventScreenCrocodile::Describe(engine::Fields& fields) {
  fields("direction", _directionRoot);
  fields("loseHolder", _losePlayersHolder);
}

void CrocoQuestEventScreenCrocodile::Configure(bool isMirrored, State state, base::Vec2 playersOffset) {
  const base::Vec2 facing{isMirrored ? -1.f : 1.f, 1};
  _directionRoot->SetScale(facing);
  _losePlayersHolder->SetPosition(playersOffset * facing);
  _state = state;
  const float delay =
      state == State::Inactive ? base::Runtime::Current().random.Range(0.f, MaxInactiveDelay) : 0;
  Raise(EventOf(state, "Prepare"));
  Raise(EventOf(state, "Play"), {.Delay = delay});
}

void CrocoQuestEventScreenCrocodile::SetNewState(State state) {
  if (std::exchange(_state, state) == state || state == State::Inactive) return;
  Raise(state == State::Done ? "activeToDone" : "inactiveToActive");
}

bool CrocoQuestEventScreenCrocodile::OnCue(std::string_view key) {
  if (key != "applied") return false;
  if (_state != State::Inactive) Raise(EventOf(_state, "Play"));
  return true;
}

// --- CrocoQuestEventScreenCrocodiles

Path CrocoQuestEventScreenCrocodiles::Show(const CrocodilesSettings& settings, int totalLevels, int levelsWon,
                                           const AnimatedPiece::Sound& sounds) {
  node().DestroyChildren();
  _crocodiles.clear();
  for (int level = 1; level < totalLevels; ++level) {
    auto& crocodile = settings.Layout.Make<CrocoQuestEventScreenCrocodile>(node());
    crocodile.node().SetName("crocodile_" + std::to_string(level));
    crocodile.node().SetAsFirstSibling();  // lower crocodiles are in front
    crocodile.SetSounds(sounds);
    _crocodiles.emplace_back(crocodile);
  }
  const base::Vec2 size = _crocodiles.empty() ? base::Vec2{} : _crocodiles.front()->node().Size();
  Path path = LayOutPath(settings, static_cast<int>(_crocodiles.size()), size, node().Size().x);
  for (int index = 0; const Path::Place& place : path.Crocodiles) {
    CrocoQuestEventScreenCrocodile& crocodile = *GetCrocodile(index++);
    crocodile.node().SetScale(path.Coefficient);
    crocodile.node().SetPosition(place.Position);
    const CrocodileState state = index < levelsWon    ? CrocodileState::Done
                                 : index == levelsWon ? CrocodileState::Active
                                                      : CrocodileState::Inactive;
    crocodile.Configure(place.IsMirrored, state, settings.PlayersOffset);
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
