// Tests how seasonal events download their configuration and packs, and what happens if these are invalid.
#include "features/seasons/content/resource_manager.h"
#include "tests/features/seasons/module.h"
#include "tests/support/made_pack.h"

namespace seasons {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct SeasonsDownloads : test::SeasonsModule {
  base::Path PackFolder() const { return _folder / "VardimontData/resources/ops/com.vardimont.liveops"; }
  bool IsReady() const { return _controller->CurrentEvent() && GetEvent().CanShowFullUi(); }
  LiveOpsEventConfig MakeEventWithLevels(const std::string& url, const char* version) {
    LiveOpsEventConfig event = MakeEvent(1);
    event.level_pack->url = url;
    event.level_pack->updated_at = version;
    return event;
  }
  // Runs the game for `seconds` and returns when it requested an address that begins with `addressStart`. The
  // times are in seconds from now, rounded down to multiples of 10.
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

TEST_F(SeasonsDownloads, PacksAreDownloadedOnlyOnce) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  EXPECT_EQ(_requests.at(0).headers["etag"], "new");
  EXPECT_EQ(_requests[0].headers["x-vard-eaid"], "7");
  EXPECT_EQ(_requests[0].headers["x-vard-module-version"], "3.0.6");
  EXPECT_EQ(_requests.at(2).headers["keep-alive"], "timeout=180, max=1000");
  EXPECT_THAT(TakeRequests(), ElementsAre("api/event?banner_type=standard", "api/coord", "a/banner",
                                          "a/resources", "a/texts", "a/levels"));
  EXPECT_THAT(TakeReports("liveops_package_download_success", {"category", "url", "disk_space"}),
              ElementsAre("banner banner 100", "resources resources 100", "localization texts 100",
                          "levels levels 100"));
  EXPECT_THAT(TakeReports("liveops_download_success", {"id", "uid", "module_ver"}),
              ElementsAre("trail_1 1 3.0.6"));
  EXPECT_THAT(TakeReports("liveops_state", {"state", "message"}),
              ElementsAre("new", "wait pass_conditions", "wait selected,pass_conditions",
                          "wait selected,download_banner,validate_banner,pass_conditions", testing::_,
                          testing::_, "active"));
  EXPECT_TRUE(base::FileExists(PackFolder() / "LevelsPack/1.vdr"));
  EXPECT_EQ(_controller->GetPackFileByEventId(1, LiveOpsResourceType::ResourcePack),
            PackFolder() / "ResourcePack/1");

  GetEvent().SetCustomValue(LiveOpsEventProgress::BannerShown);
  StartController();
  EXPECT_TRUE(IsReady()) << "inside the start";
  RunSeconds(1);
  EXPECT_FALSE(_requests.at(0).headers.contains("etag"));
  EXPECT_THAT(TakeRequests(), ElementsAre("api/event?cached=1&banner_type=standard"));
}

TEST_F(SeasonsDownloads, AFailedConfigurationRequestIsRetriedFourTimesAndInTheNextSession) {
  _failures["api/event"] = 503;
  StartController();
  EXPECT_THAT(GetRequestTimes("api/event", 900), ElementsAre(0, 30, 90, 210, 510));
  EXPECT_THAT(TakeReports("liveops_download_error", {"uid", "reason"}), ElementsAre("-1 config_error"));
  _failures.clear();
  SetServerEvents({MakeEvent(1)});
  _player.SessionChanged.Invoke();
  StartNewSession();
  EXPECT_EQ(std::ranges::count(TakeRequests(), "api/event?banner_type=standard"), 1) << "one at a time";
  EXPECT_TRUE(IsReady());
}

TEST_F(SeasonsDownloads, InvalidResponsesKeepTheStoredConfiguration) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  CompleteLevels("1");
  for (const char* response : {"<html>", R"({"content": [{"id": "x"}]})", "null", ""}) {
    _configResponse = response;
    Restart();
    Restart();
    EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Unlocked, Locked)) << response;
  }
  EXPECT_EQ(TakeReports("liveops_download_error", {}).size(), 4U);
  _failures["api/event"] = 304;
  Restart();
  EXPECT_TRUE(IsReady());
  EXPECT_THAT(TakeReports("liveops_download_error", {}), IsEmpty());
}

