/*
 * Builds alert popups and opens the offline one. The enum value picks a row of texts and a screen
 * id from a constant table, and the result describes a popup with one or two buttons.
 * OpenNoInternetPopup passes such a description to the window manager, with a close action that
 * plays a sound and goes back.
 */
#include "ui/popups/popup_utils.h"

#include <array>

#include "base/terms/keys.h"
#include "base/terms/window_ids.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace ui {

namespace {
using Keys = base::LocalizationConstants;

struct AlertTexts {
  std::string_view title;
  std::string_view text;
  std::string_view screenId;
};
// indexed by ServiceAlert
constexpr std::array Alerts{
    AlertTexts{Keys::AlertNoInternetPlayableTitleKey, Keys::AlertNoInternetKey,
               base::WindowsId::NoInternetPopup},
    AlertTexts{"um_storage_full_popup_title", "um_storage_full_popup_text", "storage_full_popup"},
    AlertTexts{"um_smth_wrong_popup_title", "um_smth_wrong_popup_text", "smth_wrong_popup"}};
}  // namespace

VardPopupData PopupUtils::GetServiceAlert(ServiceAlert alert, Action onOk, Action onSupport) {
  // The rows follow the order of the enum: NoInternet is 0 and NoDiskSpace is 1. A value without a
  // row makes at() throw.
  const AlertTexts& texts = Alerts.at(static_cast<std::size_t>(alert));
  const bool isOffline = alert == ServiceAlert::NoInternet;
  VardPopupData data{.TitleKey = std::string(texts.title),
                     .TextKey = std::string(texts.text),
                     .Picture = isOffline ? "popups/offline" : "popups/something_wrong",
                     .ScreenId = std::string(texts.screenId),
                     .Button1Data = {std::string(Keys::AlertButtonKey), std::move(onOk)}};
  if (alert == ServiceAlert::SomethingWrong)
    data.Button2Data = {"um_smth_wrong_popup_button", std::move(onSupport)};
  return data;
}

void PopupUtils::OpenNoInternetPopup(WindowsManager& windows) {
  // The popup's button holds this action, so the window manager has to exist for as long as the
  // button can be tapped.
  const auto close = [&windows] {
    PlaySound(base::SoundType::Button);
    windows.Back();
  };
  windows.Open<VardPopupController>(GetServiceAlert(ServiceAlert::NoInternet, close), AsPopup);
}

}  // namespace ui
