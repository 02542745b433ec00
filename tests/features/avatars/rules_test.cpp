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
  for (std::size_t position = 0; position < hex.size(); position += 2)
    bytes.push_back(base::ParseExactNumber<std::uint8_t>(hex.substr(position, 2), 16).value());
  EXPECT_EQ(serialization::Serialize(record), bytes);
  EXPECT_EQ(serialization::Serialize(serialization::TryDeserialize<T>(bytes).value()), bytes);
}

TEST(AvatarRecords, AreSerialisedToTheExpectedBytes) {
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

TEST(AvatarRecords, StoreTheProgressBeforeTheId) {
  ExpectBytes(AvatarsDataModel{.UserAvatarId = 7, .BasicModels = {{{7, 1, 100, 2}, {{1, {3, 4, 2}}}}}},
              "01 0800 0100 13000000 4B00 5E000000 4C000000"
              "500C 01D0 02CD 03D2CD 04D2CD 05D251 06D252 07D25B 08D0 09D0 0AD0 0BCF 0CCF"
              "5105 05D3CD3E 01CD 02CC 03CD 04CF 3E03 01CD 02CD 03CD 5204 01CD 02CC 03CD 04CF"
              "5B04 01CD 02CD 03C8 04D3CDCD"
              "50 0000 07000000 0000 0000 0100 0100 01000000 03000000 04000000 02000000"
              "07000000 01000000 64000000 0200000000000000 0000 0000 0000 0000 0000"
              "0000000000000000 0000000000000000");
}

TEST(AvatarCatalogues, ListAllTheirErrors) {
  using Catalogue = AvatarsCatalogResponseBasicModel;
  const std::pair<void (*)(Catalogue&), const char*> cases[]{
      {[](Catalogue&) {}, ""},
      {[](Catalogue& invalidCatalogue) { invalidCatalogue.cdn = {}; }, "cdn is null"},
      {[](Catalogue& invalidCatalogue) {
         invalidCatalogue.cdn = {"", ""};
       },
       "no valid cdn"},
      {[](Catalogue& invalidCatalogue) { invalidCatalogue.models[1] = {}; },
       "avatar_id is 0,res is null or empty,rules is null"},
      {[](Catalogue& invalidCatalogue) { invalidCatalogue.models[0].rules[0] = 1; }, "more than one rule"},
      {[](Catalogue& invalidCatalogue) { invalidCatalogue.models[0].rules[1] = 0; }, "rule value is 0"},
      {[](Catalogue& invalidCatalogue) { invalidCatalogue.models[2] = invalidCatalogue.models[0]; },
       "models 0 and 2 have same avatar_id"},
      {[](Catalogue& invalidCatalogue) {
         invalidCatalogue.models[2] = {{3, "x"}, 1, {{0, 5}}};
       },
       "model 2 has wrong rule type,models 0 and 2 have same order"}};
  for (const auto& [damage, errors] : cases) {
    Catalogue catalogue = test::MakeBasicCatalogue({{1, 5}, {2, 5}, {3, 5}});
    damage(catalogue);
    EXPECT_EQ(FindErrors(catalogue), errors);
  }
}

AvatarWeights CreateWeights(std::uint32_t highestCost) {
  std::vector<BasicAvatarInfo> avatars;
  for (std::uint32_t cost = highestCost; cost > 0; --cost) avatars.push_back({100 + cost, 0, {{1, cost}}});
  return {avatars, 1};
}

TEST(OtherPlayers, MostlyHaveCheapAvatarsAndKeepThemDuringATournament) {
  const AvatarWeights weightsOfTen = CreateWeights(10);
  std::vector<std::uint32_t> weights;
  for (const AvatarData& entry : weightsOfTen.Entries()) weights.push_back(entry.Weight);
  EXPECT_THAT(weights, ElementsAre(10, 9, 8, 7, 7, 6, 5, 4, 3, 2, 1));
  EXPECT_EQ(weightsOfTen.Entries()[3].Id, DefaultAvatarId);
  EXPECT_EQ(weightsOfTen.Sum(), 62u);
  EXPECT_EQ(CreateWeights(20).Entries()[6].Id, DefaultAvatarId);
  EXPECT_EQ(CreateWeights(20).Sum(), 225u);
  EXPECT_EQ(CreateWeights(0).GetPlayerAvatar("Ada", 1), DefaultAvatarId);

  std::map<AvatarId, int> avatarCounts;
  int changedAvatars = 0;
  for (int player = 0; player < 6200; ++player) {
    const std::string name = "player" + std::to_string(player);
    ++avatarCounts[weightsOfTen.GetPlayerAvatar(name, 7)];
    ASSERT_EQ(weightsOfTen.GetPlayerAvatar(name, 7), weightsOfTen.GetPlayerAvatar(name, 7));
    changedAvatars += weightsOfTen.GetPlayerAvatar(name, 7) != weightsOfTen.GetPlayerAvatar(name, 8);
  }
  EXPECT_NEAR(avatarCounts[101], 1000, 100);
  EXPECT_NEAR(avatarCounts[110], 100, 40);
  EXPECT_GT(changedAvatars, 3000);
}

class AvatarRules : public test::PlatformTest {
 protected:
  void SetCatalogue(const test::Costs& costs) {
    UpdateBasicModels(_store, test::MakeBasicCatalogue(costs).models);
  }
  void AddWins(std::uint32_t times) { AddBasicProgress(_store, {{1, times}}); }
  // Lists the progress of each avatar as "ID:current/required".
  std::string FormatProgress() const {
    std::string text;
    for (const AvatarBasicModel& avatar : _store.Data.BasicModels)
      text += base::Format("{0}:{1}/{2} ", avatar.Id, avatar.GetProgress().Current,
                           avatar.GetProgress().Required);
    return text;
  }
  base::Path SaveFilePath() const { return _store.CachePath() / "ModuleData"; }

  core::TemporaryFolder _saves;
  AvatarsDataController _store{_saves.path};
};

TEST_F(AvatarRules, ExcessProgressGoesToTheNextAvatar) {
  SetCatalogue({{1, 10}, {2, 10}, {3, 2}, {4, 5}});
  AddWins(8);
  EXPECT_THAT(AddBasicProgress(_store, {{0, 99}, {1, 0}}), IsEmpty());
  AddWins(5);
  EXPECT_EQ(FormatProgress(), "1:10/10 2:3/10 3:0/2 4:0/5 ");
  EXPECT_THAT(GetAvatarsToPreload(_store, 0), ElementsAre(2, 1));
  EXPECT_THAT(GetAvatarsToPreload(_store, 2), ElementsAre(2, 1, 3));
  test::TakeEvents();
  EXPECT_EQ(AddBasicProgress(_store, {{1, 100}}).size(), 3u);
  EXPECT_EQ(FormatProgress(), "1:10/10 2:10/10 3:2/2 4:5/5 ");
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(R"(avatar_get {"avatar_id":2,"avatar_score":10,"type":"Basic"})",
                          HasSubstr(R"("avatar_id":3)"), HasSubstr(R"("avatar_id":4)")));
}

