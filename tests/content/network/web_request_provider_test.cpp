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
  IWebRequestProvider::Callback Keep() {
    return [this](WebRequestResponse response) { _responses.push_back(std::move(response)); };
  }
  WebRequestResponse Await() {
    RunUntil("the response", [this] { return !_responses.empty(); });
    EXPECT_EQ(_responses.size(), 1u);
    return std::exchange(_responses, {}).front();
  }

  std::vector<WebRequestResponse> _responses;
  EngineWebRequestProvider _provider{_host, true};
};

TEST(HeaderValidator, AllowsTokensAsNamesAndPlainTextAsValues) {
  int keys = 0, values = 0;
  for (int code = 0; code < 256; ++code) {
    const std::string text(1, static_cast<char>(code));
    keys += HeaderValidator::ValidateHeaderKey(text) == HeaderErrorType::None;
    values += HeaderValidator::ValidateHeaderValue(text) == HeaderErrorType::None;
  }
  EXPECT_EQ(keys, 77);
  EXPECT_EQ(values, 91);
  using enum HeaderErrorType;
  using Text = HeaderValidator::Text;
  for (const auto& [key, value, error] : {std::tuple<Text, Text, HeaderErrorType>{"a", "", None},
                                          {"a", "two words", None},
                                          {std::nullopt, "(", NullKey},
                                          {" ", "1", EmptyKey},
                                          {"a b", "(", IncorrectSymbolsKey},
                                          {"a", std::nullopt, NullValue},
                                          {"a", "\t", IncorrectSymbolsValue}})
    EXPECT_EQ(HeaderValidator::ValidateHeaderKeyValue(key, value), error);
  const engine::Headers headers{{"a", "1"}, {"b", "2"}};
  EXPECT_EQ(HeadersToString(&headers) + HeadersToString(nullptr), "|a : 1| \n|b : 2| \nnull");
}

TEST_F(WebRequestProviderTest, AnInvalidHeaderRefusesTheRequestOrIsLeftOut) {
  WebRequestOptions options{.Headers = {{"a b", "1"}, {"good", "1"}}};
  _log.Expect("Invalid header. key: 'a b', value: '1', error: IncorrectSymbolsKey, url: 'http://a'");
  EXPECT_FALSE(_provider.Get("http://a", options, Keep()));
  ASSERT_EQ(_responses.size(), 1u);
  EXPECT_EQ(Await().Error, "Incorrect Headers");

  options.AbortOnIncorrectHeader = false;
  _log.Expect("Invalid header");
  _provider.Get("http://a", options, Keep());
  EXPECT_TRUE(Await().Success);
  ASSERT_EQ(_asked.size(), 1u);
  EXPECT_EQ(_asked[0].headers, (engine::Headers{{"good", "1"}}));
}

TEST_F(WebRequestProviderTest, PacksBodiesAndUnpacksAnswers) {
  _answer = [](const SentRequest& request) {
    return ServerResponse{.headers = request.headers, .body = request.body};
  };
  _provider.Post("http://a", BytesOf("hello"), {}, Keep());
  EXPECT_EQ(Await().GetText(), "hello");
  EXPECT_EQ(base::Decompress(_asked.at(0).body), BytesOf("hello"));
  EXPECT_EQ(_asked.at(0).headers,
            (engine::Headers{{"Accept-Encoding", "gzip, deflate"}, {"Content-Encoding", "gzip"}}));

  // A body that is marked as compressed but isn't compressed is returned unchanged.
  _provider.Put("http://a", BytesOf("plain"),
                {.Headers = {{"Content-Encoding", "gzip"}}, .UseGzipCompression = false}, Keep());
  EXPECT_EQ(Await().GetText(), "plain");
}

