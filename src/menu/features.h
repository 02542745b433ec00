// What the menu asks of the features that it leads to, and the records that open their windows. A feature
// binds itself under its interface and registers its window; until then the button, tab or row that would
// lead there is switched off.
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

// The mode that fills a grid of equations. It has one level at a time.
class IMathPuzzleController {
 public:
  virtual ~IMathPuzzleController() = default;
  struct Level {
    int Number = 0;           // from 0
    bool HasChanges = false;  // a game in progress
  };
  virtual Level GetLevel() const = 0;
  // `beforeOpen` runs when no advertisement is in the way any more; it may be empty.
  virtual void OpenWindow(std::string_view adsPlacement, std::function<void()> beforeOpen) = 0;
  virtual void OpenTutorial() = 0;
};

// Seasonal events.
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
  float InitialVerticalScrollValue = 1;  // of the page that opens; 1 is its top
};

// Windows that open from the options. Done closes them together with the options.
struct OptionsPageModel {
  base::GameType GameType = base::GameType::Default;
  std::optional<base::GameMode> GameMode;
  std::string From;
  bool ShowDoneButton = true;
  std::function<void()> OnWindowClosed;  // these two run after Done, and may be empty
  std::function<void(const std::string& screen)> SendAnalyticsEvent;
};
struct SettingsWindowModel : OptionsPageModel {};
struct AboutWindowModel : OptionsPageModel {};
struct HowToPlayWindowModel : OptionsPageModel {};  // the player chooses among the modes

// The rules of one mode.
struct TutorialWindowSettings {
  base::GameMode GameMode = base::GameMode::Classic;
  std::string RefererWindowId;
  std::function<void()> OnComplete;
  std::function<void()> OnWindowClosed;
  std::function<void(const std::string& screen)> SendAnalyticsEvent;
  int PageIndex = 0;  // that it begins with
};

}  // namespace menu
