#include "ui/controls/segmented_controls.h"

#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/text/text.h"

namespace ui {

// --- a segment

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
    // Two segments need no line.
    _separators[i]->node().SetActive(count > 2 && i + 1 < count);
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
  if (index >= 0 && index < static_cast<int>(_settings.Segments.size()))
    _items[static_cast<std::size_t>(index)]->SetBadge(value);
}

bool SegmentedControls::TouchesSelected(int separator) const {
  return separator == _selectedIndex || separator == _selectedIndex - 1;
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
  _selection->SetActive(_selectedIndex >= 0);
  _move.Kill();
  const float place = _selection->Size().x * static_cast<float>(std::max(_selectedIndex, 0));
  if (!animated) return _selection->SetX(place);
  _move = engine::MoveXTo(*_selection, place, seconds);
  _move.SetEase(_selectionEase);
}

void SegmentedControls::Place() {
  if (_settings.Segments.empty()) return;
  const float width = _itemParent->Size().x / static_cast<float>(_settings.Segments.size());
  for (std::size_t i = 0; i < _settings.Segments.size(); ++i) {
    engine::Node& item = _items[i]->node();
    item.SetX(width * static_cast<float>(i));
    item.SetSize(engine::Axis::Horizontal, width);
    _separators[i]->node().SetX(width * static_cast<float>(i + 1));
  }
  _selection->SetSize(engine::Axis::Horizontal, width);
  _move.Kill();
  _selection->SetX(width * static_cast<float>(std::max(_selectedIndex, 0)));
}

}  // namespace ui
