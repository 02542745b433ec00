// The two ways in which the gallery holds its tabs and changes between them.
#pragma once

#include "engine/controls/snap_pager.h"
#include "features/awards/screens/awards_tab.h"
#include "ui/device/safe_area.h"

namespace awards {

class AwardsTabsViewerBase : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // challenges, events

  virtual void ShowLogic(const std::vector<AwardsTabType>& tabs, int tabIndex, bool withSegmented);
  virtual void HideLogic();
  virtual void Subscribe() {}
  virtual void Unsubscribe() {}
  virtual void OnOrientationChanged();
  virtual void Select(int index);
  void ResetCurrentScroller() { TabAt(_currentIndex).ResetScroller(); }

  base::Signal<int> TabChanged;    // by a swipe
  base::Signal<int> TabActivated;  // a drag may bring it into view

 protected:
  virtual AwardsTab::Placement PlacementOf(AwardsTabType type) const = 0;
  virtual void ShowTabsRects() = 0;
  AwardsTab& TabAt(int index) const { return *_tabs.at(static_cast<std::size_t>(index)); }

  std::vector<base::Ref<AwardsTab>> _tabs;  // of this showing
  int _currentIndex = 0;
  bool _withSegmented = false;

 private:
  base::Ref<AwardsTab> _tabChallenges;
  base::Ref<AwardsTab> _tabEvents;
};

// Side by side, as pages.
class AwardsTabsViewer final : public AwardsTabsViewerBase {
 public:
  void Describe(engine::Fields& fields) override;  // and pager, swipes, safeArea (optional)
  void Subscribe() override;
  void Unsubscribe() override;
  void Select(int index) override;

 private:
  AwardsTab::Placement PlacementOf(AwardsTabType type) const override;
  void ShowTabsRects() override;
  void OnDragStarted();

  base::Ref<engine::SnapPager> _pager;
  base::Ref<ui::SafeAreaContent> _safeArea;
  bool _isSwipesEnabled = true;
  base::Scope _whileSubscribed;
};

// On top of each other, on an island that ends where the shown one does.
class AwardsTabsViewerInnerTablet final : public AwardsTabsViewerBase {
 public:
  void Describe(engine::Fields& fields) override;  // and island, offsetWithSegmented, bottomOffset
  void ShowLogic(const std::vector<AwardsTabType>& tabs, int tabIndex, bool withSegmented) override;
  void HideLogic() override;
  void OnOrientationChanged() override;
  void Select(int index) override;

 private:
  AwardsTab::Placement PlacementOf(AwardsTabType type) const override;
  void ShowTabsRects() override;
  engine::Routine RebuildOnceTurned();
  base::Vec2 IslandSize() const;
  void ConfigureIsland();

  base::Ref<engine::Node> _island;
  float _offsetWithSegmented = 0;
  float _bottomScrollsOffset = 24;
  base::Vec2 _target;  // the size that the island has, or is on its way to
  engine::Sequence _sequence;
  base::Scope _whileShown;
};

}  // namespace awards
