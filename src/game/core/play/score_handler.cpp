#include "game/core/play/score_handler.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "base/runtime.h"

namespace game {

using base::GameMode;
using base::LevelDifficulty;

void ScoreHandlersSettings::Set(GameMode mode, LevelDifficulty difficulty, int version,
                                const ModeSettings& settings) {
  if (settings.BPDecreasementPeriod <= 0) throw std::invalid_argument("BPDecreasementPeriod");
  _settingsOfMode[{mode, difficulty, version}] = settings;
}

std::optional<ScoreHandlersSettings::ModeSettings> ScoreHandlersSettings::Get(GameMode mode,
                                                                              LevelDifficulty difficulty,
                                                                              int version) const {
  constexpr int DefaultVersion = 0;
  for (const int candidateVersion : {version, DefaultVersion}) {
    const auto settings = _settingsOfMode.find({mode, difficulty, candidateVersion});
    if (settings != _settingsOfMode.end()) return settings->second;
  }
  return std::nullopt;
}

namespace {

constexpr int MultiplierPerZone = 5;

// Returns flags for the zones of `changedCell` (its row, column, box and so on) that contain a cell which has
// never been correct. These zones don't earn a bonus yet. The board may still report them as complete if
// mistakes aren't checked.
EventType FindUnsolvedZones(const BoardModel& model, int changedCell) {
  const BoardModelCells& cells = model.Cells();
  const auto wasEverCorrect = [&](int cell) {
    return cells.IsCellRewarded(cell) || cells.GetCell(cell) == cells.GetCellAnswer(cell);
  };
  EventType unsolvedZones = EventType::None;
  model.Zones().ForEachZone(changedCell, [&](const BoardZones::Zone& zone) {
    if (!std::ranges::all_of(zone.Cells, wasEverCorrect)) unsolvedZones |= zone.CompletionEvent;
  });
  return unsolvedZones;
}
}  // namespace

ScoreHandler::ScoreHandler(BoardModel& model, const ScoreHandlersSettings& settings,
                           const IGameplayRules& rules)
    : _model(model), _score(model.Data().Statistics.Score) {
  const LevelConfig& config = model.Config();
  const int version = rules.ScoreBalanceVersion();
  if (const auto foundSettings = settings.Get(config.Mode, config.Difficulty, version)) {
    _settings = *foundSettings;
  } else {
    base::LogError("ScoreHandler", "no scoring settings for this mode and difficulty");
  }
  _cellChanged = model.CellChanged.Subscribe([this](const CellChangedMeta& meta) { OnCellChanged(meta); });
  _timerTick = model.TimerTick.Subscribe(
      [this](float time) { _elapsedFromLastActionTime = time - _model.Data().Statistics.LastActionTime; });
}

void ScoreHandler::OnCellChanged(const CellChangedMeta& change) {
  BoardModelCells& cells = _model.Cells();
  const int cell = cells.IndexOf(change.CellPosition);
  const bool isCorrect = cells.GetCell(cell) == cells.GetCellAnswer(cell);
  if (!isCorrect || cells.IsCellRewarded(cell)) return;
  cells.SetRewardedCell(cell);
  // `Update` means that another cell in the cage has changed. This cell's digit was already there, for
  // example as a given, so it earns no points, now or later.
  const bool wasAlreadyCorrect = change.Type == EventType::Update;
  if (wasAlreadyCorrect) return;
  const EventType rewardedEvents = change.Type & ~FindUnsolvedZones(_model, cell);
  _score += GetScore(rewardedEvents);
  ScoreChanged.Invoke(_score);
  LevelStatistics& statistics = _model.Data().Statistics;
  statistics.LastActionTime = statistics.TimePlayed;
}

int ScoreHandler::CalcPoints() const {
  const auto secondsPerDecrease = static_cast<float>(_settings.BPDecreasementPeriod);
  const auto pointsPerDecrease = static_cast<float>(_settings.BPDecreasementValue);
  const auto minPoints = static_cast<float>(_settings.MinBasePoints);
  const auto maxPoints = static_cast<float>(_settings.MaxBasePoints);
  const float decreaseCount = std::floor(_elapsedFromLastActionTime / secondsPerDecrease);
  return static_cast<int>(std::clamp(maxPoints - pointsPerDecrease * decreaseCount, minPoints, maxPoints));
}

int ScoreHandler::GetScore(EventType rewardedEvents) const {
  int zoneMultiplier = 0;
  for (const EventType zoneFlag :
       {EventType::NonetComplete, EventType::HLineComplete, EventType::VLineComplete})
    if (Has(rewardedEvents, zoneFlag)) zoneMultiplier += MultiplierPerZone;
  if (Has(rewardedEvents, EventType::Hint)) return _settings.MaxBasePoints + zoneMultiplier * CalcPoints();
  return CalcPoints() * std::max(1, zoneMultiplier);
}

}  // namespace game
