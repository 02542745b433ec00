// Reports errors to analytics that the caller has already handled, usually by using a default value.
//
//   ErrorHandler::Send({HandleError::ModuleType::game, HandleError::SourceType::config,
//                       HandleError::ReasonType::invalid_value, "ss_delay"});
#pragma once

#include <string>

#include "base/enum_names.h"
#include "core/json/json_value.h"

namespace core {

// Lets modules that can't include the `platform` module send analytics events.
class IAnalyticsEvents {
 public:
  virtual ~IAnalyticsEvents() = default;
  virtual void SendEvent(std::string_view eventId, const Json::Object& parameters) = 0;
};

// Sends an analytics event. Does nothing at the very beginning of startup, when there are no analytics yet.
void SendAnalyticsEvent(std::string_view eventId, const Json::Object& parameters);

struct HandleError {
  enum class ModuleType { game, events, liveops };
  enum class SourceType {
    config,
    miniGameCallback,
    store,
    gameLogic,
    smartHints,
    dcSavedProgressMigration,
    loSavedProgressMigration,
    savedProgressMigration
  };
  enum class ReasonType {
    no_data,
    invalid_value,
    parse_error,
    no_file,
    read_exception,
    write_exception,
    database_error,
    invalid_difficulty,
    sudoku_of_the_day_awards,
    logic_error,
    no_connection
  };
};
constexpr auto NamesOf(HandleError::ModuleType) {
  using enum HandleError::ModuleType;
  return base::EnumNames<HandleError::ModuleType>({{game, "game"}, {events, "events"}, {liveops, "liveops"}});
}
constexpr auto NamesOf(HandleError::SourceType) {
  using enum HandleError::SourceType;
  return base::EnumNames<HandleError::SourceType>({{config, "config"},
                                                   {miniGameCallback, "miniGameCallback"},
                                                   {store, "store"},
                                                   {gameLogic, "gameLogic"},
                                                   {smartHints, "smartHints"},
                                                   {dcSavedProgressMigration, "dcSavedProgressMigration"},
                                                   {loSavedProgressMigration, "loSavedProgressMigration"},
                                                   {savedProgressMigration, "savedProgressMigration"}});
}
constexpr auto NamesOf(HandleError::ReasonType) {
  using enum HandleError::ReasonType;
  return base::EnumNames<HandleError::ReasonType>({{no_data, "no_data"},
                                                   {invalid_value, "invalid_value"},
                                                   {parse_error, "parse_error"},
                                                   {no_file, "no_file"},
                                                   {read_exception, "read_exception"},
                                                   {write_exception, "write_exception"},
                                                   {database_error, "database_error"},
                                                   {invalid_difficulty, "invalid_difficulty"},
                                                   {sudoku_of_the_day_awards, "sudoku_of_the_day_awards"},
                                                   {logic_error, "logic_error"},
                                                   {no_connection, "no_connection"}});
}

struct ErrorArgs {
  HandleError::ModuleType ModuleType = HandleError::ModuleType::game;
  HandleError::SourceType SourceType = HandleError::SourceType::config;
  HandleError::ReasonType ReasonType = HandleError::ReasonType::no_data;
  std::string ObjectName;  // what caused the error: a key, a file or a message
};

struct ErrorHandler {
  // Sends the error to analytics, and logs it as a warning.
  static void Send(const ErrorArgs& args);
};

}  // namespace core
