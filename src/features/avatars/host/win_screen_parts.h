// Adds the avatar progress widget and the reward screens to the win screen.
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

// Shows the reward screens for new avatars, one after another.
class AvatarsWinScreenPopup final : public menu::WinScreenPopup {
 public:
  AvatarsWinScreenPopup(engine::Engine& engine, ISudokuAvatarsController& avatars)
      : _avatars(avatars), _tasks(engine) {}
  menu::PopupPriority Priority() const override { return menu::PopupPriority::AvatarsWinScreen; }
  bool TryShow() override;
  void UpdateValues() override;  // discards the waiting rewards if the win screen hasn't shown any

 private:
  ISudokuAvatarsController& _avatars;
  bool _isShown = false;  // a reward screen was opened on this win screen
  core::Tasks _tasks;
};

}  // namespace avatars
