/*
 * Starts coroutines on a component and advances the engine frame by frame, to check when they
 * continue, how they end and whether their memory is released. `Start` runs a routine at once up
 * to its first wait, and later frames resume it. Some tests count the frames until a handle stops
 * running, while others watch the use count of a shared pointer that the coroutine holds.
 */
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
  int CountFrames(const RoutineHandle& routine) {
    // The handle is checked before each frame, so a routine that ended inside `Start` gives 0.
    for (int frames = 0; frames < 100; ++frames) {
      if (!routine.IsRunning()) return frames;
      _engine.Frame();
    }
    return -1;
  }
  Node& _node = _root.AddChild("node");
  Host& _host = _node.Add<Host>();
};

Routine WaitRepeatedly(int count, std::function<Wait()> createWait) {
  // The function is a parameter by value, so the coroutine holds its own copy while it is
  // suspended. Each round needs a new Wait.
  for (int i = 0; i < count; ++i) co_await createWait();
}

TEST_F(RoutineTest, EachWaitTakesTheExpectedNumberOfFrames) {
  int checks = 0;
  struct Case {
    const char* name;
    int waitCount;
    std::function<Wait()> createWait;
    int frames;
  };
  // Half a second takes 30 frames, so a frame lasts 1/60 s. A wait of 0.005 s still takes a whole
  // frame, and the unused time isn't credited to the next wait. A condition is checked at once and
  // then once per frame, so the third check comes after 2 frames.
  const Case cases[] = {
      {"next frame", 2, [] { return NextFrame(); }, 2},
      {"frames", 1, [] { return Frames(3); }, 3},
      {"less than a frame", 37, [] { return Seconds(0.005f); }, 37},
      {"half a second", 1, [] { return Seconds(0.5f); }, 30},
      {"half a real second", 1, [] { return RealSeconds(0.5f); }, 30},
      {"end of frame", 2, [] { return EndOfFrame(); }, 2},
      {"condition that is already true", 3, [] { return Until([] { return true; }); }, 0},
      {"condition that is true at the third check", 1, [&] { return Until([&] { return ++checks == 3; }); },
       2},
  };
  for (const auto& [name, waitCount, createWait, frames] : cases)
    EXPECT_EQ(CountFrames(_host.Start(WaitRepeatedly(waitCount, createWait))), frames) << name;
}

TEST_F(RoutineTest, RealSecondsIgnoreTheTimeScale) {
  _engine.SetTimeScale(0);
  const RoutineHandle scaled = _host.Start(WaitRepeatedly(1, [] { return Seconds(0.1f); }));
  const RoutineHandle unscaled = _host.Start(WaitRepeatedly(1, [] { return RealSeconds(0.1f); }));
  EXPECT_EQ(CountFrames(unscaled), 6);
  EXPECT_TRUE(scaled.IsRunning());
}

TEST_F(RoutineTest, CanWaitForOtherRoutinesAndForTweens) {
  std::string log;
  struct Script {
    static Routine RunInnerRoutine(std::string& log) {
      log += " inner";
      co_await Frames(2);
      log += " done";
      throw std::runtime_error("error");
    }
    static Routine RunSeparateRoutine(std::string& log) {
      co_await EndOfFrame();
      log += " separate";
    }
    static Routine RunOuterRoutine(Host& host, std::string& log) {
      try {
        // The inner routine is awaited directly, without `Start`, and its exception comes out of
        // this `co_await`.
        co_await RunInnerRoutine(log);
      } catch (const std::runtime_error& error) {
        log += std::string(" caught ") + error.what();
      }
      co_await host.Start(RunSeparateRoutine(log));
      log += " after";
      co_await MoveXTo(host.node(), 10, 0.1f);
      log += " moved";
    }
  };
  const RoutineHandle outer = _host.Start(Script::RunOuterRoutine(_host, log));
  EXPECT_EQ(log, " inner");
  // The second frame ends the inner wait, and the outer routine then starts the separate one,
  // which waits for the end of that same frame. Everything up to " after" therefore fits into two
  // frames.
  RunFrames(2);  // when an awaited routine ends, the waiting one continues in the same step
  EXPECT_EQ(log, " inner done caught error separate after");
  EXPECT_GT(CountFrames(outer), 5);
  EXPECT_EQ(log, " inner done caught error separate after moved");
}

