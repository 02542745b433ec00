/*
 * Tests a package cache on real files, a download that moves on to the next CDN after a failure,
 * and the list that selects a CDN. The cache writes a package at once or stages it in a file
 * beside the current one until ApplyUpdates. Each change copies the registry to `_storedRegistry`,
 * from which Restart builds a new cache over the same files. The fail-over tests put starts,
 * cancellations and the outcome into `_log`, so one string shows their order.
 */
#include <gmock/gmock.h>

#include "content/packages/fail_over.h"
#include "content/packages/package_cache.h"
#include "tests/core/temporary_folder.h"

namespace content {
namespace {

using base::AsBytes;
using testing::ElementsAre;

class PackageCacheTest : public testing::Test {
 protected:
  PackageCacheTest() { Restart(); }
  // Recreates the cache from the stored registry, as if the game had been restarted.
  void Restart(bool keepsFailedUpdates = false) {
    _cache.emplace(
        PackageCache::Settings{.Folder = _folder.path / "packs", .KeepsFailedUpdates = keepsFailedUpdates},
        _storedRegistry);
    // The subscriptions belong to one cache, so each new cache needs its own.
    _changedSubscription = _cache->Changed.Subscribe([this] { _storedRegistry = _cache->Registry(); });
    _failedSubscription =
        _cache->Failed.Subscribe([this](auto step, auto&, auto&) { _failures.push_back(step); });
  }
  // Returns each file as "name=content".
  std::set<std::string> ListFilesWithContent() const {
    std::set<std::string> files;
    // Searches the whole temporary folder, not just "packs", so files outside the cache appear
    // too, as "../save=...". The set sorts them, which gives the tests a fixed order.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(_folder.path))
      if (entry.is_regular_file())
        files.insert(entry.path().lexically_relative(_folder.path / "packs").string() + "=" +
                     *base::ReadText(entry));
    return files;
  }

