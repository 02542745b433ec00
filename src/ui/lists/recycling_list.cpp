// The start positions of all rows are computed once. Two binary searches then find the visible rows, so
// scrolling takes about the same time with a hundred rows as with ten thousand.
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

float LengthAlong(Axis axis, base::Vec2 size) {
  return axis == Axis::Horizontal ? size.x : size.y;
}

// Anchors the node to the top or left edge of its parent, and stretches it across the list.
void AnchorToStart(Node& node, Axis axis) {
  const bool isRow = axis == Axis::Horizontal;
  const float length = LengthAlong(axis, node.Size());
  const engine::Anchors anchors = node.GetAnchors();
  const bool fillsAcross = isRow ? anchors.min.y != anchors.max.y : anchors.min.x != anchors.max.x;
  // If the node is already stretched, it keeps its insets.
  const float across = fillsAcross ? (isRow ? node.SizeDelta().y : node.SizeDelta().x) : 0;
  node.SetAnchors(isRow ? engine::Anchors{{0, 0}, {0, 1}} : engine::Anchors{{0, 1}, {1, 1}});
  node.SetSizeDelta(isRow ? base::Vec2{length, across} : base::Vec2{across, length});
}

// Prevents nested updates. Filling a row may trigger a layout, which reports a scroll movement, which would
// start another update.
class UpdateGuard {
 public:
  explicit UpdateGuard(bool& flag) : _flag(flag), _before(std::exchange(flag, true)) {}
  ~UpdateGuard() { _flag = _before; }

 private:
  bool& _flag;
  bool _before;
};
}  // namespace

void RecyclingList::Describe(engine::Fields& fields) {
  fields("row", _templates);
  fields("margin", _margin);
  fields("before", _padding.x);
  fields("after", _padding.y);
  fields("centresEnds", _centresEnds);
}

void RecyclingList::OnCreate() {
  Listen(Scroll().Moved, [this](base::Vec2) { Update(); });
}

engine::ScrollView& RecyclingList::Scroll() const {
  if (auto* scroll = node().Get<engine::ScrollView>()) return *scroll;
  throw std::logic_error("RecyclingList needs a scroll view on the same node: " + node().Path());
}

Axis RecyclingList::Along() const {
  return Scroll().isVertical ? Axis::Vertical : Axis::Horizontal;
}

// --- contents

void RecyclingList::Show(ListRows rows) {
  if (_isUpdating) {
    _nextRows = std::move(rows);
    return;
  }
  {
    const UpdateGuard busy(_isUpdating);
    ShowRange(0, -1);
    _rows = std::move(rows);
    _displacement = {};
    _aim.reset();
    Scroll().Stop();
    Measure();
  }
  Update();
}

void RecyclingList::Release() {
  if (_isUpdating) return Show({});
  // Don't measure the empty list: that would lose the scroll position, which the next rows should keep.
  const UpdateGuard busy(_isUpdating);
  Scroll().Stop();
  ShowRange(0, -1);
  _rows = {};
  _starts.clear();
}

void RecyclingList::Refill() {
  if (_isUpdating) return;
  {
    const UpdateGuard busy(_isUpdating);
    for (int index = First(); index <= Last(); ++index) _rows.Fill(*RowAt(index), index);
  }
  if (_nextRows) Show(*std::exchange(_nextRows, std::nullopt));
}

void RecyclingList::SetPadding(float before, float after) {
  _padding = {before, after};
  _measuredView = -1;
  Update();
}

Node* RecyclingList::RowAt(int index) const {
  return index >= First() && index <= Last() ? _live[static_cast<std::size_t>(index - _first)].node.Get()
                                             : nullptr;
}

// --- lengths

float RecyclingList::ViewLength() const {
  return LengthAlong(Along(), Scroll().Viewport().Size());
}

float RecyclingList::StartOf(int index) const {
  return _starts.empty() ? 0 : _starts[static_cast<std::size_t>(std::clamp(index, 0, Count()))];
}

int RecyclingList::IndexAt(float distance) const {
  const auto after = std::ranges::upper_bound(_starts, distance);
  return std::clamp(static_cast<int>(after - _starts.begin()) - 1, 0, Count() - 1);
}

float RecyclingList::TemplateLength(int kind) {
  Pool& pool = _pools.at(static_cast<std::size_t>(kind));
  if (!pool.length) {
    Node& row = _templates[static_cast<std::size_t>(kind)].Make(Scroll().Content());
    pool.length = LengthAlong(Along(), row.Size());
    row.Destroy();
  }
  return *pool.length;
}

void RecyclingList::Measure() {
  auto* pager = node().Get<engine::SnapPager>();
  _measuredView = ViewLength();
  _pools.resize(_templates.size());
  const auto lengthOf = [&](int index) {
    if (pager) return _measuredView + pager->settings.spacing;
    return _rows.LengthOf ? _rows.LengthOf(index) : TemplateLength(KindOf(index));
  };
  const auto endPadding = [&](int index, float given) {
    return _centresEnds && Count() > 0 ? (_measuredView - lengthOf(index)) / 2 : given;
  };
  _starts.assign(1, endPadding(0, _padding.x));
  for (int index = 0; index < Count(); ++index) _starts.push_back(_starts.back() + lengthOf(index));
  _length = _starts.back() + endPadding(Count() - 1, _padding.y);

  Node& content = Scroll().Content();
  const float offset = Offset();
  AnchorToStart(content, Along());
  content.SetPivot(Along() == Axis::Horizontal ? base::Vec2{0, 0.5f} : base::Vec2{0.5f, 1});
  content.SetSize(Along(), _length);
  if (pager) return pager->SetPageCount(Count());
  if (_aim && std::abs(_aim->offset - offset) < PositionTolerance) return JumpTo(_aim->index, _aim->place);
  SetOffset(offset);
}

