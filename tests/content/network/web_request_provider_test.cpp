/*
 * Tests web requests against a simulated server, and the helpers around them: header validation,
 * server links and path resolution. In the provider tests `_createResponse` decides what the
 * server answers, `_requests` records what reached it, and the callback from StoreResponse
 * collects what the provider reports. WaitForResponse then runs the engine and takes the response
 * out, so a test has to fetch one response before it waits for the next. ServerSettings keeps its
 * links in static state, which is why its test ends with an empty list.
 */
#include "content/network/web_request_provider.h"

#include "base/gzip.h"
#include "content/network/header_validator.h"
#include "content/network/path_resolver.h"
#include "content/network/server_settings.h"
#include "tests/content/clients_test.h"

namespace content {
namespace {

class WebRequestProviderTest : public ClientsTest {
 protected:
  IWebRequestProvider::Callback StoreResponse() {
    return [this](WebRequestResponse response) { _responses.push_back(std::move(response)); };
  }
  // Returns at once if the response came during the request call. It expects exactly one, so a
  // callback that runs twice, or one from a request that should be silent, fails the test.
  WebRequestResponse WaitForResponse() {
    RunUntil("the response", [this] { return !_responses.empty(); });
    EXPECT_EQ(_responses.size(), 1u);
    // The result is built from front() before the temporary vector is destroyed at the end of the
    // statement.
    return std::exchange(_responses, {}).front();
  }

