// A web page with a small puzzle. Reports to analytics when the player starts and completes the puzzle.
#pragma once

#include <string>

#include "base/signal.h"

namespace menu {

class MiniGame {
 public:
  void Open();

 private:
  void OnMiniGameCallback(const std::string& text);

  base::Subscription _callbackSubscription;  // only set while the page is open
};

}  // namespace menu
