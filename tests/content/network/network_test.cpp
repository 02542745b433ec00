#include "content/network/network.h"

#include "base/text.h"
#include "tests/content/clients_test.h"

namespace content {
namespace {

class NetworkTest : public ClientsTest {
 protected:
  ENetworkRequestModel Model(const std::string& name, int priority = 0, float timeOut = 0) {
    return {.Url = "http://" + name,
            .Priority = priority,
            .TimeOutSeconds = timeOut,
            .OnSuccess =
                [this](const ENetworkRequestSucceedResult& result) {
                  _heard.push_back(base::Format("{0} '{1}' after {2}", result.ResponseCode,
                                                base::AsText(result.Body()), result.RetriesDone));
                },
            .OnFailed =
                [this](const ENetworkRequestFailedResult& result) {
                  _heard.push_back(
                      base::Format("reason {0}, {1}", static_cast<int>(result.Reason), result.ResponseCode));
                }};
  }
  void HangOn(const std::string& name) {
    _answer = [name](const SentRequest& request) {
      return ServerResponse{.status = request.address == "http://broken" ? 500 : 200,
                            .end = request.address == "http://" + name ? ServerResponse::Ending::Silent
                                                                       : ServerResponse::Ending::Complete};
    };
  }
};

TEST_F(NetworkTest, TriesSixTimesUnlessTheServerSaysThatItIsNoUse) {
  const ServerResponse good{.body = BytesOf("ok")};
  const ServerResponse cut{.body = BytesOf("ok"), .end = ServerResponse::Ending::Truncated};
  struct Case {
    std::vector<ServerResponse> replies;  // the last one is repeated
    std::size_t attempts;
    const char* heard;
  };
  ENetwork network(_engine);
  for (const Case& each : {
           Case{{{.status = 500}}, 6, "reason 5, 500"},
           Case{{{.status = 404}}, 6, "reason 5, 404"},
           Case{{{.end = ServerResponse::Ending::Refused}}, 6, "reason 5, 0"},
           Case{{{.status = 400}}, 1, "reason 4, 400"},
           Case{{{.status = 503}, {.status = 406}}, 2, "reason 4, 406"},
           Case{{{.status = 422}}, 1, "reason 4, 422"},
           Case{{{.status = 500}, cut, good}, 3, "200 'ok' after 2"},
           Case{{{.status = 304}}, 1, "304 '' after 0"},
       }) {
    _answer = [&](const SentRequest&) {
      return each.replies[std::min(_asked.size(), each.replies.size()) - 1];
    };
    network.Post(Model("a"));
    RunSeconds(1);
    EXPECT_EQ(TakeAsked().size(), each.attempts) << each.heard;
    EXPECT_THAT(TakeHeard(), ElementsAre(each.heard));
  }
}

TEST_F(NetworkTest, WaitingRequestsStartByPriorityTheLastOfEqualsFirst) {
  HangOn("first");
  ENetwork network(_engine, 1);
  const ENetwork::Id first = network.Get(Model("first"));
  for (const char* name : {"a", "b", "c"}) network.Get(Model(name, 0, 1));
  network.Abort(network.Get(Model("aborted")));
  network.Get(Model("urgent", 1));
  RunSeconds(3);  // a request's deadline only starts when the request is sent
  EXPECT_EQ(network.RequestsInProcessNow(), 1);
  network.Abort(first);
  RunSeconds(1);
  EXPECT_THAT(TakeAsked(), ElementsAre("http://first", "http://urgent", "http://c", "http://b", "http://a"));
  EXPECT_EQ(TakeHeard(), Texts(4, "200 '' after 0"));
}

TEST_F(NetworkTest, OneDeadlineHoldsOverAttemptsAndTheWaitBetweenThem) {
  ENetwork network(_engine, 1);
  _answer = [](const SentRequest&) { return ServerResponse{.status = 500, .delay = 4}; };
  network.Get(Model("slow", 0, 10));
  RunSeconds(9.9);
  EXPECT_THAT(TakeHeard(), IsEmpty());
  RunSeconds(0.2);
  EXPECT_THAT(TakeHeard(), ElementsAre("reason 2, -1"));
  EXPECT_EQ(TakeAsked().size(), 3u);

  HangOn("next");
  network.Get(Model("broken", 5, 2));
  network.Get(Model("next"));
  RunSeconds(2.1);
  EXPECT_THAT(TakeAsked(), ElementsAre("http://broken", "http://next"));
  EXPECT_THAT(TakeHeard(), ElementsAre("reason 2, -1"));
}

TEST_F(NetworkTest, RefusesAtOnceWhenOffline) {
  ENetwork network(_engine);
  SetOnline(false);
  EXPECT_EQ(network.Get(Model("a")), 0u);
  EXPECT_THAT(TakeHeard(), ElementsAre("reason 3, -1"));
  ENetworkRequestModel unchecked = Model("a");
  unchecked.InternetCheck = false;
  EXPECT_EQ(network.Get(unchecked), 1u);
  RunSeconds(1);
  EXPECT_THAT(TakeHeard(), ElementsAre("reason 5, 0"));
}

TEST_F(NetworkTest, KeepsConnectionsAliveUnlessTheCallerSaysOtherwise) {
  ENetwork network(_engine);
  _log.Expect("x-bad");
  network.Get({.Url = "http://a", .Headers = {{"x-bad", "a\nb"}, {"x-good", "1"}}, .Data = BytesOf("data")});
  network.Get({.Url = "http://a", .Headers = {{"Connection", "close"}}});
  RunFrames(1);
  EXPECT_EQ(_asked.at(0).headers,
            (engine::Headers{
                {"connection", "keep-alive"}, {"keep-alive", "timeout=600, max=1000"}, {"x-good", "1"}}));
  EXPECT_EQ(_asked.at(0).body, BytesOf("data"));
  EXPECT_EQ(_asked.at(1).headers, (engine::Headers{{"Connection", "close"}}));
}

TEST_F(NetworkTest, CallbacksMayThrowAbortAndKeepTheBody) {
  _answer = [](const SentRequest&) { return ServerResponse{.body = BytesOf("kept")}; };
  ENetwork network(_engine);
  std::vector<std::shared_ptr<DownloadHandler>> handlers;
  const auto keep = [&](const ENetworkRequestSucceedResult& result) {
    handlers.push_back(result.DownloadHandler);
    network.Abort(3);
    throw std::runtime_error("listener");
  };
  network.Get({.Url = "http://a", .OnSuccess = keep});
  network.Get({.Url = "http://b", .OnSuccess = keep, .DisposeDownloadHandlerAfterSuccess = false});
  network.Get(Model("aborted"));
  ENetworkRequestModel homeless = Model("homeless");
  homeless.DownloadHandlerProvider = [] { return nullptr; };
  network.Get(homeless);
  _log.Expect("listener");
  _log.Expect("listener");
  RunSeconds(1);
  EXPECT_THAT(handlers.at(0)->Data, IsEmpty());
  EXPECT_EQ(handlers.at(1)->Data, BytesOf("kept"));
  EXPECT_THAT(TakeHeard(), ElementsAre("reason 1, -1"));
  EXPECT_EQ(network.RequestsInProcessNow(), 0);
}

}  // namespace
}  // namespace content
