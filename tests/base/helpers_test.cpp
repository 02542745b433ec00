#include <gmock/gmock.h>

#include <map>

#include "base/collections.h"
#include "base/collisions.h"
#include "base/flags.h"
#include "base/text_tags.h"

namespace base {
namespace {

using testing::ElementsAre;

TEST(Collections, TakeOutOnlyWhatIsThere) {
  std::vector list{1, 2, 3, 4};
  for (const int index : {-1, 4}) EXPECT_EQ(GetValueAndRemove(list, index, 9), 9);
  EXPECT_EQ(GetValueAndRemove(list, 1), 2);
  EXPECT_EQ(GetLastAndRemove(list), 4);
  EXPECT_EQ(GetFirstAndRemove(list), 1);
  EXPECT_EQ(GetLastAndRemove(list), 3);
  EXPECT_EQ(GetLastAndRemove(list, 9), 9);

  std::map<int, std::vector<char>> lists{{1, {'a', 'b', 'a'}}};
  EXPECT_TRUE(RemoveSafelyFromList(lists, 1, 'a'));
  EXPECT_FALSE(RemoveSafelyFromList(lists, 1, 'c'));
  EXPECT_FALSE(RemoveSafelyFromList(lists, 2, 'a'));
  EXPECT_THAT(GetSafely(lists, 1), ElementsAre('b', 'a'));
  EXPECT_THAT(GetSafely(lists, 2, {'z'}), ElementsAre('z'));
}

TEST(Collections, KeepTheFirstOfEqualOnes) {
  std::vector<std::string> words;
  for (const char* word : {"pear", "fig", "pear", "plum"}) AddOnce(words, word);
  EXPECT_FALSE(AddOnce(words, "lime", [](const std::string& other) { return other.size() == 4; }));
  EXPECT_THAT(words, ElementsAre("pear", "fig", "plum"));
  EXPECT_THAT(DistinctBy(words, [](const std::string& word) { return word[0]; }), ElementsAre("pear", "fig"));
  std::vector<const int*> pointers;
  EXPECT_FALSE(AddOnce(pointers, nullptr));
}

TEST(Collections, AreSplitAndDrawnFrom) {
  const std::vector list{1, 2, 3, 4, 5};
  const auto parts = SplitList(list, 2);
  ASSERT_EQ(parts.size(), 3u);
  EXPECT_EQ(parts[1][0], 3);
  EXPECT_EQ(parts[2].size(), 1u);
  EXPECT_THROW(SplitList(list, 0), std::invalid_argument);

  Random random(1);
  std::set<int> drawn;
  for (int i = 0; i < 50; ++i)
    drawn.insert(ChooseIf(random, list, [](int number) { return number % 2 == 1; }));
  EXPECT_THAT(drawn, ElementsAre(1, 3, 5));
  EXPECT_EQ(ChooseIf(
                random, list, [](int) { return false; }, -1),
            -1);
}

TEST(Flags, AnyOrAllBits) {
  EXPECT_TRUE(HasFlag(6, 3));
  EXPECT_FALSE(HasFlag(6, 1));
  EXPECT_FALSE(HasFlagFast(6, 3));
  EXPECT_TRUE(HasFlagFast(7, 3));
  for (const auto& [places, count] : {std::pair{0, 0}, {2, 2}, {3, 2}, {64, 3}})
    EXPECT_EQ(CountBits(0b1011, places), count) << places;
}

TEST(Collisions, ABoxStopsJustBeforeAnObstacle) {
  const Rect obstacle{0, 0, 2, 2};
  struct Case {
    Vec2 place, step, direction, shift;
  };
  for (const auto& [place, step, direction, shift] : {
           Case{{-3, 0}, {2, 0}, {1, 0}, {1.9915f, 0}},
           Case{{-3, 0}, {1.9f, 0}, {1, 0}, {}},
           Case{{3, 0}, {-2, 0}, {-1, 0}, {-0.9915f, 0}},
           Case{{0, -2}, {0, 2}, {0, 1}, {0, 0.9915f}},
           Case{{0, 5}, {0, -4}, {0, -1}, {0, -2.9915f}},
       }) {
    const Rect box{place.x, place.y, 1, 1};
    EXPECT_TRUE(EqualsXY(AllowableDistanceXY(obstacle, box, step, direction), shift, 1e-5f)) << shift.x;
    EXPECT_EQ(IntersectsXY(obstacle, box, step), shift != Vec2{}) << shift.x;
    EXPECT_EQ(AllowableDistanceXY(obstacle, box, step, {0.7071f, 0.7071f}), Vec2{});
  }
  EXPECT_FALSE(EqualsXY({0, 0}, {0, 0.5f}, 0.5f));
}

TEST(TextTags, NameColourAndSize) {
  EXPECT_EQ(ToStringColorize("{0}", Colour{1, 0.5f, 0, 2}), "<color=#FF8000FF>{0}</color>");
  EXPECT_EQ(ToStringSized(ToStringColorize("a", "red"), 12.1f), "<size=12.1><color=red>a</color></size>");
}

}  // namespace
}  // namespace base
