// Tests how seasonal events download their configuration and packs, and what happens if these are invalid.
#include "base/text.h"
#include "engine/draw/picture.h"
#include "features/seasons/content/resource_manager.h"
#include "tests/features/seasons/module.h"
#include "tests/support/made_pack.h"

namespace seasons {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct SeasonsDownloads : test::SeasonsModule {
  base::Path GetPackFolder() const { return _folder / "VardimontData/resources/ops/com.vardimont.liveops"; }
  bool IsReady() const { return _controller->CurrentEvent() && GetEvent().CanShowFullUi(); }
  LiveOpsEventConfig MakeEventWithLevels(const std::string& url, const char* version) {
    LiveOpsEventConfig event = MakeEvent(1);
    event.level_pack->url = url;
    event.level_pack->updated_at = version;
    return event;
  }
  // Runs the game for `seconds` seconds. Returns the times at which it requested an address that starts with
  // `addressStart`, in seconds since the call, rounded down to multiples of 10.
  std::vector<int> GetRequestTimes(std::string_view addressStart, int seconds) {
    std::vector<int> times;
    for (int second = 0; second < seconds; second += 10) {
      RunSeconds(10);
      for (const std::string& address : TakeRequests())
        if (address.starts_with(addressStart)) times.push_back(second);
    }
    return times;
  }
};

TEST_F(SeasonsDownloads, ConfigurationIsRequestedBeforePacks) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  EXPECT_THAT(TakeRequests(), ElementsAre("api/event?banner_type=standard", "api/coord", "a/banner",
                                          "a/resources", "a/texts", "a/levels"));
}

TEST_F(SeasonsDownloads, RequestsHaveExpectedHeaders) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  engine::Headers& configHeaders = _requests.at(0).headers;
  EXPECT_EQ(configHeaders["etag"], "new");
  EXPECT_EQ(configHeaders["x-vard-eaid"], "7");
  EXPECT_EQ(configHeaders["x-vard-module-version"], "3.0.6");
  engine::Headers& packHeaders = _requests.at(2).headers;
  EXPECT_EQ(packHeaders["keep-alive"], "timeout=180, max=1000");
}

TEST_F(SeasonsDownloads, DownloadedPacksAreReported) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  EXPECT_THAT(TakeReports("liveops_package_download_success", {"category", "url", "disk_space"}),
              ElementsAre("banner banner 100", "resources resources 100", "localization texts 100",
                          "levels levels 100"));
  EXPECT_THAT(TakeReports("liveops_download_success", {"id", "uid", "module_ver"}),
              ElementsAre("trail_1 1 3.0.6"));
}

TEST_F(SeasonsDownloads, WaitingEventReportsItsCompletedSteps) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  EXPECT_THAT(TakeReports("liveops_state", {"state", "message"}),
              ElementsAre("new", "wait pass_conditions", "wait selected,pass_conditions",
                          "wait selected,download_banner,validate_banner,pass_conditions", testing::_,
                          testing::_, "active"));
}

TEST_F(SeasonsDownloads, DownloadedPacksAreReadyAtNextStart) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  EXPECT_TRUE(base::FileExists(GetPackFolder() / "LevelsPack/1.vdr"));
  EXPECT_EQ(_controller->GetPackFileByEventId(1, LiveOpsResourceType::ResourcePack),
            GetPackFolder() / "ResourcePack/1");
  StartController();
  EXPECT_TRUE(IsReady()) << "without waiting";
}

TEST_F(SeasonsDownloads, NextStartRequestsOnlyConfigurationAndNamesSeenEvent) {
  constexpr int SeenEvent = 1;
  SetServerEvents({MakeEvent(SeenEvent)});
  StartAndDownload();
  MarkBannerAsSeen();
  TakeRequests();
  StartController();
  RunSeconds(1);
  EXPECT_FALSE(_requests.at(0).headers.contains("etag")) << "only a new player's first request has it";
  EXPECT_THAT(TakeRequests(),
              ElementsAre(base::Format("api/event?cached={0}&banner_type=standard", SeenEvent)));
}

