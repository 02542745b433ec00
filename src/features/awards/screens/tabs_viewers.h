// Two components that show the tabs of the gallery and switch between them.
#pragma once

#include "engine/controls/snap_pager.h"
#include "features/awards/screens/awards_tab.h"
#include "ui/device/safe_area.h"

namespace awards {

class AwardsTabsViewerBase : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: challenges, events

  virtual void ShowLogic(const std::vector<AwardsTabType>& tabs, int tabIndex, bool hasSegmentedControl);
  virtual void HideLogic();
  virtual void Subscribe() {}
  virtual void Unsubscribe() {}
  virtual void OnOrientationChanged();
  virtual void Select(int index) = 0;  // switches to another tab with an animation
  void ResetCurrentScroller() { TabAt(_currentIndex).ResetScroller(); }

  base::Signal<int> TabChanged;    // raised after a swipe
  base::Signal<int> TabActivated;  // raised when a drag begins that may reveal this tab

 protected:
  virtual AwardsTab::Placement GetPlacement(AwardsTabType type) const = 0;
  virtual void ShowTabsRects() = 0;  // places the tabs without an animation
  void MakeCurrent(int index);
  AwardsTab& TabAt(int index) const { return *_tabs.at(static_cast<std::size_t>(index)); }

  std::vector<base::Ref<AwardsTab>> _tabs;  // the tabs in use
  int _currentIndex = 0;
  bool _hasSegmentedControl = false;

 private:
  base::Ref<AwardsTab> _tabChallenges;
  base::Ref<AwardsTab> _tabEvents;
};

// Shows the tabs side by side, as pages.
class AwardsTabsViewer final : public AwardsTabsViewerBase {
 public:
  // Fields, in addition to those of the base class: pager, swipes, safeArea (optional).
  void Describe(engine::Fields& fields) override;
  void Subscribe() override;
  void Unsubscribe() override;
  void Select(int index) override;

 private:
  AwardsTab::Placement GetPlacement(AwardsTabType type) const override;
  void ShowTabsRects() override;
  void OnDragStarted();

  const AwardsGallery* const _gallery = AwardsGallery::Instance();
  base::Ref<engine::SnapPager> _pager;
  base::Ref<ui::SafeAreaContent> _safeArea;
  bool _isSwipesEnabled = true;
  base::Scope _inputSubscriptions;
};

// Shows one tab at a time, on a panel that adapts to the height of the tab.
class AwardsTabsViewerInnerTablet final : public AwardsTabsViewerBase {
 public:
  // Fields, in addition to those of the base class: island (the panel), fade (at the end of a list that is
  // longer than the view), hill (below a short list), offsetWithSegmented, bottomOffset.
  void Describe(engine::Fields& fields) override;
  void ShowLogic(const std::vector<AwardsTabType>& tabs, int tabIndex, bool hasSegmentedControl) override;
  void HideLogic() override;
  void OnOrientationChanged() override;
  void Select(int index) override;

 private:
  AwardsTab::Placement GetPlacement(AwardsTabType type) const override;
  void ShowTabsRects() override;
  engine::Routine RebuildAfterRotation();
  base::Vec2 CalculatePanelSize() const;
  void ConfigurePanel();
  void ShowEnd();
  void AnimateSwitch(const AwardsTab& previousTab, const AwardsTab& newTab);

  base::Ref<engine::Node> _panel;
  base::Ref<engine::Node> _fade;
  base::Ref<engine::Node> _hill;
  float _offsetWithSegmented = 0;
  float _bottomScrollsOffset = 24;
  base::Vec2 _targetSize;  // the size of the panel at the end of its animation
  engine::Sequence _sequence;
  base::Scope _subscriptionsUntilHidden;
};

}  // namespace awards
