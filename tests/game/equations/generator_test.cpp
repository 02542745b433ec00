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

// Saved levels depend on these grids. The expected values were calculated by a separate program that shares
// no code with the generator.
TEST(MathPuzzleGenerator, EachSymmetryGivesItsKnownGrid) {
  const struct {
    const char* code;
    std::u16string field, clues;
    std::string info;
  } known[]{
      {"nyZ6jgcAAxQD", u"  H×.=O    +  .+B=.  +   =  .-C=I  =      .      ", u"CFGKP",
       "[Set 20; Eq (5);  Gen: 5 (3 fills) ]"},
      {"3Su6lQcBAjIF", u"N+.-Y=L+     +K-T+V=.= + - =. C Q .  = =    . .  ", u"WMXXVF",
       "[Set 28; Eq (6);  Gen: 1 (3 fills) ]"},
      {"NZE80wcCAWME", u"]+V-L=.-   + +}÷.=K G+   + +.÷Z=C .=   = =.+E+.=.", u"gGsSXBn",
       "[Set 35; Eq (7);  Gen: 2 (1 fills) ]"},
      {"sAeeAgkDBR4F", u"F+I-F+N=.    +        I        +      C×C=.      +        L        =    K+E+.-Y=.",
       u"VE[Q", "[Set 29; Eq (4);  Gen: 1 (1 fills) ]"},
      {"PVKUIgcJApYE", u".-~+.=m- + +  W j W Ì= - + -f . . .  = = =c+¡-°=.", u"o|GlT¹",
       "[Set 32; Eq (6);  Gen: 1 (4 fills) ]"},
      {"MiojbwcKAwkD", u"  F-.=B  -      .-.=D  = +  .-B=B      =  .÷D=.  ", u"EBECCG",
       "[Set 24; Eq (6);  Gen: 2 (1 fills) ]"},
      {"rTSZfgkPBDIF", u"U-H+U-E=.+ + -   +E .+G-.=U+ - + + -L+L+.-.=.- = - + +.+O+O=. Y=   = = =P-a+.+.=.",
       u"^EZSqUIFqzI", "[Set 61; Eq (10);  Gen: 1 (3 fills) ]"},
  };
  for (const auto& [code, field, clues, info] : known) {
    MathPuzzleGenerator generator;
    const GridText grid = generator.GenerateLevel(code);
    EXPECT_EQ(grid.Field, field) << code;
    EXPECT_EQ(grid.Clues, clues) << code;
    EXPECT_EQ(generator.ResultInfo(), info) << code;
  }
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

  // A grid with a single number can't contain an equation.
  EXPECT_EQ(generator.GenerateField({1, 5, 0, 20, 50, 5}).Field.size(), 25u);
  EXPECT_EQ(generator.ResultInfo(), "GENERATION ERROR:  Gen: 151 (0 fills) ]");
  EXPECT_EQ(passed.size(), 1u);
}

}  // namespace
}  // namespace game
