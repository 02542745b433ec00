#include "engine/canvas/canvas.h"
#include "engine/content/assets.h"
#include "engine/engine.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"
#include "tests/support/game_test.h"
#include "ui/windows/back_button.h"
#include "ui/windows/window_history_manager.h"
#include "ui/windows/window_view_controller.h"
#include "ui/windows/windows_manager.h"

namespace ui {
namespace {

// The windows of a test write to this log. Each test has its own log.
std::string* calls = nullptr;
void LogCall(const std::string& call) {
  *calls += call + " ";
}

class ProbeView final : public AbstractWindowView {
 protected:
  void OnUnsubscribe() override { LogCall("view.unsubscribe"); }
  void OnUnload() override { LogCall("view.unload"); }
};
class OtherView final : public AbstractWindowView {};

class ProbeWindow final : public AbstractWindowController<ProbeView> {
 public:
  std::string ScreenId() const override { return "probe"; }
  bool OnBackKey() override {
    LogCall("backKey");
    return true;
  }

 protected:
  void OnInit() override { LogCall("init"); }
  void OnLanguageChanged(const std::string& code) override { LogCall(code); }
  void OnShow(bool playAnimation, Action onComplete) override {
    LogCall("show");
    AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
  }
  void AfterShow() override { LogCall("shown"); }
  void OnSubscribe() override { LogCall("subscribe"); }
  void OnUnsubscribe() override { LogCall("unsubscribe"); }
  void AfterHide() override { LogCall("hidden"); }
  void OnUnload() override { LogCall("unload"); }
  void OnFinalize() override { LogCall("finalize"); }
};

class OtherWindow final : public AbstractWindowController<OtherView> {
 public:
  std::string ScreenId() const override { return "other"; }

 protected:
  void OnSubscribe() override {}
};

class Popup final : public AbstractWindowViewController, public IOpen<int> {
 public:
  std::string ScreenId() const override { return "popup"; }
  void Open(int value) override { LogCall("open" + std::to_string(value)); }

 protected:
  void OnSubscribe() override {}
};

class Localization final : public ILocalizationListener {
 public:
  std::string GetLanguageCode() const override { return code; }
  bool IsArabic() const override { return code == "ar"; }
  void SetLanguage(const std::string& newCode) {
    code = newCode;
    LocalizationChanged.Invoke(newCode);
  }
  std::string code = "en";
};

class WindowsTest : public test::GameTest {
 protected:
  void SetUp() override {
    calls = &_calls;
    engine::Types& types = _engine.GetTypes();
    types.Add<ProbeView, AbstractWindowView>("ProbeView");
    types.Add<OtherView, AbstractWindowView>("OtherView");
    types.Add<Popup, AbstractWindowViewController>("Popup");
    types.Add<WindowsManager>("WindowsManager");
    types.Add<engine::Canvas>("Canvas");
    _manager = &_root.AddChild("windows").Add<WindowsManager>();
    AddLayout("ProbeView", "<node name='probe'><Canvas/><ProbeView/></node>");
    AddLayout("OtherView", "<node name='other'><OtherView oneOff='true'/></node>");
    AddLayout("Popup", "<node name='popup'><Popup/></node>");
    _manager->Initialize({&_settings}, &_localization);
    _calls.clear();
  }
  void TearDown() override { _manager->node().Destroy(); }
  void AddLayout(const char* type, const char* layout) {
    engine::Node& blueprint = engine::CreateLayoutFromText(_engine, layout, type, &_root);
    blueprint.SetActive(false);
    _settings.Add(type, engine::Template(blueprint), VardScreenOrientation::Everything);
  }
  std::string TakeCalls() { return std::exchange(_calls, {}); }

