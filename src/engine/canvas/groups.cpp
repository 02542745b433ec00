#include "engine/canvas/groups.h"

#include <algorithm>

#include "base/enum_names.h"

namespace engine {

constexpr auto NamesOf(Axis) {
  return base::EnumNames<Axis>({{Axis::Horizontal, "horizontal"}, {Axis::Vertical, "vertical"}});
}
constexpr auto NamesOf(GridSettings::Limit) {
  return base::EnumNames<GridSettings::Limit>({{GridSettings::Limit::Free, "free"},
                                               {GridSettings::Limit::Columns, "columns"},
                                               {GridSettings::Limit::Rows, "rows"}});
}
constexpr auto NamesOf(SizeFitter::Kind) {
  return base::EnumNames<SizeFitter::Kind>({{SizeFitter::Kind::None, "none"},
                                            {SizeFitter::Kind::Minimum, "minimum"},
                                            {SizeFitter::Kind::Preferred, "preferred"}});
}

namespace {
float PaddingBefore(Axis axis, const base::Insets& padding) {
  return axis == Axis::Horizontal ? padding.left : padding.top;
}
float TotalPadding(Axis axis, const base::Insets& padding) {
  return axis == Axis::Horizontal ? padding.left + padding.right : padding.top + padding.bottom;
}
// Returns the alignment on one axis, from 0 (left or top) to 1 (right or bottom).
float AlignmentOn(Axis axis, base::Vec2 align) {
  return axis == Axis::Horizontal ? align.x : 1 - align.y;
}

int DivideRoundingUp(int dividend, int divisor) {
  return (dividend + divisor - 1) / divisor;
}
// Returns how many cells fit into the available length, or 1 if not even one fits. Small rounding errors are
// tolerated.
int CountCellsThatFit(float available, float cell, float spacing) {
  if (cell + spacing <= 0) return 1;
  return std::max(static_cast<int>(std::floor((available + spacing + 0.001f) / (cell + spacing))), 1);
}

// Layouts set the alignment on both axes in one field, such as "left top". The words may be swapped.
enum class Alignment { Center = 4 };  // the row times 3 plus the column
const auto& NamesOf(Alignment) {
  static const auto names = [] {
    std::vector<std::pair<Alignment, std::string>> list;
    for (const std::string row : {"top", "middle", "bottom"})
      for (const std::string column : {"left", "center", "right"}) {
        const auto alignment = static_cast<Alignment>(list.size() / 2);
        list.emplace_back(alignment, column + " " + row);
        list.emplace_back(alignment, row + " " + column);
      }
    list.emplace_back(Alignment::Center, "center");
    return list;
  }();
  return names;
}

void DescribeAlignment(Fields& fields, std::string_view name, base::Vec2& fractions) {
  constexpr int Columns = 3;
  const int column = base::RoundToInt(fractions.x * 2);
  const int row = base::RoundToInt((1 - fractions.y) * 2);
  const auto previousAlignment = static_cast<Alignment>(row * Columns + column);
  Alignment alignment = previousAlignment;
  fields(name, alignment);
  if (alignment == previousAlignment) return;
  const int newColumn = static_cast<int>(alignment) % Columns;
  const int newRow = static_cast<int>(alignment) / Columns;
  fractions = {static_cast<float>(newColumn) / 2, 1 - static_cast<float>(newRow) / 2};
}
}  // namespace

// --- LayoutElement

void LayoutElement::Describe(Fields& fields) {
  fields("min", _minimum);
  fields("preferred", _preferred);
  fields("flexible", _flexible);
  fields("priority", _priority);
  fields("ignored", _isIgnored);
}

RequestedSize LayoutElement::GetRequestedSize(Axis axis) {
  return {LengthAlong(axis, _minimum), LengthAlong(axis, _preferred), LengthAlong(axis, _flexible)};
}

// --- LinearLayout

void LinearLayoutSettings::Describe(Fields& fields) {
  fields("padding", padding);
  fields("spacing", spacing);
  DescribeAlignment(fields, "align", align);
  fields("reversed", isReversed);
  fields("controlWidth", resizesChildren.width);
  fields("controlHeight", resizesChildren.height);
  fields("expandWidth", expand.width);
  fields("expandHeight", expand.height);
  fields("countScaleWidth", includesChildScale.width);
  fields("countScaleHeight", includesChildScale.height);
}

void LinearLayout::SetSettings(const LinearLayoutSettings& settings) {
  _settings = settings;
  node().RequestLayout();
}

void LinearLayout::SetAxis(Axis axis) {
  _axis = axis;
  node().RequestLayout();
}

RequestedSize LinearLayout::SizeOf(const Node& child, Axis axis) const {
  const float currentSize = LengthAlong(axis, child.Size());
  RequestedSize size{.minimum = currentSize, .preferred = currentSize, .flexible = 0};
  if (_settings.resizesChildren.IsOn(axis)) size = RequestedSizeOf(child, axis);
  if (_settings.expand.IsOn(axis)) size.flexible = std::max(size.flexible, 1.0f);
  return size;
}

float LinearLayout::ScaleOf(const Node& child, Axis axis) const {
  return _settings.includesChildScale.IsOn(axis) ? std::abs(LengthAlong(axis, child.Scale())) : 1;
}

RequestedSize LinearLayout::GetRequestedSize(Axis axis) {
  const bool isAlongAxis = axis == _axis;
  const auto combine = [isAlongAxis](float total, float childSize) {
    return isAlongAxis ? total + childSize : std::max(total, childSize);
  };
  RequestedSize total{0, 0, 0};
  int childCount = 0;
  for (const Node* child : node().Children()) {
    if (!TakesPartInLayout(*child)) continue;
    const RequestedSize childSize = SizeOf(*child, axis);
    const float scale = ScaleOf(*child, axis);
    total.minimum = combine(total.minimum, childSize.minimum * scale);
    total.preferred = combine(total.preferred, childSize.preferred * scale);
    total.flexible = combine(total.flexible, childSize.flexible * scale);
    ++childCount;
  }
  const float gaps = isAlongAxis ? _settings.spacing * static_cast<float>(std::max(childCount - 1, 0)) : 0;
  total.minimum += TotalPadding(axis, _settings.padding) + gaps;
  total.preferred = std::max(total.preferred + TotalPadding(axis, _settings.padding) + gaps, total.minimum);
  return total;
}

void LinearLayout::Arrange(Axis axis) {
  if (axis == _axis)
    ArrangeAlongAxis();
  else
    ArrangeAcrossAxis(axis);
}

// Places a child in a slot that starts at `slotStart`. The length of the slot is measured in the child's
// units. If the group controls the size of its children, the child fills the slot. Otherwise, the child keeps
// its own size and is aligned within the slot.
void LinearLayout::PlaceInSlot(Node& child, Axis axis, float slotStart, float unscaledSlotSize) const {
  const float scale = ScaleOf(child, axis);
  if (_settings.resizesChildren.IsOn(axis)) {
    PlaceChild(child, axis, slotStart, unscaledSlotSize, scale);
    return;
  }
  const float freeSpace = (unscaledSlotSize - LengthAlong(axis, child.Size())) * scale;
  MoveChild(child, axis, slotStart + freeSpace * AlignmentOn(axis, _settings.align), scale);
}

// Returns 0 if all children get their minimum size, and 1 if they get their preferred size.
static float GetGrowth(const RequestedSize& total, float availableSize) {
  if (total.preferred <= total.minimum) return 1;
  return std::clamp((availableSize - total.minimum) / (total.preferred - total.minimum), 0.0f, 1.0f);
}

// Returns the size that a child gets. A `growth` of 0 leads to its minimum size, and 1 to its preferred size.
static float GetGrownSize(const RequestedSize& requested, float growth, float surplusPerFlexibility) {
  return requested.minimum + (requested.preferred - requested.minimum) * growth +
         requested.flexible * surplusPerFlexibility;
}

// Places the children one after another. If there isn't enough space, all of them shrink by the same ratio
// from their preferred towards their minimum size. If there is space left, the flexible children grow. If
// none is flexible, the children are aligned as one block.
void LinearLayout::ArrangeAlongAxis() {
  const RequestedSize total = GetRequestedSize(_axis);
  const float availableSize = LengthAlong(_axis, node().Size());
  const float surplus = std::max(availableSize - total.preferred, 0.0f);
  const bool hasFlexibleChildren = total.flexible > 0;
  const float surplusPerFlexibility = hasFlexibleChildren ? surplus / total.flexible : 0;
  const float alignmentOffset = hasFlexibleChildren ? 0 : surplus * AlignmentOn(_axis, _settings.align);
  const float growth = GetGrowth(total, availableSize);
  float childStart = PaddingBefore(_axis, _settings.padding) + alignmentOffset;
  const std::span<Node* const> children = node().Children();
  for (std::size_t i = 0; i < children.size(); ++i) {
    Node& child = *children[_settings.isReversed ? children.size() - 1 - i : i];
    if (!TakesPartInLayout(child)) continue;
    const float childSize = GetGrownSize(SizeOf(child, _axis), growth, surplusPerFlexibility);
    PlaceInSlot(child, _axis, childStart, childSize);
    childStart += childSize * ScaleOf(child, _axis) + _settings.spacing;
  }
}

void LinearLayout::ArrangeAcrossAxis(Axis axis) {
  const float totalSize = LengthAlong(axis, node().Size());
  const float availableSize = totalSize - TotalPadding(axis, _settings.padding);
  for (Node* child : node().Children()) {
    if (!TakesPartInLayout(*child)) continue;
    const RequestedSize requested = SizeOf(*child, axis);
    const float maxSize = requested.flexible > 0 ? totalSize : requested.preferred;
    const float childSize = std::max(std::min(availableSize, maxSize), requested.minimum);
    const float freeSpace = availableSize - childSize * ScaleOf(*child, axis);
    const float childStart =
        PaddingBefore(axis, _settings.padding) + freeSpace * AlignmentOn(axis, _settings.align);
    PlaceInSlot(*child, axis, childStart, childSize);
  }
}

// --- SizeFitter

void SizeFitter::Describe(Fields& fields) {
  fields("width", width);
  fields("height", height);
}

void SizeFitter::Fit(Axis axis) {
  const Kind kind = axis == Axis::Horizontal ? width : height;
  if (kind == Kind::None) return;
  const RequestedSize requested = RequestedSizeOf(node(), axis);
  node().SetSize(axis, kind == Kind::Minimum ? requested.minimum : requested.preferred);
}

// --- Grid

void GridSettings::Describe(Fields& fields) {
  fields("cell", cell);
  fields("spacing", spacing);
  fields("padding", padding);
  DescribeAlignment(fields, "corner", corner);
  fields("startAxis", startAxis);
  DescribeAlignment(fields, "align", align);
  fields("limit", limit);
  fields("count", count);
  fields("expand", expand);
  fields("centresLastLine", centresLastLine);
}

void Grid::SetSettings(const GridSettings& settings) {
  _settings = settings;
  node().RequestLayout();
}

int Grid::CountChildren() const {
  const auto children = node().Children();
  return static_cast<int>(std::count_if(children.begin(), children.end(),
                                        [](const Node* child) { return TakesPartInLayout(*child); }));
}

// Returns the number of columns. Without a limit, it depends on the available width.
int Grid::ColumnsThatFit() const {
  if (_settings.limit == GridSettings::Limit::Columns) return std::max(_settings.count, 1);
  if (_settings.limit == GridSettings::Limit::Rows)
    return DivideRoundingUp(CountChildren(), std::max(_settings.count, 1));
  return CountCellsThatFit(node().Size().x - _settings.padding.left - _settings.padding.right,
                           _settings.cell.x, _settings.spacing.x);
}

int Grid::RowsThatFit() const {
  if (_settings.limit == GridSettings::Limit::Rows) return std::max(_settings.count, 1);
  if (_settings.limit == GridSettings::Limit::Columns)
    return DivideRoundingUp(CountChildren(), std::max(_settings.count, 1));
  return CountCellsThatFit(node().Size().y - _settings.padding.top - _settings.padding.bottom,
                           _settings.cell.y, _settings.spacing.y);
}

RequestedSize Grid::GetRequestedSize(Axis axis) {
  const float flexibleSize = _settings.expand ? 1 : -1;
  const auto sizeOfCells = [&](int cellCount) {
    return TotalPadding(axis, _settings.padding) +
           static_cast<float>(cellCount) * LengthAlong(axis, _settings.cell + _settings.spacing) -
           LengthAlong(axis, _settings.spacing);
  };
  const int childCount = CountChildren();
  if (axis == Axis::Horizontal && _settings.limit == GridSettings::Limit::Free) {
    const int columnsOfSquare = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(childCount))));
    return {sizeOfCells(1), sizeOfCells(std::max(columnsOfSquare, 1)), flexibleSize};
  }
  const int columns = std::max(ColumnsThatFit(), 1);
  const int rows = std::max(DivideRoundingUp(childCount, columns), 1);
  const float size = sizeOfCells(axis == Axis::Horizontal ? columns : rows);
  return {size, size, flexibleSize};
}

