#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "features/session_analytics/session_analytics.h"

namespace session_analytics {
namespace {

using testing::ElementsAre;
using SessionScenario = test::ScenarioTest;

TEST_F(SessionScenario, EveryNewSessionTellsOfDeviceAndSettings) {
  const auto takeSnapshots = [this] {
    std::vector<std::string> names;
    for (const auto& event : TakeEvents())
      if (event.name == "device_info" || event.name == "settings_conditions") names.push_back(event.name);
    return names;
  };
  Start({.features = {{"session_analytics"}}});
  EXPECT_THAT(takeSnapshots(),
              ElementsAre("device_info", "settings_conditions", "device_info", "settings_conditions"));
  Later(2);
  Wait(1);
  EXPECT_THAT(takeSnapshots(), ElementsAre());
  Later(test::Day);
  Wait(1);
  EXPECT_THAT(takeSnapshots(), ElementsAre("device_info", "settings_conditions"));
  SessionAnalytics::SendSessionEachNDays();
  EXPECT_EQ(TakeEvents("SessionEachNDays").size(), 1u);
}

TEST_F(SessionScenario, ThePeriodIsTakenFromTheOlderPreferencesOnce) {
  Start({.features = {{"session_analytics"}}});
  auto& store = core::ProjectContext::Get<core::IDataProvider>();
  const base::Path file = Folder() / SessionAnalyticsDataSerializationController::FileName;
  store.SetValue("SessionVardDaySent", true);
  for (const char* day : {"7", "9"}) {
    store.SetValue("SessionVardDayStart", day);
    EXPECT_EQ(SessionAnalyticsDataSerializationController(file, store).Get().DayStart, "7");
  }
  const base::Bytes bytes = base::ReadFile(file).value();
  EXPECT_EQ(bytes[1], 32);
  EXPECT_THAT(base::Bytes(bytes.begin() + 29, bytes.end()), ElementsAre(1, 1, 0, '7', 0, 0, 1, 1));
}

}  // namespace
}  // namespace session_analytics
