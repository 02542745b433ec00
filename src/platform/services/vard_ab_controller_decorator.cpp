/*
 * Passes on the two signals of the wrapped controller and filters its list of active groups. A
 * name stays in the list only if it is valid as the value of a network header.
 */
#include "platform/services/vard_ab_controller_decorator.h"

#include "content/network/header_validator.h"

namespace platform {

static bool CanBeSentToServers(const std::string& groupName) {
  return content::HeaderValidator::ValidateHeaderValue(groupName) == content::HeaderErrorType::None;
}

// The wrapped controller is held by reference, so it must outlive this object.
VardAbControllerDecorator::VardAbControllerDecorator(IVardAbController& controller)
    : _controller(controller),
      _groupUpdated(controller.GroupUpdated.Subscribe(
          [this](const std::string& test, const std::string& group) { GroupUpdated.Invoke(test, group); })),
      _actualGroupsUpdated(controller.ActualGroupsUpdated.Subscribe(
          [this](const std::vector<std::string>& groups) { ActualGroupsUpdated.Invoke(groups); })) {}

std::vector<std::string> VardAbControllerDecorator::ActualGroups() const {
  std::vector<std::string> names = _controller.ActualGroups();
  // Works on a copy, so the wrapped controller keeps its full list.
  std::erase_if(names, [](const std::string& name) { return !CanBeSentToServers(name); });
  return names;
}

}  // namespace platform
