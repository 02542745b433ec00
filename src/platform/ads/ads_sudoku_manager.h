// This game's own rules for advertisements, and the occasions on which it shows them (placements).
#pragma once

#include "platform/ads/ads_manager.h"

namespace core {
class UserProfileManager;
}

namespace platform {

class VardAppController;

struct AdsPlacements {
  static constexpr std::string_view GameHintRewarded = "rewarded_hint";
  static constexpr std::string_view GameOverRewarded = "rewarded_gameover";
  static constexpr std::string_view GameOverRewardedDc = "rewarded_gameover_dc";
  static constexpr std::string_view GameOverRewardedLiveOps = "rewarded_gameover_liveops";
  static constexpr std::string_view GameOverRewardedCrocoQuestMistakes = "rewarded_croco_quest_mistakes";
  static constexpr std::string_view GameOverRewardedSudokuOfTheDay = "rewarded_gameover_sotd";
  static constexpr std::string_view GameInter = "gamescreen";
  static constexpr std::string_view GameInterNotReady = "gamescreen_progress_is_ready_false";
  static constexpr std::string_view Banner = "banner_b_num2";
  static constexpr std::string_view PauseLevel = "pause_level";
  static constexpr std::string_view GameStartInterstitial = "start_level";
  static constexpr std::string_view GameRestartInterstitial = "start_level";
  static constexpr std::string_view WinGameInterstitial = "end_level";
  static constexpr std::string_view MathPuzzleGameStartInterstitial = "math_game_start";
  static constexpr std::string_view MathPuzzleGameOverInterstitial = "math_game_end";
  static constexpr std::string_view MathPuzzleGameContinueInterstitial = "math_game_continue";
  static constexpr std::string_view MathPuzzleBanner = "math_bottom";
};

class AdsSudokuManager final : public AdsManager {
 public:
  AdsSudokuManager(core::UserProfileManager& profile, VardAppController& app)
      : _profile(profile), _app(app) {}

  using AdsManager::ShowInterstitial;
  // Doesn't show an advertisement if the player resumes a paused level within 14 days of installing the game.
  bool ShowInterstitial(std::string_view placement) override;
  // Call this when a level starts. The advertising module gets the total number of started levels.
  void AddLevelAttempt();

 private:
  void OnInitialized() override;  // enables all kinds of advertisements

  core::UserProfileManager& _profile;
  VardAppController& _app;
};

}  // namespace platform
