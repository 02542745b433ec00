/*
 * Runs the whole delivery of files against a simulated server. The provider first asks for the
 * list of CDNs, then posts the tags of its cached files and finally downloads the files that the
 * server lists as changed. Tests alter `_serverFiles` and `_failures` between steps to change what
 * the server answers, and read the outcome from the collected results, reports and addresses.
 * Restart() keeps the cache folder, so a second start finds the files of the first. The tests of
 * the CDN list create its controller directly, without a provider.
 */
#include "content/delivery/resources_provider.h"

#include "base/text.h"
#include "tests/content/clients_test.h"
#include "tests/support/made_pack.h"

namespace content {
namespace {

using core::Json;

class DeliveryTest : public ClientsTest {
 protected:
  DeliveryTest() {
    _createResponse = [this](const SentRequest& request) { return Serve(request); };
  }

  // Simulates the server. The ETag of each file is simply its content.
  ServerResponse Serve(const SentRequest& request) const {
    for (const auto& [addressStart, response] : _failures)
      if (request.address.starts_with(addressStart)) return response;
    if (request.address == "http://api/coord")
      return {.body = BytesOf(R"({"content":{"cdn":["http://one","http://two"]}})")};
    if (request.address != "http://api/content")
      return {.body = BytesOf(_serverFiles.at(request.address.substr(11)))};
    Json::List entries;
    const Json tags = *Json::Parse(base::AsText(request.body));
    // Lists a file only if its tag differs. For {"a":"A1"} the list is empty while the server has
    // "A1", but {"a":""} yields an entry. An unknown id is left out just like an unchanged one, so
    // the client can't tell them apart by the response.
    for (const auto& [id, tag] : tags.Members())
      if (_serverFiles.contains(id) && tag.AsText() != _serverFiles.at(id))
        entries.push_back(Json::Object{
            {"resource_id", id}, {"etag", _serverFiles.at(id)}, {"url", id}, {"expiration_time", 99}});
    return {.body = BytesOf(Json(entries).ToText())};
  }

  // Replaces the provider but not the files on disk, like a new start of the game. It must be
  // called before any request, as `_provider` is empty until then.
  void Restart(int queueSize = 4) {
    _provider.emplace(ResourcesProvider::Services{_host, _link, _headers, _folder}, queueSize);
  }
  // Drops the request for the CDN list from the record, so that tests see just the addresses that
  // follow.
  void StartAndLoadCdns() {
    Restart();
    RunSeconds(1);
    TakeRequestedUrls();
  }
  // The third callback receives a file that a retry has loaded after the request was already
  // reported as failed. Its results begin with "later".
  ResourcesProvider::Handle RequestFile(const std::string& id, int priority = 0) {
    return _provider->GetResourceAsBytesArray(
        id, {[this](const base::Bytes& bytes) { _results.emplace_back(base::AsText(bytes)); },
             [this, id] { _results.push_back(id + " failed"); },
             [this](const base::Bytes& bytes) {
               _results.push_back("later " + std::string(base::AsText(bytes)));
             },
             priority});
  }
  // Reads the file inside the callback to prove that it is complete on disk at the moment the path
  // is delivered.
  void RequestPathAndReadFile(const std::string& id) {
    _provider->GetResourcePathAsync(
        id, {.OnSuccess = [this](const base::Path& path) { _results.push_back(*base::ReadText(path)); },
             .OnFailed = [this, id] { _results.push_back(id + " failed"); }});
  }
  Texts ResultsAfter(double seconds) {
    RunSeconds(seconds);
    return TakeResults();
  }
  // Returns the times at which `address` is requested during the next `seconds`. They are in seconds from
  // now, rounded down to multiples of 10. To keep the test fast, each frame advances the game by a tenth of a
  // second.
  std::vector<int> RequestTimesOf(const std::string& address, double seconds) {
    // The cast applies before the division: 33.4 becomes 33, then 3, then 30. Each check also
    // empties the record of requests, including those to other addresses.
    std::vector<int> times;
    _engine.SetTimeScale(6);
    // Frames run after the check, so a request that was sent before this call counts as time 0.
    for (const double start = _engine.Time(); _engine.Time() < start + seconds; RunFrames(1))
      if (std::ranges::count(TakeRequestedUrls(), address) > 0)
        times.push_back(static_cast<int>(_engine.Time() - start) / 10 * 10);
    _engine.SetTimeScale(1);
    return times;
  }

  std::map<std::string, std::string> _serverFiles{{"a", "A1"}, {"b", "B1"}, {"c", "C1"}, {"d", "D1"}};
  std::map<std::string, ServerResponse> _failures;  // the key is the beginning of an address
  // Tests also change the delays after the provider has been created and expect it to use the new
  // values.
  VGASServerLink _link{"http://api/"};
  DefaultRequestsHeadersProvider _headers{_application, _engine.GetDevice()};
  const base::Path _cacheFolder = _folder / "vgas_cache";
  std::optional<ResourcesProvider> _provider;
};

TEST_F(DeliveryTest, TheFirstRequestAsksForTheCdnsAndReportsItsProgress) {
  Restart();
  std::vector<int> progress;
  const auto request = RequestFile("a");
  // Subscribing before the next frame is enough to see all progress, as the request does not
  // advance until frames run.
  const auto subscription =
      request->OnProgressChanged.Subscribe([&](int percent) { progress.push_back(percent); });
  EXPECT_THAT(ResultsAfter(1), ElementsAre("A1"));
  constexpr int ResponseReceived = 6, Done = 100;
  EXPECT_THAT(progress, ElementsAre(ResponseReceived, Done));
  EXPECT_THAT(TakeRequestedUrls(), ElementsAre("http://api/coord", "http://api/content", "http://one/a"));
  // The cache keeps the inner "content" object and not the whole response.
  const auto cachedCdnList = base::ReadText(_cacheFolder / "coord");
  EXPECT_EQ(cachedCdnList, R"({"cdn":["http://one","http://two"]})");
}

TEST_F(DeliveryTest, SendsTheKnownTagsAndInformationAboutTheDevice) {
  Restart();
  RequestFile("a");
  RunSeconds(1);
  // Request 0 asks for the CDN list. The reference stays valid because no more frames run and the
  // record doesn't grow.
  const SentRequest& contentRequest = _requests.at(1);
  const std::string fileWithoutKnownTag = R"({"a":""})";
  EXPECT_EQ(base::AsText(contentRequest.body), fileWithoutKnownTag);
  EXPECT_EQ(contentRequest.headers, (engine::Headers{{"keep-alive", "timeout=600, max=1000"},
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
}

TEST_F(DeliveryTest, ReturnsTheCachedFileAndUpdatesItInTheBackground) {
  Restart();
  RequestFile("a");
  EXPECT_THAT(ResultsAfter(1), ElementsAre("A1"));

  // The server no longer sends the CDN list, so the second start depends on the list that the
  // first one has cached.
  _failures["http://api/coord"] = {.end = ServerResponse::Ending::Silent};
  _serverFiles["a"] = "A2";
  Restart();
  RequestFile("a");
  // The old content is delivered although "A2" is already available. The download of "A2" fills
  // the cache for the next request.
  EXPECT_THAT(ResultsAfter(1), ElementsAre("A1"));
  const auto readMetaFile = [this] { return base::ReadText(_cacheFolder / "a.vdm").value(); };
  const std::string expirationOfNewFile = R"("A2","ExpirationSeconds":99)";
  EXPECT_THAT(readMetaFile(), testing::HasSubstr(expirationOfNewFile));

  // The client now sends the tag "A2", so the server lists nothing and no expiration time arrives.
  // The metadata then changes from 99 to 0.
  RequestFile("a");
  EXPECT_THAT(ResultsAfter(1), ElementsAre("A2"));
  const std::string noExpirationAsFileIsUnchanged = R"("A2","ExpirationSeconds":0)";
  EXPECT_THAT(readMetaFile(), testing::HasSubstr(noExpirationAsFileIsUnchanged));
}

TEST_F(DeliveryTest, WaitingRequestsAreSentByPriority) {
  const int queueSize = 1;
  Restart(queueSize);
  RunSeconds(1);
  // "a" takes the single slot at once. "c" and "d" overtake the waiting "b", and equal priorities
  // keep the order of the requests.
  for (const auto& [id, priority] : {std::pair{"a", 0}, {"b", 0}, {"c", 1}, {"d", 1}})
    RequestFile(id, priority);
  EXPECT_THAT(ResultsAfter(2), ElementsAre("A1", "C1", "D1", "B1"));
}

TEST_F(DeliveryTest, ARequestFailsIfItWaitsTooLongForTheCdns) {
  _failures["http://api/coord"] = {.status = 500};
  _link.Timeout = 3;
  Restart();
  RequestFile("a");
  // The limit of 3 seconds lies between the two checks at 2.9 and 3.1 seconds.
  EXPECT_THAT(ResultsAfter(2.9), IsEmpty());
  EXPECT_THAT(ResultsAfter(0.2), ElementsAre("a failed"));
}

TEST_F(DeliveryTest, InvalidResponsesAreReportedAndOnlyServerErrorsAreRetried) {
  StartAndLoadCdns();
  struct Case {
    const char* server;
    ServerResponse response;
    const char* report;
    bool isRetried;
  };
  const char* content = "http://api/content";
  // An empty response, "null" and "[]" mean that there is nothing to deliver, so they fail without
  // a report. Status 500 and a refused connection lead to a retry. Status 404, unreadable lists
  // and truncated files do not.
  for (const Case& test : {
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
    SCOPED_TRACE(std::string(test.server) + " " + std::to_string(test.response.status) +
                 std::string(base::AsText(test.response.body)));
    // A single delay allows one retry, two seconds after the failure. The server recovers after
    // one second, so a retry succeeds and the next two seconds are long enough to see it.
    _link.RequestDelays = {2};
    _failures = {{test.server, test.response}};
    RequestFile("a");
    EXPECT_THAT(ResultsAfter(1), ElementsAre("a failed"));
    const Texts reports = TakeReports();
    // Compares just the first report, since one failure may cause several. A null `report` means
    // that there must be none.
    EXPECT_EQ(reports.empty() ? "" : reports.front(), test.report ? test.report : "");
    _failures.clear();
    EXPECT_EQ(ResultsAfter(2), test.isRetried ? Texts{"later A1"} : Texts());
    // A retry has cached "a" in some cases. Without this, the next case would receive the cached
    // file instead of the failure it expects.
    _provider->InvalidateResource("a");
  }
}

TEST_F(DeliveryTest, UsesTheNextCdnIfTheFirstOneDoesNotRespond) {
  StartAndLoadCdns();
  _failures["http://one"] = {.end = ServerResponse::Ending::Silent};
  RequestFile("a");
  // 5.5 seconds are enough to give up the first CDN and load from the second, 10.5 seconds to give
  // up both.
  EXPECT_THAT(ResultsAfter(5.5), ElementsAre("A1"));
  _failures["http://two"] = {.end = ServerResponse::Ending::Silent};
  // Needs another id, as "a" is cached by now and would be delivered without a CDN.
  RequestFile("b");
  EXPECT_THAT(ResultsAfter(10.5), ElementsAre("b failed"));
  EXPECT_EQ(_analytics.last.ToText(),
            R"({"module":"VGAS","version":"1.3.2","source":"VGAS","reason":"download_error",)"
            R"("object":"http://two/b","message":"Server timedOut error on download file "})");
}

TEST_F(DeliveryTest, RetriesFiveTimesAfterIncreasingDelays) {
  StartAndLoadCdns();
  _failures["http://api/content"] = {.status = 500};
  RequestFile("a");
  // The delays are 30, 60, 120, 240 and 300 seconds: 0 + 30 = 30, + 60 = 90, + 120 = 210, + 240 =
  // 450, + 300 = 750. The remaining 350 seconds show that no sixth retry follows.
  EXPECT_THAT(RequestTimesOf("http://api/content", 1100), ElementsAre(0, 30, 90, 210, 450, 750));
  // The failure is reported once and not again for each retry.
  EXPECT_THAT(TakeResults(), ElementsAre("a failed"));
}

TEST_F(DeliveryTest, ANewRequestReplacesTheRetriesOfAnEarlierOne) {
  StartAndLoadCdns();
  SetOnline(false);
  RequestFile("a");
  // No frame has run, so an offline request must fail during the call itself. It still plans a
  // retry, the first one after 30 seconds.
  EXPECT_THAT(TakeResults(), ElementsAre("a failed"));
  SetOnline(true);
  // The new request must not cause retries of its own. A second request within the 40 seconds
  // could then come only from the earlier one.
  const int errorWithoutRetries = 404;
  _failures["http://api/content"] = {.status = errorWithoutRetries};
  RequestFile("a");
  const double untilAfterFirstRetry = 40;
  EXPECT_THAT(RequestTimesOf("http://api/content", untilAfterFirstRetry), ElementsAre(0));
}

TEST_F(DeliveryTest, DeliversTheOtherFilesOfABatchAndRetriesFailedOnes) {
  StartAndLoadCdns();
  // Loads one file in advance and discards its results and addresses.
  const auto cacheFile = [this](const std::string& id) {
    RequestFile(id);
    ResultsAfter(1);
    TakeRequestedUrls();
  };
  cacheFile("a");
  const int retryDelay = 2;
  _link.RequestDelays = {retryDelay};
  _failures = {{"http://one/b", {.status = 500}}, {"http://one/d", {.status = 500}}};
  const auto recordFiles = [this](std::string prefix) {
    // Copies `prefix`, because the returned callback is called long after recordFiles() has
    // returned.
    return [=, this](const ResourceBytes& files) {
      std::string result = prefix;
      for (const auto& [id, bytes] : files) result += base::AsText(*bytes);
      _results.push_back(result);
    };
  };
  const auto recordFailedIds = [this](const ResourceIds& ids) {
    _results.push_back("failed: " + base::Join(ids, ", "));
  };
  // "b" appears twice but is downloaded and reported once. "unknown" doesn't exist on the server,
  // so it fails without a download.
  _provider->GetResourcesAsBytesArrays({"a", "b", "c", "b", "unknown", "d"},
                                       {.OnSuccess = recordFiles("available: "),
                                        .OnFailed = recordFailedIds,
                                        .OnRetrySuccess = recordFiles("retried: ")});
  // Each call receives all files available so far and not just the new ones: first the cached "a",
  // then "a" and "c".
  EXPECT_THAT(ResultsAfter(1), ElementsAre("available: A1", "available: A1C1", "failed: b, unknown, d"));
  EXPECT_THAT(TakeRequestedUrls(),
              ElementsAre("http://api/content", "http://one/b", "http://one/c", "http://one/d"));
  _failures.clear();
  // Retried files accumulate in the same way, but separately from those delivered before: "b",
  // then "b" and "d".
  EXPECT_THAT(ResultsAfter(retryDelay + 1), ElementsAre("retried: B1", "retried: B1D1"));
}

TEST_F(DeliveryTest, ReturnsThePathOfAFileAsSoonAsItIsCached) {
  const int queueSize = 1;
  Restart(queueSize);
  // Returns nothing yet but starts the download. With a queue of one, a second download of the
  // same file would be easy to cause.
  const auto pathBeforeDownload = _provider->GetResourcePath("a");
  EXPECT_EQ(pathBeforeDownload, std::nullopt);
  RequestPathAndReadFile("a");
  EXPECT_THAT(ResultsAfter(1), ElementsAre("A1"));
  const auto downloads = std::ranges::count(TakeRequestedUrls(), "http://one/a");
  EXPECT_EQ(downloads, 1) << "the second request must wait for the download that GetResourcePath has started";
  // The path of a cached file is delivered during the call, so no frames are needed.
  RequestPathAndReadFile("a");
  EXPECT_THAT(TakeResults(), ElementsAre("A1"));
}

TEST_F(DeliveryTest, ReturnsNoPathIfTheFileCannotBeWritten) {
  StartAndLoadCdns();
  SimulateFullDiskFor(_cacheFolder / "b.new");
  RequestPathAndReadFile("b");
  EXPECT_THAT(ResultsAfter(1), ElementsAre("b failed"));
  // The failed write and the missing path are reported separately.
  EXPECT_THAT(TakeReports(), ElementsAre("write_exception: b", "invalid_value: b"));
  // The full disk affects one attempt, and the failed file must not count as cached. The second
  // request therefore loads it again.
  RequestPathAndReadFile("b");
  EXPECT_THAT(ResultsAfter(1), ElementsAre("B1"));
}

class CdnListTest : public DeliveryTest {
 protected:
  EngineWebRequestProvider _web{_host};
  CacheController _cache{_engine, _folder};
};

TEST_F(CdnListTest, RequestsTheListWithIncreasingDelaysUntilItIsValid) {
  base::WriteFileSafely(_cacheFolder / "coord", "{damaged");
  _failures["http://api/coord"] = {.body = BytesOf("{}")};
  CoordController cdnList({_engine, _web, _link, _cache, _headers});
  const auto subscription = cdnList.OnCDNsUpdated.Subscribe([this] { _results.push_back("updated"); });
  // The constructor must delete the damaged list, as no frame has run yet.
  EXPECT_FALSE(base::FileExists(_cacheFolder / "coord"));
  // The delays grow as for files, but the last one of 300 seconds repeats: 750 + 300 = 1050.
  // Attempts go on until a valid list arrives.
  EXPECT_THAT(RequestTimesOf("http://api/coord", 1060), ElementsAre(0, 30, 90, 210, 450, 750, 1050));
  // Every failed attempt may add another report, so the exact number is left open.
  EXPECT_THAT(TakeReports(), testing::IsSupersetOf({"parse_error: coord", "parse_error: http://api/coord"}));

  _failures.clear();
  // Asks at once. The next regular attempt would come much later than the one second that the test
  // waits.
  cdnList.RefreshCDNs();
  EXPECT_THAT(ResultsAfter(1), ElementsAre("updated"));
}

TEST_F(CdnListTest, KeepsTheListAfterAnErrorButNotAfterAnEmptyResponse) {
  CoordController cdnList({_engine, _web, _link, _cache, _headers});
  RunSeconds(1);
  _failures["http://api/coord"] = {.status = 500};
  cdnList.RequestCoordUntilGot();
  RunSeconds(1);
  EXPECT_TRUE(cdnList.HasCDNs());
  int updates = 0;
  const auto subscription = cdnList.OnCDNsUpdated.Subscribe([&] { ++updates; });
  _failures["http://api/coord"] = {.body = BytesOf(R"({"content":{"cdn":[]}})")};
  // The retry after 30 seconds receives the empty list. That list replaces the old one, unlike the
  // error before, but subscribers are not told.
  RunSeconds(31);
  EXPECT_FALSE(cdnList.HasCDNs());
  EXPECT_EQ(updates, 0);
}

TEST_F(DeliveryTest, ADamagedUpdateDoesNotReplaceACachedPackage) {
  const base::Bytes package = test::CreatePack({{"a.txt", "a"}});
  base::WriteFileSafely(_cacheFolder / "a", package);
  // Plain text is accepted for "a" in other tests. Here it must be refused, as the cached file is
  // a package.
  _serverFiles["a"] = "an error message instead of a package";
  StartAndLoadCdns();
  // This call has no callbacks, so the outcome shows only in the reports and in the file.
  _provider->RequestResource("a");
  RunSeconds(1);
  EXPECT_THAT(TakeReports(), ElementsAre("download_error: http://one/a"));
  EXPECT_EQ(base::ReadFile(_cacheFolder / "a"), package);
}

TEST_F(DeliveryTest, APackageWithDamagedContentIsNeitherDeliveredNorCached) {
  const base::Bytes package =
      test::CreatePack({{"a.txt", std::string(100'000, 'a')}, {"z.txt", "the last one"}});
  base::Bytes withWrongBit = package;
  // Flips a single bit near the end. The size stays the same, so only a check of the content can
  // notice it.
  withWrongBit[withWrongBit.size() - 12] ^= 1;
  // The transport reports a complete response for this one too, so the missing byte must be found
  // in the package itself.
  const base::Bytes withoutLastByte(package.begin(), package.end() - 1);
  StartAndLoadCdns();
  for (const base::Bytes& damagedPackage : {withWrongBit, withoutLastByte}) {
    _failures["http://one/a"] = {.body = damagedPackage};
    RequestFile("a");
    EXPECT_THAT(ResultsAfter(1), ElementsAre("a failed"));
    EXPECT_THAT(TakeReports(), ElementsAre("download_error: http://one/a"));
    EXPECT_FALSE(_provider->IsResourceCached("a"));
  }
  // The intact package under the same id shows that the damage was the reason for the failures.
  _failures["http://one/a"] = {.body = package};
  RequestFile("a");
  EXPECT_THAT(ResultsAfter(1), ElementsAre(base::AsText(package)));
}

TEST_F(DeliveryTest, AServerCannotMakeItReadALocalFile) {
  // The file exists where the CDN address leads, so the failure can't be due to a missing file.
  base::WriteFileSafely(_folder / "private/a", "secret");
  _failures["http://api/coord"] = {
      .body = BytesOf(R"({"content":{"cdn":["file://)" + _folder.string() + R"(/private"]}})")};
  StartAndLoadCdns();
  RequestFile("a");
  EXPECT_THAT(ResultsAfter(1), ElementsAre("a failed"));
}

}  // namespace
}  // namespace content
