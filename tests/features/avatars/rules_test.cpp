/*
 * Pins down the binary layout of the avatar records and checks the rules for catalogues, weights,
 * progress and selection without starting the game. The format tests compare a record with bytes
 * written by hand and then read those bytes back. The weight tests build AvatarWeights from
 * made-up costs. The other tests share the AvatarRules fixture: they give its store a catalogue,
 * add wins, and read the result as short text such as "1:10/10 2:3/10". The catalogue has to come
 * before the wins, because wins go to the avatars in the store. Events pile up until
 * test::TakeEvents collects them.
 */
#include <gmock/gmock.h>

#include "base/number_text.h"
#include "base/text_list.h"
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
using testing::SizeIs;

// Removes the spaces, which only group the digits for the reader, and turns each pair of digits
// into a byte: "01 0700" gives 1, 7 and 0. The digits must be valid, as value() unpacks each
// result without a check.
base::Bytes ParseHexBytes(std::string hex) {
  std::erase(hex, ' ');
  base::Bytes bytes;
  for (std::size_t position = 0; position < hex.size(); position += 2)
    bytes.push_back(base::ParseExactNumber<std::uint8_t>(hex.substr(position, 2), 16).value());
  return bytes;
}

// The parts of a serialised record in hexadecimal notation.
struct ExpectedBytes {
  // The parts are joined in this order without separators.
  std::string header, schema, marker, content;
};

// Checks both directions: the record must give exactly these bytes, and the bytes must read back
// into a record that serialises to them again. Because bytes are compared instead of records, T
// needs no equality operator.
template <class T>
void ExpectSerialisedAs(const ExpectedBytes& expected, const T& record) {
  const base::Bytes bytes =
      ParseHexBytes(expected.header + expected.schema + expected.marker + expected.content);
  EXPECT_EQ(serialization::Serialize(record), bytes);
  // If the bytes can't be read, value() ends the test here, before the last comparison.
  const T deserialised = serialization::TryDeserialize<T>(bytes).value();
  EXPECT_EQ(serialization::Serialize(deserialised), bytes);
}

// A field that changes its place, width or type changes the bytes and fails here. The ids, times
// and counts within a record differ from each other, so two swapped fields are noticed as well.
TEST(AvatarRecords, HaveAStableBinaryFormat) {
  ExpectSerialisedAs({.header = "01 0700 0100 13000000 0400 17000000 04000000",
                      .schema = "460101CD",
                      .marker = "46",
                      .content = "05000000"},
                     UserSetAvatarModel{.id = 5});
  ExpectSerialisedAs({.header = "01 0100 0100 13000000 0500 18000000 0A000000",
                      .schema = "0A0101D1CD",
                      .marker = "0A",
                      .content = "0200 07000000 09000000"},
                     AvatarsCatalogRequestModel{.ids = {7, 9}});
  const AvatarsBasicSyncModel lockedAvatar{
      .Id = 3, .ReceivedTimestamp = 100, .IsUnlocked = false, .Progress = {{test::Points, 7}}};
  ExpectSerialisedAs({.header = "01 0900 0100 13000000 1A00 2D000000 1F000000",
                      .schema = "5A0201D25B02D25C 5B0401CD02CD03C804D3CDCD 5C0201CD02CD",
                      .marker = "5A",
                      .content = "0100 03000000 64000000 00 0100 00000000 07000000 0100 0C000000 C8000000"},
                     AvatarsSyncModels{.BasicAvatars = {lockedAvatar},
                                       .SpecialAvatars = {{.Id = 12, .ReceivedTimestamp = 200}}});
  ExpectSerialisedAs({.header = "01 0500 0100 13000000 0F00 22000000 0A000000",
                      .schema = "320201D13302CF 330301CD02D003CF",
                      .marker = "32",
                      .content = "0000 2A00000000000000"},
                     UserAvatarsResponseModel{.timestamp = 42});
  ExpectSerialisedAs({.header = "01 0600 0100 13000000 0B00 1E000000 0E000000",
                      .schema = "3C0101D13D 3D0201CD02CF",
                      .marker = "3C",
                      .content = "0100 01000000 0200000000000000"},
                     UserClaimedAvatarsModel{.avatars = {{.id = 1, .obtained_at = 2}}});
}

