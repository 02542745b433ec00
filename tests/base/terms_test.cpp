#include <gtest/gtest.h>

#include "base/terms/constants.h"
#include "base/terms/game_modes.h"
#include "base/terms/keys.h"

namespace base {
namespace {

TEST(Terms, DifficultiesAreOrderedFromEasyToUndefined) {
  EXPECT_EQ(AllLevelDifficulties.front(), LevelDifficulty::Easy);
  EXPECT_EQ(AllLevelDifficulties.back(), LevelDifficulty::Undefined);
}

TEST(Terms, GameModesAndTypesConvertToStoredNames) {
  EXPECT_EQ(ParseEnum<GameMode>("EvenOdd"), GameMode::EvenOdd);
  EXPECT_FALSE(ParseEnum<GameMode>("evenodd"));
  EXPECT_EQ(ToAnalyticsString(GameType::EventsLimited), "event");
  EXPECT_THROW(ToAnalyticsString(GameType::SudokuOfTheDay), std::out_of_range);
}

TEST(Terms, OnlySudokuVariantsHaveTutorials) {
  EXPECT_EQ(GetGameMode(GetTutorialType(GameMode::Killer)), GameMode::Killer);
  EXPECT_THROW(GetTutorialType(GameMode::MathPuzzle), std::invalid_argument);
  EXPECT_EQ(GetKeyValueKey(GameMode::Kakuro), "KakuroTutorialShown");
  EXPECT_EQ(GetKeyValueKey(GameMode::MathPuzzle), "");
}

TEST(Terms, ConstantsKeepTheirStoredSpelling) {
  // The key begins with a Cyrillic letter that looks like a "c".
  EXPECT_EQ(ExtendedParams::IsCheckCellsEnabled.substr(0, 2), "\xD1\x81");
  EXPECT_EQ(Colors::HintPopupBlueBack.ToHex(), "#0072E3FF");
}

}  // namespace
}  // namespace base
