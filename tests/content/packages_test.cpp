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
  // Recreates the cache from the stored registry, as after a restart of the game.
  void Restart(bool keepsFailedUpdates = false) {
    _cache.emplace(
        PackageCache::Settings{.Folder = _folder.path / "packs", .KeepsFailedUpdates = keepsFailedUpdates},
        _stored);
    _storing = _cache->Changed.Subscribe([this] { _stored = _cache->Registry(); });
    _failing = _cache->Failed.Subscribe([this](auto step, auto&, auto&) { _failures.push_back(step); });
  }
  // Returns each file as "name=content".
  std::set<std::string> Files() const {
    std::set<std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(_folder.path))
      if (entry.is_regular_file())
        files.insert(entry.path().lexically_relative(_folder.path / "packs").string() + "=" +
                     *base::ReadText(entry));
    return files;
  }

  core::TemporaryFolder _folder;
  PackageRegistry _stored;
  std::optional<PackageCache> _cache;
  std::vector<PackageCache::Step> _failures;
  base::Subscription _storing, _failing;
};

TEST_F(PackageCacheTest, TheNewestStagedVersionWaitsThroughARestartUntilItIsApplied) {
  _cache->Save({"Banner/7", "1"}, AsBytes("one"));
  _cache->Stage({"Banner/7", "2"}, AsBytes("two"));
  _cache->Stage({"Banner/7", "10:00/..", {{"award", "5"}}}, AsBytes("three"));
  _cache->Stage({"Banner/8", "1"}, AsBytes("other"));
  EXPECT_THAT(Files(), ElementsAre("Banner/7=one", "Banner/7_10_00_..=three", "Banner/8_1=other"));
  Restart();
  EXPECT_EQ(_cache->Find("Banner/7")->Version, "1");

  _cache->ApplyUpdates([](const CachedPackage& each) { return each.Name == "Banner/7"; });
  Restart();
  EXPECT_THAT(Files(), ElementsAre("Banner/7=three", "Banner/8_1=other"));
  EXPECT_EQ(_cache->Find("Banner/7")->Notes.at("award"), "5");
  EXPECT_FALSE(_cache->Has("Banner/8"));
  _cache->ApplyUpdates();
  EXPECT_TRUE(_cache->Has("Banner/8"));
  EXPECT_THAT(_stored.Staged, ElementsAre());
}

TEST_F(PackageCacheTest, ADownloadInUseOutdatesWhatWasStaged) {
  _cache->Stage({"a", "2"}, AsBytes("two"));
  EXPECT_FALSE(_cache->SaveDownloaded({"a", "3"}));
  base::WriteFileSafely(_cache->StagedPathOf({"a", "3"}), "three");
  EXPECT_TRUE(_cache->SaveDownloaded({"a", "3"}));
  _cache->ApplyUpdates();
  EXPECT_THAT(Files(), ElementsAre("a=three"));
}

TEST_F(PackageCacheTest, VanishedFilesCountAsMissingAndLeaveTheOldVersion) {
  _cache->Save({"a", "1"}, AsBytes("one"));
  _cache->Stage({"a", "2"}, AsBytes("two"));
  base::DeleteFile(_cache->StagedPathOf({"a", "2"}));
  for (const bool keeps : {true, false}) {
    Restart(keeps);
    _cache->ApplyUpdates();
    EXPECT_EQ(_stored.Staged.size(), keeps ? 1u : 0u);
    EXPECT_EQ(_cache->Find("a")->Version, "1");
  }
  base::DeleteFile(_cache->PathOf("a"));
  EXPECT_FALSE(_cache->Has("a"));
}

TEST_F(PackageCacheTest, WhatCannotBeWrittenChangesNothing) {
  _cache->Save({"a", "1"}, AsBytes("one"));
  base::WriteFileSafely(_folder.path / "save", "the player's");
  EXPECT_FALSE(_cache->Save({"../save", "1"}, AsBytes("x")));
  EXPECT_FALSE(_cache->Stage({"../save", "1"}, AsBytes("x")));
  EXPECT_FALSE(_cache->Save({"a/below", "1"}, AsBytes("x")));
  using enum PackageCache::Step;
  EXPECT_THAT(_failures, ElementsAre(Write, Stage, Write));
  EXPECT_EQ(_stored.Current.size(), 1u);

  _stored.Current = {{"../save", "1"}, {"a", "0"}, {"a", "1"}, {"b", "1"}};
  Restart();
  _cache->Stage({"b", "2"}, AsBytes("two"));
  _cache->RemoveIf([](const CachedPackage& each) { return each.Name != "a"; });
  EXPECT_THAT(Files(), ElementsAre("../save=the player's", "a=one"));
  EXPECT_THAT(_stored.Current, ElementsAre(CachedPackage{"a", "1"}));
}

TEST(FailOver, TriesInOrderUntilOneIsGoodAndEndsWhatItGaveUp) {
  std::string heard;
  std::map<std::string, FailOver::OnDone> waiting;
  const auto attempt = [&](const std::string& cdn, FailOver::OnDone done) {
    heard += cdn;
    if (cdn == "x") done(false);
    waiting[cdn] = std::move(done);
    return base::Subscription([&heard, cdn] { heard += cdn == "x" ? "" : "-" + cdn; });
  };
  const auto note = [&](bool isGood) { heard += isGood ? "!" : "?"; };
  auto run = std::make_unique<FailOver>();
  run->Start({"x", "a", "b", "c"}, attempt, note);
  waiting["a"](false);
  waiting["a"](true);  // too late: this attempt has already failed
  EXPECT_TRUE(run->IsRunning());
  waiting["b"](true);
  EXPECT_EQ(std::exchange(heard, ""), "xa-ab-b!");

  run->Start({}, attempt, note);
  run->Start({"a", "b"}, attempt, note);
  run->Abort();
  waiting["a"](false);
  run->Start({"x", "x"}, attempt, [&](bool isGood) { run.reset(), note(isGood); });
  EXPECT_EQ(heard, "?a-axx?");
}

TEST(CdnList, GoesRoundAndKeepsItsPlaceInANewList) {
  CdnList list{"old", {"A", "B", "C"}};
  std::string used;
  for (int failure = 0; failure < 5; ++failure, list.SelectNextCdn()) used += *list.Current();
  EXPECT_EQ(used, "ABCAB");
  for (const auto& [cdns, current] :
       {std::pair{std::vector<std::string>{"A", "C"}, "C"}, {{"A", "B"}, "A"}, {{"B", "A"}, "B"}}) {
    list.Replace(cdns, "new");
    EXPECT_EQ(list.Current(), current);
  }
  EXPECT_FALSE(CdnList{.CdnIndex = 3}.Current());
  for (const char* cdn : {"http://a", "http://a/"}) EXPECT_EQ(JoinAddress(cdn, "b/c"), "http://a/b/c");
}

}  // namespace
}  // namespace content