// The content is put together from named pieces because the written order isn't that of the
// assignments: order and rules come before the id, picture and checksum.
TEST(AvatarCatalogues, HaveAStableBinaryFormat) {
  AvatarsCatalogResponseBasicAvatarModel avatar;
  avatar.avatar_id = 7;
  avatar.res = "r";
  avatar.crc = 9;
  avatar.order = 2;
  avatar.rules = {{test::Wins, 3}};
  const std::string servers = "0100 010063", avatarCount = "0100";
  const std::string order = "02000000", rules = "0100 01000000 03000000";
  // Numbers start with their lowest byte, so the id 7 becomes 07000000. A text starts with its
  // length in two bytes, so "r" becomes 0100 and then 72.
  const std::string id = "07000000", picture = "010072", checksum = "09000000";
  ExpectSerialisedAs({.header = "01 0200 0100 13000000 1600 29000000 20000000",
                      .schema = "140201D1D002D115 150504CD05D3CDCD01CD02D003CD",
                      .marker = "14",
                      .content = servers + avatarCount + order + rules + id + picture + checksum},
                     AvatarsCatalogResponseBasicModel{.cdn = {"c"}, .models = {avatar}});
  // An empty list isn't left out. Its length of zero still takes two bytes.
  const std::string noServers = "0000", noAvatars = "0000";
  ExpectSerialisedAs({.header = "01 0300 0100 13000000 1400 27000000 04000000",
                      .schema = "1E0201D1D002D11F 1F0404D3D0D001CD02D003CD",
                      .marker = "1E",
                      .content = noServers + noAvatars},
                     AvatarsCatalogResponseSpecialModel{});
  ExpectSerialisedAs({.header = "01 0400 0100 13000000 1000 23000000 04000000",
                      .schema = "280201D1D002D129 290301CD02D003CD",
                      .marker = "28",
                      .content = noServers + noAvatars},
                     AvatarsCatalogResponseGeneralModel{});
}

TEST(AvatarRecords, HaveAStableFormatInStoredFiles) {
  AvatarBasicModel avatar;
  avatar.Id = 7;
  avatar.TypeField = static_cast<int>(AvatarType::Basic);
  avatar.ReceivedTimestamp = 100;
  // The flag shows up as 2 in the stored flags, so its numeric value is part of the file format
  // and can't change without breaking saved progress.
  avatar.Set(AvatarFlags::NeedShowReward, true);
  // Three different numbers make a mix-up visible: the player has 3 of 4 wins, and the widget has
  // last shown 2.
  avatar.Progress = {{test::Wins, {.Current = 3, .Required = 4, .CurrentOnWidget = 2}}};
  const std::string progress = "0100 01000000 03000000 04000000 02000000";
  const std::string id = "07000000", type = "01000000", timestamp = "64000000", flags = "0200000000000000";
  const std::string selectedAvatar = "07000000", avatarCount = "0100";
  const std::string emptyVersion = "0000", emptyLists = "0000 0000";
  const std::string emptyValues = "0000 0000 0000 0000 0000 0000000000000000 0000000000000000";
  const std::string dataSchema = "500C 01D0 02CD 03D2CD 04D2CD 05D251 06D252 07D25B 08D0 09D0 0AD0 0BCF 0CCF";
  const std::string basicAvatarSchema = "5105 05D3CD3E 01CD 02CC 03CD 04CF";
  const std::string progressSchema = "3E03 01CD 02CD 03CD", specialAvatarSchema = "5204 01CD 02CC 03CD 04CF";
  const std::string syncSchema = "5B04 01CD 02CD 03C8 04D3CDCD";
  ExpectSerialisedAs(
      {.header = "01 0800 0100 13000000 4B00 5E000000 4C000000",
       .schema = dataSchema + basicAvatarSchema + progressSchema + specialAvatarSchema + syncSchema,
       .marker = "50",
       .content = emptyVersion + selectedAvatar + emptyLists + avatarCount + progress + id + type +
                  timestamp + flags + emptyValues},
      AvatarsDataModel{.UserAvatarId = 7, .BasicModels = {avatar}});
}

