/*
 * Tests how content is downloaded, checked, stored in a cache folder and delivered, including what
 * happens if a CDN, the disk or the stored list fails. The fixture answers requests through
 * _createResponse, and the callbacks of each request append a line to _results, so a test can
 * compare the order of events. Most tests send a request, let two seconds pass and take these
 * lines. Results taken without letting time pass show that the provider answered within the call.
 */
#include "base/checksum.h"
#include "content/cached/vdcs_content_provider.h"
#include "engine/content/assets.h"
#include "engine/content/content_package.h"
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
  // emplace destroys the old provider before it creates the new one. Only files on the disk
  // survive, as after a restart of the game.
  void Restart() {
    _provider.emplace(VDCSContentProvider::Services{_engine, _application, _network, _folders},
                      core::FileDataType::OpsContent, "awards");
  }
  BundleRequest CreateRequest(const std::string& requester, Texts cdns = {"http://one/"}) {
    return {
        .Path = "cup/small",
        .Crc = base::Crc32(_package),
        .Cdns = std::move(cdns),
        .OnSuccess =
            [=, this](const Bundle& bundle) {
              _results.push_back(requester + " received " + std::string(base::AsText(*bundle->Read("a"))));
            },
        .OnFailed = [=, this] { _results.push_back(requester + " failed"); },
        .OnCached = [=, this] { _results.push_back(requester + " cached"); }};
  }
  BundleRequest CreateRequestWithoutCache(const std::string& requester) {
    BundleRequest request = CreateRequest(requester);
    request.CacheAvailable = false;
    return request;
  }
  BundleRequest CreateRequestThatOnlyFillsTheCache(const std::string& requester) {
    BundleRequest request = CreateRequest(requester);
    request.OnSuccess = nullptr;
    return request;
  }
  // Creates a request for two CDNs. The first one sends `invalidResponse`, and the second one works.
  BundleRequest CreateRequestWithBrokenCdn(const ServerResponse& invalidResponse) {
    _createResponse = [this, invalidResponse](const SentRequest& request) {
      const bool isBrokenCdn = request.address.starts_with("http://broken");
      return isBrokenCdn ? invalidResponse : ServerResponse{.body = _package};
    };
    // Without this callback, the results contain only the final outcome, so the tests of broken
    // CDNs needn't expect a line for the cache.
    BundleRequest request = CreateRequest("client", {"http://broken/", "http://good/"});
    request.OnCached = nullptr;
    return request;
  }
  // The new provider knows only the stored list, so this also checks that the list was written.
  // The provider is replaced, which drops requests that are still running.
  bool IsCachedAfterRestart() {
    Restart();
    return _provider->ContentCached("cup/small");
  }
  Texts SendAndTakeResults(BundleRequest request) {
    _provider->RequestContent(std::move(request));
    RunSeconds(2);
    return TakeResults();
  }

  const base::Bytes _package = test::CreatePack({{"a.txt", "content"}});
  const core::ApplicationFolders _folders{_folder / "files"};
  const base::Path _cacheFolder = _folder / "VardimontData/resources/ops/com.vardimont.vdcs/awards";
  ENetwork _network{_engine};
  // Declared last, so that it is destroyed before the network and the folders that it was created
  // with.
  std::optional<VDCSContentProvider> _provider;
};

TEST_F(CachedContentTest, SimultaneousRequestsShareOneDownload) {
  _provider->RequestContent(CreateRequest("first"));
  // The other CDN must not be contacted, because this request joins the running download of the
  // same path. Both requests get their cached callback before either receives the content.
  BundleRequest second = CreateRequest("second", {"http://other/"});
  second.OnRegister = [this](std::uint64_t id) { _results.push_back("id " + std::to_string(id)); };
  EXPECT_THAT(SendAndTakeResults(second), ElementsAre("id 2", "first cached", "second cached",
                                                      "first received content", "second received content"));
  EXPECT_EQ(GetHeaderValue(_requests.at(0).headers, "user-agent"), "app/1.2");
  EXPECT_THAT(TakeRequestedUrls(), ElementsAre("http://one/cup/small"));
}

TEST_F(CachedContentTest, CachedContentIsAvailableImmediatelyAfterARestart) {
  SendAndTakeResults(CreateRequest("first"));
  Restart();
  _provider->RequestContent(CreateRequest("second"));
  EXPECT_THAT(TakeResults(), ElementsAre("second received content"));
  // The list still contains the path, but that isn't enough: the file has to exist too.
  base::DeleteFile(_cacheFolder / "cup/small");
  EXPECT_FALSE(_provider->ContentCached("cup/small"));
}