TEST_F(SeasonsDownloads, AnInvalidEventIsReportedAndTheOthersAreUsed) {
  LiveOpsEventConfig badVersion = MakeEvent(2);
  badVersion.level_pack->updated_at = "yesterday";
  SetServerEvents({MakeEvent(1), badVersion, MakeEvent(3, {{"levels_need", "many"}})});
  StartAndDownload();
  Restart();
  EXPECT_EQ(_controller->CurrentEventId(), 1);
  EXPECT_THAT(TakeReports("liveops_validation_error", {"uid", "reason", "message"}),
              ElementsAre("2 3 updated_at", "3 3 levels_need", "2 3 updated_at", "3 3 levels_need"));
}

TEST_F(SeasonsDownloads, ThePacksOfTheCurrentEventAreDownloadedFirst) {
  SetServerEvents({MakeEvent(1), MakeEvent(2), MakeEvent(3)});  // the last of several equal events is chosen
  StartAndDownload();
  EXPECT_THAT(TakeReports("liveops_download_success", {"uid"}), ElementsAre("3", "1", "2"));
}

TEST_F(SeasonsDownloads, AFailedPackIsTriedOnEachCdnAndThenSkipped) {
  _cdnResponse = R"({"content": {"api": ["https://a", "https://b/", "https://c"]}})";
  LiveOpsEventConfig eventWithoutBanner = MakeEvent(1);
  eventWithoutBanner.banner_pack->url = "gone";
  SetServerEvents({MakeEvent(2), eventWithoutBanner});
  StartAndDownload();
  RunSeconds(520);
  EXPECT_THAT(TakeRequests(), ElementsAre(testing::_, "api/coord", "a/gone", "b/gone", "c/gone", "a/gone",
                                          "b/gone", "c/banner", "c/resources", "c/texts", "c/levels"));
  EXPECT_THAT(TakeReports("liveops_download_error", {"reason", "message"}),
              testing::AllOf(testing::SizeIs(5), testing::Each(testing::StartsWith("server Banner/1 404"))));
  StartNewSession();
  EXPECT_THAT(TakeRequests(), ElementsAre(testing::_, "c/gone"));

  // The game also retries when the player wants to see the event.
  RunSeconds(520);
  TakeRequests();
  RunSeconds(1000);
  EXPECT_THAT(TakeRequests(), IsEmpty());
  _controller->ResourceManager().DownloadFirst(1);
  _controller->ResourceManager().DownloadFirst(1);
  EXPECT_THAT(GetRequestTimes("", 100), ElementsAre(0, 30, 90));
}

