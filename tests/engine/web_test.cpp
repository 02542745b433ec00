#include "engine/web/web.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/text.h"
#include "engine/web/ping_request.h"
#include "engine/web/transport.h"
#include "tests/engine/test_server.h"
#include "tests/support/game_test.h"

namespace engine {
namespace {

using testing::HasSubstr;
using testing::Not;

class WebTest : public test::GameTest {
 protected:
  std::unique_ptr<WebRequest> Make(Method method, const std::string& path) {
    return _engine.GetWeb().Make(method, _server.Address(path));
  }
  bool FramesUntil(const std::function<bool()>& condition) {
    for (int i = 0; i < 5000 && !condition(); ++i) {
      _engine.Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return condition();
  }
  WebResponse Finish(WebRequest& request) {
    int calls = 0;
    request.Done = [&](const WebResponse&) { ++calls; };
    request.Start();
    EXPECT_FALSE(request.IsDone());
    EXPECT_TRUE(FramesUntil([&] { return request.IsDone(); }));
    EXPECT_EQ(calls, 1);
    return request.Response();
  }
  static std::string Text(const WebResponse& response) {
    return {response.body.begin(), response.body.end()};
  }

  TestServer _server;
  const base::Path _file = _folder / "deep/received.txt";
};

TEST_F(WebTest, SendsWhatItWasGiven) {
  struct Case {
    Method method;
    const char* name;
    std::string body;
  };
  for (const Case& each :
       {Case{Method::Get, "GET /echo", ""}, Case{Method::Post, "POST /echo", "a\nb"},
        Case{Method::Post, "POST /echo", ""}, Case{Method::Put, "PUT /echo", std::string(300'000, 'x')},
        Case{Method::Delete, "DELETE /echo", ""}}) {
    const auto request = Make(each.method, "/redirect/2");
    EXPECT_EQ(request->SetHeader("x-mark", "5 \xc3\xa9"), std::nullopt);
    EXPECT_EQ(request->SetHeader("x-empty", ""), std::nullopt);
    request->SetBody({each.body.begin(), each.body.end()});
    const WebResponse response = Finish(*request);
    EXPECT_TRUE(response.IsSuccess()) << response.error;
    const std::string echo = Text(response);
    EXPECT_THAT(echo.substr(0, 300), testing::StartsWith(each.name));
    EXPECT_THAT(echo.substr(0, 300), HasSubstr("x-mark: 5 \xc3\xa9\r\n"));
    EXPECT_THAT(echo.substr(0, 300), HasSubstr("x-empty:\r\n"));
    EXPECT_EQ(echo.substr(echo.find("\r\n\r\n") + 4), each.body);
  }
  EXPECT_EQ(Finish(*Make(Method::Head, "/echo")).status, 200);
  base::WriteFileSafely(_folder / "upload", "from a file");
  const auto upload = Make(Method::Put, "/echo");
  upload->SetBodyFile(_folder / "upload");
  base::WriteFileSafely(_folder / "upload", "changed meanwhile");
  EXPECT_THAT(Text(Finish(*upload)), testing::EndsWith("\r\n\r\nfrom a file"));
  const auto missing = Make(Method::Put, "/echo");
  missing->SetBodyFile(_folder / "nothing");
  EXPECT_TRUE(Finish(*missing).isNetworkError);
}

TEST_F(WebTest, RefusesImpossibleHeaders) {
  const auto request = Make(Method::Get, "/echo");
  for (const auto& [name, value] :
       {std::pair{"", "1"}, {"two words", "1"}, {"x-mark", "1\r\nx-other: 2"}, {"Content-Length", "3"}})
    EXPECT_NE(request->SetHeader(name, value), std::nullopt) << name;
  request->SetHeader("Connection", "keep-alive");
  EXPECT_EQ(request->GetHeaders().find("connection")->second, "keep-alive");
  EXPECT_EQ(request->GetHeaders().size(), 1u);
}

TEST_F(WebTest, TellsHowItEnded) {
  const WebResponse zipped = Finish(*Make(Method::Get, "/zipped"));
  EXPECT_EQ(Text(zipped), "not unpacked");
  EXPECT_EQ(zipped.headers.find("X-PART")->second, "a, b");

  struct Case {
    std::string path;
    int status;
    bool isHttpError, isNetworkError;
    std::string body;
  };
  for (const Case& each :
       {Case{"/status/304", 304, false, false, ""}, Case{"/status/404", 404, true, false, "reason"},
        Case{"/cut", 200, false, true, "12345"}, Case{"/redirect/11", 307, false, true, ""}}) {
    const WebResponse response = Finish(*Make(Method::Get, each.path));
    EXPECT_EQ(response.status, each.status) << each.path;
    EXPECT_EQ(response.isHttpError, each.isHttpError) << each.path;
    EXPECT_EQ(response.isNetworkError, each.isNetworkError) << each.path;
    EXPECT_EQ(Text(response), each.body) << each.path;
    EXPECT_EQ(response.error.empty(), response.IsSuccess()) << each.path;
  }
  const auto slow = Make(Method::Get, "/stall");
  slow->SetTimeout(1);
  const WebResponse late = Finish(*slow);
  EXPECT_TRUE(late.isNetworkError);
  EXPECT_EQ(late.error, "Request timeout");

  _server.Close();
  const WebResponse refused = Finish(*Make(Method::Get, "/echo"));
  EXPECT_TRUE(refused.isNetworkError);
  EXPECT_EQ(refused.status, 0);
  _engine.GetDevice().reachability = Reachability::None;
  EXPECT_EQ(Finish(*Make(Method::Get, "/echo")).error, "No connection");
}

// The test server also acts as the proxy. A proxy receives the complete address in the request, but other
// servers only receive the path.
TEST_F(WebTest, ReachesThisMachineWithoutTheProxy) {
  constexpr const char* Direct = "GET /";
  constexpr const char* ByProxy = "GET h";
  constexpr const char* Refused = "";  // sent directly, but no server listens there
  setenv("http_proxy", _server.Address("").c_str(), 1);
  for (const auto& [host, others, request] : {std::tuple{"127.0.0.1", "127.0.0.2", Direct},
                                              {"LocalHost", "127.0.0.2", Direct},
                                              {"[::1]", "127.0.0.2", Refused},
                                              {"127.0.0.2", "127.0.0.2", Refused},
                                              {"127.0.0.2", "*", Refused},
                                              {"elsewhere.test", "127.0.0.2", ByProxy}}) {
    setenv("no_proxy", others, 1);
    const std::string address = base::Replace(_server.Address("/echo"), "127.0.0.1", host);
    const WebResponse response = Finish(*_engine.GetWeb().Make(Method::Get, address));
    EXPECT_EQ(Text(response).substr(0, 5), request) << host << " with no_proxy=" << others;
  }
  unsetenv("http_proxy");
  unsetenv("no_proxy");
}

TEST_F(WebTest, FilesHoldOnlyWholeAnswers) {
  const auto receive = [&](const std::string& path) {
    const auto request = Make(Method::Get, path);
    request->ReceiveToFile(_file);
    return Finish(*request);
  };
  EXPECT_TRUE(receive("/zipped").body.empty());
  EXPECT_EQ(base::ReadText(_file), "not unpacked");
  EXPECT_EQ(Text(receive("/status/500")), "reason");
  receive("/status/304");
  receive("/cut");
  EXPECT_EQ(base::ReadText(_file), "not unpacked");

  auto aborted = Make(Method::Get, "/stall");
  aborted->ReceiveToFile(_file);
  aborted->Done = [](const WebResponse&) { ADD_FAILURE() << "an aborted transfer reports nothing"; };
  aborted->Start();
  EXPECT_TRUE(FramesUntil([&] { return aborted->ReceivedBytes() == 5; }));
  EXPECT_EQ(aborted->DownloadProgress(), 0.5f);
  aborted.reset();
  RunFrames(5);
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(_file.parent_path()), {}), 1);
}

TEST_F(WebTest, ReadsLocalFilesAndOutlivesItsCallers) {
  base::WriteFileSafely(_folder / "shipped data", "shipped");
  const auto local = [this](const std::string& address) {
    auto request = _engine.GetWeb().Make(Method::Get, address);
    request->AllowLocalFile();
    return request;
  };
  for (const std::string prefix : {"", "file://", "file:///"})
    EXPECT_EQ(Text(Finish(*local(prefix + (_folder / "shipped data").string()))), "shipped");
  EXPECT_TRUE(Finish(*local("file:///nowhere")).isNetworkError);

  // The callback of the first request destroys both requests. The second request ended in the same frame, but
  // its callback must not be called any more.
  auto first = local((_folder / "shipped data").string());
  auto second = local((_folder / "shipped data").string());
  std::string heard;
  first->Done = [&](const WebResponse& response) {
    first.reset();
    second.reset();
    heard += Text(response);
  };
  second->Done = [&](const WebResponse&) { heard += " twice"; };
  first->Start();
  second->Start();
  RunFrames(3);
  EXPECT_EQ(heard, "shipped");
}

TEST_F(WebTest, FollowsOnlyWebAddressesUnlessToldOtherwise) {
  _engine.GetWeb().KeepSentRequests();
  base::WriteFileSafely(_folder / "secret", "secret");
  for (const std::string prefix : {"", "file://", "FILE://", "ftp://127.0.0.1"}) {
    const WebResponse response =
        Finish(*_engine.GetWeb().Make(Method::Get, prefix + (_folder / "secret").string()));
    EXPECT_EQ(response.error, "Unsupported protocol") << prefix;
    EXPECT_EQ(Text(response), "");
  }
  EXPECT_THAT(_engine.GetWeb().TakeSentRequests(), testing::IsEmpty());
}

TEST_F(WebTest, AnAnswerThatIsTooLargeOrFindsNoRoomLeavesTheOldFile) {
  base::WriteFileSafely(_file, "old");
  const auto receive = [&](const base::Path& file, std::uint64_t limit) {
    const auto request = Make(Method::Get, "/zipped");
    request->ReceiveToFile(file);
    request->SetSizeLimit(limit);
    return Finish(*request).error;
  };
  EXPECT_EQ(receive({}, 11), "The answer is too large");
  EXPECT_EQ(receive(_file, 11), "The answer is too large");
  std::filesystem::create_symlink("/dev/full", base::Path(_file) += ".part");
  EXPECT_EQ(receive(_file, 12), "Cannot write received.txt");
  EXPECT_EQ(base::ReadText(_file), "old");
  EXPECT_EQ(receive(_file, 12), "");
  EXPECT_EQ(base::ReadText(_file), "not unpacked");
}

TEST_F(WebTest, APingIsAnsweredByTheProbedHostWhateverItSays) {
  _engine.GetWeb().SetTransport(MakeCurlTransport(_engine, _server.Address("/status/404")));
  PingRequest answered(_engine);
  EXPECT_TRUE(FramesUntil([&] { return answered.ResponseMilliseconds().has_value(); }));
  _server.Close();
  PingRequest lost(_engine);
  RunFrames(10);
  EXPECT_EQ(lost.ResponseMilliseconds(), std::nullopt);
}

}  // namespace
}  // namespace engine
