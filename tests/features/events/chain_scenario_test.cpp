// Tests a chain from its banner to its end. A chain is a live event whose levels are played one after
// another.
#include <gmock/gmock.h>

#include "core/services/project_context.h"
#include "features/events/content/package_store.h"
#include "game/levels/saves/save_managers.h"
#include "tests/features/events/sample_events.h"

namespace events::sample {
namespace {

class TrailEventScenario : public EventsScenario {
 protected:
  TrailEventScenario() { SetListedEvents(R"({"trail": {}})"); }

  void WinNextLevel() {
    Tap("banner_trail");
    Tap("play");
    GetTo("st_game");
    Win();
    GetTo("st_win");
    ToMenu();
  }
  // Publishes new levels, and opens and closes the event screen, which applies them.
  void UpdateBalance(const TrailBalance& balance) {
    ServeBalance("trail/levels.pack", balance);
    SetListedEvents(R"({"trail": {"version": )" + std::to_string(++_levelsVersion) + "}}");
    StartNewSession();
    Tap("banner_trail");
    Tap("back");
  }
  void SetStatusOfResources(int status) {
    _editResponse = [status](const std::string& address, engine::ServerResponse& response) {
      if (address.ends_with("resources.pack")) response.status = status;
    };
  }
  void StartAndFailToOpenTrail() {
    SetStatusOfResources(404);
    StartGame();
    Tap("banner_trail", 0.7);
    EXPECT_EQ(Screen(), "loading_screen");
    WaitForScreen("smth_wrong_popup");
    Wait(0.5);
    Tap("OK");
    EXPECT_THAT(Stack(), testing::ElementsAre("start"));
  }
  static std::uint32_t CountRemainingLevels() { return Trail()->GetEventInfo().value().AvailableLevels; }

