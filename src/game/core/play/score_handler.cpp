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
  for (const int candidateVersion : {version, 0})
    if (const auto foundSettings = _settingsOfMode.find({mode, difficulty, candidateVersion});
        foundSettings != _settingsOfMode.end())
      return foundSettings->second;
  return std::nullopt;
}

namespace {

constexpr int MultiplierPerZone = 5;

// Returns the flags of all zones of `cell` (its row, column, box and so on) that contain a cell which has
// never had its correct digit. These zones don't earn a bonus yet. If mistakes aren't checked, the board
// reports a full zone as complete even if digits are wrong, and the player would earn the bonus again after
// correcting them.
EventType FindWrongZones(const BoardModel& model, int cell) {
  const auto wasEverCorrect = [&cells = model.Cells()](int cellIndex) {
    return cells.IsCellRewarded(cellIndex) || cells.GetCell(cellIndex) == cells.GetCellAnswer(cellIndex);
  };
  EventType wrongZones = EventType::None;
  model.Zones().ForEachZone(cell, [&](const BoardZones::Zone& zone) {
    if (!std::ranges::all_of(zone.Cells, wasEverCorrect)) wrongZones |= zone.CompletionFlag;
  });
  return wrongZones;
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

void ScoreHandler::OnCellChanged(const CellChangedMeta& meta) {
  BoardModelCells& cells = _model.Cells();
  const int index = cells.IndexOf(meta.CellPosition);
  if (cells.GetCell(index) != cells.GetCellAnswer(index) || cells.IsCellRewarded(index)) return;
  cells.SetRewardedCell(index);
  if (meta.Type == EventType::Update) return;
  _score += GetScore(meta.Type & ~FindWrongZones(_model, index));
  ScoreChanged.Invoke(_score);
  LevelStatistics& statistics = _model.Data().Statistics;
  statistics.LastActionTime = statistics.TimePlayed;
}

int ScoreHandler::CalcPoints() const {
  const float decreaseCount =
      std::floor(_elapsedFromLastActionTime / static_cast<float>(_settings.BPDecreasementPeriod));
  const float points = static_cast<float>(_settings.MaxBasePoints) -
                       static_cast<float>(_settings.BPDecreasementValue) * decreaseCount;
  return static_cast<int>(std::clamp(points, static_cast<float>(_settings.MinBasePoints),
                                     static_cast<float>(_settings.MaxBasePoints)));
}

int ScoreHandler::GetScore(EventType eventType) const {
  int multiplier = 0;
  for (const EventType zoneFlag :
       {EventType::NonetComplete, EventType::HLineComplete, EventType::VLineComplete})
    if (Has(eventType, zoneFlag)) multiplier += MultiplierPerZone;
  if (Has(eventType, EventType::Hint)) return _settings.MaxBasePoints + multiplier * CalcPoints();
  return CalcPoints() * std::max(1, multiplier);
}

}  // namespace game
