// A segmented control: a row of equally wide options, one of which is selected. Tapping an option only calls
// `OnClick`, which must call SelectControl to select it.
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
    std::string Badge;  // no badge if empty
  };
  std::vector<Item> Segments;
  std::function<void(int)> OnClick;
  int Selection = 0;       // −1 selects nothing
  bool Subscribed = true;  // `OnClick` is only called while this is true
};

// The root component of a segment's template.
class SegmentedControlsItem final : public engine::Component {
 public:
  // Fields: button, text, badge, badgeText, selectedColour, deselectedColour
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override { SetSelection(_isSelected, 0, engine::Ease::Linear); }

  void Setup(const SegmentedControlsSetup::Item& item, std::function<void()> onClick);
  void SetSelection(bool isSelected, float seconds, engine::Ease ease);
  void SetBadge(const std::string& badgeText);

 private:
  base::Ref<VardButton> _button;
  base::Ref<engine::Text> _text;
  base::Ref<engine::Node> _badge;
  base::Ref<engine::Text> _badgeText;
  base::Colour _selectedColour;
  base::Colour _deselectedColour;
  bool _isSelected = false;
  engine::Tween _colourAnimation;
  base::Subscription _clickSubscription;
};

class SegmentedControls final : public engine::Component {
 public:
  // Fields:
  //   items: the parent of the segments and separators
  //   item, separator: templates
  //   selection: the marker behind the selected segment
  //   time, ease: for the marker's animation
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override { PositionSegments(); }

  void Init(SegmentedControlsSetup settings);
  void Subscribe() { _settings.Subscribed = true; }
  void Unsubscribe() { _settings.Subscribed = false; }
  void SelectControl(int index, bool animated = true);
  int Selected() const { return _selectedIndex; }
  void SetPanelState(bool isOn) { node().SetActive(isOn); }
  void SetControlBadge(int index, const std::string& badgeText);
  void SetControlsItemCount(int index, int count);  // shows the count as a badge; 0 removes the badge
  // Shows or hides a segment. The visible segments share the width equally.
  void SetControlsItemState(int index, bool isOn);
  void OnRotate() { PositionSegments(); }

 private:
  bool HasSegment(int index) const;
  int CountVisibleBefore(int index) const;  // the number of visible segments before `index`
  bool IsNextToSelection(int separator) const;
  void CreateMissingItems();
  void UpdateSelection(bool animated);
  void FadeSeparator(int index, float seconds);
  void MoveSelectionMarker(float seconds);
  void PositionSegments();

  engine::Template _itemBlueprint;
  engine::Template _separatorBlueprint;
  base::Ref<engine::Node> _itemParent;
  base::Ref<engine::Node> _selection;
  float _changeSelectionDuration = 0.3f;
  engine::Ease _selectionEase = engine::Ease::InOutQuart;

  SegmentedControlsSetup _settings;
  std::vector<base::Ref<SegmentedControlsItem>> _items;  // unused ones are hidden
  std::vector<base::Ref<engine::Graphic>> _separators;   // one after each segment
  int _selectedIndex = -1;
  engine::Tween _selectionMovement;
};

}  // namespace ui
