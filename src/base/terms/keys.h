// Keys of stored values, remote configuration values and localized strings. Stored data and servers use
// exactly these keys, so never change one, even if it is misspelled.
#pragma once

#include <array>
#include <string_view>

namespace base {

// Keys of the remote configuration.
struct ExtendedParams {
  // The first letter isn't a "c" but a Cyrillic letter that looks the same.
  static constexpr std::string_view IsCheckCellsEnabled = "\u0441hec_cells_sum_enable";
  static constexpr std::string_view CrossPromoEnabled = "cross_promo_bramble_enabled";
  static constexpr std::string_view CrossPromoIntervalSeconds = "cross_promo_bramble_seconds";
  static constexpr std::string_view StartMessage = "start_message";
  static constexpr std::string_view CommonUserSkill = "new_common_user_skill";
  // Currently unused:
  static constexpr std::string_view MainMenuTimeout = "main_menu_timeout";
  static constexpr int MainMenuTimeoutDefault = 900;
  static constexpr int InterstitialStartLevelDefault = 2;
  static constexpr std::string_view AnimatedTutorial = "anitutor_enable";
  static constexpr std::string_view NewGameInterAnimation = "gsinter_new_animation_enable";
  static constexpr std::string_view StatsEnabled = "statistics_enabled";
  static constexpr std::string_view StatSilent = "statistics_silent";
  static constexpr std::string_view TrendEnabled = "trends_enabled";
};

// Keys of stored preferences. Most of them were written by earlier versions and are read only once, to import
// the old data.
struct KeyValueConsts {
  static constexpr std::string_view InstallDateKey = "install_date";
  static constexpr std::string_view SyncThemeSwitch = "SyncThemeSwitch";
  static constexpr std::string_view Theme = "Theme";
  static constexpr std::string_view Settings = "Settings";
  static constexpr std::string_view OpenIconId = "PauseOpenIconId";
  static constexpr std::string_view ClassicTutorialShown = "ClassicTutorialShown";
  static constexpr std::string_view KillerTutorialShown = "KillerTutorialShown";
  static constexpr std::string_view JigsawTutorialShown = "JigsawTutorialShown";
  static constexpr std::string_view KakuroTutorialShown = "KakuroTutorialShown";
  static constexpr std::string_view MoreLessTutorialShown = "MoreLessTutorialShown";
  static constexpr std::string_view EvenOddTutorialShown = "EvenOddTutorialShown";
  static constexpr std::string_view DcLevelUsedKey = "dailyChallengeLevelProviderLevelsUsed";
  static constexpr std::string_view LiveOpsLevelUsedKey = "liveopsLevelProviderLevelsUsed";
  static constexpr std::string_view IsZendeskMyTicketsButtonActiveKey = "IsZendeskMyTicketsButtonActive";
  static constexpr std::string_view AwardsMigrationState = "Awards_MigrationState";
  static constexpr std::string_view ReMigrationMedalsState = "SudokuFixMedalsController.State";
  static constexpr std::string_view AwardsDataKey = "AwardsManager.Data";
  static constexpr std::string_view LevelsPack = "ios_levels_pack";
  static constexpr std::string_view ExtremeLevelsFrom = "extreme_levels_enable_from";
  static constexpr std::string_view DatabaseInfoEventKey = "database_info_event_state";
  static constexpr std::string_view LevelDebugInfoKey = "LevelDebugInfo";
  static constexpr std::string_view WinDebugKey = "WinDebug";
  static constexpr std::string_view GameProfileKey = "TemplateProject.GameData.GameProfileManager";
  // Currently unused:
  static constexpr std::string_view StatisticsPeriod = "StatisticsPeriod";
  static constexpr std::string_view IsVdrForDcSaved = "IsVdrForDcSaved";
  static constexpr std::string_view MigrationAwardsIosFixKey = "awards_migrate_ios_fixed";
  static constexpr std::string_view OldUniversalMedalsState = "OldUniversalMedalsManager.State";
  static constexpr std::string_view SelectDebugKey = "SelectDifficultyDebug";
  static constexpr std::string_view SmartHintDebugKey = "SmartHintDbg";
  static constexpr std::string_view DebugOptionsKey = "DbgOption";
  static constexpr std::string_view TagMigration = "[KeyValue]";
};

// Keys for difficulties that the player has to unlock. The difficulty is appended to the keys that end in
// "_".
struct UnlockDifficultyConstants {
  static constexpr std::string_view DifficultyUnlockConfigKey = "difficulty_unlock";
  static constexpr std::string_view DifficultySolvedCountKey = "difficulty_solved_count_";
  static constexpr std::string_view DifficultyOpenKey = "difficulty_open_";
  static constexpr std::string_view DifficultyUnlockPopupKey = "difficulty_unlock_show_";
};

// Localization keys.
struct LocalizationConstants {
  static constexpr std::string_view LiveOpsDescriptionPrefix = "liveops_awards_events_";
  static constexpr std::string_view AlertNoInternetPlayableTitleKey = "um_no_internet_popup_title";
  static constexpr std::string_view AlertNoInternetKey = "um_no_internet_popup_text";
  static constexpr std::string_view AlertButtonKey = "common_ok";
  static constexpr std::string_view PrivacyPreferencesUs = "common_do_not_sell";
  static constexpr std::string_view PrivacyPreferencesDefault = "common_privacy_preferences";
  // Words of praise. The game picks one at random.
  static constexpr std::array<std::string_view, 12> PossibleMessageTextKeys{
      "gamescreen_awesome",    "gamescreen_well_done",   "gamescreen_way_to_go",   "gamescreen_cool",
      "gamescreen_genius",     "game_screen_super",      "game_screen_terrific",   "game_screen_perfect",
      "game_screen_fantastic", "game_screen_incredible", "game_screen_keep_going", "game_screen_nice_work"};
  // Currently unused:
  static constexpr std::string_view LiveOpsEventNamePrefix = "liveops_game_screen_";
};

}  // namespace base
