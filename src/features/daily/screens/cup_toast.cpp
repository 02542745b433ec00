#include "features/daily/screens/cup_toast.h"

#include "core/device/application_utils.h"
#include "core/scene/frames.h"
#include "engine/scene/fields.h"
#include "features/daily/daily_challenge_context.h"
#include "ui/texts/localization_extension.h"
#include "ui/themes/theme_manager.h"

namespace daily {

void CupToast::Describe(engine::Fields& fields) {
  fields("toast", _template);
  fields("errorKey", _errorKey);
  fields("offlineKey", _offlineKey);
}

void CupToast::OnCreate() {
  Listen(DailyChallengeContext::Get().Game.Localization.OnLanguageChange, [this] {
    if (!_toast) return;
    const auto settings = GetToastSettings();
    _toast->OnLanguageChange(settings.TitleText, settings.DescriptionText);
  });
}

void CupToast::AllowToasts(const ui::IWindowController& window, ToastScreen screen) {
  _window = &window;
  _screen = screen;
  _mayShowToast = {true, true};
}

void CupToast::ShowPendingToast(int framesToWait) {
  const auto showPendingToast = [this] {
    using enum DailyChallengeToastType;
    if (!_isToastPending) return;
    _isToastPending = false;
    const bool isOffline = !core::ApplicationUtils::IsInternetConnection();
    Request(isOffline ? offline : error);
  };
  core::DelayFrames(showPendingToast, framesToWait, this);
}

void CupToast::Hide() {
  constexpr bool isAnimated = false;
  BlockNewToasts();
  _isToastPending = false;
  _timedToast.Hide(isAnimated);
}

void CupToast::OnOrientationChanged() {
  if (_toast) _toast->OnOrientationChanged();
}

void CupToast::Request(DailyChallengeToastType type) {
  constexpr float ToastTopOffset = -10;
  bool& mayShowToast = _mayShowToast.at(static_cast<std::size_t>(type));
  if (!mayShowToast) return;
  const bool mustWaitForWindow = !_window->IsSubscribed();
  _isToastPending = mustWaitForWindow;
  if (mustWaitForWindow) return;
  mayShowToast = false;
  DailyChallengeAnalytics::DailyChallengeToastShow(_screen, type);
  if (!_toast) _toast = _template.Make<ui::ToastController>(node());
  constexpr bool isAnimated = false;
  _timedToast.Hide(isAnimated);  // hide the toast about the other kind of error
  _toast->node().SetPosition({0, ToastTopOffset});
  _timedToast.Show(*_toast, GetToastSettings());
}

// The message depends on whether the device is online now, not when the toast was requested.
ui::ToastControllerSettings CupToast::GetToastSettings() const {
  const DailyChallengeContext& context = DailyChallengeContext::Get();
  const bool isOnline = core::ApplicationUtils::IsInternetConnection();
  auto colours = ui::ToastControllerSettings::Colors::FromTheme();
  colours.BackgroundIcon =
      context.Game.Themes.GetColor("dc_toast_offline_icon_background").value_or(colours.BackgroundIcon);
  colours.IconOffline = context.Game.Themes.GetColor("dc_toast_offline_icon").value_or(colours.IconOffline);
  return {
      .TitleText = ui::GetLocalization(context.Game.Localization,
                                       isOnline ? "dc_toast_title" : "dc_toast_offline_title"),
      .DescriptionText = ui::GetLocalization(context.Game.Localization, isOnline ? _errorKey : _offlineKey),
      .OnClickEvent = [&context] { context.Sounds.Click(); },
      .OverrideColors = colours};
}

}  // namespace daily
