#include "base/terms/keys.h"
#include "game/levels/difficulty/fast_giant_delete_controller.h"
#include "game/levels/difficulty/ios_levels_pack_resolver.h"
#include "game/levels/selection/level_order.h"
#include "game/levels/selection/level_order_controller.h"
#include "game/levels/selection/live_ops_level_locker.h"
#include "game/levels/selection/next_level_providers.h"
#include "tests/game/levels/levels_fixture.h"

namespace game::tests {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

class ProvidersTest : public LevelsTest {
 protected:
  // Creates `count` levels for each of the difficulties.
  Provider& CreateProvider(std::initializer_list<LevelDifficulty> difficulties, int count,
                           LevelsPack pack = LevelsPack::DefaultExtreme) {
    std::vector<BoardCollectionSettings> collections;
    for (const LevelDifficulty difficulty : difficulties)
      collections.push_back(CreateCollection(difficulty, count));
    _storage = std::make_unique<BoardStorage>(std::move(collections));
    _provider =
        std::make_unique<Provider>(BoardStorageProvider::Storages{{GameMode::Classic, _storage.get()}},
                                   _excluded, pack == LevelsPack::Old ? _oldDifficulties : _difficulties);
    return *_provider;
  }

  std::unique_ptr<BoardStorage> _storage;
  std::unique_ptr<Provider> _provider;
};

TEST_F(ProvidersTest, NoLevelIsRepeatedUntilAllWerePlayed) {
  constexpr int LevelCount = 50;
  Provider& levels = CreateProvider({LevelDifficulty::Hard}, LevelCount);
  const auto selectLevel = [&](GameType type) {
    return levels.TryGetLevelData(GameMode::Classic, LevelDifficulty::Hard, type)->LevelId;
  };
  const auto playedLevels = [&] {
    return _excluded.GetExcludedLevels(GameMode::Classic, LevelDifficulty::Hard, GameType::Default);
  };
  std::set<int> ids;
  for (int i = 0; i < LevelCount; ++i) ids.insert(selectLevel(GameType::Default));
  EXPECT_THAT(ids, SizeIs(LevelCount));
  selectLevel(GameType::LiveOps);  // event levels are counted separately
  EXPECT_THAT(playedLevels(), SizeIs(LevelCount));
  const int repeatedId = selectLevel(GameType::Default);
  EXPECT_THAT(playedLevels(), ElementsAre(repeatedId));
}

TEST_F(ProvidersTest, OnlySupportedDifficultiesWithLevelsAreAvailable) {
  constexpr int LevelsPerDifficulty = 1, NoLevel = -1;
  Provider& levels = CreateProvider({LevelDifficulty::Easy, LevelDifficulty::Fast, LevelDifficulty::Legend},
                                    LevelsPerDifficulty);
  EXPECT_THAT(levels.GetAvailableDifficulties(GameMode::Classic),
              ElementsAre(LevelDifficulty::Easy, LevelDifficulty::Legend))
      << "the fast difficulty was removed from the game";
  EXPECT_FALSE(levels.TryGetLevelData(GameMode::Classic, LevelDifficulty::Hard, GameType::Default));
  EXPECT_FALSE(levels.TryGetLevelData(GameMode::Killer, LevelDifficulty::Easy, GameType::Default));
  EXPECT_EQ(levels.GetFirstLevelId(GameMode::Killer, LevelDifficulty::Easy), NoLevel);
}

TEST_F(ProvidersTest, RequestForAMissingLevelThrowsTheReason) {
  ILevelProvider& levels = CreateProvider({LevelDifficulty::Easy}, 1);
  const auto throwsMessage = [](const char* message) {
    return testing::ThrowsMessage<std::invalid_argument>(testing::StrEq(message));
  };
  EXPECT_EQ(levels.GetLevelData(GameMode::Classic, {.id = 1}).LevelId, 1);
  EXPECT_THAT([&] { levels.GetLevelData(GameMode::Classic, {.id = 2}); }, throwsMessage("Level not found."));
  EXPECT_THAT([&] { levels.GetLevelData(GameMode::Killer, {.id = 1}); },
              throwsMessage("Game mode not found"));
  EXPECT_THAT([&] { levels.GetLevelData(GameMode::Classic, LevelDifficulty::Hard, GameType::Default); },
              throwsMessage("Level with difficulty \"Hard\" not found."));
}

TEST_F(ProvidersTest, DifficultyWithADamagedPackIsReplacedByTheNearestOne) {
  Provider& levels = CreateProvider(
      {LevelDifficulty::Easy, LevelDifficulty::Medium, LevelDifficulty::Hard, LevelDifficulty::Expert}, 20);
  struct Step {
    const char* damagedPack;  // in addition to the packs of the previous steps
    LevelDifficulty replacement;
  };
  const Step steps[] = {{"Hard.vdr", LevelDifficulty::Medium},
                        {"Medium.vdr", LevelDifficulty::Easy},
                        {"Easy.vdr", LevelDifficulty::Expert}};
  for (const auto& [damagedPack, replacement] : steps) {
    base::WriteFileSafely(_folder.path / damagedPack, "no package");
    _log.Expect(damagedPack);
    const LevelConfig level =
        levels.GetLevelData(GameMode::Classic, LevelDifficulty::Hard, GameType::Default);
    EXPECT_EQ(level.Difficulty, replacement);
  }
}

TEST_F(ProvidersTest, OldPackHasItsOwnDifficulties) {
  Provider& levels = CreateProvider(
      {LevelDifficulty::Easy, LevelDifficulty::Fast, LevelDifficulty::Evil, LevelDifficulty::Legend}, 1,
      LevelsPack::Old);
  EXPECT_THAT(levels.GetAvailableDifficulties(GameMode::Classic),
              ElementsAre(LevelDifficulty::Easy, LevelDifficulty::Fast));
}

TEST_F(ProvidersTest, OldPackCannotHaveAFixedLevelOrder) {
  constexpr bool IsAlwaysDisabled = false;
  const test::TestConfig config("level_order", 1);
  EXPECT_EQ(LevelOrderController(config, IsAlwaysDisabled, _oldDifficulties).LevelOrder(),
            LevelOrder::Default);
  EXPECT_THAT(_project.events.sent.back(), HasSubstr("level_order parameter cannot be applied"));
}

// Tests which level pack is selected for players of our old iOS app.
class IosLevelsPackTest : public LevelsTest {
 protected:
  enum class OldSavedGames { NotImported, Imported };

