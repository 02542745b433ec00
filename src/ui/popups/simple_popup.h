// A question with one or two buttons that click: the alert of ui/views/vard_popup.h, whose text may be left
// out. It doesn't close by itself.
#pragma once

#include <optional>
#include <string>

#include "ui/views/vard_popup.h"

namespace ui {

struct SimplePopupData {
  std::string TitleKey;
  std::string DescriptionKey;  // may be empty
  std::string ScreenId;
  VardPopupButtonData Button1Data;
  std::optional<VardPopupButtonData> Button2Data;
  Action OnOpen;           // before it is shown
  Action BackButtonClick;  // none: what the first button does
};

void OpenSimplePopup(WindowsManager& windows, SimplePopupData data);

}  // namespace ui