// FindErrors doesn't stop at the first problem. It joins the messages with commas and returns an
// empty text for a valid catalogue, as the first case shows.
TEST(AvatarCatalogues, ListAllTheirErrors) {
  using Catalogue = AvatarsCatalogResponseBasicModel;
  struct Case {
    // A plain function pointer is enough, because the lambdas capture nothing.
    void (*damage)(Catalogue&);
    std::string expectedErrors;
  };
  // The numbers in the messages are positions in the list, starting at 0, and not avatar ids:
  // before the damage, models 0 and 2 have the ids 1 and 3.
  const Case cases[]{
      {[](Catalogue&) {}, ""},
      {[](Catalogue& catalogue) { catalogue.cdn = {}; }, "cdn is null"},
      {[](Catalogue& catalogue) {
         // This list has entries, but none of them has any text. It gets a different message from
         // the empty list in the case above.
         catalogue.cdn = {"", ""};
       },
       "no valid cdn"},
      {[](Catalogue& catalogue) { catalogue.models[1] = {}; },
       "avatar_id is 0,res is null or empty,rules is null"},
      {[](Catalogue& catalogue) { catalogue.models[0].rules[test::Points] = 1; }, "more than one rule"},
      {[](Catalogue& catalogue) { catalogue.models[0].rules[test::Wins] = 0; }, "rule value is 0"},
      {[](Catalogue& catalogue) { catalogue.models[2] = catalogue.models[0]; },
       "models 0 and 2 have same avatar_id"},
      {[](Catalogue& catalogue) {
         // The other two avatars count wins, so model 2 is the one with the wrong type.
         catalogue.models[2].rules = {{test::Points, 5}};
         // A second mistake in the same avatar: both have to be reported, in this order.
         catalogue.models[2].order = catalogue.models[0].order;
       },
       "model 2 has wrong rule type,models 0 and 2 have same order"}};
  for (const auto& [damage, expectedErrors] : cases) {
    // Each case starts from a new catalogue, so the damage doesn't carry over. Its avatars cost
    // five wins each and have the orders 1, 2 and 3.
    Catalogue catalogue = test::MakeCatalogueWithCosts({{1, 5}, {2, 5}, {3, 5}});
    damage(catalogue);
    EXPECT_EQ(FindErrors(catalogue), expectedErrors);
  }
}

// The offset keeps ids apart from costs and from the default avatar's id: the avatar that costs 3
// has the id 103.
constexpr AvatarId AvatarIdWithCost(std::uint32_t cost) {
  return 100 + cost;
}

// Creates the weights of avatars that cost 1, 2, 3 and so on up to `highestCost`.
AvatarWeights CreateWeightsUpToCost(std::uint32_t highestCost) {
  std::vector<BasicAvatarInfo> avatars;
  // Counts down, so the cheapest-first order that the tests expect has to come from AvatarWeights.
  // A highest cost of 0 gives an empty list.
  for (std::uint32_t cost = highestCost; cost > 0; --cost)
    avatars.push_back({.Id = AvatarIdWithCost(cost), .Rules = {{test::Wins, cost}}});
  return {avatars, test::Wins};
}

