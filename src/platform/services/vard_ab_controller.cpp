/*
 * Receives the player's test groups from the native module, stores them and announces changes.
 * OnInitialize only starts this process: the controller counts as initialized when the first
 * EABTestUpdated message has been handled, and until then GetGroup throws. Later messages are
 * merged into the stored list, so a test that a message doesn't mention keeps its group.
 */
#include "platform/services/vard_ab_controller.h"

#include <algorithm>

#include "core/settings/config_controller.h"
#include "platform/analytics/handled_exception.h"
#include "platform/native/android_invoker.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_config.h"

namespace platform {

namespace {
// A single nested object or list makes the whole message unreadable, so none of its groups are
// stored.
bool HasOnlySimpleValues(const core::Json& json) {
  return json.IsObject() && std::ranges::none_of(json.Members(), [](const auto& member) {
           return member.second.IsObject() || member.second.IsList();
         });
}
}  // namespace

std::string_view IVardAbController::GetGroup(const AbTest& test) const {
  const std::string group = GetGroup(test.name).value_or("");
  // Unused places in the array are empty and must be skipped. For the test "ab_math_new", the
  // stored group "ab_math_new_list" matches "list". The result refers to the text in the test's
  // definition, not to the local `group`, which ends with this call.
  for (const std::string_view groupName : test.groups)
    if (!groupName.empty() && group == std::string(test.name) + "_" + std::string(groupName))
      return groupName;
  return {};
}

std::vector<core::TypeKey> VardAbController::Dependencies() const {
  return core::Types<core::IConfigController, VardAppController>();
}

void VardAbController::OnInitialize() {
  _messageSubscription =
      VardDispatcher::RegisterListener([this](const std::string& message, const std::string& data) {
        if (message == "EABTestUpdated") OnAbTestsUpdated(data);
      });
  AndroidInvoker::CallStatic(AndroidModule::Ab, "AbTestInit");
}

void VardAbController::OnAbTestsUpdated(const std::string& text) {
  const auto tests = core::Json::Parse(text);
  const bool isReadable = tests && HasOnlySimpleValues(*tests);
  bool isChanged = false;
  if (isReadable) {
    // UpdateGroup must run for each test, even after a change has been found. `|=` ensures this,
    // whereas `||` would skip the remaining tests.
    for (const auto& [test, group] : tests->Members())
      isChanged |= UpdateGroup(test, group.AsText().value_or(""));
  } else {
    WrappersException("[ab]", HandledExceptionReason::parse_error, "abTestsJson", text);
  }
  const bool isFirstUpdate = !IsInitialized();
  // Even an unreadable first message completes the initialization, and GetGroup then finds no
  // groups instead of throwing. This comes before the signal below, so that its subscribers can
  // already call GetGroup.
  if (isFirstUpdate) SetInitialized();
  if (isFirstUpdate || isChanged) ActualGroupsUpdated.Invoke(ActualGroups());
}

// Returns true if the test is new or its group has changed. An unchanged group raises no signal.
bool VardAbController::UpdateGroup(const std::string& test, const std::string& group) {
  const auto existing = std::ranges::find(_groups, test, &Groups::value_type::first);
  if (existing == _groups.end())
    _groups.emplace_back(test, group);
  else if (existing->second != group)
    existing->second = group;
  else
    return false;
  GroupUpdated.Invoke(test, group);
  return true;
}

std::vector<std::string> VardAbController::ActualGroups() const {
  std::vector<std::string> names;
  // A test can be stored with an empty group, which isn't a name and is left out.
  for (const auto& [test, group] : _groups)
    if (!group.empty()) names.push_back(group);
  return names;
}

std::optional<std::string> VardAbController::GetGroup(std::string_view testName) const {
  if (!IsInitialized())
    throw VardInitializationException("Application needs to wait for event AllTestsStarted");
  const auto found = std::ranges::find(_groups, testName, &Groups::value_type::first);
  return found == _groups.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace platform
