// Everything that the seasonal events need from the game. Most of the interfaces are implemented in
// features/seasons/host/, and the small ones in feature.cpp.
#pragma once

#include <functional>
#include <string>

#include "base/ref.h"
#include "base/signal.h"
#include "core/saves/application_folders.h"
#include "core/schedule/moments.h"
#include "features/seasons/wire/terms.h"
#include "game/analytics/sudoku_analytics.h"

namespace content {
class IWebRequestProvider;
}
namespace core {
class IDataProvider;
}
namespace engine {
class Engine;
class Node;
}  // namespace engine
namespace ui {
class PlaybackController;
class WindowsManager;
enum class ServiceAlert;
}  // namespace ui

namespace seasons {

class ILiveOpsPresentation;
class ILiveOpsProgressCollection;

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

using LiveOpsAlertPopupType = ui::ServiceAlert;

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
  virtual void OpenAlertPopup(LiveOpsAlertPopupType alert) = 0;
};

// The functions of the awards feature that seasonal events need.
class IMedals {
 public:
  virtual ~IMedals() = default;
  virtual void CacheThumbnail(std::uint32_t awardId) = 0;
  virtual void Claim(std::uint32_t awardId) = 0;
};

class IStorageInfoProvider {
 public:
  virtual ~IStorageInfoProvider() = default;
  virtual std::int64_t GetAvailableSpace() const = 0;  // bytes
};

// The services that the seasonal events use. They must outlive LiveOpsController.
struct LiveOpsInitializationData {
  engine::Engine& Engine;
  core::ApplicationFolders Folders;
  core::IDataProvider& DataProvider;
  content::IWebRequestProvider& WebRequestProvider;
  // Returns the player's group in an A/B test, or an empty string.
  std::function<std::string(std::string_view test)> AbProvider;
  const IStorageInfoProvider& Storage;
  ILiveOpsAppStateSender& AppStateSender;
  ILiveOpsProgressCollection& ProgressCollection;
  ILiveOpsUiAdapter& UiAdapter;
  ILiveOpsPresentation& Presentation;
  IMedals& Medals;
  ui::PlaybackController& Playback;
  ui::WindowsManager& WindowsManager;  // only for the windows of the seasonal events

  // Called once, before the first list of events is processed. May be empty.
  std::function<void()> InitializedCallback;
  bool UpdateSavedConfig = false;  // discards the stored list of events
  int AppId = 0;                   // if above 0, replaces the AppId of the settings
};

}  // namespace seasons