// With ten avatars, the weight is 11 minus the cost: cost 1 gives 10, and cost 10 gives 1. The
// default avatar is added with the weight 7 and stands before the other avatar of that weight, at
// index 3. The sum is 62.
TEST(AvatarsOfOtherPlayers, AreWeightedByTheirCost) {
  const AvatarWeights tenAvatars = CreateWeightsUpToCost(10);
  std::vector<std::uint32_t> weights;
  for (const AvatarData& avatar : tenAvatars.Entries()) weights.push_back(avatar.Weight);
  EXPECT_THAT(weights, ElementsAre(10, 9, 8, 7, 7, 6, 5, 4, 3, 2, 1));
  EXPECT_EQ(tenAvatars.Entries()[3].Id, DefaultAvatarId);
  EXPECT_EQ(tenAvatars.Sum(), 10u + 9 + 8 + 7 + 7 + 6 + 5 + 4 + 3 + 2 + 1);
}

// By cost alone, the weights of twenty avatars run from 20 down to 1 and add up to 210. The
// default avatar adds 14, and the last weight is raised from 1 to 2, which makes 225. With ten
// avatars, in the test above, the last weight stays at 1.
TEST(AvatarsOfOtherPlayers, HaveAMinimumWeight) {
  const AvatarWeights twentyAvatars = CreateWeightsUpToCost(20);
  // The six weights from 20 to 15 come first, then the default avatar with 14.
  EXPECT_EQ(twentyAvatars.Entries()[6].Id, DefaultAvatarId);
  constexpr unsigned SumFromOneToTwenty = 210, DefaultAvatarWeight = 14;
  constexpr unsigned RaisedLastWeight = 2, LastWeightByCost = 1;
  EXPECT_EQ(twentyAvatars.Sum(),
            SumFromOneToTwenty + DefaultAvatarWeight + RaisedLastWeight - LastWeightByCost);
}

TEST(AvatarsOfOtherPlayers, AreMostlyCheap) {
  const AvatarWeights tenAvatars = CreateWeightsUpToCost(10);
  constexpr std::int64_t TournamentId = 7;
  constexpr int PlayersPerWeight = 100;
  // 62 times 100 gives 6200 players, so the expected count of an avatar is its weight times 100.
  const int playerCount = PlayersPerWeight * static_cast<int>(tenAvatars.Sum());
  std::map<AvatarId, int> avatarCounts;
  for (int player = 0; player < playerCount; ++player)
    ++avatarCounts[tenAvatars.GetPlayerAvatar("player" + std::to_string(player), TournamentId)];
  // Random draws would scatter around 1000 with a standard deviation of about 29, and around 100
  // with one of about 10. The margins of 100 and 40 leave more than three times that.
  EXPECT_NEAR(avatarCounts[AvatarIdWithCost(1)], 10 * PlayersPerWeight, 100);
  EXPECT_NEAR(avatarCounts[AvatarIdWithCost(10)], 1 * PlayersPerWeight, 40);
  // Without avatars, the default avatar is the only one left to choose.
  EXPECT_EQ(CreateWeightsUpToCost(0).GetPlayerAvatar("Ada", 1), DefaultAvatarId) << "without a catalogue";
}

TEST(AvatarsOfOtherPlayers, OnlyChangeWithTheTournament) {
  const AvatarWeights tenAvatars = CreateWeightsUpToCost(10);
  constexpr std::int64_t Tournament = 7, NextTournament = 8;
  constexpr int PlayerCount = 6200;
  int changedAvatars = 0;
  for (int player = 0; player < PlayerCount; ++player) {
    const std::string name = "player" + std::to_string(player);
    const AvatarId avatar = tenAvatars.GetPlayerAvatar(name, Tournament);
    // The same name and tournament must give the same avatar again, or a player's picture would
    // change between two looks at the leaderboard.
    ASSERT_EQ(tenAvatars.GetPlayerAvatar(name, Tournament), avatar);
    if (tenAvatars.GetPlayerAvatar(name, NextTournament) != avatar) ++changedAvatars;
  }
  // If the next tournament draws again by weight, a player gets the same avatar with a chance of
  // 434/3844, or about 11%. So about 5500 of the 6200 players should change, and the limit leaves
  // plenty of room.
  EXPECT_GT(changedAvatars, 3000);
}

