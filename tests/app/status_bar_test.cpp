#include "platform/services/vard_utils.h"
#include "tests/support/game_in_menu.h"
#include "ui/themes/game_theme_manager.h"

namespace app {
namespace {

using base::WindowsId;
using platform::StatusBarStyle;

using Rules = ui::StatusBarRules;
using enum Rules::DarkBackground;

struct WindowWithoutRules {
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
struct WindowWithLightBar : WindowWithoutRules {};
struct WindowWithoutBar : WindowWithoutRules {};
struct EventPopup {
  static constexpr Rules BarRules{.isLightOverDarkBackground = true};
};
struct WindowThatRestoresBar {
  static constexpr Rules BarRules{.restoresStyleOnClose = true};
};
struct DarkBackgroundForAllAbove {
  static constexpr Rules BarRules{.darkBackground = ForAllAbove};
};
struct DarkBackgroundForNextWindow {
  static constexpr Rules BarRules{.darkBackground = ForNextWindow};
};
struct WindowThatChoosesDarkBar : WindowWithoutRules, ui::IStatusBarChangeable {
  StatusBarStyle GetStatusBarStyle() const override { return StatusBarStyle::Dark; }
};

class StatusBarTest : public test::GameInMenu {
 protected:
  void SetUp() override {
    GameInMenu::SetUp();
    AddWindow<WindowWithoutRules>("Plain", "");
    AddWindow<DarkBackgroundForAllAbove>("DarkScreen", "");
    AddWindow<DarkBackgroundForNextWindow>("DarkPassage", "");
    AddWindow<WindowWithLightBar>("Light", "statusBarStyle='light'");
    AddWindow<WindowWithoutBar>("Hidden", "statusBar='false'");
    AddWindow<WindowThatChoosesDarkBar>("Chooses", "statusBarStyle='light'");
    AddWindow<EventPopup>("EventPopup", "");
    AddWindow<WindowThatRestoresBar>("Finished", "statusBarStyle='light'");
    Get<ui::WindowsManager>().AddUiSceneSettings(_settings);
  }
  template <class Kind>
  void AddWindow(const std::string& type, const std::string& attributes) {
    _engine.GetTypes().Add<Window<Kind>, ui::AbstractWindowViewController>(type);
    _engine.GetAssets().AddText("layouts/" + type, "<node><" + type + " " + attributes + "/></node>");
    _settings.Add(type, engine::Template("layouts/" + type));
  }
  template <class Kind>
  std::string OpenAndGetStatusBar() {
    Get<ui::WindowsManager>().Open<Window<Kind>>(true);
    return GetStatusBar();
  }
  // Opens these windows and an event popup above them. Returns the popup's status bar and closes them all.
  template <class... Windows>
  std::string GetStatusBarOfEventPopupAbove() {
    (OpenAndGetStatusBar<Windows>(), ...);
    const std::string statusBar = OpenAndGetStatusBar<EventPopup>();
    constexpr int OpenedWindows = sizeof...(Windows) + 1;
    Get<ui::WindowsManager>().Back(OpenedWindows);
    return statusBar;
  }
  static std::string GetStatusBar() {
    const auto& device = Get<platform::VardUtils>();
    if (!device.IsStatusBarShowLastInvoke()) return "hidden";
    return device.StatusBar() == StatusBarStyle::Light ? "light icons" : "dark icons";
  }

  ui::UiSceneSettings _settings{_engine.GetTypes()};
};

TEST_F(StatusBarTest, FollowsTheTopmostWindow) {
  EXPECT_EQ(OpenAndGetStatusBar<WindowWithLightBar>(), "light icons");
  EXPECT_EQ(OpenAndGetStatusBar<WindowWithoutBar>(), "hidden");
  EXPECT_EQ(OpenAndGetStatusBar<WindowThatChoosesDarkBar>(), "dark icons");
}

TEST_F(StatusBarTest, FollowsTheThemeIfTheWindowHasNoStyleOfItsOwn) {
  Get<ui::GameThemeManager>().SetTheme(ui::ThemeState::Black);
  Get<platform::VardUtils>().SetStatusBar(StatusBarStyle::Dark);
  const auto windowWithoutStyle = WindowsId::OptionsWindow;
  Open(windowWithoutStyle);
  EXPECT_EQ(GetStatusBar(), "light icons");
}

TEST_F(StatusBarTest, IsLightInAnEventPopupOverADarkScreen) {
  using WindowInBetween = WindowThatChoosesDarkBar;
  EXPECT_EQ((GetStatusBarOfEventPopupAbove<DarkBackgroundForAllAbove>()), "light icons");
  EXPECT_EQ((GetStatusBarOfEventPopupAbove<DarkBackgroundForAllAbove, WindowInBetween>()), "light icons");
  EXPECT_EQ((GetStatusBarOfEventPopupAbove<DarkBackgroundForNextWindow>()), "light icons");
  EXPECT_EQ((GetStatusBarOfEventPopupAbove<DarkBackgroundForNextWindow, WindowInBetween>()), "dark icons");
  EXPECT_EQ((GetStatusBarOfEventPopupAbove<WindowWithoutRules>()), "dark icons");
  EXPECT_EQ((GetStatusBarOfEventPopupAbove<WindowWithoutRules, WindowInBetween>()), "dark icons");
}

TEST_F(StatusBarTest, KeepsItsStyleWhenThePlayerReturnsToALevel) {
  GoTo(game::ProjectScenes::Game);
  Get<ui::WindowsManager>().AddUiSceneSettings(_settings);
  const auto expectStyleAfterAbsence = [this](const std::string& style) {
    ForgetCalls();
    StayInBackground(60);
    EXPECT_EQ(GetStatusBar(), style);
    EXPECT_EQ(CountCalls("VardUtils.SetStatusBarStyle"), 1) << "the system has forgotten it";
  };
  expectStyleAfterAbsence("dark icons");
  OpenAndGetStatusBar<WindowWithLightBar>();
  expectStyleAfterAbsence("light icons");
}

TEST_F(StatusBarTest, GetsTheStyleOfTheThemeAgainWhenAWindowRestoresIt) {
  EXPECT_EQ(OpenAndGetStatusBar<WindowThatRestoresBar>(), "light icons");
  Get<ui::WindowsManager>().CloseTopmost(false);
  RunSeconds(1);
  EXPECT_EQ(GetStatusBar(), "dark icons");
}

}  // namespace
}  // namespace app
