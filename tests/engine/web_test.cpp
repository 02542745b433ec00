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
  std::unique_ptr<WebRequest> CreateRequest(Method method, const std::string& path) {
    return _engine.GetWeb().Make(method, _server.Address(path));
  }
  // Returns false if the condition hasn't become true within about five seconds.
  bool WaitUntil(const std::function<bool()>& condition) {
    for (int i = 0; i < 5000 && !condition(); ++i) {
      _engine.Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return condition();
  }
  WebResponse Send(WebRequest& request) {
    int reports = 0;
    request.Done = [&](const WebResponse&) { ++reports; };
    request.Start();
    EXPECT_FALSE(request.IsDone());
    EXPECT_TRUE(WaitUntil([&] { return request.IsDone(); }));
    EXPECT_EQ(reports, 1);
    return request.Response();
  }
  WebResponse Get(const std::string& path) { return Send(*CreateRequest(Method::Get, path)); }
  static std::string BodyOf(const WebResponse& response) {
    return {response.body.begin(), response.body.end()};
  }
  struct ReceivedRequest {
    std::string headers, body;
  };
  // Reads the response of "/echo", which is the request that the server has received.
  static ReceivedRequest ReadEcho(const WebResponse& response) {
    const std::string request = BodyOf(response);
    const std::size_t headersLength = request.find("\r\n\r\n") + 4;
    return {.headers = request.substr(0, headersLength), .body = request.substr(headersLength)};
  }

  TestServer _server;
  const base::Path _receivedFile = _folder / "deep/received.txt";
};

