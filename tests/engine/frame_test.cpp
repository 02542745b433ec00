#include "engine/content/assets.h"
#include "engine/motion/animate.h"
#include "engine/motion/job.h"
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

// Logs scene and engine events, together with the name of its node. The root node of a scene has the scene's
// name.
class LifecycleLogger final : public Component {
 public:
  void OnCreate() override { Log(engine().GetScenes().Find(node().Name()) ? "created" : "unknown"); }
  void OnStart() override { Log("started"); }
  void OnDestroy() override { Log("destroyed"); }
  void OnFocus(bool hasFocus) override { Log(hasFocus ? "focus" : "no focus"); }
  void OnPause(bool isPaused) override { Log(isPaused ? "pause" : "no pause"); }
  void OnQuit() override { Log("quit"); }

 private:
  void Log(const std::string& event) { LogStep(node().Name() + " " + event + ";"); }
};

// The steps that a FrameProbe logs in its first frame and in each later one.
constexpr const char* StepsOfFirstFrame = "start update routine posted again tween call late follow rect end";
constexpr const char* StepsOfLaterFrame = "update routine posted again tween call late follow end";

class FrameTest : public test::GameTest {
 protected:
  FrameTest() {
    frameLog = &_frameLog;
    _engine.GetTypes().Add<LifecycleLogger>("LifecycleLogger");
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
  EXPECT_EQ(RunFrameAndTakeLog(), StepsOfFirstFrame);
  EXPECT_EQ(RunFrameAndTakeLog(), StepsOfLaterFrame);
}

TEST_F(FrameTest, AComponentThatATweenCreatesIsStartedInTheSameFrameButUpdatedInTheNext) {
  Node& node = _root.AddChild("host");
  _engine.GetTweens().Add(0, {}).OnComplete([&] { node.Add<FrameProbe>(); });
  EXPECT_EQ(RunFrameAndTakeLog(), "start late follow rect end");
  EXPECT_EQ(RunFrameAndTakeLog(), StepsOfLaterFrame);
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
  // With `hasSimulatedClock`, the engine would give all frames the same length.
  Engine engine({.dataFolder = _folder, .hasSimulatedClock = false});
  auto newClock = std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31));
  base::SimulatedClock& clock = *newClock;
  engine.GetRuntime().clock = std::move(newClock);
  engine.Frame();
  for (const auto& [secondsPassed, deltaTime] : {std::pair{0.05, 0.05}, {0.2, 0.2}, {2.5, 0.25}}) {
    clock.Advance(secondsPassed);
    engine.Frame();
    EXPECT_NEAR(engine.DeltaTime(), deltaTime, 1e-6);
  }
}

TEST_F(FrameTest, ASlowDeviceDelaysBackgroundWorkInTheSameWayInEachRun) {
  const auto getFrameTimesUntilWorkEnds = [this] {
    Engine engine({.dataFolder = _folder, .isDeviceSlow = true, .seed = 1});
    bool hasWorked = false;
    const Job job(engine, [&hasWorked] { hasWorked = true; });
    std::vector<double> frameTimes;
    while (!job.IsDone()) {
      EXPECT_FALSE(hasWorked);
      engine.Frame();
      frameTimes.push_back(engine.GetRuntime().clock->Monotonic());
    }
    EXPECT_TRUE(hasWorked);
    return frameTimes;
  };
  const std::vector<double> frameTimes = getFrameTimesUntilWorkEnds();
  EXPECT_GT(frameTimes.size(), 1u);
  EXPECT_GT(frameTimes.back(), static_cast<double>(frameTimes.size()) / 60);
  EXPECT_EQ(getFrameTimesUntilWorkEnds(), frameTimes);
}

TEST_F(FrameTest, DelayedWorkIsDoneBeforeItsJobIsDestroyed) {
  Engine engine({.dataFolder = _folder, .isDeviceSlow = true});
  std::string steps;
  {
    const Job first(engine, [&steps] { steps += "first "; });
    const Job second(
        engine, [&steps] { steps += "second"; }, &first);
  }
  EXPECT_EQ(steps, "first second");
}

