#include "core/device/application_utils.h"

#include "base/text.h"
#include "core/device/browser.h"
#include "core/services/project_context.h"
#include "engine/device/device.h"
#include "engine/device/window.h"
#include "engine/engine.h"

namespace core {

std::uint8_t CalculateChecksum(std::span<const std::uint8_t> bytes) {
  unsigned sum = 0;
  for (const std::uint8_t byte : bytes) sum += byte;
  return static_cast<std::uint8_t>(sum);
}

std::uint8_t CalculateChecksum(std::string_view text) {
  unsigned sum = 0;
  for (char32_t point : base::ToCodePoints(text))
    for (; point > 0; point >>= 8) sum += point & 255;
  return static_cast<std::uint8_t>(sum);
}

bool ApplicationUtils::IsInternetConnection() {
  return engine::Engine::Current().GetDevice().reachability != engine::Reachability::None;
}

void ApplicationUtils::OpenURL(std::string address) {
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
