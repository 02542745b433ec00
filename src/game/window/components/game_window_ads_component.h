// The advertisements around a level: the banner below the board of a phone, the timer that rests while any
// other covers the game, and the video that the player may watch for more hints.
#pragma once

#include "game/window/components/game_window_component.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/ads/bottom_banner.h"
#include "platform/ads/rewarded_manager.h"

namespace game {

class GameWindowAdsComponent final : public GameWindowComponentBase {
 public:
  explicit GameWindowAdsComponent(GameWindowModel& window);

  base::Signal<> RewardedDone;  // with or without hints

  void ShowBanner() { _banner.Show(); }
  void HideBanner() { _banner.Hide(); }
  void OfferHints();  // for a video
  void UnSubscribe() override { HideBanner(); }

 private:
  struct Offer {
    std::shared_ptr<BoardModel> Board;
    base::GameType GameType = base::GameType::Default;
    bool AdShown = false;
    bool RewardedDone = false;
  };
  void OnInitialize() override;
  void PlaceBanner();
  void OnAdStateChanged(platform::AdState state);
  void OnRewardedState(Offer& offer, const platform::RewardReport& report);
  static void AddHints(Offer& offer, const platform::RewardReport& report, bool isLevelRunning);

  platform::AdsSudokuManager& _ads;
  platform::BottomBanner _banner{_ads, platform::AdsPlacements::Banner};
};

}  // namespace game
