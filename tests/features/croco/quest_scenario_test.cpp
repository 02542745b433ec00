#include "tests/features/croco/quest_scenario.h"

#include "base/text.h"
#include "engine/engine.h"
#include "features/awards/awards_manager.h"
#include "features/events/content/package_store.h"
#include "features/events/public_api.h"
#include "game/levels/saves/save_managers.h"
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

// Seconds from the start of a test to a time more than two days after the end of the quest.
constexpr int TwoDaysAfterEnd = 800'000;

// Pass this to SetListedQuest() for a quest in which any level counts. By default, the quest has its own
// levels.
const std::string AnyLevelCounts = R"("levels": "any")";

// --- quests with their own levels

TEST_F(QuestScenario, CanBeWonFromTheIntroductionToTheAward) {
  Start(test::ScenarioSetup{});
  ToMenu();
  EXPECT_FALSE(Sees("banner_croco"));
  PlayAndWin();
  EXPECT_FALSE(Sees(WinScreenWidget));
  Tap("buttons/main");
  GetTo(IntroductionScreen);
  Tap("play");
  WaitForScreen(ScreenIds::Tutorial);
  GetTo(ScreenIds::Event);
  const int levelCount = GetLevelCount();
  for (int wins = 0; wins < levelCount; ++wins) WinLevelAndWatchJump(wins);
  WaitForScreen(ScreenIds::FinishWin);
  EXPECT_TRUE(HasAward());
  ToMenu();
  WaitUntilQuestIsGone();
  Tap("tab_me");
  Tap("me_awards");
  Tap("awards_tab_events");
  WaitFor("award_" + std::to_string(servers::MedalId(servers::MedalKind::Croco, FirstQuest)));
}

TEST_F(QuestScenario, TheNextQuestOpensWithoutTheTutorial) {
  StartAndOpenQuest();
  Tap("back");
  AddWins(GetLevelCount());
  GetTo(ScreenIds::FinishWin);
  ToMenu();
  WaitUntilQuestIsGone();
  KillAndStart(7 * Day);
  ToMenu();
  Tap("banner_croco", 2);
  EXPECT_EQ(Screen(), ScreenIds::Event);
  EXPECT_THAT(ReadProgress(), testing::StartsWith("0/"));
  EXPECT_TRUE(Quest(FirstQuest + 1)->IsActive());
}

TEST_F(QuestScenario, KeepsItsProgressAfterAKillAWrongClockAndAnOfflineStart) {
  StartAndOpenQuest();
  AddWins(2);
  Kill();
  const base::DateTime correctTime = Now();
  SetNow(correctTime.AddDays(-100));
  Start();
  ToMenu();
  Wait(2);
  Kill();
  SetNow(correctTime.AddDays(1));
  setup.options = "--offline";
  Start();
  ToMenu();
  Do("network on");
  StayAwayFor(test::Hour);
  WaitFor("banner_croco");
  EXPECT_EQ(CountWins(), 2);
}

TEST_F(QuestScenario, TwoBackTapsLeadFromALevelToTheMenu) {
  StartAndOpenQuest();
  StartLevel();
  Wait(1);
  for (int taps = 0; taps < 2; ++taps) {
    Do("tap back");
    Wait(0.8);
  }
  EXPECT_EQ(Screen(), "start");
}

TEST_F(QuestScenario, TheWidgetAnimatesOnceAndOpensTheChest) {
  StartAndOpenQuest();
  AddWinsUntilLastLevel();
  StartLevel();
  Win();
  WaitFor(FormatProgress(GetLevelCount() - 1));
  WaitFor(FormatProgress(GetLevelCount()));
  WaitFor("You made it across!");
  EXPECT_EQ(Screen(), WinScreen) << "the chest comes before the popup";
  Tap(WinScreenWidget);
  WaitForScreen(ScreenIds::FinishWin);
  GetTo(ScreenIds::Event);
  Back(1);
  EXPECT_EQ(Screen(), WinScreen);
  EXPECT_TRUE(Sees("You made it across!")) << "the animation isn't repeated";
  EXPECT_THAT(Reported("lo_widget", "type"), ElementsAre("active", "completed"));
  Tap(WinScreenWidget);
  WaitForScreen("start");
  WaitUntil("the quest is retired", [] { return !Quest(); });
}

