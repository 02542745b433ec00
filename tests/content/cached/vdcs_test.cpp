#include "base/gzip.h"
#include "content/cached/vdcs_content_provider.h"
#include "engine/content/assets.h"
#include "tests/content/clients_test.h"
#include "tests/support/made_pack.h"

namespace content {
namespace {

class VdcsTest : public ClientsTest {
 protected:
  VdcsTest() {
    _answer = [this](const SentRequest&) { return ServerResponse{.body = _bundle}; };
    Restart();
  }
  void Restart() {
    _provider.emplace(VDCSContentProvider::Services{_engine, _application, _network, _folders},
                      core::FileDataType::OpsContent, "awards");
  }
  VDCSContentRequest Asking(const std::string& who, Texts cdns = {"http://one/"}) {
    return {.Path = "cup/small",
            .Crc = base::Crc32(_bundle),
            .Cdns = std::move(cdns),
            .OnSuccess =
                [=, this](const Bundle& bundle) {
                  _heard.push_back(who + " has " + std::string(base::AsText(*bundle->Read("a"))));
                },
            .OnFailed = [=, this] { _heard.push_back(who + " failed"); },
            .OnCached = [=, this] { _heard.push_back(who + " cached"); }};
  }
  Texts Ask(VDCSContentRequest request) {
    _provider->RequestContent(std::move(request));
    RunSeconds(2);
    return TakeHeard();
  }

