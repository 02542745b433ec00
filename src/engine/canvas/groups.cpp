#include "engine/canvas/groups.h"

#include <algorithm>

#include "base/enum_names.h"

namespace engine {

constexpr auto NamesOf(Axis) {
  return base::EnumNames<Axis>({{Axis::Horizontal, "horizontal"}, {Axis::Vertical, "vertical"}});
}
constexpr auto NamesOf(Grid::Limit) {
  return base::EnumNames<Grid::Limit>(
      {{Grid::Limit::Free, "free"}, {Grid::Limit::Columns, "columns"}, {Grid::Limit::Rows, "rows"}});
}
constexpr auto NamesOf(SizeFitter::Kind) {
  return base::EnumNames<SizeFitter::Kind>({{SizeFitter::Kind::None, "none"},
                                            {SizeFitter::Kind::Minimum, "minimum"},
                                            {SizeFitter::Kind::Preferred, "preferred"}});
}

namespace {
float On(Axis axis, base::Vec2 both) {
  return axis == Axis::Horizontal ? both.x : both.y;
}
float Before(Axis axis, const base::Insets& padding) {
  return axis == Axis::Horizontal ? padding.left : padding.top;
}
float Both(Axis axis, const base::Insets& padding) {
  return axis == Axis::Horizontal ? padding.left + padding.right : padding.top + padding.bottom;
}
// Returns the alignment on one axis, from 0 (left or top) to 1 (right or bottom).
float Fraction(Axis axis, base::Vec2 align) {
  return axis == Axis::Horizontal ? align.x : 1 - align.y;
}

// Returns how many cells fit into the available length, but at least 1. Small rounding errors are tolerated.
int CellsIn(float available, float cell, float spacing) {
  if (cell + spacing <= 0) return 1;
  return std::max(static_cast<int>(std::floor((available + spacing + 0.001f) / (cell + spacing))), 1);
}

enum class Place {
  LeftTop,
  CenterTop,
  RightTop,
  LeftMiddle,
  Center,
  RightMiddle,
  LeftBottom,
  CenterBottom,
  RightBottom
};

// Layouts may write the two words in any order: "left top" or "top left".
constexpr auto NamesOf(Place) {
  return base::EnumNames<Place>({{Place::LeftTop, "left top"},
                                 {Place::CenterTop, "center top"},
                                 {Place::RightTop, "right top"},
                                 {Place::LeftMiddle, "left middle"},
                                 {Place::Center, "center middle"},
                                 {Place::RightMiddle, "right middle"},
                                 {Place::LeftBottom, "left bottom"},
                                 {Place::CenterBottom, "center bottom"},
                                 {Place::RightBottom, "right bottom"},
                                 {Place::LeftTop, "top left"},
                                 {Place::CenterTop, "top center"},
                                 {Place::RightTop, "top right"},
                                 {Place::LeftMiddle, "middle left"},
                                 {Place::Center, "center"},
                                 {Place::RightMiddle, "middle right"},
                                 {Place::LeftBottom, "bottom left"},
                                 {Place::CenterBottom, "bottom center"},
                                 {Place::RightBottom, "bottom right"}});
}

void DescribePlace(Fields& fields, std::string_view name, base::Vec2& fractions) {
  const int column = base::RoundToInt(fractions.x * 2);
  const int row = base::RoundToInt((1 - fractions.y) * 2);
  const auto before = static_cast<Place>(row * 3 + column);
  Place place = before;
  fields(name, place);
  if (place == before) return;
  const int index = static_cast<int>(place);
  fractions = {static_cast<float>(index % 3) / 2, 1 - static_cast<float>(index / 3) / 2};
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

RequestedSize LayoutElement::Ask(Axis axis) {
  return {On(axis, _minimum), On(axis, _preferred), On(axis, _flexible)};
}

void LayoutElement::SetMinimum(base::Vec2 size) {
  _minimum = size;
  node().MarkLayout();
}
void LayoutElement::SetPreferred(base::Vec2 size) {
  _preferred = size;
  node().MarkLayout();
}
void LayoutElement::SetFlexible(base::Vec2 size) {
  _flexible = size;
  node().MarkLayout();
}
void LayoutElement::SetPriority(int priority) {
  _priority = priority;
  node().MarkLayout();
}
void LayoutElement::SetIgnored(bool isIgnored) {
  _isIgnored = isIgnored;
  node().MarkLayout();
}

// --- LinearLayout

void LinearLayout::Describe(Fields& fields) {
  fields("padding", padding);
  fields("spacing", spacing);
  DescribePlace(fields, "align", align);
  fields("reversed", isReversed);
  fields("controlWidth", control.width);
  fields("controlHeight", control.height);
  fields("expandWidth", expand.width);
  fields("expandHeight", expand.height);
  fields("countScaleWidth", countScale.width);
  fields("countScaleHeight", countScale.height);
}

RequestedSize LinearLayout::SizeOf(const Node& child, Axis axis) const {
  RequestedSize size;
  if (control.On(axis)) {
    size = RequestedSizeOf(child, axis);
  } else {
    const float own = On(axis, child.Size());
    size = {own, own, 0};
  }
  if (expand.On(axis)) size.flexible = std::max(size.flexible, 1.0f);
  return size;
}

float LinearLayout::ScaleOf(const Node& child, Axis axis) const {
  return countScale.On(axis) ? std::abs(On(axis, child.Scale())) : 1;
}

RequestedSize LinearLayout::Ask(Axis axis) {
  RequestedSize total{0, 0, 0};
  int children = 0;
  for (const Node* child : node().Children()) {
    if (!TakesPartInLayout(*child)) continue;
    const RequestedSize size = SizeOf(*child, axis);
    const float scale = ScaleOf(*child, axis);
    for (float RequestedSize::*kind :
         {&RequestedSize::minimum, &RequestedSize::preferred, &RequestedSize::flexible})
      total.*kind =
          axis == _axis ? total.*kind + size.*kind * scale : std::max(total.*kind, size.*kind * scale);
    ++children;
  }
  const float gaps = axis == _axis ? spacing * static_cast<float>(std::max(children - 1, 0)) : 0;
  total.minimum += Both(axis, padding) + gaps;
  total.preferred = std::max(total.preferred + Both(axis, padding) + gaps, total.minimum);
  return total;
}

void LinearLayout::Place(Axis axis) {
  if (axis == _axis)
    PlaceAlong();
  else
    PlaceAcross(axis);
}

// Places a child in a slot that starts at `start` and is `size` long. If the group controls the size of its
// children, the child fills the slot. Otherwise, the child keeps its own size and is aligned within the slot.
void LinearLayout::Put(Node& child, Axis axis, float start, float size) const {
  const float scale = ScaleOf(child, axis);
  if (control.On(axis)) {
    PlaceChild(child, axis, start, size, scale);
    return;
  }
  const float left = (size - On(axis, child.Size())) * scale;
  MoveChild(child, axis, start + left * Fraction(axis, align), scale);
}

// Places the children one after another. If there isn't enough space, all of them shrink by the same ratio
// from their preferred towards their minimum size. If there is space left, the flexible children grow. If
// none is flexible, the children are aligned as one block.
void LinearLayout::PlaceAlong() {
  const RequestedSize total = Ask(_axis);
  const float available = On(_axis, node().Size());
  const float surplus = std::max(available - total.preferred, 0.0f);
  const float sizePerFlexible = total.flexible > 0 ? surplus / total.flexible : 0;
  const float growth =
      total.preferred > total.minimum
          ? std::clamp((available - total.minimum) / (total.preferred - total.minimum), 0.0f, 1.0f)
          : 1;
  float start = Before(_axis, padding) + (total.flexible > 0 ? 0 : surplus * Fraction(_axis, align));

  const int last = static_cast<int>(node().Children().size()) - 1;
  for (int i = 0; i <= last; ++i) {
    Node& child = *node().Children()[static_cast<std::size_t>(isReversed ? last - i : i)];
    if (!TakesPartInLayout(child)) continue;
    const RequestedSize asked = SizeOf(child, _axis);
    const float size =
        asked.minimum + (asked.preferred - asked.minimum) * growth + asked.flexible * sizePerFlexible;
    Put(child, _axis, start, size);
    start += size * ScaleOf(child, _axis) + spacing;
  }
}

void LinearLayout::PlaceAcross(Axis axis) {
  const float whole = On(axis, node().Size());
  const float available = whole - Both(axis, padding);
  for (Node* child : node().Children()) {
    if (!TakesPartInLayout(*child)) continue;
    const RequestedSize asked = SizeOf(*child, axis);
    const float most = asked.flexible > 0 ? whole : asked.preferred;
    const float size = std::max(std::min(available, most), asked.minimum);
    const float left = available - size * ScaleOf(*child, axis);
    Put(*child, axis, Before(axis, padding) + left * Fraction(axis, align), size);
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
  const RequestedSize asked = RequestedSizeOf(node(), axis);
  node().SetSize(axis, kind == Kind::Minimum ? asked.minimum : asked.preferred);
}

// --- Grid

void Grid::Describe(Fields& fields) {
  fields("cell", cell);
  fields("spacing", spacing);
  fields("padding", padding);
  DescribePlace(fields, "corner", corner);
  fields("startAxis", startAxis);
  DescribePlace(fields, "align", align);
  fields("limit", limit);
  fields("count", count);
}

int Grid::CountChildren() const {
  const auto children = node().Children();
  return static_cast<int>(std::count_if(children.begin(), children.end(),
                                        [](const Node* child) { return TakesPartInLayout(*child); }));
}

// Returns the number of columns that `limit` and `count` prescribe, or how many columns fit if the grid isn't
// limited.
int Grid::ColumnsThatFit() const {
  if (limit == Limit::Columns) return std::max(count, 1);
  if (limit == Limit::Rows) return (CountChildren() + std::max(count, 1) - 1) / std::max(count, 1);
  return CellsIn(node().Size().x - padding.left - padding.right, cell.x, spacing.x);
}

int Grid::RowsThatFit() const {
  if (limit == Limit::Rows) return std::max(count, 1);
  if (limit == Limit::Columns) return (CountChildren() + std::max(count, 1) - 1) / std::max(count, 1);
  return CellsIn(node().Size().y - padding.top - padding.bottom, cell.y, spacing.y);
}

RequestedSize Grid::Ask(Axis axis) {
  const auto extent = [&](int cells) {
    return Both(axis, padding) + static_cast<float>(cells) * On(axis, cell + spacing) - On(axis, spacing);
  };
  const int children = CountChildren();
  if (axis == Axis::Horizontal && limit == Limit::Free) {
    const int square = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(children))));
    return {extent(1), extent(std::max(square, 1)), -1};
  }
  const int columns = std::max(ColumnsThatFit(), 1);
  const float size =
      extent(axis == Axis::Horizontal ? columns : std::max((children + columns - 1) / columns, 1));
  return {size, size, -1};
}

// The number of columns can depend on the height, which isn't known yet when the widths are calculated.
// Therefore, the horizontal pass is only preliminary, and the vertical pass sets the positions on both axes.
void Grid::Place(Axis axis) {
  const int children = CountChildren();
  const bool isByRows = startAxis == Axis::Horizontal;
  const int inLine = std::clamp(isByRows ? ColumnsThatFit() : RowsThatFit(), 1, std::max(children, 1));
  const int lines = (children + inLine - 1) / inLine;
  const int columns = isByRows ? inLine : lines;
  const int rows = isByRows ? lines : inLine;
  const base::Vec2 used =
      (cell + spacing) * base::Vec2{static_cast<float>(columns), static_cast<float>(rows)} - spacing;
  const base::Vec2 free =
      node().Size() - used - base::Vec2{Both(Axis::Horizontal, padding), Both(Axis::Vertical, padding)};
  const float left = padding.left + free.x * Fraction(Axis::Horizontal, align);
  const float top = padding.top + free.y * Fraction(Axis::Vertical, align);

  int index = 0;
  for (Node* child : node().Children()) {
    if (!TakesPartInLayout(*child)) continue;
    int column = isByRows ? index % inLine : index / inLine;
    int row = isByRows ? index / inLine : index % inLine;
    ++index;
    if (corner.x > 0.5f) column = columns - 1 - column;
    if (corner.y < 0.5f) row = rows - 1 - row;
    PlaceChild(*child, Axis::Horizontal, left + static_cast<float>(column) * (cell.x + spacing.x), cell.x);
    if (axis == Axis::Vertical)
      PlaceChild(*child, Axis::Vertical, top + static_cast<float>(row) * (cell.y + spacing.y), cell.y);
  }
}

}  // namespace engine