TEST_F(AvatarRules, ANewCatalogueKeepsProgressButRemovesUnlistedAvatars) {
  SetCatalogue({{1, 2}, {2, 10}, {3, 10}});
  AddWins(6);
  _store.SetUserAvatar(1, AvatarType::Basic);
  SetCatalogue({{5, 3}, {1, 9}, {2, 20}, {3, 4}});
  AddWins(1);
  EXPECT_EQ(FormatProgress(), "5:0/3 1:2/2 2:5/10 3:0/4 ");
  EXPECT_EQ(_store.Data.UserAvatarId, 1u);

  _store.Data.BasicSyncModels = {{6, 777, true}};
  SetCatalogue({{5, 3}, {6, 8}, {3, 4}});
  EXPECT_EQ(FormatProgress(), "5:3/3 6:8/8 3:0/4 ")
      << "the dropped avatar's progress is carried over, up to the cost";
  EXPECT_EQ(_store.Data.UserAvatarId, DefaultAvatarId);
  EXPECT_TRUE(_store.GetBasicModel(5)->Has(AvatarFlags::NeedShowReward));
  EXPECT_EQ(_store.GetBasicModel(6)->ReceivedTimestamp, 777u);
  EXPECT_EQ(_store.GetBasicModel(6)->Flags, 0u);
}