  LevelsPack SelectPackAtStartup(OldSavedGames oldSavedGames) {
    LevelDataUtilsSerializationController file(_path, _store);
    const bool mustKeepOldPack = oldSavedGames == OldSavedGames::NotImported;
    const LevelsPack pack =
        IosLevelsPackResolver(file).GetLevelsPack({.DisabledForMigration = mustKeepOldPack});
    file.RecordLevelsPack(pack);
    return pack;
  }
  std::int64_t LoadStartOfExtremeLevels() const {
    return LevelDataUtilsSerializationController(_path, _store).ExtremeLevelsEnableFrom();
  }
  const base::Path _path = _folder.path / "level_data_utils.dat";
};

TEST_F(IosLevelsPackTest, StoredPackIsUsedUntilOldSavedGamesAreImported) {
  EXPECT_EQ(SelectPackAtStartup(OldSavedGames::NotImported), LevelsPack::Old);
  LevelDataUtilsSerializationController file(_path, _store);
  IosLevelsPackResolver(file).UseLevelPack(LevelsPack::IosAbDiff6);
  EXPECT_EQ(SelectPackAtStartup(OldSavedGames::NotImported), LevelsPack::IosAbDiff6);
  for (int start = 0; start < 2; ++start)
    EXPECT_EQ(SelectPackAtStartup(OldSavedGames::Imported), LevelsPack::DefaultExtreme);
  EXPECT_THAT(_project.events.sent,
              ElementsAre(R"(database_info {"type":"old_native"})", R"(database_info {"type":"ab_diff_6"})",
                          R"(database_info {"type":"default_extreme"})"))
      << "each change of the pack is reported once";
}

TEST_F(IosLevelsPackTest, TimeOfTheFirstStartWithExtremeLevelsIsStored) {
  EXPECT_EQ(SelectPackAtStartup(OldSavedGames::NotImported), LevelsPack::Old);
  EXPECT_EQ(LoadStartOfExtremeLevels(), 0);
  const std::int64_t firstStart = base::ToUnixTimestamp(_runtime.clock->UtcNow());
  EXPECT_EQ(SelectPackAtStartup(OldSavedGames::Imported), LevelsPack::DefaultExtreme);
  AdvanceClock(60);
  SelectPackAtStartup(OldSavedGames::Imported);
  EXPECT_EQ(LoadStartOfExtremeLevels(), firstStart);
}

// Daily challenges use the levels in the order of their ids.
class SequentialLevelsTest : public ProvidersTest {
 protected:
  using LevelKey = std::pair<LevelDifficulty, int>;

