#include "features/awards/screens/awards_toast_controller.h"

#include "features/awards/awards_analytics.h"
#include "ui/themes/theme_manager.h"

namespace awards {

namespace {
ui::ToastControllerSettings::Colors GetToastColours() {
  const auto getColour = [](const char* part) {
    return ui::ThemeManager::GetColorStatic(std::string("awards_toast_") + part).value_or(base::Colour{});
  };
  return {.Background = getColour("bg"),
          .BackgroundIcon = getColour("icon_bg"),
          .IconOffline = getColour("icon"),
          .Title = getColour("title"),
          .Description = getColour("description"),
          .CloseButtonBackground = getColour("btn_bg"),
          .CloseButtonCrossIcon = getColour("btn_icon")};
}
}  // namespace

void AwardsToastController::OnShowScreen() {
  _awardTypes.clear();
  _isSubscribed = false;
  _isRequested = false;
  constexpr bool isAnimated = false;
  _timedToast.Hide(isAnimated);
  if (!_toast) return;
  _failureSubscription =
      _gallery.Manager().AwardLoadFail.Subscribe([this](AwardType type, auto) { OnAwardLoadFail(type); });
}

void AwardsToastController::Subscribe() {
  if (_toast) _toast->OnSubscribe();
  _isSubscribed = true;
  if (!_isRequested) return;
  _isRequested = false;
  ShowToast();
}

void AwardsToastController::Unsubscribe() {
  _failureSubscription.Dispose();
  if (_toast) _toast->OnUnsubscribe();
  _isSubscribed = false;
}

void AwardsToastController::OnAwardLoadFail(AwardType type) {
  if (!_awardTypes.contains(type)) return;
  _failureSubscription.Dispose();
  _isRequested = !_isSubscribed;
  if (_isSubscribed) ShowToast();
}

void AwardsToastController::ShowToast() {
  const bool isOffline = _gallery.IsOffline();
  Analytics::ToastShow(isOffline ? ToastType::offline : ToastType::error);
  _timedToast.Show(*_toast, {.TitleText = _gallery.Texts().GetLocalizedRetryTitle(isOffline),
                             .DescriptionText = _gallery.Texts().GetLocalizedRetryDescription(isOffline),
                             .OnClickEvent = [this] { _gallery.PlayClick(); },
                             .OverrideColors = GetToastColours()});
}

void AwardsToastController::OnUnloadScreen() {
  if (_toast) _toast->OnUnload();
}

void AwardsToastController::OnOrientationChanged() {
  if (_toast && _toast->node().IsSelfActive()) _toast->OnOrientationChanged();
}

}  // namespace awards
