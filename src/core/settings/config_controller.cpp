/*
 * Reads a switch stored as a number and reports its key if the result, which may also be the
 * default, is neither 0 nor 1.
 */
#include "core/settings/config_controller.h"

#include "core/reports/config_errors.h"

namespace core {

int ConfigHelper::GetIntLikeBool(std::string_view key, int byDefault) const {
  const int value = _config.GetConfigValue(key, byDefault);
  if (value != 0 && value != 1) ReportConfigError(key);
  return value;
}

}  // namespace core
