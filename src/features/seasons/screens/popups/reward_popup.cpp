#include "features/seasons/screens/popups/reward_popup.h"

#include <algorithm>

#include "features/seasons/screens/event_screen.h"

namespace seasons {

namespace {
void AddRewardPages(ui::PagedPopupSettings& popup, const LiveOpsEvent* currentEvent, RewardItems rewards) {
  LiveOpsRewardPopupPages pages;
  if (currentEvent)
    pages = currentEvent->Assets().Load<LiveOpsRewardPopupPages>().value_or(LiveOpsRewardPopupPages{});
  for (const LiveOpsRewardItem_v3& reward : rewards) popup.Pages.push_back({pages.GetTemplate(reward.Type)});
  popup.FillPage = [rewards = std::move(rewards)](engine::Node& page, int index) {
    if (auto* view = page.Get<LiveOpsSliderPageRewardBase>())
      view->Show(rewards[static_cast<std::size_t>(index)]);
  };
}
}  // namespace

void LiveOpsRewardPopupPages::ItemSetup::Describe(engine::Fields& fields) {
  fields("type", RewardType);
  fields("template", Template);
}

engine::Template LiveOpsRewardPopupPages::GetTemplate(LiveOpsRewardType type) const {
  const auto found = std::ranges::find(Items, type, &ItemSetup::RewardType);
  return found != Items.end() ? found->Template : engine::Template("layouts/seasons/blank_page");
}

void EventRewardPopUpVc::OnInit() {
  PagedPopup::OnInit();
  _controller = LiveOpsController::Instance();
}

void EventRewardPopUpVc::Open(EventRewardPopupSettings settings) {
  _event = settings.Event;
  _isClaimed = std::make_shared<bool>(false);
  LiveOpsAnalytics::ReportPopupOpened(_event, PopupType::g_event_reward, settings.Placement);

  ui::PagedPopupSettings popup{.FirstPage = settings.TargetRewardPage};
  popup.Card.ClickSound = [this] { _controller->PlaySound(SoundPlacement::ButtonClick); };
  popup.Card.OnClosed = [isClaimed = _isClaimed, callback = settings.OnCloseCallback] {
    if (*isClaimed) ui::Run(callback);
  };
  AddRewardPages(popup, _controller->CurrentEvent().get(), std::move(settings.Rewards));
  OpenPages(std::move(popup));
}

void EventRewardPopUpVc::ShowLogic(ui::Action onComplete) {
  PagedPopup::ShowLogic({});
  if (const auto event = _controller->CurrentEvent()) event->VisitReward();
  _controller->PlaySound(SoundPlacement::WinSound);
  ui::Run(onComplete);
}

void EventRewardPopUpVc::ClosePopUp() {
  *_isClaimed = true;
  _event.Segment = _controller->CurrentSegment();
  LiveOpsAnalytics::ReportPopupClosed(_event, PopupType::g_event_reward, CloseAction::claim);
  LiveOpsEventScreenBase::ReturnFromPopup(Manager(), {.OpenPlacement = LiveOpsScreenPlacement::RewardPopup});
}

}  // namespace seasons
