#include "game/flow/difficulty_sheet.h"
#include "game/flow/cross_scene_data.h"
#include "game/levels/unlock_difficulty.h"
#include "menu/difficulty_sheet_view.h"
#include "tests/menu/menu_game.h"

namespace menu {
namespace {

using base::LevelDifficulty;
using testing::Contains;
using testing::IsSupersetOf;
using testing::Not;

class DifficultySheetTest : public test::MenuGame {
 protected:
  std::vector<std::string> TakeActions() {
    std::vector<std::string> actions;
    for (const std::string& event : TakeEvents())
      if (event.starts_with("g_screen_action") || event.starts_with("gameResult")) actions.push_back(event);
    return actions;
  }
  // Of the loss that statistics will hear of.
  bool IsLossStored() { return Get<game::ILastGameResultStore>().Load().has_value(); }
};

TEST_F(DifficultySheetTest, StartsTheChosenLevelAndSaysSoOnlyThen) {
  StartInMenu();
  Do("tap start");
  EXPECT_THAT(Texts(), Not(Contains("Restart")));
  TakeEvents();
  Do("tap difficulty_hard");
  const auto& level = Get<game::CrossSceneData>();
  EXPECT_EQ(level.Config.Difficulty, LevelDifficulty::Hard);
  EXPECT_EQ(level.From, "start_action_screen");
  EXPECT_THAT(TakeActions(), Contains(R"(g_screen_action {"screen":"action_screen","action":"hard"})"));
  EXPECT_EQ(Scene(), "Game");
  EXPECT_FALSE(IsLossStored());
}

TEST_F(DifficultySheetTest, SavedGameIsRestartedOrLost) {
  StartInMenu();
  Do("tap start");
  Do("tap difficulty_easy");
  const int id = Get<game::CrossSceneData>().Config.LevelId;
  Do("tap back");
  Do("tap start");
  EXPECT_THAT(Texts(), IsSupersetOf({"A new game replaces the saved one", "Restart"}));
  Do("tap cancel");
  EXPECT_EQ(Top(), "start");
  EXPECT_FALSE(IsLossStored());
  Do("tap start");
  EXPECT_FALSE(IsRefused("tap restart"));
  EXPECT_TRUE(IsLossStored());
  RunSeconds(1);
  EXPECT_EQ(Get<game::CrossSceneData>().Config.LevelId, id);
  EXPECT_EQ(Scene(), "Game");
}

// Easy and Medium are open, Hard lacks 3 games, Expert 1; Evil counts as open by itself.
class Unlocker final : public game::IUnlockDifficultyController {
 public:
  bool Enabled() const override { return true; }
  bool IsDifficultyUnlocked(LevelDifficulty difficulty) const override {
    return difficulty != LevelDifficulty::Hard && difficulty != LevelDifficulty::Expert;
  }
  int LevelsToUnlockedDifficulty(LevelDifficulty difficulty) const override {
    return difficulty == LevelDifficulty::Hard ? 3 : difficulty == LevelDifficulty::Expert ? 1 : 0;
  }
  void SaveUnlockPopupShown(LevelDifficulty difficulty) override { announced = difficulty; }
  void SaveSolvedCount(LevelDifficulty, int) override {}
  LevelDifficulty announced = LevelDifficulty::Undefined;
};

TEST_F(DifficultySheetTest, AllThatIsHarderThanALockedOneIsLocked) {
  StartInMenu();
  Unlocker unlocker;
  core::ProjectContext::Current()->Services().BindExisting<game::IUnlockDifficultyController>(unlocker);
  Do("tap start");
  EXPECT_THAT(Texts(), IsSupersetOf({"Win 3 Medium games to unlock", "Win 1 Hard game to unlock"}));
  for (const char* locked : {"hard", "expert", "evil", "legend"}) Do("tap difficulty_" + std::string(locked));
  EXPECT_EQ(Top(), "action_screen");
  Do("tap difficulty_medium");
  EXPECT_EQ(unlocker.announced, LevelDifficulty::Medium);
  EXPECT_EQ(Scene(), "Game");
}

TEST_F(DifficultySheetTest, BackKeyCancelsUnlessALevelIsOnItsWay) {
  StartInMenu();
  int cancelled = 0;
  auto sheet = game::MakeDifficultySheet(base::GameMode::Classic);
  sheet.OnCancel = [&] { ++cancelled; };
  ui::OpenFor(Get<ui::WindowsManager>(), sheet, true);
  RunSeconds(1);
  Do("key escape");
  EXPECT_EQ(cancelled, 1);
  EXPECT_EQ(Top(), "start");
  ui::OpenFor(Get<ui::WindowsManager>(), sheet, true);
  RunSeconds(1);
  EXPECT_FALSE(IsRefused("tap difficulty_easy"));
  EXPECT_FALSE(IsRefused("key escape"));
  RunSeconds(1);
  EXPECT_EQ(cancelled, 1);
  EXPECT_EQ(Scene(), "Game");
}

TEST_F(DifficultySheetTest, OffersOnlyRestartWhereAModeHasNoLevels) {
  StartInMenu();
  auto sheet = game::MakeDifficultySheet(base::GameMode::MathPuzzle);
  sheet.RestartEnabled = true;
  ui::OpenFor(Get<ui::WindowsManager>(), sheet, true);
  RunSeconds(1);
  EXPECT_THAT(Texts(), IsSupersetOf({"Restart", "Cancel"}));
  EXPECT_THAT(Texts(), Not(Contains("Easy")));
}

}  // namespace
}  // namespace menu
