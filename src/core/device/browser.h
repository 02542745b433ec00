// Shows web pages that only exist inside the game. ApplicationUtils::OpenURL() passes all addresses to this
// service, if it exists. The system browser is only opened for other pages.
#pragma once

#include <string_view>

namespace core {

class IBrowser {
 public:
  virtual ~IBrowser() = default;
  virtual void Show(std::string_view address) = 0;  // ignores unknown addresses
};

}  // namespace core
