// Calculates the score of a running level. Each cell earns points once, when it is first correct. The longer
// the player takes for it, the fewer points it earns. Completing a row, column or box earns a bonus.
#pragma once

#include <map>
#include <optional>
#include <tuple>

#include "game/core/board/board_model.h"

namespace game {

// The points for each kind of Sudoku and difficulty. There can be several versions, one of which is selected
// by the remote configuration. Get() uses version 0 if that version has no entry.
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
  // `model` must outlive this object. If `settings` has no entry for this kind of level, digits earn no
  // points.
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
