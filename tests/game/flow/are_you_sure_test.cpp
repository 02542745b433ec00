#include "game/flow/end/are_you_sure_controller.h"

#include <gtest/gtest.h>

#include "core/settings/config_controller.h"
#include "tests/core/events.h"

namespace game {
namespace {

struct Config final : core::IConfigController {
  explicit Config(core::Json remote) : values(std::move(remote)) {}
  bool IsConfigLoaded() const override { return true; }
  std::string GetParamDictionaryJson() const override { return values.ToText(); }
  const core::Json* FindValue(std::string_view key) const override { return values.Find(key); }
  void ReportUnreadable(std::string_view) const override {}
  core::Json values;
};

TEST(AreYouSure, IsAskedOnlyWhenConfigured) {
  for (const auto& [value, isEnabled, isReported] :
       {std::tuple(1, true, false), {0, false, false}, {2, false, false}, {-1, false, true}}) {
    core::TestProject project;
    EXPECT_EQ(AreYouSureController(Config(core::Json::Object{{"enabled_areusure", value}})).Enabled,
              isEnabled);
    EXPECT_EQ(!project.events.sent.empty(), isReported) << value;
  }
  EXPECT_FALSE(AreYouSureController(Config(core::Json::Object{})).Enabled);
}

}  // namespace
}  // namespace game
