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

// All windows of a test write to this log. Each test has its own log.
std::string* hooks = nullptr;
void Note(const std::string& what) {
  *hooks += what + " ";
}

class ProbeView final : public AbstractWindowView {
 protected:
  void OnUnsubscribe() override { Note("view.unsubscribe"); }
  void OnUnload() override { Note("view.unload"); }
};
class OtherView final : public AbstractWindowView {};

class Probe final : public AbstractWindowController<ProbeView> {
 public:
  std::string ScreenId() const override { return "probe"; }
  bool OnBackKey() override { return Note("backKey"), true; }

 protected:
  void OnInit() override { Note("init"); }
  void OnLanguageChanged(const std::string& code) override { Note(code); }
  void OnShow(bool playAnimation, Action onComplete) override {
    Note("show");
    AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
  }
  void AfterShow() override { Note("shown"); }
  void OnSubscribe() override { Note("subscribe"); }
  void OnUnsubscribe() override { Note("unsubscribe"); }
  void AfterHide() override { Note("hidden"); }
  void OnUnload() override { Note("unload"); }
  void OnFinalize() override { Note("finalize"); }
};

class Other final : public AbstractWindowController<OtherView> {
 public:
  std::string ScreenId() const override { return "other"; }

 protected:
  void OnSubscribe() override {}
};

class Popup final : public AbstractWindowViewController, public IOpen<int> {
 public:
  std::string ScreenId() const override { return "popup"; }
  void Open(int value) override { Note("open" + std::to_string(value)); }

 protected:
  void OnSubscribe() override {}
};

class Localization final : public ILocalizationListener {
 public:
  std::string GetLanguageCode() const override { return code; }
  bool IsArabic() const override { return code == "ar"; }
  std::string code = "en";
};

class WindowsTest : public test::GameTest {
 protected:
  void SetUp() override {
    hooks = &_hooks;
    engine::Types& types = _engine.GetTypes();
    types.Add<ProbeView, AbstractWindowView>("ProbeView");
    types.Add<OtherView, AbstractWindowView>("OtherView");
    types.Add<Popup, AbstractWindowViewController>("Popup");
    types.Add<WindowsManager>("WindowsManager");
    types.Add<engine::Canvas>("Canvas");
    _manager = &_root.AddChild("windows").Add<WindowsManager>();
    Add("ProbeView", "<node name='probe'><Canvas/><ProbeView/></node>");
    Add("OtherView", "<node name='other'><OtherView oneOff='true'/></node>");
    Add("Popup", "<node name='popup'><Popup/></node>");
    _manager->Initialize({&_settings}, &_localization);
    _hooks.clear();
  }
  void TearDown() override { _manager->node().Destroy(); }
  void Add(const char* type, const char* layout) {
    engine::Node& blueprint = engine::CreateLayoutFromText(_engine, layout, type, &_root);
    blueprint.SetActive(false);
    _settings.Add(type, engine::Template(blueprint), VardScreenOrientation::Everything);
  }
  std::string Take() { return std::exchange(_hooks, {}); }

  std::string _hooks;
  Localization _localization;
  UiSceneSettings _settings{_engine.GetTypes()};
  WindowsManager* _manager = nullptr;
};

TEST_F(WindowsTest, CallsTheHooksInTheirOrder) {
  _manager->Open<Probe>();
  EXPECT_EQ(Take(), "init en show shown subscribe ");
  _manager->CloseTopmost(false);
  EXPECT_EQ(Take(), "view.unsubscribe unsubscribe hidden ");
  _manager->Unload();
  EXPECT_EQ(Take(), "unload view.unload finalize ");
}

TEST_F(WindowsTest, APopupLeavesTheWindowBelowVisible) {
  Probe* window = _manager->Open<Probe>();
  _manager->Open<Popup>(7, true);
  EXPECT_TRUE(window->IsShown());
  EXPECT_FALSE(window->IsSubscribed());
  EXPECT_EQ(_manager->GetTop()->ScreenId(), "popup");
  Take();
  _manager->Open<Popup>(8, true);  // the popup is already on top, so the value isn't passed on
  EXPECT_EQ(Take(), "");
  _manager->BackClick();
  EXPECT_TRUE(window->IsSubscribed());
  _manager->BackClick();  // this window handles the back key itself
  EXPECT_EQ(_manager->GetTop(), window);
}

TEST_F(WindowsTest, APopupOverAWindowThatIsStillComingLetsNoTapThrough) {
  class Coming final : public AbstractWindowController<ProbeView> {
    std::string ScreenId() const override { return "coming"; }
    void OnSubscribe() override {}
    void OnShow(bool, Action) override {}  // its opening animation never ends
  };
  const engine::Node& window = *_manager->Open<Coming>()->GetView();
  _manager->Open<Popup>(1, true);
  EXPECT_FALSE(window.Get<engine::Canvas>()->TakesInput());

  _manager->CloseAll();
  const auto* popup = _manager->Open<Coming>(true);
  EXPECT_TRUE(popup->GetView()->Get<engine::Canvas>()->TakesInput())
      << "another manager's window may be below";
  EXPECT_FALSE(popup->IsSubscribed());
}