TEST_F(QuestScenario, TheWidgetShowsTheWaitAndThenTheNextTry) {
  StartAndOpenQuest();
  StartLevel();
  LoseCurrentTry();
  Win();
  GetTo(WinScreen);
  Wait(2);
  SaveScreenshot("widget-waits");
  EXPECT_THAT(Texts(WinScreenWidget), Contains(testing::StartsWith("14m")));
  EXPECT_FALSE(Sees(FormatProgress(0)));
  Do("clock 900");
  Wait(1);
  EXPECT_THAT(Texts(WinScreenWidget), testing::IsSupersetOf({std::string("Croco Quest"), FormatProgress(0)}));
}

TEST_F(QuestScenario, TheScreenWorksWithoutARewardPage) {
  StartAndOpenQuest();
  Tap("back");
  const_cast<PackContents&>(Quest()->Packs()).Rewards = {};
  AddWins(GetLevelCount());
  ASSERT_TRUE(Quest()->OpenEventScreen("test"));
  WaitForFlockToJump();
  Wait(5);
  EXPECT_EQ(Screen(), ScreenIds::Event);
  Tap("info");
  WaitForScreen(ScreenIds::Tutorial);
}

TEST_F(QuestScenario, OffersASecondChanceBeforeALevelIsLost) {
  StartAndOpenQuest();
  StartLevel();
  MakeThreeMistakes();
  EXPECT_TRUE(Sees("You’ve made 3 mistakes. Use your second chance to stay in Croco Quest."));
  EXPECT_FALSE(MustWaitForNextTry());
}

TEST_F(QuestScenario, LosingALevelLocksTheQuestUntilTheNextTry) {
  StartAndOpenQuest();
  AddWins(1);
  LoseLevelAndReturnToMenu(1);
  Tap("banner_croco", 1);
  EXPECT_EQ(Screen(), ScreenIds::Pause);
  EXPECT_FALSE(ProjectContext::Get<events::EventsController>().PublicApi().TryOpenByDeeplink(
      "vardimontsudoku://croco"));
}

TEST_F(QuestScenario, RemindsThePlayerOfTheNextTryAndTheLastDay) {
  StartAndOpenQuest();
  LoseCurrentTry();
  std::vector<std::string> reminders;
  for (const auto& notification : Quest()->Module().GetNotifications())
    reminders.push_back(notification.Title);
  EXPECT_THAT(reminders, testing::UnorderedElementsAre("Last day of Croco Quest", "Ready for another try?"));
}

TEST_F(QuestScenario, TheWaitForTheNextTryContinuesAfterAKill) {
  StartAndOpenQuest();
  LoseCurrentTry();
  constexpr double SecondsClosed = 5 * Minute;
  KillAndStart(SecondsClosed);
  ToMenu();
  EXPECT_EQ(Read("banner_croco/bottom/action/label"), "Wait");
  Tap("banner_croco", 1);
  TakeEvents();
  constexpr int SecondsUntilNextTry = static_cast<int>(NextTryDelay - SecondsClosed);
  Do("clock " + std::to_string(SecondsUntilNextTry));
  Wait(0.2);
  EXPECT_EQ(Screen(), ScreenIds::Pause) << "the popup stays open";
  EXPECT_FALSE(Sees("art/timer")) << "the wait is over";
  EXPECT_EQ(TakeEvents("lo_restart").at(0).Get("attempt_num").AsInteger(), 2);
}

TEST_F(QuestScenario, TheNextTryStartsWithAllPlayersAndANewLevel) {
  StartAndOpenQuest();
  AddWins(1);
  LoseLevelAndReturnToMenu(1);
  Do("clock 900");
  Wait(1);
  Tap("banner_croco", 1);
  const std::string remainingPlayers = "100/100";
  EXPECT_THAT(Texts("panel"), testing::IsSupersetOf({FormatProgress(0), remainingPlayers}));
  AddWins(1);  // the lost level was also the second one
  StartLevel();
  const std::string mistakes = "0/3";
  EXPECT_TRUE(Sees(mistakes)) << "the lost level can't be continued";
}

TEST_F(QuestScenario, TheBannerUpdatesBehindAnotherScreenWhenTheWaitEnds) {
  StartAndOpenQuest();
  LoseCurrentTry();
  Do("clock 900");
  Wait(1);
  Tap("back", 1);
  EXPECT_EQ(Read("banner_croco/bottom/action/label"), "Play");
}