  std::string _calls;
  Localization _localization;
  UiSceneSettings _settings{_engine.GetTypes()};
  WindowsManager* _manager = nullptr;
};

TEST_F(WindowsTest, CallsTheHooksOfAWindowInOrder) {
  _manager->Open<ProbeWindow>();
  EXPECT_EQ(TakeCalls(), "init en show shown subscribe ");
  _manager->CloseTopmost(false);
  EXPECT_EQ(TakeCalls(), "view.unsubscribe unsubscribe hidden ");
  _manager->Unload();
  EXPECT_EQ(TakeCalls(), "unload view.unload finalize ");
}

TEST_F(WindowsTest, AWindowBelowAPopupStaysVisibleButTakesNoInput) {
  ProbeWindow* window = _manager->Open<ProbeWindow>();
  _manager->Open<Popup>(7, AsPopup);
  EXPECT_EQ(_manager->GetTop()->ScreenId(), "popup");
  EXPECT_TRUE(window->IsShown());
  EXPECT_FALSE(window->IsSubscribed());
  _manager->BackClick();
  EXPECT_TRUE(window->IsSubscribed());
}

TEST_F(WindowsTest, OpeningThePopupThatIsOnTopHasNoEffect) {
  _manager->Open<ProbeWindow>();
  _manager->Open<Popup>(7, AsPopup);
  TakeCalls();
  _manager->Open<Popup>(8, AsPopup);
  EXPECT_EQ(TakeCalls(), "");
}

TEST_F(WindowsTest, StaysOpenIfItHandlesTheBackKeyItself) {
  ProbeWindow* window = _manager->Open<ProbeWindow>();
  _manager->BackClick();
  EXPECT_EQ(_manager->GetTop(), window);
}

// A window whose opening animation never ends.
class OpeningWindow final : public AbstractWindowController<ProbeView> {
  std::string ScreenId() const override { return "coming"; }
  void OnSubscribe() override {}
  void OnShow(bool, Action) override {}
};

TEST_F(WindowsTest, AWindowThatIsStillOpeningTakesNoInputBelowAPopup) {
  const engine::Node& window = *_manager->Open<OpeningWindow>()->GetView();
  _manager->Open<Popup>(1, AsPopup);
  EXPECT_FALSE(window.Get<engine::Canvas>()->TakesInput());
}

TEST_F(WindowsTest, APopupThatIsStillOpeningBlocksTheInputOfWindowsBelow) {
  const auto* popup = _manager->Open<OpeningWindow>(AsPopup);
  EXPECT_TRUE(popup->GetView()->Get<engine::Canvas>()->TakesInput())
      << "another manager's window may be below";
  EXPECT_FALSE(popup->IsSubscribed()) << "its own buttons don't react yet";
}

TEST_F(WindowsTest, AReopenedWindowTakesInputAsAPopupEvenIfItWasBelowOneBefore) {
  const auto* window = _manager->Open<OpeningWindow>();
  const auto& canvas = *window->GetView()->Get<engine::Canvas>();
  _manager->Open<Popup>(1, AsPopup);
  _manager->CloseAll();
  EXPECT_FALSE(canvas.TakesInput());
  ASSERT_EQ(_manager->Open<OpeningWindow>(AsPopup), window) << "each window is created only once";
  EXPECT_TRUE(canvas.TakesInput());
  EXPECT_FALSE(window->IsSubscribed()) << "it is still opening";
}

// Called once, by the next HastyWindow or HastyPopup that starts to take input.
std::function<void(WindowsManager&)> nextActionOnInput;
void RunActionOnInput(WindowsManager& windows) {
  LogCall("buttons");
  const auto action = std::move(nextActionOnInput);
  nextActionOnInput = nullptr;
  if (action) action(windows);
}

class HastyWindow final : public AbstractWindowController<ProbeView> {
 public:
  std::string ScreenId() const override { return "hasty"; }

 protected:
  void OnSubscribe() override { RunActionOnInput(Manager()); }
};
class HastyPopup final : public AbstractWindowViewController {
 public:
  std::string ScreenId() const override { return "hastyPopup"; }

