// Interfaces through which the seasonal events use the game. They are implemented in features/seasons/host/.
#pragma once

#include <functional>
#include <string>

#include "base/ref.h"
#include "base/signal.h"
#include "core/schedule/moments.h"
#include "features/seasons/wire/terms.h"
#include "game/analytics/sudoku_analytics.h"

namespace engine {
class Node;
}
namespace ui {
enum class ServiceAlert;
}

namespace seasons {

struct PlayRequestData {
  int LevelPackId = 0;
  std::string LevelId;
  int LevelNum = 0;
  int Difficulty = 0;
  float LevelProgress = 0;
  base::Ref<engine::Node> PlayButton;
  std::function<void()> TransformUpdated;  // called when the button has moved

  void InvokeTransformUpdated() const {
    if (TransformUpdated) TransformUpdated();
  }
};

// A report about a level of a seasonal event, sent when the level is started, changed, won or lost. The event
// may already have ended.
struct LevelReport {
  int EventId = NoEvent;
  std::string LevelId;
  int Stage = -1;  // −1 if unknown
  float Progress = 0;
  int Time1s = 0;
  game::SudokuAnalytics::Boosters UsedBoosters;
};

struct AppStateSignals {
  base::Signal<const LevelReport&> LiveOpsLevelStarted;
  base::Signal<const LevelReport&> LiveOpsLevelProgressChanged;
  base::Signal<const LevelReport&> LiveOpsLevelComplete;
  base::Signal<const LevelReport&> LiveOpsLevelFailed;
  base::Signal<> NotLiveOpsLevelComplete;
  base::Signal<> TutorialComplete;
};

class ILiveOpsAppStateSender {
 public:
  virtual ~ILiveOpsAppStateSender() = default;
  virtual AppStateSignals& Signals() = 0;
  base::Signal<> SessionChanged;

  virtual bool IsTutorialComplete() const = 0;
  virtual int SessionNumber() const = 0;
  virtual int LevelsComplete() const = 0;
  virtual core::LocalTime InstallDate() const = 0;
  virtual bool CanShowReward(LiveOpsRewardType type) const = 0;
  virtual void RequestLevelStart(const PlayRequestData& request) = 0;
  virtual int GetContentSegment() = 0;
  // Returns an error message, or std::nullopt if the current event's level pack is valid.
  virtual std::optional<std::string> ValidateLevelPack() = 0;
  virtual std::string GetBannerType() const = 0;
};

class ILiveOpsUiAdapter {
 public:
  virtual ~ILiveOpsUiAdapter() = default;
  base::Signal<> HideLiveOpsUi;
  // Raised when the game opens (true) or closes (false) a popup over the event's screen.
  base::Signal<bool> AppPopupStateChanged;

  virtual void OpenStartScreen() = 0;
  virtual void CloseStartScreen() = 0;
  virtual void OpenLoadingScreen() = 0;
  virtual void ReadyToShowEvent() = 0;
  virtual void OpenAlertPopup(ui::ServiceAlert alert) = 0;
};

}  // namespace seasons
