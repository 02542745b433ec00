// Reports the start and result of each level to the feature that shows messages after a win, for example
// about a new best time.
#pragma once

#include <optional>
#include <string>
#include <variant>

#include "base/date_time.h"
#include "base/terms/game_terms.h"

namespace game {

enum class TrendDataType {
  None = 0,
  Win = 1,
  ScorePoints = 2,
  Mistakes = 3,
  GameTime = 4,
  DcWin = 5,
  StartGame = 6
};

struct TrendRawData {
  TrendDataType DataType = TrendDataType::None;
  base::GameType GameType = base::GameType::Default;
  base::GameMode GameMode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  std::variant<bool, int, float, base::DateTime> Value;  // the type depends on `DataType`
};

class ITrendEventObserver {
 public:
  virtual ~ITrendEventObserver() = default;
  virtual void OnEvent(const TrendRawData& event) = 0;
};

class TrendRegistrant {
 public:
  explicit TrendRegistrant(ITrendEventObserver* observer) : _observer(observer) {}

  void StartNewGame(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty);
  void Win(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty, bool isWin);
  void Score(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty, int score);
  void MistakesCount(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty,
                     int mistakes);
  void Time(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty, float timePlayed);
  void DcWin(base::GameType type, base::GameMode mode, base::LevelDifficulty difficulty, base::DateTime date);

 private:
  void Report(const TrendRawData& event) {
    if (_observer) _observer->OnEvent(event);
  }

  ITrendEventObserver* _observer;  // null if the feature `trends` is missing
};

}  // namespace game
