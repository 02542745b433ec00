// What the avatars controller is built from.
#pragma once

#include "base/files.h"
#include "core/saves/application_folders.h"
#include "core/settings/config_controller.h"
#include "engine/scene/layout.h"
#include "features/avatars/avatars_adapter.h"
#include "features/avatars/sync/avatars_backend_controller.h"

namespace avatars {

// General avatars are always there.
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
  bool IsEnabledDefaultValue = false;  // where the remote configuration says nothing

  // With the services of the running game.
  static AvatarsControllerSetup FromContainer(engine::Engine& engine, IAvatarsAdapter& adapter,
                                              AvatarsModes modes);
};

struct AvatarsSettings {
  std::uint32_t PreloadedBasicAvatarsCount = 0;  // locked ones whose pictures are fetched ahead
  bool EnabledSwipes = false;                    // between the tabs
  base::Bytes DefaultCatalog;                    // of basic avatars, until the service has sent one
  std::string DefaultAvatar = "avatars/default";
  float TimeoutConfig = 15;    // seconds, for catalogues and the profile
  float TimeoutPackage = 180;  // for a picture
};

}  // namespace avatars
