/*
 * Builds a controller from a configuration and checks that its question is on for the value 1 and
 * off for 0, 2, -1 and a missing value. Each case also looks at the recorded events, because -1
 * must be reported as invalid while 2 just counts as off.
 */
#include "game/flow/end/are_you_sure_controller.h"

#include <gtest/gtest.h>

#include "tests/core/events.h"
#include "tests/support/test_config.h"

namespace game {
namespace {

TEST(AreYouSure, QuestionIsEnabledOnlyIfTheConfiguredValueIs1) {
  struct Case {
    int configuredValue;
    bool isEnabled, isReportedAsInvalid;
  };
  const Case cases[] = {
      {.configuredValue = 1, .isEnabled = true, .isReportedAsInvalid = false},
      {.configuredValue = 0, .isEnabled = false, .isReportedAsInvalid = false},
      {.configuredValue = 2, .isEnabled = false, .isReportedAsInvalid = false},
      {.configuredValue = -1, .isEnabled = false, .isReportedAsInvalid = true},
  };
  for (const auto& [configuredValue, isEnabled, isReportedAsInvalid] : cases) {
    // Made anew for each case, so that an event sent for one value isn't counted for the next.
    core::TestProject project;
    const test::TestConfig config("enabled_areusure", configuredValue);
    EXPECT_EQ(AreYouSureController(config).Enabled, isEnabled) << configuredValue;
    EXPECT_EQ(!project.events.sent.empty(), isReportedAsInvalid) << configuredValue;
  }
  EXPECT_FALSE(AreYouSureController(test::TestConfig()).Enabled) << "without a configuration";
}

}  // namespace
}  // namespace game
