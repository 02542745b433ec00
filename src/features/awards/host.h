// The interfaces and services through which the awards use the rest of the game. The interfaces are
// implemented in `host/`.
#pragma once

#include "core/saves/application_folders.h"
#include "core/saves/data_provider.h"
#include "features/awards/sync/awards_backend_controller.h"

namespace awards {

enum class AwardsSoundPlacements { click = 0 };

class IAwardsAdapterSounds {
 public:
  virtual ~IAwardsAdapterSounds() = default;
  virtual void SoundRequest(AwardsSoundPlacements placement) = 0;
};

class IAwardsAdapterChallenges {
 public:
  virtual ~IAwardsAdapterChallenges() = default;
  virtual bool OpenCalendar(int year, int month) = 0;
};

// The services that AwardsManager needs.
struct AwardsManagerSetup {
  engine::Engine& Engine;
  core::IDataProvider& DataProvider;
  const core::ApplicationFolders& Folders;
  AwardsBackendController::Services Backend;
};

}  // namespace awards
