#include "content/network/ping_controller.h"

#include "tests/content/clients_test.h"

namespace content {
namespace {

class PingTest : public ClientsTest {
 protected:
  PingController::CallbackId Probe(PingController& ping) {
    return ping.Ping([this](bool hasInternet) { _heard.push_back(hasInternet ? "yes" : "no"); });
  }
  PingController _ping{_engine, _application, false};
};

TEST_F(PingTest, AYesComesAtOnceANoAfterTheLongestWait) {
  _ping.Initialize(PingSettings::Default());
  Probe(_ping);
  Probe(_ping);
  _ping.RemovePingCallback(Probe(_ping));
  RunSeconds(0.1);
  EXPECT_THAT(TakeHeard(), ElementsAre("yes", "yes"));

  SetOnline(false);
  Probe(_ping);
  RunSeconds(4.9);
  EXPECT_THAT(TakeHeard(), IsEmpty());
  RunSeconds(0.2);
  EXPECT_THAT(TakeHeard(), ElementsAre("no"));

  _ping.RemovePingCallback(Probe(_ping));
  EXPECT_FALSE(_ping.IsPingSent());
  RunSeconds(6);
  EXPECT_THAT(TakeHeard(), IsEmpty());
}

TEST_F(PingTest, SenselessSettingsShutNothing) {
  SetOnline(false);
  for (const PingSettings& settings :
       {PingSettings{}, PingSettings{.Ips = {"1.1.1.1", "host"}}, PingSettings{.Ips = {"::1"}, .Max = 1},
        PingSettings{.Ips = {"::1"}, .ResponseCheckRate = 0}}) {
    _ping.Initialize(settings);
    Probe(_ping);
    EXPECT_THAT(TakeHeard(), ElementsAre("yes"));
    EXPECT_THAT(TakeReports(), ElementsAre("no_connection: [Multiplayer][Ping][PingController] Initialize"));
  }
  EXPECT_TRUE(PingSettings{.Ips = {" 1.1.1.1 "}}.IsValid());
}

TEST_F(PingTest, AHostIsLookedUpUntilItIsFoundOrTheAttemptsAreUsedUp) {
  EXPECT_EQ(PingController::GetHost("/a/b"), "/a/b");
  SetOnline(false);
  PingController impatient(_engine, _application, false);
  impatient.Initialize({.HostOrUrl = "host", .MaxConnectionAttempts = 2});
  TakeReports();
  _ping.Initialize({.HostOrUrl = "https://host.example/path"});
  Probe(_ping);
  RunSeconds(7);
  SetOnline(true);
  RunSeconds(4);
  Probe(_ping);
  RunSeconds(0.1);
  EXPECT_THAT(TakeHeard(), ElementsAre("no", "yes"));
  EXPECT_THAT(TakeReports(),
              ElementsAre("no_connection: [Multiplayer][Ping][PingController] Connect attempt: 1, "
                          "no ips fo host: host.example"));
  EXPECT_FALSE(impatient.IsConnected());
}

TEST_F(PingTest, TheLoopsTakeTurnsKeepAveragesAndRestBetweenSessions) {
  PingController ping(_engine, _application, true);
  ping.Initialize({.Ips = {"1.1.1.1", "9.9.9.9"}, .AverageuesAmount = 3, .Max = 500, .Interval = 1});
  const PingIpItem& first = ping.Items()[0];
  RunSeconds(0.5);
  EXPECT_EQ(first.AveragePing(), 33);  // milliseconds: the duration of two frames
  EXPECT_EQ(ping.Items()[1].AveragePing(), 500);
  SetOnline(false);
  RunSeconds(2.5);
  EXPECT_EQ(first.AveragePing(), (33 + 500) / 2);
  EXPECT_EQ(first.SuccessRate(), 0.5f);

  _application.SessionChanged.Invoke(false);
  SetOnline(true);
  RunSeconds(10);
  EXPECT_FALSE(first.IsInternetConnected());
  _application.SessionChanged.Invoke(true);
  RunSeconds(0.5);
  EXPECT_EQ(first.AveragePing(), (33 + 500 + 33) / 3);
}

}  // namespace
}  // namespace content
