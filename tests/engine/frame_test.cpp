#include "engine/content/assets.h"
#include "engine/motion/animate.h"
#include "engine/scene/component.h"
#include "tests/support/game_test.h"

namespace engine {
namespace {

std::string* frameLog = nullptr;
void LogStep(const std::string& step) {
  *frameLog += frameLog->empty() ? step : " " + step;
}

// Logs the order in which the engine runs a component's code during a frame.
class FrameProbe final : public Component {
 public:
  void OnStart() override { LogStep("start"); }
  void OnUpdate() override {
    LogStep("update");
    engine().Post([this] {
      LogStep("posted");
      engine().Post([] { LogStep("again"); });
    });
    After(0, [] { LogStep("call"); });
  }
  void OnLateUpdate() override { LogStep("late"); }
  void OnFollow() override { LogStep("follow"); }
  void OnRectChanged() override { LogStep("rect"); }
  void OnEnable() override {
    Start(LogEachFrame());
    Start(LogEachEndOfFrame());
    Animate(*this, 0.0f, 1.0f, 10, [](float) {}).OnUpdate([] { LogStep("tween"); });
  }

 private:
  Routine LogEachFrame() {
    while (true) {
      co_await NextFrame();
      LogStep("routine");
    }
  }
  Routine LogEachEndOfFrame() {
    while (true) {
      co_await EndOfFrame();
      LogStep("end");
    }
  }
};

// Logs scene and engine events, together with the name of its own scene.
class Witness final : public Component {
 public:
  void OnCreate() override {
    Log(engine().GetScenes().Find(node().Name()) ? "created" : "unknown");
    if (node().Name() == "Game") engine().GetScenes().Load("Board", Scenes::Mode::Add);
  }
  void OnStart() override { Log("started"); }
  void OnDestroy() override { Log("destroyed"); }
  void OnSceneLoaded(std::string_view scene) override { Log("hears " + std::string(scene)); }
  void OnFocus(bool hasFocus) override { Log(hasFocus ? "focus" : "no focus"); }
  void OnPause(bool isPaused) override { Log(isPaused ? "pause" : "no pause"); }
  void OnQuit() override { Log("quit"); }

 private:
  void Log(const std::string& event) { LogStep(node().Name() + " " + event + ";"); }
};

class FrameTest : public test::GameTest {
 protected:
  FrameTest() {
    frameLog = &_frameLog;
    _engine.GetTypes().Add<Witness>("Witness");
  }
  std::string TakeLog() { return std::exchange(_frameLog, {}); }
  std::string RunFrameAndTakeLog() {
    RunFrames(1);
    return TakeLog();
  }
  std::string _frameLog;
};

TEST_F(FrameTest, CallsAComponentInTheOrderOfTheFrame) {
  _root.AddChild("node").Add<FrameProbe>();
  EXPECT_EQ(RunFrameAndTakeLog(), "start update routine posted again tween call late follow rect end");
  EXPECT_EQ(RunFrameAndTakeLog(), "update routine posted again tween call late follow end");
}

TEST_F(FrameTest, AComponentThatATweenCreatesIsStartedInTheSameFrameButUpdatedInTheNext) {
  Node& node = _root.AddChild("host");
  _engine.GetTweens().Add(0, {}).OnComplete([&] { node.Add<FrameProbe>(); });
  EXPECT_EQ(RunFrameAndTakeLog(), "start late follow rect end");
  EXPECT_EQ(RunFrameAndTakeLog(), "update routine posted again tween call late follow end");
}

TEST_F(FrameTest, MeasuresScaledAndUnscaledTime) {
  const float maxDeltaTime = 0.25f;
  RunFrames(30);
  EXPECT_EQ(_engine.FrameNumber(), 30u);
  EXPECT_NEAR(_engine.Time(), 0.5, 1e-6);
  _engine.SetTimeScale(0);
  RunFrames(1);
  EXPECT_EQ(_engine.DeltaTime(), 0);
  EXPECT_EQ(_engine.UnscaledDeltaTime(), 1 / 60.0f);
  _engine.SetTimeScale(60);
  EXPECT_EQ(_engine.DeltaTime(), maxDeltaTime);
}

TEST_F(FrameTest, ALongFrameCountsAsAQuarterOfASecond) {
  Engine engine({.dataFolder = _folder, .hasSimulatedClock = false});
  auto& clock = engine.GetRuntime().clock;
  clock = std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31));
  engine.Frame();
  for (const auto& [seconds, deltaTime] : {std::pair{0.05, 0.05}, {0.2, 0.2}, {2.5, 0.25}}) {
    static_cast<base::SimulatedClock&>(*clock).Advance(seconds);
    engine.Frame();
    EXPECT_NEAR(engine.DeltaTime(), deltaTime, 1e-6);
  }
}

class SceneChangeTest : public FrameTest {
 protected:
  SceneChangeTest() {
    for (const char* name : {"Menu", "Game", "Board"})
      _engine.GetAssets().AddText(std::string("scenes/") + name, "<node><Witness/></node>");
    _root.AddChild("host").Add<Witness>();
    RunFrames(1);
    TakeLog();
  }

