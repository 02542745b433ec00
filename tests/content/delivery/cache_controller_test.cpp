#include "content/delivery/cache_controller.h"

#include <sys/stat.h>

#include <thread>

#include "tests/content/clients_test.h"

namespace content {
namespace {

class DeliveryCacheTest : public ClientsTest {
 protected:
  using ClientsTest::ClientsTest;
  void Store(const std::string& id, std::string_view content, CachedResourceMeta meta = {}) {
    _cache->CacheResource(id, std::make_shared<base::Bytes>(BytesOf(content)), std::move(meta));
  }
  void Read(const std::string& id, float timeout = 0) {
    _cache->ProvideResourceAsBytesArray(id, timeout, [this](SharedBytes bytes) {
      _heard.emplace_back(bytes ? base::AsText(*bytes) : "failed");
    });
  }

  const base::Path _files = _folder / "vgas_cache";
  std::optional<CacheController> _cache{std::in_place, _engine, _folder};
};

TEST_F(DeliveryCacheTest, WritesOnceAndKeepsAMetaBesideTheFile) {
  Store("deep/a", "first", {"tag", 60});
  Store("deep/a", "dropped");
  EXPECT_TRUE(_cache->IsCachingResource("deep/a"));
  RunFrames(1);
  EXPECT_FALSE(_cache->IsCachingResource("deep/a"));
  EXPECT_EQ(base::ReadText(_files / "deep/a.vdm"),
            R"({"ETag":"tag","ExpirationSeconds":60,"LastAccessTimeUtc":"03/10/2026 10:00:00"})");
  StayInBackground(3600);
  Read("deep/a");
  Read("missing");
  RunFrames(2);
  EXPECT_THAT(TakeHeard(), ElementsAre("failed", "first"));
  EXPECT_EQ(_cache->GetCachedResourceMeta("deep/a")->LastAccessTimeUtc, "03/10/2026 11:00:00");
}

TEST_F(DeliveryCacheTest, RefusesIdsThatWouldHitOtherFiles) {
  for (const std::string id : {"", "coord", "a.vdm", "../a", "/a", "a/../coord", "./coord", "a/", "."}) {
    Store(id, "evil");
    EXPECT_THAT(TakeReports(), ElementsAre("invalid_value: " + id));
  }
  RunFrames(2);
  EXPECT_FALSE(std::filesystem::exists(_files));
}

TEST_F(DeliveryCacheTest, AStartRemovesWhatHasExpired) {
  const std::tuple<const char*, int, bool> cases[]{{"due", 3600, false},
                                                   {"early", 3601, true},
                                                   {"lasting", 0, true},
                                                   {"xcoord", 1, true},
                                                   {"deep/a", 1, true}};
  for (const auto& [id, seconds, stays] : cases) Store(id, "x", {.ExpirationSeconds = seconds});
  StayInBackground(3600);
  _cache.emplace(_engine, _folder);
  for (const auto& [id, seconds, stays] : cases) {
    EXPECT_EQ(_cache->IsResourceCached(id), stays) << id;
    EXPECT_EQ(base::FileExists(_files / (std::string(id) + ".vdm")), stays) << id;
  }
}

TEST_F(DeliveryCacheTest, AMetaThatIsBrokenOrAloneIsDeleted) {
  base::WriteFileSafely(_files / "a", "x");
  base::WriteFileSafely(_files / "a.vdm", "{broken");
  base::WriteFileSafely(_files / "b.vdm", "{}");
  EXPECT_FALSE(_cache->GetCachedResourceMeta("a") || _cache->GetCachedResourceMeta("b"));
  EXPECT_FALSE(base::FileExists(_files / "a.vdm") || base::FileExists(_files / "b.vdm"));
  EXPECT_THAT(TakeReports(), ElementsAre("parse_error: a"));
}

TEST_F(DeliveryCacheTest, ANewTagNeverStandsOnOldBytes) {
  Store("a", "old", {"old"});
  RunFrames(1);
  FillDiskAt(_files / "a.new");
  Store("a", "new", {"new"});
  RunFrames(1);
  EXPECT_THAT(TakeReports(), ElementsAre("write_exception: a"));
  EXPECT_EQ(base::ReadText(_files / "a"), "old");
  EXPECT_EQ(_cache->GetCachedResourceMeta("a")->ETag, "old");
}

class SlowDiskTest : public DeliveryCacheTest {
 protected:
  SlowDiskTest() : DeliveryCacheTest({.hasSimulatedClock = false}) {}
  void RunInRealTimeUntil(const std::function<bool()>& isSo) {
    for (int i = 0; i < 5000 && !isSo(); ++i) {
      RunFrames(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
};

// The cache writes "b" to a pipe instead of a file, so writing blocks until the test reads from the pipe.
TEST_F(SlowDiskTest, HoldsUpNoFrameAndAReadIsAnsweredOnce) {
  base::WriteFileSafely(_files / "a", "late");
  mkfifo((_files / "b.new").c_str(), 0600);
  Store("b", "x");
  Store("c", "broken");
  _cache->ClearCachedResource("c");
  Read("a", 0.02f);
  RunInRealTimeUntil([this] { return !_heard.empty(); });
  EXPECT_TRUE(_cache->IsCachingResource("b"));

  base::ReadFile(_files / "b.new");
  RunInRealTimeUntil([this] { return _cache->GetCachedResourceMeta("a").has_value(); });
  EXPECT_TRUE(_cache->GetCachedResourceMeta("a"));  // the read timed out, but still counts as an access
  EXPECT_THAT(TakeHeard(), ElementsAre("failed"));
  EXPECT_FALSE(base::FileExists(_files / "c"));
}

}  // namespace
}  // namespace content
