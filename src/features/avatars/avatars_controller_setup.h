// The services and settings that AvatarsController needs.
#pragma once

#include "base/files.h"
#include "core/saves/application_folders.h"
#include "core/settings/config_controller.h"
#include "engine/scene/layout.h"
#include "features/avatars/avatars_adapter.h"
#include "features/avatars/sync/avatars_backend_controller.h"

namespace avatars {

// The types of avatars to enable.
struct AvatarsModes {
  bool Basic = false;
  bool Special = false;
};

struct AvatarsControllerSetup {
  engine::Engine& engine;
  const core::ApplicationFolders& folders;
  const core::IConfigController& config;
  AvatarsBackendController::Services backend;
  IAvatarsAdapter& AvatarsAdapter;
  engine::Template TabBarControllerTemplate;
  AvatarsModes Modes;
  bool IsEnabledDefaultValue = false;  // used if the remote configuration has no value

  // Takes the services from the service container.
  static AvatarsControllerSetup FromContainer(engine::Engine& engine, IAvatarsAdapter& adapter,
                                              AvatarsModes modes);
};

struct AvatarsSettings {
  std::uint32_t PreloadedBasicAvatarsCount = 0;  // locked avatars whose pictures are preloaded
  bool EnabledSwipes = false;                    // whether a swipe changes the tab
  base::Bytes DefaultCatalog;                    // basic avatars to use until the server has sent a catalogue
  std::string DefaultAvatar = "avatars/default";
  float TimeoutConfig = 15;    // seconds, for catalogues and the user profile
  float TimeoutPackage = 180;  // seconds, for a picture
};

}  // namespace avatars
