/*
 * Checks that the model turns longer typical solving times into longer time limits and lower win
 * rates, using the real level collections.
 */
#include "tools/make-levels/player_model.h"

#include <gtest/gtest.h>

#include "tests/support/folders.h"
#include "tools/make-levels/level_kinds.h"

namespace make_levels {
namespace {

TEST(PlayerModel, AHarderDifficultyGetsMoreTimeAndIsSolvedByFewer) {
  for (const LevelKind& kind : {LevelKinds[0], LevelKinds[2]}) {
    // Each difficulty is compared with the one before it, so `Difficulties` must be ordered from
    // easy to hard. The first one is compared with a time of zero.
    double before = 0;
    for (const NamedDifficulty& difficulty : Difficulties) {
      const Collection collection =
          ReadCollection(test::CheckoutFolder() / "assets/levels", kind, difficulty);
      double mean = 0;
      for (const Level& level : collection.levels)
        mean += TypicalSeconds(collection.stepNames, level) / static_cast<double>(collection.levels.size());
      EXPECT_GT(TimeLimitMinutes(mean), TimeLimitMinutes(before)) << NameOf(kind, difficulty);
      EXPECT_LT(WinRate(mean), WinRate(before));
      before = mean;
    }
  }
}

TEST(PlayerModel, HalfOfAllPlayersAreWithinTheTypicalTime) {
  EXPECT_DOUBLE_EQ(SecondsForFastest(0.5, 600), 600);
  EXPECT_NEAR(SecondsForFastest(0.25, 600), 432, 1);
  // A step name that the model doesn't know must throw instead of counting as no time.
  const std::vector<std::string> steps{"guessing"};
  EXPECT_THROW(TypicalSeconds(steps, {.steps = {1}}), std::runtime_error);
}

}  // namespace
}  // namespace make_levels