TEST_F(CachedContentTest, StoresTheListOfCachedFilesInTheFormatOfTheSerializer) {
  SendAndTakeResults(CreateRequest("client"));
  // Compares the bytes instead of reading the list back, because a writer and a reader that
  // changed together would still agree, but couldn't read existing lists.
  base::Bytes expectedList{1,  1, 0, 1, 0, 19, 0, 0,   0,   5, 0, 24, 0, 0, 0,
                           13, 0, 0, 0, 1, 1,  1, 209, 208, 1, 1, 0,  9, 0};
  for (const char c : std::string("cup/small")) expectedList.push_back(static_cast<std::uint8_t>(c));
  EXPECT_EQ(base::ReadFile(_cacheFolder / "vdcs_content.data"), expectedList);
}

TEST_F(CachedContentTest, InvalidatedContentIsDeletedAndRemovedFromTheList) {
  SendAndTakeResults(CreateRequest("client"));
  _provider->InvalidateContent("cup/small");
  EXPECT_FALSE(_provider->ContentCached("cup/small"));
  // The content counts as uncached immediately, but the file and the list are only checked after
  // two frames.
  RunFrames(2);
  EXPECT_FALSE(base::FileExists(_cacheFolder / "cup/small"));
  // The list with "cup/small" has 38 bytes, the 29 fixed ones above and nine for the path.
  // Removing the entry has to save eleven of them.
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
    Texts reports;
  };
  // A bad status and a truncated download only lead to the next CDN. A complete download with a
  // wrong checksum is reported as well.
  for (const auto& [invalidResponse, reports] :
       {Case{{.status = 400}, {}}, Case{{.body = _package, .end = ServerResponse::Ending::Truncated}, {}},
        Case{{.body = BytesOf("junk")}, {"parse_error: cup/small"}}}) {
    EXPECT_THAT(SendAndTakeResults(CreateRequestWithBrokenCdn(invalidResponse)),
                ElementsAre("client received content"));
    EXPECT_EQ(TakeReports(), reports);
    EXPECT_TRUE(IsCachedAfterRestart());
    // Otherwise the next case would get the content from the cache and never reach the broken CDN.
    _provider->InvalidateContent("cup/small");
  }
}

TEST_F(CachedContentTest, UsesTheNextCdnIfADownloadWithoutAChecksumCannotBeOpened) {
  BundleRequest request = CreateRequestWithBrokenCdn({.body = BytesOf("junk")});
  // With zero, the checksum isn't compared. The junk is only noticed when the package is opened,
  // which is why another error is reported than in the test above.
  const std::uint32_t noChecksum = 0;
  request.Crc = noChecksum;
  _log.Expect("missing or damaged package");
  EXPECT_THAT(SendAndTakeResults(request), ElementsAre("client received content"));
  EXPECT_THAT(TakeReports(), ElementsAre("read_exception: cup/small"));
  EXPECT_TRUE(IsCachedAfterRestart());
}

