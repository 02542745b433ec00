// Shows web pages inside the game. If an IBrowser is bound as a service, ApplicationUtils::OpenURL() also
// passes its addresses to it.
#pragma once

#include <string_view>

namespace core {

class IBrowser {
 public:
  virtual ~IBrowser() = default;
  virtual void Show(std::string_view address) = 0;  // ignores addresses that it doesn't know
};

}  // namespace core
