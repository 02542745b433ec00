// The game's own view of the application.
#pragma once

#include "base/disposable.h"
#include "platform/services/vard_app_controller.h"

namespace platform {

class SudokuAppController final : public VardAppController {
 public:
  // The first one that the game has seen, kept in the player's profile: it never changes again.
  base::DateTime InstallDate() override;
};

// Tells analytics of every session.
class SudokuAppControllerStatistics final : public base::DisposableObject {
 public:
  explicit SudokuAppControllerStatistics(VardAppController& app);
};

}  // namespace platform
