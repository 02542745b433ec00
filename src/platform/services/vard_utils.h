// Device features, such as the status bar, the rating dialog, the notification permission and the preferred
// languages.
#pragma once

#include <vector>

#include "base/geometry.h"
#include "core/services/initialize.h"
#include "platform/native/vard_dispatcher.h"
#include "platform/services/status_bar_style.h"

namespace platform {

enum class RateDialogState { shown = 0, closed = 1, rated = 2, canceled = 3 };
constexpr auto NamesOf(RateDialogState) {
  using enum RateDialogState;
  return base::EnumNames<RateDialogState>(
      {{shown, "shown"}, {closed, "closed"}, {rated, "rated"}, {canceled, "canceled"}});
}

enum class HapticType {
  Notification_Success = 1,
  Notification_Warning = 2,
  Notification_Failure = 3,
  Impact_Light = 4,
  Impact_Medium = 5,
  Impact_Heavy = 6,
  Selection = 7
};

struct Language {
  std::string Code;
  std::string Country;
  std::string Variant;
  std::string Script;
  std::string ToString() const;  // such as "en_US" or "zh_CN_Hans"
};

class VardUtils final : public core::EInitializeBase {
 public:
  StatusBarStyle StatusBar() const { return _statusBarStyle; }
  void SetStatusBar(StatusBarStyle style);  // ignores `Default`
  void ShowStatusBar();
  void HideStatusBar();

  bool ShowRateDialog(int delayMilliseconds);
  void RequestPermissionForNotifications();
  base::Signal<bool> RequestForNotificationsResult;

  // Tells the advertising module which screen is open.
  void SetActiveScreenToModule(std::string_view screenId, bool toLowerCase);

  // Returns the languages in order of preference.
  std::vector<Language> GetDevicePreferredLanguages() const;
  // The seconds since the game last stopped responding or crashed, or −1 if that never happened.
  std::int64_t SecondsFromLastAnr() const;
  std::int64_t SecondsFromLastCrash() const;
  std::int64_t GetAvailableDiskMemoryBytes() const;

  // Currently unused:
  base::Signal<RateDialogState> RateDialogStateChanged;
  bool IsStatusBarShowLastInvoke() const { return _isStatusBarShown; }
  std::int64_t GetAvailableDiskCapacityBytes() const { return GetAvailableDiskMemoryBytes(); }
  std::pair<int, int> GetScreenSizePoints() const;  // width and height in pixels
  // `streamType` is the number of an Android audio stream.
  bool IsStreamMute(int streamType) const;
  int GetStreamVolume(int streamType) const;

  // Currently unused, and without effect on Android:
  base::Signal<const std::string&> AdidUpdated;
  bool IsHapticSupported() const { return false; }
  void Haptic(HapticType) {}
  std::int64_t SecondsFromLastFreezing() const { return -1; }
  void RegisterForRemoteNotifications() {}
  void ShareImage(std::string_view /*imagePath*/, base::Vec2 /*topLeftViewportOffset*/, base::Vec2 /*size*/) {
  }
  std::string GetAdjustDeeplink() const { return {}; }
  std::string GetAdjustId() const { return {}; }

 private:
  void OnInitialize() override;
  void ApplyStatusBarStyle() const;

  NativeListener _native;
  StatusBarStyle _statusBarStyle = StatusBarStyle::Default;
  bool _isStatusBarShown = false;
};

// Currently unused:

// Returns the preferred languages with country and script, such as "zh_CN_Hans", or "en_US_" if there is no
// script.
std::vector<std::string> GetPreferredLanguages(const VardUtils& utils);
// Returns the first of the preferred languages, or "" if there is none.
std::string GetLocalizationCode(const VardUtils& utils);

}  // namespace platform
