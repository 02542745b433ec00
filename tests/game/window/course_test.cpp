// Tests the course of a level: which signals and analytics events are sent, when the features of the game
// window are started and stopped, and when ads appear.
#include <gmock/gmock.h>

#include "base/scope.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/window/game_window_controller.h"
#include "tests/support/played_level.h"

namespace game {
namespace {

using base::GameType;
using testing::ElementsAre;
using testing::IsEmpty;

// A feature in the game window that reports when it is started, stopped and destroyed.
class FakeFeature final : public GameWindowComponentBase, public IGameWindowAnimationBlocker {
 public:
  // `report` is called from overrides and from the destructor, so whatever it captures must stay
  // usable until the feature is destroyed.
  FakeFeature(GameWindowModel& window, std::function<void(const char*)> report)
      : GameWindowComponentBase(window), _report(std::move(report)) {}
  ~FakeFeature() override { _report("feature: destroy"); }
  using GameWindowComponentBase::Window;

  void Subscribe() override { _report("feature: subscribe"); }
  void UnSubscribe() override { _report("feature: unsubscribe"); }
  // This and `IsBlocking` read the same flag, so a test that sets `isAnimating` holds back the
  // banner and the other callers of the blocker at once.
  bool IsBannerShowBlocked() const override { return isAnimating; }
  bool IsBlocking() const override { return isAnimating; }
  bool isAnimating = false;

 private:
  void OnInitialize() override { _report("feature: initialize"); }
  void OnUnInitialize() override { _report("feature: uninitialize"); }
  std::function<void(const char*)> _report;
};

// Merges signals, analytics events and calls to a fake feature into one list, so that a test can
// check their order across all three sources. `SetUp` connects the sources, `RecordStep` and
// `RecordEvents` append to the list, and `TakeSteps` hands it out and empties it. A test usually
// takes the steps after each phase of the level and compares them with the exact sequence.
class LevelCourseTest : public test::PlayedLevel {
 protected:
  void SetUp() override {
    StartInMenu(R"({"ads": {"banner": true, "rewardedSeconds": 0}})");
    // The factory is registered before a level is opened, so that a window built later gets its
    // own `FakeFeature`.
    Get<GameWindowFeatures>().Components.push_back([this](GameWindowModel& window) {
      // The feature reports even from its destructor, which can run while the fixture itself is
      // being torn down. The callback is therefore bound to `_lifetime` instead of capturing only
      // `this`.
      auto feature = std::make_unique<FakeFeature>(
          window, _lifetime.WhileAlive([this](const char* call) { RecordStep(call); }));
      // The pointer is taken before the ownership goes to the caller of the factory. A new window
      // replaces it.
      _feature = feature.get();
      return feature;
    });
    auto& signals = Get<base::GlobalSignals>();
    // The generic lambdas accept a signal with any parameters, because just the name is recorded.
    // The subscriptions are kept in a member so that they outlast `SetUp`.
    const auto recordSignal = [this](auto& signal, const char* name) {
      _subscriptions.push_back(
          signal.Subscribe([this, name](const auto&...) { RecordStep(std::string("signal: ") + name); }));
    };
    recordSignal(signals.NewGameStarted, "NewGame");
    recordSignal(signals.PreLevelStarted, "PreLevelStarted");
    recordSignal(signals.LevelStarted, "LevelStarted");
    recordSignal(signals.LevelResolved, "LevelResolved");
    recordSignal(signals.LevelFailed, "LevelFailed");
  }
  // Returns the recorded signals, analytics events and calls to the feature, oldest first, and clears the
  // record.
  std::vector<std::string> TakeSteps() {
    // Fetches the events that were sent after the last recorded step. Without this, they would
    // appear only in the next result.
    RecordEvents();
    return std::exchange(_steps, {});
  }

