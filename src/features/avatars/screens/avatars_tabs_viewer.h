// The tabs side by side on a strip, which a tap on the selector or a swipe moves. A tab builds its rows when
// it is first needed.
#pragma once

#include "engine/controls/snap_pager.h"
#include "features/avatars/screens/avatars_tab.h"

namespace avatars {

class AvatarsTabsViewer final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // pager, basic, special, swipes
  void OnCreate() override;

  // Basic comes before Special.
  void ShowLogic(std::span<const AvatarType> tabs, int tabIndex, float topOffset, float bottomOffset);
  void HideLogic();
  void SetSubscribed(bool isSubscribed);  // to swipes
  void Select(int index);
  void OnOrientationChanged();
  void ResetCurrentScroller() { TabAt(_pager->Page()).ResetScroller(); }
  const std::vector<base::Ref<AvatarsTab>>& Tabs() const { return _tabs; }

  base::Signal<int> TabChanged;    // by a swipe
  base::Signal<int> TabActivated;  // a drag has begun that may bring it into view

 private:
  AvatarsTab& TabAt(int index) const { return *_tabs.at(static_cast<std::size_t>(index)); }
  void ShowNeighbours();

  base::Ref<engine::SnapPager> _pager;
  base::Ref<AvatarsTab> _tabBasic;
  base::Ref<AvatarsTab> _tabSpecial;
  bool _isSwipesEnabled = true;
  std::vector<base::Ref<AvatarsTab>> _tabs;
  float _topOffset = 0;
  float _bottomOffset = 0;
};

}  // namespace avatars
