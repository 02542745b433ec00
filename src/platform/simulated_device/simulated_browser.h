// Simulates the publisher's web pages and the app store by showing a sheet with text. Ignores unknown
// addresses.
#pragma once

#include "core/device/browser.h"

namespace engine {
class Engine;
}

namespace platform {

class SimulatedBrowser final : public core::IBrowser {
 public:
  explicit SimulatedBrowser(engine::Engine& engine) : _engine(engine) {}
  void Show(std::string_view address) override;

 private:
  engine::Engine& _engine;
};

}  // namespace platform
