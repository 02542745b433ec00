#include "engine/content/assets.h"
#include "engine/motion/animate.h"
#include "engine/scene/component.h"
#include "tests/support/game_test.h"

namespace engine {
namespace {

std::string* said = nullptr;
void Say(const std::string& what) {
  *said += said->empty() ? what : " " + what;
}

// Logs each step of a frame in which a component can run code.
class Probe final : public Component {
 public:
  void OnStart() override { Say("start"); }
  void OnUpdate() override {
    Say("update");
    engine().Post([this] {
      Say("posted");
      engine().Post([] { Say("again"); });
    });
    After(0, [] { Say("call"); });
  }
  void OnLateUpdate() override { Say("late"); }
  void OnFollow() override { Say("follow"); }
  void OnRectChanged() override { Say("rect"); }
  void OnEnable() override {
    Start(EachFrame());
    Start(EachEnd());
    Animate(*this, 0.0f, 1.0f, 10, [](float) {}).OnUpdate([] { Say("tween"); });
  }

 private:
  Routine EachFrame() {
    while (true) {
      co_await NextFrame();
      Say("routine");
    }
  }
  Routine EachEnd() {
    while (true) {
      co_await EndOfFrame();
      Say("end");
    }
  }
};

// Logs scene and engine events, together with the name of its own scene.
class Witness final : public Component {
 public:
  void OnCreate() override {
    Tell(engine().GetScenes().Find(node().Name()) ? "created" : "unknown");
    if (node().Name() == "Game") engine().GetScenes().Load("Board", Scenes::Mode::Add);
  }
  void OnStart() override { Tell("started"); }
  void OnDestroy() override { Tell("destroyed"); }
  void OnSceneLoaded(std::string_view scene) override { Tell("hears " + std::string(scene)); }
  void OnFocus(bool hasFocus) override { Tell(hasFocus ? "focus" : "no focus"); }
  void OnPause(bool isPaused) override { Tell(isPaused ? "pause" : "no pause"); }
  void OnQuit() override { Tell("quit"); }

 private:
  void Tell(const std::string& what) { Say(node().Name() + " " + what + ";"); }
};

class FrameTest : public test::GameTest {
 protected:
  FrameTest() {
    said = &_said;
    _engine.GetTypes().Add<Witness>("Witness");
  }
  std::string Take() { return std::exchange(_said, {}); }
  std::string Frame() {
    RunFrames(1);
    return Take();
  }
  std::string _said;
};

TEST_F(FrameTest, GoesThroughItsStepsInOrder) {
  const std::string later = "update routine posted again tween call late follow end";
  Node& node = _root.AddChild("node");
  node.Add<Probe>();
  EXPECT_EQ(Frame(), "start update routine posted again tween call late follow rect end");
  EXPECT_EQ(Frame(), later);
  node.Destroy();

  // A component that is created by a tween is started and laid out before the same frame is drawn. Its
  // updates begin in the next frame.
  Node& host = _root.AddChild("host");
  _engine.GetTweens().Add(0, {}).OnComplete([&] { host.Add<Probe>(); });
  EXPECT_EQ(Frame(), "start late follow rect end");
  EXPECT_EQ(Frame(), later);
}

TEST_F(FrameTest, CountsScaledAndUnscaledTime) {
  RunFrames(30);
  EXPECT_EQ(_engine.FrameNumber(), 30u);
  EXPECT_NEAR(_engine.Time(), 0.5, 1e-6);
  _engine.SetTimeScale(0);
  RunFrames(1);
  EXPECT_EQ(_engine.DeltaTime(), 0);
  EXPECT_EQ(_engine.UnscaledDeltaTime(), 1 / 60.0f);
  _engine.SetTimeScale(60);
  EXPECT_EQ(_engine.DeltaTime(), 0.25f);
}

TEST_F(FrameTest, LastsAsLongAsItTakesButNeverSkipsAMotion) {
  Engine engine({.dataFolder = _folder, .hasSimulatedClock = false});
  auto& clock = engine.GetRuntime().clock;
  clock = std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31));
  engine.Frame();
  for (const auto& [seconds, counted] : {std::pair{0.05, 0.05}, {0.2, 0.2}, {2.5, 0.25}}) {
    static_cast<base::SimulatedClock&>(*clock).Advance(seconds);
    engine.Frame();
    EXPECT_NEAR(engine.DeltaTime(), counted, 1e-6);
  }
}

