// Stands in for the maker's web pages and for the store: a link of the game opens a page to read.
#pragma once

#include "core/device/browser.h"

namespace engine {
class Engine;
}

namespace platform {

class NativeBrowser final : public core::IBrowser {
 public:
  explicit NativeBrowser(engine::Engine& engine) : _engine(engine) {}
  void Show(std::string_view address) override;

 private:
  engine::Engine& _engine;
};

}  // namespace platform
