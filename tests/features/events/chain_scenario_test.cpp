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
  Chain() { Offer(R"({"trail": {}})"); }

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
  Begin();
  EXPECT_THAT(TakeStates(), testing::ElementsAre(
                                "new", "wait:wait_condition,download_banner,download_packs,download_levels",
                                "wait:download_banner,download_packs,download_levels",
                                "wait:download_packs,download_levels", "wait:download_levels", "active"));
  WinALevel();
  const core::Json won = TakeEvents("lo_level_finish").at(0);
  EXPECT_EQ(won.Get("level_id"), core::Json("11"));
  EXPECT_EQ(won.Get("boosters"),
            core::Json("hints:0,smart_hints:0,second_chance_mistakes:0,second_chance_time:0"));

  setup.options = "--offline";
  BeginAgain();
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
  BeginAgain();
  EXPECT_FALSE(Trail());
}

TEST_F(Chain, EndsAtTheNextStartIfKilledWhileSavingItsEnd) {
  Begin();
  Later(3 * test::Day);
  WaitForScreen("trail_over");
  Wait(0.5);
  BeginAgainAfterKillIn([this] { Tap("ok", 1.5); });
  EXPECT_EQ(Screen(), "start");
  EXPECT_FALSE(Trail());
  EXPECT_TRUE(CachedPacks().empty());
}

TEST_F(Chain, UsesItsOwnColoursAndTextsNextToAContest) {
  Offer(R"({"duel": {}, "trail": {}})");
  Begin();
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
  engine::Reply resources{.status = 404};
  editReply = [&](const std::string& address, engine::Reply& reply) {
    if (address.ends_with("resources.pack")) reply.status = resources.status;
  };
  Begin();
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
  Begin();
  WinALevel();
  ToMenu();
  const auto update = [this](int version, const TrailBalance& balance) {
    PutBalance("trail/levels.pack", balance);
    Offer(R"({"trail": {"version": )" + std::to_string(version) + "}}");
    NewSession();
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
  BeginAgain();
  EXPECT_EQ(LevelsLeft(), 3u);
  EXPECT_TRUE(Trail()->AreResourcesAndLevelsLoaded());
}

TEST_F(Chain, DeletesItsSavedLevelWhenItEnds) {
  const auto isSaved = [] {
    auto& saves = core::ProjectContext::Get<game::ILiveOpsSaveManager>();
    return saves.LoadLiveOpsLevelProgress(TrailId, "11").has_value();
  };
  Begin();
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
  Offer(R"({"trail": {"conditions": {"4": 3}}})");
  Begin();
  std::uint32_t days = 5;
  editConfig = [&](MasterConfig& config) { config.Content.at(0).Meta->DurationSec = days * 86400; };
  NewSession();
  EXPECT_EQ(Trail()->State(), ChainState::Wait);
  EXPECT_EQ(Trail()->FinishDate(), 0u);
  NewSession();
  EXPECT_EQ(Trail()->FinishDate() - Trail()->StartDate(), 5u * 86400);
  days = 1;
  NewSession();
  WaitForScreen("trail_over");
}

TEST_F(Chain, ContinuesIfListedWithoutPackagesButNotIfUnlisted) {
  Begin();
  WinALevel();
  ToMenu();
  editConfig = [](MasterConfig& config) { config.Content.at(0).Packages.pop_back(); };
  NewSession();
  BeginAgain();
  editConfig = nullptr;
  NewSession();
  EXPECT_EQ(LevelsLeft(), 1u);

  Tap("banner_trail");
  Offer("{}");
  NewSession();
  EXPECT_EQ(Screen(), "start");
  EXPECT_FALSE(Sees("banner_trail"));
  Offer(R"({"trail": {}})");
  NewSession();
  EXPECT_EQ(LevelsLeft(), 2u);
  EXPECT_EQ(Read("banner_trail/top/title"), "The trail");
}

TEST_F(Chain, CanContinueUnlistedUntilTheNextStart) {
  trailRules.ContinuesWhenUnlisted = true;
  Begin();
  Offer("{}");
  NewSession();
  EXPECT_TRUE(Sees("banner_trail"));
  const base::Path progress = Trail()->Module().SaveFolder() / "events" / std::to_string(TrailId);
  EXPECT_TRUE(base::FileExists(progress));
  BeginAgain();
  EXPECT_THAT(TakeStates(), testing::ElementsAre("disappeared"));
  EXPECT_TRUE(CachedPacks().empty());
  EXPECT_FALSE(base::FileExists(progress));
}

TEST_F(Chain, IsSkippedIfItsTimeWasOverBeforeItStarted) {
  editConfig = [](MasterConfig& config) { config.Content.at(0).Meta->StartConditions = {{1, 1'000'000}}; };
  Begin();
  EXPECT_EQ(TakeEvents("lo_finish").at(0).Get("reason"), core::Json("skipped"));
  EXPECT_FALSE(Trail());
  EXPECT_TRUE(CachedPacks().empty());
}

TEST_F(Chain, RestoresItsBalanceAfterItsFileWasDamaged) {
  Begin();
  const base::Path file = Trail()->Module().SaveFolder() / "events/event_packages" / std::to_string(TrailId);
  for (const std::uint32_t left : {1u, 0u}) {  // with one level left, then after the last level
    WinALevel();
    Kill();
    base::WriteFileSafely(file, std::string_view());
    ExpectError("data bytes are empty");
    Begin();
    EXPECT_EQ(TakeEvents("game_handled_exception").at(0).Get("object"),
              core::Json("Trail.EventPackagesPersistantData"));
    EXPECT_TRUE(base::FileExists(file.string() + ".broken"));
    EXPECT_EQ(LevelsLeft(), left);
  }
  Tap("banner_trail");
  EXPECT_EQ(Screen(), "sample_screen");
}

TEST_F(Chain, KeepsItsProgressIfTheEventListCannotBeSaved) {
  Offer("{}");
  Begin();
  const base::Path list = FrameworkFolder(core::ProjectContext::Get<EventsController>()) / "master_config";
  const base::Path inTheWay = list.string() + ".new";
  base::WriteFileSafely(inTheWay / "file", "x");
  Offer(R"({"trail": {}})");
  NewSession();
  WinALevel();
  BeginAgain();
  EXPECT_EQ(LevelsLeft(), 1u);
  EXPECT_FALSE(base::FileExists(list));

  std::filesystem::remove_all(inTheWay);
  NewSession();
  setup.options = "--offline";
  BeginAgain();
  EXPECT_EQ(LevelsLeft(), 1u);
}

TEST_F(Chain, StaysPlayableIfItsPacksMoveOrCannotBeDownloaded) {
  Offer(R"({"duel": {}, "trail": {}})");
  Begin();
  const std::vector<std::string> packs = CachedPacks();
  editConfig = [](MasterConfig& config) {
    for (MasterConfigEvent& event : config.Content)
      for (MasterConfigEventPackage& package : event.Packages) package.Url = "moved/" + package.Url;
  };
  NewSession();
  for (int starts = 0; starts < 2; ++starts) BeginAgain();
  EXPECT_EQ(CachedPacks(), packs);
  EXPECT_TRUE(Sees("banner_duel"));

  Offer(R"({"trail": {"version": 1}})");  // its new packs can't be downloaded
  NewSession();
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
  Begin();
  Later(119 * test::Minute);
  Wait(1);
  EXPECT_EQ(Trail()->State(), ChainState::Wait);
  Later(test::Minute);
  WaitFor("banner_trail");
  EXPECT_EQ(Trail()->StartDate(), Noon);  // the earlier of the two dates in local time
}

}  // namespace
}  // namespace events::sample
