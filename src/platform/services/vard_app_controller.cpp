/*
 * Turns events from the native modules into signals, and passes queries and commands on to those
 * modules. OnInitialize() registers the listeners, then starts the modules, and the first EConsent
 * event makes the service ready. A request to delete the player's data goes through
 * AskToRemoveUserData(), which reports back to the consent module after the last subscriber has
 * finished.
 */
#include "platform/services/vard_app_controller.h"

#include "base/scope.h"
#include "engine/engine.h"
#include "platform/native/android_invoker.h"

namespace platform {

namespace {
constexpr AndroidModule Consent = AndroidModule::Consent;
constexpr AndroidModule Id = AndroidModule::Id;
constexpr AndroidModule Lifecycle = AndroidModule::Lifecycle;
}  // namespace

void VardAppController::OnInitialize() {
  _focusChanged = engine::Engine::Current().FocusChanged.Subscribe(
      base::CatchExceptions([this](bool hasFocus) { EngineFocusChanged.Invoke(hasFocus); }));
  // This event can arrive again when the consent changes, so only the first one completes the
  // initialization. The service is already ready when ConsentAccepted is raised. An answer that
  // can't be read as a boolean counts as false.
  _native.On("EConsent", [this](const core::Json& data) {
    if (!IsInitialized()) SetInitialized();
    ConsentAccepted.Invoke(data.Get("consent").AsBool().value_or(false));
  });
  _native.OnState<VardAppState>("ELApplicationStateChanged",
                                [this](VardAppState state) { AppStateChanged.Invoke(state); });
  _native.OnState<VardSessionState>("ELSessionStateChanged",
                                    [this](VardSessionState state) { SessionStateChanged.Invoke(state); });
  _native.On("EContactSupport", [this](const core::Json&) { ContactSupport.Invoke(); });
  _native.On("EDeleteUserData", [this](const core::Json&) { AskToRemoveUserData(); });
  // From here on the order matters: the listeners above must be in place before the native modules
  // start, or an early event could be lost, and without EConsent the service never becomes ready.
  ConsentShown.Invoke();
  AndroidInvoker::CallStatic(Consent, "ConsentInit");
  AndroidInvoker::CallStatic(Lifecycle, "LifecycleInit");
  AndroidInvoker::CallStatic(Consent, "SubscribeOnConsentChanges");
  AndroidInvoker::CallStatic(Consent, "SubscribeOnDeleteUserData");
}

// Counts the subscribers first, then gives each the same callback. The native module is told that
// the deletion is finished when the callback has been called once per subscriber.
void VardAppController::AskToRemoveUserData() {
  const auto finish = [] { AndroidInvoker::CallStatic(Consent, "DeleteUserDataFinished"); };
  const std::size_t subscriberCount = RemoveUserData.CountHandlers();
  // Without subscribers nobody would call the callback, so the deletion is finished at once.
  if (subscriberCount == 0) return finish();
  // Copies of the callback share one counter, so subscribers may finish later and in any order.
  // With two subscribers it goes from 2 to 1, then to 0, which calls finish(). A subscriber must
  // call it exactly once: a second call would count for another subscriber, and a missing one
  // would leave the deletion unfinished.
  RemoveUserData.Invoke([finish, remainingSubscribers = std::make_shared<std::size_t>(subscriberCount)] {
    if (--*remainingSubscribers == 0) finish();
  });
}

int VardAppController::SessionNumber() const {
  return AndroidInvoker::CallStatic<int>(Lifecycle, "GetCurrentSessionId");
}
std::string VardAppController::Eaid() const {
  return AndroidInvoker::CallStatic<std::string>(Id, "GetVardAppId");
}
std::string VardAppController::Euid() const {
  return AndroidInvoker::CallStatic<std::string>(Id, "GetEuid");
}

base::DateTime VardAppController::InstallDate() {
  const auto milliseconds =
      AndroidInvoker::CallStatic<std::int64_t>(AndroidModule::VardUtils, "GetInstallDate");
  // −1 means that the device has no install date to give. The creation date of the folder "files"
  // is used instead.
  if (milliseconds == -1)
    return base::CreationDate(engine::Engine::Current().Settings().dataFolder / "files");
  const base::DateTime epoch(1970, 1, 1, 0, 0, 0, base::DateKind::Utc);
  // PerSecond / 1000 is the number of time units in a millisecond, so 1500 milliseconds become one
  // and a half times PerSecond.
  return epoch + base::TimeSpan{milliseconds * (base::TimeSpan::PerSecond / 1000)};
}

VardRegion VardAppController::GetRegion() const {
  const int region = AndroidInvoker::CallStatic<int>(Consent, "GetApplies");
  // Only 1 (EU) and 2 (US_CA) are cast. Other numbers, such as 0 or 7, become Other, so the result
  // is always a named region.
  return region == 1 || region == 2 ? static_cast<VardRegion>(region) : VardRegion::Other;
}
void VardAppController::ShowPrivacyRights() {
  AndroidInvoker::CallStatic(Consent, "ShowPrivacySettings");
}
void VardAppController::ShowPrivacyPreferences() {
  AndroidInvoker::CallStatic(Consent, "ShowPrivacyPreferences");
}

// --- currently unused

bool VardAppController::IsConsentAccepted() const {
  // Asks the native module each time, because the answer passed to ConsentAccepted isn't stored.
  return AndroidInvoker::CallStatic<bool>(Consent, "HasConsent");
}
std::string VardAppController::InstallationId() const {
  return AndroidInvoker::CallStatic<std::string>(Id, "GetInstallationId");
}
std::string VardAppController::AdvertisingId() const {
  return AndroidInvoker::CallStatic<std::string>(Id, "GetAdvertisingId");
}
void VardAppController::SetEuid(std::string_view id) {
  AndroidInvoker::CallStatic(Id, "SetEuid", id);
}
void VardAppController::SendEventWithConsentParams(std::string_view eventId) {
  AndroidInvoker::CallStatic(Consent, "SendEventWithConsentParams", eventId);
}
void VardAppController::ShowPrivacyPolicy() {
  AndroidInvoker::CallStatic(Consent, "ShowPrivacyPolicy");
}
void VardAppController::ShowTerms() {
  AndroidInvoker::CallStatic(Consent, "ShowTerms");
}

}  // namespace platform