TEST_F(SeasonsDownloads, FailedConfigurationRequestIsRetriedFourTimesAndInNextSession) {
  _failures["api/event"] = 503;
  StartController();
  EXPECT_THAT(GetRequestTimes("api/event", 900), ElementsAre(0, 30, 90, 210, 510));
  EXPECT_THAT(TakeReports("liveops_download_error", {"uid", "reason"}), ElementsAre("-1 config_error"));
  _failures.clear();
  SetServerEvents({MakeEvent(1)});
  _player.SessionChanged.Invoke();
  StartNewSession();
  EXPECT_EQ(std::ranges::count(TakeRequests(), "api/event?banner_type=standard"), 1)
      << "two sessions began, but the first request hasn't ended yet";
  EXPECT_TRUE(IsReady());
}

TEST_F(SeasonsDownloads, InvalidResponsesKeepStoredConfiguration) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  CompleteLevels({"1"});
  for (const char* response : {"<html>", R"({"content": [{"id": "x"}]})", "null", ""}) {
    _configResponse = response;
    Restart();
    Restart();
    EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Unlocked, Locked))
        << "the second start reads what the first one has stored after the response " << response;
  }
  EXPECT_EQ(TakeReports("liveops_download_error", {}).size(), 4U);
}

TEST_F(SeasonsDownloads, UnchangedConfigurationIsNotAnError) {
  constexpr int NotModified = 304;
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  _failures["api/event"] = NotModified;
  Restart();
  EXPECT_TRUE(IsReady());
  EXPECT_THAT(TakeReports("liveops_download_error", {}), IsEmpty());
}

TEST_F(SeasonsDownloads, InvalidEventsAreReportedAndSkipped) {
  LiveOpsEventConfig eventWithInvalidVersion = MakeEvent(2);
  eventWithInvalidVersion.level_pack->updated_at = "yesterday";
  const LiveOpsEventConfig eventWithInvalidCondition = MakeEvent(3, {{"levels_need", "many"}});
  SetServerEvents({MakeEvent(1), eventWithInvalidVersion, eventWithInvalidCondition});
  StartAndDownload();
  Restart();
  EXPECT_EQ(_controller->CurrentEventId(), 1);
  EXPECT_THAT(TakeReports("liveops_validation_error", {"uid", "reason", "message"}),
              ElementsAre("2 3 updated_at", "3 3 levels_need", "2 3 updated_at", "3 3 levels_need"));
}

TEST_F(SeasonsDownloads, PacksOfCurrentEventAreDownloadedFirst) {
  SetServerEvents({MakeEvent(1), MakeEvent(2), MakeEvent(3)});  // the last of several equal events is chosen
  StartAndDownload();
  EXPECT_THAT(TakeReports("liveops_download_success", {"uid"}), ElementsAre("3", "1", "2"));
}

TEST_F(SeasonsDownloads, PacksOfSeveralEventsAreDownloadedOnce) {
  const auto makeEventsWithSamePacks = [this](const char* levelsVersion) {
    std::vector events(3, MakeEventWithLevels("levels", levelsVersion));
    for (int index = 0; index < 3; ++index) events[static_cast<std::size_t>(index)].id = index + 1;
    return events;
  };
  SetServerEvents(makeEventsWithSamePacks(FirstVersion));
  StartAndDownload();
  EXPECT_THAT(TakeRequests(),
              ElementsAre(testing::_, "api/coord", "a/banner", "a/resources", "a/texts", "a/levels"));
  _controller->SetEventFinished(3);
  _controller->UpdateState(EndWhenTimeIsUp);
  EXPECT_TRUE(IsReady()) << "the next event can use the same packs";

  std::vector<LiveOpsEventConfig> updatedEvents = makeEventsWithSamePacks(NextVersion);
  SetServerEvents(updatedEvents);
  StartNewSession();
  EXPECT_THAT(TakeRequests(), ElementsAre(testing::_, "api/coord", "a/levels"));

  updatedEvents.front().updated_at = NextVersion;
  SetServerEvents(updatedEvents);
  StartNewSession();
  EXPECT_THAT(TakeRequests(), testing::SizeIs(1)) << "the update is waiting for the next start";
}

struct SeasonsMissingBanner : SeasonsDownloads {
  static constexpr int SecondsUntilLastRetry = 520;

  void StartWithMissingBanner() {
    _cdnResponse = R"({"content": {"api": ["https://a", "https://b/", "https://c"]}})";
    LiveOpsEventConfig currentEvent = MakeEvent(1);
    currentEvent.banner_pack->url = "missing";
    SetServerEvents({MakeEvent(2), currentEvent});
    StartAndDownload();
  }
};

