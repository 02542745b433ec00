// Tells players of earlier versions, once, that the difficulties Fast and Giant were removed.
#pragma once

#include "menu/popups/main_screen_popups.h"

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

}  // namespace menu
