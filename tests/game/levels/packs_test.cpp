#include <numeric>

#include "game/levels/board_storage_provider.h"
#include "tests/game/levels/levels_fixture.h"
#include "tests/support/folders.h"

namespace game::tests {
namespace {

using testing::AnyOf;

TEST_F(LevelsTest, AreFoundInThePackOfTheirId) {
  BoardCollectionSettings settings{.StartIndex = 1001, .LevelsCount = 300, .SplitFactor = 100};
  for (int pack = 0; pack < 3; ++pack) {
    settings.BoardDataFiles.push_back(_folder.path / std::to_string(pack));
    WritePack(settings.BoardDataFiles.back(), 1001 + 100 * pack, 100);
  }
  BoardCollection levels(settings);
  for (const int id : {1001, 1100, 1101, 1300}) {
    const auto level = levels.TryGetLevel({.id = id});
    ASSERT_TRUE(level) << id;
    EXPECT_EQ(level->LevelId, id);
  }
  for (const int id : {1, 1000, 1301}) EXPECT_FALSE(levels.TryGetLevel({.id = id})) << id;
}

TEST_F(LevelsTest, AreDrawnFromThoseThatAreLeft) {
  for (int i = 0; i < 50; ++i) {
    EXPECT_THAT(GetRandomWithExclude(5, 8, std::vector{6}), AnyOf(5, 7));
    EXPECT_THAT(GetRandomWithExclude(5, 8, {}), AnyOf(5, 6, 7));
  }
  EXPECT_EQ(GetRandomWithExclude(5, 8, std::vector{5, 6, 7}), -1);
}

TEST_F(LevelsTest, GiveWayToAnotherWhenDamaged) {
  BoardCollection levels(Collection(LevelDifficulty::Easy, 2, /*damagedId=*/2));
  _log.Expect("ends too early");
  const auto dealt = levels.TryGetLevelFilteredOrAny(std::vector{1});
  ASSERT_TRUE(dealt);
  EXPECT_EQ(dealt->Config.LevelId, 1);
}

TEST_F(LevelsTest, OfAnUnreadablePackCostOneReportAndNoGame) {
  BoardCollectionSettings settings = Collection(LevelDifficulty::Easy, 100);
  settings.LevelsCount = 200;
  settings.BoardDataFiles.push_back(_folder.path / "torn.vdr");
  base::WriteFileSafely(settings.BoardDataFiles.back(), "no package");
  BoardCollection levels(settings);
  std::vector<int> played(100);
  std::iota(played.begin(), played.end(), 1);

  _log.Expect("unreadable pack torn.vdr");
  for (int game = 0; game < 2; ++game) {
    const auto dealt = levels.TryGetLevelFilteredOrAny(played);
    ASSERT_TRUE(dealt);
    EXPECT_TRUE(dealt->IsRepeated);
  }
  EXPECT_TRUE(base::FileExists(settings.BoardDataFiles.back()));
}

TEST_F(LevelsTest, ThatDoNotFitTheirBoardAreRefusedWithAReason) {
  const std::pair<void (*)(StoredBoard&), const char*> cases[] = {
      {[](StoredBoard& board) { board.IdealValues.pop_back(); }, "80 digits and 81 marks for 81 cells"},
      {[](StoredBoard& board) { board.Groups[0][0] = 81; }, "a group with a cell outside the board"},
      {[](StoredBoard& board) { board.Groups.pop_back(); }, "cell 80 is in 0 groups"},
      {[](StoredBoard& board) { board.Groups[0].push_back(80); }, "cell 80 is in 2 groups"}};
  for (const auto& [damage, reason] : cases) {
    std::vector boards{MakeBoard(1), MakeBoard(2)};
    for (StoredBoard& board : boards) board.Groups = CreateSampleLevel(GameMode::Killer).Groups;
    damage(boards[1]);
    const base::Path file = _folder.path / "killer.vdr";
    std::string failure;
    ASSERT_TRUE(base::PackResources(
        {{"1", WriteLevel(GameMode::Killer, boards[0])}, {"2", WriteLevel(GameMode::Killer, boards[1])}},
        file, true, failure));

    BoardCollection levels({.Mode = GameMode::Killer, .BoardDataFiles = {file}, .LevelsCount = 2});
    _log.Expect(reason);
    EXPECT_EQ(levels.TryGetLevelFilteredOrAny(std::vector{1}).value().Config.LevelId, 1) << reason;
  }
}

// Reads all levels that come with the game, in all variants.
TEST_F(LevelsTest, OfTheGameCanAllBePlayed) {
  BoardStorageProvider provider(test::AssetsFolder() / "levels");
  auto storages = provider.NormalGameStorage();
  storages.merge(provider.OtherVariants());
  ASSERT_EQ(storages.size(), 6u);
  int levels = 0;
  const auto readAll = [&](ILevelStorage& storage, GameMode mode) {
    for (const LevelDifficulty difficulty : provider.Settings().SupportedDifficulties)
      for (int id = storage.GetFirstLevelId(difficulty);; ++id) {
        const auto level = storage.TryGetLevel({.id = id, .difficulty = difficulty});
        if (!level) break;
        ++levels;
        ASSERT_EQ(level->LevelId, id);
        ASSERT_EQ(level->Mode, mode);
        ASSERT_EQ(level->Difficulty, difficulty);
      }
  };
  for (const auto& [mode, storage] : storages) readAll(*storage, mode);
  readAll(*provider.DcGameStorage().at(GameMode::Classic), GameMode::Classic);
  EXPECT_EQ(levels, 7 * (2000 + 750 + 500 + 4 * 30));
}

TEST_F(LevelsTest, OfOneDifficultyAreFoundByTheirFinerGrade) {
  BoardStorageProvider provider(test::AssetsFolder() / "levels");
  ILevelStorage& jigsaw = *provider.OtherVariants().at(GameMode::Jigsaw);
  EXPECT_FALSE(jigsaw.TryGetLevel({.difficultyFactor = 4})) << "nothing is at hand yet";
  ASSERT_TRUE(jigsaw.TryGetLevelFilteredOrAny(LevelDifficulty::Easy, {}));
  EXPECT_TRUE(jigsaw.TryGetLevel({.difficultyFactor = 4}));
  EXPECT_FALSE(jigsaw.TryGetLevel({.difficultyFactor = 4000}));
}

}  // namespace
}  // namespace game::tests
