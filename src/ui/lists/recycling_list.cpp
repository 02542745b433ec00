// The start positions of all rows are computed once. Two binary searches then find the visible rows.
#include "ui/lists/recycling_list.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

#include "engine/canvas/layout_system.h"
#include "engine/controls/snap_pager.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"

namespace ui {

using engine::Axis;
using engine::Node;

namespace {
constexpr float PositionTolerance = 0.05f;  // in units of the layout

// Anchors the node to the top or left edge of its parent, and stretches it across the list.
void AnchorToStart(Node& node, Axis axis) {
  const base::Vec2 size = node.Size();
  const engine::Anchors anchors = node.GetAnchors();
  // If the node is already stretched, it keeps its insets.
  const bool isStretchedHorizontally = anchors.min.x != anchors.max.x;
  const bool isStretchedVertically = anchors.min.y != anchors.max.y;
  const float horizontalInset = isStretchedHorizontally ? node.SizeDelta().x : 0;
  const float verticalInset = isStretchedVertically ? node.SizeDelta().y : 0;
  if (axis == Axis::Horizontal) {
    node.SetAnchors({{0, 0}, {0, 1}});
    node.SetSizeDelta({size.x, verticalInset});
  } else {
    node.SetAnchors({{0, 1}, {1, 1}});
    node.SetSizeDelta({horizontalInset, size.y});
  }
}

// Returns the distance from the start of the view to a row that has this alignment.
float GetSpaceBeforeRow(RowAlignment alignment, float viewLength, float rowLength) {
  if (alignment == RowAlignment::Centre) return (viewLength - rowLength) / 2;
  if (alignment == RowAlignment::Start || rowLength <= 0) return 0;
  const float wholeRowsBefore = std::floor(viewLength / (2 * rowLength));
  return wholeRowsBefore * rowLength;
}

// Prevents nested updates: filling a row may cause a scroll movement, which would start another update.
class UpdateGuard {
 public:
  explicit UpdateGuard(bool& flag) : _flag(flag), _oldValue(std::exchange(flag, true)) {}
  ~UpdateGuard() { _flag = _oldValue; }

