// Reports to the native advertising module which screen is open. Repeats the report when the game resumes.
#pragma once

#include <string>

#include "base/signal.h"

namespace platform {

class VardUtils;

class AdModuleScreenProvider {
 public:
  explicit AdModuleScreenProvider(VardUtils& utils);
  void SetActiveScreenToModule(std::string windowId);

 private:
  VardUtils& _utils;
  std::string _lastWindowId;
  base::Subscription _pauseChanged;
};

}  // namespace platform
