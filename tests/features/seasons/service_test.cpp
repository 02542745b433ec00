// Tests the simulated server of the seasonal events and its level packs.
#include <gmock/gmock.h>

#include <set>

#include "base/programs.h"
#include "base/vdr/vdr_package_parser.h"
#include "features/seasons/wire/json_forms.h"
#include "servers/awards/medal_lists.h"
#include "servers/frame/rounds.h"
#include "servers/frame/servers.h"
#include "tests/core/temporary_folder.h"

namespace seasons {
namespace {

using testing::ElementsAre;

// Adding n times this number of days to a date moves it on by exactly n rounds, wherever in its
// round that date lies. The tests rely on this and don't need to know when a round begins.
constexpr int DaysPerRound = 42;

// The fields below are the parts of a request. A test changes them first and then asks for the
// events at a time of its choice. The state folder belongs to one test, so the rounds that the
// server remembers don't leak into the next test.
struct SeasonsService : testing::Test {
  // Creates new servers for each request, as if they had been restarted. What a later request
  // still knows about an earlier one must therefore come from the state folder.
  servers::Response RequestEvents(base::DateTime now) const {
    const servers::Servers servers({.root = "http://root",
                                    .stateFolder = folder.path,
                                    .servedFolder = servedFolder,
                                    .serviceSettings = serviceSettings});
    // `query` follows a first parameter, so a text in it has to begin with "&".
    return servers.Serve({.method = engine::Method::Get,
                          .address = "/seasons/api/v1/event?banner_type=standard" + query,
                          .headers = headers},
                         now);
  }
  // Returns the events in the order in which a player gets them.
  std::vector<LiveOpsEventConfig> GetEvents(base::DateTime now) const {
    const auto listed = core::FromJson<LiveOpsConfig>(base::AsText(RequestEvents(now).body)).value().content;
    // The server lists the newest event first. Reading its list backwards puts the oldest event at
    // the front, which the tests use as the first event.
    return {listed.rbegin(), listed.rend()};
  }
  void SetPlayedEvent(int eventId) { query = "&cached=" + std::to_string(eventId); }
  // Pretends that the round before `today` was created by an older version of the server, which had only one
  // set of postcards.
  void AddPreviousRoundOfOlderServer() const {
    // Uses the same interval as the tests, so that the number before today's round is the number
    // of the round that ended last.
    constexpr servers::Rounds SeasonRounds{.interval = DaysPerRound * servers::Day};
    const int previousRound = SeasonRounds.FindRound(base::ToUnixTimestamp(today)).number - 1;
    // A failed `ASSERT_TRUE` leaves this method but not the test that called it.
    ASSERT_TRUE(
        base::WriteFileSafely(folder.path / "seasons/first_round.json", std::to_string(previousRound)));
  }

