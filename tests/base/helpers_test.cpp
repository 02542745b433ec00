#include <gmock/gmock.h>

#include <map>

#include "base/collections.h"
#include "base/collisions.h"
#include "base/flags.h"
#include "base/text_tags.h"

namespace base {
namespace {

using testing::ElementsAre;

TEST(Collections, RemovingAMissingElementReturnsTheDefault) {
  const int byDefault = 9;
  std::vector numbers{1, 2, 3, 4};
  for (const int invalidIndex : {-1, 4})
    EXPECT_EQ(GetValueAndRemove(numbers, invalidIndex, byDefault), byDefault);
  EXPECT_EQ(GetValueAndRemove(numbers, 1), 2);
  EXPECT_EQ(GetLastAndRemove(numbers), 4);
  EXPECT_EQ(GetFirstAndRemove(numbers), 1);
  EXPECT_EQ(GetLastAndRemove(numbers), 3);
  EXPECT_EQ(GetLastAndRemove(numbers, byDefault), byDefault);
}

TEST(Collections, FindAndRemoveElementsInAMapOfLists) {
  std::map<int, std::vector<char>> letters{{1, {'a', 'b', 'a'}}};
  EXPECT_TRUE(RemoveSafelyFromList(letters, 1, 'a'));
  EXPECT_FALSE(RemoveSafelyFromList(letters, 1, 'c'));
  EXPECT_FALSE(RemoveSafelyFromList(letters, 2, 'a'));
  EXPECT_THAT(GetSafely(letters, 1), ElementsAre('b', 'a'));
  EXPECT_THAT(GetSafely(letters, 2, {'z'}), ElementsAre('z'));
}

TEST(Collections, KeepOnlyTheFirstOfEqualElements) {
  std::vector<std::string> fruits;
  for (const char* fruit : {"pear", "fig", "pear", "plum"}) AddOnce(fruits, fruit);
  EXPECT_THAT(fruits, ElementsAre("pear", "fig", "plum"));
  const auto hasFourLetters = [](const std::string& fruit) { return fruit.size() == 4; };
  EXPECT_FALSE(AddOnce(fruits, "lime", hasFourLetters));
  const auto firstLetter = [](const std::string& fruit) { return fruit[0]; };
  EXPECT_THAT(DistinctBy(fruits, firstLetter), ElementsAre("pear", "fig"));
}

TEST(Collections, AddOnceIgnoresNullPointers) {
  std::vector<const int*> pointers;
  EXPECT_FALSE(AddOnce(pointers, nullptr));
}

TEST(Collections, SplitListIntoPartsOfEqualSizeAndARemainder) {
  const std::vector numbers{1, 2, 3, 4, 5};
  const auto pairs = SplitList(numbers, 2);
  ASSERT_EQ(pairs.size(), 3u);
  EXPECT_EQ(pairs[1][0], 3);
  EXPECT_EQ(pairs[2].size(), 1u);
  EXPECT_THROW(SplitList(numbers, 0), std::invalid_argument);
}

TEST(Collections, ChooseRandomlyAmongMatchingElements) {
  const std::vector numbers{1, 2, 3, 4, 5};
  const auto isOdd = [](int number) { return number % 2 == 1; };
  Random random(1);
  std::set<int> chosen;
  for (int i = 0; i < 50; ++i) chosen.insert(ChooseIf(random, numbers, isOdd));
  EXPECT_THAT(chosen, ElementsAre(1, 3, 5));
  const auto isNegative = [](int number) { return number < 0; };
  EXPECT_EQ(ChooseIf(random, numbers, isNegative, -1), -1);
}

TEST(Flags, CheckForAnyOrAllBitsAndCountThem) {
  EXPECT_TRUE(HasFlag(0b110, 0b011));
  EXPECT_FALSE(HasFlag(0b110, 0b001));
  EXPECT_FALSE(HasFlagFast(0b110, 0b011));
  EXPECT_TRUE(HasFlagFast(0b111, 0b011));
  for (const auto& [lowestBits, setBits] : {std::pair{0, 0}, {2, 2}, {3, 2}, {64, 3}})
    EXPECT_EQ(CountBits(0b1011, lowestBits), setBits) << lowestBits;
}

TEST(Collisions, ABoxStopsJustBeforeAnObstacle) {
  const Rect obstacle{0, 0, 2, 2};
  const float gapBeforeObstacle = 0.0085f;
  const Vec2 right{1, 0}, left{-1, 0}, up{0, 1}, down{0, -1};
  const Vec2 hitsNothing{};
  struct Movement {
    Vec2 start, step, direction, stepToObstacle;
  };
  for (const auto& [start, step, direction, stepToObstacle] : {
           Movement{{-3, 0}, {2, 0}, right, {2 - gapBeforeObstacle, 0}},
           Movement{{-3, 0}, {1.9f, 0}, right, hitsNothing},
           Movement{{3, 0}, {-2, 0}, left, {-1 + gapBeforeObstacle, 0}},
           Movement{{0, -2}, {0, 2}, up, {0, 1 - gapBeforeObstacle}},
           Movement{{0, 5}, {0, -4}, down, {0, -3 + gapBeforeObstacle}},
       }) {
    const Rect box{start.x, start.y, 1, 1};
    const Vec2 actualStep = AllowableDistanceXY(obstacle, box, step, direction);
    EXPECT_TRUE(EqualsXY(actualStep, stepToObstacle, 1e-5f)) << stepToObstacle.x;
    const bool hitsObstacle = stepToObstacle != hitsNothing;
    EXPECT_EQ(IntersectsXY(obstacle, box, step), hitsObstacle) << stepToObstacle.x;
  }
}

TEST(Collisions, OnlyStepsAlongAnAxisAreChecked) {
  const Rect obstacle{0, 0, 2, 2}, box{-3, 0, 1, 1};
  const Vec2 stepIntoObstacle{2, 0}, diagonal{0.7071f, 0.7071f}, hitsNothing{};
  EXPECT_EQ(AllowableDistanceXY(obstacle, box, stepIntoObstacle, diagonal), hitsNothing);
}

TEST(Collisions, PointsAreEqualOnlyBelowTheTolerance) {
  const float tolerance = 0.5f;
  EXPECT_FALSE(EqualsXY({0, 0}, {0, tolerance}, tolerance));
}

TEST(TextTags, NameColourAndSize) {
  EXPECT_EQ(ToStringColorize("{0}", Colour{1, 0.5f, 0, 2}), "<color=#FF8000FF>{0}</color>");
  EXPECT_EQ(ToStringSized(ToStringColorize("a", "red"), 12.1f), "<size=12.1><color=red>a</color></size>");
}

}  // namespace
}  // namespace base