TEST_F(SeasonsDownloads, ADamagedPackIsDownloadedAgain) {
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

TEST_F(SeasonsDownloads, ContinueAfterAResponseWithoutCdns) {
  const std::string validCdns = std::exchange(_cdnResponse, R"({"success": true, "errors": ["a", "b"]})");
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  _cdnResponse = "null";
  RunSeconds(30);
  EXPECT_THAT(TakeReports("liveops_download_error", {"reason", "message"}),
              ElementsAre("server 1001 a b", "server 1001 result is null"));
  _cdnResponse = validCdns;
  RunSeconds(60);
  EXPECT_TRUE(IsReady());
}

TEST_F(SeasonsDownloads, FullStorageAndMissingNetworkAreRetriedForever) {
  _player.freeBytes = 1000;  // only the size of one pack
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  RunSeconds(180);
  EXPECT_TRUE(_controller->IsNoDiskSpace());
  EXPECT_THAT(TakeReports("liveops_download_error", {"reason", "message"}),
              testing::AllOf(testing::SizeIs(7), testing::Each("disk_space 0")));

  _player.freeBytes = 1 << 20;
  _engine.GetDevice().reachability = engine::Reachability::None;
  RunSeconds(180);
  EXPECT_FALSE(_controller->IsNoDiskSpace());
  EXPECT_THAT(TakeReports("liveops_download_error", {}), IsEmpty());

  _engine.GetDevice().reachability = engine::Reachability::Carrier;
  base::WriteFileSafely(PackFolder() / "Banner", "a file where a folder must be");
  RunSeconds(30);
  EXPECT_THAT(TakeReports("liveops_package_download_success", {}), IsEmpty());
  EXPECT_THAT(TakeReports("liveops_download_error", {"reason"}), ElementsAre("disk_space"));
  base::DeleteFile(PackFolder() / "Banner");
  RunSeconds(33);
  EXPECT_TRUE(IsReady());
}

TEST_F(SeasonsDownloads, AnInvalidPackIsDownloadedAgainAtTheNextStart) {
  const auto without = [](PackFiles files, const std::string& name) { return files.erase(name), files; };
  PackFiles badLayout = MakeResourcePack();
  badLayout["layouts/ring.xml"] = "<node><NoSuchComponent/></node>";
  const auto levels = [](std::string text) { return PackFiles{{"LiveOpsSequence.json", std::move(text)}}; };
  const std::tuple<std::string, PackFiles, std::string> cases[]{
      {"banner", without(MakeBannerPack(), "texts/en.json"), "wrong_banner_type_standard"},
      {"banner", without(MakeBannerPack(), "layouts/banner.xml"), "wrong_banner_type_standard"},
      {"resources", without(MakeResourcePack(), "bundle.xml"), "wrong_resources"},
      {"resources", without(MakeResourcePack(), "config/windows.xml"), "wrong_resources"},
      {"resources", badLayout, "wrong_resources"},
      {"texts", {{"other.json", "{}"}}, "wrong_localization"},
      {"levels", {{"other.json", "{}"}}, "no_segment_3_and_0"},
      {"levels", levels("{"), "LiveOpsSequence_parsing"},
      {"levels", levels(MakeLevelList({"12"}, "[]")), "LiveOpsSequence"},
      {"levels", levels(R"({"Levels": [{"S": -1}], "Rewards": [{}]})"), "LiveOpsSequence"}};
  _player.segment = 3;
  int id = 0;
  for (const auto& [url, files, message] : cases) {
    SCOPED_TRACE(message);
    const base::Bytes validPack = _cdnFiles[url];
    UploadPack(url, files);
    SetServerEvents({MakeEvent(++id)});
    Restart();
    EXPECT_FALSE(IsReady());
    EXPECT_FALSE(_controller->OpenLiveOpsScreenFromGame());
    EXPECT_THAT(TakeReports("liveops_validation_error", {"reason", "message"}), ElementsAre("4 " + message));
    _cdnFiles[url] = validPack;
    Restart();
    EXPECT_TRUE(IsReady());
    _controller->SetEventFinished(id);
  }
}

TEST_F(SeasonsDownloads, EachVersionOfTheLevelPackIsValidatedOnce) {
  _player.levelPackError = "too hard";
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  _player.levelPackError.reset();
  Restart();
  EXPECT_THAT(TakeReports("liveops_validation_error", {"message"}), ElementsAre("too hard", "too hard"));
  SetServerEvents({MakeEventWithLevels("levels", NextVersion)});
  StartNewSession();
  Restart();
  Restart();
  EXPECT_TRUE(IsReady());
  EXPECT_EQ(_player.levelPackChecks, 2);
}

TEST_F(SeasonsDownloads, WithoutABannerPackTheResourcePackContainsTheBanner) {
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
  EXPECT_THAT(GetEvent().PackagesValidation().GetAllowedToUpdatePacks(),
              ElementsAre(PackId{LiveOpsResourceType::LevelsPack, 1}));
}

TEST_F(SeasonsDownloads, UpdatedLevelsAreUsedFromTheNextStart) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  CompleteLevels("1");
  UploadPack("second", {{"LiveOpsSequence.json", MakeLevelList({"1234"})}});
  UploadPack("third", {{"LiveOpsSequence.json", MakeLevelList({"13"})}});
  SetServerEvents({MakeEventWithLevels("second", NextVersion)});
  StartNewSession();
  SetServerEvents({MakeEventWithLevels("third", ThirdVersion)});
  StartNewSession();
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Unlocked, Locked));
  EXPECT_EQ(TakeReports("liveops_download_success", {}).size(), 1U) << "not for updates";
  EXPECT_THAT(
      *_preferences.GetText("Vardimont.ResourceManagers.CacheManager"),
      testing::EndsWith(
          R"("PackToUpdates":[{"OriginalPackPath":"LevelsPack/1.vdr",)"
          R"("UpdatedPackPath":"LevelsPack/1.vdr_2026-03-01T00_00_00Z","PackVersion":"2026-03-01T00:00:00Z"}]})"));
  Restart();
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Unlocked))
      << "the open level has gone, so the next is opened";
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(PackFolder() / "LevelsPack"), {}), 1);
}

TEST_F(SeasonsDownloads, InvalidLevelUpdatesKeepTheProgress) {
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  CompleteLevels("12");
  _cdnFiles["no pack"] = {1, 2, 3};
  SetServerEvents({MakeEventWithLevels("no pack", NextVersion)});
  StartNewSession();
  Restart();
  EXPECT_TRUE(IsReady()) << "it never takes the place of the one in use";
  UploadPack("bad", {{"LiveOpsSequence.json", "{"}});
  SetServerEvents({MakeEventWithLevels("bad", ThirdVersion)});
  StartNewSession();
  Restart();
  EXPECT_TRUE(GetEvent().CanShowBanner());
  EXPECT_FALSE(IsReady());
  SetServerEvents({MakeEventWithLevels("levels", "2026-03-02T00:00:00Z")});
  StartNewSession();
  Restart();
  EXPECT_THAT(GetLevelStates(), ElementsAre(Complete, Complete, Unlocked));
  EXPECT_THAT(_player.medals, ElementsAre(1005));
}

