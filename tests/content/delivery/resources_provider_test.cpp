#include "content/delivery/resources_provider.h"

#include "tests/content/clients_test.h"
#include "tests/support/made_pack.h"

namespace content {
namespace {

using core::Json;

class DeliveryTest : public ClientsTest {
 protected:
  DeliveryTest() {
    _answer = [this](const SentRequest& request) { return Serve(request); };
  }

  // Simulates the server. The ETag of each file is simply its content.
  ServerResponse Serve(const SentRequest& request) const {
    for (const auto& [start, reply] : _faults)
      if (request.address.starts_with(start)) return reply;
    if (request.address == "http://api/coord")
      return {.body = BytesOf(R"({"content":{"cdn":["http://one","http://two"]}})")};
    if (request.address != "http://api/content")
      return {.body = BytesOf(_served.at(request.address.substr(11)))};
    Json::List entries;
    const Json tags = *Json::Parse(base::AsText(request.body));
    for (const auto& [id, tag] : tags.Members())
      if (_served.contains(id) && tag.AsText() != _served.at(id))
        entries.push_back(Json::Object{
            {"resource_id", id}, {"etag", _served.at(id)}, {"url", id}, {"expiration_time", 99}});
    return {.body = BytesOf(Json(entries).ToText())};
  }

  void Restart(int queueSize = 4) {
    _provider.emplace(ResourcesProvider::Services{_host, _link, _headers, _folder}, queueSize);
  }
  void StartAndSettle() {
    Restart();
    RunSeconds(1);
    TakeAsked();
  }
  ResourcesProvider::Handle Get(const std::string& id, int priority = 0) {
    return _provider->GetResourceAsBytesArray(
        id,
        {[this](const base::Bytes& bytes) { _heard.emplace_back(base::AsText(bytes)); },
         [this, id] { _heard.push_back(id + " failed"); },
         [this](const base::Bytes& bytes) { _heard.push_back("later " + std::string(base::AsText(bytes))); },
         priority});
  }
  Texts HeardIn(double seconds) {
    RunSeconds(seconds);
    return TakeHeard();
  }
  // Returns the times at which `address` is requested during the next `seconds`. They are in seconds from
  // now, rounded down to multiples of 10. To keep the test fast, each frame advances the game by a tenth of a
  // second.
  std::vector<int> TimesOf(const std::string& address, double seconds) {
    std::vector<int> times;
    _engine.SetTimeScale(6);
    for (const double start = _engine.Time(); _engine.Time() < start + seconds; RunFrames(1))
      if (std::ranges::count(TakeAsked(), address) > 0)
        times.push_back(static_cast<int>(_engine.Time() - start) / 10 * 10);
    _engine.SetTimeScale(1);
    return times;
  }

  std::map<std::string, std::string> _served{{"a", "A1"}, {"b", "B1"}, {"c", "C1"}, {"d", "D1"}};
  std::map<std::string, ServerResponse> _faults;  // the key is the beginning of an address
  VGASServerLink _link{"http://api/"};
  DefaultRequestsHeadersProvider _headers{_application, _engine.GetDevice()};
  const base::Path _files = _folder / "vgas_cache";
  std::optional<ResourcesProvider> _provider;
};

TEST_F(DeliveryTest, AFirstRequestWaitsForTheCdnsAndLaterOnesAreAnsweredFromTheCache) {
  Restart();
  std::vector<int> progress;
  const auto request = Get("a");
  const auto following = request->OnProgressChanged.Subscribe([&](int value) { progress.push_back(value); });
  EXPECT_THAT(HeardIn(1), ElementsAre("A1"));
  EXPECT_THAT(progress, ElementsAre(6, 100));
  EXPECT_EQ(base::AsText(_asked.at(1).body), R"({"a":""})");
  EXPECT_EQ(_asked.at(1).headers, (engine::Headers{{"keep-alive", "timeout=600, max=1000"},
                                                   {"connection", "keep-alive"},
                                                   {"x-vard-ram", "4096"},
                                                   {"x-vard-eaid", "app"},
                                                   {"x-vard-euid", "user"},
                                                   {"x-vard-platform", "android"},
                                                   {"x-vard-app-version", "1.2"},
                                                   {"x-vard-screen-resolution", "1080x2160"},
                                                   {"x-vard-locale", "de"},
                                                   {"x-vard-status", "published"},
                                                   {"user-agent", "app/1.2"},
                                                   {"Content-Type", "application/json"}}));
  EXPECT_THAT(TakeAsked(), ElementsAre("http://api/coord", "http://api/content", "http://one/a"));
  EXPECT_EQ(base::ReadText(_files / "coord"), R"({"cdn":["http://one","http://two"]})");

  // After a restart, the cached server list and the cached file are used. The new version of the file is
  // downloaded in the background and returned for the next request.
  _faults["http://api/coord"] = {.end = ServerResponse::Ending::Silent};
  _served["a"] = "A2";
  Restart();
  Get("a");
  EXPECT_THAT(HeardIn(1), ElementsAre("A1"));
  EXPECT_THAT(*base::ReadText(_files / "a.vdm"), testing::HasSubstr(R"("A2","ExpirationSeconds":99)"));
  Get("a");
  EXPECT_THAT(HeardIn(1), ElementsAre("A2"));
  EXPECT_THAT(*base::ReadText(_files / "a.vdm"), testing::HasSubstr(R"("A2","ExpirationSeconds":0)"));
}

TEST_F(DeliveryTest, WaitingRequestsGoByPriorityAndFailWhenTheirTimeIsUp) {
  Restart(1);
  RunSeconds(1);
  for (const auto& [id, priority] : {std::pair{"a", 0}, {"b", 0}, {"c", 1}, {"d", 1}}) Get(id, priority);
  EXPECT_THAT(HeardIn(2), ElementsAre("A1", "C1", "D1", "B1"));

  base::DeleteFile(_files / "coord");
  _provider->InvalidateResource("a");
  _faults["http://api/coord"] = {.status = 500};
  _link.Timeout = 3;
  Restart();
  Get("a");
  EXPECT_THAT(HeardIn(2.9), IsEmpty());
  EXPECT_THAT(HeardIn(0.2), ElementsAre("a failed"));
}

TEST_F(DeliveryTest, EveryAnswerOfTheServerEndsInOneCallback) {
  StartAndSettle();
  struct Case {
    const char* where;
    ServerResponse reply;
    const char* report;
    bool isRetried;
  };
  const char* content = "http://api/content";
  for (const Case& each : {
           Case{content, {}, nullptr, false},
           Case{content, {.body = BytesOf("null")}, nullptr, false},
           Case{content, {.body = BytesOf("[]")}, nullptr, false},
           Case{content, {.body = BytesOf("<html>")}, "parse_error: a", false},
           Case{content, {.body = BytesOf("[7]")}, "parse_error: a", false},
           Case{content,
                {.body = BytesOf(R"([{"resource_id":"../a","url":"a"}])")},
                "invalid_value: ../a",
                false},
           Case{content, {.status = 404}, nullptr, false},
           Case{content, {.status = 500}, nullptr, true},
           Case{content, {.end = ServerResponse::Ending::Refused}, nullptr, true},
           Case{"http://one", {.status = 404}, "download_error: http://one/a", false},
           Case{"http://one",
                {.body = BytesOf("A1"), .end = ServerResponse::Ending::Truncated},
                "download_error: http://one/a",
                false},
           Case{"http://one", {.status = 500}, "download_error: http://one/a", true},
       }) {
    SCOPED_TRACE(std::string(each.where) + " " + std::to_string(each.reply.status) +
                 std::string(base::AsText(each.reply.body)));
    _link.RequestDelays = {2};
    _faults = {{each.where, each.reply}};
    Get("a");
    EXPECT_THAT(HeardIn(1), ElementsAre("a failed"));
    const Texts reports = TakeReports();
    EXPECT_EQ(reports.empty() ? "" : reports.front(), each.report ? each.report : "");
    _faults.clear();
    EXPECT_EQ(HeardIn(2), each.isRetried ? Texts{"later A1"} : Texts());
    _provider->InvalidateResource("a");
  }
}

TEST_F(DeliveryTest, OnlyACdnThatDoesNotBeginToAnswerIsPassedOver) {
  StartAndSettle();
  _faults["http://one"] = {.end = ServerResponse::Ending::Silent};
  Get("a");
  EXPECT_THAT(HeardIn(5.5), ElementsAre("A1"));
  _faults["http://two"] = {.end = ServerResponse::Ending::Silent};
  Get("b");
  EXPECT_THAT(HeardIn(10.5), ElementsAre("b failed"));
  EXPECT_EQ(_analytics.last.ToText(),
            R"({"module":"VGAS","version":"1.3.2","source":"VGAS","reason":"download_error",)"
            R"("object":"http://two/b","message":"Server timedOut error on download file "})");
}

TEST_F(DeliveryTest, RetriesComeAfterGrowingPausesUntilSomebodyAsksAnew) {
  StartAndSettle();
  _faults["http://api/content"] = {.status = 500};
  Get("a");
  EXPECT_THAT(TimesOf("http://api/content", 1100), ElementsAre(0, 30, 90, 210, 450, 750));
  EXPECT_THAT(TakeHeard(), ElementsAre("a failed"));

  SetOnline(false);
  Get("a");
  EXPECT_THAT(TakeHeard(), ElementsAre("a failed"));
  SetOnline(true);
  _faults["http://api/content"] = {.status = 404};
  Get("a");
  EXPECT_THAT(TimesOf("http://api/content", 40), ElementsAre(0));
}

TEST_F(DeliveryTest, ABatchGoesOnAfterAFailedFileAndAnswersEachIdOnce) {
  StartAndSettle();
  Get("a");
  HeardIn(1);
  TakeAsked();
  _link.RequestDelays = {2};
  _faults = {{"http://one/b", {.status = 500}}, {"http://one/d", {.status = 500}}};
  const auto list = [this](std::string what) {
    return [=, this](const ResourceBytes& all) {
      _heard.push_back(what);
      for (const auto& [id, bytes] : all) _heard.back() += base::AsText(*bytes);
    };
  };
  _provider->GetResourcesAsBytesArrays(
      {"a", "b", "c", "b", "unknown", "d"},
      {list(""), [this](const ResourceIds& ids) { _heard.push_back(testing::PrintToString(ids)); },
       list("later ")});
  EXPECT_THAT(HeardIn(1), ElementsAre("A1", "A1C1", R"({ "b", "unknown", "d" })"));
  EXPECT_THAT(TakeAsked(), ElementsAre("http://api/content", "http://one/b", "http://one/c", "http://one/d"));
  _faults.clear();
  EXPECT_THAT(HeardIn(3), ElementsAre("later B1", "later B1D1"));
}

TEST_F(DeliveryTest, APathIsGivenOnceItsFileIsThereWhoeverFetchedIt) {
  Restart(1);
  const auto getPath = [this](const std::string& id) {
    _provider->GetResourcePathAsync(
        id, {[this](const base::Path& path) { _heard.push_back(*base::ReadText(path)); },
             [this] { _heard.push_back("failed"); }});
  };
  EXPECT_EQ(_provider->GetResourcePath("a"), std::nullopt);
  getPath("a");
  EXPECT_THAT(HeardIn(1), ElementsAre("A1"));
  EXPECT_EQ(std::ranges::count(TakeAsked(), "http://one/a"), 1);
  getPath("a");
  EXPECT_THAT(TakeHeard(), ElementsAre("A1"));

  FillDiskAt(_files / "b.new");
  getPath("b");
  EXPECT_THAT(HeardIn(1), ElementsAre("failed"));
  EXPECT_THAT(TakeReports(), ElementsAre("write_exception: b", "invalid_value: b"));
  getPath("b");
  EXPECT_THAT(HeardIn(1), ElementsAre("B1"));
}

TEST_F(DeliveryTest, TheListOfCdnsIsAskedForUntilThereIsOne) {
  base::WriteFileSafely(_files / "coord", "{broken");
  _faults["http://api/coord"] = {.body = BytesOf("{}")};
  EngineWebRequestProvider web(_host);
  CacheController cache(_engine, _folder);
  CoordController coord({_engine, web, _link, cache, _headers});
  const auto hearing = coord.OnCDNsUpdated.Subscribe([this] { _heard.push_back("updated"); });
  EXPECT_FALSE(base::FileExists(_files / "coord"));
  EXPECT_THAT(TimesOf("http://api/coord", 1060), ElementsAre(0, 30, 90, 210, 450, 750, 1050));
  EXPECT_THAT(TakeReports(), testing::IsSupersetOf({"parse_error: coord", "parse_error: http://api/coord"}));

  _faults.clear();
  coord.RefreshCDNs();
  EXPECT_THAT(HeardIn(1), ElementsAre("updated"));
  _faults["http://api/coord"] = {.status = 500};
  coord.RequestCoordUntilGot();
  RunSeconds(1);
  EXPECT_TRUE(coord.HasCDNs());
  _faults["http://api/coord"] = {.body = BytesOf(R"({"content":{"cdn":[]}})")};
  EXPECT_THAT(HeardIn(31), IsEmpty());
  EXPECT_FALSE(coord.HasCDNs());
}

TEST_F(DeliveryTest, AGarbledRefreshLeavesACachedPackageAlone) {
  const base::Bytes package = test::CreatePack({{"a.txt", "a"}});
  base::WriteFileSafely(_files / "a", package);
  StartAndSettle();
  _provider->RequestResource("a");
  RunSeconds(1);
  EXPECT_THAT(TakeReports(), ElementsAre("download_error: http://one/a"));
  EXPECT_EQ(base::ReadFile(_files / "a"), package);
}

TEST_F(DeliveryTest, APackageThatIsDamagedBehindItsHeadersIsNeitherDeliveredNorCached) {
  const base::Bytes package =
      test::CreatePack({{"a.txt", std::string(100'000, 'a')}, {"z.txt", "the last one"}});
  base::Bytes flipped = package;
  flipped[flipped.size() - 12] ^= 1;
  StartAndSettle();
  for (const base::Bytes& damaged : {flipped, base::Bytes(package.begin(), package.end() - 1)}) {
    _faults["http://one/a"] = {.body = damaged};
    Get("a");
    EXPECT_THAT(HeardIn(1), ElementsAre("a failed"));
    EXPECT_THAT(TakeReports(), ElementsAre("download_error: http://one/a"));
    EXPECT_FALSE(_provider->IsResourceCached("a"));
  }
  _faults["http://one/a"] = {.body = package};
  Get("a");
  EXPECT_THAT(HeardIn(1), ElementsAre(base::AsText(package)));
}

TEST_F(DeliveryTest, AServerCannotPointItAtALocalFile) {
  base::WriteFileSafely(_folder / "private/a", "secret");
  _faults["http://api/coord"] = {
      .body = BytesOf(R"({"content":{"cdn":["file://)" + _folder.string() + R"(/private"]}})")};
  StartAndSettle();
  Get("a");
  EXPECT_THAT(HeardIn(1), ElementsAre("a failed"));
}

}  // namespace
}  // namespace content