 protected:
  void OnSubscribe() override { RunActionOnInput(Manager()); }
};

class HastyWindowsTest : public WindowsTest {
 protected:
  void SetUp() override {
    WindowsTest::SetUp();
    _engine.GetTypes().Add<HastyPopup, AbstractWindowViewController>("HastyPopup");
    AddLayout("HastyPopup", "<node name='hastyPopup'><Canvas/><HastyPopup/></node>");
  }
  IWindowController* Open(bool hasSeparateView) {
    if (hasSeparateView) return _manager->Open<HastyWindow>();
    return _manager->Open<HastyPopup>();
  }
  static bool TakesInput(const IWindowController& window) {
    return window.GetView()->Get<engine::Canvas>()->TakesInput();
  }
};

TEST_F(HastyWindowsTest, CanCloseThemselvesAsSoonAsTheyTakeInput) {
  for (const bool hasSeparateView : {true, false}) {
    nextActionOnInput = [](WindowsManager& windows) { windows.CloseTopmost(false); };
    Open(hasSeparateView);
    EXPECT_EQ(_manager->GetTop(), nullptr);
    TakeCalls();
    Open(hasSeparateView);
    EXPECT_THAT(TakeCalls(), testing::HasSubstr("buttons")) << "they take input when they open again";
    _manager->CloseAll();
  }
}

TEST_F(HastyWindowsTest, CanOpenAPopupAsSoonAsTheyTakeInput) {
  for (const bool hasSeparateView : {true, false}) {
    const IWindowController& window = *Open(hasSeparateView);
    _manager->CloseAll();
    nextActionOnInput = [](WindowsManager& windows) { windows.Open<Popup>(1, AsPopup); };
    ASSERT_EQ(Open(hasSeparateView), &window) << "each window is created only once";
    EXPECT_FALSE(window.IsSubscribed() || TakesInput(window)) << "it is below the popup";
    _manager->Back();
    EXPECT_TRUE(window.IsSubscribed() && TakesInput(window));
    _manager->CloseAll();
  }
}

TEST_F(WindowsTest, FollowTheLanguageAndTheOrientationEvenIfOthersThrow) {
  class Broken final : public AbstractWindowController<ProbeView> {
    std::string ScreenId() const override { return "broken"; }
    void OnSubscribe() override {}
    void OnLanguageChanged(const std::string& code) override {
      if (code == "ar") throw std::runtime_error("out of order");
    }
    void OnOrientationChanged(VardScreenOrientation) override { throw std::runtime_error("out of order"); }
  };
  class BrokenPopup final : public AbstractWindowViewController {
    std::string ScreenId() const override { return "brokenPopup"; }
    void OnSubscribe() override {}
    void ApplyLocalization(const std::string& code) override {
      if (code == "ar") throw std::runtime_error("out of order");
    }
    void OnOrientationChanged(VardScreenOrientation) override { throw std::runtime_error("out of order"); }
  };
  _engine.GetTypes().Add<BrokenPopup, AbstractWindowViewController>("BrokenPopup");
  AddLayout("BrokenPopup", "<node name='brokenPopup'><BrokenPopup/></node>");
  _manager->Open<Broken>();
  _manager->Open<BrokenPopup>(AsPopup);
  const Popup& intactPopup = *_manager->Open<Popup>(1, AsPopup);
  for (const char* error : {"Broken.ApplyLocalization", "BrokenPopup.ApplyLocalization",
                            "Broken.OnOrientationChanged", "BrokenPopup.OnOrientationChanged"})
    _log.Expect(error);
  _localization.SetLanguage("ar");
  EXPECT_EQ(intactPopup.GetView()->Scale().x, -1);
  int orientationChanges = 0;
  const auto subscription =
      _manager->OrientationChanged.Subscribe([&](VardScreenOrientation) { ++orientationChanges; });
  _manager->OrientationChanged.Invoke(VardScreenOrientation::Landscape);
  EXPECT_EQ(orientationChanges, 1);
}

TEST_F(WindowsTest, AOneOffWindowIsCreatedAgainWhenThePlayerReturnsToIt) {
  const base::Ref<OtherWindow> oneOffWindow = _manager->Open<OtherWindow>();
  _manager->Open<ProbeWindow>();
  _engine.Frame();
  EXPECT_FALSE(oneOffWindow);
  _manager->Back();
  ASSERT_TRUE(_manager->GetTop());
  EXPECT_EQ(_manager->GetTop()->ScreenId(), "other");
  EXPECT_TRUE(_manager->GetTop()->IsSubscribed());
}

class BackKeyTest : public WindowsTest {
 protected:
  void SetUp() override {
    WindowsTest::SetUp();
    _manager->node().Add<BackButtonHandler>();
  }
  // Presses the back key and returns the resulting calls.
  std::string PressBackKey() {
    TakeCalls();
    _engine.GetInput().PressKey(engine::Key::Back);
    RunFrames(2);
    return TakeCalls();
  }
};

TEST_F(BackKeyTest, IsOnlyHandledByTheTopWindow) {
  _manager->Open<ProbeWindow>();
  EXPECT_EQ(PressBackKey(), "backKey ");
  _manager->Open<Popup>(1, AsPopup);
  EXPECT_EQ(PressBackKey(), "") << "the popup doesn't handle it";
  EXPECT_EQ(_manager->GetTop()->ScreenId(), "popup");
  _manager->Back();
  EXPECT_EQ(PressBackKey(), "backKey ");
}

TEST_F(BackKeyTest, IsIgnoredWhileTheTopWindowTakesNoInput) {
  ProbeWindow* window = _manager->Open<ProbeWindow>();
  window->Unsubscribe();
  EXPECT_EQ(PressBackKey(), "");
  window->Subscribe();
  EXPECT_EQ(PressBackKey(), "backKey ");
}

TEST_F(BackKeyTest, CanBeHandledByOtherCode) {
  _manager->Open<ProbeWindow>();
  _manager->OnEscape = [] { LogCall("escape"); };
  EXPECT_EQ(PressBackKey(), "escape ");
}

class EventWindow final : public AbstractWindowViewController {
  std::string ScreenId() const override { return "event"; }
  void OnSubscribe() override {}
};

class UnloadedWindowTest : public WindowsTest {
 protected:
  void SetUp() override {
    WindowsTest::SetUp();
    _engine.GetTypes().Add<EventWindow, AbstractWindowViewController>("Event");
    _engine.GetAssets().AddText("event", "<node><Event/></node>");
    _eventSettings.Add("Event", engine::Template("event"), VardScreenOrientation::Everything);
    _lowerWindow = _manager->Open<ProbeWindow>();
    _manager->AddUiSceneSettings(_eventSettings);
    _manager->Open<EventWindow>();
    _manager->RemoveSceneSettings(_eventSettings);
  }

