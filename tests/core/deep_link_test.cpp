#include "core/device/deep_link.h"

#include <gtest/gtest.h>

namespace core {
namespace {

TEST(DeepLink, ParsesOnlyLinksIntoTheGame) {
  const std::pair<const char*, const char*> cases[] = {
      {"vardimontsudoku://Croco?EventId=42&x", "vardimontsudoku://croco?eventid=42&x="},
      {"sudoku://t?a=1&b&c=&=d&a=2&e=f=g", "sudoku://t?a=1&b=&c=&e=f=g"},
      {"ssudoku://x?", "ssudoku://x"},
      {"https://example.org/croco", ""},
      {"sudoku://", ""},
      {"a?b=sudoku://croco", ""},
      {"a:?x://b", ""},
      {"croco", ""}};
  for (const auto& [text, expectedLink] : cases) {
    const auto link = DeepLink::Parse(text);
    EXPECT_EQ(link ? link->ToString() : "", expectedLink) << text;
  }
}

TEST(DeepLink, AcceptsOnlyTheGivenTargets) {
  EXPECT_TRUE(DeepLink::Parse("sudoku://Universal", {"tournaments", "universal"}));
  EXPECT_FALSE(DeepLink::Parse("sudoku://tournaments/", {"tournaments", "universal"}));
}

TEST(DeepLink, ReturnsOnlyValidNumbersThatFitTheType) {
  const DeepLink link = *DeepLink::Parse("sudoku://x?id=42&big=4294967296&minus=-1&word=4a&empty=");
  EXPECT_EQ(link.Number<std::uint32_t>("id"), 42u);
  EXPECT_EQ(link.Number<int>("minus"), -1);
  for (const char* key : {"big", "minus", "word", "empty", "absent"})
    EXPECT_FALSE(link.Number<std::uint32_t>(key)) << key;
  EXPECT_FALSE(link.Find("empty")->Value);
}

}  // namespace
}  // namespace core
