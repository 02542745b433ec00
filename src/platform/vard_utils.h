// What only the device can do or tell: status bar, rating dialog, permission for notifications, languages,
// disk, sound streams.
#pragma once

#include <vector>

#include "core/initialize.h"
#include "platform/status_bar_style.h"
#include "platform/vard_dispatcher.h"

namespace platform {

enum class RateDialogState { shown = 0, closed = 1, rated = 2, canceled = 3 };
constexpr auto NamesOf(RateDialogState) {
  using enum RateDialogState;
  return base::EnumNames<RateDialogState>(
      {{shown, "shown"}, {closed, "closed"}, {rated, "rated"}, {canceled, "canceled"}});
}

struct Language {
  std::string Code;
  std::string Country;
  std::string Variant;
  std::string Script;
  std::string ToString() const;  // "en_US", "zh_CN_Hans"
};

class VardUtils final : public core::EInitializeBase {
 public:
  base::Signal<RateDialogState> RateDialogStateChanged;
  base::Signal<bool> RequestForNotificationsResult;

  StatusBarStyle StatusBar() const { return _statusBarStyle; }
  void SetStatusBar(StatusBarStyle style);  // `Default` is ignored
  void ShowStatusBar();
  void HideStatusBar();
  bool IsStatusBarShowLastInvoke() const { return _isStatusBarShown; }

  bool ShowRateDialog(int delayMilliseconds);
  void RequestPermissionForNotifications();

  // Tells the advertising module where the player is.
  void SetActiveScreenToModule(std::string_view screenId, bool toLowerCase);

  // The most wanted first.
  std::vector<Language> GetDevicePreferredLanguages() const;
  // −1: never.
  std::int64_t SecondsFromLastAnr() const;
  std::int64_t SecondsFromLastCrash() const;
  std::int64_t GetAvailableDiskMemoryBytes() const;
  // By the platform's numbers of streams.
  bool IsStreamMute(int streamType) const;
  int GetStreamVolume(int streamType) const;

 private:
  void OnInitialize() override;
  void ApplyStatusBarStyle() const;

  NativeListener _native;
  StatusBarStyle _statusBarStyle = StatusBarStyle::Default;
  bool _isStatusBarShown = false;
};

// "en_US_", always three parts. For those who look texts up by it.
std::vector<std::string> GetPreferredLanguages(const VardUtils& utils);
std::string GetLocalizationCode(const VardUtils& utils);  // of the first; empty when there is none

}  // namespace platform
