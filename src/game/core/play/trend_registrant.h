// Feeds the statistics' trends with the facts of a game: started, won or lost, and with what result.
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
  std::variant<bool, int, float, base::DateTime> Value;  // its type is fixed by DataType
};

class ITrendEventObserver {
 public:
  virtual ~ITrendEventObserver() = default;
  virtual void OnEvent(const TrendRawData& record) = 0;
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
  void Tell(const TrendRawData& record) {
    if (_observer) _observer->OnEvent(record);
  }

  ITrendEventObserver* _observer;  // none: nobody wants to know
};

}  // namespace game
