// Tests which story each round of the Story Book event shows. A book that was offered under the earlier
// schedule must stay available until the player has finished it.
#include <algorithm>

#include "base/programs.h"
#include "base/text.h"
#include "servers/awards/award_ids.h"
#include "servers/events/event_kinds.h"
#include "tests/core/temporary_folder.h"

namespace book {
namespace {

using events::EventPackageType;

class BookRounds : public testing::Test {
 protected:
  servers::Call CallOn(base::DateTime date) const {
    return {
        .now = date, .serviceSettings = serviceSettings, .files = files, .stateFolder = folder.path / player};
  }
  // Describes each available book: its round, its picture folder, its level pack and the picture of its
  // medal.
  std::string ListedOn(base::DateTime date) const {
    const servers::Call call = CallOn(date);
    const std::vector<servers::Medal> medals = ListMedals(call);
    std::string books;
    for (const auto& event : ListEvents(call, servers::ListEventKinds()).Content) {
      const auto placeOf = [&](EventPackageType type) {
        return base::Split(GetPackage(event.Packages, type)->Url, '/').at(2);
      };
      const auto medal = std::ranges::find(medals, event.Awards.at(0).AwardId, &servers::Medal::id);
      books += base::Format("{0} {1} {2} {3};", servers::RoundOfEvent(event.Meta->EventId),
                            placeOf(EventPackageType::Resources), placeOf(EventPackageType::Levels),
                            medal == medals.end() ? "no medal" : medal->picture);
    }
    return books;
  }

  const core::Json serviceSettings = *core::Json::Parse(R"({"events": {"book": {}}})");
  const servers::ServedFiles files{base::ProgramFolder() / "served"};
  const core::TemporaryFolder folder;
  std::string player = "new";
};

TEST_F(BookRounds, AlternateBetweenTheStories) {
  for (const auto& [date, books] :
       {std::pair{base::DateTime(2026, 3, 10), "978 sheep levels.pack book/award;"},
        {base::DateTime(2026, 3, 21), "978 sheep levels.pack book/award;979 moon levels.pack book/moon;"},
        {base::DateTime(2026, 4, 12), "980 august levels.pack book/august;"},
        {base::DateTime(2026, 6, 15), "983 august levels.pack book/august;"},
        {base::DateTime(2026, 7, 5), "984 sheep levels.pack book/award;"}})
    EXPECT_EQ(ListedOn(date), books);
}

// A player who was offered a book under the earlier schedule can finish it. This player's next book then has
// the second story, even if other players get another one.
TEST_F(BookRounds, KeepABookThatWasStartedUnderTheEarlierSchedule) {
  for (const auto& [round, day, nextRound] :
       {std::tuple{1465, base::DateTime(2026, 3, 11), 979}, {1486, base::DateTime(2026, 12, 30), 993}}) {
    player = std::to_string(round);
    CallOn(day).Save("listed", std::vector{servers::EventIdOf(events::EventCoreType::StoryBook, round)});
    const std::string begun = base::Format("{0} sheep earlier_levels.pack book/award;", round);
    EXPECT_EQ(ListedOn(day), begun);
    EXPECT_EQ(ListedOn(day.AddDays(-30)), begun) << "a clock that was set back for a while loses it";
    ListedOn(day.AddDays(-2500));
    EXPECT_EQ(ListedOn(day), begun);
    EXPECT_EQ(ListedOn(day.AddDays(10)), begun + base::Format("{0} moon levels.pack book/moon;", nextRound));
    EXPECT_EQ(ListedOn(day.AddDays(35)), base::Format("{0} august levels.pack book/august;", nextRound + 1));
  }
}

}  // namespace
}  // namespace book