TEST_F(FrameTest, ChangesScenesWhenTheFrameIsOver) {
  for (const char* name : {"Menu", "Game", "Board"})
    _engine.GetAssets().AddText(std::string("scenes/") + name, "<node><Witness/></node>");
  _root.AddChild("host").Add<Witness>();
  Take();
  const auto loaded =
      _engine.GetScenes().Loaded.Subscribe([](const std::string& name) { Say(name + " loaded;"); });
  _engine.GetScenes().Load("Menu");
  EXPECT_EQ(Take(), "");
  EXPECT_EQ(Frame(), "host started; Menu created; Menu loaded; Menu hears Menu; host hears Menu;");
  EXPECT_EQ(Frame(), "Menu started;");
  _engine.GetScenes().Load("Game");
  EXPECT_EQ(Frame(), "Menu destroyed; Game created; Game loaded; Game hears Game; host hears Game;");
  // The scene "Board" was requested while "Game" was being created.
  EXPECT_EQ(
      Frame(),
      "Game started; Board created; Board loaded; Game hears Board; Board hears Board; host hears Board;");
  EXPECT_EQ(_engine.GetScenes().FindFirst<Witness>()->node().Name(), "Game");
  _engine.GetScenes().Unload("Game");
  EXPECT_EQ(Frame(), "Board started; Game destroyed;");
  _log.Expect("Scenes.Load () (at scenes/None:0): LayoutError: scenes/None.xml: no such file");
  _engine.GetScenes().Load("None");
  EXPECT_EQ(Frame(), "Board destroyed;");
}

TEST_F(FrameTest, TellsWhatHappensToTheApplication) {
  _root.AddChild("host").Add<Witness>();
  Node& hidden = _root.AddChild("hidden");
  hidden.Add<Witness>();
  hidden.SetActive(false);
  Take();
  _engine.SetFocus(false);
  _engine.SetFocus(false);
  EXPECT_EQ(Take(), "host no focus; hidden no focus;");
  hidden.Destroy();
  Take();
  _engine.SetPaused(true);
  _engine.SetPaused(false);
  _engine.SetFocus(true);
  EXPECT_EQ(Take(), "host pause; host no pause; host focus;");
  _engine.Quit();
  _engine.Quit();
  EXPECT_EQ(Take(), "host no focus; host pause; host quit;");
}

// Throws an exception in every kind of callback. The callbacks of other components must still be called.
TEST_F(FrameTest, GoesOnWhateverIsThrown) {
  class Thrower final : public Component {
   public:
    void OnStart() override { Throw(); }
    void OnUpdate() override { Throw(); }
    void OnLateUpdate() override { Throw(); }
    void OnFollow() override { Throw(); }
    static void Throw() { throw std::runtime_error("oops"); }
  };
  Thrower& thrower = _root.AddChild("thrower").Add<Thrower>();
  _root.AddChild("node").Add<Probe>();
  thrower.After(0, Thrower::Throw);
  Animate(
      thrower, [] { return 0.0f; }, 1, 1, [](float) { Thrower::Throw(); });
  _engine.Post(Thrower::Throw);
  const auto ending = _engine.FrameEnding.Subscribe(Thrower::Throw);
  for (const char* place :
       {"Thrower.OnStart", "Thrower.OnUpdate", "Thrower.OnLateUpdate", "Thrower.OnFollow",
        "Thrower.TweenComplete", "Thrower.TweenStep", "Engine.Post", "Engine.FrameEnding"})
    _log.Expect(std::string(place));
  EXPECT_EQ(Frame(), "start update routine posted again tween call late follow rect end");
  for (const char* place :
       {"Thrower.OnUpdate", "Thrower.OnLateUpdate", "Thrower.OnFollow", "Engine.FrameEnding"})
    _log.Expect(std::string(place) +
                (place[0] == 'T' ? " () (at persistent/thrower:0): runtime_error: oops" : ""));
  EXPECT_EQ(Frame(), "update routine posted again tween call late follow end");
}

}  // namespace
}  // namespace engine
