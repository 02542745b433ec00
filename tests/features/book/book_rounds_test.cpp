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
  servers::Call MakeRequestOn(base::DateTime date) const {
    return {.now = date,
            .serviceSettings = _serviceSettings,
            .files = _files,
            .stateFolder = _folder.path / _player};
  }
  // Describes each available book: its round, its picture folder, its level pack and the picture of its
  // medal.
  std::string DescribeBooksOn(base::DateTime date) const {
    const servers::Call request = MakeRequestOn(date);
    const std::vector<servers::Medal> medals = ListMedals(request);
    std::string books;
    for (const auto& event : ListEvents(request, servers::ListEventKinds()).Content) {
      const auto getPackageName = [&event](EventPackageType type) {
        return base::Split(GetPackage(event.Packages, type)->Url, '/').at(2);
      };
      const auto medal = std::ranges::find(medals, event.Awards.at(0).AwardId, &servers::Medal::id);
      const std::string medalPicture = medal == medals.end() ? "no medal" : medal->picture;
      books += base::Format("{0} {1} {2} {3};", servers::RoundOfEvent(event.Meta->EventId),
                            getPackageName(EventPackageType::Resources),
                            getPackageName(EventPackageType::Levels), medalPicture);
    }
    return books;
  }

  const core::Json _serviceSettings = *core::Json::Parse(R"({"events": {"book": {}}})");
  const servers::ServedFiles _files{base::ProgramFolder() / "served"};
  const core::TemporaryFolder _folder;
  std::string _player = "new";
};

TEST_F(BookRounds, AlternateBetweenTheStories) {
  for (const auto& [date, books] :
       {std::pair{base::DateTime(2026, 3, 10), "978 sheep levels.pack book/award;"},
        {base::DateTime(2026, 3, 21), "978 sheep levels.pack book/award;979 moon levels.pack book/moon;"},
        {base::DateTime(2026, 4, 12), "980 august levels.pack book/august;"},
        {base::DateTime(2026, 6, 15), "983 august levels.pack book/august;"},
        {base::DateTime(2026, 7, 5), "984 sheep levels.pack book/award;"}})
    EXPECT_EQ(DescribeBooksOn(date), books);
}

// A player who was offered a book under the earlier schedule can finish it. That book has the first story, so
// the player's next book has the second one, even if other players get a different story in that round.
TEST_F(BookRounds, KeepABookThatWasStartedUnderTheEarlierSchedule) {
  struct Case {
    int earlierRound;
    base::DateTime day;
    int nextRound;
  };
  for (const auto& [earlierRound, day, nextRound] :
       {Case{1465, base::DateTime(2026, 3, 11), 979}, {1486, base::DateTime(2026, 12, 30), 993}}) {
    _player = std::to_string(earlierRound);
    const auto eventId = servers::EventIdOf(events::EventCoreType::StoryBook, earlierRound);
    MakeRequestOn(day).Save("listed", std::vector{eventId});
    const std::string startedBook = base::Format("{0} sheep earlier_levels.pack book/award;", earlierRound);
    const std::string secondStory = base::Format("{0} moon levels.pack book/moon;", nextRound);
    const std::string thirdStory = base::Format("{0} august levels.pack book/august;", nextRound + 1);
    EXPECT_EQ(DescribeBooksOn(day), startedBook);
    EXPECT_EQ(DescribeBooksOn(day.AddDays(-30)), startedBook) << "after the clock was set back";
    DescribeBooksOn(day.AddDays(-2500));
    EXPECT_EQ(DescribeBooksOn(day), startedBook) << "after the clock was corrected";
    EXPECT_EQ(DescribeBooksOn(day.AddDays(10)), startedBook + secondStory);
    EXPECT_EQ(DescribeBooksOn(day.AddDays(35)), thirdStory);
  }
}

}  // namespace
}  // namespace book
