#include <gmock/gmock.h>

#include "base/text.h"
#include "game/equations/math_puzzle_generator.h"
#include "tests/support/folders.h"

namespace game {
namespace {

std::vector<std::string> ReadShippedLevelCodes() {
  auto codes = base::Split(*base::ReadText(test::CheckoutFolder() / "assets/config/math/levels.txt"), '\n');
  std::erase(codes, "");
  return codes;
}

TEST(MpGenParams, AreNineBytesInBase64) {
  constexpr bool HasXSymmetry = true, HasYSymmetry = false, UnusedOption = false, IsRotated = true;
  const MpGenParams params{
      .seed = 1,
      .size = 11,
      .symOpts = MpGenParams::PackSymOptions(HasXSymmetry, HasYSymmetry, UnusedOption, IsRotated),
      .emptyPerc = 6,
      .maxValue = 50,
      .maxLenght = 5};
  EXPECT_EQ(params.Encode(), "AQAAAAsJBjIF");
  EXPECT_EQ(MpGenParams::Decode("AQAAAAsJBjIFAAAA"), params) << "additional bytes are ignored";
}

TEST(MathPuzzleGenerator, RefusesInvalidCodes) {
  const std::pair<const char*, const char*> invalidCodes[] = {{"missing bytes", "AQAAAAsJ"},
                                                              {"not Base64", "AQAAAAsJBjI!"},
                                                              {"even size", "AQAAAAoJBjIF"},
                                                              {"largest number is 1", "AQAAAAsJBgEF"},
                                                              {"equations of two numbers", "AQAAAAsJBjIC"}};
  for (const auto& [problem, code] : invalidCodes)
    EXPECT_THROW(MathPuzzleGenerator().GenerateLevel(code), std::invalid_argument) << problem;
}

// Saved levels depend on these grids. The expected values were calculated by a separate program that shares
// no code with the generator.
TEST(MathPuzzleGenerator, EachSymmetryGivesItsKnownGrid) {
  const struct {
    const char* symmetry;
    const char* code;
    std::u16string field, clues;
    std::string info;
  } known[]{
      {"none", "nyZ6jgcAAxQD", u"  H×.=O    +  .+B=.  +   =  .-C=I  =      .      ", u"CFGKP",
       "[Set 20; Eq (5);  Gen: 5 (3 fills) ]"},
      {"left and right", "3Su6lQcBAjIF", u"N+.-Y=L+     +K-T+V=.= + - =. C Q .  = =    . .  ", u"WMXXVF",
       "[Set 28; Eq (6);  Gen: 1 (3 fills) ]"},
      {"top and bottom", "NZE80wcCAWME", u"]+V-L=.-   + +}÷.=K G+   + +.÷Z=C .=   = =.+E+.=.", u"gGsSXBn",
       "[Set 35; Eq (7);  Gen: 2 (1 fills) ]"},
      {"in both directions", "sAeeAgkDBR4F",
       u"F+I-F+N=.    +        I        +      C×C=.      +        L        =    K+E+.-Y=.", u"VE[Q",
       "[Set 29; Eq (4);  Gen: 1 (1 fills) ]"},
      {"rotated by 180 degrees", "PVKUIgcJApYE", u".-~+.=m- + +  W j W Ì= - + -f . . .  = = =c+¡-°=.",
       u"o|GlT¹", "[Set 32; Eq (6);  Gen: 1 (4 fills) ]"},
      {"rotated by 180 degrees, from the upper half", "MiojbwcKAwkD",
       u"  F-.=B  -      .-.=D  = +  .-B=B      =  .÷D=.  ", u"EBECCG",
       "[Set 24; Eq (6);  Gen: 2 (1 fills) ]"},
      {"rotated by 90 degrees", "rTSZfgkPBDIF",
       u"U-H+U-E=.+ + -   +E .+G-.=U+ - + + -L+L+.-.=.- = - + +.+O+O=. Y=   = = =P-a+.+.=.", u"^EZSqUIFqzI",
       "[Set 61; Eq (10);  Gen: 1 (3 fills) ]"},
  };
  for (const auto& [symmetry, code, field, clues, info] : known) {
    SCOPED_TRACE(symmetry);
    MathPuzzleGenerator generator;
    const GridText grid = generator.GenerateLevel(code);
    EXPECT_EQ(grid.Field, field);
    EXPECT_EQ(grid.Clues, clues);
    EXPECT_EQ(generator.ResultInfo(), info);
  }
}

TEST(MathPuzzleGenerator, PreviousLevelsDoNotInfluenceAGrid) {
  const std::vector<std::string> codes = ReadShippedLevelCodes();
  MathPuzzleGenerator usedGenerator;
  usedGenerator.GenerateLevel(codes.back());
  for (int level = 0; level < 200; level += 10)
    EXPECT_EQ(usedGenerator.GenerateLevel(codes[level]), MathPuzzleGenerator().GenerateLevel(codes[level]));
}

TEST(MathPuzzleGenerator, TriesOtherSeedsUntilOneGivesAGoodGrid) {
  constexpr int FirstSeed = 1;
  MathPuzzleGenerator generator;
  std::vector<MpGenParams> successful;
  const auto subscription =
      generator.OnGenerationDone.Subscribe([&](const MpGenParams& params) { successful.push_back(params); });
  const GridText grid = generator.GenerateField(
      {.seed = FirstSeed, .size = 11, .emptyPerc = 4, .maxValue = 50, .maxLenght = 5});
  ASSERT_EQ(successful.size(), 1u);
  const MpGenParams& params = successful[0];
  EXPECT_GT(params.seed, FirstSeed);
  EXPECT_EQ(MathPuzzleGenerator::TryGenerateWithSeed(params), grid);
  EXPECT_THAT(generator.ResultInfo(), testing::HasSubstr(base::Format(" Gen: {0} (", params.seed)));
}

TEST(MathPuzzleGenerator, GivesUpAfterTooManySeeds) {
  MathPuzzleGenerator generator;
  bool isDone = false;
  const auto subscription = generator.OnGenerationDone.Subscribe([&](const MpGenParams&) { isDone = true; });
  constexpr int PercentPerStep = 5;
  constexpr int StepsForAllNumbers = 100 / PercentPerStep;  // too few remain for an equation
  const GridText grid = generator.GenerateField(
      {.seed = 1, .size = 5, .emptyPerc = StepsForAllNumbers, .maxValue = 50, .maxLenght = 5});
  EXPECT_EQ(grid.Field.size(), 5u * 5u);
  EXPECT_EQ(generator.ResultInfo(), "GENERATION ERROR:  Gen: 151 (0 fills) ]");
  EXPECT_FALSE(isDone);
}

}  // namespace
}  // namespace game