TEST_F(QuestScenario, ASecondChancePreventsTheLoss) {
  StartAndOpenQuest();
  StartLevel();
  EXPECT_EQ(TakeEvents("lo_level_start").size(), 1u);
  MakeThreeMistakes();
  Tap("Second chance", 5);
  StayAwayFor(test::Hour);
  WaitForScreen(ScreenIds::Event);
  EXPECT_FALSE(MustWaitForNextTry()) << "also when the level is left";
  Tap("play");
  Tap("choices/continue");
  Win();
  GetTo(WinScreen);
  Tap("buttons/new_game", 0);
  WaitForFlockToJump();
  EXPECT_EQ(ReadProgress(), FormatProgress(1));
  EXPECT_FALSE(MustWaitForNextTry());
}

TEST_F(QuestScenario, KillingTheGameAtTheSecondChanceOfferIsALoss) {
  StartAndOpenQuest();
  StartLevel();
  MakeThreeMistakes();
  KillAndStart();
  ToMenu();
  EXPECT_EQ(Read("banner_croco/bottom/action/label"), "Wait");
  KillAndStart(NextTryDelay);
  ToMenu();
  EXPECT_EQ(Read("banner_croco/bottom/action/label"), "Play");
  EXPECT_EQ(Data().GameplayData.AttemptNumber, 2u);
}

TEST_F(QuestScenario, AKillDuringTheIntroductionOrTheTutorialDoesNotRepeatThem) {
  Start();
  WaitForScreen(IntroductionScreen);
  KillAndStart();
  Wait(2);
  EXPECT_EQ(Screen(), "start");
  Tap("banner_croco");
  WaitForScreen(ScreenIds::Tutorial);
  KillAndStart();
  Tap("banner_croco", 2);
  EXPECT_EQ(Screen(), ScreenIds::Event);
}

TEST_F(QuestScenario, AKillLosesNeitherAStartedLevelNorItsWin) {
  StartAndOpenQuest();
  StartLevel();
  Wait(3);
  StayAwayFor(1);  // the game saves the level when it goes to the background
  KillAndStart();
  ToMenu();
  Tap("banner_croco", 1);
  Tap("play");
  Tap("choices/continue");
  Win();
  GetTo(WinScreen);
  Tap("buttons/new_game", 0);
  WaitUntil("the jump", HasFlockJumped);
  KillAndStart();
  ToMenu();
  Tap("banner_croco");
  EXPECT_EQ(ReadProgress(), FormatProgress(1));
}

TEST_F(QuestScenario, AJumpIsShownOnceAfterAKill) {
  const auto killGameAndOpenQuest = [this] {
    KillAndStart();
    ToMenu();
    Tap("banner_croco", 0);
    WaitForScreen(ScreenIds::Event);
    Wait(0.3);
  };
  StartAndOpenQuest();
  StartLevel();
  Win();
  killGameAndOpenQuest();
  EXPECT_EQ(ReadProgress(), FormatProgress(0));
  WaitForFlockToJump();
  EXPECT_EQ(ReadProgress(), FormatProgress(1));
  setup.options = "--offline";
  killGameAndOpenQuest();
  EXPECT_EQ(ReadProgress(), FormatProgress(1)) << "the jump isn't repeated";
}

TEST_F(QuestScenario, KeepsItsLevelsAndItsProgressAfterAnUpdate) {
  StartAndWaitForBanner();
  AddWins(1);
  const std::string previousProgress = FormatProgress(1);
  Kill();
  SetListedQuest(R"("version": 2, )" + AnyLevelCounts);
  StartAndWaitForBanner();  // downloads the update, which is applied at the next start
  Kill();
  StartAndOpenQuest();
  EXPECT_EQ(ReadProgress(), previousProgress);
  EXPECT_TRUE(HasOwnLevels());
}

TEST_F(QuestScenario, TheAwardSurvivesKillsAndItsPopupIsShownOnce) {
  StartAndOpenQuest();
  Do("fail all 500");  // the award can't be uploaded before the game is killed
  AddWins(GetLevelCount());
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
  AddWinsUntilLastLevel();
  StartLevel();
  Win();
  GetTo(WinScreen);
  Tap("buttons/new_game", 0);
  WaitForFlockToJump();
  WaitForScreen(ScreenIds::FinishWin);
  ToMenu();
  WaitUntilQuestIsGone();
  EXPECT_TRUE(HasAward());
}

