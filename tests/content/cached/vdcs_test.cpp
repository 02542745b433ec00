#include "base/gzip.h"
#include "content/cached/vdcs_content_provider.h"
#include "engine/content/assets.h"
#include "tests/content/clients_test.h"
#include "tests/support/made_pack.h"

namespace content {
namespace {

class CachedContentTest : public ClientsTest {
 protected:
  CachedContentTest() {
    _createResponse = [this](const SentRequest&) { return ServerResponse{.body = _package}; };
    Restart();
  }
  void Restart() {
    _provider.emplace(VDCSContentProvider::Services{_engine, _application, _network, _folders},
                      core::FileDataType::OpsContent, "awards");
  }
  VDCSContentRequest CreateRequest(const std::string& requester, Texts cdns = {"http://one/"}) {
    return {.Path = "cup/small",
            .Crc = base::Crc32(_package),
            .Cdns = std::move(cdns),
            .OnSuccess =
                [=, this](const Bundle& bundle) {
                  _results.push_back(requester + " has " + std::string(base::AsText(*bundle->Read("a"))));
                },
            .OnFailed = [=, this] { _results.push_back(requester + " failed"); },
            .OnCached = [=, this] { _results.push_back(requester + " cached"); }};
  }
  Texts SendAndTakeResults(VDCSContentRequest request) {
    _provider->RequestContent(std::move(request));
    RunSeconds(2);
    return TakeResults();
  }