TEST_F(SeasonsMissingBanner, IsRequestedFiveTimesEachTimeFromNextCdn) {
  StartWithMissingBanner();
  RunSeconds(SecondsUntilLastRetry);
  EXPECT_THAT(TakeRequests(),
              ElementsAre(testing::_, "api/coord", "a/missing", "b/missing", "c/missing", "a/missing",
                          "b/missing", "c/banner", "c/resources", "c/texts", "c/levels"));
  EXPECT_THAT(TakeReports("liveops_download_error", {"reason", "message"}),
              testing::AllOf(testing::SizeIs(5), testing::Each(testing::StartsWith("server Banner/1 404"))));
}

TEST_F(SeasonsMissingBanner, IsTriedAgainInNextSession) {
  StartWithMissingBanner();
  RunSeconds(SecondsUntilLastRetry);
  TakeRequests();
  StartNewSession();
  EXPECT_THAT(TakeRequests(), ElementsAre(testing::_, "c/missing"));
}

TEST_F(SeasonsMissingBanner, IsTriedAgainWhenPlayerWantsToSeeEvent) {
  StartWithMissingBanner();
  RunSeconds(SecondsUntilLastRetry);
  TakeRequests();
  RunSeconds(1000);
  EXPECT_THAT(TakeRequests(), IsEmpty());
  constexpr int EventThatPlayerTaps = 1;
  for (int tap = 0; tap < 2; ++tap) _controller->ResourceManager().DownloadFirst(EventThatPlayerTaps);
  const std::string_view anyAddress;
  EXPECT_THAT(GetRequestTimes(anyAddress, 100), ElementsAre(0, 30, 90));
}

TEST_F(SeasonsDownloads, DamagedPackIsDownloadedAgain) {
  const base::Bytes validPack = _cdnFiles["resources"];
  _cdnFiles["resources"].pop_back();
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  EXPECT_FALSE(IsReady());
  EXPECT_THAT(TakeReports("liveops_download_error", {"reason"}), ElementsAre("server"));
  _cdnFiles["resources"] = validPack;
  RunSeconds(33);
  EXPECT_TRUE(IsReady());
}

TEST_F(SeasonsDownloads, ContinueAfterResponsesWithoutCdns) {
  const std::string validCdnResponse = _cdnResponse;
  _cdnResponse = R"({"success": true, "errors": ["a", "b"]})";
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  _cdnResponse = "null";
  RunSeconds(30);
  EXPECT_THAT(TakeReports("liveops_download_error", {"reason", "message"}),
              ElementsAre("server 1001 a b", "server 1001 result is null"));
  _cdnResponse = validCdnResponse;
  RunSeconds(60);
  EXPECT_TRUE(IsReady());
}

struct SeasonsBlockedDownloads : SeasonsDownloads {
  static constexpr double SecondsUntilRetry = 33;

  void StartWithFullStorage() {
    const int sizeOfOnePack = 1000;
    _player.freeBytes = sizeOfOnePack;
    SetServerEvents({MakeEvent(1)});
    StartAndDownload();
  }
  void FreeStorage() { _player.freeBytes = 1 << 20; }
};

TEST_F(SeasonsBlockedDownloads, FullStorageIsReportedAtEachRetry) {
  StartWithFullStorage();
  RunSeconds(180);
  EXPECT_TRUE(_controller->IsNoDiskSpace());
  EXPECT_THAT(TakeReports("liveops_download_error", {"reason", "message"}),
              testing::AllOf(testing::SizeIs(7), testing::Each("disk_space 0")));
  FreeStorage();
  RunSeconds(SecondsUntilRetry);
  EXPECT_TRUE(IsReady());
}

TEST_F(SeasonsBlockedDownloads, MissingNetworkIsNotReported) {
  StartWithFullStorage();
  FreeStorage();
  ClearReports();
  _engine.GetDevice().reachability = engine::Reachability::None;
  RunSeconds(180);
  EXPECT_FALSE(_controller->IsNoDiskSpace());
  EXPECT_THAT(TakeReports("liveops_download_error", {}), IsEmpty());
  _engine.GetDevice().reachability = engine::Reachability::Carrier;
  RunSeconds(SecondsUntilRetry);
  EXPECT_TRUE(IsReady());
}

