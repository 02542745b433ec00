// Shows the tabs side by side. The player switches tabs with the buttons above them or by swiping.
#pragma once

#include "engine/controls/snap_pager.h"
#include "features/avatars/screens/avatars_tab.h"

namespace avatars {

class AvatarsTabsViewer final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: pager, basic, special, swipes
  void OnCreate() override;

  // Shows `tabs`, always with Basic before Special, and selects the tab at `tabIndex` in this order.
  void ShowLogic(std::span<const AvatarType> tabs, int tabIndex, float topOffset, float bottomOffset);
  void HideLogic();
  // Lets the player swipe between the tabs, unless there is only one or the settings turn swipes off.
  void SetSwipesEnabled(bool areEnabled);
  void Select(int index);
  void OnOrientationChanged();
  void ResetCurrentScroller() { TabAt(_pager->Page()).ResetScroller(); }
  const std::vector<base::Ref<AvatarsTab>>& Tabs() const { return _tabs; }

  base::Signal<int> TabChanged;    // raised after a swipe
  base::Signal<int> TabActivated;  // raised when a drag begins that may reveal this tab

 private:
  AvatarsTab& TabAt(int index) const { return *_tabs.at(static_cast<std::size_t>(index)); }
  void ShowNeighbours();

  base::Ref<engine::SnapPager> _pager;
  base::Ref<AvatarsTab> _tabBasic;
  base::Ref<AvatarsTab> _tabSpecial;
  bool _allowsSwipes = true;
  std::vector<base::Ref<AvatarsTab>> _tabs;
  float _topOffset = 0;
  float _bottomOffset = 0;
};

}  // namespace avatars
