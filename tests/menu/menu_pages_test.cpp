// Checks that the texts of the menu and its windows fit on different devices and in different languages. If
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
  void Look(const std::string& name) {
    RunFrames(1);
    for (const auto& scene : _engine.GetScenes().All())
      for (const auto* text : scene->Root().GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
        EXPECT_FALSE(text->IsCut()) << text->node().Path() << ": " << text->GetText();
    SaveScreenshot(name + "-" + GetParam().name);
  }
};

TEST_P(MenuPages, HaveRoomForEveryText) {
  StartInMenu({}, {.theme = static_cast<int>(GetParam().theme)});
  Look("menu-new");
  Do("tap start");
  Look("difficulty-new");
  Do("tap difficulty_medium");
  Do("tap back");
  Look("menu");
  Do("tap start");
  Look("difficulty");
  Do("key escape");
  Do("tap options");
  Look("options");
  Do("tap settings");
  Look("settings");
}

TEST_P(MenuPages, HaveRoomForWhatFeaturesShow) {
  StartInMenu(test::MathPuzzleInList, {.theme = static_cast<int>(GetParam().theme)});
  test::FillMenuSlots(_engine);
  test::BindFake<IMathPuzzleController, test::FakeMathPuzzle>();
  test::BindFake<game::IUnlockDifficultyController, test::FakeUnlocker>();
  test::BindFake<game::IUserProgressManager, test::FakeExperience>();
  Do("tap start");
  Do("tap difficulty_medium");
  Do("tap back");
  engine::Node& menu = *Get<ui::WindowsManager>().GetTop()->GetView();
  const auto expectBelowEachOther = [&](const std::vector<const char*>& names) {
    const auto place = [&](const char* name) { return menu.FindDeep(name)->BoundsIn(menu); };
    for (std::size_t i = 1; i < names.size(); ++i)
      EXPECT_GE(place(names[i - 1]).y - place(names[i]).Max().y, 10 - 0.01) << names[i];
  };
  Look("menu-day");
  expectBelowEachOther({"Rank", "mark", "nameRoom", "Banners", "Day", "continue", "start"});
  menu.FindDeep("Day")->Get<test::FakeMenuWidget>()->isDue = false;
  Get<ui::WindowsManager>().CloseAll();
  ui::OpenFor(Get<ui::WindowsManager>(), game::MainMenuWindowSettings{});
  RunSeconds(1);
  Look("menu-full");
  expectBelowEachOther({"Rank", "mark", "nameRoom", "Best", "Banners", "continue"});
  Do("tap start");
  Look("difficulty-full");
  const engine::Node& locked = *Get<ui::WindowsManager>().node().FindDeep("difficulty_hard");
  EXPECT_LT(locked.FindDeep("below")->Size().y, 24) << "a row has room for one line below its name";
}

INSTANTIATE_TEST_SUITE_P(Players, MenuPages, testing::ValuesIn(test::Players),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace menu
