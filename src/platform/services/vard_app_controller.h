// The player's consent to data processing, the player's ids, sessions, and whether the game is in the
// foreground. The service becomes ready when the device has reported the consent. The game doesn't start
// before that.
//
//   Subscribe(app.SessionStateChanged, [this](VardSessionState state) { … });
#pragma once

#include "base/date_time.h"
#include "core/services/initialize.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

enum class VardSessionState { started = 0, merged = 1, may_stop = 2, stopped = 3 };
constexpr auto NamesOf(VardSessionState) {
  using enum VardSessionState;
  return base::EnumNames<VardSessionState>(
      {{started, "started"}, {merged, "merged"}, {may_stop, "may_stop"}, {stopped, "stopped"}});
}

enum class VardAppState { background = 0, foreground = 1 };
constexpr auto NamesOf(VardAppState) {
  using enum VardAppState;
  return base::EnumNames<VardAppState>({{background, "background"}, {foreground, "foreground"}});
}

// The region whose consent rules apply.
enum class VardRegion { Other = 0, EU = 1, US_CA = 2 };

enum class VardTrackingStatus { not_determined = 0, authorized = 1, denied = 2, restricted = 3 };

class VardAppController : public core::EInitializeBase {
 public:
  base::Signal<VardAppState> AppStateChanged;
  base::Signal<VardSessionState> SessionStateChanged;
  base::Signal<bool> EngineFocusChanged;
  base::Signal<> ContactSupport;
  // Raised when the player's data must be deleted. Each subscriber must delete its own part, then call the
  // function that it receives.
  using DataRemoved = std::function<void()>;
  base::Signal<const DataRemoved&> RemoveUserData;

  int SessionNumber() const;
  std::string Eaid() const;  // the game's id
  std::string Euid() const;  // the player's id
  virtual base::DateTime InstallDate();

  VardRegion GetRegion() const;
  void ShowPrivacyRights();
  void ShowPrivacyPreferences();

  // Currently unused:
  base::Signal<> ConsentShown;  // raised once, when the service starts
  base::Signal<bool> ConsentAccepted;
  bool IsConsentAccepted() const;
  std::string InstallationId() const;
  std::string AdvertisingId() const;
  void SetEuid(std::string_view id);
  void SendEventWithConsentParams(std::string_view eventId);
  void ShowPrivacyPolicy();
  void ShowTerms();

  // Currently unused, and without effect on Android:
  base::Signal<const std::string&> EuidUpdated;
  VardTrackingStatus GetTrackingStatus() const { return VardTrackingStatus::not_determined; }
  void AppSettingsPressed() {}
  void AppSettingsAboutPressed() {}

 protected:
  void OnInitialize() override;

 private:
  void AskToRemoveUserData();

  NativeListener _native;
  base::Subscription _focusChanged;
};

}  // namespace platform
