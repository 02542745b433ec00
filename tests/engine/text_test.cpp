#include <gmock/gmock.h>

#include "base/text.h"
#include "engine/draw/camera.h"
#include "engine/text/baked_font.h"
#include "screen.h"

namespace engine {
namespace {

class TextTest : public testing::Test {
 protected:
  Text& Add(std::string_view text, Vec2 size, Vec2 position = {}) {
    auto& made = _screen.Place(_screen.canvas, position, size).Add<Text>();
    made.SetFont(_font.get());
    made.SetColour(Black);
    made.SetText(text);
    return made;
  }
  // Returns the text of each line.
  static std::vector<std::string> Pieces(const Text& text, const std::string& untagged) {
    const std::u32string whole = base::ToCodePoints(untagged);
    std::vector<std::string> pieces;
    for (const TextLine& line : text.Lines())
      pieces.push_back(base::ToUtf8(
          whole.substr(static_cast<std::size_t>(line.first), static_cast<std::size_t>(line.count))));
    return pieces;
  }

  Screen _screen;
  std::unique_ptr<Font> _font = _screen.LoadFont("manrope/Manrope-Medium.ttf");
};

TEST_F(TextTest, LinesAreTheWholeTextWithoutItsTags) {
  using testing::ElementsAre;
  const Text& plain = Add("one two  three\n\nfour", {70, 200});
  EXPECT_THAT(Pieces(plain, plain.GetText()), ElementsAre("one two  ", "three\n", "\n", "four"));

  // Tags can be nested, unclosed, closed in the wrong order, or continue over several lines. Anything that
  // isn't a valid tag is shown as text.
  const Text& tagged =
      Add("<b>4 and <#0052FA>7 belong</b> to</color> <size=20>these <wrong>cells < 3 <b>now", {120, 200});
  const std::string untagged = "4 and 7 belong to these <wrong>cells < 3 now";
  std::string joined;
  for (const std::string& piece : Pieces(tagged, untagged)) joined += piece;
  EXPECT_EQ(joined, untagged);
  EXPECT_GT(tagged.Lines().size(), 2u);

  EXPECT_EQ(Add("stay\u00A0together here", {110, 50}).Lines().front().count, 14);
  // A word that is longer than its line is divided.
  EXPECT_GT(Add("unbreakable", {30, 200}).Lines().size(), 2u);
  EXPECT_EQ(Add("世界世界", {33, 200}).Lines().size(), 2u);
  const Text& japanese = Add("チームのロケット", {100, 200});
  EXPECT_THAT(Pieces(japanese, japanese.GetText()), ElementsAre("チームの", "ロケット"));
  EXPECT_TRUE(Add("", {30, 200}).Lines().empty());
}

TEST_F(TextTest, LinesInTheMiddleAreEven) {
  Text& text = Add("Take your time and think", {150, 200});
  EXPECT_THAT(Pieces(text, text.GetText()), testing::ElementsAre("Take your time and ", "think"));
  text.SetAlign(AlignX::Center, AlignY::Middle);
  EXPECT_THAT(Pieces(text, text.GetText()), testing::ElementsAre("Take your ", "time and think"));
  text.SetText("Take your\ntime");
  EXPECT_THAT(Pieces(text, text.GetText()), testing::ElementsAre("Take your\n", "time"));
}

TEST_F(TextTest, SizesAreKnownAtOnce) {
  Text& text = Add("Difficulty", {300, 100});
  const float line = _font->LineHeight() * 16;
  EXPECT_NEAR(text.PreferredHeight(), line, 0.01f);
  EXPECT_NEAR(text.Lines().front().height, text.PreferredHeight(), 0.01f);
  const float width = text.PreferredWidth();
  EXPECT_NEAR(text.PreferredHeight(width), line, 0.01f);  // the text fits into its preferred width
  text.SetText("Difficulty Difficulty");
  EXPECT_NEAR(text.PreferredHeight(width), 2 * line, 0.01f);
  text.SetMargins({1, 2, 3, 4});
  EXPECT_NEAR(text.PreferredHeight(width + 3), 2 * line + 7, 0.01f);

  // Outside a canvas, one unit of the font size is a tenth of a world unit.
  auto& world = _screen.Place(_screen.root, {0, 0}, {10, 10}).Add<Text>();
  world.SetFont(_font.get());
  world.SetText("Difficulty");
  EXPECT_NEAR(world.PreferredWidth(), width / 10, 1e-4f);
}

TEST_F(TextTest, FindsTheLargestSizeThatFits) {
  Text& text = Add("Difficulty", {100, 100});
  text.SetAutoSize(5, 40);
  const float found = text.FontSize();
  EXPECT_GT(found, 16);
  text.SetAutoSize(0, 0);
  text.SetSize(found);
  EXPECT_LE(text.PreferredWidth(), 100.01f);
  text.SetSize(found + 0.2f);
  EXPECT_GT(text.PreferredWidth(), 100);
}

TEST_F(TextTest, ShowsWhatFitsAndDots) {
  Text& text = Add("one two three four", {80, 25});
  EXPECT_FALSE(text.IsCut());
  for (const Overflow overflow : {Overflow::Cut, Overflow::Ellipsis}) {
    text.SetOverflow(overflow);
    EXPECT_TRUE(text.IsCut());
    EXPECT_EQ(text.GetMesh().vertices.size() / 4,
              overflow == Overflow::Cut ? 6u : 7u);  // the letters of "onetwo" and "onetwo…"
  }
  EXPECT_EQ(text.Lines().size(), 2u);  // Lines() still contains the whole text
  text.SetText("one");
  EXPECT_FALSE(text.IsCut());
}

TEST_F(TextTest, TagsMoveAndColour) {
  struct Case {
    const char* text;
    float wider;  // the additional width compared with the text without tags, in units of the font size
  };
  const auto widthOf = [&](const char* text) { return Add(text, {300, 50}).PreferredWidth(); };
  EXPECT_NEAR(widthOf("<mspace=0.6em>12:45"), 5 * 0.6f * 16, 0.01f);
  EXPECT_NEAR(widthOf("<mspace=0.6em>12<cspace=-1>3<voffset=1>:</voffset>4</cspace>5"), 6 * 0.6f * 16 - 3,
              0.01f);
  EXPECT_NEAR(widthOf("<space=7>ab<space=2>c"), widthOf("abc") + 9, 0.01f);
  EXPECT_NEAR(widthOf("<b>note</b>"), widthOf("note"), 0.01f);
  EXPECT_NEAR(widthOf("<size=32>note"), 2 * widthOf("note"), 0.01f);

  const Mesh& mesh = Add("a<#FF0000>b<alpha=#80>c</color>d<#0000>e", {300, 50}).GetMesh();
  std::vector<std::uint32_t> colours;
  for (std::size_t i = 0; i < mesh.vertices.size(); i += 4) colours.push_back(mesh.vertices[i].colour);
  EXPECT_THAT(colours, testing::ElementsAre(0xFF000000u, 0xFF0000FFu, 0x800000FFu, 0x80000000u));
}

// All notes of a cell are a single text. Notes that aren't set are transparent, so that the others keep their
// positions.
TEST_F(TextTest, NotesKeepTheirPlaces) {
  for (const int side : {3, 4}) {
    SCOPED_TRACE(side);
    Text& notes = _screen.Place(_screen.root, {0, 0}, {1.03f, 1.03f}).Add<Text>();
    notes.SetFont(_font.get());
    notes.SetColour(Black);
    notes.SetAlign(AlignX::Center, AlignY::Middle);
    const float column = 9.0f / static_cast<float>(side);
    notes.SetSize(column);
    const auto write = [&](unsigned shown, int bold) {
      std::string text = "<line-height=" + base::ToText(column) + "><mspace=" + base::ToText(column) + ">";
      for (int i = 0; i < side * side; ++i) {
        if (i > 0 && i % side == 0) text += '\n';
        const std::string symbol(1, i < 9 ? static_cast<char>('1' + i) : static_cast<char>('A' + i - 9));
        text += !(shown >> i & 1) ? "<#0000>0</color>" : i == bold ? "<b>" + symbol + "</b>" : symbol;
      }
      notes.SetText(text);
      _screen.Look();
      return _screen.picture;
    };
    const Bitmap all = write(~0u, -1);
    const float pixels = static_cast<float>(all.height) / 10;
    const auto placeOf = [&](int note) {  // the upper left corner of the square for this note
      const auto from = [&](int index) {
        return (static_cast<float>(index) / static_cast<float>(side) - 0.5f) * 0.9f * pixels;
      };
      return Vec2{static_cast<float>(all.width) / 2 + from(note % side),
                  static_cast<float>(all.height) / 2 + from(note / side)};
    };
    const auto isSame = [&](const Bitmap& other, int note) {
      const Vec2 corner = placeOf(note);
      const auto size = static_cast<int>(0.9f * pixels / static_cast<float>(side));
      bool isSame = true;
      for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
          const auto i = static_cast<std::size_t>((static_cast<int>(corner.y) + y) * all.width +
                                                  static_cast<int>(corner.x) + x) *
                         4;
          isSame &= all.rgba[i] == other.rgba[i];
        }
      return isSame;
    };
    for (int note = 0; note < side * side; ++note) {
      const Bitmap without = write(~0u & ~(1u << note), (note + 1) % (side * side));
      for (int other = 0; other < side * side; ++other)
        EXPECT_EQ(isSame(without, other), other != note && other != (note + 1) % (side * side))
            << note << ' ' << other;
    }
    notes.node().Destroy();
  }
}

// In Arabic, the whole window is mirrored. Its texts must stay readable, whether their nodes are mirrored
// back or not.
TEST_F(TextTest, ReadsForwardInAMirroredWindow) {
  Text& text = Add("7 games", {100, 30}, {40, 0});
  text.SetAlign(AlignX::Center, AlignY::Middle);
  _screen.Look();
  const Bitmap plain = _screen.picture;
  Node& window = _screen.Place(_screen.canvas, {0, 0}, {200, 100});
  window.SetScale({-1, 1});
  text.node().SetParent(&window);
  text.node().SetPosition({-40, 0});
  for (const float scale : {-1.0f, 1.0f}) {
    text.node().SetScale({scale, 1});
    _screen.Look();
    EXPECT_TRUE(plain.rgba == _screen.picture.rgba) << scale;
  }
}

TEST_F(TextTest, FontsHelpEachOther) {
  SetFallbackFonts(_screen.engine, {"fonts/noto-devanagari-regular", "fonts/noto-devanagari-bold"});
  const std::unique_ptr<Font> bold = _screen.LoadFont("manrope/Manrope-Bold.ttf");
  for (const Font* font : {_font.get(), bold.get()}) {
    std::vector<ShapedGlyph> glyphs;
    font->Shape(U"7क्षि", {}, glyphs);
    // One glyph for 7, and two for the four characters of the Devanagari cluster.
    ASSERT_EQ(glyphs.size(), 3u);
    EXPECT_EQ(glyphs[0].font, font);
    EXPECT_NE(glyphs[1].font, font);
    EXPECT_EQ(glyphs[1].font->IsBold(), font->IsBold());
    EXPECT_EQ(glyphs[1].cluster, glyphs[2].cluster);
  }
  const Text& text = Add("क", {100, 30});
  const float width = text.PreferredWidth();
  SetFallbackFonts(_screen.engine, {});
  EXPECT_NE(text.PreferredWidth(), width);  // now a box is drawn for the missing glyph
}

TEST_F(TextTest, DigitsCanBeEquallyWide) {
  std::vector<ShapedGlyph> digits;
  _font->Shape(U"0123456789", {.hasTabularDigits = true}, digits);
  for (const ShapedGlyph& digit : digits) EXPECT_FLOAT_EQ(digit.advance, digits.front().advance);
}

TEST_F(TextTest, BakedFontsAreReadAsTheyWereMade) {
  const auto file = base::ReadFile(base::Path(FONT_FOLDER) / "manrope/Manrope-Medium.ttf").value();
  const auto baked = BakeFont(file, 0, U"fi08");
  ASSERT_TRUE(baked);
  const BakedFont read = ReadBakedFont(*baked);
  // The font file also contains glyphs for tabular digits and the box for missing characters.
  EXPECT_GE(read.fields.size(), 4u + 2u + 1u);
  const std::unique_ptr<Font> font = LoadFont(_screen.engine, "baked", *baked);
  ASSERT_TRUE(font);
  std::vector<ShapedGlyph> theirs, own;
  font->Shape(U"8", {}, own);
  _font->Shape(U"8", {}, theirs);
  EXPECT_EQ(font->GetGlyph(own[0].glyph).plane, _font->GetGlyph(theirs[0].glyph).plane);
  font->Shape(U"Z", {}, own);
  // This glyph isn't in the font file, so it was created on demand.
  EXPECT_GT(font->GetGlyph(own[1].glyph).plane.width, 0);

  EXPECT_FALSE(BakeFont(std::vector<std::uint8_t>(100, 7), 0, U"a"));
  // A file that is truncated or contains wrong sizes must be rejected.
  for (std::size_t size = 0; size < baked->size(); size += baked->size() / 37)
    EXPECT_TRUE(ReadBakedFont({baked->data(), size}).fields.empty()) << size;
  for (const std::size_t place : {8u, 11u, 12u, 15u}) {
    auto damaged = *baked;
    damaged[place] = 0xFF;
    EXPECT_TRUE(ReadBakedFont(damaged).fields.empty()) << place;
  }
}

}  // namespace
}  // namespace engine
