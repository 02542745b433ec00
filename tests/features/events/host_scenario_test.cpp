// Tests how live events react to a full disk, to A/B test groups and to the seasonal event for new players.
#include "core/services/project_context.h"
#include "tests/features/events/full_disk.h"
#include "tests/features/events/sample_events.h"

namespace events::sample {
namespace {

using test::FullDisk;
using EventsOnAFullDisk = EventsScenario;

TEST_F(EventsOnAFullDisk, ShowAnErrorAndStartOnceThereIsSpace) {
  SetListedEvents("{}");
  StartGame();
  {
    const FullDisk fullDisk;
    SetListedEvents(R"({"duel": {}})");
    StartNewSession();
    EXPECT_FALSE(Sees("banner_duel"));
    const auto errors = TakeEvents("lo_download_error");
    constexpr std::size_t Packages = 4;
    ASSERT_EQ(errors.size(), Packages);
    EXPECT_EQ(errors[0].Get("reason"), core::Json("NoSpace"));
    Duel()->OpenEventScreen("banner");
    WaitForScreen("storage_full_popup");
    Wait(0.5);
    SaveScreenshot("storage-full");
    Tap("OK");
    EXPECT_THAT(Stack(), testing::ElementsAre("start"));
  }
  StartNewSession();
  Tap("banner_duel");
  EXPECT_EQ(Screen(), "sample_screen");
}

TEST_F(EventsScenario, SendNoTestGroupsWithSpecialCharacters) {
  setup.overlay = R"~({"groups": {"ab_odd": "ab_odd_(on)", "ab_plain": "ab_plain_on"}})~";
  SetListedEvents("{}");
  StartGame();
  const auto isListRequest = [](const engine::SentRequest& request) {
    return request.address.ends_with("/event_core");
  };
  const auto listRequest = std::ranges::find_if(_requests, isListRequest);
  ASSERT_NE(listRequest, _requests.end());
  EXPECT_THAT(listRequest->headers.at("X-Vard-AB"),
              testing::AllOf(testing::HasSubstr("ab_plain_on"), testing::Not(testing::HasSubstr("ab_odd"))));
}

using NewPlayers = test::ScenarioTest;

TEST_F(NewPlayers, GetNoOtherEventsDuringTheirSeasonalEvent) {
  Start({.overlay = R"({"server": {"seasons": {"startEvent": "map"},
                        "events": {"croco": null, "book": null, "race": {"wins": 0, "conditions": {"5": 1}}}}})",
         .features = {{"me", "awards", "seasons", "events", "team_race"}}});
  ToMenu();
  WaitFor("banner_season");
  Wait(2);
  EXPECT_FALSE(Sees("banner_team_race"));
  StayAwayFor(21 * test::Day);
  WaitUntil("the team race has started", [this] {
    ToMenu();
    return Sees("banner_team_race");
  });
}

}  // namespace
}  // namespace events::sample