  Scenes& _scenes = _engine.GetScenes();
  const base::Subscription _subscription =
      _scenes.Loaded.Subscribe([](const std::string& name) { LogStep(name + " loaded;"); });
};

TEST_F(SceneChangeTest, HappensAtTheEndOfTheFrame) {
  _scenes.Load("Menu");
  EXPECT_EQ(TakeLog(), "");
  EXPECT_EQ(RunFrameAndTakeLog(), "Menu created; Menu loaded; Menu hears Menu; host hears Menu;");
  EXPECT_EQ(RunFrameAndTakeLog(), "Menu started;");
  _scenes.Load("Game");
  EXPECT_EQ(RunFrameAndTakeLog(),
            "Menu destroyed; Game created; Game loaded; Game hears Game; host hears Game;");
}

TEST_F(SceneChangeTest, CanBeRequestedWhileAnotherSceneIsCreated) {
  _scenes.Load("Game");  // its Witness also loads the scene "Board"
  RunFrameAndTakeLog();
  EXPECT_EQ(
      RunFrameAndTakeLog(),
      "Game started; Board created; Board loaded; Game hears Board; Board hears Board; host hears Board;");
  EXPECT_EQ(_scenes.FindFirst<Witness>()->node().Name(), "Game");
  _scenes.Unload("Game");
  EXPECT_EQ(RunFrameAndTakeLog(), "Board started; Game destroyed;");
}

TEST_F(SceneChangeTest, IsReportedAsAnErrorIfTheSceneIsMissing) {
  _scenes.Load("Menu");
  RunFrames(2);
  TakeLog();
  _log.Expect("Scenes.Load () (at scenes/None:0): LayoutError: scenes/None.xml: no such file");
  _scenes.Load("None");
  EXPECT_EQ(RunFrameAndTakeLog(), "Menu destroyed;");
}

TEST_F(FrameTest, ComponentsAreNotifiedOnceWhenTheGameLosesTheFocusOrPauses) {
  _root.AddChild("host").Add<Witness>();
  TakeLog();
  _engine.SetFocus(false);
  _engine.SetFocus(false);
  EXPECT_EQ(TakeLog(), "host no focus;");
  _engine.SetPaused(true);
  _engine.SetPaused(false);
  _engine.SetFocus(true);
  EXPECT_EQ(TakeLog(), "host pause; host no pause; host focus;");
}

TEST_F(FrameTest, InactiveComponentsAreAlsoNotifiedWhenTheGameLosesTheFocus) {
  Node& node = _root.AddChild("hidden");
  node.Add<Witness>();
  node.SetActive(false);
  TakeLog();
  _engine.SetFocus(false);
  EXPECT_EQ(TakeLog(), "hidden no focus;");
}

TEST_F(FrameTest, ComponentsAreNotifiedOnceWhenTheGameQuits) {
  _root.AddChild("host").Add<Witness>();
  TakeLog();
  _engine.Quit();
  _engine.Quit();
  EXPECT_EQ(TakeLog(), "host no focus; host pause; host quit;");
}

// Throws an exception in every kind of callback. The callbacks of other components must still be called.
TEST_F(FrameTest, AnErrorInACallbackDoesNotStopTheOtherCallbacks) {
  class Thrower final : public Component {
   public:
    void OnStart() override { Throw(); }
    void OnUpdate() override { Throw(); }
    void OnLateUpdate() override { Throw(); }
    void OnFollow() override { Throw(); }
    static void Throw() { throw std::runtime_error("oops"); }
  };
  Thrower& thrower = _root.AddChild("thrower").Add<Thrower>();
  _root.AddChild("node").Add<FrameProbe>();
  thrower.After(0, Thrower::Throw);
  const auto getStart = [] { return 0.0f; };
  const float end = 1, seconds = 1;
  Animate(thrower, getStart, end, seconds, [](float) { Thrower::Throw(); });
  _engine.Post(Thrower::Throw);
  const auto subscription = _engine.FrameEnding.Subscribe(Thrower::Throw);
  for (const char* callback :
       {"Thrower.OnStart", "Thrower.OnUpdate", "Thrower.OnLateUpdate", "Thrower.OnFollow",
        "Thrower.TweenComplete", "Thrower.TweenStep", "Engine.Post", "Engine.FrameEnding"})
    _log.Expect(std::string(callback));
  EXPECT_EQ(RunFrameAndTakeLog(), "start update routine posted again tween call late follow rect end");

  for (const std::string hook : {"OnUpdate", "OnLateUpdate", "OnFollow"})
    _log.Expect("Thrower." + hook + " () (at persistent/thrower:0): runtime_error: oops");
  _log.Expect("Engine.FrameEnding");
  EXPECT_EQ(RunFrameAndTakeLog(), "update routine posted again tween call late follow end");
}

}  // namespace
}  // namespace engine
