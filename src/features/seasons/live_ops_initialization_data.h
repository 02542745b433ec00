// All that the seasonal events get from the game; they reach it in no other way. It outlives the controller.
#pragma once

#include <functional>

#include "core/saves/application_folders.h"
#include "features/seasons/boundary.h"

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
  std::function<std::string(std::string_view test)> AbProvider;  // the player's group; empty for none
  const IStorageInfoProvider& Storage;
  ILiveOpsAppStateSender& AppStateSender;
  ILiveOpsProgressCollection& ProgressCollection;
  ILiveOpsUiAdapter& UiAdapter;
  ILiveOpsPresentation& Presentation;
  IMedals& Medals;
  ui::PlaybackController& Playback;
  ui::WindowsManager& WindowsManager;  // for the module's windows alone

  std::function<void()> InitializedCallback;  // may be empty
  bool UpdateSavedConfig = false;             // the stored configuration is discarded
  int AppId = 0;                              // above 0: in place of that of the settings
};

}  // namespace seasons
