/*
 * Checks the rules and file formats of awards without starting a game. The first tests compare
 * serialised records with fixed bytes, so that stored files and messages to the servers stay
 * readable. The following ones call the functions for claiming, completing, synchronising and
 * filtering directly on a data model, with a simulated clock that makes all times predictable.
 * Others turn cups and medals into the rows of the gallery and compare them as short texts. The
 * last ones cover the names of old medals and their conversion to award ids.
 */
#include <gmock/gmock.h>

#include "base/runtime.h"
#include "base/text_list.h"
#include "features/awards/old_data/medal_names.h"
#include "features/awards/rules/gallery_rows.h"
#include "features/awards/wire/medal_table.h"
#include "serialization/serializer.h"
#include "tests/serialization/container_help.h"

namespace awards {
namespace {

using base::DateTime;
using testing::ElementsAre;

// The parts are kept separate so that a test reads like the layout of the record: the schema, then
// a marker, then the values.
struct ExpectedBytes {
  int payloadType;
  std::string schema, marker, content;  // in hexadecimal notation
};

// Compares the payload type, the schema length and everything after the header with fixed bytes,
// then reads the record back. The remaining bytes of the header are not compared.
template <class T>
void ExpectSerialisedAs(const ExpectedBytes& expected, const T& record) {
  SCOPED_TRACE(serialization::Record<T>::Info.name);
  constexpr std::size_t PayloadTypePosition = 1, SchemaLengthPosition = 9, HeaderLength = 19;
  const base::Bytes bytes = serialization::Serialize(record).value();
  const std::size_t schemaLength = serialization::Hex(expected.schema).size();
  EXPECT_EQ(bytes[PayloadTypePosition], expected.payloadType);
  // Only one byte is compared, so the schema of a tested record must be shorter than 256 bytes.
  EXPECT_EQ(bytes[SchemaLengthPosition], schemaLength);
  EXPECT_EQ(base::Bytes(bytes.begin() + HeaderLength, bytes.end()),
            serialization::Hex(expected.schema + " " + expected.marker + " " + expected.content));
  const T deserialised = serialization::TryDeserialize<T>(bytes).value();
  // Serialising the result again shows that no stored field was lost, without needing a comparison
  // operator for each record type.
  EXPECT_EQ(serialization::Serialize(deserialised), bytes);
}

TEST(AwardRecords, KeepTheirSizeInStoredFiles) {
  EXPECT_EQ(serialization::Serialize(AwardsDataModel{.VersionStr = "2.0.9"})->size(), 97u);
  // An empty request still contains its schema: 19 bytes of header, 8 of schema, 1 marker and 4 of
  // content make 32.
  EXPECT_EQ(serialization::Serialize(AwardsCatalogRequestModel{})->size(), 32u);
}

TEST(AwardRecords, HaveAStableFormatInStoredFiles) {
  // The cup and the medal get different numbers and opposite flags, so exchanging two fields of
  // the same type would change the bytes.
  const AwardChallengeModel cup{{.AwardId = 7,
                                 .AwardTypeField = static_cast<int>(AwardType::Challenge),
                                 .AwardStateField = static_cast<int>(AwardState::Locked),
                                 .ReceivedTimestamp = 9,
                                 .IsWatched = true},
                                31,
                                8};
  const AwardEventModel medal{{.AwardId = 6,
                               .AwardTypeField = static_cast<int>(AwardType::Event),
                               .AwardStateField = static_cast<int>(AwardState::Accepted),
                               .ReceivedTimestamp = 10,
                               .IsSyncRequired = true}};
  ExpectSerialisedAs(
      {.payloadType = 10,
       .schema = "01 09 01 D0 02 CC 03 C8 04 C8 05 C8 06 C8 07 CC 08 D2 14 09 D2 15 14 08 01 CD 02 CC 03 CC "
                 "04 CF 05 C8 06 C8 07 CC 08 CC 15 06 01 CD 02 CC 03 CC 04 CF 05 C8 06 C8",
       .marker = "01",
       .content = "01 00 32 03 00 00 00 01 00 00 01 05 00 00 00 01 00 07 00 00 00 01 00 00 00 02 00 00 00 09 "
                  "00 00 00 00 00 00 00 01 00 1F 00 00 00 08 00 00 00 01 00 06 00 00 00 02 00 00 00 04 00 00 "
                  "00 0A 00 00 00 00 00 00 00 00 01"},
      AwardsDataModel{.VersionStr = "2",
                      .OptionsField = static_cast<int>(ActiveOptions::All),
                      .IsChallengesMigrated = true,
                      .IsDataMigratedToAwardsApi = true,
                      .TotalUnwatched = 5,
                      .ChallengeModels = {cup},
                      .EventModels = {medal}});
}

TEST(AwardRecords, HaveAStableFormatInRequests) {
  ExpectSerialisedAs({.payloadType = 1,
                      .schema = "01 02 01 D1 D0 02 D1 D0",
                      .marker = "01",
                      .content = "01 00 01 00 61 00 00"},
                     AwardsCatalogRequestModel{.Ab = {"a"}});
  ExpectSerialisedAs({.payloadType = 4,
                      .schema = "07 01 01 D1 0B 0B 02 01 CD 02 CF",
                      .marker = "07",
                      .content = "01 00 07 00 00 00 09 00 00 00 00 00 00 00"},
                     UserClaimedAwardsModel{.Awards = {{.Id = 7, .ObtainedAt = 9}}});
  ExpectSerialisedAs(
      {.payloadType = 6, .schema = "0C 01 01 D1 D0", .marker = "0C", .content = "01 00 01 00 61"},
      AwardsMigrationRequestModel{.LegacyAwardIds = {"a"}});
  const std::map<std::uint32_t, std::uint64_t> cupTimes{{7, 9}};
  ExpectSerialisedAs({.payloadType = 11,
                      .schema = "02 02 01 D3 CD CF 02 D3 CD CF",
                      .marker = "02",
                      .content = "01 00 07 00 00 00 09 00 00 00 00 00 00 00 00 00"},
                     AwardsSyncData{.ChallengeAwardsDict = cupTimes});
}

TEST(AwardRecords, HaveAStableFormatInTheCatalogue) {
  // The negative weight checks that the number is stored with its sign.
  const AwardsCatalogAwardMetaModel meta{
      .AwardId = 7, .SetId = 8, .Weight = -2, .Type = "dc", .Localization = {{"a", "b"}}};
  // The content is built from named pieces in the order in which the nested records are written,
  // so a difference can be traced to a field.
  const std::string servers = "01 00 01 00 63 ", awardCount = "01 00 ";
  const std::string folder = "01 00 72 ", checksums = "01 00 05 00 00 00 ", version = "01 ";
  const std::string awardId = "07 00 00 00 ", setId = "08 00 00 00 ", weight = "FE FF ",
                    type = "02 00 64 63 ";
  const std::string translations = "01 00 01 00 61 01 00 62 ", noParameters = "00 00";
  ExpectSerialisedAs(
      {.payloadType = 2,
       .schema = "03 02 01 D1 D0 02 D1 04 04 04 01 D0 02 D1 CD 03 C9 04 05 05 06 01 CD 02 CD 03 CA 04 D0 "
                 "05 D3 D0 D0 06 D3 D0 D0",
       .marker = "03",
       .content = servers + awardCount + folder + checksums + version + awardId + setId + weight + type +
                  translations + noParameters},
      AwardsCatalogResponseModel{.Cdn = {"c"},
                                 .Content = {{.Res = "r", .Crc = {5}, .Version = 1, .Meta = meta}}});
}

TEST(AwardRecords, HaveAStableFormatInResponses) {
  ExpectSerialisedAs(
      {.payloadType = 3,
       .schema = "06 02 01 D1 09 02 CE 09 03 01 CD 02 D0 03 CF",
       .marker = "06",
       .content = "01 00 07 00 00 00 02 00 64 63 09 00 00 00 00 00 00 00 03 00 00 00 00 00 00 00"},
      UserAwardsResponseModel{.Awards = {{.Id = 7, .Type = "dc", .ObtainedAt = 9}}, .Timestamp = 3});
  ExpectSerialisedAs({.payloadType = 7,
                      .schema = "0E 01 01 D1 0D 0D 02 01 CD 02 D0",
                      .marker = "0E",
                      .content = "01 00 07 00 00 00 01 00 61"},
                     AwardsMigrationResponseModel{.Awards = {{.AwardId = 7, .LegacyAwardId = "a"}}});
  // The payload type 3 is also used by UserAwardsResponseModel above. The records differ in their
  // schema and marker, so the payload type alone does not identify a record.
  ExpectSerialisedAs({.payloadType = 3,
                      .schema = "1E 01 01 D2 1F 1F 02 01 D0 02 CC",
                      .marker = "1E",
                      .content = "01 00 03 00 61 62 63 07 00 00 00"},
                     AwardsMigrationData{.AwardsList = {{.Name = "abc", .Id = 7}}});
}

// The local time of the simulated clock in AwardRules.
constexpr std::uint64_t LocalUnixTimeNow = 1'600'000'000 + 2 * 3600;

// Holds everything that the rules need: the clock, the player's data and the catalogue entries.
// Tests change `_data` through the helpers and then inspect it. `_metas` starts empty, so no award
// has a catalogue entry until a test adds one.
class AwardRules : public testing::Test {
 protected:
  // Claiming a cup that exists already changes nothing, so this also serves to look one up. The
  // reference points into `_data`, so changes made through it are stored.
  AwardChallengeModel& GetOrClaimCup(std::uint32_t id) {
    // The time 5 differs from the simulated time, so a test can tell whether completing a cup
    // replaced the time at which it was claimed.
    ClaimAwardInternal(_data, {.AwardId = id, .Type = AwardType::Challenge, .ReceivedTime = 5});
    return *FindAward(_data.ChallengeModels, id);
  }
  // Claims the cup if necessary. Returns false if it was already complete.
  bool SetCupProgress(std::uint32_t id, int completedDays, int requiredDays) {
    const bool disableWatchedFlag = false;
    return SetChallengeAwardValuesInternal(&GetOrClaimCup(id), completedDays, requiredDays,
                                           disableWatchedFlag);
  }
  // The default time is evaluated at each call and comes from the simulated clock.
  void ClaimMedal(std::uint32_t id, std::uint64_t receivedTime = UnixTimeNow()) {
    ClaimAwardInternal(_data, {.AwardId = id, .Type = AwardType::Event, .ReceivedTime = receivedTime});
  }
  // Contains the fields that cups and medals have in common. The callers use it to initialise the
  // base of either type.
  static AbstractAwardModel MakeAcceptedAward(std::uint32_t id, AwardType type, std::uint64_t receivedTime) {
    return {.AwardId = id,
            .AwardTypeField = static_cast<int>(type),
            .AwardStateField = static_cast<int>(AwardState::Accepted),
            .ReceivedTimestamp = receivedTime};
  }
  // Returns a cup that was completed at the current time and must still be uploaded.
  static AwardChallengeModel MakeCupCompletedNow(std::uint32_t id, int days) {
    AwardChallengeModel cup{MakeAcceptedAward(id, AwardType::Challenge, LocalUnixTimeNow)};
    cup.IsSyncRequired = true;
    cup.CurrentValue = days;
    cup.RequiredValue = days;
    return cup;
  }
  // Returns null for ids without a catalogue entry. The finder refers to `_metas` of this fixture,
  // so it sees entries that are added after its creation.
  MetaFinder CreateMetaFinder() const {
    return [this](std::uint32_t id) { return _metas.contains(id) ? &_metas.at(id) : nullptr; };
  }