 private:
  int _levelsVersion = 0;
};

TEST_F(TrailEventScenario, ContinuesAfterAKillAndEndsWhenItsTimeIsOver) {
  StartGame();
  EXPECT_THAT(
      TakeReportedStates(),
      testing::ElementsAre("new", "wait:wait_condition,download_banner,download_packs,download_levels",
                           "wait:download_banner,download_packs,download_levels",
                           "wait:download_packs,download_levels", "wait:download_levels", "active"));
  WinNextLevel();
  const core::Json finishEvent = TakeEvents("lo_level_finish").at(0);
  EXPECT_EQ(finishEvent.Get("level_id"), core::Json("11"));
  EXPECT_EQ(finishEvent.Get("boosters"),
            core::Json("hints:0,smart_hints:0,second_chance_mistakes:0,second_chance_time:0"));

  setup.options = "--offline";
  RestartGame();
  EXPECT_EQ(CountRemainingLevels(), 1u);
  WinNextLevel();
  EXPECT_EQ(Trail()->State(), ChainState::Completed);
  ToMenu();
  StayAwayFor(3 * test::Day);
  WaitForScreen("trail_over");
  Wait(0.5);
  Tap("ok", 1.5);
  EXPECT_FALSE(Sees("banner_trail"));
  EXPECT_EQ(TakeEvents("lo_finish").at(0).Get("stage"), core::Json(3));
  EXPECT_TRUE(ListStoredPacks().empty());

  setup.options = "";
  RestartGame();
  EXPECT_FALSE(Trail());
}

TEST_F(TrailEventScenario, EndsAtTheNextStartIfKilledWhileSavingItsEnd) {
  StartGame();
  StayAwayFor(3 * test::Day);
  WaitForScreen("trail_over");
  Wait(0.5);
  RestartAfterKillDuring([this] { Tap("ok", 1.5); });
  EXPECT_EQ(Screen(), "start");
  EXPECT_FALSE(Trail());
  EXPECT_TRUE(ListStoredPacks().empty());
}

TEST_F(TrailEventScenario, UsesItsOwnColoursAndTextsNextToAContest) {
  SetListedEvents(R"({"duel": {}, "trail": {}})");
  StartGame();
  EXPECT_EQ(Read("banner_duel/top/title"), "The duel");
  EXPECT_EQ(Read("banner_trail/top/title"), "The trail");
  SaveScreenshot("menu");
  EXPECT_NE(Trail()->Assets().Colour("sample_sky"), Duel()->Assets().Colour("sample_sky"));
  const std::string textOfGame = "common_ok";
  EXPECT_EQ(Trail()->Assets().OwnText(textOfGame), "");
}

TEST_F(TrailEventScenario, FindsColoursInTheSelectedPacksAndThemes) {
  StartGame();
  const EventAssets& assets = Trail()->Assets();
  const auto hasColour = [&](std::string_view key, const ThemeLookup& lookup) {
    return assets.GetColor(key, lookup).has_value();
  };
  const std::string bannerColour = "sample_sky", gameColour = "um_ev_core_popup_bg";
  const ThemeLookup everywhere{}, onlyPacks{.SearchGameThemes = false};
  const ThemeLookup onlyResourcesPack{.SearchOtherPacks = false, .SearchGameThemes = false};
  const ThemeLookup onlyBannerPack{
      .FirstPack = EventPackageType::Banner, .SearchOtherPacks = false, .SearchGameThemes = false};
  EXPECT_TRUE(hasColour(bannerColour, onlyBannerPack));
  EXPECT_FALSE(hasColour(bannerColour, onlyResourcesPack));
  EXPECT_TRUE(hasColour(gameColour, everywhere));
  EXPECT_FALSE(hasColour(gameColour, onlyPacks));
}

TEST_F(TrailEventScenario, ExplainsWhyItsResourcesCannotBeDownloaded) {
  StartAndFailToOpenTrail();
  Do("network off");
  Tap("banner_trail");
  EXPECT_EQ(Screen(), "no_internet_popup");
}

TEST_F(TrailEventScenario, DoesNotOpenAfterThePlayerHasLeftTheLoadingScreen) {
  StartAndFailToOpenTrail();
  SetStatusOfResources(200);
  Tap("banner_trail", 0.7);
  Back(2);
  EXPECT_EQ(Screen(), "start");
  Tap("banner_trail");
  EXPECT_EQ(Screen(), "sample_screen");
}

TEST_F(TrailEventScenario, AppliesNewLevelsAndKeepsItsProgress) {
  StartGame();
  WinNextLevel();
  ToMenu();
  UpdateBalance({.Segments = {{.LevelIds = {"21", "22", "23", "24"}}}});
  EXPECT_EQ(CountRemainingLevels(), 3u);
  setup.options = "--offline";
  RestartGame();
  EXPECT_EQ(CountRemainingLevels(), 3u);
  EXPECT_TRUE(Trail()->Packages().AreResourcesAndLevelsLoaded());
}

TEST_F(TrailEventScenario, KeepsItsLevelsIfTheNewOnesAreInvalid) {
  StartGame();
  WinNextLevel();
  ToMenu();
  const TrailBalance tooFewLevels{.Segments = {{.LevelIds = {"21"}}}};
  UpdateBalance(tooFewLevels);
  EXPECT_THAT(*TakeEvents("game_handled_exception").at(0).Get("message").AsText(),
              testing::EndsWith("error:wrong_length"));
  EXPECT_EQ(CountRemainingLevels(), 1u);
  const TrailBalance emptyBalance;
  UpdateBalance(emptyBalance);
  EXPECT_EQ(CountRemainingLevels(), 1u);
}

TEST_F(TrailEventScenario, DeletesItsSavedLevelWhenItEnds) {
  const auto isLevelSaved = [] {
    auto& savedLevels = core::ProjectContext::Get<game::ILiveOpsSaveManager>();
    return savedLevels.LoadLiveOpsLevelProgress(TrailId, "11").has_value();
  };
  StartGame();
  Tap("banner_trail");
  Tap("play");
  GetTo("st_game");
  Do("enter right");
  ToMenu();
  EXPECT_TRUE(isLevelSaved());
  StayAwayFor(10 * test::Day);
  ToMenu();
  EXPECT_FALSE(Trail());
  EXPECT_FALSE(isLevelSaved());
}

TEST_F(TrailEventScenario, AppliesANewDurationAfterItHasStarted) {
  const std::string startsInThirdSession = R"({"trail": {"conditions": {"4": 3}}})";
  SetListedEvents(startsInThirdSession);
  StartGame();
  constexpr std::uint32_t OneDay = 86400, LongDuration = 5 * OneDay;
  std::uint32_t duration = LongDuration;
  _editConfig = [&duration](MasterConfig& config) { config.Content.at(0).Meta->DurationSec = duration; };
  StartNewSession();
  EXPECT_EQ(Trail()->State(), ChainState::Wait);
  EXPECT_EQ(Trail()->FinishDate(), 0u) << "unknown until the trail starts";
  StartNewSession();
  EXPECT_EQ(Trail()->FinishDate() - Trail()->StartDate(), LongDuration);
  EXPECT_LT(Trail()->StartDate(), LocalUnixTime() - OneDay) << "the official start was yesterday at midnight";
  duration = OneDay;
  StartNewSession();
  WaitForScreen("trail_over");
}

TEST_F(TrailEventScenario, ContinuesWhileItsPackagesAreNotListed) {
  StartGame();
  WinNextLevel();
  ToMenu();
  _editConfig = [](MasterConfig& config) { config.Content.at(0).Packages.pop_back(); };
  StartNewSession();
  RestartGame();
  _editConfig = nullptr;
  StartNewSession();
  EXPECT_EQ(CountRemainingLevels(), 1u) << "the trail hasn't started anew";
}

TEST_F(TrailEventScenario, StartsAnewIfItWasUnlistedForASession) {
  StartGame();
  WinNextLevel();
  ToMenu();
  EXPECT_EQ(CountRemainingLevels(), 1u);

  Tap("banner_trail");
  SetListedEvents("{}");
  StartNewSession();
  EXPECT_EQ(Screen(), "start");
  EXPECT_FALSE(Sees("banner_trail"));
  SetListedEvents(R"({"trail": {}})");
  StartNewSession();
  EXPECT_EQ(CountRemainingLevels(), 2u);
  EXPECT_EQ(Read("banner_trail/top/title"), "The trail");
}

TEST_F(TrailEventScenario, CanContinueUnlistedUntilTheNextStart) {
  _trailRules.ContinuesWhenUnlisted = true;
  StartGame();
  SetListedEvents("{}");
  StartNewSession();
  EXPECT_TRUE(Sees("banner_trail"));
  const base::Path progress = Trail()->Module().SaveFolder() / "events" / std::to_string(TrailId);
  EXPECT_TRUE(base::FileExists(progress));
  RestartGame();
  EXPECT_THAT(TakeReportedStates(), testing::ElementsAre("disappeared"));
  EXPECT_TRUE(ListStoredPacks().empty());
  EXPECT_FALSE(base::FileExists(progress));
}

TEST_F(TrailEventScenario, IsSkippedIfItsTimeWasOverBeforeItStarted) {
  _editConfig = [](MasterConfig& config) { config.Content.at(0).Meta->StartConditions = {{1, 1'000'000}}; };
  StartGame();
  EXPECT_EQ(TakeEvents("lo_finish").at(0).Get("reason"), core::Json("skipped"));
  EXPECT_FALSE(Trail());
  EXPECT_TRUE(ListStoredPacks().empty());
}

TEST_F(TrailEventScenario, RestoresItsBalanceAfterItsFileWasDamaged) {
  StartGame();
  const base::Path file = Trail()->Module().SaveFolder() / "events/event_packages" / std::to_string(TrailId);
  for (const std::uint32_t remainingLevels : {1u, 0u}) {
    WinNextLevel();
    Kill();
    base::WriteFileSafely(file, std::string_view());
    ExpectError("data bytes are empty");
    StartGame();
    EXPECT_EQ(TakeEvents("game_handled_exception").at(0).Get("object"),
              core::Json("Trail.EventPackagesPersistantData"));
    EXPECT_TRUE(base::FileExists(file.string() + ".broken"));
    EXPECT_EQ(CountRemainingLevels(), remainingLevels);
  }
  Tap("banner_trail");
  EXPECT_EQ(Screen(), "sample_screen");
}

TEST_F(TrailEventScenario, KeepsItsProgressIfTheEventListCannotBeSaved) {
  SetListedEvents("{}");
  StartGame();
  const base::Path savedList =
      FrameworkFolder(core::ProjectContext::Get<EventsController>()) / "master_config";
  const base::Path folderThatPreventsSaving = savedList.string() + ".new";
  base::WriteFileSafely(folderThatPreventsSaving / "file", "x");
  SetListedEvents(R"({"trail": {}})");
  StartNewSession();
  WinNextLevel();
  RestartGame();
  EXPECT_FALSE(base::FileExists(savedList));
  EXPECT_EQ(CountRemainingLevels(), 1u);

  std::filesystem::remove_all(folderThatPreventsSaving);
  StartNewSession();
  setup.options = "--offline";
  RestartGame();
  EXPECT_EQ(CountRemainingLevels(), 1u);
}

TEST_F(TrailEventScenario, KeepsItsPacksIfTheirAddressesChange) {
  SetListedEvents(R"({"duel": {}, "trail": {}})");
  StartGame();
  const std::vector<std::string> previousPacks = ListStoredPacks();
  _editConfig = [](MasterConfig& config) {
    for (MasterConfigEvent& event : config.Content)
      for (MasterConfigEventPackage& package : event.Packages) package.Url = "moved/" + package.Url;
  };
  StartNewSession();
  for (int starts = 0; starts < 2; ++starts) RestartGame();
  EXPECT_EQ(ListStoredPacks(), previousPacks);
  EXPECT_TRUE(Sees("banner_duel"));
}

TEST_F(TrailEventScenario, StaysPlayableIfItsNewPacksCannotBeDownloaded) {
  StartGame();
  _editConfig = [](MasterConfig& config) {
    for (MasterConfigEventPackage& package : config.Content.at(0).Packages)
      package.Url = "missing/" + package.Url;
  };
  SetListedEvents(R"({"trail": {"version": 1}})");
  StartNewSession();
  Tap("banner_trail");
  EXPECT_EQ(Screen(), "sample_screen");
}

TEST_F(TrailEventScenario, SupportsStartDatesInLocalTimeAndUtc) {
  setup.options = "--zone +05:30";
  // 12:00 UTC on the first day. The game starts at 10:00 UTC, which is 15:30 local time. If this number is
  // read as local time, it means 12:00 local time, which has already passed.
  constexpr std::uint32_t Noon = 1'773'144'000;
  constexpr int MinutesUntilNoonUtc = 120;
  const std::map<std::uint32_t, std::uint32_t> conditions{{StartConditionId::DateUtc, Noon},
                                                          {StartConditionId::DateLocal, Noon}};
  _editConfig = [&](MasterConfig& config) { config.Content.at(0).Meta->StartConditions = conditions; };
  StartGame();
  StayAwayFor((MinutesUntilNoonUtc - 1) * test::Minute);
  Wait(1);
  EXPECT_EQ(Trail()->State(), ChainState::Wait) << "noon has only passed in local time";
  StayAwayFor(test::Minute);
  WaitFor("banner_trail");
  EXPECT_EQ(Trail()->StartDate(), Noon);  // the earlier of the two dates in local time
}

}  // namespace
}  // namespace events::sample