// Gives each test a store in its own temporary folder, with helpers that change the store through
// the rules and describe it as text.
class AvatarRules : public test::PlatformTest {
 protected:
  // A second call acts like the arrival of a new catalogue: UpdateBasicModels merges the new list
  // with the progress that the store already has.
  void SetAvatarCosts(const test::AvatarCosts& costs) {
    UpdateBasicModels(_store, test::MakeCatalogueWithCosts(costs).models);
  }
  // Drops the list of unlocked avatars. Tests that need it call AddBasicProgress themselves.
  void AddWins(std::uint32_t count) { AddBasicProgress(_store, {{test::Wins, count}}); }
  // Lists the progress of each avatar as "ID:current/required".
  std::string FormatProgress() const {
    base::TextList avatars(' ');
    // Follows the order in the store, so the expected texts also check how a new catalogue
    // arranges the avatars.
    for (const AvatarBasicModel& avatar : _store.Data.BasicModels)
      avatars.Add("{0}:{1}/{2}", avatar.Id, avatar.GetProgress().Current, avatar.GetProgress().Required);
    return avatars.Text();
  }
  // Lists the avatars of each row, for example "0:default 1:unlocked".
  std::vector<std::string> FormatRows(AvatarType type) {
    constexpr int AvatarsInRow = 3;
    // The numeric value of a status is the index, so the names have to stand in the order of the
    // enum. A status beyond the last name makes at() throw.
    constexpr std::array StatusNames{"default", "unlocked", "started", "locked"};
    std::vector<std::string> rows;
    for (const AvatarsRowData& row : CreateRowsData(_store, type, AvatarsInRow)) {
      base::TextList avatars(' ');
      for (const AvatarsCellData& cell : row)
        avatars.Add("{0}:{1}", cell.Model.Id, StatusNames.at(static_cast<std::size_t>(cell.Status)));
      rows.push_back(avatars.Text());
    }
    return rows;
  }
  static AvatarSpecialModel MakeSpecialAvatar(AvatarId id, std::uint32_t receivedTimestamp = 0) {
    return {{.Id = id,
             .TypeField = static_cast<int>(AvatarType::Special),
             .ReceivedTimestamp = receivedTimestamp}};
  }
  base::Path SaveFilePath() const { return _store.CachePath() / "ModuleData"; }

  // Has to be declared before the store, which needs the path in its constructor and is destroyed
  // first, while the folder still exists.
  core::TemporaryFolder _saves;
  AvatarsDataController _store{_saves.path};
};

TEST_F(AvatarRules, ExcessProgressGoesToTheNextAvatar) {
  SetAvatarCosts({{1, 10}, {2, 10}, {3, 2}, {4, 5}});
  AddWins(8);
  // These avatars count wins, so the points are ignored, and zero wins change nothing. Without
  // this rule, the next numbers would be wrong.
  EXPECT_THAT(AddBasicProgress(_store, {{test::Points, 99}, {test::Wins, 0}}), IsEmpty());
  // Avatar 1 has 8 of 10 wins and takes two of these five. The other three go to avatar 2.
  AddWins(5);
  EXPECT_EQ(FormatProgress(), "1:10/10 2:3/10 3:0/2 4:0/5");
  // Drops the event for avatar 1, so that the list below holds just the avatars unlocked by the
  // last call.
  test::TakeEvents();
  // Avatars 2, 3 and 4 still need 7 + 2 + 5 = 14 wins. The other 86 have no avatar to go to and
  // are lost.
  const std::vector<AvatarModel> unlockedAvatars = AddBasicProgress(_store, {{test::Wins, 100}});
  EXPECT_THAT(unlockedAvatars, SizeIs(3));
  EXPECT_EQ(FormatProgress(), "1:10/10 2:10/10 3:2/2 4:5/5");
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(R"(avatar_get {"avatar_id":2,"avatar_score":10,"type":"Basic"})",
                          HasSubstr(R"("avatar_id":3)"), HasSubstr(R"("avatar_id":4)")));
}

