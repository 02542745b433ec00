// Tests which signals and analytics events are sent during a level, and when a feature in the game window is
// notified.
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

class Feature final : public GameWindowComponentBase, public IGameWindowAnimationBlocker {
 public:
  Feature(GameWindowModel& window, std::function<void(const char*)> tell)
      : GameWindowComponentBase(window), _tell(std::move(tell)) {}
  ~Feature() override { _tell("gone"); }
  using GameWindowComponentBase::Window;

  void Subscribe() override { _tell("input on"); }
  void UnSubscribe() override { _tell("input off"); }
  bool IsBannerShowBlocked() const override { return isBusy; }
  bool IsBlocking() const override { return isBusy; }
  bool isBusy = false;

 private:
  void OnInitialize() override { _tell("begin"); }
  void OnUnInitialize() override { _tell("end"); }
  std::function<void(const char*)> _tell;
};

class CourseTest : public test::PlayedLevel {
 protected:
  void SetUp() override {
    StartInMenu(R"({"ads": {"banner": true, "rewardedSeconds": 0}})");
    Get<GameWindowFeatures>().Components.push_back([this](GameWindowModel& window) {
      auto made =
          std::make_unique<Feature>(window, _lifetime.WhileAlive([this](const char* step) { Hear(step); }));
      _feature = made.get();
      return made;
    });
    auto& signals = Get<base::GlobalSignals>();
    const auto follow = [this](auto& signal, const char* name) {
      _following.push_back(signal.Subscribe([this, name](const auto&...) { Hear(name); }));
    };
    follow(signals.NewGameStarted, "NewGame");
    follow(signals.PreLevelStarted, "PreLevelStarted");
    follow(signals.LevelStarted, "LevelStarted");
    follow(signals.LevelResolved, "LevelResolved");
    follow(signals.LevelFailed, "LevelFailed");
  }
  // Returns all calls, signals and analytics events since the last time, in order.
  std::vector<std::string> Heard() {
    AddEvents();
    return std::exchange(_heard, {});
  }

  // Starts a level and enters a digit that lets autocomplete fill two cells. Four other cells stay empty.
  void BeginFilling() {
    Get<base::ISettings>().SetValue(base::SettingsItemType::Autocomplete, true);
    LevelConfig level = CreateNearlySolvedLevel(2);
    for (const int cell : {73, 68, 69, 77, 78}) level.CellsVisibilityData[cell] = 0;
    Open(level);
    Enter(0, CorrectDigit(0));
  }

  Feature* _feature = nullptr;
  std::vector<std::string> _events;  // analytics events with their parameters

 private:
  void Hear(const char* step) {
    if (core::ProjectContext::GetInstance<platform::SimulatedDevice>()) AddEvents();
    _heard.emplace_back(step);
  }
  void AddEvents() {
    for (const std::string& event : test::TakeEvents()) {
      if (event.starts_with("g_screen") || event.starts_with("g_start_screen")) continue;
      if (!event.starts_with("g_") && !event.starts_with("second_chance")) continue;
      _events.push_back(event);
      _heard.push_back(event.substr(0, event.find(' ')));
    }
  }
  std::vector<std::string> _heard;
  std::vector<base::Subscription> _following;
  base::Scope _lifetime;
};

TEST_F(CourseTest, OfALevelThatIsLeftContinuedAndWon) {
  Open(CreateNearlySolvedLevel(2));
  EXPECT_THAT(Heard(), ElementsAre("NewGame", "input on", "PreLevelStarted", "begin", "g_start_anyGame",
                                   "LevelStarted"));
  Enter(0, CorrectDigit(0));
  Tap("back");
  Wait(1);
  EXPECT_THAT(Heard(), ElementsAre("input off", "g_game_quit", "end", "gone"));
  Tap("Continue");
  Wait(1);
  EXPECT_THAT(Heard(),
              ElementsAre("input on", "PreLevelStarted", "begin", "g_game_continue", "LevelStarted"));
  Enter(1, CorrectDigit(1));
  Wait(0.8);
  EXPECT_THAT(Heard(), ElementsAre("LevelResolved", "g_finish_anyGame")) << "only the board still moves";
  EXPECT_FALSE(Sees("Advertisement"));
  Wait(5);
  EXPECT_THAT(Heard(), ElementsAre("end", "input off"));
  Get<SceneHelper>().LoadScene(ProjectScenes::Menu);
  Wait(1);
  EXPECT_THAT(Heard(), ElementsAre("gone")) << "a won level is not left";
}

