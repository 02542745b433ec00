// The game modes that players can choose, and functions that convert modes and types to the values that
// tutorials, analytics and notifications use.
#pragma once

#include <array>
#include <string_view>

#include "base/enum_names.h"
#include "base/terms/game_terms.h"

namespace base {

inline constexpr auto AllGameTypes = GetEnumValues<GameType>();
inline constexpr auto AllGameModes = GetEnumValues<GameMode>();
inline constexpr auto AllLevelDifficulties = GetEnumValues<LevelDifficulty>();

// The main game mode, and the modes that are offered besides it.
struct GameModeHelper {
  static constexpr GameMode CurrentGameMode = GameMode::Classic;
  static constexpr std::array AdditionalGameModes{GameMode::Killer};
};

enum class TutorialType {
  ClassicSudoku = 1,
  KillerSudoku = 2,
  JigsawSudoku = 3,
  MoreLessSudoku = 4,
  Kakuro = 5,
  EvenOddSudoku = 6,
  MathPuzzle = 7
};

enum class StatisticsPeriod { Today = 0, ThisWeek = 1, ThisMonth = 2, ThisYear = 3, AllTime = 4 };

// These functions throw an exception if they have no result for the given value.
TutorialType GetTutorialType(GameMode mode);
GameMode GetGameMode(TutorialType type);
std::string_view ToAnalyticsString(GameType type);
std::string_view ToAnalyticsString(StatisticsPeriod period);
std::string_view GetNotificationIconName(GameMode mode = GameModeHelper::CurrentGameMode);

// Returns the preference key under which earlier versions stored whether this mode's tutorial had been shown.
// Returns an empty string if the mode had no tutorial.
std::string_view GetKeyValueKey(GameMode mode);

}  // namespace base