  // Starts a level and enters a digit that lets autocomplete fill two cells. Four other cells stay empty.
  void StartAutocomplete() {
    Get<base::ISettings>().SetValue(base::SettingsItemType::Autocomplete, true);
    LevelConfig level = CreateNearlySolvedLevel(2);
    // Cells 0 and 1 are empty already, so these five make seven. The digit in cell 0 leaves six:
    // autocomplete fills two and four remain, so the level isn't won and the test can go on.
    for (const int cell : {73, 68, 69, 77, 78}) level.CellsVisibilityData[cell] = 0;
    Open(level);
    Enter(0, CorrectDigit(0));
  }

  // Points to the feature of the latest window, which owns it. It must not be used after that
  // window has been destroyed and before another level is opened.
  FakeFeature* _feature = nullptr;
  // `TakeSteps` adds to this list but doesn't clear it, so it covers the whole test.
  std::vector<std::string> _events;  // analytics events with their parameters

 private:
  void RecordStep(std::string step) {
    // Events that were sent before this step must precede it in the list, so they are fetched
    // first. The device can be missing, for example when a feature reports its destruction during
    // the teardown, and then there is nothing to fetch.
    if (core::ProjectContext::GetInstance<platform::SimulatedDevice>()) RecordEvents();
    _steps.push_back(std::move(step));
  }
  void RecordEvents() {
    for (const std::string& event : test::TakeEvents()) {
      // These names also start with "g_", so they must be sorted out before the next check lets
      // them through.
      if (event.starts_with("g_screen") || event.starts_with("g_start_screen")) continue;
      if (!event.starts_with("g_") && !event.starts_with("second_chance")) continue;
      _events.push_back(event);
      // Cuts off the parameters: `g_pause_anyGame {"levelId":42}` becomes `g_pause_anyGame`. An
      // event without a space is kept whole, because `substr` accepts `npos` as a length.
      const std::string name = event.substr(0, event.find(' '));
      _steps.push_back("event: " + name);
    }
  }
  std::vector<std::string> _steps;
  std::vector<base::Subscription> _subscriptions;
  // Members are destroyed in reverse order, so this one goes first, while `_steps` and `_events`
  // still exist. Keep it below them.
  base::Scope _lifetime;
};

TEST_F(LevelCourseTest, LevelIsLeftAndContinued) {
  Open(CreateNearlySolvedLevel(2));
  EXPECT_THAT(TakeSteps(),
              ElementsAre("signal: NewGame", "feature: subscribe", "signal: PreLevelStarted",
                          "feature: initialize", "event: g_start_anyGame", "signal: LevelStarted"));
  // Fills one of two empty cells, so the level has progress but isn't won, and the menu can offer
  // to continue it.
  Enter(0, CorrectDigit(0));
  Tap("back");
  Wait(1);
  EXPECT_THAT(TakeSteps(), ElementsAre("feature: unsubscribe", "event: g_game_quit", "feature: uninitialize",
                                       "feature: destroy"));
  Tap("Continue");
  Wait(1);
  // Unlike a new level, a continued one sends neither `NewGame` nor `g_start_anyGame`.
  EXPECT_THAT(TakeSteps(), ElementsAre("feature: subscribe", "signal: PreLevelStarted", "feature: initialize",
                                       "event: g_game_continue", "signal: LevelStarted"));
}

TEST_F(LevelCourseTest, LevelIsWon) {
  Open(CreateNearlySolvedLevel());
  TakeSteps();
  Enter(0, CorrectDigit(0));
  Wait(0.8);  // the board is still animated
  EXPECT_THAT(TakeSteps(), ElementsAre("signal: LevelResolved", "event: g_finish_anyGame"));
  EXPECT_FALSE(Sees("Advertisement"));
  Wait(5);
  // After a win the feature is uninitialized first and unsubscribed second. When a level is left,
  // the order is the other way round.
  EXPECT_THAT(TakeSteps(), ElementsAre("feature: uninitialize", "feature: unsubscribe"));
  // The window outlives the win and is destroyed with its scene. The feature was stopped before,
  // so only its destruction is left to report.
  Get<SceneHelper>().LoadScene(ProjectScenes::Menu);
  Wait(1);
  EXPECT_THAT(TakeSteps(), ElementsAre("feature: destroy")) << "a won level doesn't send g_game_quit";
}

TEST_F(LevelCourseTest, LevelIsLostAndRestarted) {
  Open(CreateNearlySolvedLevel(9));
  TakeSteps();
  Lose();
  EXPECT_THAT(TakeSteps(),
              ElementsAre("feature: unsubscribe", "event: g_show_game_over", "signal: LevelFailed"));
  Wait(1.5);
  Tap("New game");  // opens a list of difficulties, which also contains "Restart"
  Wait(1);
  Tap("Restart");
  Wait(2);
  std::vector<std::string> steps = TakeSteps();
  // The old window is removed while the new one starts. These two calls are taken out so that the
  // test doesn't depend on where they fall between the steps of the new window. It therefore
  // doesn't check them at all.
  for (const char* stepOfOldWindow : {"feature: unsubscribe", "feature: destroy"})
    std::erase(steps, stepOfOldWindow);
  EXPECT_THAT(steps, ElementsAre("feature: uninitialize", "signal: NewGame", "feature: subscribe",
                                 "signal: PreLevelStarted", "feature: initialize", "event: g_start_anyGame",
                                 "signal: LevelStarted"))
      << "a lost level doesn't send g_game_quit";
}

TEST_F(LevelCourseTest, AnalyticsEventsDescribeTheWholeLevel) {
  // Cells 0 to 26 are empty, so the level starts with 81 - 27 = 54 digits, which is the expected
  // `start_numbers`.
  constexpr int EmptyCells = 27;
  LevelConfig level = CreateNearlySolvedLevel(EmptyCells);
  level.LevelId = 42;
  Open(level);
  Tap("notes");
  // Notes are switched on here, so this adds a note instead of a digit. It accounts for
  // `notesFilled`, and taking it back accounts for `undos`.
  Enter(0, 1);
  Tap("notes");
  Tap("undo");
  Tap("hint");
  Wait(1);
  Tap("pause");
  Wait(1);
  Tap("resume");
  Wait(0.5);
  // The third mistake loses the level. The wrong digits also count as filled cells: of 27 empty
  // cells the hint fills one and these fill three, which leaves the 23 in `second_chance_tap`.
  for (const int cell : {1, 2, 3}) Enter(cell, WrongDigit(cell));
  Wait(1.5);
  Tap("Second chance");
  Wait(1);
  Tap("erase");
  // Starts at 1 because the hint has already filled cell 0. The wrong digits in cells 1 to 3 are
  // replaced here.
  for (int cell = 1; cell < EmptyCells; ++cell) Enter(cell, CorrectDigit(cell));
  // Called for its side effect: it moves the latest events to `_events`. Without it, the events
  // since the last recorded step would be missing below.
  TakeSteps();
  // Builds a pattern for events whose parameters begin with the level and its difficulty.
  // `otherParameters` is a regular expression too, so values that vary between runs, such as times
  // and points, can be written as `[0-9]+`. Events with another order of parameters are written
  // out in full below.
  const auto isEvent = [](const std::string& name, const std::string& otherParameters) {
    return testing::MatchesRegex(name + R"( \{"levelId":42,"difficulty":"easy")" + otherParameters + "\\}");
  };
  EXPECT_THAT(
      _events,
      ElementsAre(
          isEvent("g_start_anyGame",
                  R"(,"from":"","mistake_status":true,"check_status":true,"start_numbers":54)"),
          isEvent("g_toolbar_pencilOn", R"(,"g_count":1)"), isEvent("g_toolbar_pencilOff", R"(,"g_count":1)"),
          isEvent("g_toolbar_undo", R"(,"g_count":1)"),
          R"(g_hint_needed {"hint_count":1,"levelId":42,"difficulty":"easy"})",
          isEvent("g_hint_use", R"(,"type":"default","turn":[0-9]+,"time_1s":[0-9]+)"),
          isEvent("g_pause_anyGame", ""),
          isEvent("g_pause_off_anyGame", R"(,"shown_inter":false,"type":"resume")"),
          testing::MatchesRegex(R"(g_show_game_over \{"count_mistakes":3,"levelId":42,"difficulty":"easy",)"
                                R"("time_1s":[0-9]+,"reason":"mistakes"\})"),
          R"(second_chance_tap {"cells_left":23,"difficulty":"easy"})",
          isEvent("g_toolbar_erase", R"(,"g_count":1)"),
          isEvent(
              "g_finish_anyGame",
              R"(,"time_1s":[0-9]+,"undos":1,"erases":1,"hints":1,"notesFilled":1,"points":[0-9]+,"trends":"",)"
              R"("trends_param":0,"count_mistakes":3,"pregame_wr":"no","smart_hints":0,"mistake_status":true,)"
              R"("check_status":true,"streak":0,"autocomplete_error_corr":0,"autocomplete_digits":0,)"
              R"("start_numbers":54)")));
}

// After the game window has been destroyed, the offer of a second chance still exists, and so do all signals
// that the window was subscribed to. They must no longer have an effect.
TEST_F(LevelCourseTest, NothingHappensAfterTheWindowWasDestroyed) {
  Open(CreateNearlySolvedLevel(9));
  GameOverSettings secondChanceOffer;
  // Replaces the handler of the window, so the offer is kept here and can be used after the window
  // is gone.
  _feature->Window().Settings.OnLose = [&](GameOverSettings offer) { secondChanceOffer = std::move(offer); };
  Lose();
  Get<SceneHelper>().LoadScene(ProjectScenes::Menu);
  Wait(1);
  // Discards the steps of losing and leaving the level, so that anything recorded from here on is
  // caused by the calls below.
  TakeSteps();
  secondChanceOffer.OnRewardedPopupClosed();
  Get<platform::AdsManager>().InterstitialStateChanged.Invoke(platform::AdState::shown);
  Get<base::GlobalSignals>().ForceQuited.Invoke();
  Get<base::ISettings>().SetValue(base::SettingsItemType::Timer, false);
  Do("focus off");
  EXPECT_THAT(TakeSteps(), IsEmpty());
}

class WinScreenOfLevelTest : public LevelCourseTest {
 protected:
  struct Win {
    std::optional<GameType> screen;
    std::shared_ptr<IWinScreenSettings> settings;
  };
  // Opens a level with the given info, wins it and returns what the window passed to `OnWin`. The
  // result refers to a member that the next call overwrites.
  const Win& PlayAndWin(std::shared_ptr<ILevelMetaInfo> info) {
    Open(CreateNearlySolvedLevel(), std::move(info));
    // Without the reset, a level that never calls `OnWin` would seem to pass with the result of
    // the previous one.
    _win = {};
    // The handler belongs to the window, so it can be set only after `Open`, and it must be set
    // before the last digit wins the level.
    _feature->Window().Settings.OnWin = [this](GameType screen, auto settings, auto, auto) {
      _win = {screen, std::move(settings)};
    };
    Enter(0, CorrectDigit(0));
    return _win;
  }

