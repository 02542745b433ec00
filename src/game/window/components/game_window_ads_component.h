// The advertisements around a level: the banner on phones, and the videos that players can watch to get more
// hints.
#pragma once

#include "game/window/components/game_window_component.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/ads/bottom_banner.h"
#include "platform/ads/rewarded_manager.h"

namespace game {

class GameWindowAdsComponent final : public GameWindowComponentBase {
 public:
  explicit GameWindowAdsComponent(GameWindowModel& window);

  base::Signal<> RewardedDone;  // an offer has ended, whether or not the player got hints

  void ShowBanner() { _banner.Show(); }
  void HideBanner() { _banner.Hide(); }
  void OfferHints();  // offers a video in exchange for hints
  void UnSubscribe() override { HideBanner(); }

 private:
  struct Offer {
    std::shared_ptr<BoardModel> Board;
    base::GameType GameType = base::GameType::Default;
    bool AdShown = false;
    bool RewardedDone = false;
  };
  void OnInitialize() override;
  void OnRewardedState(Offer& offer, const platform::RewardReport& report);
  static void HandleRewardReport(Offer& offer, const platform::RewardReport& report, bool isLevelRunning);
  static void AddEarnedHints(const Offer& offer, int earnedHintCount, bool isLevelRunning);

  platform::AdsSudokuManager& _ads;
  platform::BottomBanner _banner{_ads, platform::AdsPlacements::Banner};
};

}  // namespace game
