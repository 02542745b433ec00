// Leaves out A/B test groups that can't be sent to servers.
#pragma once

#include "platform/services/vard_ab_controller.h"

namespace platform {

// Wraps another controller. ActualGroups() leaves out groups whose names contain characters that servers
// don't support.
class VardAbControllerDecorator final : public IVardAbController {
 public:
  explicit VardAbControllerDecorator(IVardAbController& controller);

  std::vector<std::string> ActualGroups() const override;
  const Groups& TestsAndGroups() const override { return _controller.TestsAndGroups(); }
  std::optional<std::string> GetGroup(std::string_view testName) const override {
    return _controller.GetGroup(testName);
  }
  using IVardAbController::GetGroup;

 private:
  void OnInitialize() override {}  // other services wait for the other controller instead

  IVardAbController& _controller;
  base::Subscription _groupUpdated;
  base::Subscription _actualGroupsUpdated;
};

}  // namespace platform
