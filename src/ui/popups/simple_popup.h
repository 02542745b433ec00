// Opens an alert with one or two buttons, which play the click sound. It uses VardPopupController, but the
// text is optional. The alert doesn't close by itself.
#pragma once

#include <optional>
#include <string>

#include "ui/views/vard_popup.h"

namespace ui {

struct SimplePopupData {
  std::string TitleKey;
  std::string DescriptionKey;  // can be empty
  std::string ScreenId;
  VardPopupButtonData Button1Data;
  std::optional<VardPopupButtonData> Button2Data;
  Action OnOpen;           // called before the alert is shown
  Action BackButtonClick;  // by default the action of the first button
};

void OpenSimplePopup(WindowsManager& windows, SimplePopupData data);

}  // namespace ui
