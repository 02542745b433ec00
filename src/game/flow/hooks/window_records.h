// The records that open the windows between two levels. Whoever has such a window registers it for its
// record, see ui/windows/windows_by_record.h.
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
}
namespace ui {
class WindowsManager;
}

namespace game {

class IWinScreenSettings;

struct MainMenuWindowSettings {
  std::string From;  // the screen that the player comes from
};

// The sheet on which the player chooses a difficulty. It deals the level itself and starts it through
// StartLevelController.
struct SelectDifficultyWindowSettings {
  base::GameMode GameMode = base::GameMode::Classic;
  bool IsProgressExist = false;  // a game would be lost by starting another one
  bool IsProgressLost = false;   // it is lost already, so the sheet doesn't warn
  bool RestartEnabled = false;
  std::string AdsInterstitialPlacement;
  std::string StartedFrom;  // the screen that the chosen level counts as started from
  std::function<void(base::LevelDifficulty)> OnNewGame;  // these three may be empty
  std::function<void()> OnRestart;
  std::function<void()> OnCancel;
  base::Ref<engine::Node> ButtonRt;  // what it belongs to on a tablet
  bool IsTabletAnimation = false;
  std::map<base::LevelDifficulty, int> DifficultiesExperience;  // what a win earns
};

// The list of what there is beside the games: settings, help, privacy.
struct OptionsWindowModel {
  base::GameType GameType = base::GameType::Default;  // of the screen that it was opened from
  std::optional<base::GameMode> GameMode;
  std::function<void()> OnWindowClosed;  // these two run after Done, and may be empty
  std::function<void(const std::string& screen)> SendAnalyticsEvent;
  std::string From;
};

// A level on the screen. Opened once in each scene of a game.
struct GameWindowSettings {
  core::ContextBase* Services =
      nullptr;  // of that scene: the window binds itself there, and what plays along
  game::LevelConfig LevelConfig;
  std::shared_ptr<game::LevelData> LevelData;  // of a game that goes on; none for a new one
  std::shared_ptr<ILevelMetaInfo> LevelMetaInfo;
  bool IsPause = false;
  std::string From;
  using Action = std::function<void()>;
  std::function<void(base::GameType, std::shared_ptr<IWinScreenSettings>, Action closeBoard,
                     Action hideBanner)>
      OnWin;
  std::function<void(GameOverSettings)> OnLose;
};

// What the player can win with a level, and under which conditions.
struct DiffProgressPopupConfig {
  int TypeOfPopup = 0;
  int Streak = 0;
  int TimeLimit = 0;  // minutes
  float WinRate = 0;  // how many of a hundred players solve the level; less than 0: nobody knows
  std::function<void()> OnClose;
};

// What the button for the next level on the win screen says about itself.
struct WinScreenData {
  base::GameMode GameMode = base::GameMode::Classic;
  std::string OpenFromWindowId;
  ui::WindowsManager* WindowsManager = nullptr;
  base::Ref<engine::Node> ButtonRect;
};

// The picture of the finished board, and what a feature shows below it: both belong to the win screen.
class IWinGameFieldRoot;
class WinScreenWidgetWrapper;

// What every win screen is opened with.
class IWinScreenSettings {
 public:
  virtual ~IWinScreenSettings() = default;
  base::GameMode GameMode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  std::function<void(bool isRatingDue)> OnFinishAppear;  // once, when it has opened
};

struct WinScreenSettings final : IWinScreenSettings {
  base::GameType GameType = base::GameType::Default;
  int Score = -1;   // -1: none
  float Time = -1;  // seconds; less than 0: none
  std::optional<CurrentTrend> Trend;
  base::Ref<IWinGameFieldRoot> WinGameFieldRoot;
  std::vector<std::shared_ptr<WinScreenWidgetWrapper>> WidgetWrappers;
};

// The result of a day of the daily challenge, which has a screen of its own.
struct SudokuDailyChallengeWinScreenSettings final : IWinScreenSettings {
  base::DateTime Date;
  std::function<void(const std::array<base::Vec2, 4>& corners)> OnOpenDailyChallengeCalendar;
  std::vector<std::shared_ptr<WinScreenWidgetWrapper>> WidgetWrappers;
  std::optional<CurrentTrend> Trend;
  bool NeedParticles = false;
  float ProgressOnStart = 0;
  float ProgressOnEnd = 0;
  float Time = 0;
  bool NeedWinAnimation = false;
};

}  // namespace game
