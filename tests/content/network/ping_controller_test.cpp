/*
 * Checks how a ping controller answers the question of internet access in two modes: single checks
 * on `_ping`, and repeated pings on controllers that two tests create themselves. A check adds
 * "yes" or "no" to `_results` through its callback, and a test takes these out after RunSeconds
 * has moved the engine's time forward. SetOnline changes the connection for the pings that follow,
 * so its place between the calls matters.
 */
#include "content/network/ping_controller.h"

#include "tests/content/clients_test.h"

namespace content {
namespace {

class PingTest : public ClientsTest {
 protected:
  PingController::CallbackId StartCheck(PingController& ping) {
    return ping.Ping([this](bool hasInternet) { _results.push_back(hasInternet ? "yes" : "no"); });
  }
  static constexpr bool RepeatsPings = true;
  PingController _ping{_engine, _application, !RepeatsPings};
};

TEST_F(PingTest, ReportsAConnectionImmediatelyAndAFailureAfterTheTimeLimit) {
  _ping.Initialize(PingSettings::Default());
  StartCheck(_ping);
  RunSeconds(0.1);
  EXPECT_THAT(TakeResults(), ElementsAre("yes"));

  SetOnline(false);
  StartCheck(_ping);
  // No answer may come at 4.9 seconds but one must at 5.1, so the time limit of the default
  // settings lies between the two.
  RunSeconds(4.9);
  EXPECT_THAT(TakeResults(), IsEmpty());
  RunSeconds(0.2);
  EXPECT_THAT(TakeResults(), ElementsAre("no"));
}

TEST_F(PingTest, SimultaneousChecksShareAPingUntilAllAreRemoved) {
  _ping.Initialize(PingSettings::Default());
  StartCheck(_ping);
  StartCheck(_ping);
  // The third check is removed before time moves on, so three start and two answer.
  _ping.RemovePingCallback(StartCheck(_ping));
  RunSeconds(0.1);
  EXPECT_THAT(TakeResults(), ElementsAre("yes", "yes"));

  SetOnline(false);
  // This check is the only one waiting, so its removal also ends the ping. Six seconds exceed the
  // time limit, so a late "no" would show.
  _ping.RemovePingCallback(StartCheck(_ping));
  EXPECT_FALSE(_ping.IsPingSent());
  RunSeconds(6);
  EXPECT_THAT(TakeResults(), IsEmpty());
}

TEST_F(PingTest, ChecksAlwaysSucceedWithInvalidSettings) {
  // While offline, a "yes" can't come from a ping that was answered.
  SetOnline(false);
  const PingSettings withoutAddress{};
  // One entry that isn't an address makes the whole list invalid.
  const PingSettings withHostAsAddress{.Ips = {"1.1.1.1", "host"}};
  const PingSettings withTooShortTimeLimit{.Ips = {"::1"}, .Max = 1};
  const PingSettings withoutCheckInterval{.Ips = {"::1"}, .ResponseCheckRate = 0};
  for (const PingSettings& invalidSettings :
       {withoutAddress, withHostAsAddress, withTooShortTimeLimit, withoutCheckInterval}) {
    _ping.Initialize(invalidSettings);
    StartCheck(_ping);
    // No time passes after the start, so the callback has to run within the call.
    EXPECT_THAT(TakeResults(), ElementsAre("yes"));
    EXPECT_THAT(TakeReports(), ElementsAre("no_connection: [Multiplayer][Ping][PingController] Initialize"));
  }
  EXPECT_TRUE(PingSettings{.Ips = {" 1.1.1.1 "}}.IsValid());
}

TEST_F(PingTest, LooksUpAHostUntilItIsFound) {
  SetOnline(false);
  _ping.Initialize({.HostOrUrl = "https://host.example/path"});
  StartCheck(_ping);
  // Seven seconds cover a second failed lookup, which must stay out of the reports.
  RunSeconds(7);
  SetOnline(true);
  RunSeconds(4);
  StartCheck(_ping);
  RunSeconds(0.1);
  EXPECT_THAT(TakeResults(), ElementsAre("no", "yes"));
  EXPECT_THAT(TakeReports(),
              ElementsAre("no_connection: [Multiplayer][Ping][PingController] Connect attempt: 1, "
                          "no ips fo host: host.example"))
      << "the second failure isn't reported";
}

TEST_F(PingTest, StopsLookingUpAHostAfterTheMaximumOfAttempts) {
  SetOnline(false);
  _ping.Initialize({.HostOrUrl = "host", .MaxConnectionAttempts = 2});
  // The waiting times equal those of the test above, where the lookup succeeds in the end. Here
  // both attempts are used up before the connection returns.
  RunSeconds(7);
  SetOnline(true);
  RunSeconds(4);
  EXPECT_FALSE(_ping.IsConnected());
}

TEST_F(PingTest, APathWithoutAHostStaysUnchanged) {
  EXPECT_EQ(PingController::GetHost("/a/b"), "/a/b");
}

TEST_F(PingTest, RepeatedPingsAreAveraged) {
  constexpr int TwoFrames = 33, TimeLimit = 500;  // milliseconds
  PingController ping(_engine, _application, RepeatsPings);
  ping.Initialize({.Ips = {"1.1.1.1", "9.9.9.9"}, .Max = TimeLimit, .AverageuesAmount = 3, .Interval = 1});
  const PingIpItem &first = ping.Items()[0], &second = ping.Items()[1];
  RunSeconds(0.5);
  EXPECT_EQ(first.AveragePing(), TwoFrames);
  // An address without a result has the time limit as its average.
  EXPECT_EQ(second.AveragePing(), TimeLimit) << "not sent yet";
  SetOnline(false);
  RunSeconds(2.5);
  // A lost ping counts as the full limit: (33 + 500) / 2 = 266 in whole milliseconds.
  EXPECT_EQ(first.AveragePing(), (TwoFrames + TimeLimit) / 2);
  EXPECT_EQ(first.SuccessRate(), 0.5f);
  SetOnline(true);
  RunSeconds(2);
  // All three results fit into the average: 566 / 3 = 188.
  EXPECT_EQ(first.AveragePing(), (TwoFrames + TimeLimit + TwoFrames) / 3);
}

TEST_F(PingTest, RepeatedPingsPauseBetweenSessions) {
  // Being offline keeps a ping sent by Initialize from connecting before the session ends.
  SetOnline(false);
  PingController ping(_engine, _application, RepeatsPings);
  ping.Initialize({.Ips = {"1.1.1.1"}, .Interval = 1});
  const PingIpItem& address = ping.Items()[0];
  const bool isSessionActive = true;
  _application.SessionChanged.Invoke(!isSessionActive);
  SetOnline(true);
  // At an interval of one second, ten seconds would be ample for a ping if they weren't paused.
  RunSeconds(10);
  EXPECT_FALSE(address.IsInternetConnected());
  _application.SessionChanged.Invoke(isSessionActive);
  RunSeconds(0.5);
  EXPECT_TRUE(address.IsInternetConnected());
}

}  // namespace
}  // namespace content
