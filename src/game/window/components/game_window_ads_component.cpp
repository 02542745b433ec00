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
using platform::AdState;
using platform::RewardedState;

namespace {
constexpr std::string_view RewardedPopup = "rewarded_popup";

void TellScreen(std::string_view id) {
  ProjectContext::Get<platform::AdModuleScreenProvider>().SetActiveScreenToModule(std::string(id));
}
}  // namespace

GameWindowAdsComponent::GameWindowAdsComponent(GameWindowModel& window)
    : GameWindowComponentBase(window), _ads(ProjectContext::Get<platform::AdsSudokuManager>()) {}

void GameWindowAdsComponent::OnInitialize() {
  Listen(_ads.InterstitialStateChanged, [this](AdState state) { OnAdStateChanged(state); });
  // A video may come long after `showing`, when its offer has been closed.
  Listen(_ads.RewardedStateChanged, [this](AdState state) {
    if (state != AdState::showing) OnAdStateChanged(state);
  });
  PlaceBanner();
  // The one before the level may still be there.
  if (_ads.IsInterstitialShown()) SetFrozen(Board(), TimerFreezeFactors::AdsShown, true);
}

// --- the banner

// A tablet keeps no room for it. Where there are no banners the board and the digits have that room.
void GameWindowAdsComponent::PlaceBanner() {
  if (!core::ScreenUtils::IsTablet())
    View().SetBannerHeight(_banner.Place(View().node(), platform::BottomBanner::RoomOnPhones));
}

// --- what covers the game

void GameWindowAdsComponent::OnAdStateChanged(AdState state) {
  const bool isFrozen = Has(Board().TimerFreezeFactors(), TimerFreezeFactors::AdsShown);
  const bool isOver = state == AdState::closed || state == AdState::noads;
  const bool hasBegun = state == AdState::showing || state == AdState::shown;
  if (isFrozen ? isOver : hasBegun) SetFrozen(Board(), TimerFreezeFactors::AdsShown, !isFrozen);
}

// --- a video for more hints

void GameWindowAdsComponent::OfferHints() {
  auto offer = std::make_shared<Offer>(Offer{Level()->BoardController().Model(), GameType()});
  SetFrozen(*offer->Board, TimerFreezeFactors::AdsShown, true);
  ProjectContext::Get<platform::RewardedManager>().GetReward(
      AdsPlacements::GameHintRewarded,
      WhileAlive([this, offer](const platform::RewardReport& report) { OnRewardedState(*offer, report); },
                 [offer](const platform::RewardReport& report) { AddHints(*offer, report, false); }));
}

void GameWindowAdsComponent::OnRewardedState(Offer& offer, const platform::RewardReport& report) {
  AddHints(offer, report, Level() != nullptr);
  switch (report.State) {
    case RewardedState::PopupShown:
      return TellScreen(RewardedPopup);
    case RewardedState::ClosedPopup:
      return TellScreen(base::WindowsId::GameWindow);
    case RewardedState::FinallyDone:
    case RewardedState::Error:
      if (std::exchange(offer.RewardedDone, true)) return;
      SetFrozen(*offer.Board, TimerFreezeFactors::AdsShown, false);
      return RewardedDone.Invoke();
    default:
      return;
  }
}

// A video that was watched counts also when its level has been left meanwhile, but not once it is won or
// another one has begun.
void GameWindowAdsComponent::AddHints(Offer& offer, const platform::RewardReport& report,
                                      bool isLevelRunning) {
  if (report.State == RewardedState::ShownAd) offer.AdShown = true;
  auto& games = ProjectContext::Get<GameTypeController>();
  if (report.State != RewardedState::CompletedAd || !games.IsInProgress(*offer.Board)) return;
  auto& hints = offer.Board->Data().HintsCount;
  hints.Set(hints.Value() + report.Count);
  // A running level saves itself.
  if (!isLevelRunning) games.SaveLevelProgress(*offer.Board);
  HintsAnalytics::SendHintAdd(*offer.Board, offer.GameType, offer.AdShown);
}

}  // namespace game
