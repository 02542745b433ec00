#include "features/score_animation/rules/score_animation_controller.h"

#include "core/reports/config_errors.h"
#include "platform/services/app_specific_ab_test_controller.h"

namespace score_animation {

namespace {
constexpr std::string_view ConfigKey = "score_animation_enabled";
}

ScoreAnimationController::ScoreAnimationController(const core::IConfigController& config, bool isTablet) {
  if (isTablet) return;
  const int value = config.GetConfigValue(ConfigKey, 0);
  if (value < 0) {
    core::ReportConfigError(ConfigKey);
    return;
  }
  _isEnabled = value == 1 || platform::AppSpecificAbTestController::IsScoreAnimationEnabled;
}

}  // namespace score_animation
