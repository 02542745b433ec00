/*
 * Connects the game to two native Android modules. Reports from mini-games arrive through the
 * message dispatcher and leave through MiniGameCallback as unparsed text. Calls about other apps
 * go to the external module, and an exception there becomes false or a fallback to the store page,
 * so callers don't have to catch it.
 */
#include "platform/services/external_utils_controller.h"

#include "core/device/application_utils.h"
#include "platform/native/android_invoker.h"

namespace platform {

namespace {
constexpr AndroidModule ExternalModule = AndroidModule::ExternalUtils;

// Returns the argument for the native module, which expects the identifier without quotation marks although
// that is invalid JSON.
std::string MakeSchemeArgument(std::string_view application) {
  // For example, the identifier abc becomes {"scheme":abc}.
  return "{\"scheme\":" + std::string(application) + "}";
}
}  // namespace

ExternalUtilsController::ExternalUtilsController() {
  _messageSubscription =
      VardDispatcher::RegisterListener([this](const std::string& message, const std::string& data) {
        if (message == "EMiniGameCallback") MiniGameCallback.Invoke(data);
      });
  // The listener is registered before this call, so that a message sent while the module starts
  // isn't missed.
  AndroidInvoker::CallStatic(AndroidModule::MiniGames, "MiniGamesInit");
}

void ExternalUtilsController::MiniGameShow(std::string_view url, std::string_view alertTitle,
                                           std::string_view alertMessage, std::string_view alertAction) {
  AndroidInvoker::CallStatic(AndroidModule::MiniGames, "MiniGameShow", url, alertTitle, alertMessage,
                             alertAction);
}

bool ExternalUtilsController::IsApplicationInstalled(std::string_view application) const {
  try {
    return AndroidInvoker::CallStatic<bool>(ExternalModule, "IsAppInstalled",
                                            MakeSchemeArgument(application));
  } catch (const std::exception&) {
    return false;
  }
}

void ExternalUtilsController::OpenApp(std::string_view application, std::string_view storeUrl) {
  // Without an identifier there is nothing to ask the native module for, so the store page is the
  // only choice.
  if (application.empty()) return OpenAppInStore(storeUrl);
  try {
    AndroidInvoker::CallStatic<bool>(ExternalModule, "OpenApp", MakeSchemeArgument(application));
  } catch (const std::exception&) {
    OpenAppInStore(storeUrl);
  }
}

void ExternalUtilsController::OpenAppInStore(std::string_view url) {
  // An empty address is ignored, so OpenApp does nothing if both of its arguments are empty.
  if (!url.empty()) core::ApplicationUtils::OpenURL(std::string(url));
}

}  // namespace platform
