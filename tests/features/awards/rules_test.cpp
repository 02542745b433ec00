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

struct ExpectedBytes {
  int payloadType;
  std::size_t schemaLength;
  std::string_view schemaAndFields;  // hexadecimal, with a marker byte between the schema and the fields
};

template <class T>
void ExpectSerialisedAs(const ExpectedBytes& expected, const T& record) {
  SCOPED_TRACE(serialization::Record<T>::Info.name);
  constexpr std::size_t PayloadTypePosition = 1, SchemaLengthPosition = 9, HeaderLength = 19;
  const base::Bytes bytes = serialization::Serialize(record).value();
  EXPECT_EQ(bytes[PayloadTypePosition], expected.payloadType);
  EXPECT_EQ(bytes[SchemaLengthPosition], expected.schemaLength);
  EXPECT_EQ(base::Bytes(bytes.begin() + HeaderLength, bytes.end()),
            serialization::Hex(expected.schemaAndFields));
  const T deserialised = serialization::TryDeserialize<T>(bytes).value();
  EXPECT_EQ(serialization::Serialize(deserialised), bytes);
}

TEST(AwardRecords, KeepTheirSizeInStoredFiles) {
  EXPECT_EQ(serialization::Serialize(AwardsDataModel{.VersionStr = "2.0.9"})->size(), 97u);
  EXPECT_EQ(serialization::Serialize(AwardsCatalogRequestModel{})->size(), 32u);
}

TEST(AwardRecords, HaveAStableFormatInStoredFiles) {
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
       .schemaLength = 54,
       .schemaAndFields =
           "01 09 01 D0 02 CC 03 C8 04 C8 05 C8 06 C8 07 CC 08 D2 14 09 D2 15 "
           "14 08 01 CD 02 CC 03 CC 04 CF 05 C8 06 C8 07 CC 08 CC 15 06 01 CD 02 CC 03 CC 04 CF 05 C8 06 C8 "
           "01 01 00 32 03 00 00 00 01 00 00 01 05 00 00 00 "
           "01 00 07 00 00 00 01 00 00 00 02 00 00 00 09 00 00 00 00 00 00 00 01 00 1F 00 00 00 08 00 00 00 "
           "01 00 06 00 00 00 02 00 00 00 04 00 00 00 0A 00 00 00 00 00 00 00 00 01"},
      AwardsDataModel{.VersionStr = "2",
                      .OptionsField = static_cast<int>(ActiveOptions::All),
                      .IsChallengesMigrated = true,
                      .IsDataMigratedToAwardsApi = true,
                      .TotalUnwatched = 5,
                      .ChallengeModels = {cup},
                      .EventModels = {medal}});
}

TEST(AwardRecords, HaveAStableFormatInRequests) {
  ExpectSerialisedAs({1, 8, "01 02 01 D1 D0 02 D1 D0 01 01 00 01 00 61 00 00"},
                     AwardsCatalogRequestModel{.Ab = {"a"}});
  ExpectSerialisedAs({4, 11, "07 01 01 D1 0B 0B 02 01 CD 02 CF 07 01 00 07 00 00 00 09 00 00 00 00 00 00 00"},
                     UserClaimedAwardsModel{.Awards = {{.Id = 7, .ObtainedAt = 9}}});
  ExpectSerialisedAs({6, 5, "0C 01 01 D1 D0 0C 01 00 01 00 61"},
                     AwardsMigrationRequestModel{.LegacyAwardIds = {"a"}});
  const std::map<std::uint32_t, std::uint64_t> cupTimes{{7, 9}};
  ExpectSerialisedAs(
      {11, 10, "02 02 01 D3 CD CF 02 D3 CD CF 02 01 00 07 00 00 00 09 00 00 00 00 00 00 00 00 00"},
      AwardsSyncData{.ChallengeAwardsDict = cupTimes});
}