  const core::TemporaryFolder folder;
  const base::Path servedFolder = base::ProgramFolder() / "served";
  // This order is the one that the tests see within a round: the killer map at index 0, the
  // postcard at 1 and the map at 2.
  const core::Json serviceSettings =
      *core::Json::Parse(R"({"seasons": {"order": ["killer_map", "postcard", "map"]}})");
  // Not constant, because a test removes one header to get its request rejected.
  engine::Headers headers{{"x-vard-eaid", "1"},
                          {"x-vard-version", "6"},
                          {"x-vard-module-version", "3"},
                          {"x-vard-screen-resolution", "1x2"}};
  std::string query;
  // A fixed day keeps the results independent of the clock of the computer that runs the tests.
  const base::DateTime today{2031, 7, 1, 0, 0, 0, base::DateKind::Utc};
};

// --- list of events

TEST_F(SeasonsService, EachRoundAddsOneEventOfEachKind) {
  // This request comes first because it fixes the first round. Three rounds later, four rounds
  // have begun, which makes 4 * 3 = 12 events.
  EXPECT_EQ(GetEvents(today).size(), 3U);
  const std::vector<LiveOpsEventConfig> events = GetEvents(today.AddDays(3 * DaysPerRound));
  ASSERT_EQ(events.size(), 4 * 3U);
  std::set<int> ids;
  for (std::size_t index = 0; index < events.size(); ++index) {
    const LiveOpsEventConfig& event = events[index];
    EXPECT_TRUE(event.IsValid());
    // A killer map also has the type `map`. Only together with `is_universal` does the type tell
    // the three kinds apart.
    const bool isKillerMap = index % 3 == 0, isPostcard = index % 3 == 1;
    EXPECT_EQ(event.is_universal, isKillerMap);
    EXPECT_EQ(event.seasonal_type, isPostcard ? LiveOpsEventType::postcard : LiveOpsEventType::map);
    ids.insert(event.id);
  }
  // The set drops duplicates, so the sizes are equal only if no two events share an id.
  EXPECT_EQ(ids.size(), events.size());
}

TEST_F(SeasonsService, CatalogueListsMedalsOfAllEvents) {
  GetEvents(today);  // the server remembers the round of the first request
  const base::DateTime later = today.AddDays(3 * DaysPerRound);
  const servers::ServedFiles files(servedFolder);
  std::set<std::uint32_t> listedMedals;
  for (const servers::Award& medal :
       servers::ListMedals({.now = later, .serviceSettings = serviceSettings, .files = files}))
    listedMedals.insert(medal.id);
  // `erase` returns 1 for a listed medal and 0 for one that is missing or was already taken by
  // another event. One check thus covers both the catalogue and the uniqueness of the medals.
  for (const LiveOpsEventConfig& event : GetEvents(later))
    for (const auto& award : event.custom_awards->awards)
      EXPECT_EQ(listedMedals.erase(award.external_id), 1U) << "each event needs its own medals";
}

TEST_F(SeasonsService, RequestWithoutModuleVersionIsInvalid) {
  constexpr int BadRequest = 400;
  headers.erase("x-vard-module-version");
  EXPECT_EQ(RequestEvents(today).status, BadRequest);
}

TEST_F(SeasonsService, OldRoundsAreOmittedExceptPlayedOne) {
  const int firstEvent = GetEvents(today).front().id;
  // 1000 days are more than 23 rounds, so at least 24 rounds have begun since the first request.
  // Without a limit there would be at least 72 events, but just the last four rounds are listed.
  EXPECT_EQ(GetEvents(today.AddDays(1000)).size(), 4 * 3U);
  SetPlayedEvent(firstEvent);
  EXPECT_EQ(GetEvents(today.AddDays(1000)).front().id, firstEvent);
}

TEST_F(SeasonsService, WrongClockDuringOneStartDoesNotChangeLaterEvents) {
  const int firstEvent = GetEvents(today).front().id;
  SetPlayedEvent(firstEvent);
  // The clock is now at least four rounds behind the stored first round. Two rounds are listed if
  // the player reports an event, and one if not. The last check shows that these requests didn't
  // replace the stored first round.
  EXPECT_EQ(GetEvents(today.AddDays(-200)).size(), 2 * 3U);
  query.clear();
  EXPECT_EQ(GetEvents(today.AddDays(-200)).size(), 3U);
  EXPECT_EQ(GetEvents(today).front().id, firstEvent);
}

TEST_F(SeasonsService, NewRoundsGetNextPostcardSetButEarlierOnesKeepTheirs) {
  const std::string firstSet = "resources", secondSet = "north", thirdSet = "islands";
  const auto listPostcardSets = [this](base::DateTime now) {
    std::vector<std::string> sets;
    // The name of a set is the file name in the URL without folder and extension.
    for (const LiveOpsEventConfig& event : GetEvents(now))
      if (event.seasonal_type == LiveOpsEventType::postcard)
        sets.push_back(base::Path(event.resource_pack->url).stem().string());
    return sets;
  };
  // Has to run before the first request, because that request would otherwise store today's round
  // as the first one.
  AddPreviousRoundOfOlderServer();
  EXPECT_THAT(listPostcardSets(today), ElementsAre(firstSet, firstSet));
  EXPECT_THAT(listPostcardSets(today.AddDays(DaysPerRound)), ElementsAre(firstSet, firstSet, secondSet));
  EXPECT_THAT(listPostcardSets(today.AddDays(2 * DaysPerRound)),
              ElementsAre(firstSet, firstSet, secondSet, thirdSet));
  // Turning the clock back removes the later rounds again, but the two earlier ones still have the
  // first set.
  EXPECT_THAT(listPostcardSets(today), ElementsAre(firstSet, firstSet));
}

TEST_F(SeasonsService, ResourcePacksWithSameIdAreEqual) {
  std::map<int, std::string> urlsById;
  for (int round = 0; round < 4; ++round)
    for (const LiveOpsEventConfig& event : GetEvents(today.AddDays(round * DaysPerRound))) {
      // `try_emplace` keeps an existing entry, so `url` is the first one seen with this id. Later
      // requests list the earlier rounds again, which also compares the answers of different days.
      const auto& [id, url] = *urlsById.try_emplace(event.resource_pack->id, event.resource_pack->url).first;
      EXPECT_EQ(event.resource_pack->url, url) << id;
    }
}

// --- level packs

struct SeasonsLevelPacks : SeasonsService {
  static constexpr int CommonSegment = 0;