TEST_F(SeasonsBlockedDownloads, FileInPlaceOfFolderIsReportedLikeFullStorage) {
  StartWithFullStorage();
  FreeStorage();
  ClearReports();
  base::WriteFileSafely(GetPackFolder() / "Banner", "a file where a folder must be");
  RunSeconds(30);
  EXPECT_THAT(TakeReports("liveops_package_download_success", {}), IsEmpty());
  EXPECT_THAT(TakeReports("liveops_download_error", {"reason"}), ElementsAre("disk_space"));
  base::DeleteFile(GetPackFolder() / "Banner");
  RunSeconds(SecondsUntilRetry);
  EXPECT_TRUE(IsReady());
}

// --- validation of packs

TEST_F(SeasonsDownloads, InvalidPackIsDownloadedAgainAtNextStart) {
  const auto removeFile = [](PackFiles files, const std::string& path) {
    files.erase(path);
    return files;
  };
  const auto makeLevelPack = [](const std::string& levelList) {
    return PackFiles{{"LiveOpsSequence.json", levelList}};
  };
  PackFiles resourcesWithInvalidLayout = MakeResourcePack();
  resourcesWithInvalidLayout["layouts/ring.xml"] = "<node><NoSuchComponent/></node>";
  struct Case {
    std::string url;
    PackFiles invalidPack;
    std::string expectedError;
  };
  const Case cases[]{
      {"banner", removeFile(MakeBannerPack(), "texts/en.json"), "wrong_banner_type_standard"},
      {"banner", removeFile(MakeBannerPack(), "layouts/banner.xml"), "wrong_banner_type_standard"},
      {"resources", removeFile(MakeResourcePack(), "bundle.xml"), "wrong_resources"},
      {"resources", removeFile(MakeResourcePack(), "config/windows.xml"), "wrong_resources"},
      {"resources", resourcesWithInvalidLayout, "wrong_resources"},
      {"texts", {{"other.json", "{}"}}, "wrong_localization"},
      {"levels", {{"other.json", "{}"}}, "no_segment_3_and_0"},
      {"levels", makeLevelPack("{"), "LiveOpsSequence_parsing"},
      {"levels", makeLevelPack(MakeLevelList({{"1", "2"}}, "[]")), "LiveOpsSequence"},
      {"levels", makeLevelPack(R"({"Levels": [{"S": -1}], "Rewards": [{}]})"), "LiveOpsSequence"}};
  _player.segment = 3;
  int eventId = 0;
  for (const auto& [url, invalidPack, expectedError] : cases) {
    SCOPED_TRACE(expectedError);
    ++eventId;
    const base::Bytes validPack = _cdnFiles[url];
    UploadPack(url, invalidPack);
    SetServerEvents({MakeEvent(eventId)});
    Restart();
    EXPECT_FALSE(IsReady());
    EXPECT_FALSE(_controller->OpenLiveOpsScreenFromGame());
    EXPECT_THAT(TakeReports("liveops_validation_error", {"reason", "message"}),
                ElementsAre("4 " + expectedError));
    _cdnFiles[url] = validPack;
    Restart();
    EXPECT_TRUE(IsReady());
    _controller->SetEventFinished(eventId);
  }
}

TEST_F(SeasonsDownloads, EachVersionOfLevelPackIsValidatedOnce) {
  _player.levelPackError = "too hard";
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  _player.levelPackError.reset();
  Restart();
  EXPECT_EQ(_player.levelPackChecks, 1);
  EXPECT_THAT(TakeReports("liveops_validation_error", {"message"}), ElementsAre("too hard", "too hard"))
      << "the second start reports the stored error";

  SetServerEvents({MakeEventWithLevels("levels", NextVersion)});
  StartNewSession();
  Restart();
  Restart();
  EXPECT_TRUE(IsReady());
  EXPECT_EQ(_player.levelPackChecks, 2);
}

