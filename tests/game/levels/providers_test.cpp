#include "base/terms/keys.h"
#include "game/levels/fast_giant_delete_controller.h"
#include "game/levels/ios_levels_pack_resolver.h"
#include "game/levels/level_order.h"
#include "game/levels/live_ops_level_locker.h"
#include "game/levels/next_level_providers.h"
#include "tests/game/levels/levels_fixture.h"

namespace game::tests {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

class ProvidersTest : public LevelsTest {
 protected:
  // Creates `count` levels for each of the difficulties.
  Provider& Open(std::initializer_list<LevelDifficulty> difficulties, int count) {
    std::vector<BoardCollectionSettings> collections;
    for (const LevelDifficulty difficulty : difficulties)
      collections.push_back(Collection(difficulty, count));
    _storage = std::make_unique<BoardStorage>(std::move(collections));
    _provider = std::make_unique<Provider>(
        BoardStorageProvider::Storages{{GameMode::Classic, _storage.get()}}, _excluded, _difficulties);
    return *_provider;
  }

  std::unique_ptr<BoardStorage> _storage;
  std::unique_ptr<Provider> _provider;
};

TEST_F(ProvidersTest, DealNoLevelTwiceUntilAllWerePlayed) {
  Provider& levels = Open({LevelDifficulty::Hard}, 50);
  const auto deal = [&](GameType type) {
    return levels.TryGetLevelData(GameMode::Classic, LevelDifficulty::Hard, type)->LevelId;
  };
  const auto dealt = [&] {
    return _excluded.GetExcludedLevels(GameMode::Classic, LevelDifficulty::Hard, GameType::Default);
  };
  std::set<int> ids;
  for (int i = 0; i < 50; ++i) ids.insert(deal(GameType::Default));
  EXPECT_THAT(ids, SizeIs(50));
  deal(GameType::LiveOps);  // event levels are remembered separately
  EXPECT_THAT(dealt(), SizeIs(50));
  const int again = deal(GameType::Default);
  EXPECT_THAT(dealt(), ElementsAre(again));
}

TEST_F(ProvidersTest, KnowWhatThereIs) {
  Provider& levels = Open({LevelDifficulty::Easy, LevelDifficulty::Fast, LevelDifficulty::Legend}, 1);
  EXPECT_THAT(levels.GetAvailableDifficulties(GameMode::Classic),
              ElementsAre(LevelDifficulty::Easy, LevelDifficulty::Legend));
  EXPECT_FALSE(levels.TryGetLevelData(GameMode::Classic, LevelDifficulty::Hard, GameType::Default));
  EXPECT_FALSE(levels.TryGetLevelData(GameMode::Killer, LevelDifficulty::Easy, GameType::Default));
  EXPECT_EQ(levels.GetFirstLevelId(GameMode::Killer, LevelDifficulty::Easy), -1);
}

TEST_F(ProvidersTest, SayWhatIsMissingToThoseWhoCountOnALevel) {
  ILevelProvider& levels = Open({LevelDifficulty::Easy}, 1);
  const auto says = [](const char* text) {
    return testing::ThrowsMessage<std::invalid_argument>(testing::StrEq(text));
  };
  EXPECT_EQ(levels.GetLevelData(GameMode::Classic, {.id = 1}).LevelId, 1);
  EXPECT_THAT([&] { levels.GetLevelData(GameMode::Classic, {.id = 2}); }, says("Level not found."));
  EXPECT_THAT([&] { levels.GetLevelData(GameMode::Killer, {.id = 1}); }, says("Game mode not found"));
  EXPECT_THAT([&] { levels.GetLevelData(GameMode::Classic, LevelDifficulty::Hard, GameType::Default); },
              says("Level with difficulty \"Hard\" not found."));
}

TEST_F(ProvidersTest, OfferTheNearestDifficultyWhenAllLevelsOfOneAreLost) {
  Provider& levels = Open(
      {LevelDifficulty::Easy, LevelDifficulty::Medium, LevelDifficulty::Hard, LevelDifficulty::Expert}, 20);
  for (const auto& [lost, instead] : {std::pair("Hard.vdr", LevelDifficulty::Medium),
                                      {"Medium.vdr", LevelDifficulty::Easy},
                                      {"Easy.vdr", LevelDifficulty::Expert}}) {
    base::WriteFileSafely(_folder.path / lost, "no package");
    _log.Expect(lost);
    EXPECT_EQ(levels.GetLevelData(GameMode::Classic, LevelDifficulty::Hard, GameType::Default).Difficulty,
              instead);
  }
}

TEST_F(ProvidersTest, OfTheOldPackHaveItsDifficultiesAndNoOrder) {
  _pack = LevelsPack::Old;
  Provider& levels =
      Open({LevelDifficulty::Easy, LevelDifficulty::Fast, LevelDifficulty::Evil, LevelDifficulty::Legend}, 1);
  EXPECT_THAT(levels.GetAvailableDifficulties(GameMode::Classic),
              ElementsAre(LevelDifficulty::Easy, LevelDifficulty::Fast));
  const test::TestConfig config("level_order", 1);
  EXPECT_EQ(LevelOrderController(config, false, _difficulties).LevelOrder(), LevelOrder::Default);
  EXPECT_THAT(_project.events.sent.back(), HasSubstr("level_order parameter cannot be applied"));
}

TEST_F(LevelsTest, StayThoseOfTheStoredPackUntilOldGamesAreTakenOver) {
  const auto start = [this](bool hasOldGames) {
    LevelDataUtilsSerializationController file(_folder.path / "level_data_utils.dat", _store);
    LevelDataUtils difficulties(file,
                                [&] { return IosLevelsPackResolver(file).GetLevelsPack({hasOldGames}); });
    const LevelsPack pack = difficulties.GetLevelsPack();
    return std::pair(pack, difficulties.ExtremeLevelUnixTimestamp());
  };
  EXPECT_EQ(start(true), std::pair(LevelsPack::Old, std::int64_t{0}));
  IosLevelsPackResolver(_packFile).UseLevelPack(LevelsPack::IosAbDiff6);
  EXPECT_EQ(start(true), std::pair(LevelsPack::IosAbDiff6, std::int64_t{0}));
  const auto changed = std::pair(LevelsPack::DefaultExtreme, base::ToUnixTimestamp(_runtime.clock->UtcNow()));
  EXPECT_EQ(start(false), changed);
  static_cast<base::SimulatedClock&>(*_runtime.clock).Advance(60);
  EXPECT_EQ(start(false), changed);
  EXPECT_THAT(_project.events.sent,
              ElementsAre(R"(database_info {"type":"old_native"})", R"(database_info {"type":"ab_diff_6"})",
                          R"(database_info {"type":"default_extreme"})"));
}

TEST_F(ProvidersTest, InSequenceBeginAgainAfterTheLastLevel) {
  Provider& levels = Open({LevelDifficulty::Medium, LevelDifficulty::Hard}, 2);
  const auto next = [&](LevelDifficulty difficulty) {
    // A new provider for each level must continue at the stored position.
    SequentialLevelProvider days(_store, levels, base::KeyValueConsts::DcLevelUsedKey);
    const auto level = days.GetNextLevel(GameType::DailyChallenge, GameMode::Classic, difficulty);
    return level ? std::pair(level->Difficulty, level->LevelId) : std::pair(LevelDifficulty::Undefined, 0);
  };
  for (const int id : {1, 2, 1, 2})
    EXPECT_EQ(next(LevelDifficulty::Hard), std::pair(LevelDifficulty::Hard, id));
  EXPECT_EQ(next(LevelDifficulty::Legend), std::pair(LevelDifficulty::Hard, 1)) << "the next easier one";
  EXPECT_EQ(next(LevelDifficulty::Easy), std::pair(LevelDifficulty::Undefined, 0)) << "there is none below";
  EXPECT_EQ(_store.GetValue<std::string>("dailyChallengeLevelProviderLevelsUsed"),
            R"({"Classic":{"Hard":2}})");
}

TEST_F(ProvidersTest, OfEventsKeepWhatEachEventDealt) {
  Provider& levels = Open({LevelDifficulty::Easy}, 2);
  const base::Path file = _folder.path / "ex.dat";
  EventRandomLevelProvider events(levels, file);
  const auto deal = [&](int event) {
    events.SetEventId(event);
    return events.GetNextLevel(GameType::EventsLimited, GameMode::Classic, LevelDifficulty::Medium)
        .value()
        .LevelId;
  };
  const int first = deal(7), other = deal(8), second = deal(7);
  EXPECT_NE(first, second);
  const auto dealtBy = [&](int event) {
    EventsExcludeLevelsStorage storage(file);
    storage.SetEventId(event);
    return storage.GetExcludedLevels(GameMode::Classic, LevelDifficulty::Easy, GameType::Default);
  };
  EXPECT_THAT(dealtBy(7), ElementsAre(first, second));
  EXPECT_THAT(dealtBy(9), SizeIs(0));

  auto& clock = static_cast<base::SimulatedClock&>(*_runtime.clock);
  clock.Advance(30 * 24 * 3600);
  EXPECT_THAT(dealtBy(8), ElementsAre(other)) << "30 days to the second";
  clock.Advance(1);
  EXPECT_THAT(dealtBy(8), SizeIs(0));
}

TEST_F(ProvidersTest, InAFixedOrderWaitUntilTheLevelIsSolved) {
  Provider& levels = Open({LevelDifficulty::Easy, LevelDifficulty::Legend}, 9);
  const base::Path list = _folder.path / "easy.dat";
  base::WriteFileSafely(list, *serialization::Serialize(serialization::LevelOrderData{{5, 3, 8}}));
  LevelEventsProvider events;
  LevelOrderProvider order(levels, LevelOrderSerializationController({{LevelDifficulty::Easy, list}}),
                           {_folder.path / "diff_order.dat", _excluded, events});
  const auto next = [&] {
    return order.TryGetLevelData(GameMode::Classic, LevelDifficulty::Easy, GameType::Default)->LevelId;
  };
  const auto solve = [&](int id) { events.LevelFinished.Invoke(true, nullptr, {.LevelId = id}, {}); };
  struct Day final : ILevelMetaInfo {
    base::GameType GameType() const override { return base::GameType::DailyChallenge; }
  } day;
  EXPECT_EQ(next(), 5);
  solve(3);
  events.LevelFinished.Invoke(false, nullptr, {.LevelId = 5}, {});
  events.LevelFinished.Invoke(true, &day, {.LevelId = 5}, {});
  events.LevelFinished.Invoke(true, nullptr, {.Mode = GameMode::Killer, .LevelId = 5}, {});
  EXPECT_EQ(order.GetLevelData(GameMode::Classic, {.id = 9, .difficulty = LevelDifficulty::Easy}).LevelId, 5);
  for (const int id : {5, 3, 8}) {
    EXPECT_EQ(next(), id);
    solve(id);
  }
  EXPECT_EQ(next(), 5);
  EXPECT_THAT(_excluded.GetExcludedLevels(GameMode::Classic, LevelDifficulty::Easy, GameType::Default),
              ElementsAre(5))
      << "a new round forgets the old one";
  EXPECT_TRUE(order.TryGetLevelData(GameMode::Classic, LevelDifficulty::Legend, GameType::Default))
      << "without a list at random";
}

TEST_F(ProvidersTest, TakeTheOrderThatIsConfigured) {
  for (const auto& [value, isDisabled, order, isReported] : {std::tuple(1, false, LevelOrder::Line1, false),
                                                             {2, false, LevelOrder::Line2, false},
                                                             {3, false, LevelOrder::Default, false},
                                                             {-1, false, LevelOrder::Default, true},
                                                             {1, true, LevelOrder::Default, false}}) {
    const test::TestConfig config("level_order", value);
    _difficulties.GetLevelsPack();  // the first call sends an event
    _project.events.sent.clear();
    EXPECT_EQ(LevelOrderController(config, isDisabled, _difficulties).LevelOrder(), order) << value;
    EXPECT_EQ(!_project.events.sent.empty(), isReported) << value;
  }
}

TEST_F(ProvidersTest, MakeUpForTwoLostDifficultiesOnce) {
  struct {
    int fast, giant;
    LevelDifficulty offered;
  } const cases[] = {
      {5, 2, LevelDifficulty::Extreme}, {3, 0, LevelDifficulty::Easy}, {0, 0, LevelDifficulty::Undefined}};
  for (const auto& player : cases) {
    base::DeleteFile(_folder.path / "fg_deleted.dat");
    base::DeleteFile(_folder.path / "hints.dat");
    int forgotten = 0;
    for (int start = 0; start < 2; ++start) {
      HintsData hints;
      HintsDataSerializationController hintsFile(_folder.path / "hints.dat", hints);
      FastGiantDeleteController removal(_folder.path / "fg_deleted.dat",
                                        {hints,
                                         [&](LevelDifficulty played, base::DateTime since) {
                                           EXPECT_EQ(since, base::DateTime(2026, 1, 24, 12));
                                           return played == LevelDifficulty::Fast ? player.fast
                                                                                  : player.giant;
                                         },
                                         [&] { ++forgotten; }});
      removal.TryToDeleteFastGiant();
      EXPECT_EQ(hints.HintsCount(), 3);
      EXPECT_TRUE(removal.NeedShowPopup());
      EXPECT_EQ(removal.OpenDifficulty(), player.offered);
    }
    EXPECT_EQ(forgotten, 1);
  }
}

TEST_F(LevelsTest, HintsOfThePlayerLast) {
  const auto start = [this](auto play) {
    HintsData hints;
    HintsDataSerializationController file(_folder.path / "hints.dat", hints);
    play(hints, file);
    return hints.HintsCount();
  };
  start([](HintsData& hints, auto&) { hints.UseHint(); });
  EXPECT_EQ(start([](auto&, auto& file) { file.AddCompensation(2, 4); }), 2);
  start([](HintsData& hints, auto& file) {
    EXPECT_EQ(file.LastHintsCompensationArraySize(), 4);
    hints.UseHint();
  });
  const auto untouched = [](auto&, auto&) {};
  EXPECT_EQ(start(untouched), 1);
  start([](HintsData& hints, auto&) { hints.AddHints(70000); });
  EXPECT_EQ(start(untouched), 65535);

  // In this file, field 2 (9 gifts received) is stored before field 1 (3 hints).
  base::WriteFileSafely(_folder.path / "hints.dat",
                        base::Bytes{1, 4, 0, 1, 0,  19, 0, 0,   0, 6,   0,  25, 0, 0, 0,
                                    4, 0, 0, 0, 40, 2,  2, 203, 1, 203, 40, 9,  0, 3, 0});
  EXPECT_EQ(start([](auto&, auto& file) { EXPECT_EQ(file.LastHintsCompensationArraySize(), 9); }), 3);
}

TEST_F(ProvidersTest, TheLockerKeepsThePuzzlesOfOneEvent) {
  LiveOpsLevelLocker locker(_store, Open({LevelDifficulty::Hard}, 9));
  locker.LockLevel(11, 3, Deal(1));
  for (const auto& [number, id] : {std::pair{3, 5}, {4, 99}, {3, 6}}) locker.LockLevel(12, number, Deal(id));
  EXPECT_EQ(_store.GetValue<core::Json>("liveopsLevelProviderLevelsLocked").ToText(),
            R"({"_lockedLevelInfo":{"12":[{"Mode":0,"Difficulty":2,"EventLevelId":3,"LevelId":6},)"
            R"({"Mode":0,"Difficulty":2,"EventLevelId":4,"LevelId":99}]}})");
  EXPECT_EQ(locker.TryGetLockedLevel(12, 3).value().LevelId, 6);
  EXPECT_FALSE(locker.TryGetLockedLevel(11, 3));
  EXPECT_FALSE(locker.TryGetLockedLevel(12, 4)) << "there is no such puzzle";
}

}  // namespace
}  // namespace game::tests