  std::vector<WebRequestResponse> _responses;
  static constexpr bool CompressesBodies = true;
  EngineWebRequestProvider _provider{_host, CompressesBodies};
};

TEST(HeaderValidator, AllowsOnlySomeCharactersInKeysAndValues) {
  std::string allowedInKeys, allowedInValues;
  for (int code = 0; code < 256; ++code) {
    // The constructor with a length keeps the zero byte, which a C string would turn into an empty
    // text.
    const std::string character(1, static_cast<char>(code));
    if (HeaderValidator::ValidateHeaderKey(character) == HeaderErrorType::None) allowedInKeys += character;
    if (HeaderValidator::ValidateHeaderValue(character) == HeaderErrorType::None)
      allowedInValues += character;
  }
  // These are the characters that HTTP permits in a token, so space and colon are missing.
  EXPECT_EQ(allowedInKeys, "!#$%&'*+-.0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ^_`abcdefghijklmnopqrstuvwxyz|~");
  // Printable ASCII without the double quote, the parentheses and the backslash. Control
  // characters and bytes above 126 are refused.
  EXPECT_EQ(allowedInValues,
            " !#$%&'*+,-./0123456789:;<=>?@ABCDEFGHIJKLMNOPQRSTUVWXYZ[]^_`abcdefghijklmnopqrstuvwxyz{|}~");
}

TEST(HeaderValidator, ReportsTheFirstErrorOfAHeader) {
  using enum HeaderErrorType;
  struct Case {
    HeaderValidator::Text key, value;
    HeaderErrorType error;
  };
  // The key is checked before the value: "a b" with "(" reports the key, although both are wrong.
  // A key of spaces counts as empty, while an empty value is valid.
  for (const auto& [key, value, error] :
       {Case{"a", "", None}, Case{"a", "two words", None}, Case{std::nullopt, "(", NullKey},
        Case{" ", "1", EmptyKey}, Case{"a b", "(", IncorrectSymbolsKey}, Case{"a", std::nullopt, NullValue},
        Case{"a", "\t", IncorrectSymbolsValue}})
    EXPECT_EQ(HeaderValidator::ValidateHeaderKeyValue(key, value), error);
}

TEST(HeaderValidator, FormatsHeadersForTheLog) {
  const engine::Headers headers{{"a", "1"}, {"b", "2"}};
  EXPECT_EQ(HeadersToString(&headers), "|a : 1| \n|b : 2| \n");
  EXPECT_EQ(HeadersToString(nullptr), "null");
}

TEST_F(WebRequestProviderTest, RefusesARequestWithAnInvalidHeaderOrLeavesTheHeaderOut) {
  WebRequestOptions options{.Headers = {{"a b", "1"}, {"valid", "1"}}};
  _log.Expect("Invalid header. key: 'a b', error: IncorrectSymbolsKey, url: 'http://a'");
  EXPECT_FALSE(_provider.Get("http://a", options, StoreResponse()));
  // No frame has run yet, so the refusal is reported within Get itself.
  ASSERT_EQ(_responses.size(), 1u);
  EXPECT_EQ(WaitForResponse().Error, "Incorrect Headers");

  options.AbortOnIncorrectHeader = false;
  _log.Expect("Invalid header");
  _provider.Get("http://a", options, StoreResponse());
  EXPECT_TRUE(WaitForResponse().Success);
  // Only the second request is here, so the refused one never reached the server.
  ASSERT_EQ(_requests.size(), 1u);
  EXPECT_EQ(_requests[0].headers, (engine::Headers{{"valid", "1"}}));
}

TEST_F(WebRequestProviderTest, CompressesRequestsAndDecompressesResponses) {
  const auto returnRequest = [](const SentRequest& request) {
    return ServerResponse{.headers = request.headers, .body = request.body};
  };
  // The server echoes the request, so the compressed body comes back with its "gzip" header and
  // the provider has to unpack it to return "hello".
  _createResponse = returnRequest;
  _provider.Post("http://a", BytesOf("hello"), {}, StoreResponse());
  EXPECT_EQ(WaitForResponse().GetText(), "hello");
  EXPECT_EQ(base::Decompress(_requests.at(0).body), BytesOf("hello"));
  EXPECT_EQ(_requests.at(0).headers,
            (engine::Headers{{"Accept-Encoding", "gzip, deflate"}, {"Content-Encoding", "gzip"}}));

  // The echoed header claims gzip for a body that was sent uncompressed. The provider then has to
  // return the bytes as they are instead of failing.
  const engine::Headers wrongEncoding{{"Content-Encoding", "gzip"}};
  _provider.Put("http://a", BytesOf("plain"), {.Headers = wrongEncoding, .UseGzipCompression = false},
                StoreResponse());
  EXPECT_EQ(WaitForResponse().GetText(), "plain");
}

TEST_F(WebRequestProviderTest, ReportsErrorResponsesAndRefusedConnections) {
  struct Case {
    ServerResponse serverResponse;
    const char* error;
    std::int64_t code;
  };
  for (const auto& [serverResponse, error, code] :
       {Case{{.status = 404}, "HTTP/1.1 404", 404},
        Case{{.end = ServerResponse::Ending::Refused}, "Couldn't connect to server", 0}}) {
    _createResponse = [&](const SentRequest&) { return serverResponse; };
    const double startTime = _engine.Time();
    _provider.Get("http://a", {}, StoreResponse());
    const WebRequestResponse response = WaitForResponse();
    // Both failures are known at once and must not wait for a time limit.
    EXPECT_NEAR(_engine.Time(), startTime, 0.2);
    EXPECT_FALSE(response.Success);
    EXPECT_EQ(response.Error, error);
    EXPECT_EQ(response.Code, code);
    EXPECT_FALSE(response.ClientTimedOut || response.ServerTimedOut);
    // The provider adds this entry itself, even for code 0 when no server answered.
    EXPECT_EQ(response.GetHeader("responseCode"), std::to_string(code));
  }
}

TEST_F(WebRequestProviderTest, EndsARequestAfterThreeDifferentTimeLimits) {
  // The limits apply to the whole request (25), the wait for the first byte (5) and the pause
  // between bytes (10). Each response below breaks exactly one of them first.
  const WebRequestOptions limits{
      .TimeOut = 25, .FirstByteDownloadedTimeOutSeconds = 5, .DownloadedBytesChangedTimeoutSeconds = 10};
  const base::Bytes body = BytesOf("body");
  // The first byte would come after 6 seconds, one too late.
  const ServerResponse tooLate{.body = body, .delay = 6};
  // Data begins after 2 seconds and then stops, so the request ends at 2 + 10 = 12, well before
  // 25.
  const ServerResponse stalled{.body = body, .end = ServerResponse::Ending::Stalled, .delay = 2};
  // Four bytes in 36 seconds make one every 9 seconds. That is within the 10 seconds allowed
  // between bytes, so only the total limit can end the request.
  const ServerResponse tooSlow{.body = body, .duration = 36};
  struct Case {
    ServerResponse response;
    double expectedSeconds;
    const char* error;
    bool hasServerTimedOut;
    std::int64_t status;
  };
  for (const Case& test : {Case{tooLate, 5, "Server connection timeout", true, -1},
                           Case{stalled, 2 + 10, "Client connection timeout", false, -1},
                           Case{tooSlow, 25, "Request timeout", false, 200}}) {
    SCOPED_TRACE(test.error);
    _createResponse = [&](const SentRequest&) { return test.response; };
    const double startTime = _engine.Time();
    _provider.Get("http://a", limits, StoreResponse());
    const WebRequestResponse response = WaitForResponse();
    EXPECT_NEAR(_engine.Time() - startTime, test.expectedSeconds, 0.2);
    EXPECT_FALSE(response.Success);
    EXPECT_EQ(response.Error, test.error);
    EXPECT_EQ(response.ServerTimedOut, test.hasServerTimedOut);
    // Exactly one of the two flags is set, and the total limit counts as a timeout of the client.
    EXPECT_EQ(response.ClientTimedOut, !test.hasServerTimedOut);
    EXPECT_EQ(response.Code, test.status);
    EXPECT_EQ(response.GetHeader("responseCode"), test.status > 0 ? std::to_string(test.status) : "");
  }
}

TEST_F(WebRequestProviderTest, AbortsOneOfTwoSimultaneousRequestsSilently) {
  _createResponse = [](const SentRequest&) {
    // The body arrives evenly over two seconds, which gives a progress of one half after one
    // second.
    return ServerResponse{.body = base::Bytes(100), .duration = 2};
  };
  const WebRequest aborted = _provider.Get("http://aborted", {}, StoreResponse());
  const WebRequest continued = _provider.Get("http://continued", {}, StoreResponse());
  RunSeconds(1);
  _provider.Abort(aborted.Id());
  // The handle finds its request through the provider, so it has no address left after the abort.
  EXPECT_EQ(aborted.Url(), "");
  EXPECT_EQ(continued.Url(), "http://continued");
  EXPECT_NEAR(continued.DownloadProgress(), 0.5, 0.05);
  // WaitForResponse would fail here if the aborted request had reported too.
  EXPECT_EQ(WaitForResponse().WebRequest.Id(), continued.Id());
  EXPECT_EQ(continued.DownloadProgress(), 0) << "only running requests have progress";
}

TEST_F(WebRequestProviderTest, EndsAllRequestsWithItsHostAndRefusesLaterOnes) {
  _provider.Delete("http://a", {}, StoreResponse());
  // Ends the first request, while the second one ends with the host. Neither may call its
  // callback.
  _provider.AbortAll();
  _provider.Head("http://b", {}, StoreResponse());
  _host.node().Destroy();
  RunSeconds(3);
  EXPECT_THAT(_responses, IsEmpty());
  // Without a host the request isn't started, but the callback still runs, with code -1 instead of
  // the 0 of a refused connection.
  EXPECT_FALSE(_provider.Get("http://c", {}, StoreResponse()));
  EXPECT_EQ(WaitForResponse().Code, -1);
}

using ServerSettingsTest = ClientsTest;
TEST_F(ServerSettingsTest, UsesTheFirstLinkWithANameUntilAllLinksAreReplaced) {
  // Both links get the name "Tournaments" from their type, so only their order decides which one
  // is found.
  ServerSettings::Init(
      {std::make_shared<TournamentsServerLink>("first"), std::make_shared<TournamentsServerLink>("second")});
  EXPECT_EQ(ServerSettings::GetLink("Tournaments"), "first");
  EXPECT_EQ(ServerSettings::GetLinkObject<TournamentsServerLink>("Tournaments")->GetTimeout(), 5);
  // Names are case-sensitive.
  EXPECT_EQ(ServerSettings::GetLink("tournaments"), std::nullopt);
  ServerSettings::Init({});
  EXPECT_EQ(ServerSettings::GetTimeout("Tournaments"), -1);
  EXPECT_EQ(ServerSettings::GetRequestDelays("Tournaments"), std::nullopt);
}

using PathResolverTest = ClientsTest;
TEST_F(PathResolverTest, ReturnsAddressesThatWebRequestsCanRead) {
  const PathResolver paths(_folder / "saved", _folder / "shipped");
  // Written through the plain file path and read below through the address for web requests, so
  // both must lead to the same file.
  base::WriteFileSafely(paths.GetPath("deep/a", DownloadSource::LocalData), "saved");
  base::WriteFileSafely(_folder / "shipped/deep/a", "shipped");
  const auto savedFiles = DownloadSource::LocalDataEngineWebRequest;
  const auto shippedFiles = DownloadSource::StreamingAssetDataWebRequest;
  for (const auto& [source, expectedContent] : {std::pair{savedFiles, "saved"}, {shippedFiles, "shipped"}}) {
    const auto request = _engine.GetWeb().Make(engine::Method::Get, paths.GetPath("deep/a", source));
    request->AllowLocalFile();
    request->Start();
    RunFrames(2);
    EXPECT_EQ(request->Response().body, BytesOf(expectedContent));
  }
  // A source on the web has no local folder, so there is no path to return.
  EXPECT_THROW(paths.GetPath("a", DownloadSource::WebData), std::out_of_range);
}

}  // namespace
}  // namespace content
