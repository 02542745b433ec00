// Tests the windows that open over a level, for players with different devices, languages and themes.
#include "base/terms/window_ids.h"
#include "game/flow/end/are_you_sure_controller.h"
#include "game/window/game_window_controller.h"
#include "game/window/popups/feature_introduction.h"
#include "game/window/popups/wrong_solution_popup.h"
#include "tests/support/window_pages.h"

namespace game {
namespace {

class LevelPages : public test::WindowPages, public IWinRateController {
 protected:
  float GetWinRate(base::GameMode, base::GameType, base::LevelDifficulty, int) const override {
    return 33.333f;
  }
  // The message doesn't block touches, so a tap on it would also press the button below.
  void CheckStartMessageCoversNoButton() {
    const base::Rect message = PlaceOf("start_message/bubble/pill");
    for (const char* name : {"digit_1", "hint"}) {
      const base::Rect button = PlaceOf(name);
      EXPECT_TRUE(message.Max().y <= button.y || message.y >= button.Max().y) << name;
    }
  }
};

TEST_P(LevelPages, HaveEnoughSpaceForAllTexts) {
  StartInMenuWithTheme(R"({"values": {"start_message": 1}, "ads": {"banner": true}})");
  Bind<IWinRateController>(*this);
  Do("start classic easy");
  Wait(0.6);
  CheckLayout("start-message", "start_message/bubble/pill");
  CheckStartMessageCoversNoButton();
  Do("key escape");
  auto& gameWindow = Get<GameWindowController>();
  gameWindow.ShowAutocompleteStreak(12, {});
  CheckLayoutAndClose("streak", "streak_message/bubble");
  gameWindow.ShowInfoMessage({1, 4}, false, ReasonType::Erase);
  CheckLayoutAndClose("info", "info");
  for (int tip = 0; tip < 5; ++tip) {
    Tap("pause");
    CheckLayoutAndClose("pause" + std::to_string(tip), "tip");
  }

  auto& windows = Get<ui::WindowsManager>();
  OpenWrongSolutionPopup(windows, {});
  CheckLayoutAndClose("wrong-solution");
  for (const std::string_view id : {base::WindowsId::FastModePopup, base::WindowsId::UserProgressPopup}) {
    OpenFeatureIntroduction(windows, id);
    CheckLayoutAndClose(std::string(id));
  }

  Get<AreYouSureController>().Enabled = true;
  Lose();
  Wait(1.5);
  CheckLayout("second-chance");
  Tap("cancelSlot");
  Wait(0.5);
  EXPECT_EQ(TopScreen(), "are_you_sure");
  CheckLayout("are-you-sure");
}

INSTANTIATE_TEST_SUITE_P(Players, LevelPages, testing::ValuesIn(test::PlayersOfWindows()),
                         test::NameOfPlayer);

}  // namespace
}  // namespace game
