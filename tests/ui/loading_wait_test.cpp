#include "ui/loading/loading_wait.h"

#include <gmock/gmock.h>

#include <sstream>

#include "engine/canvas/canvas.h"
#include "tests/support/windows_test.h"
#include "ui/popups/vard_popup.h"

namespace ui {
namespace {

class PlainWindow : public AbstractWindowViewController {
 public:
  std::string ScreenId() const override { return node().Name(); }

 protected:
  void OnSubscribe() override {}
};
class MenuWindow final : public PlainWindow {};
class RequestedWindow final : public PlainWindow {};

enum class LoadingScreen { Window, Popup, Vard };

class LoadingWaitTest : public test::WindowsUiTest {
 protected:
  LoadingWaitTest() {
    _engine.GetTypes().Add<MenuWindow, AbstractWindowViewController>("MenuWindow");
    _engine.GetTypes().Add<RequestedWindow, AbstractWindowViewController>("RequestedWindow");
    AddWindow("MenuWindow", R"(<node name="menu"><Canvas/><MenuWindow/><OpacityGroup/>
                            <PopupHideAnimation background="#ground" content="#card"/>
                            <node name="ground"><OpacityGroup/></node><node name="card"><OpacityGroup/></node></node>)");
    AddWindow("RequestedWindow", R"(<node name="requested"><Canvas/><RequestedWindow/></node>)");
    _windows.AddUiSceneSettings(_settings);
  }
  void TearDown() override {
    _windows.Unload();
    WindowsUiTest::TearDown();
  }
  void AddWindow(const char* type, const char* layout) {
    engine::Node& blueprint = engine::CreateLayoutFromText(_engine, layout, type, &_root);
    blueprint.SetActive(false);
    _settings.Add(type, engine::Template(blueprint), VardScreenOrientation::Everything);
  }

  bool Show(LoadingWait& wait, LoadingScreen screen) {
    const auto onCancelled = [this] { _calls += "cancelled "; };
    if (screen == LoadingScreen::Vard)
      return wait.Show(_windows, VardLoadingScreenData{.OnClose = onCancelled});
    return wait.Show(_windows, onCancelled, screen == LoadingScreen::Popup);
  }
  void Run(const std::string& step, LoadingScreen screen) {
    const auto onFailed = [this] { _calls += "failed "; };
    const auto openWindow = [this] {
      _calls += "opened ";
      return _windows.Open<RequestedWindow>() != nullptr;
    };
    const float minSeconds = 1;
    if (step == "animate") RunSeconds(0.5f);
    if (step == "succeed") _wait->Succeed(openWindow, onFailed);
    if (step == "succeed-without-window") _wait->Succeed([] { return false; }, onFailed);
    if (step == "fail") _wait->Fail(onFailed, minSeconds);
    if (step == "close") _wait->Close();
    if (step == "destroy") _wait.reset();
    if (step == "back") _windows.BackClick();
    if (step == "show-again") {
      EXPECT_FALSE(Show(*_wait, screen));
    }
    if (step == "show-another") {
      EXPECT_TRUE(Show(_anotherWait.emplace(), screen));
    }
    if (step == "open-alert") _windows.Open<VardPopupController>(VardPopupData{.ScreenId = "alert"}, true);
    if (step == "close-alert") _windows.Close<VardPopupController>();
  }
  std::string DescribeOpenWindows() const {
    std::string description;
    for (const std::string& id : _windows.ScreenIds())
      description += (id.ends_with("loading_screen") ? "loading" : id) + " ";
    return description;
  }

  UiSceneSettings _settings{_engine.GetTypes()};
  std::optional<LoadingWait> _wait;
  std::optional<LoadingWait> _anotherWait;
  std::string _calls;
};

TEST_F(LoadingWaitTest, EndsOnceWhateverHappensAndWhenever) {
  struct Course {
    const char* steps;  // after the loading screen was opened; "animate" waits for the end of its animation
    const char* calls;
    const char* openWindows;
  };
  const Course courses[]{
      {"succeed", "opened ", "menu requested "},
      {"animate succeed", "opened ", "menu requested "},
      {"animate succeed succeed fail", "opened ", "menu requested "},
      {"animate succeed-without-window", "failed ", "menu "},
      {"fail", "failed ", "menu "},
      {"animate fail succeed", "failed ", "menu "},
      {"animate show-again fail", "failed ", "menu "},
      {"animate back", "cancelled ", "menu "},
      {"animate back succeed", "cancelled ", "menu "},
      {"animate fail back", "", "menu "},
      {"animate back animate show-another succeed", "cancelled ", "menu loading "},
      {"animate fail back animate show-another", "", "menu loading "},
      {"animate open-alert succeed animate", "", "menu loading alert "},
      {"animate open-alert succeed animate close-alert", "opened ", "menu requested "},
      {"close", "", "menu "},
      {"animate fail close", "", "menu "},
      {"destroy", "", "menu "},
      {"succeed destroy", "", "menu "},
      {"animate fail destroy", "", "menu "},
  };
  for (const LoadingScreen screen : {LoadingScreen::Window, LoadingScreen::Popup, LoadingScreen::Vard})
    for (const Course& course : courses) {
      SCOPED_TRACE(base::Format("{0} {1}", static_cast<int>(screen), course.steps));
      _anotherWait.reset();
      _windows.CloseAll();
      _windows.Open<MenuWindow>();
      RunSeconds(0.5f);
      _wait.emplace();
      _calls.clear();
      EXPECT_TRUE(Show(*_wait, screen));
      std::istringstream steps(course.steps);
      for (std::string step; steps >> step;) Run(step, screen);
      RunSeconds(2);
      EXPECT_EQ(_calls, course.calls);
      EXPECT_EQ(DescribeOpenWindows(), course.openWindows);
    }
}

}  // namespace
}  // namespace ui
