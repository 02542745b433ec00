#include "ui/views/popup_utils.h"

#include "base/terms/keys.h"
#include "base/terms/window_ids.h"
#include "ui/views/vard_popup.h"
#include "ui/windows/windows_manager.h"

namespace ui {

void PopupUtils::OpenNoInternetPopup(WindowsManager& windows) {
  using Keys = base::LocalizationConstants;
  windows.Open<VardPopupController>(
      VardPopupData{
          .TitleKey = std::string(Keys::AlertNoInternetPlayableTitleKey),
          .TextKey = std::string(Keys::AlertNoInternetKey),
          .ScreenId = std::string(base::WindowsId::NoInternetPopup),
          .Button1Data = {std::string(Keys::AlertButtonKey), [&windows] { windows.Back(); }},
      },
      true);
}

}  // namespace ui
