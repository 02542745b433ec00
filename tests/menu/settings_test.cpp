#include "game/window/window_features.h"
#include "menu/features.h"
#include "menu/settings/settings_view_item.h"
#include "tests/support/menu_game.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_by_record.h"

namespace menu {
namespace {

using base::GameType;
using enum base::SettingsItemType;
using Item = base::SettingsItemType;
using test::TakeEvents;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class SettingsTest : public test::MenuGame {
 protected:
  void Open(GameType gameType = GameType::Default) {
    SettingsWindowModel model;
    model.GameType = gameType;
    ui::OpenFor(Get<ui::WindowsManager>(), std::move(model));
    RunSeconds(1);
  }
  void Close() {
    Get<ui::WindowsManager>().Back();
    RunSeconds(1);
  }
  SettingsViewItem* Find(Item type) {
    for (auto* item : Get<ui::WindowsManager>().node().GetAllInChildren<SettingsViewItem>(false))
      if (item->Type() == type) return item;
    return nullptr;
  }
  // Toggles a setting in the same way as a tap on its switch. Does nothing if the switch is locked.
  void Turn(Item type) {
    auto& toggle = Find(type)->Toggle();
    if (toggle.Interactable()) toggle.SetState(!toggle.State());
    EXPECT_LE(Get<ui::PlaybackController>().GetPlayingSounds("Button"), 1) << "one tap clicks once";
    RunSeconds(0.3);
  }
  // Returns the stored values of the mistakes limit, the mistake check and autocomplete, for example "011".
  std::string Stored() {
    std::string text;
    for (const Item type : {MistakesLimit, AutoCheckMistakes, Autocomplete})
      text += Get<base::ISettings>().GetValue(type) ? '1' : '0';
    return text;
  }
};

TEST_F(SettingsTest, SwitchesOfMistakesFollowEachOther) {
  StartInMenu();
  Open();
  ASSERT_EQ(Stored(), "111");
  const std::string bubble = "The mistake limit starts with your next game";
  struct Step {
    Item turned;
    const char* stored;
  };
  for (const auto& [turned, stored] :
       {Step{AutoCheckMistakes, "111"},  // locked while the mistakes limit is on
        Step{MistakesLimit, "000"}, Step{Autocomplete, "011"}, Step{AutoCheckMistakes, "000"},
        Step{AutoCheckMistakes, "011"}, Step{Autocomplete, "010"}, Step{MistakesLimit, "111"}}) {
    Turn(turned);
    EXPECT_EQ(Stored(), stored);
    EXPECT_THAT(Texts(), Not(Contains(bubble))) << "the limit was on when the window opened";
  }
  Turn(MistakesLimit);
  Close();
  Open();
  Turn(MistakesLimit);
  EXPECT_THAT(Texts(), Contains(bubble));
}

TEST_F(SettingsTest, SwitchWithoutARowFollowsAndOneWithoutANameTellsNothing) {
  StartInMenu();
  Get<base::ISettings>().SetHideInSettingsPanelValue(AutoCheckMistakes, true);
  Get<base::ISettings>().SetHideInSettingsPanelValue(CellZoom, false);
  Open();
  ASSERT_FALSE(Find(AutoCheckMistakes));
  Turn(MistakesLimit);
  EXPECT_EQ(Stored(), "000");
  TakeEvents();
  Turn(CellZoom);
  EXPECT_TRUE(Get<base::ISettings>().GetValue(CellZoom));
  EXPECT_THAT(TakeEvents(), ElementsAre());
}

TEST_F(SettingsTest, ChangesAreToldAndLast) {
  StartInMenu();
  Do("tap options");
  Do("tap settings");
  TakeEvents();
  Do("tap settings_timer/row/switch");
  EXPECT_THAT(TakeEvents(),
              ElementsAre(R"(g_settings_action {"action":"opt_timer_off"})", "opt_timer_off {}"));
  Do("tap back");
  EXPECT_EQ(TopScreen(), "options");
  Do("tap settings");
  Do("tap done");
  EXPECT_EQ(TopScreen(), "start") << "Done closes the options as well";

  engine::Engine next(_engine.Settings());
  test::StartCoreGame(next);
  for (int frame = 0; frame < 120; ++frame) next.Frame();
  EXPECT_FALSE(Get<base::ISettings>().GetValue(Timer));
}

TEST_F(SettingsTest, EventsHaveRulesOfTheirOwn) {
  StartInMenu();
  for (const Item type : {MistakesLimit, AutoCheckMistakes, Autocomplete, HighlightAreas})
    Get<base::ISettings>().SetValue(type, false);
  Get<base::ISettings>().SetValue(ScreenAutoLock, true);
  struct Case {
    GameType gameType;
    Item type;
    const char* shown;  // whether it is on, and whether its switch is locked
  };
  for (const auto& [gameType, type, shown] : {
           Case{GameType::Default, MistakesLimit, "off free"},
           Case{GameType::LiveOps, MistakesLimit, "on locked"},
           Case{GameType::EventsLimited, AutoCheckMistakes, "on locked"},
           Case{GameType::Default, Autocomplete, "off free"},
           // Autocomplete would also switch on the mistake check, which isn't possible during an event level.
           Case{GameType::EventsLimited, Autocomplete, "off locked"},
           Case{GameType::LiveOps, HighlightAreas, "off free"},
           Case{GameType::MathPuzzle, Timer, "off locked"},
           Case{GameType::MathPuzzle, ScreenAutoLock, "on free"},
       }) {
    Open(gameType);
    const ui::VardToggle& toggle = Find(type)->Toggle();
    EXPECT_EQ(std::string(toggle.State() ? "on" : "off") + (toggle.Interactable() ? " free" : " locked"),
              shown)
        << base::NameOf(gameType) << " " << base::NameOf(type);
    Close();
  }
}

class BestScores final : public game::IBestScoresController {
 public:
  bool Available() const override { return true; }
  bool RecordWasBeaten() const override { return false; }
  bool RecordAnimationInProgress() const override { return false; }
};

TEST_F(SettingsTest, CardEndsWithTheLastRowThatIsShown) {
  StartInMenu();
  const auto rounding = [&](Item type) {
    return Find(type)->node().GetInChildren<ui::VardRoundedUiElement>()->Rounding();
  };
  Open();
  EXPECT_EQ(rounding(Timer), ui::ButtonRounding::None);
  EXPECT_EQ(rounding(Score), ui::ButtonRounding::Bottom);
  Close();
  BestScores scores;
  core::ProjectContext::Current()->Services().BindExisting<game::IBestScoresController>(scores);
  Open();
  EXPECT_FALSE(Find(Score));
  EXPECT_EQ(rounding(Timer), ui::ButtonRounding::Bottom);
}

}  // namespace
}  // namespace menu
