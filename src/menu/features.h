// Interfaces that features implement for the menu, and the records that open their windows. If a feature is
// missing, the buttons, tabs and rows that lead to it are disabled.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "base/signal.h"
#include "base/terms/game_terms.h"
#include "ui/windows/window_transitions.h"

namespace menu {

class IAwardsManager {
 public:
  virtual ~IAwardsManager() = default;
  virtual int GetTotalUnwatched() const = 0;
  base::Signal<> UnwatchedCountChanged;
};
struct AwardsScreenSettings {};

// The math puzzle, in which the player fills a grid of equations. There is only one current level at a time.
class IMathPuzzleController {
 public:
  virtual ~IMathPuzzleController() = default;
  struct Level {
    int Number = 0;           // counts from 0
    bool HasChanges = false;  // the player has begun this level
  };
  virtual Level GetLevel() const = 0;
  // `beforeOpen` is called after a possible advertisement has closed. It may be empty.
  virtual void OpenWindow(std::string_view adsPlacement, std::function<void()> beforeOpen) = 0;
  virtual void OpenTutorial() = 0;
};

// Implemented by seasonal events.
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
  float InitialVerticalScrollValue = 1;  // initial scroll position; 1 is the top of the page
};

// Settings of the windows that open from the options. Their button "Done" closes them together with the
// options.
struct OptionsPageModel {
  base::GameType GameType = base::GameType::Default;
  std::optional<base::GameMode> GameMode;
  std::string From;
  bool ShowDoneButton = true;
  // These two are called after "Done" and may be empty.
  std::function<void()> OnWindowClosed;
  std::function<void(const std::string& screen)> SendAnalyticsEvent;
};
struct SettingsWindowModel : OptionsPageModel {};
struct AboutWindowModel : OptionsPageModel {};
struct HowToPlayWindowModel : OptionsPageModel {};  // lets the player choose a mode

// Opens the rules of one mode.
struct TutorialWindowSettings {
  base::GameMode GameMode = base::GameMode::Classic;
  std::string RefererWindowId;
  std::function<void()> OnComplete;
  std::function<void()> OnWindowClosed;
  std::function<void(const std::string& screen)> SendAnalyticsEvent;
  int PageIndex = 0;  // index of the page that is shown first
};

}  // namespace menu
