#include "features/math/screens/math_layout.h"

#include <algorithm>

#include "game/equations/equation_grid.h"

namespace math {

namespace {
constexpr int MinColumns = 11;  // smaller grids use the same cell size as a grid with 11 columns
constexpr float HeaderHeight = 48;
constexpr float HillsHeight = 14, TabletHillsHeight = 74;  // from the header to the lower edge of the fence
constexpr float GapBetweenTiles = 0.16f;                   // as a fraction of a tile's side
constexpr float TrayPadding = 14;
// How much of the padding the tray's rim covers.
constexpr float UpperTrayRim = 9, LowerTrayRim = 6;

// Returns the length of a row or column of tiles, divided by a tile's side.
float RelativeLength(int tileCount) {
  return static_cast<float>(tileCount) + static_cast<float>(tileCount - 1) * GapBetweenTiles;
}

int GetColumnsInField(const game::EquationGrid& grid) {
  return std::max(grid.Size(), MinColumns);
}

base::Vec2 GetColumnAndRow(const game::EquationGrid& grid, int cell) {
  return {static_cast<float>(cell % grid.Size()), static_cast<float>(cell / grid.Size())};
}

// Returns the last column and the last row that aren't empty.
base::Vec2 FindLastColumnAndRow(const game::EquationGrid& grid) {
  base::Vec2 last;
  for (int cell = 0; cell < grid.CellCount(); ++cell) {
    if (grid.TypeOf(cell) == game::CellType::Undefined) continue;
    const base::Vec2 columnAndRow = GetColumnAndRow(grid, cell);
    last = {std::max(last.x, columnAndRow.x), columnAndRow.y};
  }
  return last;
}

// The arrangement of the unplaced tiles, which lie on a tray. The last row may have fewer tiles than the
// others.
struct Bank {
  int rows = 1;
  int columns = 1;
  float tileSide = 0;