  UiSceneSettings _eventSettings{_engine.GetTypes()};
  ProbeWindow* _lowerWindow = nullptr;
};

TEST_F(UnloadedWindowTest, IsReplacedByTheWindowBelow) {
  _engine.Frame();
  ASSERT_TRUE(_manager->GetTop());
  EXPECT_EQ(_manager->GetTop()->ScreenId(), "probe");
  EXPECT_TRUE(_lowerWindow->IsShown() && _lowerWindow->IsSubscribed());
}

TEST_F(UnloadedWindowTest, IsNotReplacedIfAnotherWindowIsOpenedImmediately) {
  _manager->Open<OtherWindow>();
  _engine.Frame();
  ASSERT_TRUE(_manager->GetTop());
  EXPECT_EQ(_manager->GetTop()->ScreenId(), "other");
  EXPECT_FALSE(_lowerWindow->IsShown() && _lowerWindow->IsSubscribed());
}

TEST_F(WindowsTest, CanBeOpenedAgainAfterAllOfThemWereUnloaded) {
  _manager->Open<ProbeWindow>();
  _manager->Open<OtherWindow>();
  _manager->Open<Popup>(1, AsPopup);
  _manager->RemoveSceneSettings(_settings);
  EXPECT_EQ(_manager->GetTop(), nullptr);
  _manager->AddUiSceneSettings(_settings);
  _manager->Open<ProbeWindow>();
  EXPECT_EQ(_manager->GetTop()->ScreenId(), "probe");
}

// A window whose closing animation ends when the test calls `finishHiding`.
class SlowWindow final : public AbstractWindowViewController, public IHideAnimation {
 public:
  std::string ScreenId() const override { return "slow"; }
  void PlayHide(Action hideLogic, Action onComplete) override {
    finishHiding = [=] {
      hideLogic();
      onComplete();
    };
  }
  Action finishHiding;

