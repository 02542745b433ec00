// Tests the commands of `sudoku-drive` that need the whole game, and the fixture `test::Scenario`, which uses
// these commands.
#include "tests/support/scenario.h"

#include <gtest/gtest-spi.h>

#include "base/folder_lock.h"
#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/device/preferences.h"
#include "engine/engine.h"
#include "game/flow/absence/deep_link_helper.h"
#include "menu/options/options_window.h"
#include "tests/core/full_disk.h"
#include "ui/windows/named_windows.h"
#include "ui/windows/windows_manager.h"

namespace drive {
namespace {

using core::ProjectContext;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using DrivenGame = test::ScenarioTest;

TEST_F(DrivenGame, WinsLevelsAndReadsEachEventOnlyOnce) {
  Start();
  PlayAndWin("easy");
  EXPECT_EQ(TryCommand("win"), "no board is running");
  PlayAndWin("hard");
  EXPECT_EQ(TakeEvents("g_finish_anyGame").size(), 2u);
  EXPECT_THAT(TakeEvents(), IsEmpty());
  ToMenu();
  EXPECT_THAT(Stack(), ElementsAre("start"));
  KillAndStart();
  EXPECT_THAT(TakeEvents("g_finish_anyGame"), IsEmpty());
}

TEST_F(DrivenGame, WinsOnATabletInFastModeAndWithNotesOn) {
  const std::string configWithFastMode = R"({"groups": {"ab_numfirst_new": "ab_numfirst_new_on"}})";
  Start({.overlay = configWithFastMode, .options = "--device tablet --landscape"});
  ToMenu();
  Do("start killer medium");
  GetTo("st_game");
  Tap("tools/notes");
  Tap("fast_mode");
  Win();
  GetTo("st_win");
}

TEST_F(DrivenGame, ClosesAdvertisementsBetweenLevels) {
  Start({.overlay = R"({"ads": {"interstitial": true, "banner": true}})"});
  for (int level = 0; level < 3; ++level) PlayAndWin();
}

TEST_F(DrivenGame, CannotWinAPausedLevel) {
  Start();
  NewGame();
  Tap("pause");
  EXPECT_THAT(Stack(), ElementsAre("st_game", "pause"));
  EXPECT_NE(TryCommand("win"), "");
  ToMenu();
  EXPECT_TRUE(Sees("continue"));
}

TEST_F(DrivenGame, SavesPreferencesWhenItQuitsButNotWhenItIsKilled) {
  const auto readNote = [&] { return Engine().GetPreferences().GetText("note"); };
  Start();
  Engine().GetPreferences().SetText("note", "lost");
  KillAndStart();
  EXPECT_EQ(readNote(), std::nullopt);
  Engine().GetPreferences().SetText("note", "kept");
  Quit();
  Start();
  EXPECT_EQ(readNote(), "kept");
}

TEST_F(DrivenGame, NextStartCanHaveAnotherTimeZoneAndLanguage) {
  Start();
  KillAndStart(2 * test::Day);
  EXPECT_EQ(Now().Day(), 12);
  Quit();
  setup.options = "--language de --zone -11:30";
  Start();
  EXPECT_EQ(Engine().GetRuntime().clock->Now().Day(), 11);
  ToMenu();
  EXPECT_TRUE(Sees("Neues Spiel"));
}

// Kill() copies the player's files first, and restores them after the game has ended.
TEST_F(DrivenGame, IsNotKilledIfItsFilesCannotBeBackedUp) {
  Launch();
  const base::Path file = Folder() / "files/note";
  base::WriteFileSafely(file, "earned");
  {
    const core::FullDisk fullDisk;
    EXPECT_THROW(Kill(), std::runtime_error);
  }
  EXPECT_EQ(base::ReadText(file), "earned");
}

TEST_F(DrivenGame, RestoresItsFilesAfterAKillWithoutUnlockingItsFolder) {
  Launch();
  const base::Path file = Folder() / "files/note";
  base::WriteFileSafely(file, "earned");
  const base::FolderLock firstLock(Folder());
  Kill();
  EXPECT_EQ(base::ReadText(file), "earned") << "the file must be the same as before the kill";
  const base::FolderLock secondLock(Folder());
  EXPECT_TRUE(secondLock.IsHeldByAnother()) << "the first lock must have survived the kill";
}

TEST_F(DrivenGame, OpensLinks) {
  Start();
  ToMenu();
  Do("link vardimontsudoku://nowhere");
  Wait(1);
  EXPECT_EQ(ProjectContext::Get<game::DeepLinkHelper>().CachedLink(), "vardimontsudoku://nowhere");
}

TEST_F(DrivenGame, OpensRegisteredWindowsByName) {
  Start();
  ToMenu();
  ProjectContext::Get<ui::NamedWindows>().Add(
      "panel", [](ui::WindowsManager& windows) { windows.Open<menu::OptionsWindowController>(); });
  EXPECT_THAT(Do("open").Get("windows").Items(), Contains(core::Json("panel")));
  EXPECT_EQ(TryCommand("open hatch"), "there is no window 'hatch'");
  Do("open panel");
  EXPECT_EQ(Do("screen").ToText(), R"({"ok":true,"screen":"options","stack":["start","options"]})");
}

TEST_F(DrivenGame, TestFailsIfANodeNeverAppears) {
  Start();
  EXPECT_THAT([&] { WaitFor("unicorn", 1); },
              testing::ThrowsMessage<std::runtime_error>(HasSubstr("timed out waiting for 'unicorn'")));
}

TEST_F(DrivenGame, TestFailsIfAPictureIsMissing) {
  Start();
  EXPECT_NONFATAL_FAILURE(Engine().GetAssets().Find<engine::Picture>("icons/unicorn"),
                          "asset not found: icons/unicorn");
}

}  // namespace
}  // namespace drive
