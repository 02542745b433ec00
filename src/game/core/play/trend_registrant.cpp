#include "game/core/play/trend_registrant.h"

namespace game {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;

void TrendRegistrant::StartNewGame(GameType type, GameMode mode, LevelDifficulty difficulty) {
  Report({TrendDataType::StartGame, type, mode, difficulty, true});
}
void TrendRegistrant::Win(GameType type, GameMode mode, LevelDifficulty difficulty, bool isWin) {
  Report({TrendDataType::Win, type, mode, difficulty, isWin});
}
void TrendRegistrant::Score(GameType type, GameMode mode, LevelDifficulty difficulty, int score) {
  Report({TrendDataType::ScorePoints, type, mode, difficulty, score});
}
void TrendRegistrant::MistakesCount(GameType type, GameMode mode, LevelDifficulty difficulty, int mistakes) {
  Report({TrendDataType::Mistakes, type, mode, difficulty, mistakes});
}
void TrendRegistrant::Time(GameType type, GameMode mode, LevelDifficulty difficulty, float timePlayed) {
  Report({TrendDataType::GameTime, type, mode, difficulty, timePlayed});
}
void TrendRegistrant::DcWin(GameType type, GameMode mode, LevelDifficulty difficulty, base::DateTime date) {
  Report({TrendDataType::DcWin, type, mode, difficulty, date});
}

}  // namespace game