// Runs `atOnce` as soon as it receives input, so that tests can open or close a window at this moment.
class Hasty final : public AbstractWindowController<ProbeView> {
 public:
  std::string ScreenId() const override { return "hasty"; }
  static inline std::function<void(WindowsManager&)> atOnce;

 protected:
  void OnSubscribe() override {
    Note("buttons");
    if (const auto action = std::exchange(atOnce, nullptr)) action(Manager());
  }
};
class HastyPopup final : public AbstractWindowViewController {
 public:
  std::string ScreenId() const override { return "hastyPopup"; }

 protected:
  void OnSubscribe() override {
    Note("buttons");
    if (const auto action = std::exchange(Hasty::atOnce, nullptr)) action(Manager());
  }
};

TEST_F(WindowsTest, MayCloseOrCoverThemselvesAsSoonAsTheyTakeInput) {
  _engine.GetTypes().Add<HastyPopup, AbstractWindowViewController>("HastyPopup");
  Add("HastyPopup", "<node name='hastyPopup'><Canvas/><HastyPopup/></node>");
  const auto open = [&](bool isPair) -> IWindowController* {
    if (isPair) return _manager->Open<Hasty>();
    return _manager->Open<HastyPopup>();
  };
  for (const bool isPair : {true, false}) {
    const auto takesInput = [](const IWindowController& window) {
      return window.IsSubscribed() && window.GetView()->Get<engine::Canvas>()->TakesInput();
    };
    Hasty::atOnce = [](WindowsManager& windows) { windows.CloseTopmost(false); };
    open(isPair);
    EXPECT_EQ(_manager->GetTop(), nullptr);
    Take();
    IWindowController& window = *open(isPair);
    EXPECT_THAT(Take(), testing::HasSubstr("buttons")) << "they work when it opens again";
    _manager->CloseAll();

    Hasty::atOnce = [](WindowsManager& windows) { windows.Open<Popup>(1, true); };
    open(isPair);
    EXPECT_FALSE(window.IsSubscribed() || window.GetView()->Get<engine::Canvas>()->TakesInput());
    _manager->Back();
    EXPECT_TRUE(takesInput(window));
    _manager->CloseAll();
  }
}

TEST_F(WindowsTest, OneThatThrowsKeepsNoOtherFromTurningOrChangingItsLanguage) {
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
  Add("BrokenPopup", "<node name='brokenPopup'><BrokenPopup/></node>");
  _manager->Open<Broken>();
  _manager->Open<BrokenPopup>(true);
  const Popup& last = *_manager->Open<Popup>(1, true);
  for (const char* fault : {"Broken.ApplyLocalization", "BrokenPopup.ApplyLocalization",
                            "Broken.OnOrientationChanged", "BrokenPopup.OnOrientationChanged"})
    _log.Expect(fault);
  _localization.code = "ar";
  _localization.LocalizationChanged.Invoke("ar");
  EXPECT_EQ(last.GetView()->Scale().x, -1);
  int turned = 0;
  const auto listening = _manager->OrientationChanged.Subscribe([&](VardScreenOrientation) { ++turned; });
  _manager->OrientationChanged.Invoke(VardScreenOrientation::Landscape);
  EXPECT_EQ(turned, 1);
}

TEST_F(WindowsTest, AOneOffWindowIsBuiltAgainOnTheWayBack) {
  const base::Ref<Other> first = _manager->Open<Other>();
  _manager->Open<Probe>();
  _engine.Frame();
  EXPECT_FALSE(first);
  _manager->Back();
  ASSERT_TRUE(_manager->GetTop());
  EXPECT_EQ(_manager->GetTop()->ScreenId(), "other");
  EXPECT_TRUE(_manager->GetTop()->IsSubscribed());
}

TEST_F(WindowsTest, TheBackKeyIsForTheTopWindowWhileItTakesInput) {
  _manager->node().Add<BackButtonHandler>();
  const auto press = [&] {
    Take();
    _engine.GetInput().PressKey(engine::Key::Back);
    RunFrames(2);
    return Take();
  };
  Probe* window = _manager->Open<Probe>();
  EXPECT_EQ(press(), "backKey ");
  _manager->Open<Popup>(1, true);
  EXPECT_EQ(press(), "") << "the popup has no answer";
  EXPECT_EQ(_manager->GetTop()->ScreenId(), "popup");
  _manager->Back();
  EXPECT_EQ(press(), "backKey ");
  window->Unsubscribe();
  EXPECT_EQ(press(), "");
  window->Subscribe();
  _manager->OnEscape = [] { Note("escape"); };
  EXPECT_EQ(press(), "escape ");
}

