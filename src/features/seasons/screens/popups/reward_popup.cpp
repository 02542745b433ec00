#include "features/seasons/screens/popups/reward_popup.h"

#include <algorithm>

#include "features/seasons/screens/event_screen.h"

namespace seasons {

void LiveOpsRewardPopupPages::ItemSetup::Describe(engine::Fields& fields) {
  fields("type", RewardType);
  fields("template", Template);
}

engine::Template LiveOpsRewardPopupPages::GetTemplate(LiveOpsRewardType type) const {
  const auto found = std::ranges::find(Items, type, &ItemSetup::RewardType);
  return found != Items.end() ? found->Template : engine::Template("layouts/seasons/blank_page");
}

void EventRewardPopUpVc::Open(EventRewardPopupSettings settings) {
  _event = settings.Event;
  _isClaimed = std::make_shared<bool>(false);
  LiveOpsAnalytics::LiveOpsPopupOpen(_event, PopupType::g_event_reward, settings.Placement);

  LiveOpsController& controller = *LiveOpsController::Instance();
  ui::PagedPopupSettings popup{.FirstPage = settings.TargetRewardPage};
  popup.Card.ClickSound = [&controller] { controller.PlaySound(SoundPlacement::ButtonClick); };
  popup.Card.OnClosed = [isClaimed = _isClaimed, callback = settings.OnCloseCallback] {
    if (*isClaimed) ui::Run(callback);
  };
  const auto event = controller.CurrentEvent();
  const auto pages = event ? event->Assets().Load<LiveOpsRewardPopupPages>() : std::nullopt;
  for (const LiveOpsRewardItem_v3& reward : settings.Rewards)
    popup.Pages.push_back({pages.value_or(LiveOpsRewardPopupPages{}).GetTemplate(reward.Type)});
  popup.FillPage = [rewards = std::move(settings.Rewards)](engine::Node& page, int index) {
    if (auto* view = page.Get<LiveOpsSliderPageRewardBase>())
      view->Show(rewards[static_cast<std::size_t>(index)]);
  };
  PagedPopup::Open(std::move(popup));
}

void EventRewardPopUpVc::ShowLogic(ui::Action onComplete) {
  PagedPopup::ShowLogic({});
  const LiveOpsController& controller = *LiveOpsController::Instance();
  if (const auto event = controller.CurrentEvent()) event->VisitReward();
  controller.PlaySound(SoundPlacement::WinSound);
  ui::Run(onComplete);
}

void EventRewardPopUpVc::ClosePopUp() {
  *_isClaimed = true;
  _event.Segment = LiveOpsController::Instance()->CurrentSegment();
  LiveOpsAnalytics::LiveOpsPopupClose(_event, PopupType::g_event_reward, CloseAction::claim);
  LiveOpsEventScreenBase::ReturnFromPopup(Manager(), {.OpenPlacement = LiveOpsScreenPlacement::RewardPopup});
}

}  // namespace seasons