TEST_F(WebRequestProviderTest, TellsHowAndWhenItFailed) {
  const base::Bytes body = BytesOf("body");
  struct Case {
    ServerResponse reply;
    double seconds;
    const char* error;
    std::int64_t code;
    bool isClient, isServer;
    const char* responseCode;
  };
  for (const Case& each : {
           Case{{.status = 404}, 0, "HTTP/1.1 404", 404, false, false, "404"},
           Case{{.end = ServerResponse::Ending::Refused},
                0,
                "Couldn't connect to server",
                0,
                false,
                false,
                "0"},
           Case{{.body = body, .delay = 6}, 5, "Server connection timeout", -1, false, true, ""},
           Case{{.body = body, .end = ServerResponse::Ending::Stalled, .delay = 2},
                12,
                "Client connection timeout",
                -1,
                true,
                false,
                ""},
           Case{{.body = body, .duration = 36}, 25, "Request timeout", 200, true, false, "200"},
       }) {
    SCOPED_TRACE(each.error);
    _answer = [&](const SentRequest&) { return each.reply; };
    const double start = _engine.Time();
    _provider.Get("http://a", {25, {}, 5, 10}, Keep());
    const WebRequestResponse response = Await();
    EXPECT_NEAR(_engine.Time() - start, each.seconds, 0.2);
    EXPECT_FALSE(response.Success);
    EXPECT_EQ(response.Error, each.error);
    EXPECT_EQ(response.Code, each.code);
    EXPECT_EQ(response.ClientTimedOut, each.isClient);
    EXPECT_EQ(response.ServerTimedOut, each.isServer);
    EXPECT_EQ(response.GetHeader("responseCode"), each.responseCode);
  }
}

TEST_F(WebRequestProviderTest, RequestsOfOneInstantAreToldApartAndEndSilentlyWhenAborted) {
  _answer = [](const SentRequest&) { return ServerResponse{.body = base::Bytes(100), .duration = 2}; };
  const WebRequest aborted = _provider.Get("http://a", {}, Keep());
  const WebRequest kept = _provider.Get("http://b", {}, Keep());
  RunSeconds(1);
  _provider.Abort(aborted.Id());
  EXPECT_EQ(aborted.Url() + kept.Url(), "http://b");
  EXPECT_NEAR(kept.DownloadProgress(), 0.5, 0.05);
  EXPECT_EQ(Await().WebRequest.Id(), kept.Id());
  EXPECT_EQ(kept.DownloadProgress(), 0);

  _provider.Delete("http://c", {}, Keep());
  _provider.AbortAll();
  _provider.Head("http://d", {}, Keep());
  _host.node().Destroy();
  RunSeconds(3);
  EXPECT_THAT(_responses, IsEmpty());
  EXPECT_FALSE(_provider.Get("http://e", {}, Keep()));
  EXPECT_EQ(Await().Code, -1);
}

using ServerSettingsTest = ClientsTest;
TEST_F(ServerSettingsTest, TheFirstLinkOfANameCountsUntilAllAreReplaced) {
  ServerSettings::Init({{std::make_shared<TournamentsServerLink>("first"),
                         std::make_shared<TournamentsServerLink>("second")}});
  EXPECT_EQ(ServerSettings::GetLink("Tournaments"), "first");
  EXPECT_EQ(ServerSettings::GetLinkObject<TournamentsServerLink>("Tournaments")->GetTimeout(), 5);
  EXPECT_EQ(ServerSettings::GetLink("tournaments"), std::nullopt);
  ServerSettings::Init({});
  EXPECT_EQ(ServerSettings::GetTimeout("Tournaments"), -1);
  EXPECT_EQ(ServerSettings::GetRequestDelays("Tournaments"), std::nullopt);
}

using PathResolverTest = ClientsTest;
TEST_F(PathResolverTest, ItsAddressesCanBeRead) {
  using enum DownloadSource;
  const PathResolver paths(_folder / "saved", _folder / "shipped");
  base::WriteFileSafely(paths.GetPath("deep/a", LocalData), "saved");
  base::WriteFileSafely(_folder / "shipped/deep/a", "shipped");
  for (const auto& [source, content] :
       {std::pair{LocalDataEngineWebRequest, "saved"}, {StreamingAssetDataWebRequest, "shipped"}}) {
    const auto request = _engine.GetWeb().Make(engine::Method::Get, paths.GetPath("deep/a", source));
    request->AllowLocalFile();
    request->Start();
    RunFrames(2);
    EXPECT_EQ(request->Response().body, BytesOf(content));
  }
  EXPECT_THROW(paths.GetPath("a", WebData), std::out_of_range);
}

}  // namespace
}  // namespace content