// Each routine keeps a copy of the pointer `_stepCounter`. If only the original is left, all routines have
// ended and released their memory.
class StoppedRoutineTest : public RoutineTest {
 protected:
  // The unnamed parameter is still stored in the coroutine's own memory, so it raises the use
  // count until that memory is released.
  static Routine WaitForever(std::shared_ptr<int>) {
    while (true) co_await NextFrame();
  }
  void ExpectNoRoutine() {
    EXPECT_EQ(_engine.GetRoutines().CountRunning(), 0u);
    EXPECT_EQ(_stepCounter.use_count(), 1);
  }

  const std::shared_ptr<int> _stepCounter = std::make_shared<int>();
};

TEST_F(StoppedRoutineTest, EndsWhenItsNodeBecomesInactiveButNotWhenItsComponentIsDisabled) {
  _host.Start(WaitForever(_stepCounter));
  _host.SetEnabled(false);
  RunFrames(2);
  // One use is the fixture's pointer and the other is the copy in the routine, which is still
  // running.
  EXPECT_EQ(_stepCounter.use_count(), 2);
  _node.SetActive(false);
  ExpectNoRoutine();
}

TEST_F(StoppedRoutineTest, DoesNotStartOnAnInactiveNode) {
  _node.SetActive(false);
  EXPECT_FALSE(_host.Start(WaitForever(_stepCounter)).IsRunning());
  ExpectNoRoutine();
}

TEST_F(StoppedRoutineTest, AlsoEndsTheRoutineThatItWaitsFor) {
  // The handle is a parameter and not a capture, because a coroutine keeps its parameters but not
  // the captures of the lambda that created it.
  const auto waitForRoutine = [](RoutineHandle routine) -> Routine { co_await routine; };
  const RoutineHandle waiting = _host.Start(waitForRoutine(_host.Start(WaitForever(_stepCounter))));
  RunFrames(2);
  waiting.Stop();
  ExpectNoRoutine();
  waiting.Stop();  // has no effect
}

TEST_F(StoppedRoutineTest, ContinuesUntilItsNextWaitIfItStopsItself) {
  struct Script {
    static Routine StopItself(Host& host, std::shared_ptr<int> steps) {
      co_await NextFrame();
      // The routine is in the middle of running here, so the next line is still carried out. The
      // `co_await` after it never returns, so the second increment isn't reached.
      host.StopRoutines();
      ++*steps;
      co_await NextFrame();
      ++*steps;
    }
    static Routine DestroyItself(Host& host, std::shared_ptr<int> steps) {
      co_await EndOfFrame();
      host.node().Destroy();
      ++*steps;
      co_await NextFrame();
      ++*steps;
    }
  };
  _host.Start(Script::StopItself(_host, _stepCounter));
  RunFrames(3);
  ExpectNoRoutine();
  // Both scripts share the counter and add one step each, which is why the second check expects 2.
  // Three frames would be enough for a second step if the routine went on.
  EXPECT_EQ(*_stepCounter, 1);
  _host.Start(Script::DestroyItself(_host, _stepCounter));
  RunFrames(3);
  ExpectNoRoutine();
  EXPECT_EQ(*_stepCounter, 2);
}

TEST_F(RoutineTest, AnErrorOnlyEndsItsOwnRoutine) {
  struct Script {
    static Routine Fail() {
      co_await NextFrame();
      throw std::out_of_range("row 9");
    }
  };
  const RoutineHandle otherRoutine = _host.Start(WaitRepeatedly(5, [] { return NextFrame(); }));
  _host.Start(Script::Fail());
  int checks = 0;
  const auto failAtThirdCheck = [&] {
    if (++checks == 3) throw std::logic_error("asked");
    return false;
  };
  // The first check happens in `Start` and the third in the second frame, one frame after the
  // other error. `checks` is captured by reference, so copies of the lambda share one count.
  _host.Start(WaitRepeatedly(1, [&] { return Until(failAtThirdCheck); }));
  _log.Expect("Host.Routine () (at persistent/node:0): out_of_range: row 9");
  _log.Expect("Host.Routine () (at persistent/node:0): logic_error: asked");
  EXPECT_EQ(CountFrames(otherRoutine), 5);
}

}  // namespace
}  // namespace engine