TEST_F(WindowsTest, TheWindowBelowComesBackWhenTheTopIsUnloaded) {
  class Event final : public AbstractWindowViewController {
    std::string ScreenId() const override { return "event"; }
    void OnSubscribe() override {}
  };
  _engine.GetTypes().Add<Event, AbstractWindowViewController>("Event");
  _engine.GetAssets().AddText("event", "<node><Event/></node>");
  UiSceneSettings event(_engine.GetTypes());
  event.Add("Event", engine::Template("event"), VardScreenOrientation::Everything);
  Probe* below = _manager->Open<Probe>();
  for (const bool callerOpensAnother : {false, true}) {
    _manager->AddUiSceneSettings(event);
    _manager->Open<Event>();
    _manager->RemoveSceneSettings(event);
    if (callerOpensAnother) _manager->Open<Other>();
    _engine.Frame();
    ASSERT_TRUE(_manager->GetTop());
    EXPECT_EQ(_manager->GetTop()->ScreenId(), callerOpensAnother ? "other" : "probe");
    EXPECT_EQ(below->IsShown() && below->IsSubscribed(), !callerOpensAnother);
  }
}

TEST_F(WindowsTest, UnloadingAWindowThatIsOpeningLeavesTheWayBackOpen) {
  _manager->Open<Probe>();
  _manager->Open<Other>();
  _manager->Open<Popup>(1, true);
  _manager->RemoveSceneSettings(_settings);
  EXPECT_EQ(_manager->GetTop(), nullptr);
  _manager->AddUiSceneSettings(_settings);
  _manager->Open<Probe>();
  EXPECT_EQ(_manager->GetTop()->ScreenId(), "probe");
}

// A window whose closing animation ends when the test calls `end`.
class Slow final : public AbstractWindowViewController, public IHideAnimation {
 public:
  std::string ScreenId() const override { return "slow"; }
  void PlayHide(Action hideLogic, Action onComplete) override {
    end = [=] {
      hideLogic();
      onComplete();
    };
  }
  Action end;

 protected:
  void OnSubscribe() override {}
  void HideLogic(Action onComplete) override {
    Note("vanished");
    AbstractWindowViewController::HideLogic(std::move(onComplete));
  }
};

class SlowWindowTest : public WindowsTest {
 protected:
  void SetUp() override {
    WindowsTest::SetUp();
    _engine.GetTypes().Add<Slow, AbstractWindowViewController>("Slow");
    Add("Slow", "<node name='slow'><Slow/></node>");
    _slow = _manager->Open<Slow>();
    _manager->Open<Probe>();
    Take();
  }
  const engine::Node& Highest() const { return *_manager->node().Children().back(); }

  Slow* _slow = nullptr;
};

TEST_F(SlowWindowTest, VanishesAlsoWhenItsSceneGoesFirst) {
  _manager->Unload();
  EXPECT_THAT(Take(), testing::HasSubstr("vanished"));
}

TEST_F(SlowWindowTest, ItsSuccessorComesBelowAPopupThatWasFaster) {
  _manager->Open<Popup>(1, true);
  _slow->end();
  EXPECT_EQ(Highest().Name(), "popup");
  _manager->Back();
  EXPECT_TRUE(_manager->GetTop()->IsSubscribed());
}

TEST_F(SlowWindowTest, ItsSuccessorStaysAwayWhenItIsCoveredOrClosedByThen) {
  _manager->Open<Other>();
  _slow->end();
  EXPECT_EQ(Highest().Name(), "other");
  _manager->CloseAll();
  _slow = _manager->Open<Slow>();
  Probe* successor = _manager->Open<Probe>();
  _manager->CloseAll();
  _slow->end();
  EXPECT_FALSE(successor->IsShown());
}

TEST_F(WindowsTest, OfSeveralSettingsTheFirstThatKnowsAWindowCounts) {
  const engine::TypeInfo& probe = *_engine.GetTypes().Find("ProbeView");
  UiSceneSettings empty(_engine.GetTypes()), later(_engine.GetTypes());
  later.Add("ProbeView", engine::Template("later"));
  UiSceneSettingsAggregate all({&empty, &_settings, &later});
  const auto in = [&](const UiSceneSettingsBase& settings) {
    return settings.GetBlueprint(probe, false, VardScreenOrientation::Everything);
  };
  EXPECT_EQ(in(all), in(_settings));
  EXPECT_EQ(all.GetAllBlueprints(probe, false).back(), in(later));
  EXPECT_TRUE(all.ReplaceBlueprint(probe, engine::Template(), false));
  EXPECT_EQ(in(all), in(later)) << "an empty template takes the first one out";
}

TEST_F(WindowsTest, ArabicMirrorsAndBack) {
  Probe* window = _manager->Open<Probe>();
  _localization.code = "ar";
  _localization.LocalizationChanged.Invoke("ar");
  EXPECT_EQ(window->GetView()->Scale().x, -1);
  _localization.code = "de";
  _localization.LocalizationChanged.Invoke("de");
  EXPECT_EQ(window->GetView()->Scale().x, 1);
}

TEST_F(WindowsTest, KnowsWhereThePlayerCameFrom) {
  WindowHistoryManager history;
  history.Init(*_manager);
  _manager->Open<Probe>();
  EXPECT_EQ(history.GetPrevWindowPlacement(), "null");
  _manager->Open<Other>();
  EXPECT_EQ(history.GetPrevWindowPlacement(), "probe");
  history.Init(*_manager);
  _manager->Back();
  EXPECT_EQ(history.GetPrevWindowPlacement(), "null");
}

}  // namespace
}  // namespace ui