TEST_F(SeasonsDownloads, PacksOfFinishedEventsAreDeletedWithTheNextConfiguration) {
  SetServerEvents({MakeEvent(1), MakeEvent(2)});
  StartAndDownload();
  _controller->SetEventFinished(2);
  SetServerEvents({MakeEvent(1), MakeEvent(2), MakeEvent(3)});
  Restart();
  for (const auto& [name, exists] : {std::pair{"Banner/1", true}, {"Banner/2", false}, {"Banner/3", true}})
    EXPECT_EQ(base::FileExists(PackFolder() / name), exists) << name;

  // An update of the game clears the stored event list. Packs can only be deleted once a new list has arrived
  // from the server.
  auto common = _store.GetValue<LiveOpsCommonProgress>("LiveOps.CommonProgress");
  common.ModuleVersion = "3.0.5";
  _store.SetValue("LiveOps.CommonProgress", common);
  _failures["api/event"] = 500;
  Restart();
  EXPECT_TRUE(base::FileExists(PackFolder() / "Banner/1"));
}

TEST_F(SeasonsDownloads, AnUpgradeMovesThePackFolderAndDropsTheConfiguration) {
  for (const auto& [version, isMoved] : {std::pair{"3.0.1", false}, {"2.9.1", true}}) {
    base::WriteFileSafely(_folder / "player/LiveOps/note", "old");
    _store.SetValue("LiveOps.CommonProgress", LiveOpsCommonProgress{.ModuleVersion = version});
    _store.SetValue("LiveOpsSubControllerConfig_Data",
                    R"({"ConfigHash": "x", "Config": {"content": [{"id": 5}]}})");
    StartController();
    EXPECT_THAT(_controller->Config().content, IsEmpty());
    EXPECT_EQ(base::FileExists(PackFolder() / "note"), isMoved) << version;
  }
  base::WriteFileSafely(_folder / "player/LiveOps/other", "old");
  _controller->ResourceManager().Packs().MoveCacheFolder();
  EXPECT_THAT(TakeReports("game_handled_exception", {"object", "message"}),
              ElementsAre(testing::StartsWith("cache_directory on move. from: '")));
}

TEST_F(SeasonsDownloads, ContentsOfPacksCanBeRead) {
  UploadPack("levels",
             {{"LiveOpsSequence.json", MakeLevelList({"12", "3"})}, {"preview/1.png", test::PngOf(6, 3)}});
  SetServerEvents({MakeEvent(1)});
  StartAndDownload();
  const engine::SharedPicture preview = _controller->GetSpriteFromLevelsPack("preview/1");
  EXPECT_EQ(preview->NativeSize(), base::Vec2(2, 1));
  EXPECT_EQ(_controller->GetSpriteFromLevelsPack("preview/1"), preview);
  EXPECT_FALSE(_controller->GetSpriteFromLevelsPack("preview/2"));
  EXPECT_EQ(_controller->GetFromLevelsPack<LiveOpsSequence>("LiveOpsSequence")->Levels.size(), 3U);
  EXPECT_EQ(_controller->GetCustomAward(2), GetEvent().Assets().ResourcePack->NameOf("card"));
  EXPECT_EQ(_controller->GetCustomAward(1), "");
  EXPECT_FALSE(LiveOpsController::TryGetEventGradientColor()) << "the pack has only its top";
  EXPECT_THROW(_controller->GetPackFileByEventId(1, LiveOpsResourceType::Banner), std::out_of_range);

  std::vector<std::string> results;
  base::Scope loading;
  for (const auto& [id, name] : {std::pair{1, "layouts/banner"}, {1, "other"}, {2, "layouts/banner"}})
    loading.Own(_controller->ResourceManager().Packs().LoadAssetAsync(
        {LiveOpsResourceType::Banner, id}, name,
        [&](const auto& pack, const std::string& error) { results.push_back(pack ? "loaded" : error); }));
  RunSeconds(1);
  EXPECT_THAT(results,
              testing::UnorderedElementsAre("loaded", testing::EndsWith("File: Banner/1; Asset: other"),
                                            testing::EndsWith("not exists. File: Banner/2")));
}

}  // namespace
}  // namespace seasons
