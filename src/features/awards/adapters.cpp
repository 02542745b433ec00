/*
 * Connects the awards to the rest of the game: plays the button sound for clicks and opens the
 * calendar at a given month.
 */
#include "features/awards/adapters.h"

#include "core/services/project_context.h"
#include "features/awards/calendar.h"
#include "features/awards/screens/awards_screen.h"
#include "features/me/screens/me_window_controller.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace awards {

void SudokuAwardsAdapterSounds::SoundRequest(AwardsSoundPlacements placement) {
  if (placement == AwardsSoundPlacements::click) ui::PlaySound(base::SoundType::Button);
}

bool SudokuAwardsAdapterChallenges::OpenCalendar(int year, int month) {
  auto* calendar = core::ProjectContext::GetInstance<ICalendar>();
  // Checked before any window is closed, so the player stays on the current screen if there is no
  // calendar.
  if (!calendar) return false;
  auto& windows = core::ProjectContext::Get<ui::WindowsManager>();
  windows.Close<AwardsScreenVc>(false);
  windows.Close<me::MeWindowController>(true);
  calendar->OpenCalendarFromAwards(base::DateTime(year, month, 1));
  return true;
}

}  // namespace awards
