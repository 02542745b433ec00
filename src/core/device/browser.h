// Whoever can show a web page inside the game. ApplicationUtils::OpenURL tells the one that is bound.
#pragma once

#include <string_view>

namespace core {

class IBrowser {
 public:
  virtual ~IBrowser() = default;
  virtual void Show(std::string_view address) = 0;  // nothing for a page that it doesn't have
};

}  // namespace core
