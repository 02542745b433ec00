#include <gmock/gmock.h>

#include "base/runtime.h"
#include "features/awards/old_data/medal_names.h"
#include "features/awards/rules/gallery_rows.h"
#include "features/awards/wire/medal_table.h"
#include "serialization/serializer.h"
#include "tests/serialization/container_help.h"

namespace awards {
namespace {

using base::DateTime;
using testing::ElementsAre;

// Compares the bytes of a stored record with `hex`, which contains the field descriptions, a marker and the
// fields, but not the header of 19 bytes.
template <class T>
void ExpectStored(const T& record, int payloadType, std::size_t descriptionLength, std::string_view hex) {
  SCOPED_TRACE(serialization::Record<T>::Info.name);
  const base::Bytes bytes = serialization::Serialize(record).value();
  EXPECT_EQ(bytes[1], payloadType);
  EXPECT_EQ(bytes[9], descriptionLength);
  EXPECT_EQ(base::Bytes(bytes.begin() + 19, bytes.end()), serialization::Hex(hex));
  EXPECT_EQ(serialization::Serialize(serialization::TryDeserialize<T>(bytes).value()), bytes);
}

TEST(AwardRecords, AreSerialisedToTheExpectedBytes) {
  EXPECT_EQ(serialization::Serialize(AwardsDataModel{.VersionStr = "2.0.9"})->size(), 97u);
  EXPECT_EQ(serialization::Serialize(AwardsCatalogRequestModel{})->size(), 32u);
  ExpectStored(
      AwardsDataModel{"2",
                      3,
                      true,
                      false,
                      false,
                      true,
                      5,
                      {{{7, 1, 2, 9, true, false}, 31, 8}},
                      {{{6, 2, 4, 10, false, true}}}},
      10, 54,
      "01 09 01 D0 02 CC 03 C8 04 C8 05 C8 06 C8 07 CC 08 D2 14 09 D2 15 "
      "14 08 01 CD 02 CC 03 CC 04 CF 05 C8 06 C8 07 CC 08 CC 15 06 01 CD 02 CC 03 CC 04 CF 05 C8 06 C8 "
      "01 01 00 32 03 00 00 00 01 00 00 01 05 00 00 00 "
      "01 00 07 00 00 00 01 00 00 00 02 00 00 00 09 00 00 00 00 00 00 00 01 00 1F 00 00 00 08 00 00 00 "
      "01 00 06 00 00 00 02 00 00 00 04 00 00 00 0A 00 00 00 00 00 00 00 00 01");
  ExpectStored(AwardsSyncData{{{7, 9}}, {}}, 11, 10,
               "02 02 01 D3 CD CF 02 D3 CD CF 02 01 00 07 00 00 00 09 00 00 00 00 00 00 00 00 00");
  ExpectStored(AwardsCatalogRequestModel{{"a"}, {}}, 1, 8, "01 02 01 D1 D0 02 D1 D0 01 01 00 01 00 61 00 00");
  ExpectStored(
      AwardsCatalogResponseModel{{"c"}, {{"r", {5}, 1, {7, 8, -2, "dc", {{"a", "b"}}, {}}}}}, 2, 37,
      "03 02 01 D1 D0 02 D1 04 04 04 01 D0 02 D1 CD 03 C9 04 05 "
      "05 06 01 CD 02 CD 03 CA 04 D0 05 D3 D0 D0 06 D3 D0 D0 03 01 00 01 00 63 01 00 01 00 72 "
      "01 00 05 00 00 00 01 07 00 00 00 08 00 00 00 FE FF 02 00 64 63 01 00 01 00 61 01 00 62 00 00");
  ExpectStored(UserAwardsResponseModel{{{7, "dc", 9}}, 3}, 3, 15,
               "06 02 01 D1 09 02 CE 09 03 01 CD 02 D0 03 CF 06 01 00 07 00 00 00 02 00 64 63 "
               "09 00 00 00 00 00 00 00 03 00 00 00 00 00 00 00");
  ExpectStored(UserClaimedAwardsModel{{{7, 9}}}, 4, 11,
               "07 01 01 D1 0B 0B 02 01 CD 02 CF 07 01 00 07 00 00 00 09 00 00 00 00 00 00 00");
  ExpectStored(AwardsMigrationRequestModel{{"a"}}, 6, 5, "0C 01 01 D1 D0 0C 01 00 01 00 61");
  ExpectStored(AwardsMigrationResponseModel{{{7, "a"}}}, 7, 11,
               "0E 01 01 D1 0D 0D 02 01 CD 02 D0 0E 01 00 07 00 00 00 01 00 61");
  ExpectStored(AwardsMigrationData{{{"abc", 7}}}, 3, 11,
               "1E 01 01 D2 1F 1F 02 01 D0 02 CC 1E 01 00 03 00 61 62 63 07 00 00 00");
}

class AwardRules : public testing::Test {
 protected:
  AwardChallengeModel* GetCup(std::uint32_t id) {
    ClaimAwardInternal(_data, {id, AwardType::Challenge, false, 5});
    return FindAward(_data.ChallengeModels, id);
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

TEST_F(AwardRules, TimesAreInLocalTime) {
  EXPECT_EQ(UnixTimeNow(), 1'600'007'200u);
  EXPECT_EQ(ToUnixTime(DateTime(1970, 1, 1).AddSeconds(59.9)), 59u);
  EXPECT_EQ(ToDateTimeFromUnix(400'000'000'000), DateTime(1970, 1, 1));
  EXPECT_EQ(GetTime1s(DateTime(2020, 9, 13, 14, 25, 0)), 100);
}

TEST_F(AwardRules, EachIdIsGrantedOncePerType) {
  EXPECT_TRUE(ClaimAwardInternal(_data, {7, AwardType::Event})->IsAccepted());
  EXPECT_FALSE(ClaimAwardInternal(_data, {7, AwardType::Event}));
  EXPECT_FALSE(ClaimAwardInternal(_data, {8, AwardType::None}));
  EXPECT_EQ(ClaimAwardInternal(_data, {7, AwardType::Challenge})->State(), AwardState::Locked);
  EXPECT_EQ(GetLocalAwardsAsDictionary(_data).at(7)->Type(), AwardType::Event);
}

TEST_F(AwardRules, ACompletedCupIsMarkedAsNewAndDoesNotChangeAgain) {
  SetChallengeAwardValuesInternal(GetCup(1), 29, 30, false);
  EXPECT_FALSE(GetCup(1)->IsAccepted() || GetCup(1)->IsSyncRequired);
  SetChallengeAwardValuesInternal(GetCup(1), 30, 30, false);
  EXPECT_FALSE(SetChallengeAwardValuesInternal(GetCup(1), 15, 30, false));
  EXPECT_EQ(*GetCup(1), (AwardChallengeModel{{1, 1, 4, 1'600'007'200, false, true}, 30, 30}));
  SetChallengeAwardValuesInternal(GetCup(2), 31, 31, false);
  EXPECT_TRUE(GetCup(2)->IsAccepted() && GetCup(2)->IsWatched);
}

TEST_F(AwardRules, AwardsFromTheServerAreAddedAsCompleteCups) {
  SetChallengeAwardValuesInternal(GetCup(1), 3, 30, false);
  const std::vector<UserAwardsResponseAwardModel> remote{
      {1, "dc", 9}, {2, "dc", 9}, {3, "liveops", 9}, {3, "x", 8}};
  EXPECT_TRUE(SyncRemoteAwardsToLocal(_data, remote));
  for (const std::uint32_t id : {1u, 2u})
    EXPECT_EQ(*GetCup(id), (AwardChallengeModel{{id, 1, 4, 1'600'007'200, true, true}, 1, 1}));
  EXPECT_THAT(_data.EventModels, ElementsAre(AwardEventModel{{3, 2, 4, 9, true, false}}));
  EXPECT_FALSE(SyncRemoteAwardsToLocal(_data, remote));
}

TEST_F(AwardRules, OnlyTheHeaviestAwardOfEachSetIsShown) {
  _metas = {{1, {1, 0, 0}}, {2, {2, 10, 5}}, {3, {3, 11, 5}}, {4, {4, 10, 7}}, {5, {5, 11, 5}}};
  for (std::uint32_t id = 1; id <= 6; ++id) ClaimAwardInternal(_data, {id, AwardType::Event});
  std::vector<std::uint32_t> ids;
  for (const auto& medal : HighestWeightFilter(_data.EventModels, CreateMetaFinder()))
    ids.push_back(medal.AwardId);
  EXPECT_THAT(ids, ElementsAre(4, 3, 1));
}

std::string FormatRows(const std::vector<GalleryRow>& rows) {
  std::string text;
  const auto addIds = [&](const auto* awards) {
    if (!awards) return;
    for (const auto& award : *awards) text += "#" + std::to_string(award.AwardId);
  };
  for (const GalleryRow& row : rows) {
    if (const auto* year = std::get_if<YearRow>(&row)) text += "y" + std::to_string(year->Year);
    if (const auto* space = std::get_if<SpaceRow>(&row)) text += std::to_string(space->Height);
    addIds(std::get_if<ChallengeRowData>(&row));
    addIds(std::get_if<EventRowData>(&row));
    text += " ";
  }
  return text;
}

TEST_F(AwardRules, CupsAreGroupedByYearWithOnePerMonth) {
  const std::vector<std::tuple<const char*, const char*, int>> cups{
      {"2024", "12", 0}, {"2025", "1", 0}, {"2025", "2", 5}, {"2025", "3", 5},
      {"2025", "10", 0}, {"2025", "2", 5}, {"2025", "3", 6}, {"2025", "July", 0},
      {"2025", "13", 0}, {"0", "1", 0},    {"", "1", 0}};
  std::uint32_t id = 0;
  for (const auto& [year, month, days] : cups) {
    _metas[++id].UiParams = {{DcYear, year}, {DcMonth, month}};
    SetChallengeAwardValuesInternal(GetCup(id), days, 30, false);
  }
  const auto years = GetCupsByYears(_data.ChallengeModels, CreateMetaFinder());
  EXPECT_EQ(FormatRows(CreateRows(years, 3, false)), "16 y2025 16 #5#7#3 30 #2 16 y2024 16 #1 24 ");
  EXPECT_EQ(FormatRows(CreateRows(years, 4, true)), "16 y2025 16 #5#7#3#2 16 y2024 16 #1 8 ");
}

TEST_F(AwardRules, MedalsAreSortedByDateNewestFirst) {
  std::uint32_t id = 0;
  for (const DateTime date :
       {DateTime(2024, 1, 1), DateTime(2023, 12, 31), DateTime(2024, 5, 1), DateTime(2024, 3, 1)})
    ClaimAwardInternal(_data, {++id, AwardType::Event, false, ToUnixTime(date)});
  EXPECT_EQ(FormatRows(CreateRows(GetCollectedEventAwardsByYears(_data.EventModels), 2)),
            "16 y2024 16 #3#4 24 #1 24 y2023 16 #2 24 ");
}

TEST(OldMedals, AreNumberedInTheOrderOfTheirSeasons) {
  using Row = std::tuple<int, const char*, const char*>;
  MedalsManagerAndroid android;
  for (const auto& [season, medal, name] : {Row{40, "GOLD", "1_GOLD"},
                                            {40, "KILLER_GOLD", "1_KILLER_GOLD"},
                                            {41, "SILVER", "2_SILVER"},
                                            {42, "KILLER_BRONZE", "1_KILLER_BRONZE"},
                                            {43, "RIO_GOLD", "RIO_GOLD"}})
    EXPECT_EQ(android.GetMedalName(medal, season), name);
  MedalsManagerIos ios;
  for (const auto& [season, medal, name] : {Row{9, "mapunivers_3", "mapunivers_1_3"},
                                            {8, "mapunivers_v2_1", "mapunivers_v2_1_1"},
                                            {7, "mapunivers_2", "mapunivers_2_2"},
                                            {6, "mapunivers_12", "mapunivers_12"},
                                            {9, "mapunivers", "mapunivers"}})
    EXPECT_EQ(ios.GetMedalName(medal, season), name);
  EXPECT_TRUE(ios.IsUniversalMedal("mapunivers_v2_1") && !ios.IsUniversalMedal("rio_1"));

  const AwardsMigrationData table{{{"a", 500}, {"b", 7}, {"a", 501}}};
  std::vector<int> usedIds;
  for (const int id : {500, 501, -1}) EXPECT_EQ(table.GetAwardId("a", usedIds), id);
}

}  // namespace
}  // namespace awards
