// A row of equal segments of which one is chosen: a marker slides below it, and thin lines part the others.
// It never changes the choice by itself: a tap tells the owner, who calls SelectControl.
//
//   _period->Init({.Segments = {{"Day"}, {"Week", "3"}}, .OnClick = [this](int index) { Choose(index); }});
//   _period->SelectControl(1);
#pragma once

#include <functional>
#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout.h"
#include "ui/controls/vard_button.h"

namespace engine {
class Text;
}

namespace ui {

struct SegmentedControlsSetup {
  struct Item {
    std::string Title;
    std::string Badge;  // empty: none
  };
  std::vector<Item> Segments;
  std::function<void(int)> OnClick;
  int Selection = 0;       // −1: none yet
  bool Subscribed = true;  // taps are told only while it is
};

// A segment's template.
class SegmentedControlsItem final : public engine::Component {
 public:
  // button, text, badge, badgeText, and the colours selectedColour, deselectedColour
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { SetSelection(_isSelected, 0, engine::Ease::Linear); }

  void Setup(const SegmentedControlsSetup::Item& item, std::function<void()> onClick);
  void SetSelection(bool isSelected, float seconds, engine::Ease ease);
  void SetBadge(const std::string& value);

 private:
  base::Ref<VardButton> _button;
  base::Ref<engine::Text> _text;
  base::Ref<engine::Node> _badge;
  base::Ref<engine::Text> _badgeText;
  base::Colour _selectedColour;
  base::Colour _deselectedColour;
  bool _isSelected = false;
  engine::Tween _fade;
  base::Subscription _onClick;
};

class SegmentedControls final : public engine::Component {
 public:
  // items (where segments and lines stand), item and separator (templates), selection (the marker), time,
  // ease
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override { Place(); }

  void Init(SegmentedControlsSetup settings);
  void Subscribe() { _settings.Subscribed = true; }
  void Unsubscribe() { _settings.Subscribed = false; }
  void SelectControl(int index, bool animated = true);
  int Selected() const { return _selectedIndex; }
  void SetPanelState(bool isOn) { node().SetActive(isOn); }
  void SetControlBadge(int index, const std::string& value);
  void SetControlsItemCount(int index, int count);  // as a badge in the language's digits; 0: none
  void SetControlsItemState(int index, bool isOn);  // the others share the room of a hidden one
  void OnRotate() { Place(); }

 private:
  bool HasSegment(int index) const;
  int SlotOf(int index) const;  // how many shown segments stand before it
  bool TouchesSelected(int separator) const;
  void Show(bool animated);
  void Place();

  engine::Template _itemBlueprint;
  engine::Template _separatorBlueprint;
  base::Ref<engine::Node> _itemParent;
  base::Ref<engine::Node> _selection;
  float _changeSelectionDuration = 0.3f;
  engine::Ease _selectionEase = engine::Ease::InOutQuart;

  SegmentedControlsSetup _settings;
  std::vector<base::Ref<SegmentedControlsItem>> _items;  // those beyond the present number are hidden
  std::vector<base::Ref<engine::Graphic>> _separators;   // one after each segment
  int _selectedIndex = -1;
  engine::Tween _move;
};

}  // namespace ui