  // Creates a new provider for each level, as if the game was restarted.
  std::optional<LevelKey> SelectNextLevel(LevelDifficulty difficulty) {
    SequentialLevelProvider provider(_store, _levels, base::KeyValueConsts::DcLevelUsedKey);
    const auto level = provider.GetNextLevel(GameType::DailyChallenge, GameMode::Classic, difficulty);
    if (!level) return std::nullopt;
    return LevelKey(level->Difficulty, level->LevelId);
  }
  Provider& _levels = CreateProvider({LevelDifficulty::Medium, LevelDifficulty::Hard}, 2);
};

TEST_F(SequentialLevelsTest, StartAgainAfterTheLastLevel) {
  for (const int id : {1, 2, 1, 2})
    EXPECT_EQ(SelectNextLevel(LevelDifficulty::Hard), LevelKey(LevelDifficulty::Hard, id));
  SelectNextLevel(LevelDifficulty::Hard);
  EXPECT_EQ(_store.GetValue<std::string>("dailyChallengeLevelProviderLevelsUsed"),
            R"({"Classic":{"Hard":2}})");
}

TEST_F(SequentialLevelsTest, MissingDifficultyIsReplacedByAnEasierOne) {
  EXPECT_EQ(SelectNextLevel(LevelDifficulty::Legend), LevelKey(LevelDifficulty::Hard, 1));
  EXPECT_EQ(SelectNextLevel(LevelDifficulty::Easy), std::nullopt) << "there is no easier one";
}

// Live events select levels at random and store which ones they have used.
class EventLevelsTest : public ProvidersTest {
 protected:
  int SelectLevel(int eventId) {
    _events.SetEventId(eventId);
    return _events.GetNextLevel(GameType::EventsLimited, GameMode::Classic, LevelDifficulty::Medium)
        .value()
        .LevelId;
  }
  std::vector<int> LoadUsedLevels(int eventId) {
    EventsExcludeLevelsStorage storage(_file);
    storage.SetEventId(eventId);
    return storage.GetExcludedLevels(GameMode::Classic, LevelDifficulty::Easy, GameType::Default);
  }
  const base::Path _file = _folder.path / "ex.dat";
  EventRandomLevelProvider _events{CreateProvider({LevelDifficulty::Easy}, 2), _file};
};

TEST_F(EventLevelsTest, EachEventHasItsOwnUsedLevels) {
  constexpr int Event = 7, OtherEvent = 8, NewEvent = 9;
  const int first = SelectLevel(Event);
  SelectLevel(OtherEvent);
  const int second = SelectLevel(Event);
  EXPECT_NE(first, second);
  EXPECT_THAT(LoadUsedLevels(Event), ElementsAre(first, second));
  EXPECT_THAT(LoadUsedLevels(NewEvent), SizeIs(0));
}

TEST_F(EventLevelsTest, UsedLevelsAreForgottenAfterThirtyDays) {
  constexpr int Event = 8;
  const int level = SelectLevel(Event);
  AdvanceClock(30 * 24 * 3600);
  EXPECT_THAT(LoadUsedLevels(Event), ElementsAre(level));
  AdvanceClock(1);
  EXPECT_THAT(LoadUsedLevels(Event), SizeIs(0));
}

// Some players get the easy levels 5, 3 and 8 in this order.
class LevelOrderTest : public ProvidersTest {
 protected:
  static constexpr bool IsWin = true, IsLoss = false;

  LevelOrderTest() {
    const LevelOrderData levelIds{{5, 3, 8}};
    base::WriteFileSafely(_orderFile, serialization::Serialize(levelIds).value());
    _order.emplace(CreateProvider({LevelDifficulty::Easy, LevelDifficulty::Legend}, 9),
                   LevelOrderSerializationController({{LevelDifficulty::Easy, _orderFile}}),
                   LevelOrderProvider::Player{_folder.path / "diff_order.dat", _excluded, _events});
  }
  int SelectNextLevel() {
    return _order->TryGetLevelData(GameMode::Classic, LevelDifficulty::Easy, GameType::Default)->LevelId;
  }
  void Finish(bool isWin, const LevelConfig& level, const ILevelMetaInfo* metaInfo = nullptr) {
    _events.LevelFinished.Invoke(isWin, metaInfo, level, {});
  }

