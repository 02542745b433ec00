#include "features/math/screens/math_layout.h"

#include <algorithm>

#include "game/equations/equation_grid.h"

namespace math {

namespace {
constexpr int MinColumns = 11;  // smaller grids use the same cell size as a grid with 11 columns
constexpr float PathSizePerGridSize = 1 + 2 * PathMargin / MinColumns;
constexpr float GapBetweenTiles = 0.16f;  // as a fraction of a tile's side
constexpr float TrayPadding = 12;

// Returns the length of a row or column of tiles, divided by a tile's side.
float RelativeLength(int tileCount) {
  return static_cast<float>(tileCount) + static_cast<float>(tileCount - 1) * GapBetweenTiles;
}

// The arrangement of the unplaced tiles, which lie on a tray.
struct Bank {
  int rows = 1;
  int columns = 1;
  float tileSide = 0;

  base::Vec2 TraySize() const {
    return base::Vec2{RelativeLength(columns), RelativeLength(rows)} * tileSide +
           base::Vec2{2 * TrayPadding, 2 * TrayPadding};
  }
};

// Returns the arrangement with the largest tiles, and of those the one with the fewest rows.
Bank FitBank(base::Vec2 maxTraySize, int tileCount, float maxTileSide) {
  const base::Vec2 space = maxTraySize - base::Vec2{2 * TrayPadding, 2 * TrayPadding};
  Bank best;
  for (int columns = 1; columns <= tileCount; ++columns) {
    const int rows = (tileCount + columns - 1) / columns;
    const float tileSide =
        std::min({maxTileSide, space.x / RelativeLength(columns), space.y / RelativeLength(rows)});
    if (tileSide >= best.tileSide) best = {rows, columns, tileSide};
  }
  return best;
}

// In the functions below, all points are relative to the upper left corner of the safe area, and the y axis
// points down.

MathLayout CreateLayout(base::Vec2 fieldCentre, float fieldSide, const Bank& bank, const base::Rect& tray,
                        int tileCount) {
  MathLayout layout;
  layout.FieldCentre = fieldCentre;
  layout.FieldSide = fieldSide;
  layout.TileSide = bank.tileSide;
  layout.Tray = tray;
  const float tileDistance = bank.tileSide * (1 + GapBetweenTiles);
  // If the rows can't be equally long, distribute the longer ones evenly. 13 tiles become rows of 4, 5 and 4.
  const auto countTilesAbove = [&](int row) { return (2 * tileCount * row + bank.rows) / (2 * bank.rows); };
  for (int row = 0; row < bank.rows; ++row) {
    const int tilesInRow = countTilesAbove(row + 1) - countTilesAbove(row);
    for (int column = 0; column < tilesInRow; ++column) {
      const base::Vec2 tilesFromCentre{static_cast<float>(column) - static_cast<float>(tilesInRow - 1) / 2,
                                       static_cast<float>(row) - static_cast<float>(bank.rows - 1) / 2};
      layout.Slots.push_back(tray.Center() + tilesFromCentre * tileDistance);
    }
  }
  return layout;
}

// Places the tray below the grid. It is as wide as the grid with its path.
MathLayout CreateUprightLayout(const MathScreen& screen, float header, float wantedGridSide,
                               float minTileSide, float maxTileSide, int tileCount) {
  constexpr float MinMargin = 10, MaxGap = 28;
  const float availableHeight = screen.SafeSize.y - screen.BannerHeight - header - 3 * MinMargin;
  // On very short screens, shrink the grid so that the bank still fits below it.
  const Bank smallestBank = FitBank({wantedGridSide, availableHeight}, tileCount, minTileSide);
  const float gridSide = std::min(wantedGridSide, availableHeight - smallestBank.TraySize().y);
  const Bank bank = FitBank({wantedGridSide, availableHeight - gridSide}, tileCount, maxTileSide);
  const float trayHeight = bank.TraySize().y;
  const float freeHeight = availableHeight - gridSide - trayHeight;
  const float gap = std::min(MinMargin + freeHeight / 3, MaxGap);
  const float gridTop = header + (freeHeight + 3 * MinMargin - gap) / 2;
  const float trayWidth = wantedGridSide * PathSizePerGridSize;
  const base::Rect tray{(screen.SafeSize.x - trayWidth) / 2, gridTop + gridSide + gap, trayWidth, trayHeight};
  return CreateLayout({screen.SafeSize.x / 2, gridTop + gridSide / 2}, gridSide, bank, tray, tileCount);
}

MathLayout CalculatePhoneLayout(const MathScreen& screen, int tileCount) {
  constexpr float Header = 48, HorizontalMargins = 20, MinTileSide = 36, MaxTileSide = 52;
  return CreateUprightLayout(screen, Header, screen.SafeSize.x - HorizontalMargins, MinTileSide, MaxTileSide,
                             tileCount);
}

MathLayout CalculatePortraitLayout(const MathScreen& screen, int tileCount) {
  constexpr float Header = 56, MaxSide = 642, MaxFractionOfHeight = 0.57f;
  constexpr float MinTileSide = 52, MaxTileSide = 66;
  const float gridSide = std::min(screen.SafeSize.y * MaxFractionOfHeight, MaxSide);
  return CreateUprightLayout(screen, Header, gridSide, MinTileSide, MaxTileSide, tileCount);
}

// Places the tray beside the grid. The margins and the space between them are equally wide.
MathLayout CalculateLandscapeLayout(const MathScreen& screen, int tileCount) {
  constexpr float Header = 44, MaxSide = 595, MaxFractionOfHeight = 0.94f;
  constexpr float HeaderAndBanner = Header + 95 + 5;
  constexpr float MinMargin = 32, MaxTileSide = 96;
  const base::Vec2 safeSize = screen.SafeSize;
  const float side = std::min((safeSize.y - HeaderAndBanner) * MaxFractionOfHeight, MaxSide);
  const Bank bank =
      FitBank({safeSize.x - side - 3 * MinMargin, side * PathSizePerGridSize}, tileCount, MaxTileSide);
  const base::Vec2 traySize = bank.TraySize();
  const float margin = (safeSize.x - side - traySize.x) / 3;
  const float middleY = (Header + safeSize.y - screen.BannerHeight) / 2;
  const base::Rect tray{safeSize.x - margin - traySize.x, middleY - traySize.y / 2, traySize.x, traySize.y};
  return CreateLayout({margin + side / 2, middleY}, side, bank, tray, tileCount);
}

MathLayout CalculateLayoutFromTopLeft(const MathScreen& screen, int tileCount) {
  if (!screen.IsTablet) return CalculatePhoneLayout(screen, tileCount);
  const base::Vec2 safeSize = screen.SafeSize;
  return safeSize.x > safeSize.y ? CalculateLandscapeLayout(screen, tileCount)
                                 : CalculatePortraitLayout(screen, tileCount);
}

// Returns the centres of all cells. The part of the grid that isn't empty is centred.
std::vector<base::Vec2> PlaceCells(const game::EquationGrid& grid, float cellSide) {
  std::vector<base::Vec2> cells;
  base::Vec2 lastUsed;
  for (int index = 0; index < grid.CellCount(); ++index) {
    const base::Vec2 columnAndRow(static_cast<float>(index % grid.Size()),
                                  static_cast<float>(index / grid.Size()));
    cells.push_back(columnAndRow);
    const bool isUsed = grid.TypeOf(index) != game::CellType::Undefined;
    if (isUsed) lastUsed = {std::max(lastUsed.x, columnAndRow.x), columnAndRow.y};
  }
  for (base::Vec2& cell : cells) cell = (cell - lastUsed / 2) * base::Vec2{cellSide, -cellSide};
  return cells;
}
}  // namespace

MathLayout CalculateMathLayout(const MathScreen& screen, const game::EquationGrid& grid) {
  MathLayout layout = CalculateLayoutFromTopLeft(screen, grid.TileCount());
  const auto convertFromTopLeft = [&screen](base::Vec2& point) {
    point = {point.x - screen.SafeSize.x / 2, screen.SafeSize.y / 2 - point.y};
  };
  convertFromTopLeft(layout.FieldCentre);
  std::ranges::for_each(layout.Slots, convertFromTopLeft);
  base::Vec2 trayCentre = layout.Tray.Center();
  convertFromTopLeft(trayCentre);
  const base::Vec2 trayCorner = trayCentre - layout.Tray.Size() / 2;
  layout.Tray = {trayCorner.x, trayCorner.y, layout.Tray.width, layout.Tray.height};
  layout.CellSide = layout.FieldSide / static_cast<float>(std::max(grid.Size(), MinColumns));
  layout.Cells = PlaceCells(grid, layout.CellSide);
  return layout;
}

}  // namespace math
