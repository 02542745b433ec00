#include <gmock/gmock.h>

#include "base/number_text.h"
#include "base/text.h"
#include "features/avatars/rules/avatar_rows.h"
#include "features/avatars/rules/avatar_weights.h"
#include "features/avatars/rules/basic_progress.h"
#include "features/avatars/rules/catalogue_checks.h"
#include "features/avatars/wire/profile_messages.h"
#include "serialization/serializer.h"
#include "tests/features/avatars/catalogues.h"
#include "tests/support/platform_test.h"

namespace avatars {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

template <class T>
void ExpectBytes(const T& record, std::string hex) {
  std::erase(hex, ' ');
  base::Bytes bytes;
  for (std::size_t at = 0; at < hex.size(); at += 2)
    bytes.push_back(base::ParseExactNumber<std::uint8_t>(hex.substr(at, 2), 16).value());
  EXPECT_EQ(serialization::Serialize(record), bytes);
  EXPECT_EQ(serialization::Serialize(serialization::TryDeserialize<T>(bytes).value()), bytes);
}

TEST(AvatarRecords, AreSentByteForByte) {
  ExpectBytes(UserSetAvatarModel{5}, "01 0700 0100 13000000 0400 17000000 04000000 460101CD 46 05000000");
  ExpectBytes(AvatarsCatalogRequestModel{{7, 9}},
              "01 0100 0100 13000000 0500 18000000 0A000000 0A0101D1CD 0A 0200 07000000 09000000");
  ExpectBytes(AvatarsSyncModels{{{3, 100, false, {{0, 7}}}}, {{12, 200}}},
              "01 0900 0100 13000000 1A00 2D000000 1F000000"
              "5A0201D25B02D25C 5B0401CD02CD03C804D3CDCD 5C0201CD02CD"
              "5A 0100 03000000 64000000 00 0100 00000000 07000000 0100 0C000000 C8000000");
  ExpectBytes(AvatarsCatalogResponseBasicModel{{"c"}, {{{7, "r", 9}, 2, {{1, 3}}}}},
              "01 0200 0100 13000000 1600 29000000 20000000 140201D1D002D115 150504CD05D3CDCD01CD02D003CD"
              "14 0100 010063 0100 02000000 0100 01000000 03000000 07000000 010072 09000000");
  ExpectBytes(
      AvatarsCatalogResponseSpecialModel{},
      "01 0300 0100 13000000 1400 27000000 04000000 1E0201D1D002D11F 1F0404D3D0D001CD02D003CD 1E 0000 0000");
  ExpectBytes(AvatarsCatalogResponseGeneralModel{},
              "01 0400 0100 13000000 1000 23000000 04000000 280201D1D002D129 290301CD02D003CD 28 0000 0000");
  ExpectBytes(UserAvatarsResponseModel{{}, 42},
              "01 0500 0100 13000000 0F00 22000000 0A000000 320201D13302CF 330301CD02D003CF 32 0000 "
              "2A00000000000000");
  ExpectBytes(UserClaimedAvatarsModel{{{1, 2}}},
              "01 0600 0100 13000000 0B00 1E000000 0E000000 3C0101D13D 3D0201CD02CF 3C 0100 01000000 "
              "0200000000000000");
}

TEST(AvatarRecords, AreStoredWithTheProgressBeforeTheId) {
  ExpectBytes(AvatarsDataModel{.UserAvatarId = 7, .BasicModels = {{{7, 1, 100, 2}, {{1, {3, 4, 2}}}}}},
              "01 0800 0100 13000000 4B00 5E000000 4C000000"
              "500C 01D0 02CD 03D2CD 04D2CD 05D251 06D252 07D25B 08D0 09D0 0AD0 0BCF 0CCF"
              "5105 05D3CD3E 01CD 02CC 03CD 04CF 3E03 01CD 02CD 03CD 5204 01CD 02CC 03CD 04CF"
              "5B04 01CD 02CD 03C8 04D3CDCD"
              "50 0000 07000000 0000 0000 0100 0100 01000000 03000000 04000000 02000000"
              "07000000 01000000 64000000 0200000000000000 0000 0000 0000 0000 0000"
              "0000000000000000 0000000000000000");
}

TEST(AvatarCatalogues, NameAllThatIsWrongWithThem) {
  using Catalogue = AvatarsCatalogResponseBasicModel;
  const std::pair<void (*)(Catalogue&), const char*> cases[]{
      {[](Catalogue&) {}, ""},
      {[](Catalogue& c) { c.cdn = {}; }, "cdn is null"},
      {[](Catalogue& c) {
         c.cdn = {"", ""};
       },
       "no valid cdn"},
      {[](Catalogue& c) { c.models[1] = {}; }, "avatar_id is 0,res is null or empty,rules is null"},
      {[](Catalogue& c) { c.models[0].rules[0] = 1; }, "more than one rule"},
      {[](Catalogue& c) { c.models[0].rules[1] = 0; }, "rule value is 0"},
      {[](Catalogue& c) { c.models[2] = c.models[0]; }, "models 0 and 2 have same avatar_id"},
      {[](Catalogue& c) {
         c.models[2] = {{3, "x"}, 1, {{0, 5}}};
       },
       "model 2 has wrong rule type,models 0 and 2 have same order"}};
  for (const auto& [spoil, faults] : cases) {
    Catalogue catalogue = test::BasicCatalogue({{1, 5}, {2, 5}, {3, 5}});
    spoil(catalogue);
    EXPECT_EQ(FindErrors(catalogue), faults);
  }
}

AvatarWeights WeightsUpTo(std::uint32_t dearest) {
  std::vector<BasicAvatarInfo> avatars;
  for (std::uint32_t cost = dearest; cost > 0; --cost) avatars.push_back({100 + cost, 0, {{1, cost}}});
  return {avatars, 1};
}

TEST(OtherPlayers, MostlyHaveCheapAvatarsAndKeepThemForATournament) {
  const AvatarWeights ten = WeightsUpTo(10);
  std::vector<std::uint32_t> weights;
  for (const AvatarData& entry : ten.Entries()) weights.push_back(entry.Weight);
  EXPECT_THAT(weights, ElementsAre(10, 9, 8, 7, 7, 6, 5, 4, 3, 2, 1));
  EXPECT_EQ(ten.Entries()[3].Id, DefaultAvatarId);
  EXPECT_EQ(ten.Sum(), 62u);
  EXPECT_EQ(WeightsUpTo(20).Entries()[6].Id, DefaultAvatarId);
  EXPECT_EQ(WeightsUpTo(20).Sum(), 225u);
  EXPECT_EQ(WeightsUpTo(0).GetPlayerAvatar("Ada", 1), DefaultAvatarId);

  std::map<AvatarId, int> wearers;
  int changed = 0;
  for (int player = 0; player < 6200; ++player) {
    const std::string name = "player" + std::to_string(player);
    ++wearers[ten.GetPlayerAvatar(name, 7)];
    ASSERT_EQ(ten.GetPlayerAvatar(name, 7), ten.GetPlayerAvatar(name, 7));
    changed += ten.GetPlayerAvatar(name, 7) != ten.GetPlayerAvatar(name, 8);
  }
  EXPECT_NEAR(wearers[101], 1000, 100);
  EXPECT_NEAR(wearers[110], 100, 40);
  EXPECT_GT(changed, 3000);
}

class AvatarRules : public test::PlatformTest {
 protected:
  void List(const test::Costs& costs) { UpdateBasicModels(_store, test::BasicCatalogue(costs).models); }
  void Win(std::uint32_t times) { AddBasicProgress(_store, {{1, times}}); }
  // Lists the progress of each avatar as "ID:current/required".
  std::string Progress() const {
    std::string text;
    for (const AvatarBasicModel& avatar : _store.Data.BasicModels)
      text += base::Format("{0}:{1}/{2} ", avatar.Id, avatar.GetProgress().Current,
                           avatar.GetProgress().Required);
    return text;
  }
  base::Path File() const { return _store.CachePath() / "ModuleData"; }