TEST_F(CourseTest, OfALevelThatIsLost) {
  Open(CreateNearlySolvedLevel(9));
  Heard();
  Lose();
  EXPECT_THAT(Heard(), ElementsAre("input off", "g_show_game_over", "LevelFailed"));
  Wait(1.5);
  Tap("New game");
  Wait(1);
  Tap("Restart");
  Wait(2);
  auto heard = Heard();
  for (const char* step : {"input off", "gone"}) std::erase(heard, step);
  EXPECT_THAT(heard, ElementsAre("end", "NewGame", "input on", "PreLevelStarted", "begin", "g_start_anyGame",
                                 "LevelStarted"))
      << "a lost level is not left, and takes no input again";
}

TEST_F(CourseTest, IsToldToAnalytics) {
  LevelConfig level = CreateNearlySolvedLevel(27);
  level.LevelId = 42;
  Open(level);
  Tap("notes");
  Enter(0, 1);
  Tap("notes");
  Tap("undo");
  Tap("hint");
  Wait(1);
  Tap("pause");
  Wait(1);
  Tap("resume");
  Wait(0.5);
  for (const int cell : {1, 2, 3}) Enter(cell, WrongDigit(cell));
  Wait(1.5);
  Tap("Second chance");
  Wait(1);
  Tap("erase");
  for (int cell = 1; cell < 27; ++cell) Enter(cell, CorrectDigit(cell));
  Heard();
  const auto told = [](const std::string& event, const std::string& rest) {
    return testing::MatchesRegex(event + R"( \{"levelId":42,"difficulty":"easy")" + rest + "\\}");
  };
  EXPECT_THAT(
      _events,
      ElementsAre(
          told("g_start_anyGame",
               R"(,"from":"","mistake_status":true,"check_status":true,"start_numbers":54)"),
          told("g_toolbar_pencilOn", R"(,"g_count":1)"), told("g_toolbar_pencilOff", R"(,"g_count":1)"),
          told("g_toolbar_undo", R"(,"g_count":1)"),
          R"(g_hint_needed {"hint_count":1,"levelId":42,"difficulty":"easy"})",
          told("g_hint_use", R"(,"type":"default","turn":[0-9]+,"time_1s":[0-9]+)"),
          told("g_pause_anyGame", ""), told("g_pause_off_anyGame", R"(,"shown_inter":false,"type":"resume")"),
          testing::MatchesRegex(R"(g_show_game_over \{"count_mistakes":3,"levelId":42,"difficulty":"easy",)"
                                R"("time_1s":[0-9]+,"reason":"mistakes"\})"),
          R"(second_chance_tap {"cells_left":23,"difficulty":"easy"})",
          told("g_toolbar_erase", R"(,"g_count":1)"),
          told(
              "g_finish_anyGame",
              R"(,"time_1s":[0-9]+,"undos":1,"erases":1,"hints":1,"notesFilled":1,"points":[0-9]+,"trends":"",)"
              R"("trends_param":0,"count_mistakes":3,"pregame_wr":"no","smart_hints":0,"mistake_status":true,)"
              R"("check_status":true,"streak":0,"autocomplete_error_corr":0,"autocomplete_digits":0,)"
              R"("start_numbers":54)")));
}

