// Adds this game's behaviour to VardAppController.
#pragma once

#include "base/disposable.h"
#include "platform/services/vard_app_controller.h"

namespace platform {

class SudokuAppController final : public VardAppController {
 public:
  // Returns the installation date from the player's profile. If the profile has none yet, the date from the
  // device is stored there.
  base::DateTime InstallDate() override;
};

// Sends an analytics event whenever a session starts.
class SudokuAppControllerStatistics final : public base::DisposableObject {
 public:
  explicit SudokuAppControllerStatistics(VardAppController& app);
};

}  // namespace platform