TEST_F(AvatarRules, PreloadingStartsWithTheAvatarInProgress) {
  SetAvatarCosts({{1, 10}, {2, 10}, {3, 2}, {4, 5}});
  AddWins(13);
  const std::uint32_t noLockedAvatars = 0, twoLockedAvatars = 2;
  EXPECT_THAT(GetAvatarsToPreload(_store, noLockedAvatars), ElementsAre(2, 1));
  // Avatar 2, with 3 of 10 wins, comes before the unlocked avatar 1. A limit of two adds just
  // avatar 3, although avatar 4 is locked too.
  EXPECT_THAT(GetAvatarsToPreload(_store, twoLockedAvatars), ElementsAre(2, 1, 3));
}

TEST_F(AvatarRules, ANewCatalogueOnlyChangesTheCostOfAvatarsWithoutProgress) {
  constexpr AvatarId Unlocked = 1, Started = 2, NotStarted = 3, New = 5;
  SetAvatarCosts({{Unlocked, 2}, {Started, 10}, {NotStarted, 10}});
  // Unlocks the first avatar with two wins and leaves the second at 4 of 10.
  AddWins(2 + 4);
  _store.SetUserAvatar(Unlocked, AvatarType::Basic);
  SetAvatarCosts({{New, 3}, {Unlocked, 9}, {Started, 20}, {NotStarted, 4}});
  // The win goes to the avatar that was already started, although the new one now stands before
  // it. The started avatar keeps its cost of 10 instead of 20, while the one without progress
  // drops from 10 to 4.
  AddWins(1);
  EXPECT_EQ(FormatProgress(), "5:0/3 1:2/2 2:5/10 3:0/4");
  EXPECT_EQ(_store.Data.UserAvatarId, Unlocked);
}

TEST_F(AvatarRules, ANewCatalogueReplacesADamagedAvatarThatRequiresNothing) {
  constexpr AvatarId Damaged = 1;
  SetAvatarCosts({{Damaged, 10}});
  // Adds a points rule that requires nothing next to the real progress of 4 wins. The same
  // catalogue then has to build the avatar anew, and the 4 wins are lost.
  _store.GetBasicModel(Damaged)->Progress = {{test::Points, {.Required = 0}},
                                             {test::Wins, {.Current = 4, .Required = 10}}};
  SetAvatarCosts({{Damaged, 10}});
  EXPECT_EQ(FormatProgress(), "1:0/10");
}

// The removed avatar has 5 of 10 wins. The next avatar takes 3 of them, which unlocks it and makes
// its reward screen due. The other 2 don't move on, so the last avatar starts at 0 of 4.
TEST_F(AvatarRules, ProgressOfARemovedAvatarMovesToTheNextAvatar) {
  constexpr AvatarId Removed = 2, Next = 5, Last = 3;
  SetAvatarCosts({{Removed, 10}, {Last, 10}});
  AddWins(5);
  SetAvatarCosts({{Next, 3}, {Last, 4}});
  EXPECT_EQ(FormatProgress(), "5:3/3 3:0/4") << "an avatar can't take more than it costs";
  EXPECT_TRUE(_store.GetBasicModel(Next)->Has(AvatarFlags::NeedShowReward));
}

TEST_F(AvatarRules, TheDefaultAvatarReplacesASelectedAvatarThatIsRemoved) {
  constexpr AvatarId Removed = 1;
  SetAvatarCosts({{Removed, 2}});
  AddWins(2);
  _store.SetUserAvatar(Removed, AvatarType::Basic);
  SetAvatarCosts({{5, 3}});
  EXPECT_EQ(_store.Data.UserAvatarId, DefaultAvatarId);
}

