// The widget and the reward screens, as the win screen asks for them.
#pragma once

#include "core/scene/tasks.h"
#include "features/avatars/host/sudoku_avatars_controller.h"
#include "game/flow/hooks/win_widgets.h"
#include "menu/popups/win_screen_popups.h"

namespace avatars {

class AvatarsWinScreenWidgetProvider final : public game::BaseWidgetProvider {
 public:
  explicit AvatarsWinScreenWidgetProvider(const ISudokuAvatarsController& avatars) : _avatars(avatars) {}

 private:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;

  const ISudokuAvatarsController& _avatars;
};

// After each reward screen it is asked again, until none is left.
class AvatarsWinScreenPopup final : public menu::WinScreenPopup {
 public:
  AvatarsWinScreenPopup(engine::Engine& engine, ISudokuAvatarsController& avatars)
      : _avatars(avatars), _tasks(engine) {}
  menu::PopupPriority Priority() const override { return menu::PopupPriority::AvatarsWinScreen; }
  bool TryShow() override;
  void UpdateValues() override;  // after a win that had something else to say, no reward comes later

 private:
  ISudokuAvatarsController& _avatars;
  bool _isShown = false;  // on this win screen
  core::Tasks _tasks;
};

}  // namespace avatars
