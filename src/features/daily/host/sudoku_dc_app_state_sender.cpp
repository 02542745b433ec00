/*
 * Carries out the daily challenge's requests through the level starter, the device and the current
 * theme. Requests that concern remote content end in LogUnexpectedCall.
 */
#include "features/daily/host/sudoku_dc_app_state_sender.h"

#include "base/text.h"
#include "features/daily/rules/logs.h"
#include "platform/services/vard_static_utils.h"

namespace daily {

namespace {

// The details fill the date slot of the message and stay empty if the caller has none.
void LogUnexpectedCall(std::string_view callName, std::string_view details = {}) {
  base::LogError(
      Logs::Tag,
      base::Format(
          "{0} error called, but it shouldnt be called: sudoku doesnt have remote content on rcs, date: {1}",
          callName, details));
}

}  // namespace

void SudokuDcAppStateSender::RequestLevelStart(base::DateTime date, float progress, PlayClickSource source,
                                               bool /*isLocal*/) {
  // The date, progress and source travel together in a DcLevelInfo; the strategy later reads them
  // back from it to report the level.
  _levels.Start(game::DcLevelInfo(date, progress, source));
}

void SudokuDcAppStateSender::RequestLevelStartError(base::DateTime, const ui::VardPopupData&,
                                                    const core::IFallbackData* failure, ui::WindowsManager*) {
  LogUnexpectedCall("request level start", failure ? failure->ToString() : "");
}

void SudokuDcAppStateSender::ShowLoadingScreen(std::function<void()>) {
  LogUnexpectedCall("show loading screen");
}

void SudokuDcAppStateSender::CloseLoadingScreen() {
  LogUnexpectedCall("hide loading screen");
}

void SudokuDcAppStateSender::OnBackEscape() {
  platform::DeviceHelper::HideApp();
}

void SudokuDcAppStateSender::SetStatusBarState(platform::StatusBarStyle style, bool isEnabled) {
  // Hiding returns first, so the style has no effect when the bar is disabled.
  if (!isEnabled) return _services.Device.HideStatusBar();
  _services.Device.ShowStatusBar();
  // The theme's style is read at the time of the call, so a later theme change needs another call.
  const bool usesThemeStyle = style == platform::StatusBarStyle::Default;
  _services.Device.SetStatusBar(usesThemeStyle ? _services.Themes.StatusBar() : style);
}

std::string SudokuDcAppStateSender::UserLevel() {
  // Returns the difficulty's name in lower case, so Easy becomes "easy".
  return base::ToLower(base::NameOf(_levels.UserLevel()));
}

}  // namespace daily
