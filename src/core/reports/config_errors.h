// Tells analytics of a value of the configuration that the game can't use. The caller goes on with a default.
#pragma once

#include "core/reports/error_handler.h"

namespace core {

inline void ReportConfigError(std::string_view what,
                              HandleError::ReasonType reason = HandleError::ReasonType::invalid_value) {
  ErrorHandler::Send(
      {HandleError::ModuleType::game, HandleError::SourceType::config, reason, std::string(what)});
}

}  // namespace core
