#include "platform/services/vard_utils.h"
#include "tests/support/game_in_menu.h"
#include "ui/themes/game_theme_manager.h"

namespace app {
namespace {

using base::WindowsId;
using platform::StatusBarStyle;

using Rules = ui::StatusBarRules;
using enum Rules::DarkBackground;

struct Plain {
  static constexpr Rules BarRules{};
};

// Each `Kind` creates a separate window type, so that several windows can be open at once.
template <class Kind>
class Window : public ui::AbstractWindowViewController, public Kind {
 public:
  std::string ScreenId() const override { return base::UnqualifiedName(typeid(Kind)); }
  Rules GetStatusBarRules() const override { return Kind::BarRules; }

 protected:
  void OnSubscribe() override {}
};
struct Light : Plain {};
struct Hidden : Plain {};
struct EventPopup {
  static constexpr Rules BarRules{.isLightOverDarkBackground = true};
};
struct Finished {
  static constexpr Rules BarRules{.restoresStyleOnClose = true};
};
struct DarkScreen {
  static constexpr Rules BarRules{.darkBackground = ForAllAbove};
};
struct DarkPassage {
  static constexpr Rules BarRules{.darkBackground = ForNextWindow};
};
struct Chooses : Plain, ui::IStatusBarChangeable {
  StatusBarStyle GetStatusBarStyle() const override { return StatusBarStyle::Dark; }
};

class StatusBarTest : public test::GameInMenu {
 protected:
  void SetUp() override {
    GameInMenu::SetUp();
    Add<Plain>("Plain", "");
    Add<DarkScreen>("DarkScreen", "");
    Add<DarkPassage>("DarkPassage", "");
    Add<Light>("Light", "statusBarStyle='light'");
    Add<Hidden>("Hidden", "statusBar='false'");
    Add<Chooses>("Chooses", "statusBarStyle='light'");
    Add<EventPopup>("EventPopup", "");
    Add<Finished>("Finished", "statusBarStyle='light'");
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
    std::function<void()> open;
    const char *directlyAbove, *furtherAbove;
  };
  for (const auto& [open, directlyAbove, furtherAbove] : {
           Case{[&] { OpenOnTop<DarkScreen>(); }, "light", "light"},
           Case{[&] { OpenOnTop<DarkPassage>(); }, "light", "dark"},
           Case{[&] { OpenOnTop<Plain>(); }, "dark", "dark"},
       }) {
    auto& windows = Get<ui::WindowsManager>();
    open();
    OpenOnTop<Chooses>();
    EXPECT_EQ(OpenOnTop<EventPopup>(), furtherAbove);
    windows.Back(2);
    EXPECT_EQ(OpenOnTop<EventPopup>(), directlyAbove);
    windows.Back(2);
  }
}

TEST_F(StatusBarTest, StaysAsItIsWhileThePlayerIsAwayFromALevel) {
  GoTo(game::ProjectScenes::Game);
  Get<ui::WindowsManager>().AddUiSceneSettings(_settings);
  for (const std::string bar : {"dark", "light"}) {
    if (bar == "light") OpenOnTop<Light>();
    CountCalls("");
    StayInBackground(60);
    EXPECT_EQ(Bar(), bar);
    EXPECT_EQ(CountCalls("VardUtils.SetStatusBarStyle"), 1) << "the system has forgotten it";
  }
}

TEST_F(StatusBarTest, ComesBackWhenAnEventHasSaidGoodbye) {
  EXPECT_EQ(OpenOnTop<Finished>(), "light");
  Get<ui::WindowsManager>().CloseTopmost(false);
  RunSeconds(1);
  EXPECT_EQ(Bar(), "dark");
}

}  // namespace
}  // namespace app
