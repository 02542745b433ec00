// Checks that the text in the menu and its windows fits on different devices and in different languages. If
// the environment variable SUDOKU_PICTURES names a folder, screenshots are saved there.
#include "engine/text/text.h"
#include "game/flow/hooks/window_records.h"
#include "tests/menu/menu_fakes.h"
#include "tests/support/menu_game.h"
#include "tests/support/players.h"
#include "ui/windows/windows_by_record.h"

namespace menu {
namespace {

class MenuPages : public test::MenuGame, public testing::WithParamInterface<test::Player> {
 protected:
  MenuPages()
      : MenuGame({.device = GetParam().screen.profile,
                  .isLandscape = GetParam().isLandscape,
                  .language = GetParam().language}) {
    GetParam().screen.ApplyTo(_engine.GetDevice());
  }
  void CheckTextsAndSaveScreenshot(const std::string& name) {
    RunFrames(1);
    for (const auto& scene : _engine.GetScenes().All())
      for (const auto* text : scene->Root().GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
        EXPECT_FALSE(text->IsCut()) << text->node().Path() << ": " << text->GetText();
    SaveScreenshot(name + "-" + GetParam().name);
  }
  void BindFeatures() {
    test::FillMenuSlots(_engine);
    test::BindFake<IMathPuzzleController, test::FakeMathPuzzle>();
    test::BindFake<game::IUnlockDifficultyController, test::FakeUnlocker>();
    test::BindFake<game::IUserProgressManager, test::FakeExperience>();
  }
  void SaveALevel() {
    Do("tap start");
    Do("tap difficulty_medium");
    Do("tap back");
  }
  static engine::Node& Menu() { return *Get<ui::WindowsManager>().GetTop()->GetView(); }
  // Opens the menu again without the puzzle of the day. It then shows the best score instead.
  void ReplacePuzzleOfTheDayWithBestScore() {
    Menu().FindDeep("Day")->Get<test::FakeMenuWidget>()->isDue = false;
    Get<ui::WindowsManager>().CloseAll();
    ui::OpenFor(Get<ui::WindowsManager>(), game::MainMenuWindowSettings{});
    RunSeconds(1);
  }
  // Checks that these parts of the menu are stacked from top to bottom, at least 10 units apart.
  static void ExpectOrderFromTop(const std::vector<const char*>& names) {
    const auto boundsOf = [](const char* name) { return Menu().FindDeep(name)->BoundsIn(Menu()); };
    for (std::size_t i = 1; i < names.size(); ++i)
      EXPECT_GE(boundsOf(names[i - 1]).y - boundsOf(names[i]).Max().y, 10 - 0.01) << names[i];
  }
};

TEST_P(MenuPages, HaveEnoughSpaceForAllTexts) {
  StartInMenu({}, {.theme = static_cast<int>(GetParam().theme)});
  CheckTextsAndSaveScreenshot("menu-without-saved-level");
  Do("tap start");
  CheckTextsAndSaveScreenshot("difficulty-without-saved-level");
  Do("tap difficulty_medium");
  Do("tap back");
  CheckTextsAndSaveScreenshot("menu");
  Do("tap start");
  CheckTextsAndSaveScreenshot("difficulty");
  Do("key escape");
  Do("tap options");
  CheckTextsAndSaveScreenshot("options");
  Do("tap settings");
  CheckTextsAndSaveScreenshot("settings");
}

TEST_P(MenuPages, HaveEnoughSpaceForTheWidgetsOfAllFeatures) {
  StartInMenu(test::MathPuzzleInList, {.theme = static_cast<int>(GetParam().theme)});
  BindFeatures();
  SaveALevel();
  const char *logo = "mark", *gameName = "nameRoom", *puzzleOfTheDay = "Day", *bestScore = "Best";
  CheckTextsAndSaveScreenshot("menu-day");
  ExpectOrderFromTop({"Rank", logo, gameName, "Banner", puzzleOfTheDay});
  const bool isPuzzleBesideButtons = GetParam().screen.profile.isTablet;
  ExpectOrderFromTop({isPuzzleBesideButtons ? "Banner" : puzzleOfTheDay, "continue", "start"});

  ReplacePuzzleOfTheDayWithBestScore();
  CheckTextsAndSaveScreenshot("menu-full");
  ExpectOrderFromTop({"Rank", logo, gameName, bestScore, "Banner", "continue"});
}

TEST_P(MenuPages, LockedDifficultiesAreExplainedInFewLines) {
  StartInMenu(test::MathPuzzleInList, {.theme = static_cast<int>(GetParam().theme)});
  BindFeatures();
  SaveALevel();
  Do("tap start");
  CheckTextsAndSaveScreenshot("difficulty-full");
  const engine::Node& lockedCard = *Get<ui::WindowsManager>().node().FindDeep("difficulty_hard");
  // In landscape orientation, the cards are tall and narrow.
  const int maxLines = GetParam().isLandscape ? 3 : 2;
  constexpr float LineHeight = 18;
  EXPECT_LE(lockedCard.FindDeep("below")->Size().y, maxLines * LineHeight);
}

TEST_P(MenuPages, TheListOfDifficultiesShowsOrCoversTheWholeRank) {
  StartInMenu(test::MathPuzzleInList, {.theme = static_cast<int>(GetParam().theme)});
  BindFeatures();
  ReloadMenu();
  const auto checkList = [this] {
    const engine::Node& menu = Menu();
    const base::Rect rank = menu.FindDeep("Rank")->BoundsIn(menu);
    Do("tap start");
    const engine::Node& list = *Menu().FindDeep(GetParam().screen.profile.isTablet ? "popover" : "sheet");
    const float topOfList = list.FindDeep("ground")->BoundsIn(menu).Max().y;
    EXPECT_TRUE(topOfList <= rank.y || topOfList >= rank.Max().y) << topOfList << ", " << rank.y;
    Do("key escape");
  };
  checkList();
  SaveALevel();
  checkList();
}

INSTANTIATE_TEST_SUITE_P(Players, MenuPages, testing::ValuesIn(test::Players),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace menu
