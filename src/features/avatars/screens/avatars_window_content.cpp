#include "features/avatars/screens/avatars_window_content.h"

#include "core/scene/frames.h"
#include "features/avatars/avatars_analytics.h"
#include "features/avatars/screens/avatars_localization_controller.h"
#include "features/avatars/sync/type_controllers.h"

namespace avatars {

void AvatarsWindowContent::Describe(engine::Fields& fields) {
  fields("viewer", _viewer);
  fields("segments", _segmentedControls);
  fields("line", _lineUnderSegments);
  fields.Optional("safeArea", _safeArea);
  fields("segmentsHeight", _segmentsParentHeight);
  fields("topOffset", _topOffset);
  fields("bottomOffset", _bottomOffset);
}

void AvatarsWindowContent::OnInit(const std::any&) {
  Listen(_viewer->TabChanged, [this](int index) {
    if (index != _currentIndex) OnTabChanged(index);
  });
}

void AvatarsWindowContent::ShowLogic() {
  node().SetActive(true);
  _tabs = {AvatarType::Basic, AvatarType::Special};
  std::erase_if(_tabs, [](AvatarType type) { return !Avatars().GetAvatarsController(type); });
  if (_currentIndex >= std::ssize(_tabs)) _currentIndex = 0;
  ConfigureSegmentedAndHeights();
  if (_tabs.empty()) return;

  UpdateCatalogues();
  Avatars().PreloadBasicAvatars();
  const float safeAreaHeight = _safeArea ? _safeArea->BottomSafeAreaSize() : 0;
  _viewer->ShowLogic(_tabs, _currentIndex, _topOffset, _bottomOffset + safeAreaHeight);
  AvatarsAnalytics::Screen(AvatarsAnalytics::GetScreenName(CurrentTab()), "me_screen");
}

void AvatarsWindowContent::UpdateCatalogues() const {
  for (const AvatarType type : {AvatarType::General, AvatarType::Basic, AvatarType::Special}) {
    auto* controller = Avatars().GetAvatarsController(type);
    if (!controller) continue;
    controller->CatalogController().AbortCatalogUpdating();
    controller->CatalogController().UpdateCatalog();
  }
}

void AvatarsWindowContent::ConfigureSegmentedAndHeights() {
  _segmentedControls->SetPanelState(HasSegments());
  _lineUnderSegments->SetActive(HasSegments());
  _viewer->node().SetUpperRightOffset({0, HasSegments() ? -_segmentsParentHeight : 0});
  if (!HasSegments()) return;
  constexpr bool reactsToTapsImmediately = false;  // until OnSubscribe is called
  ui::SegmentedControlsSetup setup{.OnClick = [this](int index) { OnTabClick(index); },
                                   .Selection = _currentIndex,
                                   .Subscribed = reactsToTapsImmediately};
  for (const AvatarType tab : _tabs)
    setup.Segments.push_back({Avatars().LocalizationController().GetLocalizedTab(tab)});
  _segmentedControls->Init(std::move(setup));
}

void AvatarsWindowContent::HideLogic() {
  _viewer->HideLogic();
  node().SetActive(false);
}

void AvatarsWindowContent::OnSubscribe() {
  _segmentedControls->Subscribe();
  _viewer->SetSwipesEnabled(true);
}

void AvatarsWindowContent::OnUnsubscribe() {
  _segmentedControls->Unsubscribe();
  _viewer->SetSwipesEnabled(false);
}

// Wait one frame, because the new width is only known after the next layout.
void AvatarsWindowContent::OnOrientationChanged() {
  if (node().IsActive()) core::DelayFrames([this] { _viewer->OnOrientationChanged(); }, 1, this);
}

// If there is only one tab, the line under the header appears as soon as the first row touches it.
void AvatarsWindowContent::OnLateUpdate() {
  if (_viewer->Tabs().size() == 1)
    _lineUnderSegments->SetActive(_viewer->Tabs()[0]->ScrollOffset() > _topOffset);
}

void AvatarsWindowContent::OnTabClick(int index) {
  if (index == _currentIndex) return;
  AvatarsAnalytics::Action(AvatarsAnalytics::GetScreenName(CurrentTab()),
                           CurrentTab() == AvatarType::Basic ? "special_tab" : "basic_tab");
  Avatars().PlayClick();
  _viewer->Select(index);
  OnTabChanged(index);
}

void AvatarsWindowContent::OnTabChanged(int index) {
  const AvatarType previousTab = CurrentTab();
  _currentIndex = index;
  _segmentedControls->SelectControl(index);
  AvatarsAnalytics::Screen(AvatarsAnalytics::GetScreenName(CurrentTab()),
                           AvatarsAnalytics::GetScreenName(previousTab));
  TabChanged.Invoke();
}

}  // namespace avatars
