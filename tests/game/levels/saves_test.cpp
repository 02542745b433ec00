#include "core/legacy/object_graph.h"
#include "game/levels/feature_save_managers.h"
#include "game/levels/legacy_progress.h"
#include "tests/game/levels/levels_fixture.h"

namespace game::tests {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

class SavesTest : public LevelsTest {
 protected:
  // Reads the same database with new objects, as after a restart of the game.
  std::optional<LevelProgress> Load(GameMode mode = GameMode::Classic) {
    core::DbProvider database(_database.FilePath());
    return ProgressSaveManager(database).LoadLevelProgress(mode);
  }
  void Change(std::string_view sql, core::DbCommand::Parameters parameters = {}) {
    _database.DoTransactionCommand([&](core::DbCommand& command) { command.Execute(sql, parameters); },
                                   "test");
  }

  ProgressSaveManager _progress{_database};
  CommonSaveManager _common{_database};
  DcSaveManager _days{_database};
  LiveOpsSaveManager _events{_database};
};

TEST_F(SavesTest, ComeBackAsTheyWereAfterARestart) {
  for (const GameMode mode : {GameMode::Classic, GameMode::Killer}) {
    Board board(Deal(7, mode), {SettingsItemType::MistakesLimit});
    for (int cell = 0; cell < 5; ++cell) {
      board->Cells().SetCell(cell, board->Cells().GetCellAnswer(cell));
      _progress.SaveLevelProgress(*board);
    }
    board->Edits().ToggleEdit({8, 8}, 3);
    board->Data().Statistics.TimePlayed = 61.5f;
    _progress.SaveLevelProgress(*board);

    const auto loaded = Load(mode);
    ASSERT_TRUE(loaded);
    EXPECT_EQ(LevelProgressSerializer::SerializeLevelConfig(*loaded->Level),
              LevelProgressSerializer::SerializeLevelConfig(board->Config()));
    EXPECT_EQ(LevelProgressSerializer::SerializeLevelData(*loaded->Data),
              LevelProgressSerializer::SerializeLevelData(board->Data()));
    EXPECT_EQ(loaded->Version, "6.0.0");
  }
  EXPECT_EQ(Count("saved_progress"), 2) << "one for each mode";
  _progress.ClearSavedProgress(GameMode::Classic);
  EXPECT_FALSE(Load());
  EXPECT_TRUE(Load(GameMode::Killer));
}

TEST_F(SavesTest, BelongToTheLevelAsAnOrdinaryGameDealtIt) {
  Deal(7, GameMode::Classic, GameType::DailyChallenge);
  Board dealtTwice(Deal(7));
  _progress.SaveLevelProgress(*dealtTwice);
  EXPECT_TRUE(Load());
  _progress.ClearSavedProgress(GameMode::Classic);

  LevelConfig dealtByNobody = CreateSampleLevel(GameMode::Classic);
  dealtByNobody.LevelId = 99;
  _progress.SaveLevelProgress(*Board(dealtByNobody));
  ASSERT_TRUE(Load());
  EXPECT_EQ(Load()->Id, 99);
}

TEST_F(SavesTest, KeepTheirLevelWhenTheOthersAreForgotten) {
  Deal(1);
  Board saved(Deal(2));
  _progress.SaveLevelProgress(*saved);
  EXPECT_EQ(_common.TryGetLastSavedDifficulty(GameMode::Classic), LevelDifficulty::Hard);
  EXPECT_FALSE(_common.TryGetLastSavedDifficulty(GameMode::Killer));
  _excluded.ResetExcludedLevels(GameMode::Classic, LevelDifficulty::Hard, GameType::Default);
  EXPECT_THAT(_excluded.GetExcludedLevels(GameMode::Classic, LevelDifficulty::Hard, GameType::Default),
              ElementsAre(2));
  EXPECT_TRUE(Load());
}

TEST_F(SavesTest, ThatAreDamagedMakeRoomForTheNextAndStayOnTheDisk) {
  for (const char* column : {"data", "level"}) {
    _progress.ClearSavedProgress(GameMode::Classic);
    _progress.SaveLevelProgress(*Board(Deal(2)));
    _progress.SaveLevelProgress(*Board(Deal(1)));
    Change(std::string("UPDATE saved_progress SET ") + column +
           " = x'0102' WHERE excluded_id = (SELECT MAX(excluded_id) FROM saved_progress)");
    for (const char* error : {"ends too early", ".data", ".level"}) _log.Expect(error);
    const auto loaded = Load();
    ASSERT_TRUE(loaded) << column;
    EXPECT_EQ(loaded->Id, 2);
    EXPECT_EQ(Count("saved_progress"), 1);
  }
  int kept = 0;
  for (const auto& entry : std::filesystem::directory_iterator(_folder.path))
    kept += entry.path().filename().string().starts_with("saved_progress_");
  EXPECT_EQ(kept, 4);
}

TEST_F(SavesTest, ThatDoNotFitTheirBoardAreRefusedWithAReason) {
  Board board(Deal(1));
  board->Data().SelectedCellPosition = {9, 0};
  _progress.SaveLevelProgress(*board);
  for (int file = 0; file < 2; ++file) _log.Expect("the selected cell is outside the board");
  EXPECT_FALSE(Load());
  EXPECT_EQ(base::ReadFile(_folder.path / "saved_progress_1.data.broken"),
            LevelProgressSerializer::SerializeLevelData(board->Data()));
}

TEST(LegacyProgress, IsRefusedWithARecordThatNoGameHas) {
  using core::Json;
  for (const auto& [type, isRead] :
       {std::pair("Sudoku.Game.Data.LevelStatistics", true), {"Other.Command", false}}) {
    const base::Bytes graph = core::WriteObjectGraph(Json::Object{
        {"$class", "Sudoku.Game.ClassicLevelData"}, {"Statistics", Json::Object{{"$class", type}}}});
    EXPECT_EQ(ReadLegacyData(GameMode::Classic, graph) != nullptr, isRead) << type;
  }
}

// Early versions stored levels as object graphs that contain class names.
TEST_F(SavesTest, OfOldVersionsAreReadAndWrittenAnew) {
  using core::Json;
  const LevelConfig config = Deal(7);
  const auto graph = [](const char* type, Json::Object members) {
    members.insert(members.begin(), {std::string(core::ClassMember), type});
    return core::WriteObjectGraph(std::move(members));
  };
  Json::List cells(81, 0), notes(81, 0);
  cells[4] = config.CellsData[4];
  const Json::Object step{
      {"$class", "Sudoku.Game.Data.BoardSnapshot"}, {"Cells", Json::List(81, 0)}, {"Edits", notes}};
  const base::Bytes data =
      graph("Sudoku.Game.ClassicLevelData",
            {{"LocalSettings",
              Json::Object{{"$class", "Sudoku.Game.Data.LocalLevelSettings"}, {"_errorsLimit", true}}},
             {"Statistics", Json::Object{{"$class", "Sudoku.Game.Data.LevelStatistics"}, {"Mistakes", 2}}},
             {"Cells", cells},
             {"Edits", notes},
             {"History", Json::List{step}},
             {"_hintsCount", 5}});
  const base::Bytes level = graph("Sudoku.Game.ClassicLevelConfig",
                                  {{"Mode", 0},
                                   {"Difficulty", 2},
                                   {"LevelId", 7},
                                   {"CellsData", core::ToJsonValue(config.CellsData)},
                                   {"CellsVisibilityData", core::ToJsonValue(config.CellsVisibilityData)},
                                   {"Height", 9},
                                   {"Width", 9},
                                   {"MaxNumber", 9},
                                   {"NonetHeight", 3},
                                   {"NonetWidth", 3}});
  Change("INSERT INTO saved_progress (excluded_id, data, level, version) VALUES (1, @data, @level, '0.9')",
         {{"@data", data}, {"@level", level}});
  for (int start = 0; start < 2; ++start) {
    const auto loaded = Load();
    ASSERT_TRUE(loaded) << start;
    EXPECT_EQ(loaded->Level->CellsData, config.CellsData);
    EXPECT_EQ(loaded->Data->Statistics.Mistakes, 2);
    EXPECT_EQ(loaded->Data->HintsCount.Value(), 5);
    ASSERT_EQ(loaded->Data->History.Count(), 1);
    EXPECT_EQ(loaded->Data->History[0].SelectedCellPosition.X, -1) << "it had none";
    EXPECT_TRUE(loaded->Data->RewardedCells[4]);
    EXPECT_TRUE(loaded->Data->LocalSettings.ErrorsLimit());
    EXPECT_EQ(loaded->Version, "0.9");
    EXPECT_EQ(Count("saved_progress WHERE serializer = 1"), 1);
  }

  // Old saved levels of daily challenges and events are converted, too. For a daily challenge, the database
  // may contain a puzzle without any progress.
  const base::DateTime day(2026, 1, 31);
  Change("INSERT INTO dc_saved_progress (date, config) VALUES (1769817600, @level)", {{"@level", level}});
  Change(
      "INSERT INTO liveops_saved_progress (event_id, level_id, config, data) VALUES (5, 17, @level, @data)",
      {{"@data", data}, {"@level", level}});
  for (int start = 0; start < 2; ++start) {
    EXPECT_EQ(_days.LoadDcLevelProgress(day).value().Data, nullptr);
    EXPECT_EQ(_events.LoadLiveOpsLevelProgress(5, "17").value().Data->Statistics.Mistakes, 2);
    for (const std::string table : {"dc_saved_progress", "liveops_saved_progress"})
      EXPECT_EQ(Count(table + " WHERE serializer = 1"), 1);
  }

  // A saved level that only contains the id of its puzzle can't be loaded. It stays in the database, but must
  // not hide other saved levels.
  Change("UPDATE saved_progress SET serializer = NULL, level = @level",
         {{"@level", base::Bytes{'L', 'E', 'G', 'A', 'C', 'Y'}}});
  EXPECT_FALSE(Load());
  _progress.SaveLevelProgress(*Board(Deal(8)));
  EXPECT_EQ(Load()->Id, 8);
  EXPECT_EQ(Count("saved_progress"), 2);
}

TEST_F(SavesTest, CountWhatWasBegunAndWon) {
  const LevelConfig config = Deal(7);
  _common.AddStartedLevel(config, GameType::Default);
  _common.AddStartedLevel(config, GameType::DailyChallenge);
  _common.AddStartedLevel(config, GameType::Default);
  _common.RemoveLastStartedLevel(7, GameType::Default);
  EXPECT_EQ(Count("started_levels WHERE id = 1"), 1) << "a second chance takes the newest one back";
  EXPECT_EQ(Count("started_levels"), 2);

  Board board(config);
  board->Data().Statistics.Score = 321;
  _common.AddCompletedLevel(*board);
  EXPECT_EQ(Count("statistics JOIN completed_levels USING (id) JOIN started_levels USING (id) "
                  "WHERE score = 321 AND game_type = 0"),
            1);
  EXPECT_EQ(_common.CountStartedLevels(GameMode::Classic, LevelDifficulty::Hard, base::DateTime(2000, 1, 1)),
            2);

  _common.ClearAllData();
  EXPECT_EQ(Count("started_levels"), 0);
  EXPECT_EQ(Count("completed_levels"), 1);
}

TEST_F(SavesTest, ThatCannotBeWrittenEndNoGame) {
  Change("CREATE TRIGGER refusal BEFORE INSERT ON saved_progress BEGIN SELECT RAISE(ABORT, 'refused'); END");
  _log.Expect("refused");
  _progress.SaveLevelProgress(*Board(Deal(1)));
  EXPECT_FALSE(Load());
  EXPECT_THAT(_project.events.sent, SizeIs(1));
}

TEST_F(SavesTest, OfADayAreOneRowWhoseTimeIsThatOfItsFirstState) {
  auto& clock = static_cast<base::SimulatedClock&>(*_runtime.clock);
  const base::DateTime midnight(2026, 1, 31);
  const std::string atNoon = "dc_saved_progress WHERE date = '1769817600' AND time_unix = 1769860800";
  Board board(Deal(7));
  for (const int score : {10, 20}) {
    board->Data().Statistics.Score = score;
    _days.SaveDcLevelProgress(clock.Now(), *board);
    clock.Advance(60);
  }
  EXPECT_EQ(Count(atNoon), 1);
  EXPECT_EQ(_days.LoadDcLevelProgress(midnight).value().Data->Statistics.Score, 20);
  EXPECT_FALSE(_days.LoadDcLevelProgress(midnight.AddDays(1)));
  Change("UPDATE dc_saved_progress SET data = NULL");
  _days.SaveDcLevelProgress(midnight, *board);
  EXPECT_EQ(Count("dc_saved_progress WHERE time_unix = 1769860920"), 1);
  EXPECT_TRUE(_days.ClearDcProgress(midnight));
  EXPECT_FALSE(_days.ClearDcProgress(midnight));

  _days.AddCompletedDcLevel(*board, clock.Now());
  EXPECT_EQ(Count("dc_statistics JOIN dc_completed_levels USING (id) JOIN started_levels USING (id) "
                  "WHERE score = 20 AND game_type = 2 AND date_unix = 1769817600"),
            1);
  EXPECT_THAT(_common.CountCompletedLevels(0), SizeIs(0));
}

TEST_F(SavesTest, OfADayAreFoundReplacedAndDeletedFromEveryZone) {
  const base::DateTime day(2026, 1, 31);
  Board board(Deal(7));
  const auto goTo = [&](double hours) {
    _runtime.clock = std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31, 12),
                                                            base::TimeSpan::FromHours(hours));
  };
  const auto save = [&](int score) {
    board->Data().Statistics.Score = score;
    _days.SaveDcLevelProgress(day, *board);
  };
  const auto scoreOf = [&](base::DateTime date) {
    const auto game = _days.LoadDcLevelProgress(date);
    return game ? game->Data->Statistics.Score : 0;
  };
  goTo(2);
  save(10);
  for (const double zone : {0.0, -8.0, 9.0}) {
    goTo(zone);
    EXPECT_EQ(scoreOf(day), 10) << zone;
    EXPECT_EQ(scoreOf(day.AddDays(-1)) + scoreOf(day.AddDays(1)), 0) << zone;
  }
  save(20);
  EXPECT_EQ(Count("dc_saved_progress WHERE date = '1769810400'"), 1) << "as it was first stored";

  // Create two saved levels for the same day, which can happen after a journey to another time zone. The
  // newer one has fewer digits.
  board->Cells().SetCell(0, board->Cells().GetCellAnswer(0));
  save(25);
  _days.SaveDcLevelProgress(day.AddDays(1), *Board(Deal(7)));
  Change(
      "UPDATE dc_saved_progress SET date = date - 86400 WHERE id = (SELECT MAX(id) FROM dc_saved_progress)");
  EXPECT_EQ(scoreOf(day), 25) << "where most was played";
  save(30);
  EXPECT_EQ(Count("dc_saved_progress"), 1);
  EXPECT_EQ(scoreOf(day), 30);
  goTo(-5);
  EXPECT_TRUE(_days.ClearDcProgress(day));
  EXPECT_EQ(Count("dc_saved_progress"), 0);
}

