#include "core/device/download.h"

#include <gmock/gmock.h>

#include "tests/engine/test_server.h"
#include "tests/support/game_test.h"

namespace core {
namespace {

class Host final : public engine::Component {};

class DownloadTest : public test::GameTest {
 protected:
  DownloadTest() { setenv("no_proxy", "127.0.0.1", 1); }

  engine::RoutineHandle Fetch(const std::string& path) {
    _heard.clear();
    return Download(_host, _server.Address(path), 60,
                    {[this](float progress) { _progress = progress; },
                     [this](const std::string& error) { _heard += "error: " + error; },
                     [this](const engine::WebResponse& answer) { _heard += base::AsText(answer.body); }});
  }
  void RunWhile(const std::function<bool()>& condition) {
    const auto isOver = [&] {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));  // network connections need real time
      return !condition();
    };
    RunUntil("the download", isOver, 600);
  }

  TestServer _server;
  Host& _host = _root.AddChild("host").Add<Host>();
  std::string _heard;
  float _progress = 0;
};

TEST_F(DownloadTest, EndsWithTheAnswerOrAnError) {
  for (const auto& [path, heard] : {std::pair{"/echo", "^GET /echo.*keep-alive: timeout=5, max=1000"},
                                    {"/status/404", "^error: .*404 Said So$"},
                                    {"/cut", "^error: ."}}) {
    const auto download = Fetch(path);
    RunWhile([&] { return download.IsRunning(); });
    EXPECT_THAT(_heard, testing::ContainsRegex(heard));
  }
}

TEST_F(DownloadTest, TellsHowFarItIsAndEndsWithItsHost) {
  const auto download = Fetch("/stall");
  RunWhile([&] { return download.IsRunning() && _progress == 0; });
  EXPECT_EQ(_progress, 0.5f);
  _host.node().Destroy();
  _server.Close();
  RunFrames(5);
  EXPECT_EQ(_heard, "");
}

}  // namespace
}  // namespace core