TEST(AwardRecords, HaveAStableFormatInResponses) {
  const AwardsCatalogAwardMetaModel meta{
      .AwardId = 7, .SetId = 8, .Weight = -2, .Type = "dc", .Localization = {{"a", "b"}}};
  ExpectSerialisedAs(
      {2, 37,
       "03 02 01 D1 D0 02 D1 04 04 04 01 D0 02 D1 CD 03 C9 04 05 "
       "05 06 01 CD 02 CD 03 CA 04 D0 05 D3 D0 D0 06 D3 D0 D0 03 01 00 01 00 63 01 00 01 00 72 "
       "01 00 05 00 00 00 01 07 00 00 00 08 00 00 00 FE FF 02 00 64 63 01 00 01 00 61 01 00 62 00 00"},
      AwardsCatalogResponseModel{.Cdn = {"c"},
                                 .Content = {{.Res = "r", .Crc = {5}, .Version = 1, .Meta = meta}}});
  ExpectSerialisedAs(
      {3, 15,
       "06 02 01 D1 09 02 CE 09 03 01 CD 02 D0 03 CF 06 01 00 07 00 00 00 02 00 64 63 "
       "09 00 00 00 00 00 00 00 03 00 00 00 00 00 00 00"},
      UserAwardsResponseModel{.Awards = {{.Id = 7, .Type = "dc", .ObtainedAt = 9}}, .Timestamp = 3});
  ExpectSerialisedAs({7, 11, "0E 01 01 D1 0D 0D 02 01 CD 02 D0 0E 01 00 07 00 00 00 01 00 61"},
                     AwardsMigrationResponseModel{.Awards = {{.AwardId = 7, .LegacyAwardId = "a"}}});
  ExpectSerialisedAs({3, 11, "1E 01 01 D2 1F 1F 02 01 D0 02 CC 1E 01 00 03 00 61 62 63 07 00 00 00"},
                     AwardsMigrationData{.AwardsList = {{.Name = "abc", .Id = 7}}});
}

class AwardRules : public testing::Test {
 protected:
  AwardChallengeModel& ClaimCup(std::uint32_t id) {
    ClaimAwardInternal(_data, {.AwardId = id, .Type = AwardType::Challenge, .ReceivedTime = 5});
    return *FindAward(_data.ChallengeModels, id);
  }
  // Claims the cup if necessary. Returns false if it was already complete.
  bool SetCupProgress(std::uint32_t id, int completedDays, int requiredDays) {
    const bool disableWatchedFlag = false;
    return SetChallengeAwardValuesInternal(&ClaimCup(id), completedDays, requiredDays, disableWatchedFlag);
  }
  void ClaimMedal(std::uint32_t id, std::uint64_t receivedTime = UnixTimeNow()) {
    ClaimAwardInternal(_data, {.AwardId = id, .Type = AwardType::Event, .ReceivedTime = receivedTime});
  }
  static AbstractAwardModel MakeAcceptedAward(std::uint32_t id, AwardType type, std::uint64_t receivedTime) {
    return {.AwardId = id,
            .AwardTypeField = static_cast<int>(type),
            .AwardStateField = static_cast<int>(AwardState::Accepted),
            .ReceivedTimestamp = receivedTime};
  }
  MetaFinder CreateMetaFinder() const {
    return [this](std::uint32_t id) { return _metas.contains(id) ? &_metas.at(id) : nullptr; };
  }

  // The Unix time is 1,600,000,000, and local time is two hours ahead of UTC.
  base::Runtime _runtime{std::make_unique<base::SimulatedClock>(DateTime(2020, 9, 13, 12, 26, 40),
                                                                base::TimeSpan::FromHours(2))};
  AwardsDataModel _data;
  std::map<std::uint32_t, AwardsCatalogAwardMetaModel> _metas;
};

constexpr std::uint64_t LocalUnixTimeNow = 1'600'000'000 + 2 * 3600;

TEST_F(AwardRules, TimesAreInLocalTime) {
  EXPECT_EQ(UnixTimeNow(), LocalUnixTimeNow);
  EXPECT_EQ(ToUnixTime(DateTime(1970, 1, 1).AddSeconds(59.9)), 59u);
  const DateTime hundredSecondsAgo = ToDateTimeFromUnix(LocalUnixTimeNow - 100);
  EXPECT_EQ(GetTime1s(hundredSecondsAgo), 100);
  constexpr std::uint64_t AfterTheYear9999 = 400'000'000'000;
  EXPECT_EQ(ToDateTimeFromUnix(AfterTheYear9999), DateTime(1970, 1, 1));
}

