/*
 * Checks the analytics events of the game down to the text of their parameters. Events are sent
 * through the builder, through lists of parameters, or through the functions for errors, screens
 * and settings, and are read back as a name followed by a JSON object. TakeEvents also empties the
 * record, so a second call in the same test sees only what was sent since the first one.
 */
#include "base/terms/game_modes.h"
#include "core/reports/error_handler.h"
#include "platform/analytics/handled_exception.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/analytics/settings_analytics.h"
#include "tests/support/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;

using AnalyticsTest = test::PlatformTest;

TEST_F(AnalyticsTest, FormatsParametersOfAllTypes) {
  // Parameters keep the order in which they were added. AddParam replaces the line break, the
  // quotes, the backslash and the form feed with one space each, which gives two spaces before the
  // b and three after it. AddParamWithValidation drops line breaks and quotes instead, and AddJson
  // inserts its text without quotes. JSON has no infinite numbers, so infinity becomes the text
  // "null".
  VardimontAnalytics::Create("values")
      .AddParam("bool", true)
      .AddParam("int", -7)
      .AddParam("long", std::int64_t{1} << 40)
      .AddParam("float", 0.1f)
      .AddParam("whole", 42.0f)
      .AddParam("large", 1e20f)
      .AddParam("infinite", std::numeric_limits<float>::infinity())
      .AddParam("enum", base::GameMode::MoreLess)
      .AddParam("text", "a\n\"b\"\\\f")
      .AddParamWithValidation("valid", "a\n\"b\"")
      .AddJson("json", R"({"a":1})")
      .Send();
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(R"(values {"bool":true,"int":-7,"long":1099511627776,"float":0.1,"whole":42,"large":1e+20,)"
                  R"("infinite":"null","enum":"MoreLess","text":"a  b   ","valid":"ab","json":{"a":1}})"));
}

TEST_F(AnalyticsTest, LeavesOutEmptyAndUnwantedParameters) {
  const bool isWanted = false;
  // Covers four reasons to leave out a parameter: an optional without a value, a false flag, a
  // condition that rejects the value (-1 isn't above 0) and an empty JSON text. The event itself
  // is still sent, with an empty object.
  VardimontAnalytics::Create("empty")
      .AddParamIfNotNull("missing", std::optional<std::string>())
      .AddOptionalParam("unwanted", isWanted, 1)
      .AddOptionalParam(
          "negative", [](int value) { return value > 0; }, -1)
      .AddJson("json", "")
      .Send();
  EXPECT_THAT(test::TakeEvents(), ElementsAre("empty {}"));
}

TEST_F(AnalyticsTest, SendsEventsFromListsOfParameters) {
  VardimontAnalytics(base::GameMode::Kakuro).Send();
  // Unlike AddParamIfNotNull, a list keeps a parameter without a value and writes it as an empty
  // text.
  VardimontAnalytics::SendEvent("list", {{"missing", core::Json()}, {"b", 2}});
  VardimontAnalytics::SendEvent("none", {});
  EXPECT_THAT(test::TakeEvents(), ElementsAre("Kakuro {}", R"(list {"missing":"","b":2})", "none {}"));
  EXPECT_THROW(VardimontAnalytics::Create("a").AddParam("", 1), std::invalid_argument);
}

TEST_F(AnalyticsTest, ReplacesInvalidUtf8) {
  // The byte FF can't occur in UTF-8, so the replacement character takes its place. The valid
  // character after it must survive.
  VardimontAnalytics::Create("garbled").AddParam("message", "\xFF\u00E4").Send();
  EXPECT_THAT(test::TakeEvents(), ElementsAre(testing::EndsWith("{\"message\":\"\uFFFD\u00E4\"}")));
}

TEST_F(AnalyticsTest, SendsTheParametersOfErrorsInAFixedOrder) {
  core::ErrorHandler::Send({core::HandleError::ModuleType::game, core::HandleError::SourceType::config,
                            core::HandleError::ReasonType::invalid_value, "ss_delay"});
  // The output order doesn't follow the order of the fields here: version comes before object and
  // message, although it is the last field of the initializer. Fields that aren't set are left
  // out.
  HandledException({.module = "game", .source = "s", .reason = "r", .version = "1.2"});
  SendCustomHandledException(
      {.module = "m", .source = "s", .reason = "r", .object = "o", .message = "text", .version = "1.2"});
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(
          R"(game_handled_exception {"module":"game","source":"config","reason":"invalid_value","object":"ss_delay"})",
          R"(game_handled_exception {"module":"game","source":"s","reason":"r","version":"1.2"})",
          R"(game_handled_exception {"module":"m","source":"s","reason":"r","version":"1.2","object":"o","message":"text"})"));
}