TEST_F(CachedContentTest, RejectsUnsafePathsImmediately) {
  BundleRequest request = CreateRequest("client");
  // The first two paths lead out of the cache folder, the next two name the folder itself, and the
  // last one would overwrite the list of cached files.
  for (const char* unsafePath : {"../../escape", "/etc/passwd", "", "a/..", "vdcs_content.data"}) {
    request.Path = unsafePath;
    _provider->RequestContent(request);
    EXPECT_THAT(TakeResults(), ElementsAre("client failed"));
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
  // The CDN is a folder on the disk here, so the address becomes the path of the file written
  // above.
  BundleRequest request = CreateRequest("client", {_folder.string() + "/shipped/"});
  EXPECT_THAT(SendAndTakeResults(request), ElementsAre("client failed"));
  request.AllowsLocalFile = true;
  EXPECT_THAT(SendAndTakeResults(request), ElementsAre("client cached", "client received content"));
}

TEST_F(CachedContentTest, DownloadsContentAgainAfterTheGameWasKilledMeanwhile) {
  _createResponse = [this](const SentRequest&) {
    return ServerResponse{.body = _package, .end = ServerResponse::Ending::Stalled};
  };
  EXPECT_THAT(SendAndTakeResults(CreateRequest("client")), IsEmpty());
  Restart();
  const base::Path partialFile = _cacheFolder / "cup/small.unchecked.part";
  // Imitates the rest of an interrupted download. It must neither count as cached nor end up in
  // the new file, whose checksum would then be wrong.
  base::WriteFileSafely(partialFile, std::string(5000, 'x'));
  EXPECT_FALSE(_provider->ContentCached("cup/small"));

  _createResponse = [this](const SentRequest&) { return ServerResponse{.body = _package}; };
  EXPECT_THAT(SendAndTakeResults(CreateRequest("client")),
              ElementsAre("client cached", "client received content"));
}

TEST_F(CachedContentTest, DeliversContentEvenIfTheListOfCachedFilesCannotBeWritten) {
  // The list is written to this second file first. If that fails, the requester still gets its
  // content, and only a report tells of the problem.
  SimulateFullDiskFor(_cacheFolder / "vdcs_content.data.new");
  EXPECT_THAT(SendAndTakeResults(CreateRequest("client")),
              ElementsAre("client cached", "client received content"));
  EXPECT_THAT(TakeReports(), ElementsAre("write_exception: CachedContentProvider"));
}

TEST_F(CachedContentTest, DownloadsContentToMemoryIfTheDownloadedFileCannotBeWritten) {
  _createResponse = [this](const SentRequest&) {
    // The disk fills up only once the download has begun. The provider then downloads the content
    // again to memory and can still store it under its final name.
    SimulateFullDiskFor(_cacheFolder / "cup/small.unchecked.part");
    return ServerResponse{.body = _package};
  };
  EXPECT_THAT(SendAndTakeResults(CreateRequest("client")),
              ElementsAre("client cached", "client received content"));
  const std::size_t downloadsToDiskAndToMemory = 2;
  EXPECT_EQ(TakeRequestedUrls().size(), downloadsToDiskAndToMemory);
  EXPECT_EQ(base::ReadFile(_cacheFolder / "cup/small"), _package);
}

TEST_F(CachedContentTest, DeliversContentFromMemoryIfTheCacheFolderCannotBeCreated) {
  // A file with the name of the cache folder prevents its creation. The provider notices this
  // before downloading, so a single download to memory is enough.
  base::WriteFileSafely(_cacheFolder, "in its place");
  EXPECT_THAT(SendAndTakeResults(CreateRequest("client")),
              ElementsAre("client cached", "client received content"));
  EXPECT_EQ(TakeRequestedUrls().size(), 1u);
  EXPECT_FALSE(_provider->ContentCached("cup/small"));
  EXPECT_THAT(TakeReports(), testing::Contains("write_exception: cup/small"));
}

TEST_F(CachedContentTest, ContentIsOnlyCachedIfARequestAllowsIt) {
  const BundleRequest requestWithoutCache = CreateRequestWithoutCache("gallery");
  EXPECT_THAT(SendAndTakeResults(requestWithoutCache), ElementsAre("gallery received content"));
  EXPECT_FALSE(std::filesystem::exists(_cacheFolder));

  _provider->RequestContent(requestWithoutCache);
  // The gallery doesn't ask for caching, but it is told about it because the shared download is
  // stored. The preloader has no success callback and therefore adds no second line.
  EXPECT_THAT(SendAndTakeResults(CreateRequestThatOnlyFillsTheCache("preloader")),
              ElementsAre("gallery cached", "preloader cached", "gallery received content"))
      << "both requests share a download, which is cached for the preloader";
  EXPECT_TRUE(_provider->ContentCached("cup/small"));
}

TEST_F(CachedContentTest, InvalidContentIsOnlyNoticedWhenItIsOpened) {
  _createResponse = [](const SentRequest&) { return ServerResponse{.body = BytesOf("junk")}; };
  EXPECT_THAT(SendAndTakeResults(CreateRequestWithoutCache("gallery")), ElementsAre("gallery failed"));

  BundleRequest requestThatOpensNothing = CreateRequestThatOnlyFillsTheCache("preloader");
  const std::uint32_t noChecksum = 0;
  // Without a checksum and a success callback, nothing looks into the package, so even junk is
  // reported as cached.
  requestThatOpensNothing.Crc = noChecksum;
  EXPECT_THAT(SendAndTakeResults(requestThatOpensNothing), ElementsAre("preloader cached"));
}

TEST_F(CachedContentTest, ContentWithAWrongChecksumIsNotCached) {
  const std::uint32_t wrongCrc = 1;
  _provider->CacheController.CacheContent("cup/small", std::make_shared<base::Bytes>(_package), wrongCrc);
  RunFrames(2);
  EXPECT_FALSE(base::FileExists(_cacheFolder / "cup/small"));
}

}  // namespace
}  // namespace content
