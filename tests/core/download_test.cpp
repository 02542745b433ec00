#include "core/device/download.h"

#include <gmock/gmock.h>

#include "tests/engine/test_server.h"
#include "tests/support/game_test.h"

namespace core {
namespace {

class DownloadHost final : public engine::Component {};

class DownloadTest : public test::GameTest {
 protected:
  DownloadTest() { setenv("no_proxy", "127.0.0.1", 1); }

  engine::RoutineHandle StartDownload(const std::string& path) {
    _result.clear();
    return Download(
        _host, _server.Address(path), 60,
        {[this](float progress) { _progress = progress; },
         [this](const std::string& error) { _result += "error: " + error; },
         [this](const engine::WebResponse& response) { _result += base::AsText(response.body); }});
  }
  void RunWhile(const std::function<bool()>& condition) {
    const auto hasEnded = [&] {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));  // network connections need real time
      return !condition();
    };
    RunUntil("the download", hasEnded, 600);
  }

  TestServer _server;
  DownloadHost& _host = _root.AddChild("host").Add<DownloadHost>();
  std::string _result;
  float _progress = 0;
};

TEST_F(DownloadTest, EndsWithAResponseOrAnError) {
  for (const auto& [path, expectedResult] :
       {std::pair{"/echo", "^GET /echo.*keep-alive: timeout=5, max=1000"},
        {"/status/404", "^error: .*404 Said So$"},
        {"/cut", "^error: ."}}) {
    const auto download = StartDownload(path);
    RunWhile([&] { return download.IsRunning(); });
    EXPECT_THAT(_result, testing::ContainsRegex(expectedResult));
  }
}

TEST_F(DownloadTest, ReportsItsProgressAndStopsIfItsHostIsDestroyed) {
  const auto download = StartDownload("/stall");
  RunWhile([&] { return download.IsRunning() && _progress == 0; });
  EXPECT_EQ(_progress, 0.5f);
  _host.node().Destroy();
  _server.Close();
  RunFrames(5);
  EXPECT_EQ(_result, "");
}

}  // namespace
}  // namespace core