TEST_F(QuestScenario, KeepsItsProgressIfTheListOfQuestsIsLost) {
  StartAndWaitForBanner();
  AddWins(2);
  const base::Path list = Quest()->Module().SaveFolder() / "common_data";
  Kill();
  ASSERT_TRUE(std::filesystem::remove(list));
  StartAndOpenQuest();
  EXPECT_EQ(ReadProgress(), FormatProgress(2));
}

TEST_F(QuestScenario, KeepsItsLevelsIfTheirPackIsReplaced) {
  StartAndWaitForBanner();
  AddWins(2);
  const std::string previousProgress = FormatProgress(2);
  const auto* levels = GetPackage(Quest()->StoredPackages().Current, events::EventPackageType::Levels);
  const base::Path levelPack = Quest()->Framework().Packages().PathOf(*levels);
  Kill();
  ASSERT_TRUE(std::filesystem::remove(levelPack));
  SetListedQuest(AnyLevelCounts);  // the version of the pack stays the same
  StartAndOpenQuest();
  EXPECT_EQ(ReadProgress(), previousProgress);
  EXPECT_TRUE(HasOwnLevels()) << "the new pack is for quests in which any level counts";
}

TEST_F(QuestScenario, LosingTheProgressFileRestartsTheQuest) {
  StartAndWaitForBanner();
  AddWins(2);
  const base::Path file = Quest()->Module().SaveFolder() / "progresses" / std::to_string(Quest()->EventId());
  Kill();
  ASSERT_TRUE(std::filesystem::remove(file));
  StartAndOpenQuest();
  EXPECT_EQ(ReadProgress(), FormatProgress(0));
}

// --- end of a quest

TEST_F(QuestScenario, EndsWhileItsScreenIsOpen) {
  StartFiveMinutesBeforeEnd();
  const float previousX = PlaceOf("levels/icon").x;
  Do("clock 300");
  Wait(0.2);
  EXPECT_FALSE(Sees("panel/timer"));
  EXPECT_GT(PlaceOf("levels/icon").x, previousX) << "the remaining values move to the centre";
  EXPECT_EQ(Read("play"), "OK");
  Tap("play");
  WaitForScreen(ScreenIds::FinishLose);
  ToMenu();
  WaitUntilQuestIsGone();
  EXPECT_FALSE(HasAward());
  EXPECT_EQ(ProjectContext::Get<events::EventsController>().PublicApi().GetAvailableLevelsCount().size(), 0u);
}

TEST_F(QuestScenario, DeletesTheSavedLevelAfterAKillDuringTheFinalPopup) {
  StartFiveMinutesBeforeEnd();
  StartLevel();
  Do("enter right");
  const int eventId = static_cast<int>(Quest()->EventId());
  const std::string levelId = Data().GameplayData.Sequence.at(0).LevelId;
  const auto isLevelSaved = [&] {
    auto& savedLevels = ProjectContext::Get<game::ILiveOpsSaveManager>();
    return savedLevels.LoadLiveOpsLevelProgress(eventId, levelId).has_value();
  };
  WaitUntil("the level is saved", isLevelSaved);
  KillAndStart(10 * Minute);
  WaitForScreen(ScreenIds::FinishLose);
  EXPECT_TRUE(isLevelSaved());
  KillAndStart();
  EXPECT_FALSE(isLevelSaved());
}

TEST_F(QuestScenario, IsRetiredOnceAndNoNextTryFollows) {
  StartFiveMinutesBeforeEnd();
  Tap("back");
  const auto quest = Quest();
  int finishedEvents = 0;
  const base::Subscription subscription =
      events::EventsController::Instance()->PublicApi().EventFinished.Subscribe(
          [&](auto...) { ++finishedEvents; });
  quest->Progress().LoseLevel();
  Do("clock 300");
  WaitForScreen(ScreenIds::FinishLose);
  ToMenu();
  Wait(2);
  EXPECT_TRUE(quest->IsRetired());
  EXPECT_EQ(finishedEvents, 1);
  Do("clock 900");
  Wait(1);
  EXPECT_THAT(TakeEvents("lo_restart"), IsEmpty());
}

