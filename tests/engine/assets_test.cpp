#include "engine/content/assets.h"

#include <gmock/gmock.h>

#include "engine/audio/sound.h"
#include "engine/content/content_package.h"
#include "engine/controls/button.h"
#include "engine/draw/mesh.h"
#include "engine/draw/particles.h"
#include "engine/draw/picture.h"
#include "engine/draw/texture.h"
#include "engine/text/font.h"
#include "tests/support/game_test.h"
#include "tests/support/made_pack.h"

namespace engine {
namespace {

using test::CreatePng;

class AssetsTest : public test::GameTest {
 protected:
  using Files = std::map<std::string, std::string>;

  base::Path CreatePackage(const std::string& name, const Files& files) {
    const base::Path path = _folder / (name + ".vdr");
    EXPECT_TRUE(base::WriteFileSafely(path, test::CreatePack(files)));
    return path;
  }
  ContentPackage& OpenPackage(const std::string& name, const Files& files) {
    ContentPackage& package = *_assets.Open(CreatePackage(name, files));
    _prefix = package.Prefix();
    return package;
  }

  Assets& _assets = _engine.GetAssets();
  std::string _prefix;  // of the package that was opened last
};

TEST_F(AssetsTest, FindsFilesWithAnyOrNoExtension) {
  ContentPackage& event =
      OpenPackage("event", {{"shapes/star.png", CreatePng(8, 4)}, {"Balance.json", "{}"}});
  EXPECT_THAT(event.Names(), testing::UnorderedElementsAre("shapes/star", "Balance"));
  for (const char* name : {"Balance", "Balance.asset", "Balance.json"}) {
    EXPECT_TRUE(event.Has(name)) << name;
    EXPECT_EQ(_assets.ReadText(_prefix + name), "{}") << name;
  }
  Picture* star = _assets.Find<Picture>(_prefix + "shapes/star");
  ASSERT_TRUE(star);
  EXPECT_EQ(star, _assets.Find<Picture>(_prefix + "shapes/star.png"));
  constexpr float DefaultPixelsPerCanvasUnit = 4;
  EXPECT_EQ(star->NativeSize(), base::Vec2(8 / DefaultPixelsPerCanvasUnit, 4 / DefaultPixelsPerCanvasUnit));
  _log.Expect("shapes/moon");
  EXPECT_EQ(_assets.Find<Picture>(_prefix + "shapes/moon"), nullptr);
}

TEST_F(AssetsTest, ReadsTheSettingsOfAPicture) {
  OpenPackage("event",
              {{"ribbon.png", CreatePng(20, 20)},
               {"pictures.xml",
                "<Pictures><picture name='ribbon' border='1 2 3 4' pivot='0.5 1' scale='2'/></Pictures>"}});
  const Picture* ribbon = _assets.Find<Picture>(_prefix + "ribbon");
  ASSERT_TRUE(ribbon);
  EXPECT_EQ(ribbon->border, (base::Insets{2, 4, 6, 8}));
  EXPECT_EQ(ribbon->pivot, base::Vec2(0.5f, 1));
  EXPECT_EQ(ribbon->NativeSize(), base::Vec2(10, 10));
}

TEST_F(AssetsTest, FindsTheFirstFileOfAType) {
  _engine.GetTypes().Add<Button, Control>("Button");
  _engine.GetTypes().Add<Control>("Control");
  const ContentPackage& package =
      OpenPackage("event", {{"1_record.xml", "<Rewards/>"},
                            {"2_nested_control.xml", "<node><node><Control/></node></node>"},
                            {"3_button.xml", "<node><Button/></node>"},
                            {"4_picture.png", CreatePng(1, 1)},
                            {"5_damaged.xml", "<broken"}});
  EXPECT_EQ(package.FindFirstOfType("Rewards"), "1_record");
  EXPECT_EQ(package.FindFirstOfType("Button"), "3_button");
  EXPECT_EQ(package.FindFirstOfType("Control"), "3_button")
      << "a button is also a control, but only the components of the outermost node count";
  EXPECT_EQ(package.FindFirstOfType("Picture"), "4_picture");
  EXPECT_EQ(package.FindFirstOfType("Sound"), "");
  EXPECT_EQ(package.FindFirstOfType("UnknownType"), "");
}

TEST_F(AssetsTest, APackageDoesNotReplaceFilesOfTheGameOrOfOtherPackages) {
  const std::string gameLanguages = *_assets.ReadText("config/languages");
  constexpr int PixelsPerUnit = 4;
  const std::string smallStar = CreatePng(PixelsPerUnit, PixelsPerUnit);
  const std::string largeStar = CreatePng(2 * PixelsPerUnit, 2 * PixelsPerUnit);
  const std::string firstPrefix =
      OpenPackage("first", {{"icons/star.png", smallStar}, {"config/languages.xml", "one"}}).Prefix();
  const std::string secondPrefix =
      OpenPackage("second", {{"icons/star.png", largeStar}, {"config/languages.xml", "two"}}).Prefix();
  EXPECT_EQ(_assets.ReadText("config/languages"), gameLanguages);
  EXPECT_EQ(_assets.ReadText(firstPrefix + "config/languages"), "one");
  EXPECT_EQ(_assets.Find<Picture>("icons/star")->NativeSize().x, 24);
  EXPECT_EQ(_assets.Find<Picture>(firstPrefix + "icons/star")->NativeSize().x, 1);
  EXPECT_EQ(_assets.Find<Picture>(secondPrefix + "icons/star")->NativeSize().x, 2);
}

TEST_F(AssetsTest, FilesOfAPackageAreOnlyListedWithItsPrefix) {
  OpenPackage("second", {{"config/sounds/x.xml", "-"}});
  EXPECT_THAT(_assets.FindNames(""), testing::Not(testing::Contains(testing::EndsWith("sounds/x"))));
  EXPECT_THAT(_assets.FindNames(_prefix + "config/sounds/"),
              testing::ElementsAre(_prefix + "config/sounds/x"));
}

TEST_F(AssetsTest, ClosingAPackageUnloadsItsPicturesExceptThoseMadeForTheCaller) {
  ContentPackage& package = OpenPackage("award", {{"cup.png", CreatePng(4, 4)}});
  const base::Ref<Picture> sharedPicture = _assets.Find<Picture>(_prefix + "cup");
  const std::unique_ptr<Picture> ownPicture = package.MakePicture("cup");
  _assets.Close(package);
  EXPECT_FALSE(sharedPicture);
  EXPECT_EQ(ownPicture->GetTexture().Width(), 4);
  _log.Expect(_prefix + "cup");
  EXPECT_EQ(_assets.Find<Picture>(_prefix + "cup"), nullptr);
}

TEST_F(AssetsTest, ParticlesDisappearWhenThePackageWithTheirPictureIsClosed) {
  ContentPackage& package = OpenPackage("sparks", {{"spark.png", CreatePng(4, 4)}});
  auto& particles = _root.AddChild("sparks").Add<Particles>();
  particles.settings = {.burst = 5, .pictures = {Asset<Picture>(_prefix + "spark")}};
  particles.Play();
  const auto areVisible = [&] {
    Mesh mesh;
    particles.BuildMesh(mesh);
    return !mesh.vertices.empty();
  };
  EXPECT_TRUE(areVisible());
  _assets.Unload(_prefix + "spark");
  EXPECT_TRUE(areVisible()) << "the picture is loaded again";
  _assets.Close(package);
  _log.Expect("asset not found: " + _prefix + "spark");
  EXPECT_FALSE(areVisible());
}

TEST_F(AssetsTest, ADamagedFileIsReportedOnce) {
  OpenPackage("good", {{"a.png", "no picture"}, {"b.wav", "no sound"}, {"c.ttf", "no font"}});
  for (const char* message : {"damaged picture: a", "b: unreadable sound", "damaged font: c"})
    _log.Expect(message);
  for (int attempt = 0; attempt < 2; ++attempt) {
    EXPECT_EQ(_assets.Find<Picture>(_prefix + "a"), nullptr);
    EXPECT_EQ(_assets.Find<Sound>(_prefix + "b"), nullptr);
    EXPECT_EQ(_assets.Find<Font>(_prefix + "c"), nullptr);
  }
}

TEST_F(AssetsTest, ADamagedOrMissingPackageIsNotOpened) {
  _log.Expect("damaged package: download");
  EXPECT_EQ(_assets.Open("download", base::Bytes(100, 7)), nullptr);
  _log.Expect("cannot open");
  _log.Expect("none.vdr");
  EXPECT_EQ(_assets.Open(_folder / "none.vdr"), nullptr);
}

TEST_F(AssetsTest, APackageCanBeOpenedInALaterFrameUnlessThatIsCancelled) {
  const base::Path file = CreatePackage("event", {{"text.json", "{}"}});
  std::vector<ContentPackage*> openedPackages;
  const auto addPackage = [&](ContentPackage* package) { openedPackages.push_back(package); };
  const base::Subscription subscription = _assets.OpenLater(file, addPackage);
  base::Subscription cancelledSubscription = _assets.OpenLater(file, addPackage);
  cancelledSubscription.Dispose();
  EXPECT_TRUE(openedPackages.empty());
  RunFrames(3);
  ASSERT_EQ(openedPackages.size(), 1u);
  EXPECT_TRUE(openedPackages[0]->Has("text"));
}

// Tests the files that the build creates from the folder assets/.
TEST_F(AssetsTest, TheGameHasPicturesAndSounds) {
  const Picture* star = _assets.Find<Picture>("icons/star");
  ASSERT_TRUE(star);
  EXPECT_EQ(star->NativeSize(), base::Vec2(24, 24));
  const Sound* win = _assets.Find<Sound>("sounds/Win");
  ASSERT_TRUE(win);
  EXPECT_GT(win->Seconds(), 1);
}

TEST_F(AssetsTest, TheFontsOfTheGameHaveDigitsOfTheSameWidth) {
  const Font* font = _assets.Find<Font>("fonts/manrope-bold");
  ASSERT_TRUE(font);
  std::vector<ShapedGlyph> normalDigits, tabularDigits;
  font->Shape(U"18", {}, normalDigits);
  font->Shape(U"18", {.hasTabularDigits = true}, tabularDigits);
  EXPECT_LT(normalDigits[0].advance, normalDigits[1].advance);
  EXPECT_EQ(tabularDigits[0].advance, tabularDigits[1].advance);
}

TEST_F(AssetsTest, LargePicturesHaveFewerPixelsPerUnit) {
  EXPECT_EQ(_assets.Find<Picture>("icons/star")->GetTexture().Width(), 96);
  const Picture* largePicture = _assets.Find<Picture>("illustrations/pause-cup");
  EXPECT_EQ(largePicture->GetTexture().Width(), 720);
  EXPECT_FLOAT_EQ(largePicture->NativeSize().x, 240);
}

TEST_F(AssetsTest, TheFontsOfTheGameHaveCharactersThatNoneOfItsTextsUse) {
  for (const char* name : {"fonts/manrope-medium", "fonts/manrope-bold"}) {
    const Font* font = _assets.Find<Font>(name);
    std::vector<ShapedGlyph> glyphs;
    font->Shape(U"齋鷗한กƏ", {}, glyphs);
    ASSERT_EQ(glyphs.size(), 5u);
    for (const ShapedGlyph& glyph : glyphs) {
      EXPECT_NE(glyph.glyph, 0u) << glyph.cluster;
      EXPECT_EQ(glyph.font->IsBold(), font->IsBold()) << glyph.cluster;
      EXPECT_GT(glyph.font->GetGlyph(glyph.glyph).bounds.width, 0) << glyph.cluster;
    }
  }
}

}  // namespace
}  // namespace engine