// --- scroll position

float RecyclingList::Offset() const {
  const base::Vec2 position = Scroll().Content().Position();
  return Along() == Axis::Horizontal ? -position.x : position.y;
}

void RecyclingList::MoveContent(float offset) {
  Node& content = Scroll().Content();
  Along() == Axis::Horizontal ? content.SetX(-offset) : content.SetY(offset);
}

void RecyclingList::SetOffset(float offset) {
  Scroll().Stop();
  MoveContent(std::clamp(offset, 0.0f, std::max(_length - ViewLength(), 0.0f)));
  Update();
}

float RecyclingList::OffsetOf(int index, RowPlace place) const {
  if (Count() == 0) return 0;
  index = std::clamp(index, 0, Count() - 1);
  const float length = LengthOf(index);
  float before = 0;
  if (place == RowPlace::Middle) before = (ViewLength() - length) / 2;
  if (place == RowPlace::MiddleRow && length > 0) before = std::floor(ViewLength() / (2 * length)) * length;
  // If the row is the first one, scroll to the very start, so that the padding before it is visible too.
  const float offset = StartOf(index) - before;
  if (offset <= StartOf(0) && place != RowPlace::Middle) return 0;
  return std::clamp(offset, 0.0f, std::max(_length - ViewLength(), 0.0f));
}

bool RecyclingList::IsAt(int index, RowPlace place) const {
  return std::abs(OffsetOf(index, place) - Offset()) < PositionTolerance;
}

void RecyclingList::JumpTo(int index, RowPlace place) {
  _aim = Aim{index, place, OffsetOf(index, place)};
  SetOffset(_aim->offset);
}

engine::Tween RecyclingList::ScrollTo(int index, RowPlace place, float seconds) {
  const auto from = std::make_shared<std::optional<float>>();
  // Read both offsets only once the animation runs: in a sequence, it may start much later, and the view may
  // be resized in the meantime.
  return engine::Animate(*this, 0.0f, 1.0f, seconds, [=, this](float progress) {
    if (!*from) *from = Offset();
    progress < 1 ? SetOffset(base::Lerp(**from, OffsetOf(index, place), progress)) : JumpTo(index, place);
  });
}

// --- rows

void RecyclingList::Update() {
  if (_isUpdating || _starts.empty() || node().IsDestroyed()) return;
  {
    const UpdateGuard busy(_isUpdating);
    if (std::abs(ViewLength() - _measuredView) > PositionTolerance) {
      Measure();
      for (int index = First(); index <= Last(); ++index) Place(*RowAt(index), index);
    }
    // Ignore rows that merely touch the edge of the area in which rows are kept.
    const float reach = _margin + std::abs(_displacement.By) - PositionTolerance;
    if (Count() > 0 && _measuredView > 0)
      ShowRange(IndexAt(Offset() - reach), IndexAt(Offset() + _measuredView + reach));
  }
  if (_nextRows) return Show(*std::exchange(_nextRows, std::nullopt));
  Changed.Invoke();
}

// Recycles the rows outside the new range before it adds other rows, so that their nodes can be reused.
void RecyclingList::ShowRange(int first, int last) {
  while (!_live.empty() && Last() > last) {
    Recycle(_live.back(), Last());
    _live.pop_back();
  }
  for (; !_live.empty() && _first < first; ++_first) {
    Recycle(_live.front(), _first);
    _live.erase(_live.begin());
  }
  if (_live.empty()) _first = first;
  while (_first > first && !_nextRows) {
    const Row row = TakeRow(_first - 1);
    row.node->SetSiblingIndex(_live.front().node->SiblingIndex());
    _live.insert(_live.begin(), row);
    --_first;
  }
  while (Last() < last && !_nextRows) _live.push_back(TakeRow(Last() + 1));
}

Node& RecyclingList::MakeRow(int kind, Node& parent) {
  Node& row = _templates.at(static_cast<std::size_t>(kind)).Make(parent);
  AnchorToStart(row, Along());
  if (_rows.Created) _rows.Created(row);
  return row;
}

RecyclingList::Row RecyclingList::TakeRow(int index) {
  const int kind = KindOf(index);
  auto& spare = _pools.at(static_cast<std::size_t>(kind)).spare;
  if (spare.empty()) spare.emplace_back(MakeRow(kind, Scroll().Content()));
  const Row row{spare.back(), kind};
  spare.pop_back();
  row.node->SetAsLastSibling();
  Place(*row.node, index);
  engine::RunSafely(*this, "Fill", [&] { _rows.Fill(*row.node, index); });
  return row;
}

void RecyclingList::Recycle(const Row& row, int index) {
  if (_rows.Released) _rows.Released(*row.node, index);
  row.node->SetActive(false);
  _pools[static_cast<std::size_t>(row.kind)].spare.push_back(row.node);
}

void RecyclingList::Place(Node& row, int index) const {
  const bool isDisplaced = index >= _displacement.First && index <= _displacement.Last;
  const auto* pager = node().Get<engine::SnapPager>();
  engine::PlaceChild(row, Along(), StartOf(index) + (isDisplaced ? _displacement.By : 0),
                     pager ? _measuredView : LengthOf(index));
  row.SetActive(index != _displacement.Gap);
}

void RecyclingList::Displace(const Displacement& displacement) {
  _displacement = displacement;
  for (int index = First(); index <= Last(); ++index) Place(*RowAt(index), index);
  Update();
}

Node& RecyclingList::MakeLooseRow() {
  Node& row = MakeRow(0, Scroll().Viewport());
  row.SetActive(true);
  return row;
}

}  // namespace ui