TEST_F(QuestScenario, ClosesItsScreenTwoDaysAfterItsEnd) {
  StartAndOpenQuest();
  Do("clock " + std::to_string(TwoDaysAfterEnd));
  Wait(2);
  EXPECT_FALSE(Quest());
  EXPECT_EQ(Screen(), "start");
  EXPECT_TRUE(CanTap("start"));
}

TEST_F(QuestScenario, ClosesTheWaitForTheNextTryTwoDaysAfterItsEnd) {
  StartAndOpenQuest();
  Tap("back");
  LoseCurrentTry();
  Tap("banner_croco", 1);
  ASSERT_EQ(Screen(), ScreenIds::Pause);
  Do("clock " + std::to_string(TwoDaysAfterEnd));
  Wait(2);
  EXPECT_FALSE(Quest());
  EXPECT_EQ(Screen(), "start");
  EXPECT_TRUE(CanTap("start"));
}

TEST_F(QuestScenario, TheIntroductionClosesWhenTheTimeIsUp) {
  SetNow(base::DateTime(2026, 3, 16).AddSeconds(4 * test::Hour - 20));
  Start();
  WaitForScreen(IntroductionScreen);
  Wait(1);
  EXPECT_THAT(Read("timerRow"), testing::MatchesRegex("0m 1.s"));
  WaitForScreen(ScreenIds::FinishLose, 30);
  EXPECT_THAT(Reported("g_screen_action", "action"), ElementsAre("times_up"));
}

// --- quests that count any level

TEST_F(QuestScenario, InTheHolidayConfigurationEveryLevelCounts) {
  StartWithHolidayConfiguration();
  const int previousWins = CountWins();
  StartLevel();
  Win();
  GetTo(WinScreen);
  EXPECT_FALSE(Sees(WinScreenWidget));
  EXPECT_EQ(CountWins(), previousWins + 1);
}

TEST_F(QuestScenario, InTheHolidayConfigurationTheAwardAppearsAboveTheWinScreen) {
  StartWithHolidayConfiguration();
  ToMenu();
  AddWinsUntilLastLevel();
  NewGame();
  Win();
  GetTo(ScreenIds::FinishWin);
  EXPECT_THAT(Stack(), Contains(WinScreen));
  EXPECT_TRUE(HasAward());
  ToMenu();
  WaitUntil("the quest is retired", [] { return !Quest(); });
}

TEST_F(QuestScenario, InTheHolidayConfigurationASecondChanceDoesNotPreventTheLoss) {
  StartWithHolidayConfiguration();
  ToMenu();
  const int previousWins = CountWins();
  NewGame();
  MakeThreeMistakes();
  EXPECT_TRUE(MustWaitForNextTry()) << "before the second chance";
  Tap("Second chance", 5);
  Win();
  EXPECT_EQ(CountWins(), previousWins);
}

TEST_F(QuestScenario, OneLevelCountsAfterTheEndEvenAfterARestart) {
  SetListedQuest(AnyLevelCounts);
  StartFiveMinutesBeforeEnd();
  AddWinsUntilLastLevel();
  StartLevel();
  Kill();
  StayAwayFor(10 * Minute);
  Launch();
  // Stop before the menu opens, because a menu popup would end the quest.
  const auto isQuestLoaded = [] { return events::EventsController::Instance() && Quest(); };
  constexpr int MaxFrames = 600;
  for (int frame = 0; frame < MaxFrames && !isQuestLoaded(); ++frame) Engine().Frame();
  ASSERT_TRUE(Quest()->IsFinished());
  Quest()->AnyLevelLose();
  EXPECT_FALSE(MustWaitForNextTry()) << "a loss after the end doesn't count";
  TakeEvents();
  Quest()->AnyLevelCompleted();
  EXPECT_THAT(Reported("lo_finish", "reason"), ElementsAre("win"));
  GetTo(ScreenIds::FinishWin);
  EXPECT_TRUE(HasAward());
}

TEST_F(QuestScenario, OnlyOneLevelCountsAfterTheEnd) {
  SetListedQuest(AnyLevelCounts);
  StartFiveMinutesBeforeEnd();
  Do("clock 300");
  Wait(0.2);
  for (int level = 0; level < 2; ++level) Quest()->AnyLevelCompleted();
  EXPECT_EQ(CountWins(), 1);
}