  const base::Bytes _bundle = test::CreatePack({{"a.txt", "gold"}});
  const core::ApplicationFolders _folders{_folder / "files"};
  const base::Path _cache = _folder / "VardimontData/resources/ops/com.vardimont.vdcs/awards";
  ENetwork _network{_engine};
  std::optional<VDCSContentProvider> _provider;
};

TEST_F(VdcsTest, AllWhoAskShareOneDownloadAndTheNextStartNeedsNone) {
  _provider->RequestContent(Asking("a"));
  VDCSContentRequest second = Asking("b", {"http://other/"});
  second.OnRegister = [this](std::uint64_t id) { _heard.push_back("id " + std::to_string(id)); };
  EXPECT_THAT(Ask(second), ElementsAre("id 2", "a cached", "b cached", "a has gold", "b has gold"));
  EXPECT_EQ(GetHeaderValue(_asked.at(0).headers, "user-agent"), "app/1.2");
  EXPECT_THAT(TakeAsked(), ElementsAre("http://one/cup/small"));

  Restart();
  _provider->RequestContent(Asking("c"));
  EXPECT_THAT(TakeHeard(), ElementsAre("c has gold"));
  base::DeleteFile(_cache / "cup/small");
  EXPECT_FALSE(_provider->ContentCached("cup/small"));
}

TEST_F(VdcsTest, StoresItsSetInTheSerializersForm) {
  Ask(Asking("a"));
  base::Bytes expected{1,  1, 0, 1, 0, 19, 0, 0,   0,   5, 0, 24, 0, 0, 0,
                       13, 0, 0, 0, 1, 1,  1, 209, 208, 1, 1, 0,  9, 0};
  for (const char c : std::string("cup/small")) expected.push_back(static_cast<std::uint8_t>(c));
  EXPECT_EQ(base::ReadFile(_cache / "vdcs_content.data"), expected);

  _provider->InvalidateContent("cup/small");
  EXPECT_FALSE(_provider->ContentCached("cup/small"));
  RunFrames(2);
  EXPECT_FALSE(base::FileExists(_cache / "cup/small"));
  EXPECT_EQ(base::ReadFile(_cache / "vdcs_content.data")->size(), 27u);
  EXPECT_THAT(TakeReports(), IsEmpty());

  base::WriteFileSafely(_cache / "vdcs_content.data", "");
  Restart();
  EXPECT_EQ(_analytics.last.ToText(),
            R"({"module":"vdcs","version":"1.1.2","source":"vdcs","reason":"no_data",)"
            R"("object":"CachedContentProvider","message":"data is null or empty"})");
}

TEST_F(VdcsTest, ABadCdnIsPassedOverAndCannotSpoilTheNextOnesFile) {
  struct Case {
    ServerResponse bad;
    bool hasCrc;
    Texts reports;
  };
  for (const Case& each : {Case{{.status = 400}, true, {}},
                           Case{{.body = _bundle, .end = ServerResponse::Ending::Truncated}, true, {}},
                           Case{{.body = BytesOf("junk")}, true, {"parse_error: cup/small"}},
                           Case{{.body = BytesOf("junk")}, false, {"read_exception: cup/small"}}}) {
    _answer = [&](const SentRequest& request) {
      return request.address.starts_with("http://bad") ? each.bad : ServerResponse{.body = _bundle};
    };
    VDCSContentRequest request = Asking("a", {"http://bad/", "http://good/"});
    request.OnCached = nullptr;
    if (!each.hasCrc) request.Crc = 0, _log.Expect("no package");
    EXPECT_THAT(Ask(request), ElementsAre("a has gold"));
    EXPECT_EQ(TakeReports(), each.reports);
    Restart();
    EXPECT_TRUE(_provider->ContentCached("cup/small"));
    _provider->InvalidateContent("cup/small");
  }
}

TEST_F(VdcsTest, FailsInsideTheCallWithoutACdnANetworkOrASafePath) {
  VDCSContentRequest request = Asking("a");
  for (const char* path : {"../../escape", "/etc/passwd", "", "a/..", "vdcs_content.data"}) {
    request.Path = path;
    _provider->RequestContent(request);
    EXPECT_THAT(TakeReports(), ElementsAre(std::string("invalid_value: ") + path));
  }
  _provider->RequestContent(Asking("a", {}));
  SetOnline(false);
  _provider->RequestContent(Asking("a", {"http://one/", "http://two/"}));
  EXPECT_EQ(TakeHeard(), Texts(7, "a failed"));
}

TEST_F(VdcsTest, ReadsAFolderOnlyWhenTheGameNamesIt) {
  base::WriteFileSafely(_folder / "shipped/cup/small", _bundle);
  VDCSContentRequest request = Asking("a", {_folder.string() + "/shipped/"});
  EXPECT_THAT(Ask(request), ElementsAre("a failed"));
  request.AllowsLocalFile = true;
  EXPECT_THAT(Ask(request), ElementsAre("a cached", "a has gold"));
}

TEST_F(VdcsTest, AfterAKillInMidDownloadOrAFullDiskTheNextTryWorks) {
  _answer = [this](const SentRequest&) {
    return ServerResponse{.body = _bundle, .end = ServerResponse::Ending::Stalled};
  };
  EXPECT_THAT(Ask(Asking("a")), IsEmpty());
  Restart();
  // Simulate the partial file that remains when the game is killed during a download.
  base::WriteFileSafely(_cache / "cup/small.unchecked.part", std::string(5000, 'x'));
  EXPECT_FALSE(_provider->ContentCached("cup/small"));

  _answer = [this](const SentRequest&) { return ServerResponse{.body = _bundle}; };
  FillDiskAt(_cache / "vdcs_content.data.new");
  EXPECT_THAT(Ask(Asking("a")), ElementsAre("a cached", "a has gold"));
  EXPECT_THAT(TakeReports(), ElementsAre("write_exception: CachedContentProvider"));
  Restart();
  _answer = [this](const SentRequest&) {
    FillDiskAt(_cache / "cup/small.unchecked.part");
    return ServerResponse{.body = _bundle};
  };
  TakeAsked();
  EXPECT_THAT(Ask(Asking("a")), ElementsAre("a cached", "a has gold")) << "from memory";
  EXPECT_EQ(TakeAsked().size(), 2u);
  EXPECT_EQ(base::ReadFile(_cache / "cup/small"), _bundle);
}

TEST_F(VdcsTest, WithoutAFolderEachIsDownloadedOnceAndShownFromMemory) {
  base::WriteFileSafely(_cache, "in its place");
  EXPECT_THAT(Ask(Asking("a")), ElementsAre("a cached", "a has gold"));
  EXPECT_EQ(TakeAsked().size(), 1u);
  EXPECT_FALSE(_provider->ContentCached("cup/small"));
  EXPECT_THAT(TakeReports(), testing::Contains("write_exception: cup/small"));
}

TEST_F(VdcsTest, OnlyThoseWhoAcceptTheCacheFillIt) {
  VDCSContentRequest uncached = Asking("a");
  uncached.CacheAvailable = false;
  EXPECT_THAT(Ask(uncached), ElementsAre("a has gold"));
  EXPECT_FALSE(std::filesystem::exists(_cache));

  VDCSContentRequest silent = Asking("b");
  silent.OnSuccess = nullptr;
  _provider->RequestContent(uncached);
  EXPECT_THAT(Ask(silent), ElementsAre("a cached", "b cached", "a has gold"));
  EXPECT_TRUE(_provider->ContentCached("cup/small"));

  // A request without an `OnSuccess` callback only fills the cache. The content is never opened, so even an
  // invalid bundle isn't an error.
  _answer = [](const SentRequest&) { return ServerResponse{.body = BytesOf("junk")}; };
  EXPECT_THAT(Ask(uncached), ElementsAre("a failed"));
  silent.Path = "other";
  silent.Crc = 0;
  EXPECT_THAT(Ask(silent), ElementsAre("b cached"));
  _provider->CacheController.CacheContent("third", std::make_shared<base::Bytes>(_bundle), 1);
  RunFrames(2);
  EXPECT_FALSE(base::FileExists(_cache / "third"));
}

}  // namespace
}  // namespace content
