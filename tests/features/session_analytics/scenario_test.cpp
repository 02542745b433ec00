/*
 * Checks when a session reports its events and how its data is stored between launches. The
 * scenarios start the simulated game, let time pass and then take the events that were sent since
 * the last look. The tests of the old preferences need a started game too, because they get the
 * preferences from its project context. They then create a new controller for each import, so that
 * the second one has to find the result of the first in the file.
 */
#include "tests/support/scenario.h"

#include "core/services/project_context.h"
#include "features/session_analytics/session_analytics.h"
#include "features/session_analytics/session_analytics_storage.h"
#include "tests/serialization/stored_record.h"

namespace session_analytics {
namespace {

using testing::ElementsAre;
using SessionScenario = test::ScenarioTest;

TEST_F(SessionScenario, TheLaunchAndEachNewSessionReportTheDeviceAndTheSettings) {
  // Keeps the order and the duplicates of the two names and drops other events. Events that were
  // taken don't appear in the next call.
  const auto takeSessionEvents = [this] {
    std::vector<std::string> names;
    for (const test::Event& event : TakeEvents())
      if (event.name == "device_info" || event.name == "settings_conditions") names.push_back(event.name);
    return names;
  };
  Start({.features = {{"session_analytics"}}});
  EXPECT_THAT(takeSessionEvents(),
              ElementsAre("device_info", "settings_conditions", "device_info", "settings_conditions"))
      << "once for the launch and once for the first session";
  const double shortAbsence = 2;
  StayAwayFor(shortAbsence);
  Wait(1);
  EXPECT_THAT(takeSessionEvents(), ElementsAre());
  StayAwayFor(test::Day);
  Wait(1);
  EXPECT_THAT(takeSessionEvents(), ElementsAre("device_info", "settings_conditions"));
}

TEST_F(SessionScenario, TheEventForEveryFewDaysCanBeSent) {
  Start({.features = {{"session_analytics"}}});
  SessionAnalytics::SendSessionEachNDays();
  EXPECT_EQ(TakeEvents("SessionEachNDays").size(), 1u);
}

class OldSessionPreferences : public SessionScenario {
 protected:
  SessionAnalyticsData ImportData() const {
    return SessionAnalyticsDataSerializationController(GetFile(), GetOldPreferences()).Get();
  }
  base::Path GetFile() const { return Folder() / SessionAnalyticsDataSerializationController::FileName; }
  static core::IDataProvider& GetOldPreferences() { return core::ProjectContext::Get<core::IDataProvider>(); }
};

TEST_F(OldSessionPreferences, AreImportedOnce) {
  Start({.features = {{"session_analytics"}}});
  GetOldPreferences().SetValue("SessionVardDayStart", "7");
  EXPECT_EQ(ImportData().DayStart, "7");
  GetOldPreferences().SetValue("SessionVardDayStart", "9");
  // The old value has changed to "9", but the file from the first import takes precedence.
  EXPECT_EQ(ImportData().DayStart, "7");
}

TEST_F(OldSessionPreferences, AreStoredInStableFormat) {
  Start({.features = {{"session_analytics"}}});
  GetOldPreferences().SetValue("SessionVardDaySent", true);
  GetOldPreferences().SetValue("SessionVardDayStart", "7");
  ImportData();
  const serialization::StoredRecord stored = serialization::SplitRecord(base::ReadFile(GetFile()).value());
  constexpr std::size_t PayloadTypePosition = 1;
  EXPECT_EQ(stored.header.at(PayloadTypePosition), 32);
  constexpr int ClassId = 1, IsSent = 1, IsMigrated = 1;
  // The lower byte of a length comes first: 1, 0, '7' is the text "7", and the next 0, 0 is an
  // empty text.
  EXPECT_THAT(stored.content, ElementsAre(ClassId, 1, 0, '7', 0, 0, IsSent, IsMigrated))
      << "each text begins with its length in two bytes";
}

}  // namespace
}  // namespace session_analytics