 private:
  Win _win;
};

TEST_F(WinScreenOfLevelTest, DependsOnTheTypeOfTheLevel) {
  struct Case {
    std::shared_ptr<ILevelMetaInfo> info;
    GameType levelType, winScreenType;
  };
  using enum GameType;
  // The events level is the case in which the two types differ: it shows the win screen of
  // `LiveOps`, but its settings still name `EventsLimited`.
  const Case cases[] = {
      {.info = nullptr, .levelType = Default, .winScreenType = Default},
      {.info = std::make_shared<SudokuOfTheDayLevelInfo>(),
       .levelType = SudokuOfTheDay,
       .winScreenType = SudokuOfTheDay},
      {.info = std::make_shared<LiveOpsLevelInfo>(), .levelType = LiveOps, .winScreenType = LiveOps},
      {.info = std::make_shared<EventsLevelInfo>(), .levelType = EventsLimited, .winScreenType = LiveOps}};
  for (const auto& [info, levelType, winScreenType] : cases) {
    const Win& win = PlayAndWin(info);
    ASSERT_EQ(win.screen, winScreenType);
    // The cast to a reference throws if the settings have another type, which fails the test.
    EXPECT_EQ(dynamic_cast<const WinScreenSettings&>(*win.settings).GameType, levelType);
  }
}

TEST_F(WinScreenOfLevelTest, ReceivesTheProgressOfADailyChallenge) {
  // 0.25 has an exact binary representation, and the value is expected to arrive unchanged, so it
  // can be compared with `EXPECT_EQ`.
  constexpr float ProgressOnStart = 0.25f;
  const auto dailyLevel = std::make_shared<DcLevelInfo>(base::DateTime(2026, 1, 31), ProgressOnStart);
  const Win& win = PlayAndWin(dailyLevel);
  ASSERT_EQ(win.screen, GameType::DailyChallenge);
  const auto& settings = dynamic_cast<const SudokuDailyChallengeWinScreenSettings&>(*win.settings);
  EXPECT_EQ(settings.Date, *dailyLevel->Date());
  EXPECT_EQ(settings.ProgressOnStart, ProgressOnStart);
  EXPECT_EQ(settings.ProgressOnEnd, 1);
  // Holds only if the time is a whole number.
  EXPECT_EQ(settings.Time, std::round(settings.Time));
}

// Pretends that the player has beaten a record, and that the animation for it is still playing.
struct FakeBestScores final : IBestScoresController {
  bool Available() const override { return false; }
  bool RecordWasBeaten() const override { return true; }
  bool RecordAnimationInProgress() const override { return true; }
};

TEST_F(LevelCourseTest, WinScreenWaitsForTheAnimationOfANewRecord) {
  FakeBestScores bestScores;
  // Must precede `Open`, so that the window finds the fake when it is created.
  Bind<IBestScoresController>(bestScores);
  Open(CreateNearlySolvedLevel());
  Enter(0, CorrectDigit(0));
  // The win screen must still be missing after this wait. Only the signal below lets it appear.
  Wait(3);
  EXPECT_EQ(TopScreen(), "st_game");
  bestScores.RecordAnimationCompleted.Invoke();
  Wait(1.5);
  EXPECT_EQ(TopScreen(), "st_win");
}

TEST_F(LevelCourseTest, BannerReturnsAfterAPauseUnlessAFeatureIsAnimating) {
  Open(CreateNearlySolvedLevel());
  for (const bool isAnimating : {true, false}) {
    // Set before the pause, so that the flag already applies when the game resumes and decides
    // about the banner. Both rounds use the same window, so the banner must also come back after
    // it was blocked.
    _feature->isAnimating = isAnimating;
    Tap("pause");
    Wait(0.5);
    Tap("resume");
    Wait(0.5);
    EXPECT_EQ(Sees("Advertisement"), !isAnimating);
  }
}

// --- advertisements in the middle of a level

// Shows an ad after each `trigger`. The ad stays open until the test calls `CloseAd`.
struct FakeAds final : IGameInterController {
  void ResetInterDelay() override {}
  bool IsInterstitialReady(GameInterTriggerType event, base::LevelDifficulty, int) override {
    return event == trigger;
  }
  // Keeps the callback instead of calling it, so for the game the ad lasts until `CloseAd`.
  void ShowInter(GameInterTriggerType, base::LevelDifficulty, std::function<void()> onComplete) override {
    ++shownAds;
    _onAdClosed = std::move(onComplete);
  }
  bool IsAdOpen() const { return _onAdClosed != nullptr; }
  // An ad must be open, because calling an empty `std::function` throws. Check `IsAdOpen` first if
  // this isn't certain.
  void CloseAd() {
    // The member is emptied before the call. If the callback shows another ad at once, its new
    // callback is then not overwritten.
    const auto onClosed = std::exchange(_onAdClosed, nullptr);
    onClosed();
  }
  IGameInterAnimation& GetInterAnimation(engine::Node&) override { return animation; }

