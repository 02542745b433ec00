// The parameters of windows that open before, during and after a level. Pass them to ui::OpenFor() to open
// the window.
#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/geometry.h"
#include "base/ref.h"
#include "base/terms/game_terms.h"
#include "game/core/play/game_over_settings.h"
#include "game/core/play/level_services.h"

namespace core {
class ContextBase;
}
namespace engine {
class Node;
class Picture;
}  // namespace engine
namespace ui {
class WindowsManager;
}

namespace game {

class IWinScreenSettings;

struct MainMenuWindowSettings {
  std::string From;  // the id of the previous screen
};

// The parameters of the sheet on which the player chooses a difficulty and starts a new level.
struct SelectDifficultyWindowSettings {
  base::GameMode GameMode = base::GameMode::Classic;
  bool IsProgressExist = false;  // starting another level would delete a saved game
  bool IsProgressLost = false;   // no warning is needed, because the saved game is already lost
  bool RestartEnabled = false;
  std::string AdsInterstitialPlacement;
  std::string StartedFrom;  // the id of the screen from which the new level is started
  // These three callbacks may be empty.
  std::function<void(base::LevelDifficulty)> OnNewGame;
  std::function<void()> OnRestart;
  std::function<void()> OnCancel;
  base::Ref<engine::Node> ButtonRt;  // the button that the sheet points at on tablets
  bool IsTabletAnimation = false;
  std::map<base::LevelDifficulty, int> DifficultiesExperience;  // how much experience a win earns
};

// The parameters of the options window, which contains settings, help and privacy options.
struct OptionsWindowModel {
  base::GameType GameType = base::GameType::Default;  // of the screen that opens the options
  std::optional<base::GameMode> GameMode;
  // Both callbacks can be empty. They are called when the player taps "Done" in the options, or on one of
  // their pages, such as the settings. On phones, `OnWindowClosed` isn't called for these pages.
  std::function<void()> OnWindowClosed;
  std::function<void(const std::string& screen)> SendAnalyticsEvent;
  std::string From;
};

// The parameters of the window that shows a running level.
struct GameWindowSettings {
  // The scene's service container. The window adds its own services to it.
  core::ContextBase* Services = nullptr;
  game::LevelConfig LevelConfig;
  std::shared_ptr<game::LevelData> LevelData;  // null for a new level
  std::shared_ptr<ILevelMetaInfo> LevelMetaInfo;
  bool IsPause = false;
  std::string From;
  using Action = std::function<void()>;
  std::function<void(base::GameType, std::shared_ptr<IWinScreenSettings>, Action closeBoard,
                     Action hideBanner)>
      OnWin;
  std::function<void(GameOverSettings)> OnLose;
};

// The parameters of the popup that explains which stars the player can win in a level, and how.
struct DiffProgressPopupConfig {
  int TypeOfPopup = 0;
  int Streak = 0;
  int TimeLimit = 0;  // in minutes
  float WinRate = 0;  // the percentage of players who solve the level; negative if unknown
  std::function<void()> OnClose;
};

// Describes the win screen on which the player has tapped "next level".
struct WinScreenData {
  base::GameMode GameMode = base::GameMode::Classic;
  std::string OpenFromWindowId;
  ui::WindowsManager* WindowsManager = nullptr;
  base::Ref<engine::Node> ButtonRect;
};

// A picture of the solved board that moves from the game window to the win screen.
class IWinGameFieldRoot;
class WinScreenWidgetWrapper;

// The settings shared by all win screens.
class IWinScreenSettings {
 public:
  virtual ~IWinScreenSettings() = default;
  base::GameMode GameMode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  std::function<void(bool isRatingDue)> OnFinishAppear;  // called once, when the screen has opened
};

struct WinScreenSettings final : IWinScreenSettings {
  base::GameType GameType = base::GameType::Default;
  int Score = -1;   // −1 if there is none
  float Time = -1;  // seconds; negative if there is none
  std::optional<CurrentTrend> Trend;
  base::Ref<IWinGameFieldRoot> WinGameFieldRoot;
  std::vector<std::shared_ptr<WinScreenWidgetWrapper>> WidgetWrappers;
};

// The parameters of the win screen for a daily challenge.
struct SudokuDailyChallengeWinScreenSettings final : IWinScreenSettings {
  base::DateTime Date;
  std::function<void(const std::array<base::Vec2, 4>& corners)> OnOpenDailyChallengeCalendar;
  std::vector<std::shared_ptr<WinScreenWidgetWrapper>> WidgetWrappers;
  std::optional<CurrentTrend> Trend;
  bool NeedParticles = false;
  float ProgressOnStart = 0;
  float ProgressOnEnd = 0;
  float Time = 0;
  bool NeedHideAnimation = false;
  // A screenshot of the solved level, which fades out when the win screen appears. May be null.
  std::shared_ptr<engine::Picture> SolvedLevel;
};

}  // namespace game
