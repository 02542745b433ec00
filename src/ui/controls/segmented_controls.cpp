#include "ui/controls/segmented_controls.h"

#include <algorithm>

#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/text/text.h"
#include "ui/texts/plain_text.h"

namespace ui {

// --- one segment

void SegmentedControlsItem::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("text", _text);
  fields("badge", _badge);
  fields("badgeText", _badgeText);
  fields("selectedColour", _selectedColour);
  fields("deselectedColour", _deselectedColour);
}

void SegmentedControlsItem::Setup(const SegmentedControlsSetup::Item& item, std::function<void()> onClick) {
  _text->SetText(item.Title);
  SetBadge(item.Badge);
  _clickSubscription = _button->Subscribe(std::move(onClick));
}

void SegmentedControlsItem::SetSelection(bool isSelected, float seconds, engine::Ease ease) {
  _isSelected = isSelected;
  const base::Colour colour = isSelected ? _selectedColour : _deselectedColour;
  _colourAnimation.Kill();
  if (seconds <= 0) return _text->SetColour(colour);
  _colourAnimation = engine::ColourTo(*_text, colour, seconds);
  _colourAnimation.SetEase(ease);
}

void SegmentedControlsItem::SetBadge(const std::string& badgeText) {
  _badge->SetActive(!badgeText.empty());
  _badgeText->SetText(badgeText);
}

// --- the row

void SegmentedControls::Describe(engine::Fields& fields) {
  fields("items", _itemParent);
  fields("item", _itemBlueprint);
  fields("separator", _separatorBlueprint);
  fields("selection", _selection);
  fields("time", _changeSelectionDuration);
  fields("ease", _selectionEase);
}

void SegmentedControls::CreateMissingItems() {
  while (_items.size() < _settings.Segments.size()) {
    _items.emplace_back(_itemBlueprint.Make<SegmentedControlsItem>(*_itemParent));
    _separators.emplace_back(_separatorBlueprint.Make<engine::Graphic>(*_itemParent));
  }
}

void SegmentedControls::Init(SegmentedControlsSetup settings) {
  _settings = std::move(settings);
  _selectedIndex = _settings.Selection;
  CreateMissingItems();
  const std::size_t segmentCount = _settings.Segments.size();
  for (std::size_t i = 0; i < _items.size(); ++i) {
    const bool isUsed = i < segmentCount;
    _items[i]->node().SetActive(isUsed);
    _separators[i]->node().SetActive(false);
    if (!isUsed) continue;
    _items[i]->Setup(_settings.Segments[i], [this, clickedIndex = static_cast<int>(i)] {
      if (_settings.Subscribed && _settings.OnClick) _settings.OnClick(clickedIndex);
    });
  }
  PositionSegments();
  const bool isAnimated = false;
  UpdateSelection(isAnimated);
}

void SegmentedControls::SelectControl(int index, bool animated) {
  if (index == _selectedIndex) return;
  _selectedIndex = index;
  UpdateSelection(animated);
}

void SegmentedControls::SetControlBadge(int index, const std::string& badgeText) {
  if (HasSegment(index)) _items[static_cast<std::size_t>(index)]->SetBadge(badgeText);
}

void SegmentedControls::SetControlsItemCount(int index, int count) {
  SetControlBadge(index, count == 0 ? std::string() : ToDisplayText(count));
}

void SegmentedControls::SetControlsItemState(int index, bool isOn) {
  if (!HasSegment(index)) return;
  _items[static_cast<std::size_t>(index)]->node().SetActive(isOn);
  PositionSegments();
  const bool isAnimated = false;
  UpdateSelection(isAnimated);
}

bool SegmentedControls::HasSegment(int index) const {
  return index >= 0 && index < static_cast<int>(_settings.Segments.size());
}

int SegmentedControls::CountVisibleBefore(int index) const {
  const auto itemsEnd = _items.begin() + std::clamp(index, 0, static_cast<int>(_items.size()));
  return static_cast<int>(
      std::count_if(_items.begin(), itemsEnd, [](const auto& item) { return item->node().IsSelfActive(); }));
}

bool SegmentedControls::IsNextToSelection(int separator) const {
  if (_selectedIndex < 0) return false;
  return separator == _selectedIndex ||
         CountVisibleBefore(separator) + 1 == CountVisibleBefore(_selectedIndex);
}

void SegmentedControls::UpdateSelection(bool animated) {
  const float seconds = animated ? _changeSelectionDuration : 0;
  const int segmentCount = static_cast<int>(_settings.Segments.size());
  for (int i = 0; i < segmentCount; ++i) {
    _items[static_cast<std::size_t>(i)]->SetSelection(i == _selectedIndex, seconds, _selectionEase);
    FadeSeparator(i, seconds);
  }
  MoveSelectionMarker(seconds);
}

// Fades a separator out if it is next to the selected segment, and in if it isn't.
void SegmentedControls::FadeSeparator(int index, float seconds) {
  engine::Graphic& separator = *_separators[static_cast<std::size_t>(index)];
  const base::Colour colour = base::Colour::White().WithAlpha(IsNextToSelection(index) ? 0 : 1);
  engine().GetTweens().KillAll(separator);
  engine::Animate(separator, separator.StateColour(), colour, seconds, [&separator](base::Colour current) {
    separator.SetStateColour(current);
  }).SetEase(_selectionEase);
}

void SegmentedControls::MoveSelectionMarker(float seconds) {
  const bool isSelectedSegmentVisible =
      HasSegment(_selectedIndex) && _items[static_cast<std::size_t>(_selectedIndex)]->node().IsSelfActive();
  _selection->SetActive(isSelectedSegmentVisible);
  _selectionMovement.Kill();
  const float markerX = _selection->Size().x * static_cast<float>(CountVisibleBefore(_selectedIndex));
  if (seconds <= 0) return _selection->SetX(markerX);
  _selectionMovement = engine::MoveXTo(*_selection, markerX, seconds);
  _selectionMovement.SetEase(_selectionEase);
}

void SegmentedControls::PositionSegments() {
  const int visibleCount = CountVisibleBefore(static_cast<int>(_settings.Segments.size()));
  if (visibleCount == 0) return;
  const float segmentWidth = _itemParent->Size().x / static_cast<float>(visibleCount);
  const bool needsSeparators = visibleCount > 2;
  for (std::size_t i = 0; i < _settings.Segments.size(); ++i) {
    engine::Node& segment = _items[i]->node();
    engine::Node& separator = _separators[i]->node();
    const int visibleIndex = CountVisibleBefore(static_cast<int>(i));
    const bool isLast = visibleIndex + 1 >= visibleCount;
    segment.SetX(segmentWidth * static_cast<float>(visibleIndex));
    segment.SetSize(engine::Axis::Horizontal, segmentWidth);
    separator.SetX(segmentWidth * static_cast<float>(visibleIndex + 1));
    separator.SetActive(segment.IsSelfActive() && needsSeparators && !isLast);
  }
  _selection->SetSize(engine::Axis::Horizontal, segmentWidth);
  _selectionMovement.Kill();
  _selection->SetX(segmentWidth * static_cast<float>(CountVisibleBefore(_selectedIndex)));
}

}  // namespace ui
