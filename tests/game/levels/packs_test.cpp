#include "game/levels/board_storage_provider.h"
#include "tests/game/levels/levels_fixture.h"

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

// Every collection that is shipped, of every variant, through the game's own road.
TEST_F(LevelsTest, OfTheGameCanAllBePlayed) {
  BoardStorageProvider provider(base::Path(ASSETS_FOLDER) / "levels");
  auto storages = provider.NormalGameStorage();
  storages.merge(provider.OtherVariants());
  ASSERT_EQ(storages.size(), 6u);
  int levels = 0;
  const auto readAll = [&](ILevelStorage& storage, GameMode mode) {
    for (const LevelDifficulty difficulty : provider.SupportedDifficulties)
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
  BoardStorageProvider provider(base::Path(ASSETS_FOLDER) / "levels");
  ILevelStorage& jigsaw = *provider.OtherVariants().at(GameMode::Jigsaw);
  EXPECT_FALSE(jigsaw.TryGetLevel({.difficultyFactor = 4})) << "nothing is at hand yet";
  ASSERT_TRUE(jigsaw.TryGetLevelFilteredOrAny(LevelDifficulty::Easy, {}));
  EXPECT_TRUE(jigsaw.TryGetLevel({.difficultyFactor = 4}));
  EXPECT_FALSE(jigsaw.TryGetLevel({.difficultyFactor = 4000}));
}

}  // namespace
}  // namespace game::tests
