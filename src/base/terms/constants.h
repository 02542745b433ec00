// Constants that are shared by several screens and services.
#pragma once

#include <string_view>

#include "base/colour.h"

namespace base {

// Durations in seconds.
struct AnimationConstants {
  static constexpr float PauseBeforeWin = 1.0f;
  static constexpr float PauseBeforeLose = 0.5f;
  // Currently unused:
  static constexpr float PopoverShowTime = 2.5f;
  static constexpr float PopoverFadeTime = 0.2f;
};

// On tablets, an action sheet (a small menu) opens next to the button that was pressed. These are the
// distances from the centre of the button to the arrow of the action sheet, in canvas units.
struct Ui {
  static constexpr float ActionSheetOffsetYByCenter = 19;  // for the calendar button
  static constexpr float ActionSheetOffsetYPostcard = 44;  // for postcards and the Croco Quest event
  static constexpr float ActionSheetOffsetYEvents = 19;
  static constexpr float ActionSheetOffsetYMap = 34;
};

struct DbConstants {
  static constexpr std::string_view BackupDbName = "sudoku_backup.db";
  static constexpr std::string_view DbEngineName = "db.sqlite";
  static constexpr std::string_view DbNativeName = "sudoku.db";
};

struct DebugConstants {
  static constexpr std::string_view MigrationTag = "[Migration]";
  // Currently unused:
  static constexpr std::string_view TrendsTag = "[Trends]";
  static constexpr std::string_view InstallDateTag = "[InstallDate]";
};

struct ModuleConstants {
  // The game version, which is also stored in saved games. Saved games that contain a version before 5.8.0
  // continue without autocomplete.
  static constexpr std::string_view Version = "6.0.0";

  struct Ads {
    static constexpr std::string_view DeepLinkUniversal = "vardimontsudoku://universal";
    static constexpr std::string_view DeepLinkLiveOps = "vardimontsudoku://liveops";
    static constexpr std::string_view DeepLinkTournaments = "vardimontsudoku://tournaments";
    static constexpr std::string_view LevelAttemptKey = "level_attempt";
    // Currently unused:
    static constexpr std::string_view DeepLinkCrocoQuest = "vardimontsudoku://croco";
    static constexpr std::string_view DeepLinkPreparationForTheHoliday = "vardimontsudoku://preparation";
    static constexpr std::string_view DeepLinkTeamRace = "vardimontsudoku://teamrace";
    static constexpr std::string_view DeepLinkStoryBook = "vardimontsudoku://storybook";
  };
};

// Links and ids that the game's publisher has to supply. If a link is empty, the button that opens it is
// disabled or hidden.
struct DeploymentSettings {
  // The store id and the store page of another app that this game promotes.
  static constexpr std::string_view BrambleAppUrl = "com.vardimont.bramble";
  static constexpr std::string_view BrambleAdjustUrl = "https://store.example/apps/com.vardimont.bramble";
  // Web pages that the options screen and the About screen can open.
  static constexpr std::string_view MathPuzzlePlayableUrl = "https://vardimont.example/play/math";
  static constexpr std::string_view RulesUrl = "https://vardimont.example/sudoku/rules";
  static constexpr std::string_view MoreGamesUrl = "https://store.example/makers/vardimont";
  static constexpr std::string_view WebsiteUrl = "https://vardimont.example/";
  static constexpr std::string_view SocialPageUrl = "https://social.example/vardimont";
  static constexpr std::string_view TermsUrl = "https://vardimont.example/terms";
  static constexpr std::string_view PrivacyPolicyUrl = "https://vardimont.example/privacy";
  static constexpr std::string_view LicensesUrl = "https://vardimont.example/licenses";

  // Ids of custom fields in the support desk. Both values are placeholders.
  static constexpr long long ZendeskEuid = 0;      // contains the player's id
  static constexpr long long ZendeskAbGroups = 1;  // contains the player's test groups
};

// --- currently unused

struct GameConstants {
  static constexpr int DefaultMaxNumber = 9;
};

struct Colors {
  static constexpr Colour WhiteClean{1, 1, 1, 0};
  static constexpr Colour White50Alpha{1, 1, 1, 0.5f};
  static constexpr Colour BlackClean{0, 0, 0, 0};
  static constexpr Colour Green = Colour::FromRgb(0x34C759);
  static constexpr Colour MyPuzzleRed = Colour::FromRgb(0xFF3B30);
  static constexpr Colour MyPuzzleGray = Colour::FromRgb(0xC1CBD5);
  static constexpr Colour PreviewBack = Colour::FromRgb(0xF0F4F9);
  static constexpr Colour HintPopupGrayBack = Colour::FromRgb(0xADB6C2);
  static constexpr Colour HintPopupBlueBack = Colour::FromRgb(0x0072E3);
};

}  // namespace base