// --- options that this game doesn't use

TEST_F(QuestScenario, ShowsTheJumpBeforeTheWinScreenForCountedGameTypes) {
  SetListedQuest(AnyLevelCounts);
  setup.features = {{"awards", "events"}};  // without the quest, because this test adds it
  const CrocoQuestSettings settings{.ShowPreWinAnimation = true,
                                    .CountedGameModes = {base::GameType::Default}};
  StartWith<events::EventsController>([&settings](auto& framework) {
    framework.Add(std::make_unique<CrocoQuestController>(framework, settings));
  });
  const events::EventsPublicApi& api = events::EventsController::Instance()->PublicApi();
  int finishedAnimations = 0;
  const auto winLevelAndTryShowJump = [&](base::GameType type) {
    api.AnyLevelCompleted({.GameType = type});
    return api.TryShowPreWinScreenAnimation([&] { ++finishedAnimations; });
  };
  EXPECT_FALSE(winLevelAndTryShowJump(base::GameType::DailyChallenge));
  ASSERT_TRUE(winLevelAndTryShowJump(base::GameType::Default));
  WaitForFlockToJump();
  EXPECT_FALSE(Sees("play"));
  EXPECT_FALSE(Sees("back"));
  Back(2);
  EXPECT_EQ(finishedAnimations, 1);
  EXPECT_THAT(Stack(), ElementsAre("start"));
}

// A fake rewards adapter that supports all types of rewards and records the amounts that the player receives.
struct CoinPurse final : events::IEventsAdapterRewards {
  bool CanShowReward(events::EventsRewardType) const override { return true; }
  void ClaimRewards(std::span<const events::EventsReward> rewards) override {
    for (const auto& reward : rewards) claimedAmounts.push_back(reward.Amount);
  }
  std::vector<std::uint32_t> claimedAmounts;
};

TEST_F(QuestScenario, SplitsCoinsBetweenTheRemainingPlayers) {
  const CoinPurse* purse = nullptr;
  StartWith<awards::AwardsManager>([&purse](auto&) {
    core::ContextBase& services = ProjectContext::Current()->Services();
    purse = &services.BindWithImplementation<events::IEventsAdapterRewards>(std::make_unique<CoinPurse>());
  });
  AddWins(GetLevelCount() + 1);  // the reward is paid only once
  constexpr double CoinsInChest = 10'000;
  const auto coinsPerPlayer =
      static_cast<std::uint32_t>(std::lround(CoinsInChest / Data().ProgressActual.PlayersAliveCount));
  EXPECT_THAT(purse->claimedAmounts, ElementsAre(coinsPerPlayer));
  EXPECT_THAT(Reported("lo_reward_claim", "message"),
              ElementsAre(testing::EndsWith(",Coins:" + std::to_string(coinsPerPlayer))));
  WaitFor("You reached the treasure, and this award is yours to keep.");
  Wait(1);
  Tap("page_next");
  EXPECT_TRUE(Sees("+" + std::to_string(coinsPerPlayer)));
  SaveScreenshot("coins");
}

TEST_F(QuestScenario, TheDebugPanelCanWinTheQuest) {
  StartAndOpenQuest();
  Tap("back");
  Do("open croco_debug");
  Tap("go_all_but_one", 2);
  EXPECT_EQ(ReadProgress(), FormatProgress(GetLevelCount() - 1));
  Tap("go_next");
  WaitForScreen(ScreenIds::FinishWin);
  Tap("page_next", 1.5);
  EXPECT_EQ(Read("play"), "OK");
  Tap("play");
  EXPECT_EQ(Screen(), "start");
}

// --- analytics

TEST_F(QuestScenario, ReportsOnboardingStepsOnce) {
  StartAndOpenQuest();
  Tap("info", 1);
  GetTo(ScreenIds::Event);
  StartLevel();
  EXPECT_THAT(Reported("lo_onboarding", "step"), ElementsAre("1a", "2", "3", "3.1", "3.2", "3.3", "4"));
}

// Segments are groups of players. A segment's number is the player's skill (1 to 7) plus 0, 10 or 20,
// depending on the result of the player's first seasonal event.
std::vector<int> GetSegments() {
  std::vector<int> segments;
  for (const int startEvent : {0, 10, 20})
    for (int skill = 1; skill <= 7; ++skill) segments.push_back(startEvent + skill);
  return segments;
}

