// Shows web pages inside the game. If this service exists, ApplicationUtils::OpenURL() notifies it as well as
// opening the system browser.
#pragma once

#include <string_view>

namespace core {

class IBrowser {
 public:
  virtual ~IBrowser() = default;
  virtual void Show(std::string_view address) = 0;  // ignores unknown addresses
};

}  // namespace core
