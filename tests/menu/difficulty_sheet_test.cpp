/*
 * Plays the difficulty sheet through taps and keys, then checks the texts on screen, the scene and
 * the data that the chosen level leaves behind. Fakes are bound before the sheet opens, so that it
 * is built with their locks, experience, stars or puzzle. Most tests open it with the start
 * button. Those that need a game mode or a cancel callback build the sheet themselves and hand it
 * to the windows manager.
 */
#include "game/flow/start/difficulty_sheet.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "menu/difficulty_card_slot.h"
#include "tests/menu/menu_fakes.h"
#include "tests/support/menu_game.h"
#include "ui/controls/vard_button_with_image.h"

namespace menu {
namespace {

using base::LevelDifficulty;
using test::TakeEvents;
using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;
using testing::Not;

class DifficultySheetTest : public test::MenuGame {
 protected:
  // Filters by prefix. A plain g_screen event doesn't start with g_screen_action, so it is left
  // out of the result.
  std::vector<std::string> TakeActions() {
    std::vector<std::string> actions;
    for (const std::string& event : TakeEvents())
      if (event.starts_with("g_screen_action") || event.starts_with("gameResult")) actions.push_back(event);
    return actions;
  }
  // Returns true if the replaced level was recorded as a loss.
  bool IsLossStored() { return Get<game::ILastGameResultStore>().Load().has_value(); }
};

TEST_F(DifficultySheetTest, StartsALevelOfTheChosenDifficulty) {
  StartInMenu();
  Do("tap start");
  EXPECT_THAT(Texts(), Not(Contains("Restart"))) << "there is no saved level";
  // Drops the events of opening the sheet, so that the check below sees only what the choice of
  // Hard reports.
  TakeEvents();
  Do("tap difficulty_hard");
  const auto& level = Get<game::CrossSceneData>();
  EXPECT_EQ(level.Config.Difficulty, LevelDifficulty::Hard);
  EXPECT_EQ(level.From, "start_action_screen");
  EXPECT_THAT(TakeActions(), Contains(R"(g_screen_action {"screen":"action_screen","action":"hard"})"));
  EXPECT_EQ(Scene(), "Game");
  EXPECT_FALSE(IsLossStored()) << "the new level didn't replace a saved one";
}

TEST_F(DifficultySheetTest, OffersToRestartASavedLevelBeforeItIsReplaced) {
  StartInMenu();
  Do("tap start");
  Do("tap difficulty_easy");
  // Copied, because each started level writes its configuration into the same CrossSceneData.
  const int savedLevelId = Get<game::CrossSceneData>().Config.LevelId;
  Do("tap back");
  Do("tap start");
  EXPECT_THAT(Texts(), IsSupersetOf({"A new Sudoku replaces your saved one", "Restart"}));
  Do("tap cancel");
  EXPECT_EQ(TopScreen(), "start");
  EXPECT_FALSE(IsLossStored());
  Do("tap start");
  // The tap is sent here too, not just tested. The loss must be stored at once, before the game
  // gets a second to change scenes.
  EXPECT_FALSE(IsRefused("tap restart"));
  EXPECT_TRUE(IsLossStored());
  RunSeconds(1);
  // A restart plays the saved level again instead of picking another one.
  EXPECT_EQ(Get<game::CrossSceneData>().Config.LevelId, savedLevelId);
  EXPECT_EQ(Scene(), "Game");
}

TEST_F(DifficultySheetTest, AllDifficultiesAboveALockedOneAreLocked) {
  using enum LevelDifficulty;
  StartInMenu();
  auto& unlocker = test::BindFake<game::IUnlockDifficultyController, test::FakeUnlocker>();
  // Evil and Legend have no entry, so the fake calls them unlocked. The sheet itself must lock
  // them because Hard, below them, is locked. Each text names the difficulty one step lower: 3
  // missing wins for Hard become "Win 3 Medium games".
  unlocker.missingWins = {{Hard, 3}, {Expert, 1}};
  Do("tap start");
  EXPECT_THAT(Texts(), IsSupersetOf({"Win 3 Medium games to unlock", "Win 1 Hard game to unlock"}));
  for (const std::string lockedDifficulty : {"hard", "expert", "evil", "legend"})
    Do("tap difficulty_" + lockedDifficulty);
  EXPECT_EQ(TopScreen(), "action_screen");
  Do("tap difficulty_medium");
  EXPECT_EQ(Scene(), "Game");
  // The fake starts with Undefined and changes only in SaveUnlockPopupShown, so Medium proves that
  // starting a level marks its difficulty as announced.
  EXPECT_EQ(unlocker.announcedDifficulty, Medium) << "a popup need not announce it any more";
}

TEST_F(DifficultySheetTest, OnlyUnlockedDifficultiesShowTheirExperience) {
  using enum LevelDifficulty;
  StartInMenu();
  test::BindFake<game::IUnlockDifficultyController, test::FakeUnlocker>().missingWins = {{Hard, 3}};
  // Hard has experience too, so a hidden 45 can only be due to its lock, not to absent data.
  test::BindFake<game::IUserProgressManager, test::FakeExperience>().experience = {
      {Easy, 20}, {Medium, 30}, {Hard, 45}};
  Do("tap start");
  EXPECT_THAT(Texts(), IsSupersetOf({"20", "30"}));
  EXPECT_THAT(Texts(), Not(Contains("45")));
}

// Only switches the stars on. The other methods return neutral values or do nothing.
struct FakeStarsController final : game::IDifficultyProgressController {
  bool IsActive() const override { return true; }
  bool NeedShowStarsInLevel() const override { return false; }
  int Streak() const override { return 0; }
  int GetTimeLimit(int, LevelDifficulty) const override { return 0; }
  int TypeOfPopup() const override { return 0; }
  void Subscribe(game::LevelController&, base::GameType) override {}
  void Unsubscribe() override {}
};
// Stands in for the stars on a card. Each Initialize call logs a difficulty, so the log lists the
// cards with stars in the order in which they were set up.
struct RecordingStars final : engine::Component, ui::IDifficultyProgressItem {
  void Initialize(LevelDifficulty difficulty) override {
    test::CallLog::Write(std::string(base::NameOf(difficulty)));
  }
};

TEST_F(DifficultySheetTest, OnlyUnlockedDifficultiesShowStars) {
  StartInMenu();
  test::BindFake<game::IUnlockDifficultyController, test::FakeUnlocker>().missingWins = {
      {LevelDifficulty::Hard, 3}};
  test::BindFake<game::IDifficultyProgressController, FakeStarsController>();
  // The layout below refers to the component by this name, so the type has to be registered before
  // a card is created from it.
  _engine.GetTypes().Add<RecordingStars>("RecordingStars");
  _engine.GetAssets().AddText("layouts/recording_stars", "<node><RecordingStars/></node>");
  auto& slot = core::ProjectContext::Current()->Services().Bind<DifficultyCardSlot>(
      std::make_unique<DifficultyCardSlot>());
  slot.Progress.Set("layouts/recording_stars");
  Do("tap start");
  const std::vector<std::string> difficultiesWithStars = test::CallLog::Take();
  // ElementsAre also rejects extra entries: Expert and the harder difficulties get no stars
  // either, although only Hard has missing wins.
  EXPECT_THAT(difficultiesWithStars, ElementsAre("Easy", "Medium"));
}

TEST_F(DifficultySheetTest, AMathPuzzleOpensAfterTheSheetHasClosed) {
  StartInMenu(test::MathPuzzleInList);
  auto& puzzle = test::BindFake<IMathPuzzleController, test::FakeMathPuzzle>();
  struct Case {
    bool isStarted;
    const char* buttonText;
    const char* adPlacement;
  };
  // The fake's level is 11 and the button says 12, so the sheet counts from one. Only HasChanges
  // differs between the cases, and it decides both the text and the ad placement.
  for (const auto& [isStarted, buttonText, adPlacement] :
       {Case{true, "Continue level 12", "math_game_continue"}, Case{false, "Level 12", "math_game_start"}}) {
    puzzle.level.HasChanges = isStarted;
    Do("tap start");
    EXPECT_THAT(Texts(), Contains(buttonText));
    EXPECT_FALSE(IsRefused("tap math_puzzle"));
    // The sheet needs time to close: nothing may open within 0.4 seconds, but the puzzle must be
    // open after 0.6.
    RunSeconds(0.4);
    EXPECT_THAT(test::CallLog::Take(), testing::IsEmpty());
    RunSeconds(0.2);
    EXPECT_THAT(test::CallLog::Take(), ElementsAre(adPlacement));
    EXPECT_EQ(Get<game::CrossSceneData>().From, "action_screen");
  }
}

TEST_F(DifficultySheetTest, TheBackKeyClosesItUnlessALevelIsStarting) {
  StartInMenu();
  int cancelledSheets = 0;
  auto sheet = game::MakeDifficultySheet(base::GameMode::Classic);
  // Both openings below share this counter. It must stay at 1 if the second sheet isn't cancelled.
  sheet.OnCancel = [&] { ++cancelledSheets; };
  const bool isPopup = true;
  ui::OpenFor(Get<ui::WindowsManager>(), sheet, isPopup);
  RunSeconds(1);
  Do("key escape");
  EXPECT_EQ(cancelledSheets, 1);
  EXPECT_EQ(TopScreen(), "start");

  ui::OpenFor(Get<ui::WindowsManager>(), sheet, isPopup);
  RunSeconds(1);
  EXPECT_FALSE(IsRefused("tap difficulty_easy"));
  // The key comes right after the tap, while the level is starting. It is accepted but must
  // neither cancel the sheet nor stop the level.
  EXPECT_FALSE(IsRefused("key escape"));
  RunSeconds(1);
  EXPECT_EQ(cancelledSheets, 1);
  EXPECT_EQ(Scene(), "Game");
}

TEST_F(DifficultySheetTest, OffersClassicLevelsAfterAJigsawAndKillerLevelsAfterAKiller) {
  using enum base::GameMode;
  StartInMenu();
  const auto openSheetFor = [&](base::GameMode currentMode) {
    const bool isPopup = true;
    ui::OpenFor(Get<ui::WindowsManager>(), game::MakeDifficultySheet(currentMode), isPopup);
    RunSeconds(1);
  };
  // The first element names std::pair so that the compiler can deduce the type of the second one
  // from it.
  for (const auto& [currentMode, offeredMode] : {std::pair{Jigsaw, Classic}, {Killer, Killer}}) {
    openSheetFor(currentMode);
    Do("tap difficulty_easy");
    RunSeconds(1);
    EXPECT_EQ(Scene(), "Game");
    EXPECT_EQ(Get<game::CrossSceneData>().Config.Mode, offeredMode);
    Do("tap back");
  }
  // Both rounds left their level with the back button, so the sheet that offers classic levels now
  // has a saved one to warn about.
  openSheetFor(Jigsaw);
  EXPECT_THAT(Texts(), Contains("A new Sudoku replaces your saved one"));
}

}  // namespace
}  // namespace menu
