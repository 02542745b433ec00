#include "features/awards/host/gallery_adapters.h"

#include "core/services/project_context.h"
#include "features/awards/calendar.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace awards {

void SudokuAwardsAdapterSounds::SoundRequest(AwardsSoundPlacements placement) {
  if (placement == AwardsSoundPlacements::click) ui::PlaySound(base::SoundType::Button);
}

bool SudokuAwardsAdapterChallenges::OpenCalendar(int year, int month) {
  auto* calendar = core::ProjectContext::GetInstance<ICalendar>();
  if (!calendar) return false;
  // Close all windows first, because the calendar only closes the main menu.
  core::ProjectContext::Get<ui::WindowsManager>().CloseAll();
  calendar->OpenCalendarFromAwards(base::DateTime(year, month, 1));
  return true;
}

}  // namespace awards