// After the game window has been destroyed, the offer of a second chance still exists, and so do all signals
// that the window was subscribed to. They must no longer have an effect.
TEST_F(CourseTest, ReachesNobodyOnceTheWindowIsGone) {
  Open(CreateNearlySolvedLevel(9));
  GameOverSettings loss;
  _feature->Window().Settings.OnLose = [&](GameOverSettings settings) { loss = std::move(settings); };
  Lose();
  Get<SceneHelper>().LoadScene(ProjectScenes::Menu);
  Wait(1);
  Heard();
  loss.OnRewardedPopupClosed();
  Get<platform::AdsManager>().InterstitialStateChanged.Invoke(platform::AdState::shown);
  Get<base::GlobalSignals>().ForceQuited.Invoke();
  Get<base::ISettings>().SetValue(base::SettingsItemType::Timer, false);
  Do("focus off");
  EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(CourseTest, EndsOnTheWinScreenOfItsKindOfGame) {
  const auto day = std::make_shared<DcLevelInfo>(base::DateTime(2026, 1, 31), 0.25f);
  for (const auto& [info, screen] :
       {std::pair<std::shared_ptr<ILevelMetaInfo>, GameType>(nullptr, GameType::Default),
        {std::make_shared<SudokuOfTheDayLevelInfo>(), GameType::SudokuOfTheDay},
        {std::make_shared<LiveOpsLevelInfo>(), GameType::LiveOps},
        {std::make_shared<EventsLevelInfo>(), GameType::LiveOps},
        {day, GameType::DailyChallenge}}) {
    Open(CreateNearlySolvedLevel(), info);
    std::optional<GameType> told;
    std::shared_ptr<IWinScreenSettings> settings;
    _feature->Window().Settings.OnWin = [&](GameType type, auto with, auto, auto) {
      told = type;
      settings = std::move(with);
    };
    Enter(0, CorrectDigit(0));
    ASSERT_EQ(told, screen);
    if (info == day) {
      const auto& result = dynamic_cast<const SudokuDailyChallengeWinScreenSettings&>(*settings);
      EXPECT_EQ(std::tuple(result.Date, result.ProgressOnStart, result.ProgressOnEnd),
                std::tuple(*day->Date(), 0.25f, 1.0f));
      EXPECT_EQ(result.Time, std::round(result.Time));
    } else {
      EXPECT_EQ(dynamic_cast<const WinScreenSettings&>(*settings).GameType, GameTypeOf(info.get()));
    }
  }
}

struct Record final : IBestScoresController {
  bool Available() const override { return false; }
  bool RecordWasBeaten() const override { return true; }
  bool RecordAnimationInProgress() const override { return true; }
};

TEST_F(CourseTest, IsWonWhenTheRecordHasBeenCelebrated) {
  Record record;
  Bind<IBestScoresController>(record);
  Open(CreateNearlySolvedLevel());
  Enter(0, CorrectDigit(0));
  Wait(3);
  EXPECT_EQ(TopScreen(), "st_game");
  record.RecordAnimationCompleted.Invoke();
  Wait(1.5);
  EXPECT_EQ(TopScreen(), "st_win");
}

TEST_F(CourseTest, HasItsBannerUnlessSomethingKeepsItAway) {
  Open(CreateNearlySolvedLevel());
  for (const bool isBusy : {true, false}) {
    _feature->isBusy = isBusy;
    Tap("pause");
    Wait(0.5);
    Tap("resume");
    Wait(0.5);
    EXPECT_EQ(Sees("Advertisement"), !isBusy);
  }
}

// --- advertisements in the middle of a level

struct Inters final : IGameInterController {
  void ResetInterDelay() override {}
  bool IsInterstitialReady(GameInterTriggerType trigger, base::LevelDifficulty, int) override {
    return trigger == readyFor;
  }
  void ShowInter(GameInterTriggerType, base::LevelDifficulty, std::function<void()> onComplete) override {
    ++shown;
    whenClosed = std::move(onComplete);
  }
  IGameInterAnimation& GetInterAnimation(engine::Node&) override { return animation; }

  struct Animation final : IGameInterAnimation {
    void Setup(Setting with, engine::OpacityGroup&, engine::OpacityGroup&, base::Vec2) override {
      setting = with;
    }
    void Play() override { setting.OnInAnimationComplete(); }
    void PlayBack() override { setting.OnOutAnimationComplete(); }
    void RepositionBadge(base::Vec2) override {}
    Setting setting;
  } animation;
  GameInterTriggerType readyFor = GameInterTriggerType::Numbers;
  int shown = 0;
  std::function<void()> whenClosed;
};

TEST_F(CourseTest, RestsDuringAnAdvertisementAfterTheLastOfADigit) {
  Inters inters;
  Bind<IGameInterController>(inters);
  Open(CreateNearlySolvedLevel(27));
  std::vector<int> ones;
  for (const int cell : FindEmptyCells())
    if (CorrectDigit(cell) == 1) ones.push_back(cell);
  for (const int cell : ones) {
    EXPECT_FALSE(inters.whenClosed);
    Enter(cell, 1);
  }
  ASSERT_TRUE(inters.whenClosed);
  const std::string time = Read("timer");
  Wait(3);
  EXPECT_EQ(Read("timer"), time);
  inters.whenClosed();
  Wait(1.5);
  EXPECT_NE(Read("timer"), time);
  Tap("pause");
  Wait(0.5);
  EXPECT_TRUE(Sees("Paused"));
}

// When the player enters the last digit, all nine copies of that digit are on the board. Normally, an ad
// would follow.
TEST_F(CourseTest, IsClosedFromTheLastDigitOnWhileCellsStillMove) {
  Inters inters;
  Bind<IGameInterController>(inters);
  for (const std::string attempt : {"tap undo", "tap hint", "tap cell_4_0", "key escape"}) {
    SCOPED_TRACE(attempt);
    Get<base::ISettings>().SetValue(base::SettingsItemType::Autocomplete, true);
    Open(CreateNearlySolvedLevel(10));
    Tap(CellName(1));
    Tap("hint");  // uses the only hint
    Wait(0.5);
    for (const int cell : {2, 3, 4, 6}) {
      Enter(cell, CorrectDigit(cell));
      Wait(2.5);
      if (const auto close = std::exchange(inters.whenClosed, nullptr)) close();
      Wait(0.5);
    }
    const int shown = inters.shown;
    Enter(7, CorrectDigit(7));
    for (int tries = 0; !Sees("3 cells filled!") && tries < 50; ++tries) Wait(0.1);
    ASSERT_TRUE(Sees("3 cells filled!"));
    IsRefused(attempt);
    Wait(0.2);
    EXPECT_TRUE(_feature->Window().Level->BoardController().Model()->IsResolved());
    EXPECT_EQ(TopScreen(), "st_game");
    Wait(6);
    EXPECT_EQ(TopScreen(), "st_win");
    EXPECT_EQ(inters.shown, shown);
    EXPECT_FALSE(Get<StartLevelController>().TryGetSavedProgress());
  }
}

TEST_F(CourseTest, PausesWhileCellsFillAndTheirAdvertisementWaitsUntilThePauseHasClosed) {
  Inters inters;
  inters.readyFor = GameInterTriggerType::Cells;
  Bind<IGameInterController>(inters);
  BeginFilling();
  for (const bool isMessageThere : {false, true}) {
    for (int tries = 0; isMessageThere && !Sees("2 cells filled!") && tries < 50; ++tries) Wait(0.1);
    EXPECT_EQ(Sees("2 cells filled!"), isMessageThere);
    Tap("pause");
    Wait(4);
    EXPECT_EQ(TopScreen(), "pause");
    EXPECT_EQ(inters.shown, 0);
    Tap("resume");
  }
  Wait(1);
  ASSERT_EQ(inters.shown, 1);
  EXPECT_FALSE(IsTimerRunning());
  Tap("pause");
  Wait(0.5);
  EXPECT_EQ(TopScreen(), "st_game") << "nothing can be pressed now";
  inters.whenClosed();
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(CourseTest, ShowsNoSecondAdvertisementAfterThatOfThePause) {
  Inters inters;
  inters.readyFor = GameInterTriggerType::Cells;
  Bind<IGameInterController>(inters);
  BeginFilling();
  Tap("pause");
  Wait(0.5);
  Get<platform::AdsSudokuManager>().InterstitialStateChanged.Invoke(platform::AdState::closed);
  inters.readyFor = GameInterTriggerType::None;  // the delay before the next ad has started again
  Tap("resume");
  Wait(5);
  EXPECT_EQ(inters.shown, 0);
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(CourseTest, DefersAdvertisementsUntilNothingMovesAndThenShowsOne) {
  Inters inters;
  inters.readyFor = GameInterTriggerType::Cells;
  Bind<IGameInterController>(inters);
  Open(CreateNearlySolvedLevel(9));
  _feature->isBusy = true;
  for (const int cell : {0, 1}) Enter(cell, CorrectDigit(cell));
  EXPECT_EQ(inters.shown, 0);
  _feature->isBusy = false;
  for (int twice = 0; twice < 2; ++twice) _feature->UnBlocked.Invoke();
  ASSERT_EQ(inters.shown, 1);
  EXPECT_FALSE(inters.animation.setting.OnInAnimationComplete) << "nothing announces it";
  EXPECT_FALSE(IsTimerRunning());
  inters.whenClosed();
  EXPECT_TRUE(IsTimerRunning());
  Enter(2, CorrectDigit(2));
  EXPECT_EQ(DigitAt(2), CorrectDigit(2));
}

}  // namespace
}  // namespace game