 protected:
  void OnSubscribe() override {}
  void HideLogic(Action onComplete) override {
    LogCall("vanished");
    AbstractWindowViewController::HideLogic(std::move(onComplete));
  }
};

class SlowWindowTest : public WindowsTest {
 protected:
  void SetUp() override {
    WindowsTest::SetUp();
    _engine.GetTypes().Add<SlowWindow, AbstractWindowViewController>("Slow");
    AddLayout("Slow", "<node name='slow'><Slow/></node>");
    _slowWindow = _manager->Open<SlowWindow>();
    _nextWindow = _manager->Open<ProbeWindow>();
    TakeCalls();
  }
  const engine::Node& HighestNode() const { return *_manager->node().Children().back(); }

  SlowWindow* _slowWindow = nullptr;
  ProbeWindow* _nextWindow = nullptr;
};

TEST_F(SlowWindowTest, IsHiddenEvenIfItIsUnloadedDuringItsAnimation) {
  _manager->Unload();
  EXPECT_THAT(TakeCalls(), testing::HasSubstr("vanished"));
}

TEST_F(SlowWindowTest, TheNextWindowAppearsBelowAPopupThatWasOpenedMeanwhile) {
  _manager->Open<Popup>(1, AsPopup);
  _slowWindow->finishHiding();
  EXPECT_EQ(HighestNode().Name(), "popup");
  _manager->Back();
  EXPECT_TRUE(_manager->GetTop()->IsSubscribed());
}

TEST_F(SlowWindowTest, TheNextWindowStaysHiddenIfAnotherOneHasReplacedItMeanwhile) {
  _manager->Open<OtherWindow>();
  _slowWindow->finishHiding();
  EXPECT_EQ(HighestNode().Name(), "other");
}

TEST_F(SlowWindowTest, TheNextWindowStaysHiddenIfItWasClosedMeanwhile) {
  _manager->CloseAll();
  _slowWindow->finishHiding();
  EXPECT_FALSE(_nextWindow->IsShown());
}

TEST_F(WindowsTest, TheFirstSettingsThatContainAWindowTakePrecedence) {
  const engine::TypeInfo& windowType = *_engine.GetTypes().Find("ProbeView");
  UiSceneSettings emptySettings(_engine.GetTypes()), laterSettings(_engine.GetTypes());
  laterSettings.Add("ProbeView", engine::Template("later"));
  UiSceneSettingsAggregate combinedSettings({&emptySettings, &_settings, &laterSettings});
  const bool isTablet = false;
  const auto findLayout = [&](const UiSceneSettingsBase& settings) {
    return settings.GetBlueprint(windowType, isTablet, VardScreenOrientation::Everything);
  };
  EXPECT_EQ(findLayout(combinedSettings), findLayout(_settings));
  EXPECT_EQ(combinedSettings.GetAllBlueprints(windowType, isTablet).back(), findLayout(laterSettings));
  const engine::Template noLayout;
  EXPECT_TRUE(combinedSettings.ReplaceBlueprint(windowType, noLayout, isTablet));
  EXPECT_EQ(findLayout(combinedSettings), findLayout(laterSettings));
}

TEST_F(WindowsTest, AreMirroredOnlyWhileTheLanguageIsArabic) {
  ProbeWindow* window = _manager->Open<ProbeWindow>();
  _localization.SetLanguage("ar");
  EXPECT_EQ(window->GetView()->Scale().x, -1);
  _localization.SetLanguage("de");
  EXPECT_EQ(window->GetView()->Scale().x, 1);
}

TEST_F(WindowsTest, TheHistoryRemembersThePreviousWindow) {
  WindowHistoryManager history;
  history.Init(*_manager);
  _manager->Open<ProbeWindow>();
  EXPECT_EQ(history.GetPrevWindowPlacement(), "null");
  _manager->Open<OtherWindow>();
  EXPECT_EQ(history.GetPrevWindowPlacement(), "probe");
}

TEST_F(WindowsTest, TheHistoryForgetsThePreviousWindowWhenItIsInitialisedAgain) {
  WindowHistoryManager history;
  history.Init(*_manager);
  _manager->Open<ProbeWindow>();
  _manager->Open<OtherWindow>();
  history.Init(*_manager);
  _manager->Back();
  EXPECT_EQ(history.GetPrevWindowPlacement(), "null");
}

}  // namespace
}  // namespace ui
