// Tests which story each round of the Story Book event shows. A book that was offered under the earlier
// schedule must stay available until its time is up.
#include <algorithm>

#include "base/programs.h"
#include "base/text.h"
#include "servers/awards/medal_lists.h"
#include "servers/events/events_service.h"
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
            .stateFolder = _folder.path / _playerId};
  }
  // Continues with a new player, who was already offered a book under the earlier schedule.
  void OfferBookOfEarlierSchedule(int round, base::DateTime day) {
    _playerId = std::to_string(round);
    const auto eventId = servers::EventIdOf(events::EventCoreType::StoryBook, round);
    MakeRequestOn(day).Save("listed", std::vector{eventId});
  }
  // Describes each available book: its round, its picture folder, its level pack and the picture of its
  // medal.
  std::string DescribeBooksOn(base::DateTime date) const {
    const servers::Call request = MakeRequestOn(date);
    const std::vector<servers::Award> medals = ListMedals(request);
    std::string books;
    for (const auto& event : ListEvents(request, servers::ListEventKinds()).Content) {
      const auto getPackageName = [&event](EventPackageType type) {
        return base::Split(GetPackage(event.Packages, type)->Url, '/').at(2);
      };
      const auto medal = std::ranges::find(medals, event.Awards.at(0).AwardId, &servers::Award::id);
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
  std::string _playerId = "new";
};

// The descriptions of the three books, in the format of DescribeBooksOn().
std::string FirstStory(int round, std::string_view levels = "levels.pack") {
  return base::Format("{0} sheep {1} book/award;", round, levels);
}
std::string SecondStory(int round) {
  return base::Format("{0} moon levels.pack book/moon;", round);
}
std::string ThirdStory(int round) {
  return base::Format("{0} august levels.pack book/august;", round);
}

TEST_F(BookRounds, AlternateBetweenThreeStories) {
  EXPECT_EQ(DescribeBooksOn({2026, 3, 10}), FirstStory(978));
  EXPECT_EQ(DescribeBooksOn({2026, 3, 21}), FirstStory(978) + SecondStory(979));
  EXPECT_EQ(DescribeBooksOn({2026, 4, 12}), ThirdStory(980));
  EXPECT_EQ(DescribeBooksOn({2026, 6, 15}), ThirdStory(983));
  EXPECT_EQ(DescribeBooksOn({2026, 7, 5}), FirstStory(984));
}

// A player who was offered a book under the earlier schedule can finish it. That book has the first story, so
// the player's next book has the second one, even if other players get a different story in that round.
TEST_F(BookRounds, KeepABookThatWasStartedUnderTheEarlierSchedule) {
  struct Case {
    int roundInEarlierSchedule;
    base::DateTime day;
    int nextRoundInNewSchedule;
  };
  for (const auto& [roundInEarlierSchedule, day, nextRoundInNewSchedule] :
       {Case{.roundInEarlierSchedule = 1465, .day = {2026, 3, 11}, .nextRoundInNewSchedule = 979},
        {.roundInEarlierSchedule = 1486, .day = {2026, 12, 30}, .nextRoundInNewSchedule = 993}}) {
    OfferBookOfEarlierSchedule(roundInEarlierSchedule, day);
    const std::string startedBook = FirstStory(roundInEarlierSchedule, "earlier_levels.pack");
    EXPECT_EQ(DescribeBooksOn(day), startedBook);
    EXPECT_EQ(DescribeBooksOn(day.AddDays(-30)), startedBook) << "after the clock was set back";
    const base::DateTime yearsBefore = day.AddDays(-2500);
    DescribeBooksOn(yearsBefore);
    EXPECT_EQ(DescribeBooksOn(day), startedBook) << "after the clock was corrected";
    const base::DateTime duringNextRound = day.AddDays(10), duringRoundAfterNext = day.AddDays(35);
    EXPECT_EQ(DescribeBooksOn(duringNextRound), startedBook + SecondStory(nextRoundInNewSchedule));
    EXPECT_EQ(DescribeBooksOn(duringRoundAfterNext), ThirdStory(nextRoundInNewSchedule + 1));
  }
}

}  // namespace
}  // namespace book
