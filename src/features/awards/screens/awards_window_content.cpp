#include "features/awards/screens/awards_window_content.h"

#include "base/terms/window_ids.h"
#include "features/awards/awards_analytics.h"
#include "platform/analytics/screens_analytics.h"

namespace awards {

void AwardsWindowContent::Describe(engine::Fields& fields) {
  fields("head", _head);
  fields("segments", _segments);
  fields("viewer", _viewer);
}

void AwardsWindowContent::OnInit(const AwardsWindowContentData& data) {
  _toast.emplace(*_gallery, data.ToastController);
}

void AwardsWindowContent::ShowLogic() {
  node().SetActive(true);
  Analytics::Open();
  _tabs = _gallery->GetAllTabs();
  constexpr bool disableNotify = true;
  _gallery->Manager().CheckUnwatched(disableNotify);
  if (_currentIndex >= std::ssize(_tabs)) _currentIndex = 0;
  CreateTabButtons();
  _subscriptionsUntilHidden.Clear();
  _subscriptionsUntilHidden.Listen(_gallery->Manager().UnwatchedCountChanged, [this] { ShowBadges(); });
  _toast->OnShowScreen();
  if (!_tabs.empty()) {
    SetTabWatched();
    _toast->AddAwardType(GetTypeOfTab(_currentIndex));
  }
  _viewer->ShowLogic(_tabs, _currentIndex, HasSegments());
}

void AwardsWindowContent::CreateTabButtons() {
  _head->SetActive(HasSegments());
  _viewer->node().SetUpperRightOffset({0, HasSegments() ? -_head->Size().y : 0});
  if (!HasSegments()) return;
  ui::SegmentedControlsSetup setup{.OnClick = [this](int index) { OnTabClick(index); },
                                   .Selection = _currentIndex,
                                   .Subscribed = false};  // see OnSubscribe()
  for (const AwardsTabType tab : _tabs) setup.Segments.push_back({_gallery->Texts().GetLocalizedTab(tab)});
  _segments->Init(std::move(setup));
  const auto buttons = _segments->node().GetAllInChildren<ui::SegmentedControlsItem>();
  for (std::size_t i = 0; i < _tabs.size(); ++i) buttons[i]->node().SetName(GetTabKey(_tabs[i]));
  ShowBadges();
}

void AwardsWindowContent::OnSubscribe() {
  _inputSubscriptions.Clear();
  _segments->Subscribe();
  _toast->Subscribe();
  _inputSubscriptions.Listen(_viewer->TabChanged, [this](int index) { OnSwiped(index); });
  _inputSubscriptions.Listen(_viewer->TabActivated,
                             [this](int index) { _toast->AddAwardType(GetTypeOfTab(index)); });
  _viewer->Subscribe();
}

void AwardsWindowContent::OnUnsubscribe() {
  _segments->Unsubscribe();
  _toast->Unsubscribe();
  _inputSubscriptions.Clear();
  _viewer->Unsubscribe();
}

void AwardsWindowContent::HideLogic() {
  _toast->OnHideScreen(false);
  _subscriptionsUntilHidden.Clear();
  _viewer->HideLogic();
  node().SetActive(false);
}

void AwardsWindowContent::OnOrientationChanged() {
  if (HasSegments()) _segments->OnRotate();
  _toast->OnOrientationChanged();
  _viewer->OnOrientationChanged();
}

// --- tabs

AwardType AwardsWindowContent::GetTypeOfTab(int index) const {
  const bool isCupsTab = _tabs.at(static_cast<std::size_t>(index)) == AwardsTabType::Challenges;
  return isCupsTab ? AwardType::Challenge : AwardType::Event;
}

void AwardsWindowContent::ShowBadges() {
  if (!HasSegments()) return;
  for (std::size_t i = 0; i < _tabs.size(); ++i)
    _segments->SetControlsItemCount(static_cast<int>(i),
                                    _gallery->Manager().GetUnwatchedCountByTab(_tabs[i]));
}

void AwardsWindowContent::SetTabWatched() {
  _gallery->Manager().SetTabWatched(_tabs.at(static_cast<std::size_t>(_currentIndex)));
}

void AwardsWindowContent::SelectTab(int index) {
  _segments->SelectControl(index);
  _toast->SetAwardType(GetTypeOfTab(index));
  _currentIndex = index;
  SetTabWatched();
  ShowBadges();
}

void AwardsWindowContent::OnTabClick(int index) {
  _gallery->PlayClick();
  if (index == _currentIndex) return;
  SelectTab(index);
  _viewer->Select(index);
  TabChanged.Invoke();
}

void AwardsWindowContent::OnSwiped(int index) {
  if (index == _currentIndex) return;
  _gallery->PlayClick();
  SelectTab(index);
}

void MeAwardsWindowContent::ShowLogic() {
  platform::ScreensAnalytics::SendScreen(base::WindowsId::AwardsScreen, base::WindowsId::MeWindow);
  _content->ShowLogic();
}

}  // namespace awards
