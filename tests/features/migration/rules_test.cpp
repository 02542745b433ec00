#include "engine/engine.h"
#include "features/migration/android/cell_converters.h"
#include "features/migration/ios/old_values.h"
#include "features/migration/ios/save_files.h"
#include "features/migration/medals/awards_lists.h"
#include "features/migration/saves/saved_game.h"
#include "features/migration/steps/exceptions.h"
#include "features/migration/steps/migration_queue.h"
#include "game/levels/level_provider.h"
#include "game/levels/save_database.h"
#include "game/levels/save_reencoding.h"
#include "tests/features/migration/old_files.h"

namespace migration {
namespace {

using testing::ElementsAre;

TEST(OldMedals, AreFoundByName) {
  EXPECT_EQ(AwardsListAndroid::Awards().size(), 310u);
  EXPECT_EQ(AwardsListIos::Awards().size(), 348u);
  for (const auto& [name, id] : {std::pair{"GOLD", 2238},
                                 {"KILLER_SILVER", 2257},
                                 {"APRIL_FOOL_BRONZE", 2234},
                                 {"GOODDAY_2022_GOLD", 3364},
                                 {"SUMMERTIME_2023_GOLD", 6560}})
    EXPECT_EQ(AwardsListAndroid::GetItem(name).value().id, id);
  EXPECT_FALSE(AwardsListAndroid::GetItem("TUTORIAL_SILVER"));
  EXPECT_EQ(AwardsListIos::GetItem("halloween2020_1").value().id, 4869);
  EXPECT_EQ(AwardsListIos::GetItem("earthday_2023_3").value().locKey, "liveops_awards_events_eartday");
  EXPECT_FALSE(AwardsListIos::GetItem("_1"));
}

TEST(OldBoards, AreParsedOrRejected) {
  std::string cells;
  for (int i = 0; i < 81; ++i) cells += "(0|-,-|1|0)";
  EXPECT_THAT(ParseCells(cells + "---cages_delimiter---0,1|80|").Groups,
              ElementsAre(ElementsAre(0, 1), ElementsAre(80)));
  EXPECT_FALSE(ParseCells("530" + std::string(78, '0')).Cells[0].Editable);
  EXPECT_EQ(ParseCells("120004,000300,000000,000000,000000,000006").Cells.at(9).Value, 3);
  std::string giant = "0G" + std::string(14, '0');
  for (int row = 1; row < 16; ++row) giant += "," + std::string(15, '0') + "a";
  EXPECT_EQ(ParseCells(giant).Cells.at(1).Value, 16);
  EXPECT_EQ(ParseCells(giant).Cells.at(255).Value, 10);
  for (const char* invalidCells : {"1,2,3,4,5,6", "120007,000300,000000,000000,000000,000006"})
    EXPECT_THROW(ParseCells(invalidCells), MigrationException);
  EXPECT_EQ(ParseSolution("1,2,3"), ParseSolution("123"));
  for (const std::string& invalidCells :
       {cells + "(81)", cells + "---cages_delimiter---81", cells.substr(11), std::string("12")})
    EXPECT_THROW(ParseCells(invalidCells), MigrationException);

  base::Bytes file(915);
  file[35] = 5, file[36] = 1, file[38] = 1, file[45] = 7;
  const auto state = ToLevelData(GameProgressDTO::FromBytes(file).value(),
                                 {.CellsVisibilityData = std::vector<int>(81), .MaxNumber = 9});
  EXPECT_EQ(state.Cells[9], 14);
  EXPECT_EQ(state.Edits[9], 516);
  EXPECT_FALSE(GameProgressDTO::FromBytes(base::Bytes(914)));
}

TEST(OldSeasonsOfIos, AwardTheirMedalOnlyWhenTheSeasonIsOver) {
  const auto readSeasons = [](const char* season, const char* state) {
    return OldSeasons::Read({{{"season_id", season}, {"state", state}}}, {{1, "rio", 2, 0}},
                            base::DateTime(2021, 1, 1));
  };
  EXPECT_TRUE(readSeasons("1", "2").Awards.empty());
  EXPECT_EQ(readSeasons("1", "2").Common.CurrentEventId, 3005);
  EXPECT_EQ(readSeasons("1", "4").Common.StartEventState, game::LiveOpsEventState::Won);
  EXPECT_EQ(readSeasons("4", "2").Common.StartEventState, game::LiveOpsEventState::Lost);
  EXPECT_EQ(readSeasons("4", "2").Awards.size(), 1u);
  const OldSeasons unclaimed = OldSeasons::Read({{{"season_id", "1"}, {"state", "3"}, {"level_id", "16"}}},
                                                {}, base::DateTime(2021, 1, 1));
  EXPECT_EQ(unclaimed.Awards.at(0).theme, "mapuniversstart");
}

using OldSaves = test::ImportScenario;

TEST_F(OldSaves, QueueContinuesAfterAFailureButAChainStops) {
  Start();
  std::string calls;
  MigrationQueue queue(Engine());
  queue.Add(
      "a",
      [&](const Action& done) {
        queue.SetStepProgress(0.5f);
        EXPECT_EQ(queue.Progress(), 0.375f);
        EXPECT_THROW(queue.Add("late", {}, false), MigrationQueueException);
        done();
      },
      false);
  queue.Add(
      "b", [](const Action&) { throw MigrationException("no"); }, true);
  for (const char* name : {"c", "d"})
    queue.Add(
        name, [](const Action& done) { done(); }, true);
  const auto logName = [&](int, const std::string& name) { calls += name; };
  queue.Start({{},
               logName,
               [&](int, const std::string&, const std::exception&) { calls += '!'; },
               [&] { calls += '.'; }});
  Wait(0.5);
  Chain chain(Engine());
  for (const std::string name : {"x", "y", "z"})
    chain.Add(
        name, [name](auto result) { result(nullptr, name == "y"); }, true);
  chain.Start({}, logName,
              [&](int, const std::string&, const std::exception* error) { calls += error ? '!' : '.'; });
  Wait(0.5);
  EXPECT_EQ(calls, "a!cd.xy.");
}

TEST_F(OldSaves, AreConvertedOnceOrLeftUnchanged) {
  Start();
  auto& levels = Get<game::LevelProviders>().Default;
  const auto level =
      levels.GetLevelData(base::GameMode::Classic, base::LevelDifficulty::Easy, base::GameType::Default);
  const auto old = SerializeSavedGame(
      level, {.Cells = level.CellsVisibilityData, .Edits = std::vector<int>(81)}, base::GameType::Default);
  Get<core::DbProvider>().DoCommand([&](core::DbCommand& command) {
    command.Execute("DELETE FROM saved_progress");
    command.Execute(
        "INSERT INTO saved_progress (excluded_id, data, level) SELECT MAX(id), @d, CAST('LEGACY' AS BLOB) "
        "FROM excluded_levels",
        {{"@d", old.data}});
    command.Execute(
        "INSERT INTO dc_saved_progress (date, config, data, serializer) VALUES ('86405', @c, @d, NULL), "
        "('172800', @c, NULL, NULL), ('259200', x'01', x'02', 1), ('never', @c, @d, NULL)",
        {{"@c", old.config}, {"@d", old.data}});
    command.Execute(
        "INSERT INTO liveops_saved_progress (event_id, level_id, config, data) VALUES (1, 2, @c, @d)",
        {{"@c", old.config}, {"@d", old.data}});
    command.Execute("CREATE TABLE liveops_saved_progress_old (taken)");
  });
  game::MigrationProgressSerializationController flags(_oldFolder.path / "migration_progress.dat");
  TakeEvents();
  ExpectError("liveops_saved_progress_old");
  ExpectError("a puzzle can't be read");
  game::TryResaveAllSaveProgress(Get<core::DbProvider>(), flags);
  std::string reports;
  for (const test::Event& event : TakeEvents()) reports += event.parameters.ToText();
  EXPECT_THAT(reports, testing::AllOf(testing::HasSubstr("Step 2: "), testing::HasSubstr("Step 0: ")));
  EXPECT_TRUE(flags.Get().IsCoreMigrated && flags.Get().IsDcMigrated && flags.Get().IsLoMigrated);
  EXPECT_EQ(SelectText("group_concat(date || ':' || serializer || typeof(data))", "dc_saved_progress"),
            "86400:1blob,172800:1null,259200:1blob");
  EXPECT_EQ(SelectText("hex(config)", "dc_saved_progress WHERE date = '259200'"), "01");
  EXPECT_EQ(SelectText("COUNT(*)", "dc_saved_progress_old"), "4");
  EXPECT_EQ(SelectText("COUNT(*)", "sqlite_master WHERE name LIKE '%progress_new'"), "0");
  EXPECT_EQ(Get<game::IDcSaveManager>().LoadDcLevelProgress(base::DateTime(1970, 1, 2)).value().Data->Cells,
            level.CellsVisibilityData);
  EXPECT_TRUE(Get<game::ILiveOpsSaveManager>().LoadLiveOpsLevelProgress(1, "2"));
  EXPECT_EQ(
      Get<game::IProgressSaveManager>().LoadLevelProgress(base::GameMode::Classic).value().Level->CellsData,
      level.CellsData);
}

}  // namespace
}  // namespace migration
