// Interfaces that features implement for the menu. If a feature is missing, the buttons that lead to it are
// disabled or hidden.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "base/signal.h"
#include "base/terms/game_terms.h"
#include "ui/transitions/window_transitions.h"

namespace menu {

class IAwardsManager {
 public:
  virtual ~IAwardsManager() = default;
  virtual int GetTotalUnwatched() const = 0;
  base::Signal<> UnwatchedCountChanged;
};
struct AwardsScreenSettings {};

// The math puzzle, in which the player fills a grid of equations.
class IMathPuzzleController {
 public:
  virtual ~IMathPuzzleController() = default;
  struct Level {
    int Number = 0;           // 0-based
    bool HasChanges = false;  // whether the player has begun this level
  };
  virtual Level GetLevel() const = 0;
  // May show an advertisement first. `beforeOpen` is called before the advertisement, and can be empty.
  virtual void OpenWindow(std::string_view adsPlacement, std::function<void()> beforeOpen) = 0;
  virtual void OpenTutorial() = 0;
};

// Implemented by seasonal events, which have their own loading screen.
class ISudokuLiveOpsUiAdapter {
 public:
  virtual ~ISudokuLiveOpsUiAdapter() = default;
  virtual bool IsLoadingScreenOpened() const = 0;
};

struct StatisticsWindowSettings {
  base::GameMode GameMode = base::GameMode::Classic;
  bool IsTabBar = false;
  std::string From;
  bool DoneButtonAsText = true;
  ui::ESwipeAnimationType HideAnimationType = ui::ESwipeAnimationType::DownUp;
  std::optional<base::LevelDifficulty> SelectedDifficulty;
  base::GameType GameType = base::GameType::Default;
  float InitialVerticalScrollValue = 1;  // the initial scroll position, where 1 is the top of the page
};

// The parameters of windows that open from the options window. "Done" closes both windows.
struct OptionsPageModel {
  base::GameType GameType = base::GameType::Default;
  std::optional<base::GameMode> GameMode;
  std::string From;
  bool ShowDoneButton = true;
  // Called after the player has tapped "Done". Can be empty.
  std::function<void()> OnWindowClosed;
  std::function<void(const std::string& screen)> SendAnalyticsEvent;
};
struct SettingsWindowModel : OptionsPageModel {};
struct AboutWindowModel : OptionsPageModel {};
struct HowToPlayWindowModel : OptionsPageModel {};  // lets the player choose a mode

// The settings of the window that explains the rules of a game mode.
struct TutorialWindowSettings {
  base::GameMode GameMode = base::GameMode::Classic;
  std::string RefererWindowId;
  std::function<void()> OnComplete;
  std::function<void()> OnWindowClosed;
  std::function<void(const std::string& screen)> SendAnalyticsEvent;
  int PageIndex = 0;  // the first page that is shown
};

}  // namespace menu
