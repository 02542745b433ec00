#include "ui/themes/styles_controller.h"

#include "core/reports/config_errors.h"

namespace ui {

namespace {
bool IsSwitchedOn(const core::IConfigController& config) {
  constexpr std::string_view ConfigKey = "font_settings_enabled";
  const int value = config.GetConfigValue(ConfigKey, 0);
  if (value < 0) core::ReportConfigError(ConfigKey);
  return value == 1;
}
}  // namespace

StylesController::StylesController(const core::IConfigController& config, base::Path file, bool isTablet,
                                   std::function<base::GameMode()> nextMode)
    : _file(std::move(file)), _nextMode(std::move(nextMode)), _isEnabled(!isTablet && IsSwitchedOn(config)) {}

}  // namespace ui
