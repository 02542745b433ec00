#include "base/seeded_random.h"

#include <gtest/gtest.h>

#include <climits>

#include "base/base64.h"

namespace base {
namespace {

TEST(SeededRandom, GivesTheNumbersThatStoredCodesRelyOn) {
  using Three = std::array<int, 3>;
  for (const auto& [seed, first] : {std::pair{1, Three{534011718, 237820880, 1002897798}},
                                    {-1, {534011718, 237820880, 1002897798}},
                                    {0, {1559595546, 1755192844, 1649316166}},
                                    {INT_MAX, {1559595546, 1755192844, 1649316172}},
                                    {INT_MIN, {1559595546, 1755192844, 1649316172}}}) {
    SeededRandom random(seed);
    for (const int number : first) EXPECT_EQ(random.Next(), number) << seed;
  }
  SeededRandom random(1);
  for (const int number : {24, 11, 46, 77, 65}) EXPECT_EQ(random.Next(100), number);
}

TEST(SeededRandom, AnEmptyRangeCostsADrawAndABadOneNone) {
  SeededRandom random(1);
  EXPECT_EQ(random.Next(1, 1), 1);
  EXPECT_THROW(random.Next(-1), std::out_of_range);
  EXPECT_EQ(random.Next(), 237820880);
  // Such a wide range takes two random numbers. The first one, 534011718, becomes negative because the second
  // one, 237820880, is even. The result is then scaled from 2^32 − 3 values to the requested range.
  EXPECT_EQ(SeededRandom(1).Next(INT_MIN, INT_MAX), -534011720);
}

TEST(Base64, PadsAndRefusesWhatIsCutOrForeign) {
  for (const auto& [plain, coded] :
       {std::pair{"", ""}, {"M", "TQ=="}, {"Ma", "TWE="}, {"\xFB\xFF!", "+/8h"}}) {
    EXPECT_EQ(ToBase64(AsBytes(plain)), coded);
    EXPECT_EQ(AsText(FromBase64(coded).value()), plain);
  }
  for (const char* bad : {"TQ=", "T===", "T=Q=", "TQ!A"}) EXPECT_FALSE(FromBase64(bad)) << bad;
}

}  // namespace
}  // namespace base