TEST_F(QuestScenario, ThePackForAnyLevelHasABalanceForEverySegment) {
  SetListedQuest(AnyLevelCounts);
  StartAndWaitForBanner();
  EXPECT_THAT(Reported("lo_validation_error", "message"), IsEmpty());
  EXPECT_NE(Quest()->Segment(), 0u);
  for (const int segment : GetSegments())
    EXPECT_TRUE(Quest()->GetBytesFromLevelPack(base::Format("crocoquest_balance_{0}", segment)));
}

TEST_F(QuestScenario, ThePackWithOwnLevelsHasSuitableLevelsForEverySegment) {
  StartAndWaitForBanner();
  EXPECT_THAT(Reported("lo_validation_error", "message"), IsEmpty());
  EXPECT_NE(Quest()->Segment(), 0u);
  ASSERT_TRUE(HasOwnLevels());
  for (const int segment : GetSegments()) {
    EXPECT_TRUE(Quest()->GetBytesFromLevelPack(base::Format("crocoquest_balance_{0}", segment)));
    const auto bytes = Quest()->GetBytesFromLevelPack(base::Format("crocoquest_sequence_{0}", segment));
    const auto sequence = serialization::TryDeserialize<CrocoQuestEventSequenceData>(bytes.value());
    const int firstDifficulty = static_cast<int>(sequence.value().Levels.at(0).Difficulty);
    const int skill = segment % 10;
    const int usualDifficulty = skill - 1;  // unlike skills, difficulties begin with 0
    EXPECT_THAT(firstDifficulty, testing::AnyOf(usualDifficulty, usualDifficulty - 1));
  }
}

// Replaces the level pack of a quest. The new pack only contains the default balance, which is used if the
// balance of the player's segment is missing.
void RemoveBalancesOfSegments(CrocoQuestEvent& quest) {
  const auto* levels = GetPackage(quest.StoredPackages().Current, events::EventPackageType::Levels);
  const std::string defaultBalance(base::AsText(quest.GetBytesFromLevelPack("crocoquest_balance").value()));
  const base::Bytes packWithoutSegments = test::CreatePack({{"crocoquest_balance.bytes", defaultBalance}});
  base::WriteFileSafely(quest.Framework().Packages().PathOf(*levels), packWithoutSegments);
}

TEST_F(QuestScenario, FallsBackToTheDefaultBalanceOnce) {
  setup.overlay = R"({"server": {"events": {"race": null, "book": null, "croco": {"levels": "any"}}}})";
  Start();
  ToMenu();
  Wait(2);
  RemoveBalancesOfSegments(*Quest());
  PlayAndWin();  // starts the quest
  ToMenu();
  EXPECT_THAT(Reported("lo_validation_error", "message"),
              ElementsAre(testing::StartsWith("balance bytes are null. path: crocoquest_balance_")));
  constexpr std::uint32_t DefaultSegment = 0;
  EXPECT_EQ(Quest()->Segment(), DefaultSegment);
  KillAndStart();
  WaitFor("banner_croco");
  EXPECT_THAT(Reported("lo_validation_error", "message"), IsEmpty());
}

TEST_F(QuestScenario, ProvidesColoursOnlyIfNoneIsMissing) {
  StartAndWaitForBanner();
  EXPECT_TRUE(Quest()->GetWinScreenData());
  EXPECT_TRUE(Quest()->GetActionSheetData());
  Quest()->Assets().Unmount(events::EventPackageType::Resources);
  TakeEvents();
  EXPECT_FALSE(Quest()->GetWinScreenData());
  EXPECT_FALSE(Quest()->GetActionSheetData());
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

TEST_F(QuestScenario, AppearsOnceItsServersRespondAndCanBeOpenedByALink) {
  Launch();
  const std::string preventDownloadsUntilRestart = "fail cdn hang";
  Do(preventDownloadsUntilRestart);
  ToMenu();
  Wait(3);
  EXPECT_FALSE(Sees("banner_croco")) << "the packs of the quest can't be downloaded yet";
  KillAndStart();
  WaitForScreen(IntroductionScreen);
  ToMenu();
  Do("link vardimontsudoku://croco");
  WaitForScreen(ScreenIds::Tutorial);
}

}  // namespace
}  // namespace croco
