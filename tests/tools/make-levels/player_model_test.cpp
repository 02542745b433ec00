#include "tools/make-levels/player_model.h"

#include <gtest/gtest.h>

#include "tests/support/folders.h"
#include "tools/make-levels/level_kinds.h"

namespace make_levels {
namespace {

TEST(PlayerModel, HarderLevelsHaveALongerTimeLimitAndALowerWinRate) {
  const LevelKind &classic = LevelKinds[0], &killer = LevelKinds[2];
  for (const LevelKind& kind : {classic, killer}) {
    double secondsForEasierLevels = 0;
    for (const NamedDifficulty& difficulty : Difficulties) {
      const Collection collection =
          ReadCollection(test::CheckoutFolder() / "assets/levels", kind, difficulty);
      double totalSeconds = 0;
      for (const Level& level : collection.levels)
        totalSeconds += TypicalSeconds(collection.stepNames, level);
      const double seconds = totalSeconds / static_cast<double>(collection.levels.size());
      EXPECT_GT(TimeLimitMinutes(seconds), TimeLimitMinutes(secondsForEasierLevels))
          << NameOf(kind, difficulty);
      EXPECT_LT(WinRate(seconds), WinRate(secondsForEasierLevels)) << NameOf(kind, difficulty);
      secondsForEasierLevels = seconds;
    }
  }
}

TEST(PlayerModel, HalfOfAllPlayersFinishWithinTheTypicalTime) {
  constexpr double TypicalTime = 600;
  EXPECT_DOUBLE_EQ(SecondsForFastest(0.5, TypicalTime), TypicalTime);
  EXPECT_NEAR(SecondsForFastest(0.25, TypicalTime), 0.72 * TypicalTime, 1);
}

TEST(PlayerModel, RefusesUnknownSteps) {
  const std::vector<std::string> stepNames{"guessing"};
  EXPECT_THROW(TypicalSeconds(stepNames, {.steps = {1}}), std::runtime_error);
}

}  // namespace
}  // namespace make_levels
