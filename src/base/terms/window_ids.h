// The ids of most windows, which are also sent to analytics.
#pragma once

#include <string_view>

namespace base {

struct WindowsId {
  static constexpr std::string_view SplashWindow = "splash_window";
  static constexpr std::string_view MainMenuWindow = "start";
  static constexpr std::string_view SelectDifficultyWindow = "action_screen";
  static constexpr std::string_view ClientActionSheetWindow = "client_action_screen";
  static constexpr std::string_view GameWindow = "st_game";
  static constexpr std::string_view GameOverWindow = "game_over";
  static constexpr std::string_view WinWindow = "st_win";
  static constexpr std::string_view TutorialWindow = "tutorial_screen";
  static constexpr std::string_view OptionsWindow = "options";
  static constexpr std::string_view SettingsWindow = "settings";
  static constexpr std::string_view AboutWindow = "about";
  static constexpr std::string_view HowToPlay = "how_to_play";
  static constexpr std::string_view PauseWindow = "pause";
  static constexpr std::string_view WrongSolutionWindow = "wrong_solution";
  static constexpr std::string_view ForceQuit = "force_quit";
  static constexpr std::string_view LiveOpsScreen = "liveops_screen";
  static constexpr std::string_view TournamentsScreen = "tournament_screen";
  static constexpr std::string_view AwardsScreen = "awards_screen";
  static constexpr std::string_view CrossPromoPopup = "cross_promo_bramble";
  static constexpr std::string_view UnlockDifficultyPopup = "unlock_difficulty_popup";
  static constexpr std::string_view DiffProgressPopup = "diff_progress_popup";
  static constexpr std::string_view EventsCoreScreen = "events_core_screen";
  static constexpr std::string_view FastGiantDeletePopup = "new_levels";
  static constexpr std::string_view AreYouSurePoup = "are_you_sure";
  static constexpr std::string_view MeWindow = "me";
  static constexpr std::string_view Statistics = "statistics";
  static constexpr std::string_view StatisticsFilter = "statistics_filter";
  static constexpr std::string_view StatisticsReset = "statistics_reset";
  static constexpr std::string_view DataTransfer = "data_transfer_popup";
  static constexpr std::string_view UploadFileWindow = "upload_file_popup";
  static constexpr std::string_view NoInternetPopup = "no_internet_popup";
  static constexpr std::string_view LiveOpsWindow = "";
  static constexpr std::string_view MathPuzzleWindow = "math_start";
  static constexpr std::string_view MathPuzzleWinScreen = "math_win";
  static constexpr std::string_view AdWarning = "ad_warning_screen";
  static constexpr std::string_view FastModePopup = "fast_mode_popup";
  static constexpr std::string_view UserProgressPopup = "user_progress_popup";
  static constexpr std::string_view CrocoQuestPopup = "first_try_challenge_popup";
  static constexpr std::string_view SudokuOfTheDayPopup = "sd_completed_popup";
  static constexpr std::string_view SudokuOfTheDayLeaderboard = "sd_screen";
  static constexpr std::string_view SudokuOfTheDayWinScreen = "sd_win";
  static constexpr std::string_view TeamRaceEventScreen = "tr_event_screen";
  static constexpr std::string_view BookStoryEventScreen = "events_bookstory";
  static constexpr std::string_view PreparationEventScreen = "event_preparation";
  static constexpr std::string_view DcWinScreen = "dc_win_screen";
  static constexpr std::string_view DcLoseScreen = "dc_lose_screen";
  static constexpr std::string_view AvatarsRewardScreen = "avatars_reward_screen";
  // Currently unused:
  static constexpr std::string_view ScreenCaster = "screen_caster";
  static constexpr std::string_view Debug = "debug";
};

}  // namespace base
