#include "core/schedule/wall_timers.h"

#include "core/schedule/start_conditions.h"
#include "tests/support/game_test.h"

namespace core {
namespace {

using base::DateTime;
using base::TimeSpan;

static_assert(!std::totally_ordered_with<LocalTime, ServerTime> &&
              !std::is_convertible_v<UtcTime, ServerTime>);

class WallTimersTest : public test::GameTest {
 protected:
  WallTimersTest() {
    auto clock = std::make_unique<base::SimulatedClock>(DateTime(2024, 5, 1, 12), TimeSpan::FromHours(5.5));
    _clock = clock.get();
    _engine.GetRuntime().clock = std::move(clock);
  }
  std::function<void()> Note(char mark) {
    return [this, mark] { _called += mark; };
  }
  // Simulates a player who returns to the game after `seconds`. No frames run during the absence.
  void Return(double seconds) {
    _engine.SetFocus(false);
    _clock->Advance(seconds);
    _engine.SetFocus(true);
  }
  void Play(double seconds) {
    _clock->Advance(seconds);
    RunFrames(1);
  }

  base::SimulatedClock* _clock = nullptr;
  LocalTimers _timers{_engine};
  std::string _called;
};

TEST_F(WallTimersTest, UnixSecondsKnowNoZoneButInstantsDo) {
  EXPECT_EQ(LocalTime(DateTime(1970, 1, 1).AddSeconds(30.9)).ToUnix(), 30);
  EXPECT_EQ(LocalTime::FromUnix(1714521600).ToDateTime(), DateTime(2024, 5, 1));
  EXPECT_EQ(ToLocal(UtcTime::FromUnix(1714521600)).ToDateTime(), DateTime(2024, 5, 1, 5, 30));
  EXPECT_EQ(LocalNow(), ToLocal(UtcNow()));
}

TEST_F(WallTimersTest, CallsOnceAtItsTimeUnlessStoppedOrLetGo) {
  EXPECT_FALSE(_timers.SetupTimer(LocalNow(), Note('0')));
  const LocalTime target = LocalNow().AddSeconds(10);
  const TimerHandle kept = _timers.SetupTimer(target, Note('a'), {this, "finish"});
  EXPECT_EQ(_timers.SetupTimer(target, Note('x'), {this, "finish"}), kept);
  const TimerHandle other = _timers.SetupTimer(target, Note('b'), {this, "start"});
  const TimerHandle stopped = _timers.SetupTimer(target, Note('y'));
  _timers.StopTimer(stopped);
  (void)_timers.SetupTimer(target, Note('z'));
  Play(9);
  EXPECT_EQ(_called, "0");
  Play(1);
  Play(1);
  EXPECT_EQ(_called, "0ab");
}

TEST_F(WallTimersTest, CatchesUpOnReturnInEitherOrderWhateverCallbacksDo) {
  LocalTimers backwards(_engine, TimerOrder::NewestFirst);
  const LocalTime target = LocalNow().AddDays(30);
  std::vector<TimerHandle> handles;
  for (const char mark : {'1', '2'}) handles.push_back(backwards.SetupTimer(target, Note(mark)));
  TimerHandle doomed;
  handles.push_back(_timers.SetupTimer(target, [&] {
    _timers.StopTimer(doomed);
    throw std::runtime_error("broken event");
  }));
  doomed = _timers.SetupTimer(target, Note('x'));
  handles.push_back(_timers.SetupTimer(target, Note('a')));
  handles.push_back(_timers.SetupTimer(target.AddDays(2), Note('y')));
  _log.Expect("broken event");
  Return(31 * 86400);
  EXPECT_EQ(_called, "a21");
}

TEST_F(WallTimersTest, ServerTimersWaitFromTheLastTimeToldAndIgnoreTheDevicesClock) {
  ServerTime told = ServerTime::FromUnix(1000);
  ServerTimers timers(_engine, [&] { return told; });
  const TimerHandle soon = timers.SetupTimer(told.AddSeconds(60), Note('a'));
  const TimerHandle late = timers.SetupTimer(told.AddSeconds(600), Note('b'));
  _clock->SetUtc(DateTime(2030, 1, 1));
  Play(59);
  EXPECT_EQ(_called, "");
  Play(1);
  EXPECT_EQ(_called, "a");
  told = told.AddSeconds(590);
  timers.UpdateAllTimers();
  Play(10);
  EXPECT_EQ(_called, "ab");
}

TEST_F(WallTimersTest, AnEventStartsOnceWhenAllItsConditionsWereMet) {
  base::Signal<int> won;
  int wins = 9;
  StartConditions conditions;
  conditions.Start({Never()}, Note('x'));
  const LocalTime morning = DaysAfterInstall(LocalNow(), 2);
  EXPECT_EQ(morning.ToDateTime(), DateTime(2024, 5, 3, 7));
  conditions.Start(
      {AtTime(_timers, LocalNow()), AtTime(_timers, morning), WhenTrue(won, [&] { return wins >= 10; })},
      Note('a'));
  won.Invoke(++wins);
  wins = 0;
  EXPECT_FALSE(won.HasHandlers());
  EXPECT_EQ(_called, "");
  Return(2 * 86400);
  conditions.Start({}, Note('y'));
  EXPECT_EQ(_called, "a");

  StartConditions aborted, empty;
  aborted.Start({AtTime(_timers, LocalNow().AddSeconds(1))}, Note('z'));
  aborted.Abort();
  empty.Start({}, Note('b'));
  Play(2);
  EXPECT_EQ(_called, "ab");
}

}  // namespace
}  // namespace core