TEST_F(SeasonsDownloads, ResourcePackContainsBannerIfThereIsNoBannerPack) {
  PackFiles resourcesWithBanner = MakeResourcePack();
  resourcesWithBanner.merge(MakeBannerPack());
  UploadPack("resources", resourcesWithBanner);
  _failures["a/levels"] = 500;
  LiveOpsEventConfig event = MakeEvent(1);
  event.banner_pack.reset();
  SetServerEvents({event});
  StartAndDownload();
  EXPECT_TRUE(GetEvent().CanShowBanner());
  EXPECT_FALSE(GetEvent().CanShowFullUi());
  EXPECT_EQ(GetEvent().Assets().BannerPack, GetEvent().Assets().ResourcePack);
  const std::vector<PackId> packsNotInUse = GetEvent().PackagesValidation().GetAllowedToUpdatePacks();
  EXPECT_THAT(packsNotInUse, ElementsAre(PackId{LiveOpsResourceType::LevelsPack, 1}))
      << "the resource pack is already in use, and there is no banner pack";
}

struct SeasonsLevelUpdates : SeasonsDownloads {
  // The event starts with levels 1, 2 and 3.
  void CompleteLevelOneAndUpdateLevelsTwice() {
    SetServerEvents({MakeEvent(1)});
    StartAndDownload();
    CompleteLevels({"1"});
    UploadLevels("second", MakeLevelList({{"1", "2", "3", "4"}}));
    UploadLevels("third", MakeLevelList({{"1", "3"}}));
    SetServerEvents({MakeEventWithLevels("second", NextVersion)});
    StartNewSession();
    SetServerEvents({MakeEventWithLevels("third", ThirdVersion)});
    StartNewSession();
  }
};

TEST_F(SeasonsLevelUpdates, AreUsedFromNextStart) {
  CompleteLevelOneAndUpdateLevelsTwice();
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Unlocked, Locked)) << "the original levels";
  Restart();
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Unlocked))
      << "level 2 was unlocked, but has been removed, so level 3 is unlocked";
}

TEST_F(SeasonsLevelUpdates, AreNotReportedAsDownloadedEvents) {
  CompleteLevelOneAndUpdateLevelsTwice();
  EXPECT_EQ(TakeReports("liveops_download_success", {}).size(), 1U) << "the event itself";
}

TEST_F(SeasonsLevelUpdates, OnlyLatestUpdateIsStored) {
  CompleteLevelOneAndUpdateLevelsTwice();
  EXPECT_THAT(
      *_preferences.GetText("Vardimont.ResourceManagers.CacheManager"),
      testing::EndsWith(
          R"("PackToUpdates":[{"OriginalPackPath":"LevelsPack/1.vdr",)"
          R"("UpdatedPackPath":"LevelsPack/1.vdr_2026-03-01T00_00_00Z","PackVersion":"2026-03-01T00:00:00Z"}]})"));
  Restart();
  const std::filesystem::directory_iterator levelPacks(GetPackFolder() / "LevelsPack");
  EXPECT_EQ(std::distance(levelPacks, {}), 1);
}

TEST_F(SeasonsDownloads, UnreadableLevelUpdateIsIgnored) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  _cdnFiles["unreadable"] = {1, 2, 3};
  SetServerEvents({MakeEventWithLevels("unreadable", NextVersion)});
  StartNewSession();
  Restart();
  EXPECT_TRUE(IsReady());
}

TEST_F(SeasonsDownloads, InvalidLevelUpdateKeepsProgress) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  CompleteLevels({"1", "2"});
  UploadLevels("invalid", "{");
  SetServerEvents({MakeEventWithLevels("invalid", NextVersion)});
  StartNewSession();
  Restart();
  EXPECT_TRUE(GetEvent().CanShowBanner());
  EXPECT_FALSE(IsReady());

  SetServerEvents({MakeEventWithLevels("levels", ThirdVersion)});
  StartNewSession();
  Restart();
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Complete, Unlocked));
  EXPECT_THAT(_player.medals, ElementsAre(FirstMedal));
}

// --- stored packs

TEST_F(SeasonsDownloads, PacksOfFinishedEventsAreDeletedWithNextConfiguration) {
  SetServerEvents({MakeEvent(1), MakeEvent(2)});
  StartAndDownload();
  _controller->SetEventFinished(2);
  SetServerEvents({MakeEvent(1), MakeEvent(2), MakeEvent(3)});
  Restart();
  EXPECT_TRUE(base::FileExists(GetPackFolder() / "Banner/1"));
  EXPECT_FALSE(base::FileExists(GetPackFolder() / "Banner/2"));
  EXPECT_TRUE(base::FileExists(GetPackFolder() / "Banner/3"));
}

