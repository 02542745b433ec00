// Adds behaviour to VardAppController that is specific to this game.
#pragma once

#include "base/disposable.h"
#include "platform/services/vard_app_controller.h"

namespace platform {

class SudokuAppController final : public VardAppController {
 public:
  // Returns the installation date from the player's profile. If there is none yet, stores the one that the
  // device reports.
  base::DateTime InstallDate() override;
};

// Sends an analytics event whenever a session starts.
class SudokuAppControllerStatistics final : public base::DisposableObject {
 public:
  explicit SudokuAppControllerStatistics(VardAppController& app);
};

}  // namespace platform