  // Returns 22 segments: 0 for all players, then 1 to 7, 11 to 17 and 21 to 27. A player of skill
  // 3 who lost the start event has segment 10 + 3 = 13.
  static std::vector<int> ListSegments() {
    constexpr int NoStartEvent = 0, StartEventLost = 10, StartEventWon = 20;
    std::vector<int> segments{CommonSegment};
    for (const int startEventResult : {NoStartEvent, StartEventLost, StartEventWon})
      for (int skill = 1; skill <= 7; ++skill) segments.push_back(startEventResult + skill);
    return segments;
  }
  base::VDRPackageParser OpenLevelPack(const LiveOpsEventConfig& event) const {
    base::VDRPackageParser pack;
    EXPECT_TRUE(pack.Initialize(servedFolder / event.level_pack->url));
    return pack;
  }
  // Segment 13 is read from "LiveOpsSequence_13", the common one from the name without a suffix. A
  // missing segment gives an empty result, which is a valid answer for some events.
  static std::optional<LiveOpsSequence> ReadLevels(const base::VDRPackageParser& pack, int segment) {
    const std::string suffix = segment == CommonSegment ? "" : "_" + std::to_string(segment);
    const std::optional<std::string> json = pack.TryGetResourceString("LiveOpsSequence" + suffix);
    if (!json) return std::nullopt;
    return core::FromJson<LiveOpsSequence>(*json).value();
  }
  // Returns the number of the last level in each stage. The stage's reward is assigned to that level.
  static std::vector<int> GetLastLevelsOfStages(const LiveOpsSequence& levels) {
    std::vector<int> lastLevels;
    for (const LiveOpsSequenceReward& reward : levels.Rewards) lastLevels.push_back(reward.level);
    return lastLevels;
  }
  static void CheckStages(const LiveOpsSequence& levels) {
    // Stops here if the number is wrong, because `back()` must not be called on an empty list.
    ASSERT_EQ(levels.Rewards.size(), 3U);
    EXPECT_EQ(levels.Rewards.back().level, std::ssize(levels.Levels));
    for (const LiveOpsSequenceReward& reward : levels.Rewards) {
      const auto isInStageOrBefore = [&](const auto& level) { return level.S < reward.value; };
      // Counts the levels up to the end of the reward's stage. If the stages end at levels 7, 17
      // and 30, the second reward has to count 7 + 10 = 17 levels.
      EXPECT_EQ(std::ranges::count_if(levels.Levels, isInStageOrBefore), reward.level);
    }
  }
  static void CheckPostcardsAreSquares(const LiveOpsSequence& levels) {
    int previousLevel = 0;
    for (const int lastLevel : GetLastLevelsOfStages(levels)) {
      // The size of a stage is the distance between two last levels. Stages that end at 9, 18 and
      // 34 have 9, 9 and 16 levels.
      EXPECT_THAT(lastLevel - previousLevel, testing::AnyOf(2 * 2, 3 * 3, 4 * 4));
      previousLevel = lastLevel;
    }
  }
};

TEST_F(SeasonsLevelPacks, EachSegmentHasThreeStagesOfRisingDifficulty) {
  constexpr auto Difficulty = &LiveOpsSequenceLevel::D;
  for (const LiveOpsEventConfig& event : GetEvents(today)) {
    const base::VDRPackageParser pack = OpenLevelPack(event);
    for (const int segment : ListSegments()) {
      SCOPED_TRACE(event.analytics_id + " " + std::to_string(segment));
      const std::optional<LiveOpsSequence> levels = ReadLevels(pack, segment);
      // Universal events have the same levels for all players, so their packs must contain the
      // common segment and none of the other 21.
      const bool hasLevels = segment == CommonSegment || !event.is_universal;
      ASSERT_EQ(levels.has_value(), hasLevels);
      if (!hasLevels) continue;
      CheckStages(*levels);
      if (event.seasonal_type == LiveOpsEventType::postcard) CheckPostcardsAreSquares(*levels);
      // Neighbouring levels may have the same difficulty; it just must not fall.
      EXPECT_TRUE(std::ranges::is_sorted(levels->Levels, {}, Difficulty));
      int levelNumber = 0;
      for (const LiveOpsSequenceLevel& level : levels->Levels)
        EXPECT_EQ(level.Id, std::to_string(++levelNumber));
    }
  }
}

// The common segment is the list of levels for all players. It is still used by events that started with an
// earlier version, in which the levels didn't depend on the player's skill. Therefore, its stages must not
// change.
TEST_F(SeasonsLevelPacks, CommonSegmentKeepsItsStages) {
  for (const LiveOpsEventConfig& event : GetEvents(today)) {
    const bool isMap = event.seasonal_type == LiveOpsEventType::map;
    const LiveOpsSequence levels = ReadLevels(OpenLevelPack(event), CommonSegment).value();
    // Both branches of the condition must have the same type. They do, because each matcher takes
    // three integers.
    EXPECT_THAT(GetLastLevelsOfStages(levels), isMap ? ElementsAre(7, 17, 30) : ElementsAre(9, 18, 34));
  }
}

TEST_F(SeasonsLevelPacks, OnlyPostcardLevelsHavePreviews) {
  for (const LiveOpsEventConfig& event : GetEvents(today)) {
    const base::VDRPackageParser pack = OpenLevelPack(event);
    const bool isPostcard = event.seasonal_type == LiveOpsEventType::postcard;
    // 34 is the last level of a postcard's common segment. The loop also passes the 30 levels of a
    // map, for which no number may have a preview.
    for (int level = 1; level <= 34; ++level)
      EXPECT_EQ(pack.ResourceBytes("preview/" + std::to_string(level)).has_value(), isPostcard) << level;
  }
}

}  // namespace
}  // namespace seasons