base::Vec2 Grid::GetCellSize(int columns, int rows) const {
  if (!_settings.expand) return _settings.cell;
  const auto getLength = [&](Axis axis, int cellCount) {
    const float spacing = LengthAlong(axis, _settings.spacing);
    const float available =
        LengthAlong(axis, node().Size()) - TotalPadding(axis, _settings.padding) + spacing;
    return std::max(available / static_cast<float>(cellCount) - spacing, LengthAlong(axis, _settings.cell));
  };
  return {getLength(Axis::Horizontal, columns), getLength(Axis::Vertical, rows)};
}

base::Vec2 Grid::GetTopLeftCellPosition(int columns, int rows) const {
  const base::Vec2 contentSize = (GetCellSize(columns, rows) + _settings.spacing) *
                                     base::Vec2{static_cast<float>(columns), static_cast<float>(rows)} -
                                 _settings.spacing;
  const base::Vec2 totalPadding{TotalPadding(Axis::Horizontal, _settings.padding),
                                TotalPadding(Axis::Vertical, _settings.padding)};
  const base::Vec2 freeSpace = node().Size() - contentSize - totalPadding;
  return {_settings.padding.left + freeSpace.x * AlignmentOn(Axis::Horizontal, _settings.align),
          _settings.padding.top + freeSpace.y * AlignmentOn(Axis::Vertical, _settings.align)};
}

