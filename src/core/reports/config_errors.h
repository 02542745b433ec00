// Reports an invalid value in the remote configuration to analytics.
#pragma once

#include "core/reports/error_handler.h"

namespace core {

inline void ReportConfigError(std::string_view what,
                              HandleError::ReasonType reason = HandleError::ReasonType::invalid_value) {
  ErrorHandler::Send(
      {HandleError::ModuleType::game, HandleError::SourceType::config, reason, std::string(what)});
}

}  // namespace core
