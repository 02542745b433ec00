/*
 * Checks timers that fire at a point in time, and start conditions built on them, with a simulated
 * clock. RecordCall creates callbacks that append their name to one string, so a comparison shows
 * both which were called and in what order. Time passes in two ways: PlayFor advances the clock
 * and runs a frame, while ReturnAfter advances it between losing and regaining focus. Server
 * timers take their time from a function instead of the device clock.
 */
#include "core/schedule/wall_timers.h"

#include "core/schedule/start_conditions.h"
#include "tests/support/game_test.h"

namespace core {
namespace {

using base::DateTime;
using base::TimeSpan;

// Checked by the compiler: times of different clocks can't be compared or converted by accident.
static_assert(!std::totally_ordered_with<LocalTime, ServerTime> &&
              !std::is_convertible_v<UtcTime, ServerTime>);

class WallTimersTest : public test::GameTest {
 protected:
  WallTimersTest() {
    auto clock = std::make_unique<base::SimulatedClock>(DateTime(2024, 5, 1, 12), TimeSpan::FromHours(5.5));
    // The raw pointer is taken before the runtime becomes the owner of the clock, so that the
    // tests can still advance it.
    _clock = clock.get();
    _engine.GetRuntime().clock = std::move(clock);
  }
  std::function<void()> RecordCall(std::string name) {
    return [this, name] { _calls += name + " "; };
  }
  // Simulates a player who returns to the game after `seconds`. No frames run during the absence.
  void ReturnAfter(double seconds) {
    _engine.SetFocus(false);
    _clock->Advance(seconds);
    // Regaining focus has to call the missed timers itself, since no frame follows here.
    _engine.SetFocus(true);
  }
  void PlayFor(double seconds) {
    _clock->Advance(seconds);
    RunFrames(1);
  }

