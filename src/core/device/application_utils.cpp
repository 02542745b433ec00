/*
 * Passes these calls on to the current engine's device and window and keeps no state. OpenURL also
 * involves the game's own browser service.
 */
#include "core/device/application_utils.h"

#include "core/device/browser.h"
#include "core/services/project_context.h"
#include "engine/device/device.h"
#include "engine/device/window.h"
#include "engine/engine.h"

namespace core {

bool ApplicationUtils::IsInternetConnection() {
  return engine::Engine::Current().GetDevice().reachability != engine::Reachability::None;
}

void ApplicationUtils::OpenURL(std::string address) {
  // Show() gets a view of the address, so the string may only be moved after this call.
  if (auto* browser = ProjectContext::GetInstance<IBrowser>()) browser->Show(address);
  engine::Engine::Current().GetDevice().OpenAddress(std::move(address));
}

void ApplicationUtils::GoToBackground() {
  engine::Engine::Current().GetWindow().Minimise();
}
void ApplicationUtils::Quit() {
  engine::Engine::Current().Quit();
}

}  // namespace core