  // Members are destroyed in reverse order: the subscriptions end before the cache, and the cache
  // before its folder.
  core::TemporaryFolder _folder;
  PackageRegistry _storedRegistry;
  std::optional<PackageCache> _cache;
  std::vector<PackageCache::Step> _failures;
  base::Subscription _changedSubscription, _failedSubscription;
};

TEST_F(PackageCacheTest, KeepsOnlyTheNewestStagedVersionOfEachPackage) {
  _cache->Save({"Banner/7", "1"}, AsBytes("one"));
  _cache->Stage({"Banner/7", "2"}, AsBytes("two"));
  // The newest version is the one staged last; numbers aren't compared. Colon and slash become
  // underscores in the file name, so ".." can't act as a folder.
  _cache->Stage({"Banner/7", "10:00/.."}, AsBytes("three"));
  _cache->Stage({"Banner/8", "1"}, AsBytes("other"));
  EXPECT_THAT(ListFilesWithContent(),
              ElementsAre("Banner/7=one", "Banner/7_10_00_..=three", "Banner/8_1=other"));
}

TEST_F(PackageCacheTest, AppliesTheSelectedStagedVersionsAfterARestart) {
  _cache->Save({"Banner/7", "1"}, AsBytes("one"));
  _cache->Stage({"Banner/7", "2", {{"award", "5"}}}, AsBytes("two"));
  _cache->Stage({"Banner/8", "1"}, AsBytes("other"));
  // A restart alone applies nothing: version 1 stays current.
  Restart();
  EXPECT_EQ(_cache->Find("Banner/7")->Version, "1");

  _cache->ApplyUpdates([](const CachedPackage& package) { return package.Name == "Banner/7"; });
  Restart();
  EXPECT_THAT(ListFilesWithContent(), ElementsAre("Banner/7=two", "Banner/8_1=other"));
  EXPECT_EQ(_cache->Find("Banner/7")->Notes.at("award"), "5");
  // A package that is only staged doesn't count as present.
  EXPECT_FALSE(_cache->Has("Banner/8"));
  _cache->ApplyUpdates();
  EXPECT_TRUE(_cache->Has("Banner/8"));
  EXPECT_THAT(_storedRegistry.Staged, ElementsAre());
}

TEST_F(PackageCacheTest, ADownloadedVersionReplacesTheStagedOne) {
  const CachedPackage stagedPackage{"a", "2"}, downloadedPackage{"a", "3"};
  _cache->Stage(stagedPackage, AsBytes("two"));
  // SaveDownloaded takes no content. It expects the download to have written the file to the
  // staged path already.
  EXPECT_FALSE(_cache->SaveDownloaded(downloadedPackage)) << "the file is missing";
  base::WriteFileSafely(_cache->StagedPathOf(downloadedPackage), "three");
  EXPECT_TRUE(_cache->SaveDownloaded(downloadedPackage));
  _cache->ApplyUpdates();
  EXPECT_THAT(ListFilesWithContent(), ElementsAre("a=three"));
}

TEST_F(PackageCacheTest, KeepsTheOldVersionIfTheStagedFileIsMissing) {
  _cache->Save({"a", "1"}, AsBytes("one"));
  _cache->Stage({"a", "2"}, AsBytes("two"));
  base::DeleteFile(_cache->StagedPathOf({"a", "2"}));
  // The order matters: the first round keeps the failed entry, so the second still has one to
  // drop.
  for (const bool keepsFailedUpdates : {true, false}) {
    Restart(keepsFailedUpdates);
    _cache->ApplyUpdates();
    EXPECT_EQ(_storedRegistry.Staged.size(), keepsFailedUpdates ? 1u : 0u);
    EXPECT_EQ(_cache->Find("a")->Version, "1");
  }
  // The registry still lists "a", so Has must look at the file as well.
  base::DeleteFile(_cache->PathOf("a"));
  EXPECT_FALSE(_cache->Has("a"));
}

TEST_F(PackageCacheTest, APackageThatCannotBeWrittenChangesNothing) {
  _cache->Save({"a", "1"}, AsBytes("one"));
  // Lies beside "packs", exactly where the name "../save" leads.
  base::WriteFileSafely(_folder.path / "save", "the player's");
  EXPECT_FALSE(_cache->Save({"../save", "1"}, AsBytes("x")));
  EXPECT_FALSE(_cache->Stage({"../save", "1"}, AsBytes("x")));
  // "a" is already a file, so no folder of that name can be created.
  EXPECT_FALSE(_cache->Save({"a/below a file", "1"}, AsBytes("x")));
  using enum PackageCache::Step;
  EXPECT_THAT(_failures, ElementsAre(Write, Stage, Write));
  EXPECT_EQ(_storedRegistry.Current.size(), 1u);
  EXPECT_THAT(ListFilesWithContent(), ElementsAre("../save=the player's", "a=one"));
}

TEST_F(PackageCacheTest, RemovesPackagesButNoFilesOutsideItsFolder) {
  base::WriteFileSafely(_folder.path / "save", "the player's");
  _cache->Save({"a", "1"}, AsBytes("one"));
  // A registry with an outside path, a duplicate and a package without a file. Of the two entries
  // for "a", the later one has to remain.
  _storedRegistry.Current = {{"../save", "1"}, {"a", "0"}, {"a", "1"}, {"b", "1"}};
  Restart();
  _cache->Stage({"b", "2"}, AsBytes("two"));
  // The condition also selects "../save": its entry goes but its file stays. For "b" the staged
  // file has to be deleted as well.
  _cache->RemoveIf([](const CachedPackage& package) { return package.Name != "a"; });
  EXPECT_THAT(ListFilesWithContent(), ElementsAre("../save=the player's", "a=one"));
  EXPECT_THAT(_storedRegistry.Current, ElementsAre(CachedPackage{"a", "1"}));
}

class FailOverTest : public testing::Test {
 protected:
  // A download from "broken" fails immediately. Others end when the test calls the function in `_finish`.
  base::Subscription StartDownload(const std::string& cdn, FailOver::OnDone done) {
    _log += "start " + cdn + ", ";
    // Here `done` runs before StartDownload has returned, so the FailOver doesn't have the
    // subscription yet.
    if (cdn == "broken") done(false);
    _finish[cdn] = std::move(done);
    // The FailOver also disposes of a download that has ended, so "cancel" appears in the log
    // after successes and failures too.
    return base::Subscription([this, cdn] {
      if (cdn != "broken") _log += "cancel " + cdn + ", ";
    });
  }
  void Start(const std::vector<std::string>& cdns) {
    _failOver->Start(
        cdns, [this](const std::string& cdn, auto done) { return StartDownload(cdn, std::move(done)); },
        [this](bool isSuccess) { _log += isSuccess ? "success" : "failure"; });
  }

