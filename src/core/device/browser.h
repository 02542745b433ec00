// Shows web pages inside the game. ApplicationUtils::OpenURL() uses it if it is bound.
#pragma once

#include <string_view>

namespace core {

class IBrowser {
 public:
  virtual ~IBrowser() = default;
  virtual void Show(std::string_view address) = 0;  // does nothing if it doesn't have this page
};

}  // namespace core
