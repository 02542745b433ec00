#include "base/terms/keys.h"
#include "core/config_controller.h"
#include "game/levels/fast_giant_delete_controller.h"
#include "game/levels/level_order.h"
#include "game/levels/next_level_providers.h"
#include "tests/game/levels/levels_fixture.h"

namespace game::tests {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

class ProvidersTest : public LevelsTest {
 protected:
  // `count` levels of each of these difficulties.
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
  deal(GameType::LiveOps);  // remembers its own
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

TEST_F(ProvidersTest, InSequenceBeginAgainAfterTheLastLevel) {
  Provider& levels = Open({LevelDifficulty::Medium, LevelDifficulty::Hard}, 2);
  const auto next = [&](LevelDifficulty difficulty) {
    // A new one each time: where it stands has to come from the store.
    SequentialLevelProvider days(_store, levels, base::KeyValueConsts::DcLevelUsedKey);
    const auto level = days.GetNextLevel(GameType::DailyChallenge, GameMode::Classic, difficulty);
    return level ? std::pair(level->Difficulty, level->LevelId) : std::pair(LevelDifficulty::Undefined, 0);
  };
  for (const int id : {1, 2, 1, 2})
    EXPECT_EQ(next(LevelDifficulty::Hard), std::pair(LevelDifficulty::Hard, id));
  EXPECT_EQ(next(LevelDifficulty::Legend), std::pair(LevelDifficulty::Hard, 1)) << "the next easier one";
  EXPECT_EQ(next(LevelDifficulty::Easy), std::pair(LevelDifficulty::Undefined, 0)) << "there is none below";
}

TEST_F(ProvidersTest, OfEventsKeepWhatEachEventDealt) {
  Provider& levels = Open({LevelDifficulty::Easy}, 1);
  const base::Path file = _folder.path / "ex.dat";
  EventRandomLevelProvider events(levels, file);
  const auto deal = [&](int event) {
    events.SetEventId(event);
    return events.GetNextLevel(GameType::EventsLimited, GameMode::Classic, LevelDifficulty::Medium)
        .has_value();
  };
  EXPECT_TRUE(deal(7));
  EXPECT_TRUE(deal(8));
  const auto dealtBy = [&](int event) {
    EventsExcludeLevelsStorage storage(file);
    storage.SetEventId(event);
    return storage.GetExcludedLevels(GameMode::Classic, LevelDifficulty::Easy, GameType::Default);
  };
  EXPECT_THAT(dealtBy(7), ElementsAre(1));
  EXPECT_THAT(dealtBy(9), SizeIs(0));

  auto& clock = static_cast<base::SteppedClock&>(*_runtime.clock);
  clock.Advance(30 * 24 * 3600);
  EXPECT_THAT(dealtBy(8), ElementsAre(1)) << "30 days to the second";
  clock.Advance(1);
  EXPECT_THAT(dealtBy(8), SizeIs(0));
}

TEST_F(ProvidersTest, InAFixedOrderWaitUntilTheLevelIsSolved) {
  Provider& levels = Open({LevelDifficulty::Easy, LevelDifficulty::Legend}, 9);
  const base::Path list = _folder.path / "easy.dat";
  base::WriteFileSafely(list, *serialization::Serialize(serialization::LevelOrderData{{5, 3, 8}}));
  base::GlobalSignals signals;
  LevelOrderProvider order(levels, LevelOrderSerializationController({{LevelDifficulty::Easy, list}}),
                           {_folder.path / "diff_order.dat", _excluded, signals});
  const auto next = [&] {
    return order.TryGetLevelData(GameMode::Classic, LevelDifficulty::Easy, GameType::Default)->LevelId;
  };
  const auto solve = [&](int id, GameType type = GameType::Default) {
    signals.LevelResolved.Invoke({std::to_string(id), 0, 0, LevelDifficulty::Easy, type});
  };
  EXPECT_EQ(next(), 5);
  solve(3);
  solve(5, GameType::DailyChallenge);
  EXPECT_EQ(next(), 5);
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

struct Config final : core::IConfigController {
  bool IsConfigLoaded() const override { return true; }
  std::string GetParamDictionaryJson() const override { return values.ToText(); }
  const core::Json* FindValue(std::string_view key) const override { return values.Find(key); }
  void ReportUnreadable(std::string_view) const override {}
  core::Json values;
};

TEST_F(ProvidersTest, TakeTheOrderThatIsConfigured) {
  for (const auto& [value, isDisabled, order, isReported] : {std::tuple(1, false, LevelOrder::Line1, false),
                                                             {2, false, LevelOrder::Line2, false},
                                                             {3, false, LevelOrder::Default, false},
                                                             {-1, false, LevelOrder::Default, true},
                                                             {1, true, LevelOrder::Default, false}}) {
    Config config;
    config.values = core::Json::Object{{"level_order", value}};
    _difficulties.GetLevelsPack();  // reports itself the first time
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
  EXPECT_EQ(start([](HintsData& hints, auto&) { hints.AddHints(70000); }), 65535);
}

}  // namespace
}  // namespace game::tests
