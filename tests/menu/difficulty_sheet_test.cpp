#include "game/flow/start/difficulty_sheet.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "tests/menu/menu_fakes.h"
#include "tests/support/menu_game.h"
#include "ui/controls/vard_button_with_image.h"

namespace menu {
namespace {

using base::LevelDifficulty;
using test::TakeEvents;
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
  // Returns true if the replaced level was stored as lost for the statistics.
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
  EXPECT_THAT(Texts(), IsSupersetOf({"Your saved game will be replaced", "Restart"}));
  Do("tap cancel");
  EXPECT_EQ(TopScreen(), "start");
  EXPECT_FALSE(IsLossStored());
  Do("tap start");
  EXPECT_FALSE(IsRefused("tap restart"));
  EXPECT_TRUE(IsLossStored());
  RunSeconds(1);
  EXPECT_EQ(Get<game::CrossSceneData>().Config.LevelId, id);
  EXPECT_EQ(Scene(), "Game");
}

TEST_F(DifficultySheetTest, AllThatIsHarderThanALockedOneIsLocked) {
  StartInMenu();
  const auto& unlocker = test::BindFake<game::IUnlockDifficultyController, test::FakeUnlocker>();
  test::BindFake<game::IUserProgressManager, test::FakeExperience>();
  Do("tap start");
  EXPECT_THAT(Texts(),
              IsSupersetOf({"Win 3 Medium games to unlock", "Win 1 Hard game to unlock", "20", "30"}));
  EXPECT_THAT(Texts(), Not(Contains("45"))) << "the experience of a locked one";
  for (const char* locked : {"hard", "expert", "evil", "legend"}) Do("tap difficulty_" + std::string(locked));
  EXPECT_EQ(TopScreen(), "action_screen");
  Do("tap difficulty_medium");
  EXPECT_EQ(unlocker.announced, LevelDifficulty::Medium);
  EXPECT_EQ(Scene(), "Game");
}

struct Stars final : game::IDiffProgressController {
  bool IsActive() const override { return true; }
  bool NeedShowStarsInLevel() const override { return false; }
  int Streak() const override { return 0; }
  int GetTimeLimit(int, LevelDifficulty) const override { return 0; }
  int TypeOfPopup() const override { return 0; }
  void Subscribe(game::LevelController&, base::GameType) override {}
  void Unsubscribe() override {}
};
struct StarsInRow final : engine::Component, ui::IDiffProgressItem {
  void Initialize(LevelDifficulty difficulty) override {
    test::CallLog::Write(std::string(base::NameOf(difficulty)));
  }
};

TEST_F(DifficultySheetTest, OpenRowsShowTheirStars) {
  StartInMenu();
  test::BindFake<game::IUnlockDifficultyController, test::FakeUnlocker>();
  test::BindFake<game::IDiffProgressController, Stars>();
  _engine.GetTypes().Add<StarsInRow>("StarsInRow");
  _engine.GetAssets().AddText("layouts/menu/difficulty_row", R"(
      <use layout="layouts/controls/difficulty_row">
        <StarsInRow of="#texts"/> <VardButtonWithImage diffProgressItem="#texts"/>
      </use>)");
  Do("tap start");
  EXPECT_THAT(test::CallLog::Take(), testing::ElementsAre("Easy", "Medium"));
}

TEST_F(DifficultySheetTest, MathPuzzleOpensWhenTheSheetHasGone) {
  StartInMenu(test::MathPuzzleInList);
  auto& puzzle = test::BindFake<IMathPuzzleController, test::FakeMathPuzzle>();
  struct Case {
    bool isStarted;
    const char* text;
    const char* placement;
  };
  for (const auto& [isStarted, text, placement] :
       {Case{true, "Continue level 12", "math_game_continue"}, Case{false, "Level 12", "math_game_start"}}) {
    puzzle.level.HasChanges = isStarted;
    Do("tap start");
    EXPECT_THAT(Texts(), Contains(text));
    EXPECT_FALSE(IsRefused("tap math_puzzle"));
    RunSeconds(0.4);
    EXPECT_THAT(test::CallLog::Take(), testing::IsEmpty());
    RunSeconds(0.2);
    EXPECT_THAT(test::CallLog::Take(), testing::ElementsAre(placement));
    EXPECT_EQ(Get<game::CrossSceneData>().From, "action_screen");
  }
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
  EXPECT_EQ(TopScreen(), "start");
  ui::OpenFor(Get<ui::WindowsManager>(), sheet, true);
  RunSeconds(1);
  EXPECT_FALSE(IsRefused("tap difficulty_easy"));
  EXPECT_FALSE(IsRefused("key escape"));
  RunSeconds(1);
  EXPECT_EQ(cancelled, 1);
  EXPECT_EQ(Scene(), "Game");
}

TEST_F(DifficultySheetTest, OffersClassicLevelsWhereAModeHasNone) {
  using enum base::GameMode;
  StartInMenu();
  const auto open = [&](base::GameMode last) {
    ui::OpenFor(Get<ui::WindowsManager>(), game::MakeDifficultySheet(last), true);
    RunSeconds(1);
  };
  for (const auto& [last, next] : {std::pair{Jigsaw, Classic}, {Killer, Killer}}) {
    open(last);
    Do("tap difficulty_easy");
    RunSeconds(1);
    EXPECT_EQ(Scene(), "Game");
    EXPECT_EQ(Get<game::CrossSceneData>().Config.Mode, next);
    Do("tap back");
  }
  open(Jigsaw);
  EXPECT_THAT(Texts(), Contains("Your saved game will be replaced"));
}

}  // namespace
}  // namespace menu