// The numbers of columns and rows of a grid, and the order in which its cells are filled.
struct Grid::CellOrder {
  int columns;
  int rows;
  bool isFilledByRows;
  bool startsAtRight;
  bool startsAtBottom;
  float lastLineOffset;  // how many cells the last line is moved to centre it, for example 0.5

  base::Vec2 FindColumnAndRow(int childIndex) const {
    const int cellsPerLine = isFilledByRows ? columns : rows;
    const int lineCount = isFilledByRows ? rows : columns;
    const int line = childIndex / cellsPerLine;
    const float indexInLine =
        static_cast<float>(childIndex % cellsPerLine) + (line == lineCount - 1 ? lastLineOffset : 0);
    float column = isFilledByRows ? indexInLine : static_cast<float>(line);
    float row = isFilledByRows ? static_cast<float>(line) : indexInLine;
    if (startsAtRight) column = static_cast<float>(columns - 1) - column;
    if (startsAtBottom) row = static_cast<float>(rows - 1) - row;
    return {column, row};
  }
};

Grid::CellOrder Grid::GetCellOrder() const {
  const int childCount = CountChildren();
  const bool isFilledByRows = _settings.startAxis == Axis::Horizontal;
  const int cellsPerLine =
      std::clamp(isFilledByRows ? ColumnsThatFit() : RowsThatFit(), 1, std::max(childCount, 1));
  const int lineCount = DivideRoundingUp(childCount, cellsPerLine);
  const int emptyCells = lineCount * cellsPerLine - childCount;
  return {.columns = isFilledByRows ? cellsPerLine : lineCount,
          .rows = isFilledByRows ? lineCount : cellsPerLine,
          .isFilledByRows = isFilledByRows,
          .startsAtRight = _settings.corner.x > 0.5f,
          .startsAtBottom = _settings.corner.y < 0.5f,
          .lastLineOffset = _settings.centresLastLine ? static_cast<float>(emptyCells) / 2 : 0};
}

// The number of columns can depend on the height, which isn't known yet when the widths are calculated.
// Therefore, the horizontal pass is only preliminary, and the vertical pass sets the positions on both axes.
void Grid::Arrange(Axis axis) {
  const bool isHeightKnown = axis == Axis::Vertical;
  const CellOrder order = GetCellOrder();
  const base::Vec2 cell = GetCellSize(order.columns, order.rows);
  const base::Vec2 topLeftCell = GetTopLeftCellPosition(order.columns, order.rows);
  int childIndex = 0;
  for (Node* child : node().Children()) {
    if (!TakesPartInLayout(*child)) continue;
    const base::Vec2 position = topLeftCell + order.FindColumnAndRow(childIndex) * (cell + _settings.spacing);
    ++childIndex;
    PlaceChild(*child, Axis::Horizontal, position.x, cell.x);
    if (isHeightKnown) PlaceChild(*child, Axis::Vertical, position.y, cell.y);
  }
}

}  // namespace engine