TEST_F(WebTest, SendsTheMethodTheHeadersAndTheBodyEvenAfterRedirects) {
  struct Case {
    Method method;
    const char* requestStart;
    std::string body;
  };
  for (const auto& [method, requestStart, body] :
       {Case{Method::Get, "GET /echo", ""}, Case{Method::Post, "POST /echo", "a\nb"},
        Case{Method::Post, "POST /echo", ""}, Case{Method::Put, "PUT /echo", std::string(300'000, 'x')},
        Case{Method::Delete, "DELETE /echo", ""}}) {
    const auto request = CreateRequest(method, "/redirect/2");
    EXPECT_EQ(request->SetHeader("x-mark", "5 \xc3\xa9"), std::nullopt);
    EXPECT_EQ(request->SetHeader("x-empty", ""), std::nullopt);
    request->SetBody({body.begin(), body.end()});
    const WebResponse response = Send(*request);
    EXPECT_TRUE(response.IsSuccess()) << response.error;
    const ReceivedRequest received = ReadEcho(response);
    EXPECT_THAT(received.headers, testing::StartsWith(requestStart));
    EXPECT_THAT(received.headers, HasSubstr("x-mark: 5 \xc3\xa9\r\n"));
    EXPECT_THAT(received.headers, HasSubstr("x-empty:\r\n"));
    EXPECT_EQ(received.body, body);
  }
}

TEST_F(WebTest, CanSendHeadRequests) {
  EXPECT_EQ(Send(*CreateRequest(Method::Head, "/echo")).status, 200);
}

TEST_F(WebTest, CanSendAFileAsItWasWhenTheBodyWasSet) {
  base::WriteFileSafely(_folder / "upload", "from a file");
  const auto request = CreateRequest(Method::Put, "/echo");
  request->SetBodyFile(_folder / "upload");
  base::WriteFileSafely(_folder / "upload", "changed meanwhile");
  EXPECT_THAT(BodyOf(Send(*request)), testing::EndsWith("\r\n\r\nfrom a file"));
}

TEST_F(WebTest, FailsIfTheFileToSendIsMissing) {
  const auto request = CreateRequest(Method::Put, "/echo");
  request->SetBodyFile(_folder / "nothing");
  EXPECT_TRUE(Send(*request).isNetworkError);
}

TEST_F(WebTest, RejectsInvalidHeadersAndAcceptsOthers) {
  const auto request = CreateRequest(Method::Get, "/echo");
  for (const auto& [name, value] :
       {std::pair{"", "1"}, {"two words", "1"}, {"x-mark", "1\r\nx-other: 2"}, {"Content-Length", "3"}})
    EXPECT_NE(request->SetHeader(name, value), std::nullopt) << name;
  request->SetHeader("Connection", "keep-alive");
  EXPECT_EQ(request->GetHeaders().find("connection")->second, "keep-alive");
  EXPECT_EQ(request->GetHeaders().size(), 1u);
}

TEST_F(WebTest, AcceptsABodyThatIsWronglyMarkedAsCompressedAndJoinsRepeatedHeaders) {
  const WebResponse response = Get("/zipped");
  EXPECT_EQ(BodyOf(response), "not unpacked");
  EXPECT_EQ(response.headers.find("X-PART")->second, "a, b");
}

TEST_F(WebTest, DistinguishesErrorsOfTheServerFromThoseOfTheConnection) {
  enum Result { Success, HttpError, NetworkError };
  struct Case {
    const char* path;
    int status;
    Result result;
    const char* body;
  };
  for (const auto& [path, status, result, body] :
       {Case{"/status/304", 304, Success, ""}, Case{"/status/404", 404, HttpError, "reason"},
        Case{"/cut", 200, NetworkError, "12345"}, Case{"/redirect/11", 307, NetworkError, ""}}) {
    const WebResponse response = Get(path);
    EXPECT_EQ(response.status, status) << path;
    EXPECT_EQ(response.isHttpError, result == HttpError) << path;
    EXPECT_EQ(response.isNetworkError, result == NetworkError) << path;
    EXPECT_EQ(BodyOf(response), body) << path;
    EXPECT_EQ(response.error.empty(), response.IsSuccess()) << path;
  }
}

TEST_F(WebTest, FailsIfTheResponseTakesTooLong) {
  const auto request = CreateRequest(Method::Get, "/stall");
  request->SetTimeout(1);
  const WebResponse response = Send(*request);
  EXPECT_TRUE(response.isNetworkError);
  EXPECT_EQ(response.error, "Request timeout");
}

TEST_F(WebTest, FailsWithoutAServerOrAConnection) {
  _server.Close();
  const WebResponse response = Get("/echo");
  EXPECT_TRUE(response.isNetworkError);
  EXPECT_EQ(response.status, 0);
  _engine.GetDevice().reachability = Reachability::None;
  EXPECT_EQ(Get("/echo").error, "No connection");
}

// The test server also acts as the proxy. A proxy receives the complete address in the request, but other
// servers only receive the path.
TEST_F(WebTest, OnlyUsesTheProxyForOtherMachines) {
  constexpr const char* Direct = "GET /";
  constexpr const char* ByProxy = "GET h";
  constexpr const char* DirectToMissingServer = "";  // there is no response
  setenv("http_proxy", _server.Address("").c_str(), 1);
  for (const auto& [host, hostsWithoutProxy, requestStart] :
       {std::tuple{"127.0.0.1", "127.0.0.2", Direct},
        {"LocalHost", "127.0.0.2", Direct},
        {"[::1]", "127.0.0.2", DirectToMissingServer},
        {"127.0.0.2", "127.0.0.2", DirectToMissingServer},
        {"127.0.0.2", "*", DirectToMissingServer},
        {"elsewhere.test", "127.0.0.2", ByProxy}}) {
    setenv("no_proxy", hostsWithoutProxy, 1);
    const std::string address = base::Replace(_server.Address("/echo"), "127.0.0.1", host);
    const WebResponse response = Send(*_engine.GetWeb().Make(Method::Get, address));
    EXPECT_EQ(BodyOf(response).substr(0, 5), requestStart) << host << " with no_proxy=" << hostsWithoutProxy;
  }
  unsetenv("http_proxy");
  unsetenv("no_proxy");
}

TEST_F(WebTest, AReceivedFileOnlyContainsCompleteSuccessfulResponses) {
  const auto receiveToFile = [&](const std::string& path) {
    const auto request = CreateRequest(Method::Get, path);
    request->ReceiveToFile(_receivedFile);
    return Send(*request);
  };
  EXPECT_TRUE(receiveToFile("/zipped").body.empty());
  EXPECT_EQ(base::ReadText(_receivedFile), "not unpacked");
  EXPECT_EQ(BodyOf(receiveToFile("/status/500")), "reason");
  receiveToFile("/status/304");
  receiveToFile("/cut");
  EXPECT_EQ(base::ReadText(_receivedFile), "not unpacked");
}

TEST_F(WebTest, AnAbortedDownloadReportsNothingAndLeavesNoPartialFile) {
  base::WriteFileSafely(_receivedFile, "old");
  auto request = CreateRequest(Method::Get, "/stall");
  request->ReceiveToFile(_receivedFile);
  request->Done = [](const WebResponse&) { ADD_FAILURE() << "it was aborted"; };
  request->Start();
  EXPECT_TRUE(WaitUntil([&] { return request->ReceivedBytes() == 5; }));
  EXPECT_EQ(request->DownloadProgress(), 0.5f);
  request.reset();
  RunFrames(5);
  const std::filesystem::directory_iterator files(_receivedFile.parent_path());
  EXPECT_EQ(std::distance(files, {}), 1) << "only the old file";
}

class LocalFileTest : public WebTest {
 protected:
  LocalFileTest() { base::WriteFileSafely(_file, "shipped"); }
  std::unique_ptr<WebRequest> CreateLocalRequest(const std::string& address) {
    auto request = _engine.GetWeb().Make(Method::Get, address);
    request->AllowLocalFile();
    return request;
  }

  const base::Path _file = _folder / "shipped data";
};

TEST_F(LocalFileTest, CanBeReadWithAndWithoutAScheme) {
  for (const std::string scheme : {"", "file://", "file:///"})
    EXPECT_EQ(BodyOf(Send(*CreateLocalRequest(scheme + _file.string()))), "shipped");
  EXPECT_TRUE(Send(*CreateLocalRequest("file:///nowhere")).isNetworkError);
}

TEST_F(LocalFileTest, ARequestThatWasDestroyedByTheCallbackOfAnotherReportsNothing) {
  auto first = CreateLocalRequest(_file.string());
  auto second = CreateLocalRequest(_file.string());
  std::string reportedBodies;
  first->Done = [&](const WebResponse& response) {
    first.reset();
    second.reset();
    reportedBodies += BodyOf(response);
  };
  second->Done = [&](const WebResponse& response) { reportedBodies += BodyOf(response); };
  first->Start();
  second->Start();
  RunFrames(3);
  EXPECT_EQ(reportedBodies, "shipped");
}

TEST_F(WebTest, RejectsAddressesOfFilesAndOtherProtocols) {
  _engine.GetWeb().KeepSentRequests();
  base::WriteFileSafely(_folder / "secret", "secret");
  for (const std::string scheme : {"", "file://", "FILE://", "ftp://127.0.0.1"}) {
    const std::string address = scheme + (_folder / "secret").string();
    const WebResponse response = Send(*_engine.GetWeb().Make(Method::Get, address));
    EXPECT_EQ(response.error, "Unsupported protocol") << scheme;
    EXPECT_EQ(BodyOf(response), "");
  }
  EXPECT_THAT(_engine.GetWeb().TakeSentRequests(), testing::IsEmpty());
}

TEST_F(WebTest, KeepsTheOldFileIfTheNewOneIsTooLargeOrCannotBeWritten) {
  const std::uint64_t bodySize = std::string("not unpacked").size();
  base::WriteFileSafely(_receivedFile, "old");
  const auto receive = [&](const base::Path& file, std::uint64_t sizeLimit) {
    const auto request = CreateRequest(Method::Get, "/zipped");
    request->ReceiveToFile(file);
    request->SetSizeLimit(sizeLimit);
    return Send(*request).error;
  };
  const base::Path noFile;
  EXPECT_EQ(receive(noFile, bodySize - 1), "The response is too large");
  EXPECT_EQ(receive(_receivedFile, bodySize - 1), "The response is too large");
  std::filesystem::create_symlink("/dev/full", base::Path(_receivedFile) += ".part");
  EXPECT_EQ(receive(_receivedFile, bodySize), "Cannot write received.txt");
  EXPECT_EQ(base::ReadText(_receivedFile), "old");
  EXPECT_EQ(receive(_receivedFile, bodySize), "");
  EXPECT_EQ(base::ReadText(_receivedFile), "not unpacked");
}

TEST_F(WebTest, APingCountsAnyResponseOfTheServer) {
  _engine.GetWeb().SetTransport(MakeCurlTransport(_engine, _server.Address("/status/404")));
  PingRequest ping(_engine);
  EXPECT_TRUE(WaitUntil([&] { return ping.PollResponseMilliseconds().has_value(); }));
  _server.Close();
  PingRequest pingWithoutServer(_engine);
  RunFrames(10);
  EXPECT_EQ(pingWithoutServer.PollResponseMilliseconds(), std::nullopt);
}

}  // namespace
}  // namespace engine
