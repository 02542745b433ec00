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
  _onClick = _button->Subscribe(std::move(onClick));
}

void SegmentedControlsItem::SetSelection(bool isSelected, float seconds, engine::Ease ease) {
  _isSelected = isSelected;
  const base::Colour colour = isSelected ? _selectedColour : _deselectedColour;
  _fade.Kill();
  if (seconds <= 0) return _text->SetColour(colour);
  _fade = engine::ColourTo(*_text, colour, seconds);
  _fade.SetEase(ease);
}

void SegmentedControlsItem::SetBadge(const std::string& value) {
  _badge->SetActive(!value.empty());
  _badgeText->SetText(value);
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

void SegmentedControls::Init(SegmentedControlsSetup settings) {
  _settings = std::move(settings);
  _selectedIndex = _settings.Selection;
  const std::size_t count = _settings.Segments.size();
  while (_items.size() < count) {
    _items.emplace_back(_itemBlueprint.Make<SegmentedControlsItem>(*_itemParent));
    _separators.emplace_back(_separatorBlueprint.Make<engine::Graphic>(*_itemParent));
  }
  for (std::size_t i = 0; i < _items.size(); ++i) {
    _items[i]->node().SetActive(i < count);
    _separators[i]->node().SetActive(false);
    if (i >= count) continue;
    _items[i]->Setup(_settings.Segments[i], [this, index = static_cast<int>(i)] {
      if (_settings.Subscribed && _settings.OnClick) _settings.OnClick(index);
    });
  }
  Place();
  Show(false);
}

void SegmentedControls::SelectControl(int index, bool animated) {
  if (index == _selectedIndex) return;
  _selectedIndex = index;
  Show(animated);
}

void SegmentedControls::SetControlBadge(int index, const std::string& value) {
  if (HasSegment(index)) _items[static_cast<std::size_t>(index)]->SetBadge(value);
}

void SegmentedControls::SetControlsItemCount(int index, int count) {
  SetControlBadge(index, count == 0 ? std::string() : ForDisplay(std::to_string(count)));
}

void SegmentedControls::SetControlsItemState(int index, bool isOn) {
  if (!HasSegment(index)) return;
  _items[static_cast<std::size_t>(index)]->node().SetActive(isOn);
  Place();
  Show(false);
}

bool SegmentedControls::HasSegment(int index) const {
  return index >= 0 && index < static_cast<int>(_settings.Segments.size());
}

int SegmentedControls::SlotOf(int index) const {
  const auto end = _items.begin() + std::clamp(index, 0, static_cast<int>(_items.size()));
  return static_cast<int>(
      std::count_if(_items.begin(), end, [](const auto& item) { return item->node().IsSelfActive(); }));
}

bool SegmentedControls::TouchesSelected(int separator) const {
  if (_selectedIndex < 0) return false;
  return separator == _selectedIndex || SlotOf(separator) + 1 == SlotOf(_selectedIndex);
}

void SegmentedControls::Show(bool animated) {
  const float seconds = animated ? _changeSelectionDuration : 0;
  const int count = static_cast<int>(_settings.Segments.size());
  for (int i = 0; i < count; ++i) {
    _items[static_cast<std::size_t>(i)]->SetSelection(i == _selectedIndex, seconds, _selectionEase);
    engine::Graphic& line = *_separators[static_cast<std::size_t>(i)];
    const base::Colour seen = base::Colour::White().WithAlpha(TouchesSelected(i) ? 0 : 1);
    engine().GetTweens().KillAll(line);
    engine::Animate(line, line.StateColour(), seen, seconds, [&line](base::Colour now) {
      line.SetStateColour(now);
    }).SetEase(_selectionEase);
  }
  _selection->SetActive(HasSegment(_selectedIndex) &&
                        _items[static_cast<std::size_t>(_selectedIndex)]->node().IsSelfActive());
  _move.Kill();
  const float markerX = _selection->Size().x * static_cast<float>(SlotOf(_selectedIndex));
  if (!animated) return _selection->SetX(markerX);
  _move = engine::MoveXTo(*_selection, markerX, seconds);
  _move.SetEase(_selectionEase);
}

void SegmentedControls::Place() {
  const int shown = SlotOf(static_cast<int>(_settings.Segments.size()));
  if (shown == 0) return;
  const float width = _itemParent->Size().x / static_cast<float>(shown);
  for (std::size_t i = 0; i < _settings.Segments.size(); ++i) {
    engine::Node& item = _items[i]->node();
    const int slot = SlotOf(static_cast<int>(i));
    item.SetX(width * static_cast<float>(slot));
    item.SetSize(engine::Axis::Horizontal, width);
    _separators[i]->node().SetX(width * static_cast<float>(slot + 1));
    // Two segments need no line between them.
    _separators[i]->node().SetActive(item.IsSelfActive() && shown > 2 && slot + 1 < shown);
  }
  _selection->SetSize(engine::Axis::Horizontal, width);
  _move.Kill();
  _selection->SetX(width * static_cast<float>(SlotOf(_selectedIndex)));
}

}  // namespace ui
