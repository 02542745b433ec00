// Tells existing players once that the Fast and Giant difficulties were removed.
#pragma once

#include "base/terms/game_terms.h"
#include "menu/popups/main_screen_popups.h"
#include "ui/windows/window.h"

namespace game {
class FastGiantDeleteController;
}

namespace menu {

class FastGiantDeleteMainScreenPopup final : public BaseMainScreenPopup {
 public:
  FastGiantDeleteMainScreenPopup(ui::WindowsManager& windows,
                                 game::FastGiantDeleteController& deleteController);
  PopupPriority Priority() const override { return PopupPriority::DeleteDifficulties; }
  bool TryShow() override;

 private:
  ui::WindowsManager& _windows;
  game::FastGiantDeleteController& _deleteController;
};

struct FastGiantDeleteSettings {
  // The difficulty that the popup recommends as a replacement for the removed ones, or Undefined.
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Undefined;
  ui::Action OnClick;  // called when the popup closes, no matter how
};
void OpenFastGiantDeletePopup(ui::WindowsManager& windows, FastGiantDeleteSettings settings);

}  // namespace menu
