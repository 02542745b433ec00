// Exceptions thrown by the import.
#pragma once

#include <stdexcept>
#include <string>

namespace migration {

struct MigrationException : std::runtime_error {
  using runtime_error::runtime_error;
};
struct MigrationQueueException : std::runtime_error {
  using runtime_error::runtime_error;
};
struct ChainException : std::runtime_error {
  using runtime_error::runtime_error;
};
// Keeps the failed statement in `query` as well as in the text of what(). ImportSteps recognizes
// this type and stops the import for it, even if the failed step is optional.
struct MigrationDbException : std::runtime_error {
  MigrationDbException(const std::string& message, const std::string& statement)
      : runtime_error("Message: " + message + ", query: " + statement), query(statement) {}
  std::string query;
};

}  // namespace migration