TEST_F(AnalyticsTest, SendsErrorMessagesWithoutTheirQuotes) {
  const std::string message = "\"x\"";
  // The object is nullopt and therefore missing from the event, not written as an empty text.
  GameHandledException("s", HandledExceptionReason::no_file, std::nullopt, message);
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(
          R"(game_handled_exception {"module":"game","source":"s","reason":"no_file","message":" x "})"))
      << "quotes are replaced with spaces";
  SendGameHandledException("s", HandledExceptionReason::no_file, std::nullopt, message);
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(
          R"(game_handled_exception {"module":"game","source":"s","reason":"no_file","message":"x"})"))
      << "the variant for other servers removes quotes";
}

TEST_F(AnalyticsTest, SendsThePlatformAsAProperty) {
  // The test sends nothing itself: the property is already set when the fixture is ready.
  EXPECT_THAT(TakeCalls("Analytics."), ElementsAre("Analytics.AnalyticsSetProperty(code_base, cpp)"));
}

// Reports every setting as on except the timer. The single false value shows that opt_timer is
// read from the right setting.
struct Switches final : base::ISettings {
  bool GetValue(base::SettingsItemType type) const override { return type != base::SettingsItemType::Timer; }
  void SetValue(base::SettingsItemType, bool) override {}
  void SetHideInSettingsPanelValue(base::SettingsItemType, bool) override {}
};

TEST_F(AnalyticsTest, SendsScreensAndActions) {
  ScreensAnalytics::SendScreen("pause", "st_game");
  ScreensAnalytics::SendScreenAction("start", ScreenAction::dc_banner, "first");
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(R"(g_screen {"screen":"pause","from":"st_game"})",
                          R"(g_screen_action {"screen":"start","action":"dc_banner","reason":"first"})"));
}

TEST_F(AnalyticsTest, SendsTheSettingsOfThePlayer) {
  SettingsAnalytics::SendSettingsConditions(Switches());
  // The brightness is sent as a percentage in a text, so 0.5 becomes "50", while the last two
  // values stay numbers.
  SettingsAnalytics::SendGameSettings({0.5f, "sepia", 1, 2});
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(
          R"(settings_conditions {"opt_sounds":true,"opt_timer":false,"opt_score":true,"opt_screenAutoLock":true,)"
          R"("opt_removeNotes":true,"opt_autoCheck":true,"opt_gameover":true,"opt_showConflicts":true,)"
          R"("opt_highlightAreas":true,"opt_highlightIdenticalNumbers":true,"opt_number_first":true,)"
          R"("opt_used_numbers":true,"opt_smartHints":true,"opt_startMessage":true,"opt_autocomplete":true})",
          R"(game_screen_settings {"brightness":"50","theme":"sepia","dark_mode_sync":1,"bold_font":2})"));
}

TEST_F(AnalyticsTest, SendsChangesOfSettingsThatHaveANameInAnalytics) {
  const std::string_view timer = SettingsAnalytics::GetToggleName(base::SettingsItemType::Timer);
  const std::string_view withoutName = SettingsAnalytics::GetToggleName(base::SettingsItemType::CellZoom);
  // One change sends two events: a general one with the action as its parameter, and one that has
  // the action as its name. The state becomes the suffix, here "_off". The setting without a name
  // sends nothing.
  SettingsAnalytics::SendToggleChanged(timer, false);
  SettingsAnalytics::SendToggleChanged(withoutName, true);
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(R"(g_settings_action {"action":"opt_timer_off"})", "opt_timer_off {}"));
}

TEST_F(AnalyticsTest, SendsWhetherADailyChallengeIsCurrentOrPast) {
  // The expected words depend on today's date, so the clock is set to a fixed day. The cast relies
  // on the fixture running the engine with a simulated clock.
  static_cast<base::SimulatedClock&>(*_engine.GetRuntime().clock).SetUtc({2026, 1, 31, 12, 0, 0});
  struct Case {
    base::DateTime date;
    const char *day, *month;
  };
  // The last date has the same day and month as today but lies a year back, so a comparison that
  // ignores the year would fail.
  for (const auto& [date, day, month] : {Case{{2026, 1, 31}, "current", "current"},
                                         {{2026, 1, 30}, "past", "current"},
                                         {{2025, 1, 31}, "past", "past"}}) {
    ScreensAnalytics::SendDailyScreen(date, true, false);
    EXPECT_THAT(test::TakeEvents(),
                ElementsAre(std::string(R"(daily_screen_play {"day":")") + day + R"(","month":")" + month +
                            R"(","restart":true,"continue":false})"));
  }
}

}  // namespace
}  // namespace platform
