/*
 * Checks how ENetwork queues, repeats, limits and aborts requests. CreateRequest() builds requests
 * whose callbacks turn each outcome into a short text, and `_createResponse` decides what the
 * server answers. Requests advance while frames run, so tests start them, let time pass and then
 * compare the texts and the addresses sent. Many tests allow one request at a time and block that
 * slot with a server that never answers.
 */
#include "content/network/network.h"

#include "base/text.h"
#include "tests/content/clients_test.h"

namespace content {
namespace {

class NetworkTest : public ClientsTest {
 protected:
  struct Options {
    int priority = 0;
    float timeOutSeconds = 0;
  };

  // A default argument `{}` for Options would not compile here, because the default values of a
  // nested struct can't be used until the enclosing class is complete.
  ENetworkRequestModel CreateRequest(const std::string& host) { return CreateRequest(host, {}); }
  ENetworkRequestModel CreateRequest(const std::string& host, const Options& options) {
    return {.Url = "http://" + host,
            .Priority = options.priority,
            .TimeOutSeconds = options.timeOutSeconds,
            .OnSuccess =
                [this](const ENetworkRequestSucceedResult& result) {
                  _results.push_back(base::Format("{0} '{1}' after {2} retries", result.ResponseCode,
                                                  base::AsText(result.Body()), result.RetriesDone));
                },
            .OnFailed =
                [this](const ENetworkRequestFailedResult& result) {
                  // The code is -1 if the network itself gives up, for example after a time-out,
                  // and 0 if the connection was refused.
                  _results.push_back(NameOf(result.Reason) + ", " + std::to_string(result.ResponseCode));
                }};
  }
  static std::string NameOf(ENetworkRequestFailedReason reason) {
    // The order must match the values of the enum, which serve as indices.
    static const std::string Names[]{"undefined",   "no handler",    "time-out",
                                     "no internet", "final refusal", "too many attempts"};
    return Names[static_cast<std::size_t>(reason)];
  }
  void LetServerIgnore(const std::string& host) {
    // Copies `host`, as the server uses it after this method has returned. Other hosts receive an
    // empty response with status 200.
    _createResponse = [host](const SentRequest& request) {
      const bool isIgnored = request.address == "http://" + host;
      return ServerResponse{.end = isIgnored ? ServerResponse::Ending::Silent
                                             : ServerResponse::Ending::Complete};
    };
  }
};

TEST_F(NetworkTest, RepeatsARequestFiveTimesUnlessTheRefusalIsFinal) {
  const ServerResponse complete{.body = BytesOf("ok")};
  const ServerResponse truncated{.body = BytesOf("ok"), .end = ServerResponse::Ending::Truncated};
  struct Case {
    std::vector<ServerResponse> responses;  // the last one is repeated
    std::size_t attempts;
    const char* result;
  };
  ENetwork network(_engine);
  // Six attempts are the first one and five retries. Statuses 400, 406 and 422 end a request at
  // once, while 404 is repeated here. Status 304 counts as a success.
  for (const auto& [responses, attempts, result] : {
           Case{{{.status = 500}}, 6, "too many attempts, 500"},
           Case{{{.status = 404}}, 6, "too many attempts, 404"},
           Case{{{.end = ServerResponse::Ending::Refused}}, 6, "too many attempts, 0"},
           Case{{{.status = 400}}, 1, "final refusal, 400"},
           Case{{{.status = 503}, {.status = 406}}, 2, "final refusal, 406"},
           Case{{{.status = 422}}, 1, "final refusal, 422"},
           Case{{{.status = 500}, truncated, complete}, 3, "200 'ok' after 2 retries"},
           Case{{{.status = 304}}, 1, "304 '' after 0 retries"},
       }) {
    _createResponse = [&](const SentRequest&) {
      // The current request is already recorded, so the first one has size 1 and index 0. With two
      // responses, the third request gives min(3, 2) - 1 = 1, the last response again. This needs
      // an empty record at the start of each case, which TakeRequestedUrls() provides.
      return responses[std::min(_requests.size(), responses.size()) - 1];
    };
    network.Post(CreateRequest("host"));
    RunSeconds(1);
    EXPECT_EQ(TakeRequestedUrls().size(), attempts) << result;
    EXPECT_THAT(TakeResults(), ElementsAre(result));
  }
}

TEST_F(NetworkTest, StartsWaitingRequestsByPriorityAndTheLatestFirst) {
  LetServerIgnore("first");
  const int concurrentRequests = 1;
  ENetwork network(_engine, concurrentRequests);
  const ENetwork::Id first = network.Get(CreateRequest("first"));
  for (const char* host : {"a", "b", "c"}) network.Get(CreateRequest(host));
  network.Get(CreateRequest("urgent", {.priority = 1}));
  RunSeconds(1);
  EXPECT_EQ(network.RequestsInProcessNow(), concurrentRequests);
  // Frees the only slot, so that the waiting requests can start.
  network.Abort(first);
  RunSeconds(1);
  // Among equal priorities the latest request goes first, so "c" precedes "a". The higher priority
  // of "urgent" counts more than its position.
  EXPECT_THAT(TakeRequestedUrls(),
              ElementsAre("http://first", "http://urgent", "http://c", "http://b", "http://a"));
}

TEST_F(NetworkTest, TheTimeLimitOfAWaitingRequestBeginsWhenItIsSent) {
  LetServerIgnore("first");
  const int concurrentRequests = 1;
  ENetwork network(_engine, concurrentRequests);
  const ENetwork::Id first = network.Get(CreateRequest("first"));
  network.Get(CreateRequest("waiting", {.timeOutSeconds = 1}));
  // The request waits three times as long as its limit without failing.
  RunSeconds(3);
  EXPECT_THAT(TakeResults(), IsEmpty());
  network.Abort(first);
  RunSeconds(1);
  EXPECT_THAT(TakeResults(), ElementsAre("200 '' after 0 retries"));
}

TEST_F(NetworkTest, AWaitingRequestCanBeAborted) {
  LetServerIgnore("first");
  const int concurrentRequests = 1;
  ENetwork network(_engine, concurrentRequests);
  const ENetwork::Id first = network.Get(CreateRequest("first"));
  const ENetwork::Id waiting = network.Get(CreateRequest("waiting"));
  network.Abort(waiting);
  RunSeconds(1);
  // The slot is free now. If the aborted request were still in the queue, it would be sent in the
  // following second.
  network.Abort(first);
  RunSeconds(1);
  EXPECT_THAT(TakeRequestedUrls(), ElementsAre("http://first"));
}

TEST_F(NetworkTest, TheTimeLimitAppliesToAllAttemptsTogether) {
  ENetwork network(_engine);
  // Each attempt takes 4 seconds, so they start at about 0, 4 and 8 seconds. The limit of 10
  // seconds ends the third one before its response. A limit for each attempt would never be
  // reached.
  _createResponse = [](const SentRequest&) { return ServerResponse{.status = 500, .delay = 4}; };
  network.Get(CreateRequest("slow", {.timeOutSeconds = 10}));
  RunSeconds(9.9);
  EXPECT_THAT(TakeResults(), IsEmpty());
  RunSeconds(0.2);
  EXPECT_THAT(TakeResults(), ElementsAre("time-out, -1"));
  EXPECT_EQ(TakeRequestedUrls().size(), 3u);
}

TEST_F(NetworkTest, TheTimeLimitAlsoAppliesWhileARequestWaitsForItsNextAttempt) {
  _createResponse = [](const SentRequest& request) {
    return request.address == "http://broken" ? ServerResponse{.status = 500}
                                              : ServerResponse{.end = ServerResponse::Ending::Silent};
  };
  const int concurrentRequests = 1;
  ENetwork network(_engine, concurrentRequests);
  network.Get(CreateRequest("broken", {.priority = 5, .timeOutSeconds = 2}));
  // Takes the slot after the first attempt of "broken" has failed and never gives it back.
  // "broken" has to wait for its second attempt until its limit of 2 seconds has passed.
  network.Get(CreateRequest("silent"));
  RunSeconds(2.1);
  EXPECT_THAT(TakeRequestedUrls(), ElementsAre("http://broken", "http://silent"));
  EXPECT_THAT(TakeResults(), ElementsAre("time-out, -1"));
}

TEST_F(NetworkTest, FailsImmediatelyIfTheDeviceIsOffline) {
  ENetwork network(_engine);
  SetOnline(false);
  // The id 0 means that no request was started. The failure is reported during the call, before
  // any frame runs.
  EXPECT_EQ(network.Get(CreateRequest("host")), 0u);
  EXPECT_THAT(TakeResults(), ElementsAre("no internet, -1"));
  ENetworkRequestModel withoutCheck = CreateRequest("host");
  withoutCheck.InternetCheck = false;
  // The refused request has used up no id, so this one is the first. It is sent in spite of the
  // missing connection and fails after its retries.
  EXPECT_EQ(network.Get(withoutCheck), 1u);
  RunSeconds(1);
  EXPECT_THAT(TakeResults(), ElementsAre("too many attempts, 0"));
}

TEST_F(NetworkTest, SendsValidHeadersAndKeepsConnectionsAliveByDefault) {
  ENetwork network(_engine);
  _log.Expect("x-bad");
  // A line break is not allowed in the value of a header. This header is left out and logged, but
  // the request is still sent with the others.
  network.Get({.Url = "http://a", .Headers = {{"x-bad", "a\nb"}, {"x-good", "1"}}, .Data = BytesOf("data")});
  // A "Connection" header of the caller replaces both defaults, even though it is spelled with a
  // capital letter.
  network.Get({.Url = "http://a", .Headers = {{"Connection", "close"}}});
  RunFrames(1);
  EXPECT_EQ(_requests.at(0).headers,
            (engine::Headers{
                {"connection", "keep-alive"}, {"keep-alive", "timeout=600, max=1000"}, {"x-good", "1"}}));
  EXPECT_EQ(_requests.at(0).body, BytesOf("data"));
  EXPECT_EQ(_requests.at(1).headers, (engine::Headers{{"Connection", "close"}}));
}

TEST_F(NetworkTest, DiscardsTheBodyAfterTheCallbackUnlessTheCallerKeepsIt) {
  _createResponse = [](const SentRequest&) { return ServerResponse{.body = BytesOf("body")}; };
  ENetwork network(_engine);
  std::vector<std::shared_ptr<DownloadHandler>> handlers;
  const auto storeHandler = [&](const ENetworkRequestSucceedResult& result) {
    // Sharing the handler keeps the object alive but not its data, which is cleared after the
    // callback unless the request turns that off.
    handlers.push_back(result.DownloadHandler);
  };
  network.Get({.Url = "http://a", .OnSuccess = storeHandler});
  network.Get({.Url = "http://b", .OnSuccess = storeHandler, .DisposeDownloadHandlerAfterSuccess = false});
  RunSeconds(1);
  EXPECT_THAT(handlers.at(0)->Data, IsEmpty());
  EXPECT_EQ(handlers.at(1)->Data, BytesOf("body"));
}

TEST_F(NetworkTest, ACallbackCanAbortAnotherRequestAndThrow) {
  ENetwork network(_engine);
  ENetwork::Id aborted = 0;
  // Captures `aborted` by reference, because the id is known only after the second Get(). The
  // callback runs in a later frame, when it has been set.
  const auto abortAndThrow = [&](const ENetworkRequestSucceedResult&) {
    network.Abort(aborted);
    throw std::runtime_error("error in a callback");
  };
  network.Get({.Url = "http://a", .OnSuccess = abortAndThrow});
  aborted = network.Get(CreateRequest("aborted"));
  // The exception must end up in the log and not stop the frame.
  _log.Expect("error in a callback");
  RunSeconds(1);
  EXPECT_THAT(TakeResults(), IsEmpty());
  // The request whose callback has thrown must release its slot too, or the count would stay above
  // zero.
  EXPECT_EQ(network.RequestsInProcessNow(), 0);
}

TEST_F(NetworkTest, FailsIfNothingReceivesTheBody) {
  ENetwork network(_engine);
  ENetworkRequestModel request = CreateRequest("host");
  // Without a handler the request fails with its own reason and is not reported as a success with
  // an empty body.
  request.DownloadHandlerProvider = [] { return nullptr; };
  network.Get(request);
  RunSeconds(1);
  EXPECT_THAT(TakeResults(), ElementsAre("no handler, -1"));
}

}  // namespace
}  // namespace content
