// Which modes the application offers, and the words by which analytics and tutorials know them.
#pragma once

#include <array>
#include <string_view>

#include "base/enum_names.h"
#include "base/terms/game_terms.h"

namespace base {

inline constexpr auto AllGameTypes = GetEnumValues<GameType>();
inline constexpr auto AllGameModes = GetEnumValues<GameMode>();
inline constexpr auto AllLevelDifficulties = GetEnumValues<LevelDifficulty>();

// The application's own mode, and those that it offers beside it.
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

// These throw for a value that has no such word.
TutorialType GetTutorialType(GameMode mode);
GameMode GetGameMode(TutorialType type);
std::string_view ToAnalyticsString(GameType type);
std::string_view ToAnalyticsString(StatisticsPeriod period);
std::string_view GetNotificationIconName(GameMode mode = GameModeHelper::CurrentGameMode);

// The preference under which earlier versions kept that the tutorial of a mode was shown; empty for a
// mode that had none.
std::string_view GetKeyValueKey(GameMode mode);

}  // namespace base
