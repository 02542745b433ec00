#include "engine/content/assets.h"

#include <gmock/gmock.h>

#include "base/vdr/vdr_packer.h"
#include "engine/audio/sound.h"
#include "engine/controls/button.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/picture.h"
#include "engine/text/font.h"
#include "tests/support/game_test.h"

namespace engine {
namespace {

std::string PngOf(int width, int height) {
  const Bitmap bitmap{width, height,
                      std::vector<std::uint8_t>(static_cast<std::size_t>(width * height * 4), 255)};
  const std::vector<std::uint8_t> file = EncodePng(bitmap);
  return {file.begin(), file.end()};
}

class AssetsTest : public test::GameTest {
 protected:
  base::Path Pack(const std::string& name, const std::map<std::string, std::string>& files) {
    const base::Path folder = _folder / "packed" / name;
    for (const auto& [path, content] : files) EXPECT_TRUE(base::WriteFileSafely(folder / path, content));
    std::string message;
    EXPECT_TRUE(base::PackFolder(folder, _folder / (name + ".vdr"), true, message)) << message;
    return _folder / (name + ".vdr");
  }
  ContentPackage& Open(const std::string& name, const std::map<std::string, std::string>& files) {
    return *_assets.Open(Pack(name, files));
  }

  Assets& _assets = _engine.GetAssets();
};

TEST_F(AssetsTest, FindsThingsByNameWhateverTheirEnding) {
  ContentPackage& event = Open("event", {{"shapes/star.png", PngOf(8, 4)}, {"Balance.json", "{}"}});
  EXPECT_THAT(event.Names(), testing::UnorderedElementsAre("shapes/star", "Balance"));
  for (const char* name : {"Balance", "Balance.asset", "Balance.json"}) {
    EXPECT_TRUE(event.Has(name)) << name;
    EXPECT_EQ(_assets.ReadText(name), "{}") << name;
  }
  Picture* star = _assets.Find<Picture>("shapes/star");
  ASSERT_TRUE(star);
  EXPECT_EQ(star, _assets.Find<Picture>("shapes/star.png"));
  EXPECT_EQ(star->NativeSize(), base::Vec2(2, 1));
  EXPECT_EQ(_assets.Find<Picture>("shapes/moon"), nullptr);
}

TEST_F(AssetsTest, TellsWhatIsSpecialAboutAPicture) {
  Open("event", {{"ribbon.png", PngOf(20, 20)},
                 {"pictures.xml",
                  "<Pictures><picture name='ribbon' border='1 2 3 4' pivot='0.5 1' scale='2'/></Pictures>"}});
  const Picture* ribbon = _assets.Find<Picture>("ribbon");
  ASSERT_TRUE(ribbon);
  EXPECT_EQ(ribbon->border, (base::Insets{2, 4, 6, 8}));
  EXPECT_EQ(ribbon->pivot, base::Vec2(0.5f, 1));
  EXPECT_EQ(ribbon->NativeSize(), base::Vec2(10, 10));
}

TEST_F(AssetsTest, FindsTheFirstOfAType) {
  _engine.GetTypes().Add<Button, Control>("Button");
  _engine.GetTypes().Add<Control>("Control");
  const ContentPackage& event = Open("event", {{"a.xml", "<Rewards/>"},
                                               {"b.xml", "<node><node><Control/></node></node>"},
                                               {"c.xml", "<node><Button/></node>"},
                                               {"d.png", PngOf(1, 1)},
                                               {"e.xml", "<broken"}});
  const std::pair<const char*, const char*> cases[] = {{"Rewards", "a"}, {"Control", "c"}, {"Button", "c"},
                                                       {"Picture", "d"}, {"Sound", ""},    {"Penalty", ""}};
  for (const auto& [type, name] : cases) EXPECT_EQ(event.FirstOf(type), name) << type;
}

TEST_F(AssetsTest, AsksTheNewestPackageFirst) {
  const base::Path first = Pack("first", {{"text.json", "old"}});
  ContentPackage* old = _assets.Open(first);
  EXPECT_EQ(_assets.Open(first.parent_path() / "packed/../first.vdr"), old);
  ContentPackage& update = Open("second", {{"text.json", "new"}});
  EXPECT_EQ(_assets.ReadText("text"), "new");
  _assets.Close(update);
  EXPECT_EQ(_assets.ReadText("text"), "old");
}

TEST_F(AssetsTest, ClosingDropsOrKeepsWhatWasTaken) {
  for (const KeepLoaded keep : {KeepLoaded::No, KeepLoaded::Yes}) {
    auto content = base::ReadFile(Pack("award", {{"cup.png", PngOf(4, 4)}}));
    ContentPackage* award = _assets.Open("award", std::move(*content));
    const base::Ref<Picture> cup = _assets.Find<Picture>("cup");
    _assets.Close(*award, keep);
    EXPECT_EQ(static_cast<bool>(cup), keep == KeepLoaded::Yes);
    EXPECT_EQ(_assets.Find<Picture>("cup"), cup.Get());
  }
  _assets.UnloadUnused();
  EXPECT_EQ(_assets.Find<Picture>("cup"), nullptr);
}

TEST_F(AssetsTest, ADamagedFileIsNoneWithOneLine) {
  const base::Path good =
      Pack("good", {{"a.png", "no picture"}, {"b.wav", "no sound"}, {"c.ttf", "no font"}});
  _assets.Open(good);
  for (const char* name : {"damaged picture: a", "b: unreadable sound", "damaged font: c"}) _log.Expect(name);
  for (int again = 0; again < 2; ++again) {
    EXPECT_EQ(_assets.Find<Picture>("a"), nullptr);
    EXPECT_EQ(_assets.Find<Sound>("b"), nullptr);
    EXPECT_EQ(_assets.Find<Font>("c"), nullptr);
  }
  _log.Expect("damaged one: download");
  EXPECT_EQ(_assets.Open("download", base::Bytes(100, 7)), nullptr);
  _log.Expect("cannot open");
  _log.Expect("none.vdr");
  EXPECT_EQ(_assets.Open(_folder / "none.vdr"), nullptr);
}

TEST_F(AssetsTest, OpensLaterUnlessCancelled) {
  const base::Path file = Pack("event", {{"text.json", "{}"}});
  std::vector<ContentPackage*> opened;
  const auto note = [&](ContentPackage* package) { opened.push_back(package); };
  const base::Subscription waiting = _assets.OpenLater(file, note);
  base::Subscription cancelled = _assets.OpenLater(file, note);
  cancelled.Dispose();
  EXPECT_TRUE(opened.empty());
  RunFrames(3);
  ASSERT_EQ(opened.size(), 1u);
  EXPECT_TRUE(opened[0]->Has("text"));
}

// What the build makes out of assets/.
TEST_F(AssetsTest, TheGamesOwnAreThere) {
  const Picture* star = _assets.Find<Picture>("icons/star");
  ASSERT_TRUE(star);
  EXPECT_EQ(star->NativeSize(), base::Vec2(24, 24));
  const Sound* win = _assets.Find<Sound>("sounds/Win");
  ASSERT_TRUE(win);
  EXPECT_GT(win->Seconds(), 1);

  const Font* font = _assets.Find<Font>("fonts/manrope-bold");
  ASSERT_TRUE(font);
  std::vector<ShapedGlyph> plain, tabular;
  font->Shape(U"18", {}, plain);
  font->Shape(U"18", {.hasTabularDigits = true}, tabular);
  EXPECT_LT(plain[0].advance, plain[1].advance);
  EXPECT_EQ(tabular[0].advance, tabular[1].advance);
}

}  // namespace
}  // namespace engine