  base::Vec2 Size() const { return base::Vec2{RelativeLength(columns), RelativeLength(rows)} * tileSide; }
};

// Returns an arrangement with large tiles and few empty places. `costOfRow` is negative if many rows are
// better than many columns. Like the other costs, it is a fraction of a tile's side.
Bank FitBank(base::Vec2 space, int tileCount, float maxTileSide, float costOfRow) {
  constexpr float CostOfEmptyPlace = 0.05f, CostOfSingleTile = 0.1f;
  Bank best;
  float bestRating = 0;
  for (int columns = 1; columns <= tileCount; ++columns) {
    const int rows = (tileCount + columns - 1) / columns;
    const float tileSide =
        std::min({maxTileSide, space.x / RelativeLength(columns), space.y / RelativeLength(rows)});
    const bool hasSingleTile = columns == 2 && tileCount % 2 == 1;
    const float cost = costOfRow * static_cast<float>(rows) +
                       CostOfEmptyPlace * static_cast<float>(rows * columns - tileCount) +
                       (hasSingleTile ? CostOfSingleTile : 0);
    const float rating = tileSide * (1 - cost);
    if (rating < bestRating) continue;
    best = {rows, columns, tileSide};
    bestRating = rating;
  }
  return best;
}

// In the functions below, all points are relative to the upper left corner of the safe area, and the y axis
// points down.

MathLayout CreateLayout(base::Vec2 fieldCentre, float fieldSide, const Bank& bank, base::Vec2 bankCentre,
                        int tileCount) {
  MathLayout layout;
  layout.FieldCentre = fieldCentre;
  layout.FieldSide = fieldSide;
  layout.TileSide = bank.tileSide;
  const float tileDistance = bank.tileSide * (1 + GapBetweenTiles);
  for (int row = 0; row < bank.rows; ++row) {
    const int tilesInRow = std::min(tileCount - row * bank.columns, bank.columns);
    const auto placeInRow = [&](float columnsFromCentre) {
      const float rowsFromCentre = static_cast<float>(row) - static_cast<float>(bank.rows - 1) / 2;
      return bankCentre + base::Vec2{columnsFromCentre, rowsFromCentre} * tileDistance;
    };
    for (int column = 0; column < tilesInRow; ++column)
      layout.Slots.push_back(placeInRow(static_cast<float>(column) - static_cast<float>(tilesInRow - 1) / 2));
    const int freePlaces = bank.columns - tilesInRow;
    if (freePlaces % 2 == 1) continue;
    for (int place = 0; place < freePlaces / 2; ++place) {
      const float columnsFromCentre = static_cast<float>(bank.columns - 1) / 2 - static_cast<float>(place);
      layout.FreePlaces.push_back(placeInRow(-columnsFromCentre));
      layout.FreePlaces.push_back(placeInRow(columnsFromCentre));
    }
  }
  return layout;
}

// Returns how much height the bank needs if its tiles are as small as possible.
float GetMinBankHeight(float width, int tileCount, float minTileSide) {
  int columns = 1;
  while (RelativeLength(columns + 1) * minTileSide <= width) ++columns;
  return RelativeLength((tileCount + columns - 1) / columns) * minTileSide;
}

// Places the tray at the bottom of the screen, and the grid between the header and the tray.
MathLayout CreateUprightLayout(const MathScreen& screen, float wantedGridSide, float wantedGap,
                               float maxTileSide, int tileCount) {
  constexpr float MinTileSide = 36, MinGap = 3, CostOfRow = 0.04f;
  constexpr float HeightBehindEdge = 1000;  // of the part of the tray that is below the safe area
  // On tablets, the gap above the grid is smaller than the one below it, so that flowers fit between the grid
  // and the tray.
  const float gapAbove = screen.IsTablet ? 0.38f : 0.5f;  // as a fraction of both gaps
  const float trayBottom = screen.SafeSize.y - std::max(screen.BannerHeight, screen.FooterHeight);
  const float top = HeaderHeight + (screen.IsTablet ? TabletHillsHeight : HillsHeight);
  const float height = trayBottom - top - 2 * TrayPadding;  // of the grid, the bank and two gaps
  const float bankWidth = screen.SafeSize.x - 2 * TrayPadding;
  // On very short screens, shrink the grid so that the bank still fits below it.
  const float minBankHeight = GetMinBankHeight(bankWidth, tileCount, MinTileSide);
  const float gridSide = std::min(wantedGridSide, height - minBankHeight - 2 * MinGap);
  const float bankHeight = std::max(height - gridSide - 2 * wantedGap, minBankHeight);
  const Bank bank = FitBank({bankWidth, bankHeight}, tileCount, maxTileSide, CostOfRow);
  const float middleX = screen.SafeSize.x / 2;
  const float trayTop = trayBottom - bank.Size().y - 2 * TrayPadding;
  // Centre the bank in the visible part of the tray's floor, but keep it inside the safe area.
  const float heightBelowTray = screen.BannerHeight > 0 ? 0 : screen.HeightBelowSafeArea;
  const float bankOffset = std::min((UpperTrayRim + heightBelowTray) / 2, TrayPadding);
  const float gridMiddle = top + (trayTop - top - gridSide) * gapAbove + gridSide / 2;
  MathLayout layout = CreateLayout({middleX, gridMiddle}, gridSide, bank,
                                   {middleX, (trayTop + trayBottom) / 2 + bankOffset}, tileCount);
  layout.Tray = {0, trayTop, screen.SafeSize.x, trayBottom - trayTop + HeightBehindEdge};
  return layout;
}

MathLayout CalculatePhoneLayout(const MathScreen& screen, int tileCount) {
  constexpr float HorizontalMargins = 20, WantedGap = 18, MaxTileSide = 52;
  return CreateUprightLayout(screen, screen.SafeSize.x - HorizontalMargins, WantedGap, MaxTileSide,
                             tileCount);
}

MathLayout CalculatePortraitLayout(const MathScreen& screen, int tileCount) {
  constexpr float MaxSide = 642, MaxFractionOfHeight = 0.57f, WantedGap = 32, MaxTileSide = 76;
  const float gridSide = std::min(screen.SafeSize.y * MaxFractionOfHeight, MaxSide);
  return CreateUprightLayout(screen, gridSide, WantedGap, MaxTileSide, tileCount);
}

// Places the tray on the right side of the screen, and the grid in the middle of the remaining width. The
// tray is as high as the part of the grid that isn't empty, unless the tiles need more space.
MathLayout CalculateLandscapeLayout(const MathScreen& screen, const game::EquationGrid& grid) {
  constexpr float MaxSide = 595, MaxFractionOfHeight = 0.94f, HeaderAndBanner = 44 + 95 + 5;
  constexpr float Margin = 28, MaxTileSide = 92, Padding = 24, CostOfRow = -0.01f, MinGap = 10;
  const base::Vec2 safeSize = screen.SafeSize;
  const float side = std::min((safeSize.y - HeaderAndBanner) * MaxFractionOfHeight, MaxSide);
  const float bankWidth = safeSize.x - side - 3 * Margin - 2 * Padding;
  const Bank bank = FitBank({bankWidth, side - 2 * Padding}, grid.TileCount(), MaxTileSide, CostOfRow);
  const float rows = FindLastColumnAndRow(grid).y + 1 + 2 * PathMargin;
  const float gridHeight = rows * side / static_cast<float>(GetColumnsInField(grid));
  const base::Vec2 traySize{bank.Size().x + 2 * Padding, std::max(gridHeight, bank.Size().y + 2 * Padding)};
  const float trayLeft = safeSize.x - traySize.x - Margin;
  // If an advertisement leaves too little space below the hills, the tray covers their lower part.
  const float bottom = safeSize.y - screen.BannerHeight;
  const float middleY =
      std::min((HeaderHeight + TabletHillsHeight + bottom) / 2, bottom - MinGap - traySize.y / 2);
  const base::Vec2 bankCentre{trayLeft + traySize.x / 2, middleY + (UpperTrayRim - LowerTrayRim) / 2};
  MathLayout layout = CreateLayout({trayLeft / 2, middleY}, side, bank, bankCentre, grid.TileCount());
  layout.Tray = {trayLeft, middleY - traySize.y / 2, traySize.x, traySize.y};
  return layout;
}

MathLayout CalculateLayoutFromTopLeft(const MathScreen& screen, const game::EquationGrid& grid) {
  const int tileCount = grid.TileCount();
  if (!screen.IsTablet) return CalculatePhoneLayout(screen, tileCount);
  if (screen.SafeSize.x <= screen.SafeSize.y) return CalculatePortraitLayout(screen, tileCount);
  return CalculateLandscapeLayout(screen, grid);
}

// Returns the centres of all cells. The part of the grid that isn't empty is centred.
std::vector<base::Vec2> PlaceCells(const game::EquationGrid& grid, float cellSide) {
  const base::Vec2 centre = FindLastColumnAndRow(grid) / 2;
  std::vector<base::Vec2> cells;
  for (int cell = 0; cell < grid.CellCount(); ++cell)
    cells.push_back((GetColumnAndRow(grid, cell) - centre) * base::Vec2{cellSide, -cellSide});
  return cells;
}
}  // namespace

MathLayout CalculateMathLayout(const MathScreen& screen, const game::EquationGrid& grid) {
  MathLayout layout = CalculateLayoutFromTopLeft(screen, grid);
  const auto convertFromTopLeft = [&screen](base::Vec2& point) {
    point = {point.x - screen.SafeSize.x / 2, screen.SafeSize.y / 2 - point.y};
  };
  convertFromTopLeft(layout.FieldCentre);
  std::ranges::for_each(layout.Slots, convertFromTopLeft);
  std::ranges::for_each(layout.FreePlaces, convertFromTopLeft);
  base::Vec2 trayCentre = layout.Tray.Center();
  convertFromTopLeft(trayCentre);
  const base::Vec2 trayCorner = trayCentre - layout.Tray.Size() / 2;
  layout.Tray = {trayCorner.x, trayCorner.y, layout.Tray.width, layout.Tray.height};
  layout.CellSide = layout.FieldSide / static_cast<float>(GetColumnsInField(grid));
  layout.Cells = PlaceCells(grid, layout.CellSide);
  return layout;
}

}  // namespace math
