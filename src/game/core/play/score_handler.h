// Calculates the score of a running level. A cell earns points once, when it first contains its correct
// digit. It earns fewer points the longer the player has waited, and more if it completes a row, column or
// box.
#pragma once

#include <map>
#include <optional>
#include <tuple>

#include "game/core/board/board_model.h"

namespace game {

// The points for each variant and difficulty. Several versions of these values can exist. Get() uses version
// 0 if there is no entry for the requested version.
class ScoreHandlersSettings {
 public:
  struct ModeSettings {
    int MaxBasePoints = 0;  // for a digit that is placed without delay
    int MinBasePoints = 0;  // for a digit that is placed after a long delay
    // The time in seconds until the points decrease for the first time, and between further decreases.
    int BPDecreasementPeriod = 1;
    int BPDecreasementValue = 0;  // the number of points that are lost each time
  };

  // Throws std::invalid_argument if `BPDecreasementPeriod` isn't greater than 0.
  void Set(base::GameMode mode, base::LevelDifficulty difficulty, int version, const ModeSettings& settings);
  std::optional<ModeSettings> Get(base::GameMode mode, base::LevelDifficulty difficulty, int version) const;

 private:
  std::map<std::tuple<base::GameMode, base::LevelDifficulty, int>, ModeSettings> _modes;
};

class ScoreHandler {
 public:
  // `model` must exist longer than the handler. If `settings` has no entry for this type of level, correct
  // digits earn no points.
  ScoreHandler(BoardModel& model, const ScoreHandlersSettings& settings, const IGameplayRules& rules);

  int Score() const { return _score; }
  int CalcPoints() const;  // what a correct digit would earn now, without bonuses
  base::Signal<int> ScoreChanged;

 private:
  void OnCellChanged(const CellChangedMeta& meta);
  int GetScore(EventType type) const;

  BoardModel& _model;
  ScoreHandlersSettings::ModeSettings _settings;
  int _score;
  float _elapsedFromLastActionTime = 0;
  base::Subscription _cellChanged;
  base::Subscription _timerTick;
};

using IScoreHandler = ScoreHandler;

}  // namespace game
