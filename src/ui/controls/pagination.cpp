/*
 * Keeps one toggle per page and pools the removed ones for reuse. Dots are added and removed only
 * at the end, so a dot's page number stays valid while it is in use. A dot that becomes selected
 * stores its page and raises IndexChangedByClick.
 */
#include "ui/controls/pagination.h"

#include <algorithm>

#include "base/runtime.h"
#include "engine/scene/node.h"

namespace ui {

void Pagination::Describe(engine::Fields& fields) {
  fields("dot", _circleBlueprint);
  fields("group", _toggleGroup);
}

void Pagination::Initialize(int pagesCount, int initialPage) {
  node().SetActive(pagesCount > 1);
  const auto count = static_cast<std::size_t>(std::max(pagesCount, 0));
  // If the number of pages is unchanged, the current selection stays and `initialPage` is ignored.
  if (_circles.size() == count) return;
  while (_circles.size() < count) AddDot();
  while (_circles.size() > count) RemoveLastDot();
  if (count > 0) SetIndex(initialPage);
}

engine::Toggle& Pagination::ReuseOrCreateDot() {
  if (_circlesPool.empty()) {
    auto& newDot = _circleBlueprint.Make<engine::Toggle>(node());
    newDot.SetGroup(_toggleGroup.Get());
    return newDot;
  }
  engine::Toggle& hiddenDot = *_circlesPool.front();
  _circlesPool.pop_front();
  // Going from 5 dots to 3 pools page 4 before page 3, and they return in that order. Without this
  // move, the new pages 3 and 4 would appear swapped.
  hiddenDot.node().SetAsLastSibling();
  return hiddenDot;
}

void Pagination::AddDot() {
  engine::Toggle& dot = ReuseOrCreateDot();
  dot.node().SetActive(true);
  const int page = static_cast<int>(_circles.size());
  auto changedSubscription = dot.Changed.Subscribe([this, page](bool isSelected) {
    if (!isSelected) return;
    _index = page;
    IndexChangedByClick.Invoke(page);
  });
  _circles.push_back({dot, std::move(changedSubscription)});
}

void Pagination::RemoveLastDot() {
  // Copy the reference first, because pop_back destroys the entry that holds it.
  const base::Ref<engine::Toggle> dot = _circles.back().toggle;
  _circles.pop_back();
  dot->node().SetActive(false);
  dot->SetOnSilently(false);
  _circlesPool.push_back(dot);
}

void Pagination::SetIndex(int index) {
  if (_circles.empty()) return base::LogWarning("Pagination.SetIndex", "Not initialized!");
  const int lastIndex = static_cast<int>(_circles.size()) - 1;
  if (index > lastIndex) base::LogWarning("Pagination.SetIndex", "Value greater than pages count!");
  // A negative index selects page 0 without a warning. With 5 pages, index 7 selects page 4.
  _index = std::clamp(index, 0, lastIndex);
  _circles[static_cast<std::size_t>(_index)].toggle->SetOn(true);
}

}  // namespace ui