TEST_F(SavesTest, OfEventsAreKeptByEventAndLevel) {
  int score = 0;
  for (const auto& [event, level] : {std::pair{1, "17"}, {1, "17"}, {1, "18"}, {1, "19"}, {2, "17"}}) {
    Board board(Deal(7, GameMode::Killer));
    board->Data().Statistics.Score = ++score;
    _events.SaveLiveOpsLevelProgress(event, *board, level);
  }
  EXPECT_EQ(_events.LoadLiveOpsLevelProgress(1, "17").value().Data->Statistics.Score, 2);
  EXPECT_TRUE(_events.ClearLiveOpsProgress(1, "18"));
  EXPECT_EQ(Count("liveops_saved_progress"), 3);
  EXPECT_TRUE(_events.ClearLiveOpsProgress(1));
  EXPECT_FALSE(_events.ClearLiveOpsProgress(1));
  EXPECT_EQ(_events.LoadLiveOpsLevelProgress(2, "17").value().Data->Statistics.Score, 5);
}

TEST_F(SavesTest, OfDaysAndEventsThatAreDamagedCountAsNoneAndStayOnTheDisk) {
  const base::DateTime day(2026, 1, 31);
  _days.SaveDcLevelProgress(day, *Board(Deal(1)));
  _events.SaveLiveOpsLevelProgress(1, *Board(Deal(2)), "17");
  Change("UPDATE dc_saved_progress SET data = x'0102'");
  Change("UPDATE liveops_saved_progress SET config = x'0102'");
  for (int table = 0; table < 2; ++table)
    for (const char* error : {"ends too early", ".data", ".config"}) _log.Expect(error);
  EXPECT_FALSE(_days.LoadDcLevelProgress(day));
  EXPECT_FALSE(_events.LoadLiveOpsLevelProgress(1, "17"));
  EXPECT_EQ(Count("dc_saved_progress") + Count("liveops_saved_progress"), 0);
  EXPECT_EQ(base::ReadFile(_folder.path / "dc_saved_progress_1.data.broken"), (base::Bytes{1, 2}));
}

}  // namespace
}  // namespace game::tests
