// The player's attempt at a level. Saves the positions of the tiles and the playing time, and reports the
// attempt to analytics.
#pragma once

#include "base/date_time.h"
#include "features/math/rules/math_progress.h"

namespace math {

class MathLevelSession {
 public:
  // `gridSize` is the number of cells in a row.
  MathLevelSession(MathProgress& progress, MpLevelData level, int gridSize)
      : _progress(progress),
        _level(std::move(level)),
        _gridSize(gridSize),
        _levelNumber(progress.LevelNum()),
        _isContinued(_level.HasChanges()) {}

  void Start();  // reports the start, and resets the playing time if the level is new
  void ReportQuit() const;
  void ReportWin() const;

  void SaveTiles(std::vector<std::int16_t> positions);
  void ResumeTimer();
  void PauseTimer();  // adds the time since ResumeTimer() to the level's playing time

 private:
  MathProgress& _progress;
  MpLevelData _level;
  const int _gridSize;
  const int _levelNumber;
  const bool _isContinued;  // false if the player is starting the level for the first time
  std::optional<base::DateTime> _playingSince;  // empty while the timer is paused
};

}  // namespace math