  struct Animation final : IGameInterAnimation {
    void Setup(Setting newSetting, engine::OpacityGroup&, engine::OpacityGroup&, base::Vec2) override {
      setting = newSetting;
    }
    // Both directions complete at once, within the call, so tests needn't wait for an animation.
    void Play() override { setting.OnInAnimationComplete(); }
    void PlayBack() override { setting.OnOutAnimationComplete(); }
    void RepositionBadge(base::Vec2) override {}
    // Stays empty until `Setup` is called, which lets a test check that no animation was prepared.
    Setting setting;
  } animation;
  GameInterTriggerType trigger = GameInterTriggerType::None;
  // Counts over the whole test. A test that plays several levels has to compare it with an earlier
  // value.
  int shownAds = 0;

 private:
  std::function<void()> _onAdClosed;
};

class LevelAdsTest : public LevelCourseTest {
 protected:
  static constexpr auto AnyCorrectDigit = GameInterTriggerType::Cells,
                        LastCopyOfADigit = GameInterTriggerType::Numbers;

  void SetUp() override {
    LevelCourseTest::SetUp();
    Bind<IGameInterController>(_ads);
  }
  // Polls every 0.1 seconds, up to 50 times, so it gives up after about 5 seconds. A failed
  // `ASSERT_TRUE` leaves only this function, so callers wrap it in `ASSERT_NO_FATAL_FAILURE` to
  // stop the test as well.
  void WaitForText(const std::string& text) {
    for (int tries = 0; !Sees(text) && tries < 50; ++tries) Wait(0.1);
    ASSERT_TRUE(Sees(text));
  }
  // Uses the only hint, enters most of the missing digits and closes all ads. Returns the cell after which
  // autocomplete can fill the rest of the board.
  int PlayUntilOneCellBeforeAutocomplete() {
    constexpr int HintedCell = 1, LastCell = 7;
    Get<base::ISettings>().SetValue(base::SettingsItemType::Autocomplete, true);
    Open(CreateNearlySolvedLevel(10));
    Tap(CellName(HintedCell));
    Tap("hint");
    Wait(0.5);
    for (const int cell : {2, 3, 4, 6}) {
      Enter(cell, CorrectDigit(cell));
      Wait(2.5);
      // Whether a digit brings up an ad depends on the trigger that the test has chosen, and
      // `CloseAd` needs an open one.
      if (_ads.IsAdOpen()) _ads.CloseAd();
      Wait(0.5);
    }
    return LastCell;
  }

