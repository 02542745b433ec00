#include "game/flow/end/are_you_sure_controller.h"

#include <gtest/gtest.h>

#include "tests/core/events.h"
#include "tests/support/test_config.h"

namespace game {
namespace {

TEST(AreYouSure, IsAskedOnlyWhenConfigured) {
  for (const auto& [value, isEnabled, isReported] :
       {std::tuple(1, true, false), {0, false, false}, {2, false, false}, {-1, false, true}}) {
    core::TestProject project;
    EXPECT_EQ(AreYouSureController(test::TestConfig("enabled_areusure", value)).Enabled, isEnabled);
    EXPECT_EQ(!project.events.sent.empty(), isReported) << value;
  }
  EXPECT_FALSE(AreYouSureController(test::TestConfig()).Enabled);
}

}  // namespace
}  // namespace game
