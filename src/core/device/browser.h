// Shows web pages inside the game. If an IBrowser service exists, ApplicationUtils::OpenURL() passes every
// address to it, in addition to the operating system.
#pragma once

#include <string_view>

namespace core {

class IBrowser {
 public:
  virtual ~IBrowser() = default;
  virtual void Show(std::string_view address) = 0;  // ignores unknown addresses
};

}  // namespace core