class SceneChangeTest : public FrameTest {
 protected:
  SceneChangeTest() {
    for (const char* name : {"Menu", "Game", "Board"})
      _engine.GetAssets().AddText(std::string("scenes/") + name, "<node><LifecycleLogger/></node>");
    _root.AddChild("host").Add<LifecycleLogger>();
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
  EXPECT_EQ(RunFrameAndTakeLog(), "Menu created; Menu loaded;");
  EXPECT_EQ(RunFrameAndTakeLog(), "Menu started;");
  _scenes.Load("Game");
  EXPECT_EQ(RunFrameAndTakeLog(), "Menu destroyed; Game created; Game loaded;");
}

TEST_F(SceneChangeTest, CanBeRequestedWhileAnotherSceneIsCreated) {
  class BoardLoader final : public Component {
   public:
    void OnCreate() override { engine().GetScenes().Load("Board", Scenes::Mode::Add); }
  };
  _engine.GetTypes().Add<BoardLoader>("BoardLoader");
  _engine.GetAssets().AddText("scenes/Loader", "<node><LifecycleLogger/><BoardLoader/></node>");
  _scenes.Load("Loader");
  RunFrameAndTakeLog();
  EXPECT_EQ(RunFrameAndTakeLog(), "Loader started; Board created; Board loaded;");
  EXPECT_EQ(_scenes.FindFirst<LifecycleLogger>()->node().Name(), "Loader");
  _scenes.Unload("Loader");
  EXPECT_EQ(RunFrameAndTakeLog(), "Board started; Loader destroyed;");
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
  _root.AddChild("host").Add<LifecycleLogger>();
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
  node.Add<LifecycleLogger>();
  node.SetActive(false);
  TakeLog();
  _engine.SetFocus(false);
  EXPECT_EQ(TakeLog(), "hidden no focus;");
}

TEST_F(FrameTest, ComponentsAreNotifiedOnceWhenTheGameQuits) {
  _root.AddChild("host").Add<LifecycleLogger>();
  TakeLog();
  _engine.Quit();
  _engine.Quit();
  EXPECT_EQ(TakeLog(), "host no focus; host pause; host quit;");
}

TEST_F(FrameTest, AnErrorInAComponentDoesNotStopTheOtherComponents) {
  class Thrower final : public Component {
   public:
    void OnStart() override { Throw(); }
    void OnUpdate() override { Throw(); }
    void OnLateUpdate() override { Throw(); }
    void OnFollow() override { Throw(); }

   private:
    static void Throw() { throw std::runtime_error("oops"); }
  };
  _root.AddChild("thrower").Add<Thrower>();
  _root.AddChild("node").Add<FrameProbe>();
  for (const char* failedCall :
       {"Thrower.OnStart", "Thrower.OnUpdate", "Thrower.OnLateUpdate", "Thrower.OnFollow"})
    _log.Expect(failedCall);
  EXPECT_EQ(RunFrameAndTakeLog(), StepsOfFirstFrame);

  for (const std::string failedCall : {"OnUpdate", "OnLateUpdate", "OnFollow"})
    _log.Expect("Thrower." + failedCall + " () (at persistent/thrower:0): runtime_error: oops");
  EXPECT_EQ(RunFrameAndTakeLog(), StepsOfLaterFrame);
}

TEST_F(FrameTest, AnErrorInACallbackDoesNotStopTheOtherCallbacks) {
  class Owner final : public Component {};
  const auto throwError = [] { throw std::runtime_error("oops"); };
  Owner& owner = _root.AddChild("owner").Add<Owner>();
  _root.AddChild("node").Add<FrameProbe>();
  owner.After(0, throwError);
  const auto getStart = [] { return 0.0f; };
  const float end = 1, seconds = 1;
  Animate(owner, getStart, end, seconds, [throwError](float) { throwError(); });
  _engine.Post(throwError);
  const auto subscription = _engine.FrameEnding.Subscribe(throwError);
  for (const char* failedCallback :
       {"Owner.TweenComplete", "Owner.TweenStep", "Engine.Post", "Engine.FrameEnding"})
    _log.Expect(failedCallback);
  EXPECT_EQ(RunFrameAndTakeLog(), StepsOfFirstFrame);
  _log.Expect("Engine.FrameEnding");
  EXPECT_EQ(RunFrameAndTakeLog(), StepsOfLaterFrame);
}

}  // namespace
}  // namespace engine
