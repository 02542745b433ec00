// The player's groups in tests. A test is called like "ab_math_new", its groups "ab_math_new_list" and so on.
//
//   constexpr AbTest MathNew{"ab_math_new", {"off", "list", "nolist"}};
//   if (ab.GetGroup(MathNew) == "list") …              // empty: outside the test, or in an unknown group
#pragma once

#include <array>

#include "core/services/initialize.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

struct AbTest {
  std::string_view name;
  std::array<std::string_view, 4> groups;  // their own words
};

class IVardAbController : public core::EInitializeBase {
 public:
  using Groups = std::vector<std::pair<std::string, std::string>>;  // test and group, the oldest first

  base::Signal<const std::string&, const std::string&> GroupUpdated;  // test, group
  base::Signal<const std::vector<std::string>&> ActualGroupsUpdated;

  virtual std::vector<std::string> ActualGroups() const = 0;  // names of groups
  virtual const Groups& TestsAndGroups() const = 0;
  // Throws VardInitializationException before the groups have come.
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
  bool Update(const std::string& test, const std::string& group);

  base::Subscription _listening;
  Groups _groups;
};

// The same groups for those who send them to servers: names with odd characters are left out.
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
  void OnInitialize() override {}  // never says that it is ready: its users know that the other one is

  IVardAbController& _controller;
  base::Subscription _groupUpdated;
  base::Subscription _actualGroupsUpdated;
};

}  // namespace platform
