#include "features/math/rules/math_level_session.h"

#include "base/runtime.h"
#include "features/math/rules/math_puzzle_analytics.h"

namespace math {

void MathLevelSession::Start() {
  if (_isContinued) return MathPuzzleAnalytics::SendMathContinueGame(_gridSize, _levelNumber);
  _progress.SetTime1S(0);
  MathPuzzleAnalytics::SendMathStartAnyGame(_gridSize, _levelNumber);
}

void MathLevelSession::ReportQuit() const {
  MathPuzzleAnalytics::SendMathQuitGame(_gridSize, _levelNumber);
}

void MathLevelSession::ReportWin() const {
  MathPuzzleAnalytics::SendMathFinishAnyGame(_gridSize, _levelNumber, _progress.Time1S());
}

void MathLevelSession::SaveTiles(std::vector<std::int16_t> positions) {
  _level.SavedData = std::move(positions);
  _progress.OnLevelUpdated(_level);
}

void MathLevelSession::ResumeTimer() {
  PauseTimer();
  _playingSince = base::Runtime::Current().clock->UtcNow();
}

void MathLevelSession::PauseTimer() {
  const base::DateTime now = base::Runtime::Current().clock->UtcNow();
  if (_playingSince && now > *_playingSince)
    _progress.SetTime1S(_progress.Time1S() + static_cast<int>((now - *_playingSince).TotalSeconds()));
  _playingSince.reset();
}

}  // namespace math
