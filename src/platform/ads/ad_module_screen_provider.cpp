#include "platform/ads/ad_module_screen_provider.h"

#include "base/scope.h"
#include "engine/engine.h"
#include "platform/services/vard_utils.h"

namespace platform {

AdModuleScreenProvider::AdModuleScreenProvider(VardUtils& utils)
    : _utils(utils),
      _pauseChanged(
          engine::Engine::Current().PauseChanged.Subscribe(base::CatchExceptions([this](bool isPaused) {
            if (!isPaused && !_lastWindowId.empty()) _utils.SetActiveScreenToModule(_lastWindowId, true);
          }))) {}

void AdModuleScreenProvider::SetActiveScreenToModule(std::string windowId) {
  _lastWindowId = std::move(windowId);
  _utils.SetActiveScreenToModule(_lastWindowId, true);
}

}  // namespace platform
