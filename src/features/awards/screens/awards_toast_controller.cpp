#include "features/awards/screens/awards_toast_controller.h"

#include "features/awards/awards_analytics.h"
#include "ui/themes/theme_manager.h"

namespace awards {

namespace {
ui::ToastControllerSettings::Colors ToastColours() {
  const auto of = [](const char* part) {
    return ui::ThemeManager::GetColorStatic(std::string("awards_toast_") + part).value_or(base::Colour{});
  };
  return {of("bg"), of("icon_bg"), of("icon"), of("title"), of("description"), of("btn_bg"), of("btn_icon")};
}
}  // namespace

void AwardsToastController::OnShowScreen() {
  _awardTypes.clear();
  _isSubscribed = _isRequested = false;
  _message.Hide(false);
  if (!_toast) return;
  _failures =
      _gallery.Manager().AwardLoadFail.Subscribe([this](AwardType type, auto) { OnAwardLoadFail(type); });
}

void AwardsToastController::Subscribe() {
  if (_toast) _toast->OnSubscribe();
  _isSubscribed = true;
  if (std::exchange(_isRequested, false)) ShowToast();
}

void AwardsToastController::Unsubscribe() {
  _failures.Dispose();
  if (_toast) _toast->OnUnsubscribe();
  _isSubscribed = false;
}

void AwardsToastController::OnAwardLoadFail(AwardType type) {
  if (!_awardTypes.contains(type)) return;
  _failures.Dispose();
  _isRequested = !_isSubscribed;
  if (_isSubscribed) ShowToast();
}

void AwardsToastController::ShowToast() {
  const bool isOffline = _gallery.IsOffline();
  Analytics::ToastShow(isOffline ? ToastType::offline : ToastType::error);
  _message.Show(*_toast,
                {_gallery.GetLocalizedRetryTitle(isOffline), _gallery.GetLocalizedRetryDescription(isOffline),
                 [this] { _gallery.PlayClick(); }, ToastColours()});
}

void AwardsToastController::OnUnloadScreen() {
  if (_toast) _toast->OnUnload();
}

void AwardsToastController::OnOrientationChanged() {
  if (_toast && _toast->node().IsSelfActive()) _toast->OnOrientationChanged();
}

}  // namespace awards