  const base::Bytes _package = test::PackOf({{"a.txt", "gold"}});
  const core::ApplicationFolders _folders{_folder / "files"};
  const base::Path _cacheFolder = _folder / "VardimontData/resources/ops/com.vardimont.vdcs/awards";
  ENetwork _network{_engine};
  std::optional<VDCSContentProvider> _provider;
};

TEST_F(CachedContentTest, SimultaneousRequestsShareOneDownload) {
  _provider->RequestContent(CreateRequest("first"));
  VDCSContentRequest second = CreateRequest("second", {"http://other/"});
  second.OnRegister = [this](std::uint64_t id) { _results.push_back("id " + std::to_string(id)); };
  EXPECT_THAT(SendAndTakeResults(second),
              ElementsAre("id 2", "first cached", "second cached", "first has gold", "second has gold"));
  EXPECT_EQ(GetHeaderValue(_requests.at(0).headers, "user-agent"), "app/1.2");
  EXPECT_THAT(TakeRequestedUrls(), ElementsAre("http://one/cup/small"));
}

TEST_F(CachedContentTest, CachedContentIsAvailableImmediatelyAfterARestart) {
  SendAndTakeResults(CreateRequest("first"));
  Restart();
  _provider->RequestContent(CreateRequest("second"));
  EXPECT_THAT(TakeResults(), ElementsAre("second has gold"));
  base::DeleteFile(_cacheFolder / "cup/small");
  EXPECT_FALSE(_provider->ContentCached("cup/small"));
}

TEST_F(CachedContentTest, StoresTheListOfCachedFilesInTheFormatOfTheSerializer) {
  SendAndTakeResults(CreateRequest("a"));
  base::Bytes expectedList{1,  1, 0, 1, 0, 19, 0, 0,   0,   5, 0, 24, 0, 0, 0,
                           13, 0, 0, 0, 1, 1,  1, 209, 208, 1, 1, 0,  9, 0};
  for (const char c : std::string("cup/small")) expectedList.push_back(static_cast<std::uint8_t>(c));
  EXPECT_EQ(base::ReadFile(_cacheFolder / "vdcs_content.data"), expectedList);
}

TEST_F(CachedContentTest, InvalidatedContentIsDeletedAndRemovedFromTheList) {
  SendAndTakeResults(CreateRequest("a"));
  _provider->InvalidateContent("cup/small");
  EXPECT_FALSE(_provider->ContentCached("cup/small"));
  RunFrames(2);
  EXPECT_FALSE(base::FileExists(_cacheFolder / "cup/small"));
  const std::size_t sizeOfEmptyList = 27;
  EXPECT_EQ(base::ReadFile(_cacheFolder / "vdcs_content.data")->size(), sizeOfEmptyList);
  EXPECT_THAT(TakeReports(), IsEmpty());
}

TEST_F(CachedContentTest, ReportsAnEmptyListOfCachedFiles) {
  base::WriteFileSafely(_cacheFolder / "vdcs_content.data", "");
  Restart();
  EXPECT_EQ(_analytics.last.ToText(),
            R"({"module":"vdcs","version":"1.1.2","source":"vdcs","reason":"no_data",)"
            R"("object":"CachedContentProvider","message":"data is null or empty"})");
}

TEST_F(CachedContentTest, UsesTheNextCdnAfterAnInvalidResponse) {
  struct Case {
    ServerResponse invalidResponse;
    bool hasCrc;
    Texts reports;
  };
  for (const auto& [invalidResponse, hasCrc, reports] :
       {Case{{.status = 400}, true, {}},
        Case{{.body = _package, .end = ServerResponse::Ending::Truncated}, true, {}},
        Case{{.body = BytesOf("junk")}, true, {"parse_error: cup/small"}},
        Case{{.body = BytesOf("junk")}, false, {"read_exception: cup/small"}}}) {
    _createResponse = [&](const SentRequest& request) {
      const bool isFirstCdn = request.address.starts_with("http://bad");
      return isFirstCdn ? invalidResponse : ServerResponse{.body = _package};
    };
    VDCSContentRequest request = CreateRequest("a", {"http://bad/", "http://good/"});
    request.OnCached = nullptr;
    if (!hasCrc) {
      request.Crc = 0;
      _log.Expect("no package");
    }
    EXPECT_THAT(SendAndTakeResults(request), ElementsAre("a has gold"));
    EXPECT_EQ(TakeReports(), reports);
    Restart();
    EXPECT_TRUE(_provider->ContentCached("cup/small"));
    _provider->InvalidateContent("cup/small");
  }
}

TEST_F(CachedContentTest, RejectsUnsafePathsImmediately) {
  VDCSContentRequest request = CreateRequest("a");
  for (const char* unsafePath : {"../../escape", "/etc/passwd", "", "a/..", "vdcs_content.data"}) {
    request.Path = unsafePath;
    _provider->RequestContent(request);
    EXPECT_THAT(TakeResults(), ElementsAre("a failed"));
    EXPECT_THAT(TakeReports(), ElementsAre(std::string("invalid_value: ") + unsafePath));
  }
}

TEST_F(CachedContentTest, FailsImmediatelyWithoutACdnOrOffline) {
  const Texts noCdns;
  _provider->RequestContent(CreateRequest("without CDNs", noCdns));
  EXPECT_THAT(TakeResults(), ElementsAre("without CDNs failed"));
  SetOnline(false);
  _provider->RequestContent(CreateRequest("offline", {"http://one/", "http://two/"}));
  EXPECT_THAT(TakeResults(), ElementsAre("offline failed"));
}

TEST_F(CachedContentTest, ReadsLocalFilesOnlyIfTheRequestAllowsIt) {
  base::WriteFileSafely(_folder / "shipped/cup/small", _package);
  VDCSContentRequest request = CreateRequest("a", {_folder.string() + "/shipped/"});
  EXPECT_THAT(SendAndTakeResults(request), ElementsAre("a failed"));
  request.AllowsLocalFile = true;
  EXPECT_THAT(SendAndTakeResults(request), ElementsAre("a cached", "a has gold"));
}

TEST_F(CachedContentTest, DownloadsContentAgainAfterTheGameWasKilledMeanwhile) {
  _createResponse = [this](const SentRequest&) {
    return ServerResponse{.body = _package, .end = ServerResponse::Ending::Stalled};
  };
  EXPECT_THAT(SendAndTakeResults(CreateRequest("a")), IsEmpty());
  Restart();
  const base::Path partialFile = _cacheFolder / "cup/small.unchecked.part";
  base::WriteFileSafely(partialFile, std::string(5000, 'x'));
  EXPECT_FALSE(_provider->ContentCached("cup/small"));

  _createResponse = [this](const SentRequest&) { return ServerResponse{.body = _package}; };
  EXPECT_THAT(SendAndTakeResults(CreateRequest("a")), ElementsAre("a cached", "a has gold"));
}

TEST_F(CachedContentTest, DeliversContentIfTheDiskIsFull) {
  SimulateFullDiskFor(_cacheFolder / "vdcs_content.data.new");
  EXPECT_THAT(SendAndTakeResults(CreateRequest("a")), ElementsAre("a cached", "a has gold"));
  EXPECT_THAT(TakeReports(), ElementsAre("write_exception: CachedContentProvider"));

  Restart();
  TakeRequestedUrls();
  _createResponse = [this](const SentRequest&) {
    SimulateFullDiskFor(_cacheFolder / "cup/small.unchecked.part");
    return ServerResponse{.body = _package};
  };
  EXPECT_THAT(SendAndTakeResults(CreateRequest("a")), ElementsAre("a cached", "a has gold"));
  EXPECT_EQ(TakeRequestedUrls().size(), 2u) << "the second download goes to memory";
  EXPECT_EQ(base::ReadFile(_cacheFolder / "cup/small"), _package);
}

TEST_F(CachedContentTest, DeliversContentFromMemoryIfTheCacheFolderCannotBeCreated) {
  base::WriteFileSafely(_cacheFolder, "in its place");
  EXPECT_THAT(SendAndTakeResults(CreateRequest("a")), ElementsAre("a cached", "a has gold"));
  EXPECT_EQ(TakeRequestedUrls().size(), 1u);
  EXPECT_FALSE(_provider->ContentCached("cup/small"));
  EXPECT_THAT(TakeReports(), testing::Contains("write_exception: cup/small"));
}

TEST_F(CachedContentTest, ContentIsOnlyCachedIfARequestAllowsIt) {
  VDCSContentRequest uncached = CreateRequest("uncached");
  uncached.CacheAvailable = false;
  EXPECT_THAT(SendAndTakeResults(uncached), ElementsAre("uncached has gold"));
  EXPECT_FALSE(std::filesystem::exists(_cacheFolder));

  VDCSContentRequest cached = CreateRequest("cached");
  cached.OnSuccess = nullptr;
  _provider->RequestContent(uncached);
  EXPECT_THAT(SendAndTakeResults(cached),
              ElementsAre("uncached cached", "cached cached", "uncached has gold"));
  EXPECT_TRUE(_provider->ContentCached("cup/small"));
}

TEST_F(CachedContentTest, InvalidContentIsOnlyNoticedWhenItIsOpened) {
  _createResponse = [](const SentRequest&) { return ServerResponse{.body = BytesOf("junk")}; };
  VDCSContentRequest opened = CreateRequest("opened");
  opened.CacheAvailable = false;
  EXPECT_THAT(SendAndTakeResults(opened), ElementsAre("opened failed"));

  VDCSContentRequest onlyCached = CreateRequest("only cached");
  onlyCached.OnSuccess = nullptr;
  onlyCached.Crc = 0;
  EXPECT_THAT(SendAndTakeResults(onlyCached), ElementsAre("only cached cached"));
}

TEST_F(CachedContentTest, ContentWithAWrongChecksumIsNotCached) {
  const std::uint32_t wrongCrc = 1;
  _provider->CacheController.CacheContent("cup/small", std::make_shared<base::Bytes>(_package), wrongCrc);
  RunFrames(2);
  EXPECT_FALSE(base::FileExists(_cacheFolder / "cup/small"));
}

}  // namespace
}  // namespace content
