#include "ui/views/loading_wait.h"

#include <gmock/gmock.h>

#include <sstream>

#include "tests/support/windows_test.h"
#include "ui/views/vard_popup.h"

namespace ui {
namespace {

class PlainWindow : public AbstractWindowViewController {
 public:
  std::string ScreenId() const override { return node().Name(); }

 protected:
  void OnSubscribe() override {}
};
class SlowlyLeaving final : public PlainWindow {};
class Wanted final : public PlainWindow {};

enum class Look { Window, Popup, Vard };

class LoadingWaitTest : public test::WindowsUiTest {
 protected:
  LoadingWaitTest() {
    _engine.GetTypes().Add<SlowlyLeaving, AbstractWindowViewController>("SlowlyLeaving");
    _engine.GetTypes().Add<Wanted, AbstractWindowViewController>("Wanted");
    Add("SlowlyLeaving", R"(<node name="menu"><Canvas/><SlowlyLeaving/><OpacityGroup/>
                            <PopupHideAnimation background="#ground" content="#card"/>
                            <node name="ground"><OpacityGroup/></node><node name="card"><OpacityGroup/></node></node>)");
    Add("Wanted", R"(<node name="wanted"><Canvas/><Wanted/></node>)");
    _windows.AddUiSceneSettings(_settings);
  }
  void TearDown() override {
    _windows.Unload();
    WindowsUiTest::TearDown();
  }
  void Add(const char* type, const char* layout) {
    engine::Node& blueprint = engine::CreateLayoutFromText(_engine, layout, type, &_root);
    blueprint.SetActive(false);
    _settings.Add(type, engine::Template(blueprint), VardScreenOrientation::Everything);
  }

  bool Show(LoadingWait& wait, Look look) {
    const auto left = [this] { _heard += "left "; };
    if (look == Look::Vard) return wait.Show(_windows, VardLoadingScreenData{.OnClose = left});
    return wait.Show(_windows, left, look == Look::Popup);
  }
  void Do(const std::string& step, Look look) {
    const auto say = [this] { _heard += "said "; };
    const auto open = [this] {
      _heard += "opened ";
      return _windows.Open<Wanted>() != nullptr;
    };
    if (step == "in") RunSeconds(0.5f);
    if (step == "succeed") _wait->Succeed(open, say);
    if (step == "open-in-vain") _wait->Succeed([] { return false; }, say);
    if (step == "fail") _wait->Fail(say, /*leastSeconds*/ 1);
    if (step == "close") _wait->Close();
    if (step == "end") _wait.reset();
    if (step == "back") _windows.BackClick();
    if (step == "again") {
      EXPECT_FALSE(Show(*_wait, look));
    }
    if (step == "another") {
      EXPECT_TRUE(Show(_another.emplace(), look));
    }
    if (step == "cover") _windows.Open<VardPopupController>(VardPopupData{.ScreenId = "alert"}, true);
    if (step == "uncover") _windows.Close<VardPopupController>();
  }

  UiSceneSettings _settings{_engine.GetTypes()};
  std::optional<LoadingWait> _wait;
  std::optional<LoadingWait> _another;
  std::string _heard;
};

TEST_F(LoadingWaitTest, TakesOneAnswerAtAnyMoment) {
  struct {
    const char* steps;  // steps after the screen was opened; "in" waits for the end of its animation
    const char* heard;
    const char* stack;
  } const moments[]{
      {"succeed", "opened ", "menu wanted "},
      {"in succeed", "opened ", "menu wanted "},
      {"in succeed succeed fail", "opened ", "menu wanted "},
      {"in open-in-vain", "said ", "menu "},
      {"fail", "said ", "menu "},
      {"in fail succeed", "said ", "menu "},
      {"in again fail", "said ", "menu "},
      {"in back", "left ", "menu "},
      {"in back succeed", "left ", "menu "},
      {"in fail back", "", "menu "},
      {"in back in another succeed", "left ", "menu loading "},
      {"in fail back in another", "", "menu loading "},
      {"in cover succeed in", "", "menu loading alert "},
      {"in cover succeed in uncover", "opened ", "menu wanted "},
      {"close", "", "menu "},
      {"in fail close", "", "menu "},
      {"end", "", "menu "},
      {"succeed end", "", "menu "},
      {"in fail end", "", "menu "},
  };
  for (const Look look : {Look::Window, Look::Popup, Look::Vard})
    for (const auto& moment : moments) {
      SCOPED_TRACE(base::Format("{0} {1}", static_cast<int>(look), moment.steps));
      _another.reset();
      _windows.CloseAll();
      _windows.Open<SlowlyLeaving>();
      RunSeconds(0.5f);
      _wait.emplace();
      _heard.clear();
      EXPECT_TRUE(Show(*_wait, look));
      std::istringstream steps(moment.steps);
      for (std::string step; steps >> step;) Do(step, look);
      RunSeconds(2);
      std::string stack;
      for (const std::string& id : _windows.ScreenIds())
        stack += (id.ends_with("loading_screen") ? "loading" : id) + " ";
      EXPECT_EQ(_heard, moment.heard);
      EXPECT_EQ(stack, moment.stack);
    }
}

}  // namespace
}  // namespace ui