TEST_F(AvatarRules, ANewAvatarIsUnlockedIfThePlayerHasItOnAnotherDevice) {
  constexpr AvatarId FromAnotherDevice = 6;
  // The synced record arrives before the catalogue knows the avatar. When the catalogue adds it,
  // the avatar is complete and keeps the time from the record. No flag is set, so it neither gets
  // a reward screen nor is uploaded again.
  _store.Data.BasicSyncModels = {{.Id = FromAnotherDevice, .ReceivedTimestamp = 777, .IsUnlocked = true}};
  SetAvatarCosts({{FromAnotherDevice, 8}});
  EXPECT_EQ(FormatProgress(), "6:8/8");
  EXPECT_EQ(_store.GetBasicModel(FromAnotherDevice)->ReceivedTimestamp, 777u);
  EXPECT_EQ(_store.GetBasicModel(FromAnotherDevice)->Flags, 0u);
}

// Three wins unlock avatar 1 and leave avatar 2 at 1 of 2, but the widget hasn't shown any of this
// yet.
TEST_F(AvatarRules, ARewardIsOnlyShownAfterTheWidgetHasShownTheProgress) {
  SetAvatarCosts({{1, 2}, {2, 2}});
  AddWins(3);
  // The widget lags behind the real progress. It stays with avatar 1 until that avatar's full
  // progress has been shown, and then moves on to avatar 2.
  const auto findAvatarOnWidget = [this] {
    return _store.GetCurrentBasicAvatarModel(AvatarProgress::ShownOnWidget);
  };
  const bool evenIfNotYetOnWidget = false;
  const auto findRewardShownOnWidget = [this] { return _store.GetRewardScreenModel(evenIfNotYetOnWidget); };
  EXPECT_EQ(test::FindAvatarInProgress(_store)->Id, 2u);
  EXPECT_EQ(findRewardShownOnWidget(), nullptr);
  EXPECT_EQ(test::FindPendingReward(_store)->Id, 1u);
  findAvatarOnWidget()->UpdateLastWidgetProgress();
  EXPECT_EQ(findRewardShownOnWidget()->Id, 1u);
  EXPECT_EQ(findAvatarOnWidget()->Id, 2u);
}

TEST_F(AvatarRules, MigratedProgressHasNoRewardScreen) {
  SetAvatarCosts({{1, 5}, {2, 5}, {3, 5}});
  AddWins(4);
  // The old records win over the current progress: avatar 1 goes from 4 wins back to 2. The 9 wins
  // of avatar 3 are capped at its cost of 5, which unlocks it. The result also lists avatar 1,
  // which is still locked.
  const AvatarBasicMigrationModel oldRecords[]{{.Id = 1, .Progress = {{test::Wins, 2}}},
                                               {.Id = 2, .IsUnlocked = true, .ReceivedTimestamp = 555},
                                               {.Id = 3, .Progress = {{test::Wins, 9}}},
                                               {.Id = 8, .IsUnlocked = true}};
  const std::vector<AvatarModel> migratedAvatars = MigrateBasicProgress(_store, oldRecords);
  EXPECT_THAT(migratedAvatars, SizeIs(3)) << "the catalogue doesn't list number 8";
  EXPECT_EQ(FormatProgress(), "1:2/5 2:5/5 3:5/5");
  EXPECT_EQ(_store.GetBasicModel(2)->ReceivedTimestamp, 555u);
  // A migrated avatar still has to reach the server, even though it gets no reward screen.
  EXPECT_TRUE(_store.GetBasicModel(3)->Has(AvatarFlags::NeedSyncToUserProfile));
  EXPECT_EQ(test::FindPendingReward(_store), nullptr);
}