  core::TemporaryFolder _saves;
  AvatarsDataController _store{_saves.path};
};

TEST_F(AvatarRules, ProgressFlowsOnAndWhatNobodyTakesIsDropped) {
  List({{1, 10}, {2, 10}, {3, 2}, {4, 5}});
  Win(8);
  EXPECT_THAT(AddBasicProgress(_store, {{0, 99}, {1, 0}}), IsEmpty());
  Win(5);
  EXPECT_EQ(Progress(), "1:10/10 2:3/10 3:0/2 4:0/5 ");
  EXPECT_THAT(AvatarsToPreload(_store, 0), ElementsAre(2, 1));
  EXPECT_THAT(AvatarsToPreload(_store, 2), ElementsAre(2, 1, 3));
  test::TakeEvents();
  EXPECT_EQ(AddBasicProgress(_store, {{1, 100}}).size(), 3u);
  EXPECT_EQ(Progress(), "1:10/10 2:10/10 3:2/2 4:5/5 ");
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(R"(avatar_get {"avatar_id":2,"avatar_score":10,"type":"Basic"})",
                          HasSubstr(R"("avatar_id":3)"), HasSubstr(R"("avatar_id":4)")));
}

TEST_F(AvatarRules, ANewCatalogueKeepsWhatIsBegunAndTakesWhatItNoLongerLists) {
  List({{1, 2}, {2, 10}, {3, 10}});
  Win(6);
  _store.SetUserAvatar(1, AvatarType::Basic);
  List({{5, 3}, {1, 9}, {2, 20}, {3, 4}});
  Win(1);
  EXPECT_EQ(Progress(), "5:0/3 1:2/2 2:5/10 3:0/4 ");
  EXPECT_EQ(_store.Data.UserAvatarId, 1u);

  _store.Data.BasicSyncModels = {{6, 777, true}};
  List({{5, 3}, {6, 8}, {3, 4}});
  EXPECT_EQ(Progress(), "5:3/3 6:8/8 3:0/4 ")
      << "the dropped avatar's progress is carried over, up to the cost";
  EXPECT_EQ(_store.Data.UserAvatarId, DefaultAvatarId);
  EXPECT_TRUE(_store.GetBasicModel(5)->Has(AvatarFlags::NeedShowReward));
  EXPECT_EQ(_store.GetBasicModel(6)->ReceivedTimestamp, 777u);
  EXPECT_EQ(_store.GetBasicModel(6)->Flags, 0u);
}

