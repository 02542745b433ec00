#include "menu/popups/fast_giant_delete_popup.h"

#include "base/terms/window_ids.h"
#include "game/levels/fast_giant_delete_controller.h"
#include "game/window/popups/small_popups.h"

namespace menu {

FastGiantDeleteMainScreenPopup::FastGiantDeleteMainScreenPopup(ui::WindowsManager& windows,
                                                               game::FastGiantDeleteController& removal)
    : _windows(windows), _removal(removal) {
  AddPopupCloseListener(windows, base::WindowsId::FastGiantDeletePopup);
}

bool FastGiantDeleteMainScreenPopup::TryShow() {
  if (!_removal.NeedShowPopup()) return false;
  game::OpenFastGiantDeletePopup(
      _windows, {_removal.OpenDifficulty(), [&removal = _removal] { removal.OnClickPopup(); }});
  return true;
}

}  // namespace menu