TEST_F(AvatarRules, OnlyUnlockedAvatarsCanBeSelected) {
  using enum AvatarType;
  constexpr AvatarId Unlocked = 1, Locked = 2, OwnedSpecial = 50;
  SetAvatarCosts({{Unlocked, 1}, {Locked, 1}});
  AddWins(1);
  _store.Data.SpecialModels = {MakeSpecialAvatar(OwnedSpecial)};
  EXPECT_TRUE(_store.SetUserAvatar(OwnedSpecial, Special));
  // Depends on the line above: the type doesn't matter for an avatar that is already selected.
  EXPECT_TRUE(_store.SetUserAvatar(OwnedSpecial, None)) << "it is already selected";
  EXPECT_FALSE(_store.SetUserAvatar(Locked, Basic));
  // The type has to match the list that holds the avatar, even if the id is unlocked.
  for (const AvatarType wrongType : {Special, General})
    EXPECT_FALSE(_store.SetUserAvatar(Unlocked, wrongType)) << base::NameOf(wrongType);
  EXPECT_FALSE(_store.SetUserAvatar(DefaultAvatarId, Special));
  EXPECT_TRUE(_store.SetUserAvatar(DefaultAvatarId, Basic));
  EXPECT_TRUE(_store.SetUserAvatar(Unlocked, Basic));
}

TEST_F(AvatarRules, ANewSelectionIsReportedAndSaved) {
  constexpr AvatarId OwnedSpecial = 50;
  _store.Data.SpecialModels = {MakeSpecialAvatar(OwnedSpecial)};
  test::TakeEvents();
  _store.SetUserAvatar(OwnedSpecial, AvatarType::Special);
  _store.SetUserAvatar(DefaultAvatarId, AvatarType::Basic);
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(R"(avatar_change {"avatar_id":50,"previous_id":0,"type":"special"})",
                          R"(avatar_change {"avatar_id":0,"previous_id":50,"type":"basic"})"));
  // A second store reads the same folder, so this compares what was really written with the data
  // in memory.
  const AvatarsDataModel savedData = AvatarsDataController(_saves.path).Data;
  EXPECT_EQ(savedData, _store.Data);
}

TEST_F(AvatarRules, ADamagedFileIsReportedAndKept) {
  base::WriteFileSafely(SaveFilePath(), "");
  EXPECT_EQ(_store.GetModuleSaveFile(), std::nullopt);
  base::WriteFileSafely(SaveFilePath(), "not a record");
  // The constructor below reads the file, so the expected log entries have to be announced before
  // it.
  _log.Expect("VardSerializer");
  _log.Expect("ModuleData");
  const AvatarsDataController reloadedStore(_saves.path);
  EXPECT_THAT(reloadedStore.Data.BasicModels, IsEmpty());
  EXPECT_EQ(base::ReadText(SaveFilePath().string() + ".broken"), "not a record");
  // Both files are reported, in the order in which they were read: the empty one has no data, and
  // the other can't be parsed.
  EXPECT_THAT(test::TakeEvents(), ElementsAre(HasSubstr("no_data"), HasSubstr("parse_error")));
}

TEST_F(AvatarRules, SavingFailsIfTheFolderCannotBeCreated) {
  _store.Clear();
  // A file at the folder's path keeps the folder from being created. Clear has to run first, as a
  // file can't be written where a folder stands.
  base::WriteFileSafely(_store.CachePath(), "a file in the folder's place");
  EXPECT_FALSE(_store.Save());
  EXPECT_THAT(test::TakeEvents(), ElementsAre(HasSubstr("Can't create module directory")));
}

TEST_F(AvatarRules, RowsStartWithTheDefaultOrTheNewestSpecialAvatar) {
  SetAvatarCosts({{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}, {6, 1}});
  AddWins(1);
  // The default avatar takes the first cell, so six avatars fill rows of 3, 3 and 1. Avatar 2
  // counts as started because it is next in line, even with no wins yet.
  EXPECT_THAT(FormatRows(AvatarType::Basic),
              ElementsAre("0:default 1:unlocked 2:started", "3:locked 4:locked 5:locked", "6:locked"));
  _store.Data.SpecialModels = {MakeSpecialAvatar(7, 100), MakeSpecialAvatar(8, 100),
                               MakeSpecialAvatar(9, 200)};
  // There is no default avatar in this list. The newest avatar comes first, and avatars with the
  // same time keep their order.
  EXPECT_THAT(FormatRows(AvatarType::Special), ElementsAre("9:unlocked 7:unlocked 8:unlocked"));
}

}  // namespace
}  // namespace avatars
