// The player's groups in A/B tests. The full name of a group begins with the name of its test:
// "ab_math_new_list" is a group in the test "ab_math_new".
//
//   constexpr AbTest MathNew{"ab_math_new", {"off", "list", "nolist"}};
//   if (ab.GetGroup(MathNew) == "list") …   // "" if the player isn't in the test or the group is unknown
#pragma once

#include <array>

#include "core/services/initialize.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

struct AbTest {
  std::string_view name;
  std::array<std::string_view, 4> groups;  // without the test name at the beginning
};

class IVardAbController : public core::EInitializeBase {
 public:
  // Each test and the player's group in it, in the order in which the tests first arrived.
  using Groups = std::vector<std::pair<std::string, std::string>>;

  base::Signal<const std::string&, const std::string&> GroupUpdated;  // test, group
  base::Signal<const std::vector<std::string>&> ActualGroupsUpdated;

  virtual std::vector<std::string> ActualGroups() const = 0;  // the names of the player's groups
  virtual const Groups& TestsAndGroups() const = 0;
  // Throws VardInitializationException if the groups haven't arrived yet.
  virtual std::optional<std::string> GetGroup(std::string_view testName) const = 0;
  std::string_view GetGroup(const AbTest& test) const;
};

class VardAbController final : public IVardAbController {
 public:
  std::vector<core::TypeKey> Dependencies() const override;
  std::vector<std::string> ActualGroups() const override;
  const Groups& TestsAndGroups() const override { return _groups; }
  std::optional<std::string> GetGroup(std::string_view testName) const override;
  using IVardAbController::GetGroup;

 private:
  void OnInitialize() override;
  void OnAbTestsUpdated(const std::string& text);
  bool UpdateGroup(const std::string& test, const std::string& group);

  base::Subscription _messageSubscription;
  Groups _groups;
};

}  // namespace platform