TEST_F(AvatarRules, ARewardIsOnlyShownAfterTheWidgetHasShownTheProgress) {
  SetCatalogue({{1, 2}, {2, 2}});
  AddWins(3);
  EXPECT_EQ(_store.GetCurrentBasicAvatarModel()->Id, 2u);
  EXPECT_EQ(_store.GetRewardScreenModel(false), nullptr);
  EXPECT_EQ(_store.GetRewardScreenModel(true)->Id, 1u);
  _store.GetCurrentBasicAvatarModel(AvatarProgress::ShownOnWidget)->UpdateLastWidgetProgress();
  EXPECT_EQ(_store.GetRewardScreenModel(false)->Id, 1u);
  EXPECT_EQ(_store.GetCurrentBasicAvatarModel(AvatarProgress::ShownOnWidget)->Id, 2u);
}

TEST_F(AvatarRules, MigratedProgressHasNoRewardScreen) {
  SetCatalogue({{1, 5}, {2, 5}, {3, 5}});
  AddWins(4);
  const AvatarBasicMigrationModel oldRecords[]{
      {1, false, {{1, 2}}}, {2, true, {}, 555}, {3, false, {{1, 9}}}, {8, true}};
  EXPECT_EQ(MigrateBasicProgress(_store, oldRecords).size(), 3u);
  EXPECT_EQ(FormatProgress(), "1:2/5 2:5/5 3:5/5 ");
  EXPECT_EQ(_store.GetBasicModel(2)->ReceivedTimestamp, 555u);
  EXPECT_TRUE(_store.GetBasicModel(3)->Has(AvatarFlags::NeedSyncToUserProfile));
  EXPECT_EQ(_store.GetRewardScreenModel(true), nullptr);
}

TEST_F(AvatarRules, OnlyUnlockedAvatarsCanBeSelected) {
  using enum AvatarType;
  SetCatalogue({{1, 1}, {2, 1}});
  AddWins(1);
  _store.Data.SpecialModels = {{{50, 2}}};
  test::TakeEvents();
  const std::tuple<AvatarId, AvatarType, bool> selections[]{
      {2, Basic, false}, {1, Special, false}, {1, General, false}, {50, Special, true},
      {50, None, true},  {0, Special, false}, {0, Basic, true},    {1, Basic, true}};
  for (const auto& [id, type, isSelected] : selections)
    EXPECT_EQ(_store.SetUserAvatar(id, type), isSelected) << id;
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(HasSubstr("special"), R"(avatar_change {"avatar_id":0,"previous_id":50,"type":"basic"})",
                  HasSubstr(R"("avatar_id":1)")));
  EXPECT_EQ(AvatarsDataController(_saves.path).Data, _store.Data);
}

TEST_F(AvatarRules, ADamagedFileIsReportedAndKept) {
  base::WriteFileSafely(SaveFilePath(), "");
  EXPECT_EQ(_store.GetModuleSaveFile(), std::nullopt);
  base::WriteFileSafely(SaveFilePath(), "not a record");
  _log.Expect("VardSerializer");
  _log.Expect("ModuleData");
  EXPECT_THAT(AvatarsDataController(_saves.path).Data.BasicModels, IsEmpty());
  EXPECT_EQ(base::ReadText(SaveFilePath().string() + ".broken"), "not a record");
  _store.Clear();
  base::WriteFileSafely(_store.CachePath(), "a file in the folder's place");
  EXPECT_FALSE(_store.Save());
  EXPECT_THAT(test::TakeEvents(), ElementsAre(HasSubstr("no_data"), HasSubstr("parse_error"),
                                              HasSubstr("Can't create module directory")));
}

TEST_F(AvatarRules, RowsStartWithTheDefaultOrTheNewestSpecialAvatar) {
  const auto formatRows = [this](AvatarType type) {
    std::string text;
    for (const AvatarsRowData& row : CreateRowsData(_store, type, 3)) {
      for (const AvatarsCellData& cell : row)
        text += std::to_string(cell.Model.Id) + "dupl"[static_cast<int>(cell.Status)];
      text += "|";
    }
    return text;
  };
  SetCatalogue({{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}, {6, 1}});
  AddWins(1);
  EXPECT_EQ(formatRows(AvatarType::Basic), "0d1u2p|3l4l5l|6l|");
  _store.Data.SpecialModels = {{{7, 2, 100}}, {{8, 2, 100}}, {{9, 2, 200}}};
  EXPECT_EQ(formatRows(AvatarType::Special), "9u7u8u|");
}

}  // namespace
}  // namespace avatars
