#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "features/session_analytics/session_analytics.h"

namespace session_analytics {
namespace {

using testing::ElementsAre;
using SessionScenario = test::ScenarioTest;

TEST_F(SessionScenario, EachNewSessionReportsTheDeviceAndTheSettings) {
  const auto takeSessionEvents = [this] {
    std::vector<std::string> names;
    for (const test::Event& event : TakeEvents())
      if (event.name == "device_info" || event.name == "settings_conditions") names.push_back(event.name);
    return names;
  };
  Start({.features = {{"session_analytics"}}});
  EXPECT_THAT(takeSessionEvents(),
              ElementsAre("device_info", "settings_conditions", "device_info", "settings_conditions"));
  const double shortAbsence = 2;
  Later(shortAbsence);
  Wait(1);
  EXPECT_THAT(takeSessionEvents(), ElementsAre());
  Later(test::Day);
  Wait(1);
  EXPECT_THAT(takeSessionEvents(), ElementsAre("device_info", "settings_conditions"));
  SessionAnalytics::SendSessionEachNDays();
  EXPECT_EQ(TakeEvents("SessionEachNDays").size(), 1u);
}

TEST_F(SessionScenario, OldPreferencesAreImportedOnce) {
  Start({.features = {{"session_analytics"}}});
  auto& oldPreferences = core::ProjectContext::Get<core::IDataProvider>();
  const base::Path file = Folder() / SessionAnalyticsDataSerializationController::FileName;
  const auto loadDayStart = [&] {
    return SessionAnalyticsDataSerializationController(file, oldPreferences).Get().DayStart;
  };
  oldPreferences.SetValue("SessionVardDaySent", true);
  oldPreferences.SetValue("SessionVardDayStart", "7");
  EXPECT_EQ(loadDayStart(), "7");
  oldPreferences.SetValue("SessionVardDayStart", "9");
  EXPECT_EQ(loadDayStart(), "7");

  constexpr std::size_t PayloadTypePosition = 1, HeaderAndSchemaLength = 29;
  const base::Bytes bytes = base::ReadFile(file).value();
  EXPECT_EQ(bytes[PayloadTypePosition], 32);
  EXPECT_THAT(base::Bytes(bytes.begin() + HeaderAndSchemaLength, bytes.end()),
              ElementsAre(1, 1, 0, '7', 0, 0, 1, 1));
}

}  // namespace
}  // namespace session_analytics
