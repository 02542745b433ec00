#include "menu/popups/fast_giant_delete_popup.h"

#include "base/terms/window_ids.h"
#include "game/levels/difficulty/fast_giant_delete_controller.h"
#include "game/window/popups/small_popups.h"

namespace menu {

FastGiantDeleteMainScreenPopup::FastGiantDeleteMainScreenPopup(
    ui::WindowsManager& windows, game::FastGiantDeleteController& deleteController)
    : _windows(windows), _deleteController(deleteController) {
  AddPopupCloseListener(windows, base::WindowsId::FastGiantDeletePopup);
}

bool FastGiantDeleteMainScreenPopup::TryShow() {
  if (!_deleteController.NeedShowPopup()) return false;
  game::OpenFastGiantDeletePopup(
      _windows, {_deleteController.OpenDifficulty(),
                 [&deleteController = _deleteController] { deleteController.OnClickPopup(); }});
  return true;
}

}  // namespace menu