 private:
  bool& _flag;
  bool _oldValue;
};
}  // namespace

void RecyclingList::Describe(engine::Fields& fields) {
  fields("row", _templates);
  fields("margin", _loadMargin);
  fields("before", _startPadding);
  fields("after", _endPadding);
  fields("centresEnds", _centresEnds);
  bool ignoredFlag = false;  // older packs set it for leaderboards, which now set ListRows::FitsRows
  fields("fitsRows", ignoredFlag);
}

void RecyclingList::OnCreate() {
  Listen(Scroll().Moved, [this](base::Vec2) { Update(); });
}

engine::ScrollView& RecyclingList::Scroll() const {
  if (auto* scroll = node().Get<engine::ScrollView>()) return *scroll;
  throw std::logic_error("RecyclingList needs a scroll view on the same node: " + node().Path());
}

Axis RecyclingList::ScrollAxis() const {
  return Scroll().isVertical ? Axis::Vertical : Axis::Horizontal;
}

// --- contents

void RecyclingList::Show(ListRows rows) {
  if (_isUpdating) {
    _replacementFromCallback = std::move(rows);
    return;
  }
  {
    const UpdateGuard guard(_isUpdating);
    RecycleAllRows();
    _rows = std::move(rows);
    _shift = {};
    _jumpTarget.reset();
    Scroll().Stop();
    MeasureRows();
  }
  Update();
}

void RecyclingList::Release() {
  if (_isUpdating) {
    // The rows can't be removed during an update, so show an empty list afterwards.
    _replacementFromCallback = ListRows{};
    return;
  }
  const UpdateGuard guard(_isUpdating);
  Scroll().Stop();
  RecycleAllRows();
  _rows = {};
  // While this is empty, Update does nothing. Otherwise, it could resize the empty list and lose the scroll
  // position.
  _rowStarts.clear();
}

void RecyclingList::Refill() {
  if (_isUpdating) return;
  {
    const UpdateGuard guard(_isUpdating);
    for (int index = FirstShown(); index <= LastShown(); ++index) _rows.Fill(*RowAt(index), index);
  }
  if (_replacementFromCallback) ShowReplacementFromCallback();
}

void RecyclingList::ShowReplacementFromCallback() {
  ListRows rows = *std::move(_replacementFromCallback);
  _replacementFromCallback.reset();
  Show(std::move(rows));
}

void RecyclingList::SetPadding(float startPadding, float endPadding) {
  _startPadding = startPadding;
  _endPadding = endPadding;
  _measuredViewLength = -1;
  Update();
}

Node* RecyclingList::RowAt(int index) const {
  return index >= FirstShown() && index <= LastShown()
             ? _liveRows[static_cast<std::size_t>(index - _firstShown)].node.Get()
             : nullptr;
}

// --- lengths

float RecyclingList::ViewLength() const {
  return LengthAlong(ScrollAxis(), Scroll().Viewport().Size());
}

float RecyclingList::RowStart(int index) const {
  return _rowStarts.empty() ? 0 : _rowStarts[static_cast<std::size_t>(std::clamp(index, 0, Count()))];
}

int RecyclingList::FindRowAt(float position) const {
  const auto nextRowStart = std::ranges::upper_bound(_rowStarts, position);
  return std::clamp(static_cast<int>(nextRowStart - _rowStarts.begin()) - 1, 0, Count() - 1);
}

float RecyclingList::GetTemplateLength(int templateIndex) {
  RowPool& pool = _pools.at(static_cast<std::size_t>(templateIndex));
  if (!pool.length) {
    Node& row = _templates[static_cast<std::size_t>(templateIndex)].Make(Scroll().Content());
    pool.length = LengthAlong(ScrollAxis(), row.Size());
    row.Destroy();
  }
  return *pool.length;
}

float RecyclingList::FitIntoView(float rowLength) const {
  const float space = _measuredViewLength - _startPadding - _endPadding;
  return space > rowLength ? space / std::round(space / rowLength) : rowLength;
}

float RecyclingList::MeasureRow(int index) {
  if (const auto* pager = node().Get<engine::SnapPager>())
    return _measuredViewLength + pager->settings.spacing;
  if (_rows.RowLength) return _rows.RowLength(index);
  const float length = GetTemplateLength(GetTemplateIndex(index));
  return _rows.FitsRows ? FitIntoView(length) : length;
}

float RecyclingList::GetPaddingToCentre(int index) {
  return (_measuredViewLength - MeasureRow(index)) / 2;
}

void RecyclingList::MeasureRows() {
  _measuredViewLength = ViewLength();
  _pools.resize(_templates.size());
  const bool centresEnds = _centresEnds && Count() > 0;
  const float startPadding = centresEnds ? GetPaddingToCentre(0) : _startPadding;
  _rowStarts.assign(1, startPadding);
  for (int index = 0; index < Count(); ++index) _rowStarts.push_back(_rowStarts.back() + MeasureRow(index));
  const float endPadding = centresEnds ? GetPaddingToCentre(Count() - 1) : _endPadding;
  _contentLength = _rowStarts.back() + endPadding;
  ResizeContent();
}

// Keeps the scroll position or, if the list has just jumped to a row, keeps that row in place.
void RecyclingList::ResizeContent() {
  Node& content = Scroll().Content();
  const float oldOffset = ScrollOffset();
  AnchorToStart(content, ScrollAxis());
  content.SetPivot(ScrollAxis() == Axis::Horizontal ? base::Vec2{0, 0.5f} : base::Vec2{0.5f, 1});
  content.SetSize(ScrollAxis(), _contentLength);
  if (auto* pager = node().Get<engine::SnapPager>()) return pager->SetPageCount(Count());
  const bool isStillAtJumpTarget =
      _jumpTarget && std::abs(_jumpTarget->offset - oldOffset) < PositionTolerance;
  if (isStillAtJumpTarget)
    JumpTo(_jumpTarget->index, _jumpTarget->alignment);
  else
    SetScrollOffset(oldOffset);
}

// --- scroll position

float RecyclingList::ScrollOffset() const {
  const base::Vec2 position = Scroll().Content().Position();
  return ScrollAxis() == Axis::Horizontal ? -position.x : position.y;
}

void RecyclingList::MoveContent(float offset) {
  Node& content = Scroll().Content();
  ScrollAxis() == Axis::Horizontal ? content.SetX(-offset) : content.SetY(offset);
}

void RecyclingList::SetScrollOffset(float offset) {
  Scroll().Stop();
  MoveContent(std::clamp(offset, 0.0f, std::max(_contentLength - ViewLength(), 0.0f)));
  Update();
}

float RecyclingList::OffsetToShow(int index, RowAlignment alignment) const {
  if (Count() == 0) return 0;
  index = std::clamp(index, 0, Count() - 1);
  const float offset = RowStart(index) - GetSpaceBeforeRow(alignment, ViewLength(), RowLength(index));
  const bool beginsWithFirstRow = offset <= RowStart(0);
  const bool showsStartPadding = beginsWithFirstRow && alignment != RowAlignment::Centre;
  if (showsStartPadding) return 0;
  return std::clamp(offset, 0.0f, std::max(_contentLength - ViewLength(), 0.0f));
}

bool RecyclingList::IsScrolledTo(int index, RowAlignment alignment) const {
  return std::abs(OffsetToShow(index, alignment) - ScrollOffset()) < PositionTolerance;
}

void RecyclingList::JumpTo(int index, RowAlignment alignment) {
  _jumpTarget = JumpTarget{index, alignment, OffsetToShow(index, alignment)};
  SetScrollOffset(_jumpTarget->offset);
}

engine::Tween RecyclingList::ScrollTo(int index, RowAlignment alignment, float seconds) {
  const auto startOffset = std::make_shared<std::optional<float>>();
  // Don't read the offsets before the animation starts, because in a sequence it may start much later.
  return engine::Animate(*this, 0.0f, 1.0f, seconds, [=, this](float progress) {
    if (!*startOffset) *startOffset = ScrollOffset();
    if (progress < 1)
      SetScrollOffset(base::Lerp(**startOffset, OffsetToShow(index, alignment), progress));
    else
      JumpTo(index, alignment);
  });
}

// --- rows

void RecyclingList::Update() {
  if (_isUpdating || _rowStarts.empty() || node().IsDestroyed()) return;
  {
    const UpdateGuard guard(_isUpdating);
    const bool isViewResized = std::abs(ViewLength() - _measuredViewLength) > PositionTolerance;
    if (isViewResized) {
      MeasureRows();
      PositionRows();
    }
    ShowRowsNearView();
  }
  // Showing the replacement starts another update, which raises Changed.
  if (_replacementFromCallback) return ShowReplacementFromCallback();
  Changed.Invoke();
}

void RecyclingList::ShowRowsNearView() {
  if (Count() <= 0 || _measuredViewLength <= 0) return;
  // Shifted rows can be visible although their normal positions aren't. Ignore rows that only touch the edge.
  const float margin = _loadMargin + std::abs(_shift.Distance) - PositionTolerance;
  const float viewStart = ScrollOffset();
  const float viewEnd = viewStart + _measuredViewLength;
  ShowRange(FindRowAt(viewStart - margin), FindRowAt(viewEnd + margin));
}

void RecyclingList::RecycleRowsOutside(int first, int last) {
  while (!_liveRows.empty() && LastShown() > last) {
    RecycleRow(_liveRows.back(), LastShown());
    _liveRows.pop_back();
  }
  for (; !_liveRows.empty() && _firstShown < first; ++_firstShown) {
    RecycleRow(_liveRows.front(), _firstShown);
    _liveRows.erase(_liveRows.begin());
  }
}

// Recycles old rows first, so that their nodes can be reused for the new ones.
void RecyclingList::ShowRange(int first, int last) {
  RecycleRowsOutside(first, last);
  if (_liveRows.empty()) _firstShown = first;
  while (_firstShown > first && !_replacementFromCallback) {
    const LiveRow row = AddRow(_firstShown - 1);
    row.node->SetSiblingIndex(_liveRows.front().node->SiblingIndex());
    _liveRows.insert(_liveRows.begin(), row);
    --_firstShown;
  }
  while (LastShown() < last && !_replacementFromCallback) _liveRows.push_back(AddRow(LastShown() + 1));
}

Node& RecyclingList::CreateRow(int templateIndex, Node& parent) {
  Node& row = _templates.at(static_cast<std::size_t>(templateIndex)).Make(parent);
  AnchorToStart(row, ScrollAxis());
  if (_rows.OnRowCreated) _rows.OnRowCreated(row);
  return row;
}

RecyclingList::LiveRow RecyclingList::AddRow(int index) {
  const int templateIndex = GetTemplateIndex(index);
  auto& unusedRows = _pools.at(static_cast<std::size_t>(templateIndex)).unusedRows;
  if (unusedRows.empty()) unusedRows.emplace_back(CreateRow(templateIndex, Scroll().Content()));
  const LiveRow row{unusedRows.back(), templateIndex};
  unusedRows.pop_back();
  row.node->SetAsLastSibling();
  PositionRow(*row.node, index);
  engine::RunSafely(*this, "Fill", [&] { _rows.Fill(*row.node, index); });
  return row;
}

void RecyclingList::RecycleRow(const LiveRow& row, int index) {
  if (_rows.OnRowReleased) _rows.OnRowReleased(*row.node, index);
  row.node->SetActive(false);
  _pools[static_cast<std::size_t>(row.templateIndex)].unusedRows.push_back(row.node);
}

void RecyclingList::PositionRow(Node& row, int index) const {
  const bool isDisplaced = index >= _shift.First && index <= _shift.Last;
  const auto* pager = node().Get<engine::SnapPager>();
  engine::PlaceChild(row, ScrollAxis(), RowStart(index) + (isDisplaced ? _shift.Distance : 0),
                     pager ? _measuredViewLength : RowLength(index));
  row.SetActive(index != _shift.HiddenRow);
}

void RecyclingList::PositionRows() const {
  for (int index = FirstShown(); index <= LastShown(); ++index) PositionRow(*RowAt(index), index);
}

void RecyclingList::ShiftRows(const RowShift& shift) {
  _shift = shift;
  PositionRows();
  Update();
}

Node& RecyclingList::CreateFloatingRow() {
  Node& row = CreateRow(0, Scroll().Viewport());
  row.SetActive(true);
  return row;
}

}  // namespace ui
