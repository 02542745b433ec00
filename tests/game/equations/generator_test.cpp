#include <gmock/gmock.h>

#include "base/text.h"
#include "game/equations/math_puzzle_generator.h"
#include "tests/support/folders.h"

namespace game {
namespace {

std::vector<std::string> ShippedCodes() {
  auto codes = base::Split(*base::ReadText(test::CheckoutFolder() / "assets/config/math/levels.txt"), '\n');
  std::erase(codes, "");
  return codes;
}

TEST(MpGenParams, IsNineBytesInBase64) {
  const MpGenParams params{1, 11, MpGenParams::PackSymOptions(true, false, false, true), 6, 50, 5};
  EXPECT_EQ(params.Encode(), "AQAAAAsJBjIF");
  EXPECT_EQ(MpGenParams::Decode("AQAAAAsJBjIFAAAA"), params);
  for (const char* bad : {"AQAAAAsJ", "AQAAAAsJBjI!", "AQAAAAoJBjIF", "AQAAAAsJBgEF", "AQAAAAsJBjIC"})
    EXPECT_THROW(MathPuzzleGenerator().GenerateLevel(bad), std::invalid_argument) << bad;
}

TEST(MathPuzzleGenerator, ACodeGivesTheSameGridWhateverCameBefore) {
  const auto codes = ShippedCodes();
  MathPuzzleGenerator used;
  used.GenerateLevel(codes.back());
  for (int level = 0; level < 200; level += 10)
    EXPECT_EQ(used.GenerateLevel(codes[level]), MathPuzzleGenerator().GenerateLevel(codes[level]));
}

TEST(MathPuzzleGenerator, TriesTheNextSeedsAndTellsWhichPassed) {
  MathPuzzleGenerator generator;
  std::vector<MpGenParams> passed;
  const auto noting =
      generator.OnGenerationDone.Subscribe([&](const MpGenParams& each) { passed.push_back(each); });
  const GridText grid = generator.GenerateField({1, 11, 0, 4, 50, 5});
  ASSERT_EQ(passed.size(), 1u);
  EXPECT_GT(passed[0].seed, 1);
  EXPECT_EQ(MathPuzzleGenerator::TryOnce(passed[0]), grid);
  EXPECT_THAT(generator.ResultInfo(), testing::HasSubstr(base::Format(" Gen: {0} (", passed[0].seed)));

  // A lattice of one number holds no equation.
  EXPECT_EQ(generator.GenerateField({1, 5, 0, 20, 50, 5}).Field.size(), 25u);
  EXPECT_EQ(generator.ResultInfo(), "GENERATION ERROR:  Gen: 151 (0 fills) ]");
  EXPECT_EQ(passed.size(), 1u);
}

}  // namespace
}  // namespace game