  FakeAds _ads;
};

TEST_F(LevelAdsTest, TimerStopsDuringTheAdAfterTheLastCopyOfADigit) {
  _ads.trigger = LastCopyOfADigit;
  Open(CreateNearlySolvedLevel(27));
  // The first three rows are empty, and each holds one 1. The loop thus enters three of them and
  // checks before each that no ad has come too early, so only the third may open it.
  for (const int cell : FindEmptyCells()) {
    if (CorrectDigit(cell) != 1) continue;
    EXPECT_FALSE(_ads.IsAdOpen());
    Enter(cell, 1);
  }
  ASSERT_TRUE(_ads.IsAdOpen());
  const std::string time = Read("timer");
  Wait(3);
  EXPECT_EQ(Read("timer"), time);
  _ads.CloseAd();
  // Longer than a second, so that a timer that shows whole seconds must have changed.
  Wait(1.5);
  EXPECT_NE(Read("timer"), time);
  Tap("pause");
  Wait(0.5);
  EXPECT_TRUE(Sees("Paused"));
}

// Normally, an ad appears after the player has entered the last copy of a digit. Here, autocomplete then
// fills the last cells and wins the level, so there must be no ad.
TEST_F(LevelAdsTest, NothingCanInterruptTheWinWhileAutocompleteFillsTheLastCells) {
  _ads.trigger = LastCopyOfADigit;
  for (const std::string attempt : {"tap undo", "tap hint", "tap cell_4_0", "key escape"}) {
    SCOPED_TRACE(attempt);
    const int lastCell = PlayUntilOneCellBeforeAutocomplete();
    // Each attempt plays a new level with the same `_ads`, so the count includes ads from earlier
    // attempts and from the preparation.
    const int shownAds = _ads.shownAds;
    Enter(lastCell, CorrectDigit(lastCell));
    ASSERT_NO_FATAL_FAILURE(WaitForText("3 cells filled!"));
    TryCommand(attempt);
    Wait(0.2);
    // The board is already solved while the game screen is still shown. The attempt fell into this
    // gap and must not prevent the win screen.
    EXPECT_TRUE(_feature->Window().Level->BoardController().Model()->IsResolved());
    EXPECT_EQ(TopScreen(), "st_game");
    Wait(6);
    EXPECT_EQ(TopScreen(), "st_win");
    EXPECT_EQ(_ads.shownAds, shownAds);
    // Saved progress would let the player continue a level that is already won.
    EXPECT_FALSE(Get<StartLevelController>().TryGetSavedProgress());
  }
}

TEST_F(LevelAdsTest, AdAfterAutocompleteWaitsUntilThePauseIsOver) {
  _ads.trigger = AnyCorrectDigit;
  StartAutocomplete();
  // Runs once before autocomplete has reported its cells and once after, so the ad has to wait in
  // both phases. The 4 seconds give it time to appear wrongly during the pause.
  const auto pauseAndResume = [&] {
    Tap("pause");
    Wait(4);
    EXPECT_EQ(TopScreen(), "pause");
    EXPECT_EQ(_ads.shownAds, 0);
    Tap("resume");
  };
  EXPECT_FALSE(Sees("2 cells filled!"));
  pauseAndResume();
  ASSERT_NO_FATAL_FAILURE(WaitForText("2 cells filled!"));
  pauseAndResume();
  Wait(1);
  ASSERT_EQ(_ads.shownAds, 1);
  EXPECT_FALSE(IsTimerRunning());
  Tap("pause");
  Wait(0.5);
  EXPECT_EQ(TopScreen(), "st_game") << "the game can't be paused during an ad";
  _ads.CloseAd();
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(LevelAdsTest, NoAdFollowsAfterAutocompleteIfOneWasShownInThePause) {
  _ads.trigger = AnyCorrectDigit;
  StartAutocomplete();
  Tap("pause");
  Wait(0.5);
  // Only announces that an ad was closed. `_ads` isn't involved, so `shownAds` stays 0 unless the
  // game shows the postponed ad.
  Get<platform::AdsSudokuManager>().InterstitialStateChanged.Invoke(platform::AdState::closed);
  _ads.trigger = GameInterTriggerType::None;  // the delay before the next ad has started again
  Tap("resume");
  Wait(5);
  EXPECT_EQ(_ads.shownAds, 0) << "the ad that waited for the end of autocomplete must be dropped";
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(LevelAdsTest, OnlyOneAdFollowsWhenTheAnimationOfAFeatureEnds) {
  _ads.trigger = AnyCorrectDigit;
  Open(CreateNearlySolvedLevel(9));
  _feature->isAnimating = true;
  // Each of the two digits would trigger an ad, but the animation holds them back. They must end
  // up as a single ad.
  for (const int cell : {0, 1}) Enter(cell, CorrectDigit(cell));
  EXPECT_EQ(_ads.shownAds, 0);
  _feature->isAnimating = false;
  // The second call checks that the waiting ad was used up by the first.
  for (int times = 0; times < 2; ++times) _feature->UnBlocked.Invoke();
  ASSERT_EQ(_ads.shownAds, 1);
  EXPECT_FALSE(_ads.animation.setting.OnInAnimationComplete) << "no animation announces the ad";
  EXPECT_FALSE(IsTimerRunning());
  _ads.CloseAd();
  EXPECT_TRUE(IsTimerRunning());
  // Checks that the board accepts digits again once the ad is closed.
  Enter(2, CorrectDigit(2));
  EXPECT_EQ(DigitAt(2), CorrectDigit(2));
}

}  // namespace
}  // namespace game