  const base::Path _orderFile = _folder.path / "easy.dat";
  LevelEventsProvider _events;
  std::optional<LevelOrderProvider> _order;
};

TEST_F(LevelOrderTest, NextLevelStaysTheSameUntilItIsWon) {
  struct DailyLevelInfo final : ILevelMetaInfo {
    base::GameType GameType() const override { return base::GameType::DailyChallenge; }
  } dailyLevel;
  EXPECT_EQ(SelectNextLevel(), 5);
  Finish(IsWin, {.LevelId = 3});
  Finish(IsLoss, {.LevelId = 5});
  Finish(IsWin, {.LevelId = 5}, &dailyLevel);
  Finish(IsWin, {.Mode = GameMode::Killer, .LevelId = 5});
  EXPECT_EQ(SelectNextLevel(), 5);
}

TEST_F(LevelOrderTest, StartsAgainAfterTheLastLevel) {
  for (const int id : {5, 3, 8}) {
    EXPECT_EQ(SelectNextLevel(), id);
    Finish(IsWin, {.LevelId = id});
  }
  EXPECT_EQ(SelectNextLevel(), 5);
  EXPECT_THAT(_excluded.GetExcludedLevels(GameMode::Classic, LevelDifficulty::Easy, GameType::Default),
              ElementsAre(5))
      << "the levels of the first round can be played again";
}

TEST_F(LevelOrderTest, AppliesToRequestsByIdButNotToOtherDifficulties) {
  const LevelProperties otherLevel{.id = 9, .difficulty = LevelDifficulty::Easy};
  EXPECT_EQ(_order->GetLevelData(GameMode::Classic, otherLevel).LevelId, 5);
  EXPECT_TRUE(_order->TryGetLevelData(GameMode::Classic, LevelDifficulty::Legend, GameType::Default));
}

TEST_F(ProvidersTest, LevelOrderDependsOnTheConfiguration) {
  struct Case {
    int configuredValue;
    LevelOrder order;
    bool isAlwaysDisabled = false;
    bool isReportedAsInvalid = false;
  };
  const Case cases[] = {
      {.configuredValue = 1, .order = LevelOrder::Line1},
      {.configuredValue = 2, .order = LevelOrder::Line2},
      {.configuredValue = 3, .order = LevelOrder::Default},
      {.configuredValue = -1, .order = LevelOrder::Default, .isReportedAsInvalid = true},
      {.configuredValue = 1, .order = LevelOrder::Default, .isAlwaysDisabled = true},
  };
  for (const auto& [configuredValue, order, isAlwaysDisabled, isReportedAsInvalid] : cases) {
    const test::TestConfig config("level_order", configuredValue);
    _project.events.sent.clear();
    EXPECT_EQ(LevelOrderController(config, isAlwaysDisabled, _difficulties).LevelOrder(), order)
        << configuredValue;
    EXPECT_THAT(_project.events.sent, Contains(HasSubstr("level_order")).Times(isReportedAsInvalid ? 1 : 0))
        << configuredValue;
  }
}

// The "fast" and "giant" difficulties were removed from the game.
class RemovedDifficultiesTest : public LevelsTest {
 protected:
  // How many levels of the removed difficulties the player has started in the last week.
  struct RecentLevels {
    int fast = 0, giant = 0;
  };
  // Returns the difficulty that the popup suggests.
  LevelDifficulty StartGame(const RecentLevels& recentLevels) {
    HintsData hints;
    HintsDataSerializationController hintsFile(_folder.path / "hints.dat", hints);
    const auto countStartedGames = [&](LevelDifficulty difficulty, base::DateTime since) {
      const base::DateTime oneWeekAgo(2026, 1, 24, 12);
      EXPECT_EQ(since, oneWeekAgo);
      return difficulty == LevelDifficulty::Fast ? recentLevels.fast : recentLevels.giant;
    };
    FastGiantDeleteController removal(_folder.path / "fg_deleted.dat",
                                      {hints, countStartedGames, [this] { ++_clearedSavedGames; }});
    removal.TryToDeleteFastGiant();
    EXPECT_TRUE(removal.NeedShowPopup());
    _hintCount = hints.HintsCount();
    return removal.OpenDifficulty();
  }
  int _clearedSavedGames = 0;
  int _hintCount = 0;
};

TEST_F(RemovedDifficultiesTest, PlayersGetFreeHintsOnlyOnce) {
  for (int start = 0; start < 2; ++start) {
    StartGame({});
    EXPECT_EQ(_hintCount, 3);
  }
  EXPECT_EQ(_clearedSavedGames, 1);
}

TEST_F(RemovedDifficultiesTest, SuggestedDifficultyDependsOnTheRecentLevels) {
  EXPECT_EQ(StartGame({.fast = 5, .giant = 2}), LevelDifficulty::Extreme);
  EXPECT_EQ(StartGame({.fast = 3}), LevelDifficulty::Easy);
  EXPECT_EQ(StartGame({}), LevelDifficulty::Undefined);
}

class HintsFileTest : public LevelsTest {
 protected:
  struct LoadedHints {
    explicit LoadedHints(const base::Path& path) : file(path, hints) {}
    HintsData hints;
    HintsDataSerializationController file;
  };
  // Loads the player's hints from the file, as if the game had been restarted.
  LoadedHints Load() const { return LoadedHints(_file); }

