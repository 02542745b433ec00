// The services that AwardsManager needs.
#pragma once

#include "core/saves/application_folders.h"
#include "core/saves/data_provider.h"
#include "features/awards/sync/awards_backend_controller.h"

namespace awards {

struct AwardsManagerSetup {
  engine::Engine& engine;
  core::IDataProvider& store;
  const core::ApplicationFolders& folders;
  AwardsBackendController::Services backend;
};

}  // namespace awards
