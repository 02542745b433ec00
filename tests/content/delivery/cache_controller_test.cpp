/*
 * Checks how the cache writes, reads, expires and deletes files and their metadata. Store() and
 * Read() hand work to the cache, so most tests run frames before they look at the files or at the
 * texts that the callbacks collect. A second cache on the same folder stands in for a restart. The
 * slow-disk tests use real time and a pipe that holds back writing.
 */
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
      _results.emplace_back(bytes ? base::AsText(*bytes) : "failed");
    });
  }

  const base::Path _cacheFolder = _folder / "vgas_cache";
  std::optional<CacheController> _cache{std::in_place, _engine, _folder};
};

TEST_F(DeliveryCacheTest, StoresTheTagAndTheLastAccessOfEachFile) {
  Store("deep/a", "first", {"tag", 60});
  Store("deep/a", "ignored because the first one is still being written");
  EXPECT_TRUE(_cache->IsCachingResource("deep/a"));
  RunFrames(1);
  EXPECT_FALSE(_cache->IsCachingResource("deep/a"));
  // The tag shows that the second Store() was ignored, as its default metadata would have left the
  // tag empty.
  EXPECT_EQ(base::ReadText(_cacheFolder / "deep/a.vdm"),
            R"({"ETag":"tag","ExpirationSeconds":60,"LastAccessTimeUtc":"03/10/2026 10:00:00"})");
  StayInBackground(3600);
  Read("deep/a");
  Read("missing");
  RunFrames(2);
  // The missing file fails before the content requested earlier arrives, so results need not come
  // in the order of the calls.
  EXPECT_THAT(TakeResults(), ElementsAre("failed", "first"));
  EXPECT_EQ(_cache->GetCachedResourceMeta("deep/a")->LastAccessTimeUtc, "03/10/2026 11:00:00");
}

TEST_F(DeliveryCacheTest, RejectsIdsThatWouldOverwriteOtherFiles) {
  // "coord" holds the list of CDNs, and "a/../coord" and "./coord" lead to it as well. "a.vdm" is
  // where the metadata of "a" is stored.
  for (const std::string id : {"", "coord", "a.vdm", "../a", "/a", "a/../coord", "./coord", "a/", "."}) {
    Store(id, "malicious");
    EXPECT_THAT(TakeReports(), ElementsAre("invalid_value: " + id));
  }
  RunFrames(2);
  EXPECT_FALSE(std::filesystem::exists(_cacheFolder));
}

TEST_F(DeliveryCacheTest, DeletesExpiredFilesAtTheStart) {
  struct Case {
    std::string id;
    int expirationSeconds;
    bool isKept;
  };
  // After 3600 seconds, a lifetime of 3600 has ended but one of 3601 has not. Zero means no
  // expiration.
  const Case cases[]{{"expired", 3600, false},
                     {"almost expired", 3601, true},
                     {"without expiration", 0, true},
                     {"expired, but ends with the name of the CDN list, coord", 1, true},
                     {"subfolder/expired, but only the main folder is cleaned up", 1, true}};
  for (const auto& [id, expirationSeconds, isKept] : cases)
    Store(id, "content", {.ExpirationSeconds = expirationSeconds});
  StayInBackground(3600);
  // emplace() destroys the old cache first. The new one must clean up in its constructor, as no
  // frame runs before the checks.
  _cache.emplace(_engine, _folder);
  for (const auto& [id, expirationSeconds, isKept] : cases) {
    EXPECT_EQ(_cache->IsResourceCached(id), isKept) << id;
    EXPECT_EQ(base::FileExists(_cacheFolder / (id + ".vdm")), isKept) << id;
  }
}

TEST_F(DeliveryCacheTest, DeletesDamagedMetadataAndMetadataWithoutAFile) {
  base::WriteFileSafely(_cacheFolder / "a", "x");
  base::WriteFileSafely(_cacheFolder / "a.vdm", "{broken");
  base::WriteFileSafely(_cacheFolder / "b.vdm", "{}");
  // The files were written after the cache was created, so it is these calls that must delete the
  // metadata.
  EXPECT_FALSE(_cache->GetCachedResourceMeta("a") || _cache->GetCachedResourceMeta("b"));
  EXPECT_FALSE(base::FileExists(_cacheFolder / "a.vdm") || base::FileExists(_cacheFolder / "b.vdm"));
  EXPECT_THAT(TakeReports(), ElementsAre("parse_error: a"));
}

TEST_F(DeliveryCacheTest, KeepsTheOldTagIfTheNewFileCannotBeWritten) {
  Store("a", "old content", {"old tag"});
  RunFrames(1);
  // The cache writes to "a.new" first, so a failed write leaves "a" intact. The link is created
  // after the first Store() has finished, or that one would fail instead.
  SimulateFullDiskFor(_cacheFolder / "a.new");
  Store("a", "new content", {"new tag"});
  RunFrames(1);
  EXPECT_THAT(TakeReports(), ElementsAre("write_exception: a"));
  EXPECT_EQ(base::ReadText(_cacheFolder / "a"), "old content");
  // A new tag beside the old content would tell the server that no update is needed.
  EXPECT_EQ(_cache->GetCachedResourceMeta("a")->ETag, "old tag");
}

class SlowDiskTest : public DeliveryCacheTest {
 protected:
  SlowDiskTest() : DeliveryCacheTest({.hasSimulatedClock = false}) {}
  // Gives up after 5000 rounds, which take at least five seconds, without reporting an error.
  // Callers must therefore check the condition again.
  void RunInRealTimeUntil(const std::function<bool()>& condition) {
    for (int i = 0; i < 5000 && !condition(); ++i) {
      RunFrames(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  // Makes the cache write a file to a pipe. This and all later disk operations wait until the test reads from
  // the pipe.
  void BlockDisk() {
    base::MakeFolder(_cacheFolder);
    mkfifo(_pipe.c_str(), 0600);
    Store("blocked", "content");
  }
  void UnblockDisk() { base::ReadFile(_pipe); }

  const base::Path _pipe = _cacheFolder / "blocked.new";
};

TEST_F(SlowDiskTest, AReadTimesOutWithoutBlockingFramesButStillCountsAsAnAccess) {
  base::WriteFileSafely(_cacheFolder / "a", "read too late");
  BlockDisk();
  const float timeout = 0.02f;
  Read("a", timeout);
  RunInRealTimeUntil([this] { return !_results.empty(); });
  EXPECT_THAT(TakeResults(), ElementsAre("failed"));
  const bool isDiskStillBlocked = _cache->IsCachingResource("blocked");
  EXPECT_TRUE(isDiskStillBlocked);

  UnblockDisk();
  // "a" was written without metadata, so its metadata can exist only after the access has been
  // recorded.
  const auto hasRecordedAccess = [this] { return _cache->GetCachedResourceMeta("a").has_value(); };
  RunInRealTimeUntil(hasRecordedAccess);
  EXPECT_TRUE(hasRecordedAccess());
  EXPECT_THAT(TakeResults(), IsEmpty());
}

TEST_F(SlowDiskTest, AFileThatIsClearedBeforeItIsWrittenIsDeletedAfterwards) {
  BlockDisk();
  Store("cleared", "content");
  // The disk is still held up by "blocked", so the file is cleared before its writing has begun.
  _cache->ClearCachedResource("cleared");
  UnblockDisk();
  RunInRealTimeUntil([this] { return !_cache->IsCachingResource("cleared"); });
  EXPECT_FALSE(_cache->IsCachingResource("cleared"));
  EXPECT_FALSE(base::FileExists(_cacheFolder / "cleared"));
}

}  // namespace
}  // namespace content
