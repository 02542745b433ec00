// Tests a chain, a live event whose levels are won one after another, from its banner to its end.
#include <gmock/gmock.h>

#include "core/services/project_context.h"
#include "features/events/content/package_store.h"
#include "game/levels/save_managers.h"
#include "tests/features/events/sample_events.h"

namespace events::sample {
namespace {

class Chain : public EventsScenario {
 protected:
  Chain() { SetListedEvents(R"({"trail": {}})"); }

  void WinALevel() {
    Tap("banner_trail");
    Tap("play");
    GetTo("st_game");
    Win();
    GetTo("st_win");
    ToMenu();
  }
  static std::uint32_t LevelsLeft() { return Trail()->GetEventInfo().value().AvailableLevels; }
};

TEST_F(Chain, ContinuesAfterAKillAndEndsWhenItsTimeIsOver) {
  StartGame();
  EXPECT_THAT(
      TakeReportedStates(),
      testing::ElementsAre("new", "wait:wait_condition,download_banner,download_packs,download_levels",
                           "wait:download_banner,download_packs,download_levels",
                           "wait:download_packs,download_levels", "wait:download_levels", "active"));
  WinALevel();
  const core::Json won = TakeEvents("lo_level_finish").at(0);
  EXPECT_EQ(won.Get("level_id"), core::Json("11"));
  EXPECT_EQ(won.Get("boosters"),
            core::Json("hints:0,smart_hints:0,second_chance_mistakes:0,second_chance_time:0"));

  setup.options = "--offline";
  RestartGame();
  EXPECT_EQ(LevelsLeft(), 1u);
  WinALevel();
  EXPECT_EQ(Trail()->State(), ChainState::Completed);
  ToMenu();
  Later(3 * test::Day);
  WaitForScreen("trail_over");
  Wait(0.5);
  Tap("ok", 1.5);
  EXPECT_FALSE(Sees("banner_trail"));
  EXPECT_EQ(TakeEvents("lo_finish").at(0).Get("stage"), core::Json(3));
  EXPECT_TRUE(CachedPacks().empty());

  setup.options = "";
  RestartGame();
  EXPECT_FALSE(Trail());
}

TEST_F(Chain, EndsAtTheNextStartIfKilledWhileSavingItsEnd) {
  StartGame();
  Later(3 * test::Day);
  WaitForScreen("trail_over");
  Wait(0.5);
  RestartAfterKillDuring([this] { Tap("ok", 1.5); });
  EXPECT_EQ(Screen(), "start");
  EXPECT_FALSE(Trail());
  EXPECT_TRUE(CachedPacks().empty());
}

TEST_F(Chain, UsesItsOwnColoursAndTextsNextToAContest) {
  SetListedEvents(R"({"duel": {}, "trail": {}})");
  StartGame();
  EXPECT_EQ(Read("banner_duel/top/title"), "The duel");
  EXPECT_EQ(Read("banner_trail/top/title"), "The trail");
  SaveScreenshot("menu");
  const EventAssets& assets = Trail()->Assets();
  EXPECT_NE(assets.Colour("sample_sky"), Duel()->Assets().Colour("sample_sky"));
  EXPECT_FALSE(assets.GetColor("sample_sky", {.SearchOtherPacks = false, .SearchGameThemes = false}));
  EXPECT_TRUE(assets.GetColor("sample_sky", {EventPackageType::Banner, false, false}));
  EXPECT_TRUE(assets.GetColor("um_ev_core_popup_bg"));
  EXPECT_FALSE(assets.GetColor("um_ev_core_popup_bg", {.SearchGameThemes = false}));
  EXPECT_EQ(assets.OwnText("common_ok"), "");
}

TEST_F(Chain, ShowsTheLoadingScreenUntilItsResourcesAreDownloaded) {
  engine::ServerResponse resources{.status = 404};
  editReply = [&](const std::string& address, engine::ServerResponse& reply) {
    if (address.ends_with("resources.pack")) reply.status = resources.status;
  };
  StartGame();
  Tap("banner_trail", 0.7);
  EXPECT_EQ(Screen(), "loading_screen");
  WaitForScreen("smth_wrong_popup");
  Wait(0.5);
  Tap("OK");
  EXPECT_THAT(Stack(), testing::ElementsAre("start"));

  Do("network off");
  Tap("banner_trail");
  EXPECT_EQ(Screen(), "no_internet_popup");
  Back();
  Do("network on");

  // If the player leaves the loading screen, the event must not open later by itself.
  resources.status = 200;
  Tap("banner_trail", 0.7);
  Back(2);
  EXPECT_EQ(Screen(), "start");
  Tap("banner_trail");
  EXPECT_EQ(Screen(), "sample_screen");
}

TEST_F(Chain, AppliesAValidNewBalanceAndKeepsItsProgress) {
  StartGame();
  WinALevel();
  ToMenu();
  const auto update = [this](int version, const TrailBalance& balance) {
    ServeBalance("trail/levels.pack", balance);
    SetListedEvents(R"({"trail": {"version": )" + std::to_string(version) + "}}");
    StartNewSession();
    Tap("banner_trail");
    Tap("back");
  };
  update(1, {{{{"21"}}}});
  EXPECT_THAT(*TakeEvents("game_handled_exception").at(0).Get("message").AsText(),
              testing::EndsWith("error:wrong_length"));
  EXPECT_EQ(LevelsLeft(), 1u);
  update(2, {});
  EXPECT_EQ(LevelsLeft(), 1u);
  update(3, {{{{"21", "22", "23", "24"}}}});
  EXPECT_EQ(LevelsLeft(), 3u);
  setup.options = "--offline";
  RestartGame();
  EXPECT_EQ(LevelsLeft(), 3u);
  EXPECT_TRUE(Trail()->AreResourcesAndLevelsLoaded());
}

TEST_F(Chain, DeletesItsSavedLevelWhenItEnds) {
  const auto isSaved = [] {
    auto& saves = core::ProjectContext::Get<game::ILiveOpsSaveManager>();
    return saves.LoadLiveOpsLevelProgress(TrailId, "11").has_value();
  };
  StartGame();
  Tap("banner_trail");
  Tap("play");
  GetTo("st_game");
  Do("enter right");
  ToMenu();
  EXPECT_TRUE(isSaved());
  Later(10 * test::Day);
  ToMenu();
  EXPECT_FALSE(Trail());
  EXPECT_FALSE(isSaved());
}

TEST_F(Chain, AppliesANewDurationAfterItHasStarted) {
  SetListedEvents(R"({"trail": {"conditions": {"4": 3}}})");
  StartGame();
  std::uint32_t days = 5;
  editConfig = [&](MasterConfig& config) { config.Content.at(0).Meta->DurationSec = days * 86400; };
  StartNewSession();
  EXPECT_EQ(Trail()->State(), ChainState::Wait);
  EXPECT_EQ(Trail()->FinishDate(), 0u);
  StartNewSession();
  EXPECT_EQ(Trail()->FinishDate() - Trail()->StartDate(), 5u * 86400);
  days = 1;
  StartNewSession();
  WaitForScreen("trail_over");
}

TEST_F(Chain, ContinuesIfListedWithoutPackagesButNotIfUnlisted) {
  StartGame();
  WinALevel();
  ToMenu();
  editConfig = [](MasterConfig& config) { config.Content.at(0).Packages.pop_back(); };
  StartNewSession();
  RestartGame();
  editConfig = nullptr;
  StartNewSession();
  EXPECT_EQ(LevelsLeft(), 1u);

  Tap("banner_trail");
  SetListedEvents("{}");
  StartNewSession();
  EXPECT_EQ(Screen(), "start");
  EXPECT_FALSE(Sees("banner_trail"));
  SetListedEvents(R"({"trail": {}})");
  StartNewSession();
  EXPECT_EQ(LevelsLeft(), 2u);
  EXPECT_EQ(Read("banner_trail/top/title"), "The trail");
}

TEST_F(Chain, CanContinueUnlistedUntilTheNextStart) {
  trailRules.ContinuesWhenUnlisted = true;
  StartGame();
  SetListedEvents("{}");
  StartNewSession();
  EXPECT_TRUE(Sees("banner_trail"));
  const base::Path progress = Trail()->Module().SaveFolder() / "events" / std::to_string(TrailId);
  EXPECT_TRUE(base::FileExists(progress));
  RestartGame();
  EXPECT_THAT(TakeReportedStates(), testing::ElementsAre("disappeared"));
  EXPECT_TRUE(CachedPacks().empty());
  EXPECT_FALSE(base::FileExists(progress));
}

TEST_F(Chain, IsSkippedIfItsTimeWasOverBeforeItStarted) {
  editConfig = [](MasterConfig& config) { config.Content.at(0).Meta->StartConditions = {{1, 1'000'000}}; };
  StartGame();
  EXPECT_EQ(TakeEvents("lo_finish").at(0).Get("reason"), core::Json("skipped"));
  EXPECT_FALSE(Trail());
  EXPECT_TRUE(CachedPacks().empty());
}

TEST_F(Chain, RestoresItsBalanceAfterItsFileWasDamaged) {
  StartGame();
  const base::Path file = Trail()->Module().SaveFolder() / "events/event_packages" / std::to_string(TrailId);
  for (const std::uint32_t left : {1u, 0u}) {  // with one level left, then after the last level
    WinALevel();
    Kill();
    base::WriteFileSafely(file, std::string_view());
    ExpectError("data bytes are empty");
    StartGame();
    EXPECT_EQ(TakeEvents("game_handled_exception").at(0).Get("object"),
              core::Json("Trail.EventPackagesPersistantData"));
    EXPECT_TRUE(base::FileExists(file.string() + ".broken"));
    EXPECT_EQ(LevelsLeft(), left);
  }
  Tap("banner_trail");
  EXPECT_EQ(Screen(), "sample_screen");
}

TEST_F(Chain, KeepsItsProgressIfTheEventListCannotBeSaved) {
  SetListedEvents("{}");
  StartGame();
  const base::Path list = FrameworkFolder(core::ProjectContext::Get<EventsController>()) / "master_config";
  const base::Path inTheWay = list.string() + ".new";
  base::WriteFileSafely(inTheWay / "file", "x");
  SetListedEvents(R"({"trail": {}})");
  StartNewSession();
  WinALevel();
  RestartGame();
  EXPECT_EQ(LevelsLeft(), 1u);
  EXPECT_FALSE(base::FileExists(list));

  std::filesystem::remove_all(inTheWay);
  StartNewSession();
  setup.options = "--offline";
  RestartGame();
  EXPECT_EQ(LevelsLeft(), 1u);
}

TEST_F(Chain, StaysPlayableIfItsPacksMoveOrCannotBeDownloaded) {
  SetListedEvents(R"({"duel": {}, "trail": {}})");
  StartGame();
  const std::vector<std::string> packs = CachedPacks();
  editConfig = [](MasterConfig& config) {
    for (MasterConfigEvent& event : config.Content)
      for (MasterConfigEventPackage& package : event.Packages) package.Url = "moved/" + package.Url;
  };
  StartNewSession();
  for (int starts = 0; starts < 2; ++starts) RestartGame();
  EXPECT_EQ(CachedPacks(), packs);
  EXPECT_TRUE(Sees("banner_duel"));

  SetListedEvents(R"({"trail": {"version": 1}})");  // its new packs can't be downloaded
  StartNewSession();
  Tap("banner_trail");
  EXPECT_EQ(Screen(), "sample_screen");
}

TEST_F(Chain, SupportsStartDatesInLocalTimeAndUtc) {
  setup.options = "--zone +05:30";
  // 12:00 UTC on the first day. The game starts at 10:00 UTC, which is 15:30 local time. If this number is
  // read as local time, it means 12:00 local time, which has already passed.
  constexpr std::uint32_t Noon = 1'773'144'000;
  std::map<std::uint32_t, std::uint32_t> conditions{{StartConditionId::DateUtc, Noon},
                                                    {StartConditionId::DateLocal, Noon}};
  editConfig = [&](MasterConfig& config) { config.Content.at(0).Meta->StartConditions = conditions; };
  StartGame();
  Later(119 * test::Minute);
  Wait(1);
  EXPECT_EQ(Trail()->State(), ChainState::Wait);
  Later(test::Minute);
  WaitFor("banner_trail");
  EXPECT_EQ(Trail()->StartDate(), Noon);  // the earlier of the two dates in local time
}

}  // namespace
}  // namespace events::sample