TEST_F(AwardRules, EachIdIsGrantedOncePerType) {
  const auto claimSeven = [this](AwardType type) {
    return ClaimAwardInternal(_data, {.AwardId = 7, .Type = type});
  };
  EXPECT_TRUE(claimSeven(AwardType::Event)->IsAccepted());
  EXPECT_FALSE(claimSeven(AwardType::Event));
  EXPECT_FALSE(claimSeven(AwardType::None));
  EXPECT_EQ(claimSeven(AwardType::Challenge)->State(), AwardState::Locked);
  EXPECT_EQ(GetLocalAwardsAsDictionary(_data).at(7)->Type(), AwardType::Event);
}

TEST_F(AwardRules, ACompletedCupIsMarkedAsNewAndDoesNotChangeAgain) {
  SetCupProgress(1, 29, 30);
  EXPECT_FALSE(ClaimCup(1).IsAccepted());
  EXPECT_FALSE(ClaimCup(1).IsSyncRequired);
  SetCupProgress(1, 30, 30);
  EXPECT_FALSE(SetCupProgress(1, 15, 30));
  AwardChallengeModel newCup{MakeAcceptedAward(1, AwardType::Challenge, LocalUnixTimeNow)};
  newCup.IsSyncRequired = true;
  newCup.RequiredValue = newCup.CurrentValue = 30;
  EXPECT_EQ(ClaimCup(1), newCup);
}

TEST_F(AwardRules, ACupThatIsAddedAsCompleteIsNotMarkedAsNew) {
  SetCupProgress(2, 31, 31);
  EXPECT_TRUE(ClaimCup(2).IsAccepted());
  EXPECT_TRUE(ClaimCup(2).IsWatched);
}

TEST_F(AwardRules, AwardsFromTheServerAreAddedAsComplete) {
  constexpr std::uint32_t StartedCup = 1, UnknownCup = 2, Medal = 3;
  constexpr std::uint64_t ObtainedTime = 9;
  SetCupProgress(StartedCup, 3, 30);
  const std::vector<UserAwardsResponseAwardModel> serverAwards{{StartedCup, "dc", ObtainedTime},
                                                               {UnknownCup, "dc", ObtainedTime},
                                                               {Medal, "liveops", ObtainedTime},
                                                               {Medal, "unknown type", ObtainedTime - 1}};
  EXPECT_TRUE(SyncRemoteAwardsToLocal(_data, serverAwards));
  for (const std::uint32_t id : {StartedCup, UnknownCup}) {
    AwardChallengeModel completeCup{MakeAcceptedAward(id, AwardType::Challenge, LocalUnixTimeNow)};
    completeCup.IsWatched = completeCup.IsSyncRequired = true;
    completeCup.RequiredValue = completeCup.CurrentValue = 1;
    EXPECT_EQ(ClaimCup(id), completeCup);
  }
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
  for (std::uint32_t id = 1; id <= MissingInCatalogue; ++id) ClaimMedal(id);
  std::vector<std::uint32_t> shownIds;
  for (const auto& medal : HighestWeightFilter(_data.EventModels, CreateMetaFinder()))
    shownIds.push_back(medal.AwardId);
  EXPECT_THAT(shownIds, ElementsAre(4, 3, 1));
}

// Lists headings as "year 2025", awards as "#1#2", and the heights of the spaces between them.
std::string FormatRows(const std::vector<GalleryRow>& rows) {
  base::TextList texts(' ');
  const auto addAwards = [&texts](const auto& awards) {
    std::string ids;
    for (const auto& award : awards) ids += "#" + std::to_string(award.AwardId);
    texts.Add(ids);
  };
  for (const GalleryRow& row : rows) {
    if (const auto* year = std::get_if<YearRow>(&row)) texts.Add("year {0}", year->Year);
    if (const auto* space = std::get_if<SpaceRow>(&row)) texts.Add("{0}", space->Height);
    if (const auto* cups = std::get_if<ChallengeRowData>(&row)) addAwards(*cups);
    if (const auto* medals = std::get_if<EventRowData>(&row)) addAwards(*medals);
  }
  return texts.Text();
}

