// Shows the rewards that the player has earned, one per page. Opening the popup marks the rewards as seen.
#pragma once

#include "features/seasons/live_ops_controller.h"
#include "features/seasons/screens/popups/reward_pages.h"
#include "ui/popups/paged_popup.h"

namespace seasons {

// A record in the event's resource pack that lists one page for each type of reward:
//
//   <LiveOpsRewardPopupPages> <item type="Medal" template="./layouts/…"/> …
struct LiveOpsRewardPopupPages {
  static constexpr std::string_view RecordName = "LiveOpsRewardPopupPages";
  struct ItemSetup {
    LiveOpsRewardType RewardType = LiveOpsRewardType::Hint;
    engine::Template Template;
    void Describe(engine::Fields& fields);  // Fields: type, template
  };
  std::vector<ItemSetup> Items;

  void Describe(engine::Fields& fields) { fields("item", Items); }
  engine::Template GetTemplate(LiveOpsRewardType type) const;  // a blank page if the pack has none for `type`
};

struct EventRewardPopupSettings {
  RewardItems Rewards;
  EventTag Event{.Segment = EventTag::UnknownSegment};
  OpenPlacement Placement = OpenPlacement::none;
  ui::Action OnCloseCallback;  // called after the rewards have been claimed and the popup has closed
  int TargetRewardPage = 0;
};

class EventRewardPopUpVc final : public ui::PagedPopup, public ui::IOpen<EventRewardPopupSettings> {
 public:
  void Open(EventRewardPopupSettings settings) override;
  std::string ScreenId() const override { return "event_reward_popup"; }
  ui::StatusBarRules GetStatusBarRules() const override { return {.isLightOverDarkBackground = true}; }

 private:
  void OnInit() override;
  void ShowLogic(ui::Action onComplete) override;
  void ClosePopUp() override;

  base::Ref<LiveOpsController> _controller;
  EventTag _event;
  std::shared_ptr<bool> _isClaimed;  // shared with the callback that runs after the popup has closed
};

}  // namespace seasons