  std::string _log;
  std::map<std::string, FailOver::OnDone> _finish;
  // Held by pointer so that a callback can destroy it.
  std::unique_ptr<FailOver> _failOver = std::make_unique<FailOver>();
};

TEST_F(FailOverTest, TriesTheCdnsInOrderUntilOneSucceeds) {
  Start({"broken", "a", "b", "unused"});
  _finish["a"](false);
  _finish["a"](true);  // too late: this download has already failed
  EXPECT_TRUE(_failOver->IsRunning());
  _finish["b"](true);
  EXPECT_EQ(_log, "start broken, start a, cancel a, start b, cancel b, success");
}

TEST_F(FailOverTest, FailsImmediatelyWithoutCdns) {
  Start({});
  EXPECT_EQ(_log, "failure");
}

TEST_F(FailOverTest, IgnoresADownloadAfterAnAbort) {
  Start({"a", "b"});
  _failOver->Abort();
  _finish["a"](false);
  // Neither an outcome nor a start of "b" follows the abort.
  EXPECT_EQ(_log, "start a, cancel a, ");
}

TEST_F(FailOverTest, CanBeDestroyedByItsCallback) {
  _failOver->Start(
      {"broken", "broken"},
      [this](const std::string& cdn, auto done) { return StartDownload(cdn, std::move(done)); },
      [this](bool isSuccess) {
        // Both downloads fail at once, so this runs while Start is still on the call stack. The
        // lambda uses its captured `this` after the reset, so the FailOver must not destroy the
        // running callback along with itself.
        _failOver.reset();
        _log += isSuccess ? "success" : "failure";
      });
  EXPECT_EQ(_log, "start broken, start broken, failure");
}

TEST(CdnList, SelectsTheCdnsInTurn) {
  CdnList list{"hash", {"A", "B", "C"}};
  std::string selectedCdns;
  for (int i = 0; i < 5; ++i) {
    selectedCdns += *list.Current();
    list.SelectNextCdn();
  }
  // Five selections from three CDNs wrap around after "C".
  EXPECT_EQ(selectedCdns, "ABCAB");
  // An index without any CDNs must give no value instead of reading past the end.
  const CdnList emptyList{.CdnIndex = 3};
  EXPECT_FALSE(emptyList.Current());
}

TEST(CdnList, ANewListKeepsTheSelectedCdnUnlessItWasTheFirstOne) {
  struct Case {
    int selectedIndex;
    std::vector<std::string> newCdns;
    const char* expectedCdn;
  };
  const int indexOfA = 0, indexOfC = 2;
  // "C" stays selected although its index moves from 2 to 1. If it is gone, the first new CDN is
  // used. "A" was at index 0, so the list starts again with "B" although "A" is still in it.
  for (const auto& [selectedIndex, newCdns, expectedCdn] :
       {Case{indexOfC, {"A", "C"}, "C"}, Case{indexOfC, {"B", "A"}, "B"}, Case{indexOfA, {"B", "A"}, "B"}}) {
    CdnList list{.CdnHash = "old", .Cdn = {"A", "B", "C"}, .CdnIndex = selectedIndex};
    list.Replace(newCdns, "new");
    EXPECT_EQ(list.Current(), expectedCdn);
  }
}

TEST(CdnList, AddressesContainOneSlashAfterTheCdn) {
  for (const char* cdn : {"http://a", "http://a/"}) EXPECT_EQ(JoinAddress(cdn, "b/c"), "http://a/b/c");
}

}  // namespace
}  // namespace content
