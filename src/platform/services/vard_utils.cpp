/*
 * Passes calls for device features to several native modules, and turns their events for the
 * rating dialog and permissions into signals. The style of the status bar is remembered here,
 * because it must be applied again whenever the bar is shown. The preferred languages arrive as
 * JSON and are read into Language records, from which the free functions at the end build names.
 */
#include "platform/services/vard_utils.h"

#include "base/text.h"
#include "core/json/json.h"
#include "engine/engine.h"
#include "platform/native/android_invoker.h"

// Tells the JSON reader how to fill a Language. It must be declared before
// GetDevicePreferredLanguages(), which uses it through FromJsonValue().
template <>
struct core::JsonRecord<platform::Language> {
  using Language = platform::Language;
  // The texts are the keys in the device's JSON, so they must match what the native module writes.
  static constexpr std::tuple Fields{
      JsonField{"Code", &Language::Code},
      JsonField{"Country", &Language::Country},
      JsonField{"Variant", &Language::Variant},
      JsonField{"Script", &Language::Script},
  };
};

namespace platform {

namespace {
constexpr AndroidModule Plugin = AndroidModule::EnginePlugin;
constexpr AndroidModule Utils = AndroidModule::VardUtils;
constexpr std::string_view PostNotifications = "android.permission.POST_NOTIFICATIONS";
}  // namespace

std::string Language::ToString() const {
  // Variant isn't included. An empty script also drops its underscore, but an empty country
  // doesn't: "en" alone gives "en_".
  return Code + "_" + Country + (Script.empty() ? "" : "_" + Script);
}

// The listeners are registered before the rating module starts. Unlike services that wait for an
// event, this one is ready as soon as the method ends.
void VardUtils::OnInitialize() {
  _native.OnState<RateDialogState>("ERDialogStateChanged",
                                   [this](RateDialogState state) { RateDialogStateChanged.Invoke(state); });
  _native.On("EPermissionRequestResult", [this](const core::Json& data) {
    // Answers for other permissions, or without a permission name, are ignored. A result that
    // can't be read as a boolean counts as refused.
    if (data.Get("permission").AsText() == PostNotifications)
      RequestForNotificationsResult.Invoke(data.Get("result").AsBool().value_or(false));
  });
  AndroidInvoker::CallStatic(AndroidModule::Rate, "RateInit");
  SetInitialized();
}

void VardUtils::SetStatusBar(StatusBarStyle style) {
  // `Default` stands for "no style chosen yet", so once a style is set, it can be replaced but not
  // taken back.
  if (style == StatusBarStyle::Default) return;
  _statusBarStyle = style;
  ApplyStatusBarStyle();
}

// Does nothing while no style is chosen, since ShowStatusBar() may be called before
// SetStatusBar(). The native function takes true for light and false for the other style.
void VardUtils::ApplyStatusBarStyle() const {
  if (_statusBarStyle != StatusBarStyle::Default)
    AndroidInvoker::CallStatic(Utils, "SetStatusBarStyle", _statusBarStyle == StatusBarStyle::Light);
}

void VardUtils::ShowStatusBar() {
  AndroidInvoker::CallStatic(Plugin, "ShowStatusBar");
  _isStatusBarShown = true;
  ApplyStatusBarStyle();  // the system resets the style when the bar is hidden
}

void VardUtils::HideStatusBar() {
  AndroidInvoker::CallStatic(Plugin, "HideStatusBar");
  // The chosen style is kept, so that ShowStatusBar() can restore it.
  _isStatusBarShown = false;
}

bool VardUtils::ShowRateDialog(int delayMilliseconds) {
  // The native module expects its settings as JSON text: a delay of 500 is sent as an object whose
  // "show_delay_ms" is 500.
  const core::Json settings(core::Json::Object{{"show_delay_ms", delayMilliseconds}});
  return AndroidInvoker::CallStatic<bool>(AndroidModule::Rate, "RateDialogShow", settings.ToText());
}

void VardUtils::RequestPermissionForNotifications() {
  AndroidInvoker::CallStatic(Utils, "RequestNotificationPermission");
}

void VardUtils::SetActiveScreenToModule(std::string_view screenId, bool toLowerCase) {
  const std::string id = toLowerCase ? base::ToLower(screenId) : std::string(screenId);
  AndroidInvoker::CallStatic(AndroidModule::Ads, "SetAppScreen", id);
}

std::vector<Language> VardUtils::GetDevicePreferredLanguages() const {
  const auto text = AndroidInvoker::CallStatic<std::string>(Utils, "GetPreferredLanguages");
  std::vector<Language> languages;
  // If the text isn't valid JSON, the list stays empty, which GetLocalizationCode() turns into "".
  if (const auto json = core::Json::Parse(text)) core::FromJsonValue(json->Get("Languages"), languages);
  return languages;
}

std::int64_t VardUtils::SecondsFromLastAnr() const {
  return AndroidInvoker::CallStatic<std::int64_t>(AndroidModule::Ads, "GetLastAnrTimeInterval");
}
std::int64_t VardUtils::SecondsFromLastCrash() const {
  return AndroidInvoker::CallStatic<std::int64_t>(AndroidModule::Ads, "GetLastCrashTimeInterval");
}
std::int64_t VardUtils::GetAvailableDiskMemoryBytes() const {
  return AndroidInvoker::CallStatic<std::int64_t>(AndroidModule::Stability, "GetAvailableDiskMemoryBytes");
}
std::pair<int, int> VardUtils::GetScreenSizePoints() const {
  const engine::Device& device = engine::Engine::Current().GetDevice();
  return {device.Width(), device.Height()};
}
bool VardUtils::IsStreamMute(int streamType) const {
  return AndroidInvoker::CallStatic<bool>(Plugin, "isStreamMute", streamType);
}
int VardUtils::GetStreamVolume(int streamType) const {
  return AndroidInvoker::CallStatic<int>(Plugin, "getStreamVolume", streamType);
}

std::vector<std::string> GetPreferredLanguages(const VardUtils& utils) {
  std::vector<std::string> names;
  // Unlike Language::ToString(), this always writes both underscores, even if the script is empty.
  // Code that compares names must not mix the two forms.
  for (const Language& language : utils.GetDevicePreferredLanguages())
    names.push_back(language.Code + "_" + language.Country + "_" + language.Script);
  return names;
}

std::string GetLocalizationCode(const VardUtils& utils) {
  const std::vector<std::string> names = GetPreferredLanguages(utils);
  return names.empty() ? "" : names.front();
}

}  // namespace platform
