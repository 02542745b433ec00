// Game services that the seasonal events use. They must outlive LiveOpsController.
#pragma once

#include <functional>

#include "core/saves/application_folders.h"
#include "features/seasons/host.h"

namespace content {
class IWebRequestProvider;
}
namespace core {
class IDataProvider;
}
namespace engine {
class Engine;
}
namespace ui {
class PlaybackController;
class WindowsManager;
}  // namespace ui

namespace seasons {

class ILiveOpsPresentation;
class ILiveOpsProgressCollection;
class IMedals;
class IStorageInfoProvider;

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
