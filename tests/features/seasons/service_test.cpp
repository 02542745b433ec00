// Tests the simulated server of the seasonal events and its level packs.
#include <gmock/gmock.h>

#include <set>

#include "base/programs.h"
#include "base/vdr/vdr_package_parser.h"
#include "features/seasons/wire/json_forms.h"
#include "servers/awards/award_ids.h"
#include "servers/frame/rounds.h"
#include "servers/frame/servers.h"
#include "tests/core/temporary_folder.h"

namespace seasons {
namespace {

using testing::ElementsAre;

struct SeasonsService : testing::Test {
  servers::Response RequestEvents(base::DateTime now) const {
    return servers::Servers({"http://root", folder.path, served, serviceSettings})
        .Serve({engine::Method::Get, "/seasons/api/v1/event?banner_type=standard" + query, headers}, now);
  }
  // Returns the events in the order in which a player gets them.
  std::vector<LiveOpsEventConfig> GetEvents(base::DateTime now) const {
    const auto listed = core::FromJson<LiveOpsConfig>(base::AsText(RequestEvents(now).body)).value().content;
    return {listed.rbegin(), listed.rend()};
  }

  const core::TemporaryFolder folder;
  const base::Path served = base::ProgramFolder() / "served";
  const core::Json serviceSettings =
      *core::Json::Parse(R"({"seasons": {"order": ["killer_map", "postcard", "map"]}})");
  engine::Headers headers{{"x-vard-eaid", "1"},
                          {"x-vard-version", "6"},
                          {"x-vard-module-version", "3"},
                          {"x-vard-screen-resolution", "1x2"}};
  std::string query;
  const base::DateTime today{2031, 7, 1, 0, 0, 0, base::DateKind::Utc};
};

TEST_F(SeasonsService, EveryRoundHasNewIdsAndMedalsThatTheCatalogueLists) {
  EXPECT_EQ(GetEvents(today).size(), 3U);
  const base::DateTime later = today.AddDays(3 * 42);
  const servers::ServedFiles files(served);
  std::set<std::uint32_t> catalogue;
  for (const servers::Medal& medal :
       servers::ListMedals({.now = later, .serviceSettings = serviceSettings, .files = files}))
    catalogue.insert(medal.id);
  std::set<int> ids;
  std::string kinds;
  for (const LiveOpsEventConfig& event : GetEvents(later)) {
    EXPECT_TRUE(event.IsValid());
    ids.insert(event.id);
    kinds += event.is_universal ? 'k' : base::NameOf(event.seasonal_type)[0];
    for (const auto& award : event.custom_awards->awards) EXPECT_EQ(catalogue.erase(award.external_id), 1U);
  }
  EXPECT_EQ(kinds, "kpmkpmkpmkpm");
  EXPECT_EQ(ids.size(), kinds.size());

  headers.erase("x-vard-module-version");
  EXPECT_EQ(RequestEvents(today).status, 400);
}

TEST_F(SeasonsService, OmitsOldRoundsExceptTheOneThatIsPlayed) {
  const int first = GetEvents(today).front().id;
  EXPECT_EQ(GetEvents(today.AddDays(1000)).size(), 12U);
  query = "&cached=" + std::to_string(first);
  EXPECT_EQ(GetEvents(today.AddDays(1000)).front().id, first);

  // The player's clock is 200 days behind during a single start of the game.
  EXPECT_EQ(GetEvents(today.AddDays(-200)).size(), 6U);
  query.clear();
  EXPECT_EQ(GetEvents(today.AddDays(-200)).size(), 3U);
  EXPECT_EQ(GetEvents(today).front().id, first);
}

TEST_F(SeasonsService, PostcardSetsAlternateButListedEventsKeepTheirs) {
  const auto postcards = [this](base::DateTime now) {
    std::vector<std::string> packs;
    for (const LiveOpsEventConfig& event : GetEvents(now))
      if (event.seasonal_type == LiveOpsEventType::postcard)
        packs.push_back(base::Path(event.resource_pack->url).stem().string());
    return packs;
  };
  // Pretend that the previous round was created by an older version of the server, which had only one set of
  // postcards.
  const int round =
      servers::Rounds{.interval = 42 * servers::Day}.FindRound(base::ToUnixTimestamp(today)).number;
  ASSERT_TRUE(base::WriteFileSafely(folder.path / "seasons/first_round.json", std::to_string(round - 1)));
  EXPECT_THAT(postcards(today), ElementsAre("resources", "resources"));
  EXPECT_THAT(postcards(today.AddDays(42)), ElementsAre("resources", "resources", "north"));
  EXPECT_THAT(postcards(today.AddDays(2 * 42)), ElementsAre("resources", "resources", "north", "islands"));
  EXPECT_THAT(postcards(today), ElementsAre("resources", "resources"));

  std::map<int, std::string> packOf;
  for (const LiveOpsEventConfig& event : GetEvents(today.AddDays(3 * 42)))
    EXPECT_EQ(packOf.try_emplace(event.resource_pack->id, event.resource_pack->url).first->second,
              event.resource_pack->url);
}

TEST_F(SeasonsService, EachSegmentHasThreeStagesOfRisingDifficulty) {
  for (const LiveOpsEventConfig& event : GetEvents(today)) {
    base::VDRPackageParser pack;
    ASSERT_TRUE(pack.Initialize(served / event.level_pack->url));
    const bool isMap = event.seasonal_type == LiveOpsEventType::map;
    for (const int segment : {0, 1, 2, 3, 4, 5, 6, 7, 11, 17, 21, 27}) {
      SCOPED_TRACE(event.analytics_id + " " + std::to_string(segment));
      const auto text =
          pack.TryGetResourceString("LiveOpsSequence" + (segment ? "_" + std::to_string(segment) : ""));
      ASSERT_EQ(text.has_value(), segment == 0 || !event.is_universal);
      if (!text) continue;
      const auto sequence = core::FromJson<LiveOpsSequence>(*text).value();
      std::vector<int> medals;
      for (const LiveOpsSequenceReward& reward : sequence.Rewards) {
        const int previousLevel = medals.empty() ? 0 : medals.back();
        medals.push_back(reward.level);
        EXPECT_EQ(
            std::ranges::count_if(sequence.Levels, [&](const auto& level) { return level.S < reward.value; }),
            reward.level);
        const int levels = reward.level - previousLevel;
        EXPECT_TRUE(isMap || levels == 4 || levels == 9 || levels == 16) << "a card is a square";
      }
      EXPECT_EQ(medals.size(), 3U);
      EXPECT_EQ(medals.back(), std::ssize(sequence.Levels));
      // Events that began before the levels depended on the player's skill still use the levels of segment 0.
      if (segment == 0) {
        EXPECT_THAT(medals, isMap ? ElementsAre(7, 17, 30) : ElementsAre(9, 18, 34));
      }
      EXPECT_TRUE(std::ranges::is_sorted(sequence.Levels, {}, &LiveOpsSequenceLevel::D));
      for (int index = 0; index < std::ssize(sequence.Levels); ++index)
        EXPECT_EQ(sequence.Levels[static_cast<std::size_t>(index)].Id, std::to_string(index + 1));
    }
    for (int level = 1; level <= 34; ++level)
      EXPECT_EQ(pack.ResourceBytes("preview/" + std::to_string(level)).has_value(), !isMap);
  }
}

}  // namespace
}  // namespace seasons