TEST_F(AwardRules, CupsAreGroupedByYearWithOnePerMonth) {
  struct Cup {
    std::string year, month;
    int completedDays = 0;
  };
  const std::vector<Cup> cups{{"2024", "12"}, {"2025", "1"},    {"2025", "2", 5}, {"2025", "3", 5},
                              {"2025", "10"}, {"2025", "2", 5}, {"2025", "3", 6}, {"2025", "July"},
                              {"2025", "13"}, {"0", "1"},       {"", "1"}};
  std::uint32_t id = 0;
  for (const Cup& cup : cups) {
    _metas[++id].UiParams = {{DcYear, cup.year}, {DcMonth, cup.month}};
    SetCupProgress(id, cup.completedDays, 30);
  }
  const auto years = GetCupsByYears(_data.ChallengeModels, CreateMetaFinder());
  const auto formatRows = [&years](int cupsInRow, bool isInnerMode) {
    return FormatRows(CreateRows(years, cupsInRow, isInnerMode));
  };
  EXPECT_EQ(formatRows(3, false), "16 year 2025 16 #5#7#3 30 #2 16 year 2024 16 #1 24");
  EXPECT_EQ(formatRows(4, true), "16 year 2025 16 #5#7#3#2 16 year 2024 16 #1 8");
}

TEST_F(AwardRules, MedalsAreSortedByDateNewestFirst) {
  ClaimMedal(1, ToUnixTime(DateTime(2024, 1, 1)));
  ClaimMedal(2, ToUnixTime(DateTime(2023, 12, 31)));
  ClaimMedal(3, ToUnixTime(DateTime(2024, 5, 1)));
  ClaimMedal(4, ToUnixTime(DateTime(2024, 3, 1)));
  constexpr int MedalsInRow = 2;
  EXPECT_EQ(FormatRows(CreateRows(GetCollectedEventAwardsByYears(_data.EventModels), MedalsInRow)),
            "16 year 2024 16 #3#4 24 #1 24 year 2023 16 #2 24");
}

struct OldMedal {
  int season;
  std::string nameInDatabase;
  std::string numberedName;
};

TEST(OldMedals, AreNumberedByTheirSeasonOnAndroid) {
  MedalsManagerAndroid medals;
  for (const auto& [season, nameInDatabase, numberedName] :
       {OldMedal{40, "GOLD", "1_GOLD"}, OldMedal{40, "KILLER_GOLD", "1_KILLER_GOLD"},
        OldMedal{41, "SILVER", "2_SILVER"}, OldMedal{42, "KILLER_BRONZE", "1_KILLER_BRONZE"},
        OldMedal{43, "RIO_GOLD", "RIO_GOLD"}})
    EXPECT_EQ(medals.GetMedalName(nameInDatabase, season), numberedName);
}

TEST(OldMedals, OfTheUniversalEventAreNumberedByTheirSeasonOnIos) {
  MedalsManagerIos medals;
  for (const auto& [season, nameInDatabase, numberedName] :
       {OldMedal{9, "mapunivers_3", "mapunivers_1_3"}, OldMedal{8, "mapunivers_v2_1", "mapunivers_v2_1_1"},
        OldMedal{7, "mapunivers_2", "mapunivers_2_2"}, OldMedal{6, "mapunivers_12", "mapunivers_12"},
        OldMedal{9, "mapunivers", "mapunivers"}})
    EXPECT_EQ(medals.GetMedalName(nameInDatabase, season), numberedName);
  EXPECT_TRUE(medals.IsUniversalMedal("mapunivers_v2_1"));
  EXPECT_FALSE(medals.IsUniversalMedal("rio_1"));
}

TEST(OldMedals, WithTheSameNameAreConvertedToDifferentAwards) {
  const AwardsMigrationData medals{
      .AwardsList = {{.Name = "gold", .Id = 500}, {.Name = "silver", .Id = 7}, {.Name = "gold", .Id = 501}}};
  std::vector<int> usedIds;
  EXPECT_EQ(medals.GetAwardId("gold", usedIds), 500);
  EXPECT_EQ(medals.GetAwardId("gold", usedIds), 501);
  constexpr int NotFound = -1;
  EXPECT_EQ(medals.GetAwardId("gold", usedIds), NotFound);
}

}  // namespace
}  // namespace awards
