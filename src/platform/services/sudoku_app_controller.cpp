/*
 * Keeps the installation date in the player's profile, and reports session starts to analytics.
 */
#include "platform/services/sudoku_app_controller.h"

#include "core/services/project_context.h"
#include "core/settings/profiles.h"
#include "platform/analytics/screens_analytics.h"

namespace platform {

base::DateTime SudokuAppController::InstallDate() {
  auto* profile = core::ProjectContext::GetInstance<core::UserProfileManager>();
  // Without a profile manager the date can't be stored, so the device's date is returned directly.
  if (!profile) return VardAppController::InstallDate();
  // A default DateTime means that no date is stored yet. Once one is stored, it takes precedence
  // over the device's date.
  if (profile->InstallDate() == base::DateTime()) profile->SetInstallDate(VardAppController::InstallDate());
  return profile->InstallDate();
}

SudokuAppControllerStatistics::SudokuAppControllerStatistics(VardAppController& app) {
  Subscribe(app.SessionStateChanged, [](VardSessionState state) {
    if (state == VardSessionState::started) ScreensAnalytics::SendStartScreen();
  });
}

}  // namespace platform
