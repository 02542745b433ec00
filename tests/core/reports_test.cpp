/*
 * Checks the texts that leave the game when something goes wrong: analytics events for errors,
 * formatted fallback data and the collected log. The error test sends through the services of a
 * TestProject and reads back the recorded event. The fallback objects need no project and are
 * compared as text. For the log, a StringBuilderLog must exist before the entries are written,
 * because it collects them as they arrive.
 */
#include <gtest/gtest.h>

#include "core/reports/fallback_data.h"
#include "core/reports/log.h"
#include "core/reports/string_builder_log.h"
#include "tests/core/events.h"

namespace core {
namespace {

TEST(ErrorHandler, SendsAnErrorAsAnAnalyticsEvent) {
  const ErrorArgs error{HandleError::ModuleType::game, HandleError::SourceType::savedProgressMigration,
                        HandleError::ReasonType::no_connection, "ss_delay"};
  // This has to run before the project is created, or the event would be recorded there.
  EXPECT_NO_THROW(ErrorHandler::Send(error)) << "without an analytics service, the error is only logged";
  TestProject project;
  ErrorHandler::Send(error);
  const std::string expectedEvent =
      "game_handled_exception "
      R"({"module":"game","source":"savedProgressMigration","reason":"no_connection","object":"ss_delay"})";
  // Comparing the whole list also shows that the earlier error wasn't kept and sent later.
  EXPECT_EQ(project.events.sent, std::vector{expectedEvent});
}

TEST(FallbackData, IsFormattedLikeJsonButWithoutEscapingText) {
  StorageFallbackData storage;
  // Too large for 32 bits, so a narrower number type would show up in the text.
  storage.RequiredStorageSpace = 5'000'000'000;
  storage.AvailableSpace = 7;
  // The braces in the address must come out unchanged and not be treated as a placeholder.
  const ServerFallbackData server("u{0}", 404, "Not Found");
  const MessageFallbackData messageWithQuotes(R"(a "b")");
  const std::pair<std::string, std::string> cases[] = {
      {storage.ToString(), R"({"Code": 10001,"Available":7,"Required":5000000000})"},
      {NetworkFallbackData().ToString(), R"({"Code": 10002})"},
      {ExceptionFallbackData(std::make_exception_ptr(std::runtime_error("x"))).ToString(),
       R"({"Code": 10003,"Message":"x"})"},
      {messageWithQuotes.ToString(), R"({"Code": 10004,"Message":"a "b""})"},
      {server.ToString(), R"({"Code": 10005,"Message":"Not Found","ServerCode":404,"Url":"u{0}"})"}};
  for (const auto& [formattedData, expected] : cases) EXPECT_EQ(formattedData, expected);
}

TEST(Log, SplitsLongTextAndSeparatesErrorsFromOtherEntries) {
  StringBuilderLog log;
  // 2500 characters in parts of 1000 give 1000, 1000 and 500, so part 3 is the last.
  LogLongStr(std::string(2500, 'x'), "[t]", 1000);
  base::LogError("place", "wrong");
  EXPECT_EQ(log.GetLog(base::LogKind::Error), "place: wrong\n");
  const std::string infoText = log.GetLog(base::LogKind::Info);
  EXPECT_EQ(infoText.substr(infoText.find("[t] part3")), "[t] part3: " + std::string(500, 'x') + "\n");
  // Without a kind, errors come first, even though this one was logged last.
  EXPECT_EQ(log.GetLog(), "place: wrong\n" + infoText);
}

}  // namespace
}  // namespace core