  // The Unix time is 1,600,000,000, and local time is two hours ahead of UTC.
  base::Runtime _runtime{std::make_unique<base::SimulatedClock>(DateTime(2020, 9, 13, 12, 26, 40),
                                                                base::TimeSpan::FromHours(2))};
  AwardsDataModel _data;
  std::map<std::uint32_t, AwardsCatalogAwardMetaModel> _metas;
};

TEST_F(AwardRules, TimesAreInLocalTime) {
  EXPECT_EQ(UnixTimeNow(), LocalUnixTimeNow);
  // Fractions of a second are cut off, not rounded: 59.9 becomes 59.
  EXPECT_EQ(ToUnixTime(DateTime(1970, 1, 1).AddSeconds(59.9)), 59u);
  const DateTime hundredSecondsAgo = ToDateTimeFromUnix(LocalUnixTimeNow - 100);
  EXPECT_EQ(GetTime1s(hundredSecondsAgo), 100);
  // DateTime ends with the year 9999, which is about 253 billion seconds after 1970. Later times
  // give the start of 1970 instead of an error.
  constexpr std::uint64_t AfterTheYear9999 = 400'000'000'000;
  EXPECT_EQ(ToDateTimeFromUnix(AfterTheYear9999), DateTime(1970, 1, 1));
}

TEST_F(AwardRules, EachIdIsGrantedOncePerType) {
  const auto claimSeven = [this](AwardType type) {
    return ClaimAwardInternal(_data, {.AwardId = 7, .Type = type});
  };
  // A medal is accepted as soon as it is claimed, unlike the cup below, which starts as locked.
  EXPECT_TRUE(claimSeven(AwardType::Event)->IsAccepted());
  // A claim that grants nothing returns null, whether the award exists already or the type is
  // None.
  EXPECT_FALSE(claimSeven(AwardType::Event)) << "it was already granted";
  EXPECT_FALSE(claimSeven(AwardType::None));
  const auto* newCup = claimSeven(AwardType::Challenge);
  EXPECT_EQ(newCup->State(), AwardState::Locked) << "the player must still complete the cup";
  EXPECT_EQ(GetLocalAwardsAsDictionary(_data).at(7)->Type(), AwardType::Event)
      << "a medal takes precedence over a cup with the same id";
}

TEST_F(AwardRules, ACompletedCupIsMarkedAsNewAndDoesNotChangeAgain) {
  // With 29 of 30 days the cup is neither accepted nor waiting for an upload.
  SetCupProgress(1, 29, 30);
  EXPECT_FALSE(GetOrClaimCup(1).IsAccepted());
  EXPECT_FALSE(GetOrClaimCup(1).IsSyncRequired);
  SetCupProgress(1, 30, 30);
  // A complete cup ignores lower progress: the call returns false, and the comparison below still
  // finds 30 of 30 days.
  EXPECT_FALSE(SetCupProgress(1, 15, 30));
  // The expected time is that of the completion, not the 5 with which the cup was claimed.
  AwardChallengeModel newCup = MakeCupCompletedNow(1, 30);
  newCup.IsWatched = false;
  EXPECT_EQ(GetOrClaimCup(1), newCup);
}

TEST_F(AwardRules, ACupThatIsAddedAsCompleteIsNotMarkedAsNew) {
  // There was no earlier progress, so the cup counts as seen, whereas the previous test went from
  // 29 to 30 days. The number of new awards in the menu depends on this difference.
  SetCupProgress(2, 31, 31);
  EXPECT_TRUE(GetOrClaimCup(2).IsAccepted());
  EXPECT_TRUE(GetOrClaimCup(2).IsWatched);
}

TEST_F(AwardRules, AwardsFromTheServerAreAddedAsComplete) {
  constexpr std::uint32_t StartedCup = 1, UnknownCup = 2, Medal = 3;
  constexpr std::uint64_t ObtainedTime = 9;
  // The cup has 3 of 30 days before the server reports it, so the sync has to complete an existing
  // cup as well as add an unknown one.
  SetCupProgress(StartedCup, 3, 30);
  const std::string cupType = "dc", medalType = "liveops";
  const std::vector<UserAwardsResponseAwardModel> serverAwards{
      {.Id = StartedCup, .Type = cupType, .ObtainedAt = ObtainedTime},
      {.Id = UnknownCup, .Type = cupType, .ObtainedAt = ObtainedTime},
      {.Id = Medal, .Type = medalType, .ObtainedAt = ObtainedTime},
      {.Id = Medal, .Type = "unknown type", .ObtainedAt = ObtainedTime - 1}};
  EXPECT_TRUE(SyncRemoteAwardsToLocal(_data, serverAwards));
  for (const std::uint32_t id : {StartedCup, UnknownCup}) {
    // A cup from the server ends up with 1 of 1 days, whatever progress it had, and is still
    // marked for an upload.
    AwardChallengeModel watchedCup = MakeCupCompletedNow(id, 1);
    watchedCup.IsWatched = true;
    EXPECT_EQ(GetOrClaimCup(id), watchedCup) << "the time on the server is only stored for medals";
  }
  // The medal keeps the server's time and needs no upload. It is marked as seen like the cups, so
  // restored awards do not appear as new.
  AwardEventModel watchedMedal{MakeAcceptedAward(Medal, AwardType::Event, ObtainedTime)};
  watchedMedal.IsWatched = true;
  EXPECT_THAT(_data.EventModels, ElementsAre(watchedMedal));
  EXPECT_FALSE(SyncRemoteAwardsToLocal(_data, serverAwards)) << "nothing is new";
}

TEST_F(AwardRules, OnlyTheHeaviestAwardOfEachSetIsShown) {
  constexpr std::uint32_t NoSet = 0, FirstSet = 10, SecondSet = 11;
  _metas = {{1, {.AwardId = 1, .SetId = NoSet, .Weight = 0}},
            {2, {.AwardId = 2, .SetId = FirstSet, .Weight = 5}},
            {3, {.AwardId = 3, .SetId = SecondSet, .Weight = 5}},
            {4, {.AwardId = 4, .SetId = FirstSet, .Weight = 7}},
            {5, {.AwardId = 5, .SetId = SecondSet, .Weight = 5}}};
  constexpr std::uint32_t MissingInCatalogue = 6;
  // The last id has no entry in `_metas` and must not be shown.
  for (std::uint32_t id = 1; id <= MissingInCatalogue; ++id) ClaimMedal(id);
  std::vector<std::uint32_t> shownIds;
  for (const auto& medal : HighestWeightFilter(_data.EventModels, CreateMetaFinder()))
    shownIds.push_back(medal.AwardId);
  // The first set keeps award 4, whose weight 7 exceeds 5. The second set has a tie at 5, which
  // the earlier award 3 wins. Award 1 belongs to no set and stays. The results are ordered by
  // weight: 7, 5, 0.
  EXPECT_THAT(shownIds, ElementsAre(4, 3, 1));
}

// Lists headings as "year 2025", awards as "#1#2", and the spaces between them as "space 16".
std::string FormatRows(const std::vector<GalleryRow>& rows) {
  base::TextList texts('|');
  // The lambda is generic because rows of cups and rows of medals contain different types.
  const auto addAwards = [&texts](const auto& awards) {
    std::string ids;
    for (const auto& award : awards) ids += "#" + std::to_string(award.AwardId);
    texts.Add(ids);
  };
  // A row holds one of the four types, so exactly one of these conditions adds a text.
  for (const GalleryRow& row : rows) {
    if (const auto* year = std::get_if<YearRow>(&row)) texts.Add("year {0}", year->Year);
    if (const auto* space = std::get_if<SpaceRow>(&row)) texts.Add("space {0}", space->Height);
    if (const auto* cups = std::get_if<ChallengeRowData>(&row)) addAwards(*cups);
    if (const auto* medals = std::get_if<EventRowData>(&row)) addAwards(*medals);
  }
  return texts.Text();
}

// Adds catalogue entries for cups, because their year and month come from there and not from the
// player's data.
class CupRows : public AwardRules {
 protected:
  // Year and month are texts, as in the catalogue, so tests can also use values that are not valid
  // numbers.
  struct Cup {
    std::string year, month;
    int completedDays = 0;
  };
  // Adds cups with the ids 1, 2, 3 and so on.
  void AddCups(const std::vector<Cup>& cups) {
    std::uint32_t id = 0;
    for (const Cup& cup : cups) {
      _metas[++id].UiParams = {{DcYear, cup.year}, {DcMonth, cup.month}};
      // Every cup requires 30 days here, whatever its month, since only the completed days matter
      // for the rows.
      SetCupProgress(id, cup.completedDays, 30);
    }
  }
  AwardsByYears<AwardChallengeModel> GroupByYears() const {
    return GetCupsByYears(_data.ChallengeModels, CreateMetaFinder());
  }
};

TEST_F(CupRows, BeginWithTheNewestCup) {
  // October shows that months are sorted as numbers: as text, "10" would come before "2". The cups
  // have no completed days and are listed all the same.
  AddCups({{"2024", "12"}, {"2025", "1"}, {"2025", "2"}, {"2025", "3"}, {"2025", "10"}});
  const auto formatRows = [this](int cupsInRow, bool isInPane) {
    return FormatRows(CreateRows(GroupByYears(), cupsInRow, isInPane));
  };
  const bool isInPane = true;
  // Four cups of 2025 need two rows of three. Rows of the same year are 30 apart, while 16
  // precedes the next year. The window ends with a space of 24, and the pane with one of 8.
  EXPECT_EQ(formatRows(3, !isInPane),
            "space 16|year 2025|space 16|#5#4#3|space 30|#2|space 16|year 2024|space 16|#1|space 24");
  EXPECT_EQ(formatRows(4, isInPane),
            "space 16|year 2025|space 16|#5#4#3#2|space 16|year 2024|space 16|#1|space 8");
}

TEST_F(CupRows, ContainTheCupWithTheMostCompletedDaysOfEachMonth) {
  // February has two cups with 5 days each, so the first one stays. March has cups with 5 and 6
  // days, so the later one replaces the first.
  AddCups({{"2025", "2", 5}, {"2025", "3", 5}, {"2025", "2", 5}, {"2025", "3", 6}});
  constexpr std::uint32_t FirstCupOfFebruary = 1, BestCupOfMarch = 4;
  const std::vector<AwardChallengeModel> cups = GroupByYears().at(2025);
  ASSERT_EQ(cups.size(), 2u);
  EXPECT_EQ(cups[0].AwardId, BestCupOfMarch);
  EXPECT_EQ(cups[1].AwardId, FirstCupOfFebruary);
}

TEST_F(CupRows, LeaveOutCupsWithoutAValidMonth) {
  // The cases are a month that is not a number, a month above 12, the year 0 and an empty year.
  AddCups({{"2025", "July"}, {"2025", "13"}, {"0", "1"}, {"", "1"}});
  EXPECT_TRUE(GroupByYears().empty());
}

TEST_F(AwardRules, MedalsAreSortedByDateNewestFirst) {
  // The medals are claimed out of order, so the result cannot simply follow the order of the
  // claims.
  ClaimMedal(1, ToUnixTime(DateTime(2024, 1, 1)));
  ClaimMedal(2, ToUnixTime(DateTime(2023, 12, 31)));
  ClaimMedal(3, ToUnixTime(DateTime(2024, 5, 1)));
  ClaimMedal(4, ToUnixTime(DateTime(2024, 3, 1)));
  constexpr int MedalsInRow = 2;
  // May and March 2024 fill the first row, January follows in the second, and 2023 gets its own
  // heading. Unlike between cups, every space after a row of medals is 24.
  EXPECT_EQ(FormatRows(CreateRows(GetCollectedEventAwardsByYears(_data.EventModels), MedalsInRow)),
            "space 16|year 2024|space 16|#3#4|space 24|#1|space 24|year 2023|space 16|#2|space 24");
}

struct OldMedal {
  int season;
  std::string nameInDatabase;
  std::string numberedName;
};

TEST(OldMedals, AreNumberedByTheirSeasonOnAndroid) {
  MedalsManagerAndroid medals;
  // The same object converts all names. The number depends on the season and is not unique:
  // seasons 40 and 42 both give 1 for the KILLER names. RIO_GOLD has no number in any form and
  // keeps its name.
  for (const auto& [season, nameInDatabase, numberedName] :
       {OldMedal{40, "GOLD", "1_GOLD"}, OldMedal{40, "KILLER_GOLD", "1_KILLER_GOLD"},
        OldMedal{41, "SILVER", "2_SILVER"}, OldMedal{42, "KILLER_BRONZE", "1_KILLER_BRONZE"},
        OldMedal{43, "RIO_GOLD", "RIO_GOLD"}})
    EXPECT_EQ(medals.GetMedalName(nameInDatabase, season), numberedName);
}

TEST(OldMedals, OfUniversalEventsGetTheNumberOfTheirSeasonOnIos) {
  // One object must serve all calls, because it numbers the seasons of an event in the order in
  // which it first meets their ids.
  MedalsManagerIos medals;
  constexpr int FirstSeasonId = 9, SecondSeasonId = 7, ThirdSeasonId = 6, SeasonIdOfOtherEvent = 8;
  // The season's number is inserted before the medal's number, so medal 3 of the first season
  // becomes "mapunivers_1_3".
  EXPECT_EQ(medals.GetMedalName("mapunivers_3", FirstSeasonId), "mapunivers_1_3");
  EXPECT_EQ(medals.GetMedalName("mapunivers_v2_1", SeasonIdOfOtherEvent), "mapunivers_v2_1_1")
      << "the seasons of each event are numbered separately";
  EXPECT_EQ(medals.GetMedalName("mapunivers_2", SecondSeasonId), "mapunivers_2_2")
      << "the number follows the order of the calls, not that of the ids";
  EXPECT_EQ(medals.GetMedalName("mapunivers_12", ThirdSeasonId), "mapunivers_12")
      << "the medal's number has two digits";
  EXPECT_EQ(medals.GetMedalName("mapunivers", FirstSeasonId), "mapunivers") << "the medal has no number";
}

TEST(OldMedals, OfUniversalEventsAreRecognisedByTheirNameOnIos) {
  MedalsManagerIos medals;
  EXPECT_TRUE(medals.IsUniversalMedal("mapunivers_v2_1"));
  EXPECT_FALSE(medals.IsUniversalMedal("rio_1"));
}

TEST(OldMedals, WithTheSameNameAreConvertedToDifferentAwards) {
  const AwardsMigrationData medals{
      .AwardsList = {{.Name = "gold", .Id = 500}, {.Name = "silver", .Id = 7}, {.Name = "gold", .Id = 501}}};
  // GetAwardId() records each id that it returns here and skips it in later calls. The list must
  // therefore be kept for the whole conversion, or two medals named "gold" would both become award
  // 500.
  std::vector<int> usedIds;
  EXPECT_EQ(medals.GetAwardId("gold", usedIds), 500);
  EXPECT_EQ(medals.GetAwardId("gold", usedIds), 501);
  constexpr int NotFound = -1;
  EXPECT_EQ(medals.GetAwardId("gold", usedIds), NotFound);
}

}  // namespace
}  // namespace awards
