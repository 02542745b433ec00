// Opens the windows of one holiday event, and plays its sounds. The Open functions return false if no window
// was opened.
#pragma once

#include "features/events/event_module.h"

namespace events {
struct CommonFinishPopupSettings;
}

namespace holiday {

class PreparationEvent;
struct EventPreparationData;

inline constexpr const char* TimerUnitsPrefix = "um_holiday_timer_";

bool IsEventScreenOnTop(const events::EventsController& framework);
bool IsEventPopupOnTop(const events::EventsController& framework);  // the shared finish or tutorial popup

class PreparationUi {
 public:
  explicit PreparationUi(PreparationEvent& event) : _event(event) {}

  bool OpenEventScreen(const std::string& placement, bool returnToWinScreen = false);
  bool OpenTutorialPopup(int startIndex = 0);
  bool OpenFinishWinPopup(const std::string& placement, events::Action onPopupClosed = {});
  bool OpenFinishLosePopup(const std::string& placement, events::Action onPopupClosed = {});

  void PlayClickSound() const;
  void PlayAnimationSound() const;
  static void StopAllSounds();

 private:
  // Returns false if there are no levels, or if they refer to items that the resource pack doesn't contain.
  bool CheckBalance(const EventPreparationData& resources) const;
  bool OpenFinishPopup(events::CommonFinishPopupSettings settings);
  events::Action GetClickSound() const;
  std::string Text(std::string_view key) const;

  PreparationEvent& _event;
};

}  // namespace holiday
