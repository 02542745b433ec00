#include "engine/draw/line.h"
#include "screen.h"

namespace engine {
namespace {

void AddCell(Screen& screen, Font& font, Node& board, int column, int row, float cellSize) {
  constexpr int HighlightedColumn = 6;
  const Colour yellow{1, 0.8f, 0.2f, 1};
  const Vec2 position{static_cast<float>(column - 4) * cellSize, static_cast<float>(4 - row) * cellSize};
  Image& cell = screen.AddBox(board, position, {cellSize, cellSize},
                              column == HighlightedColumn ? yellow : Colour::White());
  cell.SetCrisp(true);
  auto& digit = screen.AddNode(cell.node(), {0, 0}, {cellSize, cellSize}).Add<Text>();
  digit.SetFont(&font);
  digit.SetSize(0.71f * cellSize);
  digit.SetColour({0.1f, 0.2f, 0.3f, 1});
  digit.SetAlign(AlignX::Center, AlignY::Capline);
  digit.SetText(std::string(1, static_cast<char>('1' + (column * 3 + row * 2) % 9)));
}

void AddLine(Node& board, Vec2 start, Vec2 end, bool isThick) {
  const Colour colour{0.2f, 0.3f, 0.4f, 1};
  auto& line = board.AddChild("line").Add<Line>();
  line.SetEnds(start, end);
  line.SetWidth(isThick ? 0.03f : 0.013f);
  line.SetColours(colour, colour);
}

Node& AddBoard(Screen& screen, Font& font, Node& parent, float width) {
  constexpr float Margins = 12;
  Node& board = screen.AddBox(parent, {0, 0}, {width, width}, Colour::White()).node();
  const float cellSize = (width - Margins) / 9;
  for (int row = 0; row < 9; ++row)
    for (int column = 0; column < 9; ++column) AddCell(screen, font, board, column, row, cellSize);
  const float edge = 4.5f * cellSize;
  for (int i = 0; i <= 9; ++i) {
    const float position = static_cast<float>(i) * cellSize - edge;
    const bool isBlockEdge = i % 3 == 0;
    AddLine(board, {-edge, position}, {edge, position}, isBlockEdge);
    AddLine(board, {position, -edge}, {position, edge}, isBlockEdge);
  }
  return board;
}

// Compares a pixel with the 3 × 3 pixels around the same position in the other picture. Returns whether each
// colour channel is within their range, with some tolerance.
bool HasSimilarColourNearby(const Bitmap& picture, const Bitmap& otherPicture, int x, int y) {
  constexpr int Tolerance = 32;
  const auto getChannel = [](const Bitmap& bitmap, int column, int row, int channel) -> int {
    return bitmap.rgba[static_cast<std::size_t>((row * bitmap.width + column) * 4 + channel)];
  };
  for (int channel = 0; channel < 3; ++channel) {
    int lowest = 255, highest = 0;
    for (int i = 0; i < 9; ++i) {
      const int nearby = getChannel(otherPicture, x + i % 3 - 1, y + i / 3 - 1, channel);
      lowest = std::min(lowest, nearby);
      highest = std::max(highest, nearby);
    }
    const int value = getChannel(picture, x, y, channel);
    if (value < lowest - Tolerance || value > highest + Tolerance) return false;
  }
  return true;
}

// Counts the pixels that don't match the other picture. Only every third row is checked.
int CountDifferentPixels(const Bitmap& picture, const Bitmap& otherPicture) {
  int count = 0;
  for (int y = 1; y < picture.height - 1; y += 3)
    for (int x = 1; x < picture.width - 1; ++x)
      if (!HasSimilarColourNearby(picture, otherPicture, x, y)) ++count;
  return count;
}

TEST(DrawToPicture, APictureOfABoardLooksLikeTheBoard) {
  struct Case {
    const char* name;
    DeviceProfile device;
    Vec2 canvasSize;
    float boardWidth;
    bool isMirrored;
  };
  const Case cases[] = {{"phone", DeviceProfile::Phone(), {375, 667}, 367, false},
                        {"tablet", DeviceProfile::Tablet(), {768, 1024}, 668, false},
                        {"Arabic", DeviceProfile::Phone(), {375, 667}, 367, true}};
  for (const auto& [name, device, canvasSize, boardWidth, isMirrored] : cases) {
    SCOPED_TRACE(name);
    Screen screen(device);
    screen.canvas.Get<Canvas>()->SetReference(canvasSize);
    const std::unique_ptr<Font> font = screen.LoadFont("manrope/Manrope-SemiBold.ttf");
    const Vec2 position{0, 40};
    Node& window = screen.AddNode(screen.canvas, position, {400, 400});
    if (isMirrored) window.SetScale({-1, 1});
    Node& board = AddBoard(screen, *font, window, boardWidth);
    screen.TakeScreenshot();
    const Bitmap boardScreenshot = screen.screenshot;

    const Vec2 size = board.WorldCorners()[2] - board.WorldCorners()[0];
    const std::array subtrees{&board};
    const std::shared_ptr<Picture> boardPicture = screen.engine.GetRenderer().DrawToPicture(
        subtrees, {board.WorldPosition(), size.y / 2, Colour::White()});
    ASSERT_TRUE(boardPicture);
    screen.AddBox(screen.canvas, position, {boardWidth, boardWidth}, Colour::White())
        .SetPicture(boardPicture.get());
    board.SetActive(false);
    screen.TakeScreenshot();
    EXPECT_EQ(CountDifferentPixels(screen.screenshot, boardScreenshot), 0);
    EXPECT_EQ(CountDifferentPixels(boardScreenshot, screen.screenshot), 0);

    screen.canvas.SetActive(false);
    screen.TakeScreenshot();
    EXPECT_GT(CountDifferentPixels(screen.screenshot, boardScreenshot), 3000)
        << "the comparison must detect a real difference";
  }
}

}  // namespace
}  // namespace engine
