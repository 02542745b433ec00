// The running score: a cell earns points once, when it first holds its digit; fewer the longer the player
// waited, more when a row, column or box is complete with it.
#pragma once

#include <map>
#include <optional>
#include <tuple>

#include "game/core/board/board_model.h"

namespace game {

// The points of each kind of game. A balance version without its own row uses that of version 0.
class ScoreHandlersSettings {
 public:
  struct ModeSettings {
    int MaxBasePoints = 0;         // at once
    int MinBasePoints = 0;         // however long the player waited
    int BPDecreasementPeriod = 1;  // seconds a step
    int BPDecreasementValue = 0;   // points a step
  };

  // Throws std::invalid_argument for a period of 0 or less.
  void Set(base::GameMode mode, base::LevelDifficulty difficulty, int version, const ModeSettings& settings);
  std::optional<ModeSettings> Get(base::GameMode mode, base::LevelDifficulty difficulty, int version) const;

 private:
  std::map<std::tuple<base::GameMode, base::LevelDifficulty, int>, ModeSettings> _modes;
};

class ScoreHandler {
 public:
  // A game without settings for its kind is played without score. The model must outlive the handler.
  ScoreHandler(BoardModel& model, const ScoreHandlersSettings& settings, const IGameplayRules& rules);

  int Score() const { return _score; }
  int CalcPoints() const;  // what a right digit would earn now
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
