#include "tests/features/croco/quest_scenario.h"

#include "base/text.h"
#include "engine/engine.h"
#include "features/awards/awards_manager.h"
#include "features/events/content/package_store.h"
#include "features/events/public_api.h"
#include "game/levels/save_managers.h"
#include "serialization/serializer.h"
#include "servers/awards/award_ids.h"
#include "tests/support/made_pack.h"

namespace croco {
namespace {

using core::ProjectContext;
using test::Day;
using test::Minute;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// --- quests with their own levels

TEST_F(QuestScenario, CanBeWonFromTheIntroductionToTheAward) {
  Start(test::ScenarioSetup{});
  ToMenu();
  EXPECT_FALSE(Sees("banner_croco"));
  PlayAndWin();
  EXPECT_FALSE(Sees("croco_open"));
  Tap("buttons/main");
  GetTo(Introduction);
  Tap("play");
  WaitForScreen(ScreenIds::Tutorial);
  GetTo(ScreenIds::Event);
  const int levels = AllLevels();
  for (int level = 1; level <= levels; ++level) {
    PlayLevel();
    Win();
    Wait(8);  // for the popups of other features
    GetTo("st_win");
    Tap("buttons/new_game", 0);
    WaitForScreen(ScreenIds::Event);
    EXPECT_EQ(ReadProgress(), FormatProgress(level - 1));
    WaitForJump();
    EXPECT_EQ(ReadProgress(), FormatProgress(level));
  }
  WaitForScreen(ScreenIds::FinishWin);
  EXPECT_TRUE(HasAward());
  ToMenu();
  WaitUntil("the quest is retired", [this] { return !Quest() && !Sees("banner_croco"); });
  Tap("tab_me");
  Tap("me_awards");
  Tap("awards_tab_events");
  WaitFor("award_" + std::to_string(servers::MedalId(servers::MedalKind::Croco, FirstQuest)));

  KillAndStart(7 * Day);
  ToMenu();
  Tap("banner_croco", 2);
  EXPECT_EQ(Screen(), ScreenIds::Event) << "introduction and tutorial are shown once";
  EXPECT_EQ(ReadProgress(), "0/" + std::to_string(levels));
  EXPECT_TRUE(Quest(FirstQuest + 1)->IsActive());
}

TEST_F(QuestScenario, KeepsItsProgressAfterAKillAWrongClockAndAnOfflineStart) {
  StartToScreen();
  CountWins(2);
  Kill();
  const base::DateTime now = Now();
  SetNow(now.AddDays(-100));
  Start();
  ToMenu();
  Wait(2);
  Kill();
  SetNow(now.AddDays(1));
  setup.options = "--offline";
  Start();
  ToMenu();
  Do("network on");
  Later(test::Hour);
  WaitFor("banner_croco");
  EXPECT_EQ(Data().ProgressActual.LevelsFinished, 2U);
}

TEST_F(QuestScenario, TwoBackTapsLeadFromALevelToTheMenu) {
  StartToScreen();
  PlayLevel();
  Wait(1);
  for (int taps = 0; taps < 2; ++taps) {
    Do("tap back");
    Wait(0.8);
  }
  EXPECT_EQ(Screen(), "start");
}

TEST_F(QuestScenario, TheWidgetAnimatesOnceAndOpensTheChest) {
  StartToScreen();
  CountWins(AllLevels() - 1);
  PlayLevel();
  Win();
  WaitFor(FormatProgress(AllLevels() - 1));
  WaitFor(FormatProgress(AllLevels()));
  WaitFor("You made it across!");
  EXPECT_EQ(Screen(), "st_win") << "the chest comes before the popup";
  Tap("croco_open");
  WaitForScreen(ScreenIds::FinishWin);
  GetTo(ScreenIds::Event);
  Back(1);
  EXPECT_EQ(Screen(), "st_win");
  EXPECT_TRUE(Sees("You made it across!"));
  EXPECT_THAT(Reported("lo_widget", "type"), ElementsAre("active", "completed"));
  Tap("croco_open");
  WaitForScreen("start");
  WaitUntil("the quest is retired", [] { return !Quest(); });
}

TEST_F(QuestScenario, TheWidgetShowsTheWaitAndThenTheNextTry) {
  StartToScreen();
  PlayLevel();
  Quest()->Progress().LoseLevel();
  Win();
  GetTo("st_win");
  Wait(2);
  SaveScreenshot("widget-waits");
  EXPECT_THAT(Texts("croco_open"), Contains(testing::StartsWith("14m")));
  EXPECT_FALSE(Sees(FormatProgress(0)));
  Do("clock 900");
  Wait(1);
  EXPECT_THAT(Texts("croco_open"), testing::IsSupersetOf({std::string("Croco Quest"), FormatProgress(0)}));
}

TEST_F(QuestScenario, TheScreenWorksWithoutARewardPage) {
  StartToScreen();
  Tap("back");
  const_cast<PackContents&>(Quest()->Packs()).Rewards = {};
  CountWins(AllLevels());
  ASSERT_TRUE(Quest()->OpenEventScreen("test"));
  WaitForJump();
  Wait(5);
  EXPECT_EQ(Screen(), ScreenIds::Event);
  Tap("info");
  WaitForScreen(ScreenIds::Tutorial);
}

TEST_F(QuestScenario, LosingALevelLocksTheQuestUntilTheNextTry) {
  StartToScreen();
  CountWins(1);
  PlayLevel();
  MakeThreeMistakes();
  EXPECT_TRUE(Sees("You’ve made 3 mistakes. Use your second chance to stay in Croco Quest."));
  EXPECT_FALSE(Data().ProgressDiff.IsPlayerFailed);
  Tap("Main menu", 0);
  WaitForJump();
  EXPECT_EQ(ReadProgress(), FormatProgress(1));
  WaitForScreen("start");
  Tap("banner_croco", 1);
  EXPECT_EQ(Screen(), ScreenIds::Pause);
  EXPECT_FALSE(ProjectContext::Get<events::EventsController>().PublicApi().TryOpenByDeeplink(
      "vardimontsudoku://croco"));
  std::vector<std::string> reminders;
  for (const auto& each : Quest()->Module().GetNotifications()) reminders.push_back(each.Title);
  EXPECT_THAT(reminders, testing::UnorderedElementsAre("Last day of Croco Quest", "Ready for another try?"));

  KillAndStart(5 * Minute);
  ToMenu();
  EXPECT_EQ(Read("banner_croco/top/title"), "Next try in");
  Tap("banner_croco", 1);
  TakeEvents();
  Do("clock 600");
  Wait(0.2);
  EXPECT_EQ(Screen(), ScreenIds::Pause);
  EXPECT_FALSE(Sees("art/timer"));
  EXPECT_EQ(TakeEvents("lo_restart").at(0).Get("attempt_num").AsInteger(), 2);
  Tap("ok");
  Tap("banner_croco", 1);
  EXPECT_THAT(Texts("panel"), testing::IsSupersetOf({FormatProgress(0), std::string("100/100")}));
  CountWins(1);
  PlayLevel();
  EXPECT_TRUE(Sees("0/3")) << "the lost level begins anew";
}

TEST_F(QuestScenario, TheBannerUpdatesBehindAnotherScreenWhenTheWaitEnds) {
  StartToScreen();
  Quest()->Progress().LoseLevel();
  Do("clock 900");
  Wait(1);
  Tap("back", 1);
  EXPECT_EQ(Read("banner_croco/top/title"), "Croco Quest");
}

TEST_F(QuestScenario, ASecondChancePreventsTheLoss) {
  StartToScreen();
  PlayLevel();
  EXPECT_EQ(TakeEvents("lo_level_start").size(), 1u);
  MakeThreeMistakes();
  Tap("Second chance", 5);
  Later(test::Hour);
  WaitForScreen(ScreenIds::Event);
  EXPECT_FALSE(Quest()->Progress().IsInNextTryTimeout()) << "also when the level is left";
  Tap("play");
  Tap("choices/continue");
  Win();
  GetTo("st_win");
  Tap("buttons/new_game", 0);
  WaitForJump();
  EXPECT_EQ(ReadProgress(), FormatProgress(1));
  EXPECT_FALSE(Quest()->Progress().IsInNextTryTimeout());
}

TEST_F(QuestScenario, KillingTheGameAtTheSecondChanceOfferIsALoss) {
  StartToScreen();
  PlayLevel();
  MakeThreeMistakes();
  KillAndStart();
  ToMenu();
  EXPECT_EQ(Read("banner_croco/top/title"), "Next try in");
  KillAndStart(NextTryDelay);
  ToMenu();
  EXPECT_EQ(Read("banner_croco/top/title"), "Croco Quest");
  EXPECT_EQ(Data().GameplayData.AttemptNumber, 2u);
}

TEST_F(QuestScenario, KillsDuringTheFirstStepsRepeatNoPopupAndLoseNoLevel) {
  Start();
  WaitForScreen(Introduction);
  KillAndStart();
  Wait(2);
  EXPECT_EQ(Screen(), "start");
  Tap("banner_croco");
  WaitForScreen(ScreenIds::Tutorial);
  KillAndStart();
  Tap("banner_croco", 2);
  EXPECT_EQ(Screen(), ScreenIds::Event);
  PlayLevel();
  Wait(3);
  Later(1);  // the game saves the level when it goes to the background
  KillAndStart();
  ToMenu();
  Tap("banner_croco", 1);
  Tap("play");
  Tap("choices/continue");
  Win();
  GetTo("st_win");
  Tap("buttons/new_game", 0);
  WaitUntil("the jump", [] { return !Data().ProgressDiff.HasProgressToShowOnScreen; });
  KillAndStart();
  ToMenu();
  Tap("banner_croco");
  EXPECT_EQ(ReadProgress(), FormatProgress(1));
}

TEST_F(QuestScenario, AJumpIsShownOnceAfterAKillAndAnUpdate) {
  StartToScreen();
  PlayLevel();
  Win();
  SetListedQuest(R"("version": 2, "levels": "any")");
  for (const std::string& shownFirst : {FormatProgress(0), FormatProgress(1)}) {
    KillAndStart();
    ToMenu();
    Tap("banner_croco", 0);
    WaitForScreen(ScreenIds::Event);
    Wait(0.3);
    EXPECT_EQ(ReadProgress(), shownFirst);
    WaitForJump();
    EXPECT_EQ(ReadProgress(), FormatProgress(1));
    setup.options = "--offline";
  }
  EXPECT_TRUE(Quest()->Progress().UseSequence());
}

TEST_F(QuestScenario, TheAwardSurvivesKillsAndItsPopupIsShownOnce) {
  StartToScreen();
  Do("fail all 500");
  CountWins(AllLevels());
  KillAndStart();
  GetTo(ScreenIds::FinishWin);
  EXPECT_TRUE(HasAward());
  KillAndStart();
  Wait(3);
  EXPECT_EQ(Screen(), "start");
  EXPECT_FALSE(Quest());
  EXPECT_TRUE(HasAward());
}

TEST_F(QuestScenario, AQuestOpenedByALinkAtStartupCanBeWon) {
  setup.overlay.insert(1, R"("link": "vardimontsudoku://croco", )");
  Start();
  GetTo(ScreenIds::Event);
  CountWins(AllLevels() - 1);
  PlayLevel();
  Win();
  GetTo("st_win");
  Tap("buttons/new_game", 0);
  WaitForJump();
  WaitForScreen(ScreenIds::FinishWin);
  ToMenu();
  WaitUntil("the quest is retired", [this] { return !Quest() && !Sees("banner_croco"); });
  EXPECT_TRUE(HasAward());
}

TEST_F(QuestScenario, KeepsItsProgressIfTheListOfQuestsIsLost) {
  StartToBanner();
  CountWins(2);
  const base::Path list = Quest()->Module().SaveFolder() / "common_data";
  Kill();
  ASSERT_TRUE(std::filesystem::remove(list));
  StartToScreen();
  EXPECT_EQ(ReadProgress(), FormatProgress(2));
}

TEST_F(QuestScenario, KeepsItsLevelsIfTheirPackIsReplaced) {
  StartToBanner();
  CountWins(2);
  const std::string progressBefore = FormatProgress(2);
  const base::Path pack = Quest()->Framework().Packages().PathOf(
      *GetPackage(Quest()->StoredPackages().Current, events::EventPackageType::Levels));
  Kill();
  ASSERT_TRUE(std::filesystem::remove(pack));
  SetListedQuest(R"("levels": "any")");  // the version of the pack stays the same
  StartToScreen();
  EXPECT_EQ(ReadProgress(), progressBefore);
  EXPECT_TRUE(Quest()->Progress().UseSequence());
}

TEST_F(QuestScenario, LosingTheProgressFileRestartsTheQuest) {
  StartToBanner();
  CountWins(2);
  const base::Path file = Quest()->Module().SaveFolder() / "progresses" / std::to_string(Quest()->EventId());
  Kill();
  ASSERT_TRUE(std::filesystem::remove(file));
  StartToScreen();
  EXPECT_EQ(ReadProgress(), FormatProgress(0));
}

// --- end of a quest

TEST_F(QuestScenario, EndsWhileItsScreenIsOpen) {
  StartInTheLastMinutes();
  const float before = PlaceOf("levels").x;
  Do("clock 300");
  Wait(0.2);
  EXPECT_FALSE(Sees("panel/timer"));
  EXPECT_GT(PlaceOf("levels").x, before);
  EXPECT_EQ(Read("play"), "OK");
  Tap("play");
  WaitForScreen(ScreenIds::FinishLose);
  ToMenu();
  WaitUntil("the quest is retired", [this] { return !Quest() && !Sees("banner_croco"); });
  EXPECT_FALSE(HasAward());
  EXPECT_EQ(ProjectContext::Get<events::EventsController>().PublicApi().GetAvailableLevelsCount().size(), 0u);
}

TEST_F(QuestScenario, DeletesTheSavedLevelAfterAKillDuringTheFinalPopup) {
  StartInTheLastMinutes();
  PlayLevel();
  Do("enter right");
  const int id = static_cast<int>(Quest()->EventId());
  const std::string level = Data().GameplayData.Sequence.at(0).LevelId;
  const auto isStored = [&] {
    return ProjectContext::Get<game::ILiveOpsSaveManager>().LoadLiveOpsLevelProgress(id, level).has_value();
  };
  WaitUntil("the level is saved", isStored);
  KillAndStart(10 * Minute);
  WaitForScreen(ScreenIds::FinishLose);
  EXPECT_TRUE(isStored());
  KillAndStart();
  EXPECT_FALSE(isStored());
}

TEST_F(QuestScenario, IsRetiredOnceAndNoNextTryFollows) {
  StartInTheLastMinutes();
  Tap("back");
  const auto quest = Quest();
  int finishes = 0;
  const base::Subscription counting =
      events::EventsController::Instance()->PublicApi().EventFinished.Subscribe([&](auto...) { ++finishes; });
  quest->Progress().LoseLevel();
  Do("clock 300");
  WaitForScreen(ScreenIds::FinishLose);
  ToMenu();
  Wait(2);
  EXPECT_TRUE(quest->IsRetired());
  EXPECT_EQ(finishes, 1);
  Do("clock 900");
  Wait(1);
  EXPECT_THAT(TakeEvents("lo_restart"), IsEmpty());
}

TEST_F(QuestScenario, ClosesItsWindowsTwoDaysAfterItsEnd) {
  for (const bool isWaiting : {false, true}) {
    isWaiting ? StartToBanner() : StartToScreen();
    const int round = isWaiting ? FirstQuest + 2 : FirstQuest;
    if (isWaiting) {
      Quest(round)->Progress().LoseLevel();
      Tap("banner_croco", 1);
      ASSERT_EQ(Screen(), ScreenIds::Pause);
    }
    Do("clock 800000");
    Wait(2);
    EXPECT_FALSE(Quest(round));
    EXPECT_EQ(Screen(), "start");
    EXPECT_TRUE(CanTap("start"));
    Do("clock -800000");
    Kill();
    Later(14 * Day);
  }
}

TEST_F(QuestScenario, TheIntroductionClosesWhenTheTimeIsUp) {
  SetNow(base::DateTime(2026, 3, 16).AddSeconds(4 * test::Hour - 20));
  Start();
  WaitForScreen(Introduction);
  Wait(1);
  EXPECT_THAT(Read("timerRow"), testing::MatchesRegex("0m 1.s"));
  WaitForScreen(ScreenIds::FinishLose, 30);
  EXPECT_THAT(Reported("g_screen_action", "action"), ElementsAre("times_up"));
}

// --- quests that count any level

TEST_F(QuestScenario, InTheHolidayConfigurationEveryLevelCounts) {
  Start({.config = "holiday"});
  PlayAndWin();
  ToMenu();
  OpenWithTutorial();
  const std::uint32_t before = Data().ProgressActual.LevelsFinished;
  PlayLevel();
  Win();
  GetTo("st_win");
  EXPECT_FALSE(Sees("croco_open"));
  EXPECT_EQ(Data().ProgressActual.LevelsFinished, before + 1);

  NewGame();
  MakeThreeMistakes();
  EXPECT_TRUE(Quest()->Progress().IsInNextTryTimeout()) << "before the second chance";
  Tap("Second chance", 5);
  Win();
  EXPECT_EQ(Data().ProgressActual.LevelsFinished, before + 1);

  KillAndStart(NextTryDelay);
  ToMenu();
  CountWins(AllLevels() - 1);
  NewGame();
  Win();
  GetTo(ScreenIds::FinishWin);
  EXPECT_THAT(Stack(), Contains("st_win"));
  EXPECT_TRUE(HasAward());
  ToMenu();
  WaitUntil("the quest is retired", [] { return !Quest(); });
}

TEST_F(QuestScenario, OneLevelCountsAfterTheEndEvenAfterARestart) {
  SetListedQuest(R"("levels": "any")");
  StartInTheLastMinutes();
  CountWins(AllLevels() - 1);
  PlayLevel();
  Kill();
  Later(10 * Minute);
  Launch();
  // Stop before the menu opens, because a menu popup would end the quest.
  for (int frames = 0; frames < 600 && !(events::EventsController::Instance() && Quest()); ++frames)
    Engine().Frame();
  ASSERT_TRUE(Quest()->IsFinished());
  Quest()->AnyLevelLose();
  TakeEvents();
  Quest()->AnyLevelCompleted();
  EXPECT_THAT(Reported("lo_finish", "reason"), ElementsAre("win"));
  GetTo(ScreenIds::FinishWin);
  EXPECT_TRUE(HasAward());
}

TEST_F(QuestScenario, OnlyOneLevelCountsAfterTheEnd) {
  SetListedQuest(R"("levels": "any")");
  StartInTheLastMinutes();
  Do("clock 300");
  Wait(0.2);
  for (int level = 0; level < 2; ++level) Quest()->AnyLevelCompleted();
  EXPECT_EQ(Data().ProgressActual.LevelsFinished, 1u);
}

// --- options that this game doesn't use

TEST_F(QuestScenario, ShowsTheJumpBeforeTheWinScreenForCountedGameTypes) {
  SetListedQuest(R"("levels": "any")");
  setup.features = {{"awards", "events"}};
  StartWith<events::EventsController>([](auto& framework) {
    framework.Add(std::make_unique<CrocoQuestController>(
        framework,
        CrocoQuestSettings{.ShowPreWinAnimation = true, .CountedGameModes = {base::GameType::Default}}));
  });
  const events::EventsPublicApi& api = events::EventsController::Instance()->PublicApi();
  int calls = 0;
  api.AnyLevelCompleted({.GameType = base::GameType::DailyChallenge});
  EXPECT_FALSE(api.TryShowPreWinScreenAnimation([&] { ++calls; }));
  api.AnyLevelCompleted({.GameType = base::GameType::Default});
  ASSERT_TRUE(api.TryShowPreWinScreenAnimation([&] { ++calls; }));
  WaitForJump();
  EXPECT_FALSE(Sees("play") || Sees("back"));
  Back(2);
  EXPECT_EQ(calls, 1);
  EXPECT_THAT(Stack(), ElementsAre("start"));
}

TEST_F(QuestScenario, SplitsCoinsBetweenTheRemainingPlayers) {
  struct Purse final : events::IEventsAdapterRewards {
    bool CanShowReward(events::EventsRewardType) const override { return true; }
    void ClaimRewards(std::span<const events::EventsReward> rewards) override {
      for (const auto& each : rewards) claimed.push_back(each.Amount);
    }
    std::vector<std::uint32_t> claimed;
  } purse;
  StartWith<awards::AwardsManager>([&](auto&) {
    ProjectContext::Current()->Services().BindExisting<events::IEventsAdapterRewards>(purse);
  });
  CountWins(AllLevels() + 1);  // the reward is paid only once
  const auto share =
      static_cast<std::uint32_t>(std::lround(10000.0 / Data().ProgressActual.PlayersAliveCount));
  EXPECT_THAT(purse.claimed, ElementsAre(share));
  EXPECT_THAT(Reported("lo_reward_claim", "message"),
              ElementsAre(testing::EndsWith(",Coins:" + std::to_string(share))));
  WaitFor("You reached the treasure, and this award is yours to keep.");
  Wait(1);
  Tap("page_next");
  EXPECT_TRUE(Sees("+" + std::to_string(share)));
  SaveScreenshot("coins");
  Kill();
}

TEST_F(QuestScenario, TheDebugPanelCanWinTheQuest) {
  StartToScreen();
  Tap("back");
  Do("open croco_debug");
  Tap("go_all_but_one", 2);
  EXPECT_EQ(ReadProgress(), FormatProgress(AllLevels() - 1));
  Tap("go_next");
  WaitForScreen(ScreenIds::FinishWin);
  Tap("page_next", 1.5);
  EXPECT_EQ(Read("play"), "OK");
  Tap("play");
  EXPECT_EQ(Screen(), "start");
}

// --- analytics

TEST_F(QuestScenario, ReportsOnboardingStepsOnce) {
  StartToScreen();
  Tap("info", 1);
  GetTo(ScreenIds::Event);
  PlayLevel();
  EXPECT_THAT(Reported("lo_onboarding", "step"), ElementsAre("1a", "2", "3", "3.1", "3.2", "3.3", "4"));
}

TEST_F(QuestScenario, ShippedPacksHaveABalanceForEverySegment) {
  for (const auto& [levels, round] : {std::pair("own", FirstQuest), {"any", FirstQuest + 2}}) {
    SetListedQuest(base::Format(R"("levels": "{0}")", levels));
    StartToBanner();
    EXPECT_THAT(Reported("lo_validation_error", "message"), IsEmpty());
    auto quest = Quest(round);
    EXPECT_NE(quest->Segment(), 0u);
    for (const int startEvent : {0, 10, 20})
      for (int skill = 1; skill <= 7; ++skill) {
        const auto read = [&](const char* kind) {
          return quest->GetBytesFromLevelPack(base::Format("crocoquest_{0}_{1}", kind, startEvent + skill));
        };
        EXPECT_TRUE(read("balance"));
        if (!quest->Progress().UseSequence()) continue;
        const auto sequence =
            serialization::TryDeserialize<CrocoQuestEventSequenceData>(read("sequence").value());
        // The first level suits the player's skill or is one step easier.
        EXPECT_THAT(skill - 1 - static_cast<int>(sequence.value().Levels.at(0).Difficulty),
                    testing::AnyOf(0, 1));
      }
    quest.reset();
    Kill();
    Later(14 * Day);
  }
}

TEST_F(QuestScenario, FallsBackToTheDefaultBalanceOnce) {
  setup.overlay = R"({"server": {"events": {"race": null, "book": null, "croco": {"levels": "any"}}}})";
  Start();
  ToMenu();
  Wait(2);
  const auto* levels = GetPackage(Quest()->StoredPackages().Current, events::EventPackageType::Levels);
  const std::string balance(base::AsText(Quest()->GetBytesFromLevelPack("crocoquest_balance").value()));
  base::WriteFileSafely(Quest()->Framework().Packages().PathOf(*levels),
                        test::CreatePack({{"crocoquest_balance.bytes", balance}}));
  PlayAndWin();
  ToMenu();
  EXPECT_THAT(Reported("lo_validation_error", "message"),
              ElementsAre(testing::StartsWith("balance bytes are null. path: crocoquest_balance_")));
  EXPECT_EQ(Quest()->Segment(), 0u);
  KillAndStart();
  WaitFor("banner_croco");
  EXPECT_THAT(Reported("lo_validation_error", "message"), IsEmpty());
}

TEST_F(QuestScenario, ProvidesColoursOnlyIfNoneIsMissing) {
  StartToBanner();
  EXPECT_TRUE(Quest()->GetWinScreenData() && Quest()->GetActionSheetData());
  Quest()->Assets().Unmount(events::EventPackageType::Resources);
  TakeEvents();
  EXPECT_FALSE(Quest()->GetWinScreenData() || Quest()->GetActionSheetData());
  EXPECT_THAT(Reported("game_handled_exception", "message"),
              ElementsAre("win screen. has no values for: gradient_top,gradient_center,gradient_bottom,"
                          "overlay_top,overlay_bottom,shadow,button_fill",
                          "action sheet. has no values for: text_default,text_disabled,sheet_bg,bg_pressed,"
                          "separator"));
}

TEST_F(QuestScenario, RejectsPacksOfAnotherEvent) {
  SetListedQuest(
      R"("packs": {"resources": "events/race/resources.pack", "levels": "events/race/levels.pack"})");
  Start();
  Wait(3);
  EXPECT_EQ(Screen(), "start");
  EXPECT_FALSE(Sees("banner_croco"));
  EXPECT_THAT(
      Reported("lo_validation_error", "message"),
      testing::IsSupersetOf({"Has no BundleData", "balance bytes are null. path: crocoquest_balance"}));
}

TEST_F(QuestScenario, AppearsOnceItsServersRespond) {
  Launch();
  Do("fail cdn hang");
  ToMenu();
  Wait(3);
  EXPECT_FALSE(Sees("banner_croco"));
  KillAndStart();
  WaitForScreen(Introduction);
  ToMenu();
  Do("link vardimontsudoku://croco");
  WaitForScreen(ScreenIds::Tutorial);
}

}  // namespace
}  // namespace croco
