#include "features/avatars/screens/avatars_tabs_viewer.h"

#include "features/avatars/avatars_controller.h"
#include "features/avatars/avatars_settings.h"

namespace avatars {

void AvatarsTabsViewer::Describe(engine::Fields& fields) {
  fields("pager", _pager);
  fields("basic", _tabBasic);
  fields("special", _tabSpecial);
  fields("swipes", _allowsSwipes);
}

void AvatarsTabsViewer::OnCreate() {
  Listen(_pager->DragStarted, [this] { ShowNeighbours(); });
  Listen(_pager->Swiped, [this](int page, int) { TabChanged.Invoke(page); });
}

void AvatarsTabsViewer::ShowLogic(std::span<const AvatarType> tabs, int tabIndex, float topOffset,
                                  float bottomOffset) {
  _topOffset = topOffset;
  _bottomOffset = bottomOffset;
  _tabs.clear();
  for (const auto& tab : {_tabBasic, _tabSpecial}) {
    tab->node().SetActive(std::ranges::count(tabs, tab->Type()) > 0);
    if (tab->node().IsSelfActive()) _tabs.push_back(tab);
  }
  _pager->Remeasure();
  _pager->JumpToPage(tabIndex);
  TabAt(tabIndex).OnShow(topOffset, bottomOffset);
}

void AvatarsTabsViewer::HideLogic() {
  for (const auto& tab : _tabs) tab->Release();
}

void AvatarsTabsViewer::SetSwipesEnabled(bool areEnabled) {
  _pager->canSwipe = areEnabled && _tabs.size() > 1 && _allowsSwipes &&
                     AvatarsController::Instance().Settings().EnabledSwipes;
}

void AvatarsTabsViewer::Select(int index) {
  TabAt(_pager->Page()).OnHide();
  _pager->GoToPage(index);
  TabAt(index).OnShow(_topOffset, _bottomOffset);
}

void AvatarsTabsViewer::OnOrientationChanged() {
  _pager->Remeasure();
  for (const auto& tab : _tabs)
    if (tab->IsShown()) tab->SetupScroller();
}

void AvatarsTabsViewer::ShowNeighbours() {
  for (const int index : {_pager->Page() + 1, _pager->Page() - 1}) {
    if (index < 0 || index >= std::ssize(_tabs)) continue;
    TabAt(index).OnShow(_topOffset, _bottomOffset);
    TabActivated.Invoke(index);
  }
}

}  // namespace avatars