TEST_F(AvatarRules, ARewardWaitsForTheWidgetWhichFirstFinishesTheUnlock) {
  List({{1, 2}, {2, 2}});
  Win(3);
  EXPECT_EQ(_store.GetCurrentBasicAvatarModel(false)->Id, 2u);
  EXPECT_EQ(_store.GetRewardScreenModel(false), nullptr);
  EXPECT_EQ(_store.GetRewardScreenModel(true)->Id, 1u);
  _store.GetCurrentBasicAvatarModel(true)->UpdateLastWidgetProgress();
  EXPECT_EQ(_store.GetRewardScreenModel(false)->Id, 1u);
  EXPECT_EQ(_store.GetCurrentBasicAvatarModel(true)->Id, 2u);
}

TEST_F(AvatarRules, OldProgressComesWithoutARewardAndMayLowerTheNew) {
  List({{1, 5}, {2, 5}, {3, 5}});
  Win(4);
  const AvatarBasicMigrationModel old[]{
      {1, false, {{1, 2}}}, {2, true, {}, 555}, {3, false, {{1, 9}}}, {8, true}};
  EXPECT_EQ(MigrateBasicProgress(_store, old).size(), 3u);
  EXPECT_EQ(Progress(), "1:2/5 2:5/5 3:5/5 ");
  EXPECT_EQ(_store.GetBasicModel(2)->ReceivedTimestamp, 555u);
  EXPECT_TRUE(_store.GetBasicModel(3)->Has(AvatarFlags::NeedSyncToUserProfile));
  EXPECT_EQ(_store.GetRewardScreenModel(true), nullptr);
}

TEST_F(AvatarRules, OnlyWhatIsOwnedCanBeChosen) {
  using enum AvatarType;
  List({{1, 1}, {2, 1}});
  Win(1);
  _store.Data.SpecialModels = {{{50, 2}}};
  test::TakeEvents();
  const std::tuple<AvatarId, AvatarType, bool> choices[]{
      {2, Basic, false}, {1, Special, false}, {1, General, false}, {50, Special, true},
      {50, None, true},  {0, Special, false}, {0, Basic, true},    {1, Basic, true}};
  for (const auto& [id, type, isChosen] : choices) EXPECT_EQ(_store.SetUserAvatar(id, type), isChosen) << id;
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(HasSubstr("special"), R"(avatar_change {"avatar_id":0,"previous_id":50,"type":"basic"})",
                  HasSubstr(R"("avatar_id":1)")));
  EXPECT_EQ(AvatarsDataController(_saves.path).Data, _store.Data);
}

TEST_F(AvatarRules, ADamagedFileIsReportedAndKept) {
  base::WriteFileSafely(File(), "");
  EXPECT_EQ(_store.GetModuleSaveFile(), std::nullopt);
  base::WriteFileSafely(File(), "not a record");
  _log.Expect("VardSerializer");
  _log.Expect("ModuleData");
  EXPECT_THAT(AvatarsDataController(_saves.path).Data.BasicModels, IsEmpty());
  EXPECT_EQ(base::ReadText(File().string() + ".broken"), "not a record");
  _store.Clear();
  base::WriteFileSafely(_store.CachePath(), "a file in the folder's place");
  EXPECT_FALSE(_store.Save());
  EXPECT_THAT(test::TakeEvents(), ElementsAre(HasSubstr("no_data"), HasSubstr("parse_error"),
                                              HasSubstr("Can't create module directory")));
}

TEST_F(AvatarRules, RowsBeginWithTheDefaultAvatarOrTheNewestSpecialOne) {
  const auto rowsOf = [this](AvatarType type) {
    std::string text;
    for (const AvatarsRowData& row : CreateRowsData(_store, type, 3)) {
      for (const AvatarsCellData& cell : row)
        text += std::to_string(cell.Model.Id) + "dupl"[static_cast<int>(cell.Shown)];
      text += "|";
    }
    return text;
  };
  List({{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}, {6, 1}});
  Win(1);
  EXPECT_EQ(rowsOf(AvatarType::Basic), "0d1u2p|3l4l5l|6l|");
  _store.Data.SpecialModels = {{{7, 2, 100}}, {{8, 2, 100}}, {{9, 2, 200}}};
  EXPECT_EQ(rowsOf(AvatarType::Special), "9u7u8u|");
}

}  // namespace
}  // namespace avatars
