#include "engine/motion/routine.h"
#include "engine/motion/animate.h"
#include "engine/scene/component.h"
#include "tests/support/game_test.h"

namespace engine {
namespace {

class Host final : public Component {};

class RoutineTest : public test::GameTest {
 protected:
  // Returns how many frames it takes until the routine ends, or −1 if it is still running after 100 frames.
  int Count(const RoutineHandle& routine) {
    for (int frames = 0; frames < 100; ++frames) {
      if (!routine.IsRunning()) return frames;
      _engine.Frame();
    }
    return -1;
  }
  Node& _node = _root.AddChild("node");
  Host& _host = _node.Add<Host>();
};

Routine Repeat(int count, std::function<Wait()> wait) {
  for (int i = 0; i < count; ++i) co_await wait();
}

TEST_F(RoutineTest, WaitsLastAsLongAsTheySay) {
  struct Case {
    const char* name;
    int count;
    std::function<Wait()> wait;
    int frames;
  };
  int tests = 0;
  const Case cases[] = {
      {"next frame", 2, [] { return NextFrame(); }, 2},
      {"frames", 1, [] { return Frames(3); }, 3},
      {"a moment", 37, [] { return Seconds(0.005f); }, 37},
      {"half a second", 1, [] { return Seconds(0.5f); }, 30},
      {"half a real second", 1, [] { return RealSeconds(0.5f); }, 30},
      {"end of frame", 2, [] { return EndOfFrame(); }, 2},
      {"what holds already", 3, [] { return Until([] { return true; }); }, 0},
      {"what holds at the third look", 1, [&] { return Until([&] { return ++tests == 3; }); }, 2},
  };
  for (const Case& each : cases)
    EXPECT_EQ(Count(_host.Start(Repeat(each.count, each.wait))), each.frames) << each.name;

  _engine.SetTimeScale(0);
  const RoutineHandle scaled = _host.Start(Repeat(1, [] { return Seconds(0.1f); }));
  EXPECT_EQ(Count(_host.Start(Repeat(1, [] { return RealSeconds(0.1f); }))), 6);
  EXPECT_TRUE(scaled.IsRunning());
}

TEST_F(RoutineTest, WaitsForPartsOthersAndTweens) {
  std::string said;
  struct Script {
    static Routine Part(std::string& said) {
      said += " part";
      co_await Frames(2);
      said += " done";
      throw std::runtime_error("part");
    }
    static Routine Other(std::string& said) {
      co_await EndOfFrame();
      said += " other";
    }
    static Routine Whole(Host& host, std::string& said) {
      try {
        co_await Part(said);
      } catch (const std::runtime_error& failure) {
        said += std::string(" caught ") + failure.what();
      }
      co_await host.Start(Other(said));
      said += " after";
      co_await MoveXTo(host.node(), 10, 0.1f);
      said += " moved";
    }
  };
  const RoutineHandle whole = _host.Start(Script::Whole(_host, said));
  EXPECT_EQ(said, " part");
  RunFrames(2);  // when an awaited routine ends, the waiting one continues in the same step
  EXPECT_EQ(said, " part done caught part other after");
  EXPECT_GT(Count(whole), 5);
  EXPECT_EQ(said, " part done caught part other after moved");
}

TEST_F(RoutineTest, EndWithTheirNodeAndLeaveNothing) {
  const auto local = std::make_shared<int>();
  const auto waitForEver = [](std::shared_ptr<int>) -> Routine {
    while (true) co_await NextFrame();
  };
  struct Script {
    static Routine WaitFor(RoutineHandle other) { co_await other; }
    static Routine StopItself(Host& host, std::shared_ptr<int> count) {
      co_await NextFrame();
      host.StopRoutines();
      ++*count;  // continues until its next co_await
      co_await NextFrame();
      ++*count;
    }
    static Routine DestroyItself(Host& host, std::shared_ptr<int> count) {
      co_await EndOfFrame();
      host.node().Destroy();
      ++*count;
      co_await NextFrame();
      ++*count;
    }
  };
  const auto expectNone = [&](const char* how) {
    EXPECT_EQ(_engine.GetRoutines().CountRunning(), 0u) << how;
    EXPECT_EQ(local.use_count(), 1) << how;
  };

  _host.Start(waitForEver(local));
  _host.SetEnabled(false);
  RunFrames(2);
  EXPECT_EQ(local.use_count(), 2) << "disabling stops nothing";
  _node.SetActive(false);
  expectNone("inactive");
  EXPECT_FALSE(_host.Start(waitForEver(local)).IsRunning());
  expectNone("started while inactive");
  _node.SetActive(true);

  const RoutineHandle waiting = _host.Start(Script::WaitFor(_host.Start(waitForEver(local))));
  RunFrames(2);
  waiting.Stop();
  expectNone("stops with the one that waits");
  waiting.Stop();

  _host.Start(Script::StopItself(_host, local));
  RunFrames(3);
  expectNone("stopped itself");
  _host.Start(Script::DestroyItself(_host, local));
  RunFrames(3);
  expectNone("destroyed its node");
  EXPECT_EQ(*local, 2);
}

TEST_F(RoutineTest, FailureEndsOnlyItself) {
  struct Script {
    static Routine Fail() {
      co_await NextFrame();
      throw std::out_of_range("row 9");
    }
  };
  const RoutineHandle neighbour = _host.Start(Repeat(5, [] { return NextFrame(); }));
  _host.Start(Script::Fail());
  int looks = 0;
  _host.Start(Repeat(
      1, [&] { return Until([&] { return ++looks == 3 ? throw std::logic_error("asked") : false; }); }));
  _log.Expect("Host.Routine () (at persistent/node:0): out_of_range: row 9");
  _log.Expect("Host.Routine () (at persistent/node:0): logic_error: asked");
  EXPECT_EQ(Count(neighbour), 5);
}

}  // namespace
}  // namespace engine