  const base::Path _file = _folder.path / "hints.dat";
};

TEST_F(HintsFileTest, StoresAddedAndUsedHints) {
  constexpr int AddedHints = 2, ReceivedBonuses = 4;
  Load().file.AddBonusHints(AddedHints, ReceivedBonuses);
  EXPECT_EQ(Load().hints.HintsCount(), AddedHints);
  EXPECT_EQ(Load().file.LastHintsCompensationArraySize(), ReceivedBonuses);
  Load().hints.UseHint();
  EXPECT_EQ(Load().hints.HintsCount(), AddedHints - 1);
}

TEST_F(HintsFileTest, NumberIsNeverNegativeOrTooLarge) {
  Load().hints.UseHint();
  EXPECT_EQ(Load().hints.HintsCount(), 0);
  Load().hints.AddHints(HintsData::MaxCount + 1);
  EXPECT_EQ(Load().hints.HintsCount(), HintsData::MaxCount);
}

TEST_F(HintsFileTest, FieldsCanBeStoredInAnyOrder) {
  // Field 2 (9 received bonuses) is stored before field 1 (3 hints).
  base::WriteFileSafely(_file, base::Bytes{1, 4, 0, 1, 0,  19, 0, 0,   0, 6,   0,  25, 0, 0, 0,
                                           4, 0, 0, 0, 40, 2,  2, 203, 1, 203, 40, 9,  0, 3, 0});
  EXPECT_EQ(Load().hints.HintsCount(), 3);
  EXPECT_EQ(Load().file.LastHintsCompensationArraySize(), 9);
}

TEST_F(ProvidersTest, SelectedPuzzlesAreStoredOnlyForTheCurrentEvent) {
  constexpr int OldEvent = 11, Event = 12;
  constexpr int Level = 3, OtherLevel = 4;
  constexpr int ReplacedPuzzle = 5, LastPuzzle = 6, MissingPuzzle = 99;
  LiveOpsLevelLocker storedPuzzles(_store, CreateProvider({LevelDifficulty::Hard}, 9));
  storedPuzzles.LockLevel(OldEvent, Level, CreatePlayedLevel(1));
  storedPuzzles.LockLevel(Event, Level, CreatePlayedLevel(ReplacedPuzzle));
  storedPuzzles.LockLevel(Event, OtherLevel, CreatePlayedLevel(MissingPuzzle));
  storedPuzzles.LockLevel(Event, Level, CreatePlayedLevel(LastPuzzle));
  EXPECT_EQ(_store.GetValue<core::Json>("liveopsLevelProviderLevelsLocked").ToText(),
            R"({"_lockedLevelInfo":{"12":[{"Mode":0,"Difficulty":2,"EventLevelId":3,"LevelId":6},)"
            R"({"Mode":0,"Difficulty":2,"EventLevelId":4,"LevelId":99}]}})");
  EXPECT_EQ(storedPuzzles.TryGetLockedLevel(Event, Level).value().LevelId, LastPuzzle);
  EXPECT_FALSE(storedPuzzles.TryGetLockedLevel(OldEvent, Level));
  EXPECT_FALSE(storedPuzzles.TryGetLockedLevel(Event, OtherLevel)) << "the puzzle doesn't exist";
}

}  // namespace
}  // namespace game::tests
