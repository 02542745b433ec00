/*
 * Reserves space for the banner on phones and runs offers of a video in exchange for hints. Each
 * offer is a shared object held by both report callbacks, so its board and flags last from one
 * report to the next. While the component is alive, reports also switch the active ad screen and
 * end the timer freeze. After that, they can only add hints and save them.
 */
#include "game/window/components/game_window_ads_component.h"

#include "base/terms/window_ids.h"
#include "core/device/screen_utils.h"
#include "core/services/project_context.h"
#include "game/analytics/tools_analytics.h"
#include "game/flow/kinds/game_type_controller.h"
#include "platform/ads/ad_module_screen_provider.h"

namespace game {

using core::ProjectContext;
using platform::AdsPlacements;
using platform::RewardedState;

namespace {
constexpr std::string_view RewardedPopupId = "rewarded_popup";

void SetActiveAdScreen(std::string_view id) {
  ProjectContext::Get<platform::AdModuleScreenProvider>().SetActiveScreenToModule(std::string(id));
}
}  // namespace

GameWindowAdsComponent::GameWindowAdsComponent(GameWindowModel& window)
    : GameWindowComponentBase(window), _ads(ProjectContext::Get<platform::AdsSudokuManager>()) {}

void GameWindowAdsComponent::OnInitialize() {
  // On phones, reserve space for a banner, if one is available.
  if (!core::ScreenUtils::IsTablet())
    View().SetBannerHeight(_banner.ReserveSpace(View().node(), platform::BottomBanner::HeightOnPhones));
}

// --- video for more hints

void GameWindowAdsComponent::OfferHints() {
  using Report = platform::RewardReport;
  // The offer keeps its own board, because `Level()` can be null or a different level when a
  // report arrives.
  auto offer =
      std::make_shared<Offer>(Offer{.Board = Level()->BoardController().Model(), .GameType = GameType()});
  SetTimerFrozen(*offer->Board, TimerFreezeFactors::AdsShown, true);
  const auto onReport = [this, offer](const Report& report) { OnRewardedState(*offer, report); };
  // Doesn't capture `this`, because it can run after the component is gone. It passes false so
  // that earned hints are saved at once.
  const auto onReportAfterLeaving = [offer](const Report& report) {
    constexpr bool IsLevelRunning = false;
    HandleRewardReport(*offer, report, IsLevelRunning);
  };
  ProjectContext::Get<platform::RewardedManager>().GetReward(AdsPlacements::GameHintRewarded,
                                                             WhileAlive(onReport, onReportAfterLeaving));
}

void GameWindowAdsComponent::OnRewardedState(Offer& offer, const platform::RewardReport& report) {
  const bool isLevelRunning = Level() != nullptr;
  HandleRewardReport(offer, report, isLevelRunning);
  switch (report.State) {
    case RewardedState::PopupShown:
      return SetActiveAdScreen(RewardedPopupId);
    case RewardedState::ClosedPopup:
      return SetActiveAdScreen(base::WindowsId::GameWindow);
    case RewardedState::FinallyDone:
    case RewardedState::Error:
      // Both final states can arrive for one offer. Only the first ends it, so `RewardedDone` is
      // raised once.
      if (offer.RewardedDone) return;
      offer.RewardedDone = true;
      SetTimerFrozen(*offer.Board, TimerFreezeFactors::AdsShown, false);
      return RewardedDone.Invoke();
    default:
      return;
  }
}

void GameWindowAdsComponent::HandleRewardReport(Offer& offer, const platform::RewardReport& report,
                                                bool isLevelRunning) {
  // The flag is read when hints are added, so `ShownAd` must arrive before `CompletedAd` for the
  // analytics to count the ad as shown.
  if (report.State == RewardedState::ShownAd) offer.AdShown = true;
  if (report.State == RewardedState::CompletedAd) AddEarnedHints(offer, report.Count, isLevelRunning);
}

// Adds the hints that the player has earned by watching a video, even if they have left the level. Does
// nothing if the level has been won or another one has started.
void GameWindowAdsComponent::AddEarnedHints(const Offer& offer, int earnedHintCount, bool isLevelRunning) {
  auto& gameTypes = ProjectContext::Get<GameTypeController>();
  if (!gameTypes.IsInProgress(*offer.Board)) return;
  auto& hintCount = offer.Board->Data().HintsCount;
  // Adds to the current count, not to the one at the time of the offer: 2 hints left and 3 earned
  // give 5.
  hintCount.Set(hintCount.Value() + earnedHintCount);
  // A running level is saved automatically. A closed one must be saved now.
  if (!isLevelRunning) gameTypes.SaveLevelProgress(*offer.Board);
  HintsAnalytics::SendHintAdd(*offer.Board, offer.GameType, offer.AdShown);
}

}  // namespace game