  base::SimulatedClock* _clock = nullptr;
  LocalTimers _timers{_engine};
  std::string _calls;
};

TEST_F(WallTimersTest, UnixTimeIsOnlyConvertedBetweenDifferentClocks) {
  // The fraction is cut off, not rounded: 30.9 becomes 30.
  EXPECT_EQ(LocalTime(DateTime(1970, 1, 1).AddSeconds(30.9)).ToUnix(), 30);
  constexpr std::int64_t FirstOfMay = 1714521600;
  EXPECT_EQ(LocalTime::FromUnix(FirstOfMay).ToDateTime(), DateTime(2024, 5, 1));
  // Midnight in UTC is 5:30 on this device, whose clock is 5.5 hours ahead.
  EXPECT_EQ(ToLocal(UtcTime::FromUnix(FirstOfMay)).ToDateTime(), DateTime(2024, 5, 1, 5, 30));
  EXPECT_EQ(LocalNow(), ToLocal(UtcNow()));
}

TEST_F(WallTimersTest, CallsEachTimerOnceUnlessItWasStoppedOrItsHandleDestroyed) {
  const LocalTime target = LocalNow().AddSeconds(10);
  const TimerHandle first = _timers.SetupTimer(target, RecordCall("first"));
  const TimerHandle second = _timers.SetupTimer(target, RecordCall("second"));
  const TimerHandle stopped = _timers.SetupTimer(target, RecordCall("stopped"));
  _timers.StopTimer(stopped);
  (void)_timers.SetupTimer(target, RecordCall("without handle"));
  PlayFor(9);
  EXPECT_EQ(_calls, "");
  // The tenth second is the target itself, so a timer is due as soon as the time is equal. The
  // next call proves that it doesn't fire twice.
  PlayFor(1);
  PlayFor(1);
  EXPECT_EQ(_calls, "first second ");
}

TEST_F(WallTimersTest, CallsATimerThatIsAlreadyDueImmediately) {
  // The callback runs inside SetupTimer, and the returned handle is empty because nothing is left
  // to wait for.
  EXPECT_FALSE(_timers.SetupTimer(LocalNow(), RecordCall("due")));
  EXPECT_EQ(_calls, "due ");
}

TEST_F(WallTimersTest, ReusesATimerWithTheSamePurposeAndTime) {
  const LocalTime target = LocalNow().AddSeconds(10);
  const TimerHandle finish = _timers.SetupTimer(target, RecordCall("finish"), {this, "finish"});
  // The owner, the name and the time are the same, so the existing handle is returned and the new
  // callback is dropped.
  EXPECT_EQ(_timers.SetupTimer(target, RecordCall("finish again"), {this, "finish"}), finish);
  // Another name makes it a separate timer, although the owner and the time are the same.
  const TimerHandle start = _timers.SetupTimer(target, RecordCall("start"), {this, "start"});
  PlayFor(10);
  EXPECT_EQ(_calls, "finish start ");
}

TEST_F(WallTimersTest, CallsMissedTimersInTheChosenOrderWhenThePlayerReturns) {
  LocalTimers newestFirst(_engine, TimerOrder::NewestFirst);
  const LocalTime target = LocalNow().AddDays(30);
  const TimerHandle handles[] = {
      newestFirst.SetupTimer(target, RecordCall("1")), newestFirst.SetupTimer(target, RecordCall("2")),
      _timers.SetupTimer(target, RecordCall("a")), _timers.SetupTimer(target, RecordCall("b")),
      _timers.SetupTimer(target.AddDays(2), RecordCall("not due"))};
  // 31 days are past the target of 30 but before the one of 32.
  ReturnAfter(31 * 86400);
  // The timers of the fixture run before those of the other object. The order chosen for an object
  // applies among its own timers.
  EXPECT_EQ(_calls, "a b 2 1 ");
}

TEST_F(WallTimersTest, ACallbackCanStopOtherTimersAndThrow) {
  const LocalTime target = LocalNow().AddSeconds(10);
  // Declared before the callback that captures it by reference, as its timer is set up later and
  // must come second.
  TimerHandle stopped;
  const TimerHandle throwing = _timers.SetupTimer(target, [&] {
    _timers.StopTimer(stopped);
    throw std::runtime_error("error in a callback");
  });
  stopped = _timers.SetupTimer(target, RecordCall("stopped"));
  const TimerHandle last = _timers.SetupTimer(target, RecordCall("last"));
  _log.Expect("error in a callback");
  PlayFor(10);
  // The exception is logged and doesn't keep the remaining timer from being called.
  EXPECT_EQ(_calls, "last ");
}

TEST_F(WallTimersTest, ServerTimersIgnoreChangesOfTheDeviceClock) {
  ServerTime reportedTime = ServerTime::FromUnix(1000);
  // The function reads the variable anew on each call, so the test can change the server time
  // later.
  ServerTimers timers(_engine, [&] { return reportedTime; });
  const TimerHandle first = timers.SetupTimer(reportedTime.AddSeconds(60), RecordCall("first"));
  const TimerHandle second = timers.SetupTimer(reportedTime.AddSeconds(600), RecordCall("second"));
  // A jump of years on the device clock must not make either timer due.
  _clock->SetUtc(DateTime(2030, 1, 1));
  PlayFor(59);
  EXPECT_EQ(_calls, "");
  // 59 + 1 seconds have passed since the setup, although the reported time is still 1000.
  PlayFor(1);
  EXPECT_EQ(_calls, "first ");
  reportedTime = reportedTime.AddSeconds(590);
  // Makes the timers take over the new server time of 1590. The second target is 1600, so 10
  // seconds remain instead of 540.
  timers.UpdateAllTimers();
  PlayFor(10);
  EXPECT_EQ(_calls, "first second ");
}

TEST_F(WallTimersTest, StartConditionsAreReachedAfterEachOfThemWasMetOnce) {
  base::Signal<int> hasWon;
  int wins = 9;
  const LocalTime secondMorning = DaysAfterInstall(LocalNow(), 2);
  // The result is a fixed hour, 7:00 on the second day after 1 May, whatever the time of day of
  // the installation.
  EXPECT_EQ(secondMorning.ToDateTime(), DateTime(2024, 5, 3, 7));
  StartConditions conditions;
  conditions.Start({AtTime(_timers, LocalNow()), AtTime(_timers, secondMorning),
                    WhenTrue(hasWon, [&] { return wins >= 10; })},
                   RecordCall("all met"));
  // Raises the wins from 9 to 10, which meets this condition. The first was met at the start, so
  // the morning is still to come.
  hasWon.Invoke(++wins);
  EXPECT_FALSE(hasWon.HasHandlers()) << "the number of wins isn't checked again";
  // A condition that was met once stays met, even if it would be false now.
  wins = 0;
  EXPECT_EQ(_calls, "");
  ReturnAfter(2 * 86400);
  EXPECT_EQ(_calls, "all met ");
}

TEST_F(WallTimersTest, StartConditionsCanBeReplacedUntilTheyAreReached) {
  const std::vector<StartCondition> noConditions;
  StartConditions conditions;
  conditions.Start({Never()}, RecordCall("replaced"));
  // Replaces the condition that can never be met. An empty list is reached at once, within this
  // call.
  conditions.Start(noConditions, RecordCall("reached"));
  EXPECT_EQ(_calls, "reached ");
  // The conditions were already reached, so a new start has no effect.
  conditions.Start(noConditions, RecordCall("too late"));
  EXPECT_EQ(_calls, "reached ");
}

TEST_F(WallTimersTest, StartConditionsCanBeAbortedOrEmpty) {
  StartConditions aborted, empty;
  aborted.Start({AtTime(_timers, LocalNow().AddSeconds(1))}, RecordCall("aborted"));
  aborted.Abort();
  empty.Start({}, RecordCall("empty"));
  // Long enough for the aborted condition, which would have been met after 1 second.
  PlayFor(2);
  EXPECT_EQ(_calls, "empty ");
}

}  // namespace
}  // namespace core
