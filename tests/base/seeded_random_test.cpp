#include "base/seeded_random.h"

#include <gtest/gtest.h>

#include <climits>

#include "base/base64.h"

namespace base {
namespace {

TEST(SeededRandom, CreatesTheSameNumbersForASeedInAllVersions) {
  struct Sequence {
    int seed;
    std::array<int, 3> firstNumbers;
  };
  for (const auto& [seed, firstNumbers] :
       {Sequence{1, {534011718, 237820880, 1002897798}}, Sequence{-1, {534011718, 237820880, 1002897798}},
        Sequence{0, {1559595546, 1755192844, 1649316166}},
        Sequence{INT_MAX, {1559595546, 1755192844, 1649316172}},
        Sequence{INT_MIN, {1559595546, 1755192844, 1649316172}}}) {
    SeededRandom random(seed);
    for (const int number : firstNumbers) EXPECT_EQ(random.Next(), number) << seed;
  }
  SeededRandom random(1);
  for (const int numberBelow100 : {24, 11, 46, 77, 65}) EXPECT_EQ(random.Next(100), numberBelow100);
}

TEST(SeededRandom, AnEmptyRangeUsesUpANumberButAnInvalidOneDoesNot) {
  constexpr int SecondNumberOfSeed1 = 237820880;
  SeededRandom random(1);
  EXPECT_EQ(random.Next(1, 1), 1);
  EXPECT_THROW(random.Next(-1), std::out_of_range);
  EXPECT_EQ(random.Next(), SecondNumberOfSeed1);
}

TEST(SeededRandom, CombinesTwoNumbersForAWideRange) {
  // For such a wide range, the second number (237820880) only determines the sign of the first one
  // (534011718). An even number makes the result negative. Mapping the result to the requested range changes
  // it slightly.
  EXPECT_EQ(SeededRandom(1).Next(INT_MIN, INT_MAX), -534011720);
}

TEST(Base64, EncodesWithPaddingAndRejectsInvalidText) {
  for (const auto& [plain, encoded] :
       {std::pair{"", ""}, {"M", "TQ=="}, {"Ma", "TWE="}, {"\xFB\xFF!", "+/8h"}}) {
    EXPECT_EQ(ToBase64(AsBytes(plain)), encoded);
    EXPECT_EQ(AsText(FromBase64(encoded).value()), plain);
  }
  for (const char* invalid : {"TQ=", "T===", "T=Q=", "TQ!A"}) EXPECT_FALSE(FromBase64(invalid)) << invalid;
}

}  // namespace
}  // namespace base