TEST_F(SeasonsDownloads, PacksAreKeptIfUpdatedGameHasNoConfigurationYet) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  auto commonProgress = _store.GetValue<LiveOpsCommonProgress>("LiveOps.CommonProgress");
  commonProgress.ModuleVersion = "3.0.5";
  _store.SetValue("LiveOps.CommonProgress", commonProgress);
  _failures["api/event"] = 500;
  Restart();
  EXPECT_TRUE(base::FileExists(GetPackFolder() / "Banner/1"));
}

struct SeasonsUpdate : SeasonsDownloads {
  void WriteFileOfOldVersion(const char* name) {
    base::WriteFileSafely(_folder / "player/LiveOps" / name, "old");
  }
  void StartAfterUpdateFrom(const std::string& oldVersion) {
    _store.SetValue("LiveOps.CommonProgress", LiveOpsCommonProgress{.ModuleVersion = oldVersion});
    _store.SetValue("LiveOpsSubControllerConfig_Data",
                    R"({"ConfigHash": "x", "Config": {"content": [{"id": 5}]}})");
    StartController();
  }
};

TEST_F(SeasonsUpdate, MovesPackFolderOfVersionTwoAndDropsConfiguration) {
  for (const auto& [oldVersion, isMoved] : {std::pair{"3.0.1", false}, {"2.9.1", true}}) {
    WriteFileOfOldVersion("note");
    StartAfterUpdateFrom(oldVersion);
    EXPECT_THAT(_controller->Config().content, IsEmpty());
    EXPECT_EQ(base::FileExists(GetPackFolder() / "note"), isMoved) << oldVersion;
  }
}

TEST_F(SeasonsUpdate, ReportsIfPackFolderCannotBeMoved) {
  WriteFileOfOldVersion("note");
  StartAfterUpdateFrom("2.9.1");
  WriteFileOfOldVersion("other");
  _controller->ResourceManager().Packs().MoveCacheFolder();
  EXPECT_THAT(TakeReports("game_handled_exception", {"object", "message"}),
              ElementsAre(testing::StartsWith("cache_directory on move. from: '")));
}

TEST_F(SeasonsDownloads, PicturesAndRecordsAreReadFromLevelPack) {
  UploadPack("levels", {{"LiveOpsSequence.json", MakeLevelList({{"1", "2"}, {"3"}})},
                        {"preview/1.png", test::CreatePng(6, 3)}});
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  const engine::SharedPicture preview = _controller->GetSpriteFromLevelsPack("preview/1");
  EXPECT_EQ(preview->NativeSize(), base::Vec2(2, 1)) << "three pixels are one unit";
  EXPECT_EQ(_controller->GetSpriteFromLevelsPack("preview/1"), preview);
  EXPECT_FALSE(_controller->GetSpriteFromLevelsPack("preview/2"));
  EXPECT_EQ(_controller->GetFromLevelsPack<LiveOpsSequence>("LiveOpsSequence")->Levels.size(), 3U);
}

TEST_F(SeasonsDownloads, AwardsAndColoursAreReadFromResourcePack) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  EXPECT_EQ(_controller->GetCustomAward(2), GetEvent().Assets().ResourcePack->NameOf("card"));
  EXPECT_EQ(_controller->GetCustomAward(1), "");
  EXPECT_FALSE(LiveOpsController::TryGetEventGradientColor()) << "the pack has only the upper colour";
  EXPECT_THROW(_controller->GetPackFileByEventId(1, LiveOpsResourceType::Banner), std::out_of_range);
}

TEST_F(SeasonsDownloads, MissingAssetsAndPacksAreReportedWhenLoaded) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  std::vector<std::string> results;
  base::Scope loading;
  const auto loadFromBannerPack = [&](int packId, const char* asset) {
    loading.Own(_controller->ResourceManager().Packs().LoadAssetAsync(
        {.Type = LiveOpsResourceType::Banner, .Id = packId}, asset,
        [&](const auto& pack, const std::string& error) { results.push_back(pack ? "loaded" : error); }));
  };
  loadFromBannerPack(1, "layouts/banner");
  loadFromBannerPack(1, "other");
  loadFromBannerPack(2, "layouts/banner");
  RunSeconds(1);
  EXPECT_THAT(results,
              testing::UnorderedElementsAre("loaded", testing::EndsWith("File: Banner/1; Asset: other"),
                                            testing::EndsWith("not exists. File: Banner/2")));
}

}  // namespace
}  // namespace seasons
