#include "game/flow/hooks/feature_scenes.h"
#include "platform/services/vard_utils.h"
#include "tests/app/game_in_menu.h"
#include "ui/themes/game_theme_manager.h"

namespace app {
namespace {

using base::WindowsId;
using platform::StatusBarStyle;

struct Plain {};

// Each kind of window is a type of its own, so that several can be open.
template <class Kind>
class Window : public ui::AbstractWindowViewController, public Kind {
 public:
  std::string ScreenId() const override { return "window"; }

 protected:
  void OnSubscribe() override {}
};
struct Light : Plain {};
struct Hidden : Plain {};
struct Chooses : ui::IStatusBarChangeable {
  StatusBarStyle GetStatusBarStyle() const override { return StatusBarStyle::Dark; }
};

class StatusBarTest : public test::GameInMenu {
 protected:
  void SetUp() override {
    GameInMenu::SetUp();
    Add<Light>("Light", "statusBarStyle='light'");
    Add<Hidden>("Hidden", "statusBar='false'");
    Add<Chooses>("Chooses", "statusBarStyle='light'");
    Add<game::IEventPopup>("EventPopup", "");
    Add<game::IEventFinishedPopup>("Finished", "statusBarStyle='light'");
    Get<ui::WindowsManager>().AddUiSceneSettings(_settings);
  }
  template <class Kind>
  void Add(const std::string& type, const std::string& look) {
    _engine.GetTypes().Add<Window<Kind>, ui::AbstractWindowViewController>(type);
    _engine.GetAssets().AddText("layouts/" + type, "<node><" + type + " " + look + "/></node>");
    _settings.Add(type, engine::Template("layouts/" + type));
  }
  template <class Kind>
  std::string OpenOnTop() {
    Get<ui::WindowsManager>().Open<Window<Kind>>(true);
    return Bar();
  }
  static std::string Bar() {
    const auto& device = Get<platform::VardUtils>();
    if (!device.IsStatusBarShowLastInvoke()) return "hidden";
    return device.StatusBar() == StatusBarStyle::Light ? "light" : "dark";
  }

  ui::UiSceneSettings _settings{_engine.GetTypes()};
};

TEST_F(StatusBarTest, IsWhatTheWindowOnTopWantsOrElseTheThemes) {
  EXPECT_EQ(OpenOnTop<Light>(), "light");
  EXPECT_EQ(OpenOnTop<Hidden>(), "hidden");
  EXPECT_EQ(OpenOnTop<Chooses>(), "dark");
  Get<ui::GameThemeManager>().SetTheme(ui::ThemeState::Black);
  Get<platform::VardUtils>().SetStatusBar(StatusBarStyle::Dark);
  Open(WindowsId::OptionsWindow);
  EXPECT_EQ(Bar(), "light");
}

TEST_F(StatusBarTest, IsLightOverTheDarkScreensOfEvents) {
  struct Case {
    std::string_view screen;
    const char *directlyAbove, *furtherAbove;
  };
  for (const auto& [screen, directlyAbove, furtherAbove] : {
           Case{WindowsId::TeamRaceEventScreen, "light", "light"},
           Case{WindowsId::BookStoryEventScreen, "light", "light"},
           Case{WindowsId::PreparationEventScreen, "light", "dark"},
           Case{WindowsId::MainMenuWindow, "dark", "dark"},
       }) {
    auto& windows = Get<ui::WindowsManager>();
    Open(screen);
    OpenOnTop<Chooses>();
    EXPECT_EQ(OpenOnTop<game::IEventPopup>(), furtherAbove) << screen;
    windows.Back(2);
    EXPECT_EQ(OpenOnTop<game::IEventPopup>(), directlyAbove) << screen;
  }
}

TEST_F(StatusBarTest, ComesBackWhenAnEventHasSaidGoodbye) {
  EXPECT_EQ(OpenOnTop<game::IEventFinishedPopup>(), "light");
  Get<ui::WindowsManager>().CloseTopmost(false);
  RunSeconds(1);
  EXPECT_EQ(Bar(), "dark");
}

}  // namespace
}  // namespace app
