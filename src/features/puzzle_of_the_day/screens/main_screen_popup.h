// Opens a popup in the main menu with the player's final result, one or more days after a win.
#pragma once

#include "base/terms/global_signals.h"
#include "features/puzzle_of_the_day/rules/model.h"
#include "features/puzzle_of_the_day/rules/serialization_controller.h"
#include "menu/popups/main_screen_popups.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayMainScreenPopup final : public menu::BaseMainScreenPopup {
 public:
  struct Services {
    SudokuOfTheDaySerializationController& Serialization;
    const SudokuOfTheDayModel& Model;
    SudokuOfTheDayConnectionController& Connection;
    base::GlobalSignals& Signals;
  };
  SudokuOfTheDayMainScreenPopup(ui::WindowsManager& windows, const Services& services);

  menu::PopupPriority Priority() const override { return menu::PopupPriority::SudokuOfTheDay; }
  bool TryShow() override;

 private:
  bool ShouldShowPopup() const;
  bool OpenResultPopup();
  void OnConnectionResponse(bool hasInternet);

  base::Ref<ui::WindowsManager> _windows;
  Services _services;
  bool _hasInternet = false;  // the result of the last check since the menu was opened
  base::Scope _scope;
};

}  // namespace puzzle_of_the_day
