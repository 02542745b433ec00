// The menu and its windows as different players see them. With SUDOKU_PICTURES set to a folder their pictures
// are left there.
#include "engine/text/text.h"
#include "tests/menu/menu_game.h"
#include "tests/support/players.h"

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
      for (const auto* text : scene->Root().GetAllInChildren<engine::Text>(false))
        EXPECT_FALSE(text->IsCut()) << text->node().Path() << ": " << text->GetText();
    Shoot(name + "-" + GetParam().name);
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

INSTANTIATE_TEST_SUITE_P(Players, MenuPages, testing::ValuesIn(test::Players),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace menu
