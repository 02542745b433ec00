// Calculates the score of a running level. A cell earns points once, when it first contains its correct
// digit. The more time has passed since the previous correct digit, the fewer points it earns. Completing a
// row, column or box earns a bonus.
#pragma once

#include <map>
#include <optional>
#include <tuple>

#include "game/core/board/board_model.h"

namespace game {

// The points for each variant and difficulty. There can be several versions, and the remote configuration
// selects one (see IGameplayRules::ScoreBalanceVersion()). If that version has no entry, Get() uses version
// 0.
class ScoreHandlersSettings {
 public:
  struct ModeSettings {
    int MaxBasePoints = 0;  // for a digit that is placed without delay
    int MinBasePoints = 0;  // for a digit that is placed after a long delay
    // The points decrease each time this many seconds have passed.
    int BPDecreasementPeriod = 1;
    int BPDecreasementValue = 0;  // how many points are lost each time
  };

  // Throws std::invalid_argument if `BPDecreasementPeriod` isn't greater than 0.
  void Set(base::GameMode mode, base::LevelDifficulty difficulty, int version, const ModeSettings& settings);
  std::optional<ModeSettings> Get(base::GameMode mode, base::LevelDifficulty difficulty, int version) const;

 private:
  std::map<std::tuple<base::GameMode, base::LevelDifficulty, int>, ModeSettings> _settingsOfMode;
};

class ScoreHandler {
 public:
  // `model` must outlive this object. If `settings` has no entry for the level's variant and difficulty,
  // correct digits earn no points.
  ScoreHandler(BoardModel& model, const ScoreHandlersSettings& settings, const IGameplayRules& rules);

  int Score() const { return _score; }
  int CalcPoints() const;  // the points for a correct digit placed now, without bonuses
  base::Signal<int> ScoreChanged;

 private:
  void OnCellChanged(const CellChangedMeta& change);
  int GetScore(EventType rewardedEvents) const;

  BoardModel& _model;
  ScoreHandlersSettings::ModeSettings _settings;
  int _score;
  float _elapsedFromLastActionTime = 0;
  base::Subscription _cellChanged;
  base::Subscription _timerTick;
};

using IScoreHandler = ScoreHandler;

}  // namespace game
