/*
 * Draws a board twice, first live and then as a picture made by `DrawToPicture`, and checks that
 * both look the same on the screen. `Look` has to run after each change to the scene, because the
 * comparison reads the bitmap that it leaves in `screen.picture`. At the end the canvas is hidden,
 * to prove that the comparison can fail.
 */
#include "engine/draw/line.h"
#include "screen.h"

namespace engine {
namespace {

// Creates a Sudoku board: cells, thin and thick lines, and digits.
Node& MakeBoard(Screen& screen, Font& font, Node& parent, float width) {
  Node& board = screen.Box(parent, {0, 0}, {width, width}, Colour::White()).node();
  const float unit = (width - 12) / 9;
  for (int y = 0; y < 9; ++y)
    for (int x = 0; x < 9; ++x) {
      // Places are relative to the middle of the board: column 0 is at -4 units and column 8 at
      // +4, and row 0 has the largest y.
      const Vec2 place{static_cast<float>(x - 4) * unit, static_cast<float>(4 - y) * unit};
      // The coloured column is not in the middle, so a picture that is flipped by mistake doesn't
      // match.
      Image& cell =
          screen.Box(board, place, {unit, unit}, x == 6 ? Colour{1, 0.8f, 0.2f, 1} : Colour::White());
      cell.SetCrisp(true);
      auto& digit = screen.Place(cell.node(), {0, 0}, {unit, unit}).Add<Text>();
      digit.SetFont(&font);
      digit.SetSize(0.71f * unit);
      digit.SetColour({0.1f, 0.2f, 0.3f, 1});
      digit.SetAlign(AlignX::Center, AlignY::Capline);
      digit.SetText(std::string(1, static_cast<char>('1' + (x * 3 + y * 2) % 9)));
    }
  for (int i = 0; i <= 9; ++i)
    for (const bool isLevel : {true, false}) {
      const float at = (static_cast<float>(i) - 4.5f) * unit;
      const float end = 4.5f * unit;
      auto& line = board.AddChild("line").Add<Line>();
      isLevel ? line.SetEnds({-end, at}, {end, at}) : line.SetEnds({at, -end}, {at, end});
      line.SetWidth(i % 3 == 0 ? 0.03f : 0.013f);
      line.SetColours({0.2f, 0.3f, 0.4f, 1}, {0.2f, 0.3f, 0.4f, 1});
    }
  return board;
}

// Counts the pixels that don't match the other picture. A pixel matches if its colour is in the range of
// colours around the same position there. Only every third row is checked.
int CountMisplaced(const Bitmap& picture, const Bitmap& other) {
  constexpr int Tolerance = 32;
  const auto at = [](const Bitmap& bitmap, int x, int y, int channel) -> int {
    return bitmap.rgba[static_cast<std::size_t>((y * bitmap.width + x) * 4 + channel)];
  };
  int count = 0;
  // The outermost pixels are left out because each check reads the eight neighbours too. The other
  // picture must be at least as large as this one.
  for (int y = 1; y < picture.height - 1; y += 3)
    for (int x = 1; x < picture.width - 1; ++x) {
      bool isFound = true;
      for (int channel = 0; channel < 3; ++channel) {
        int low = 255;
        int high = 0;
        for (int i = 0; i < 9; ++i) {
          // `i` runs through a 3 by 3 square: 0 is the offset (-1, -1), 4 the pixel itself and 5
          // the offset (1, 0).
          const int near = at(other, x + i % 3 - 1, y + i / 3 - 1, channel);
          low = std::min(low, near);
          high = std::max(high, near);
        }
        const int value = at(picture, x, y, channel);
        // If the neighbours range from 100 to 180, values from 68 to 212 match. An edge may thus
        // move by one pixel.
        isFound &= value >= low - Tolerance && value <= high + Tolerance;
      }
      if (!isFound) ++count;
    }
  return count;
}

TEST(DrawToPicture, CoversTheLiveBoard) {
  struct Case {
    const char* name;
    DeviceProfile device;
    Vec2 reference;
    float width;
    bool isMirrored;
  };
  for (const Case& each : {Case{"phone", DeviceProfile::Phone(), {375, 667}, 367, false},
                           Case{"tablet", DeviceProfile::Tablet(), {768, 1024}, 668, false},
                           Case{"Arabic", DeviceProfile::Phone(), {375, 667}, 367, true}}) {
    SCOPED_TRACE(each.name);
    Screen screen(each.device);
    screen.canvas.Get<Canvas>()->SetReference(each.reference);
    const std::unique_ptr<Font> font = screen.LoadFont("manrope/Manrope-SemiBold.ttf");
    Node& window = screen.Place(screen.canvas, {0, 40}, {400, 400});
    if (each.isMirrored) window.SetScale({-1, 1});
    Node& board = MakeBoard(screen, *font, window, each.width);
    screen.Look();
    const Bitmap live = screen.picture;

    const Vec2 size = board.WorldCorners()[2] - board.WorldCorners()[0];
    const std::array subtrees{&board};
    const std::shared_ptr<Picture> photograph =
        DrawToPicture(screen.engine, subtrees, {board.WorldPosition(), size.y / 2, Colour::White()});
    ASSERT_TRUE(photograph);
    // This box is a child of the canvas, not of the window, so the window's mirroring doesn't
    // apply to it. The picture itself has to contain the mirrored board.
    screen.Box(screen.canvas, {0, 40}, {each.width, each.width}, Colour::White())
        .SetPicture(photograph.get());
    board.SetActive(false);
    screen.Look();
    EXPECT_EQ(CountMisplaced(screen.picture, live), 0);
    // Both directions are needed. If the photograph lacked a thin line, its white pixels could
    // still match the live ones beside the line, but the live line's pixels would find nothing
    // similar in the photograph.
    EXPECT_EQ(CountMisplaced(live, screen.picture), 0);
    screen.canvas.SetActive(false);
    screen.Look();
    // Make sure that the count does detect a difference.
    EXPECT_GT(CountMisplaced(screen.picture, live), 3000);
  }
}

}  // namespace
}  // namespace engine
