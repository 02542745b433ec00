// Tests what happens from the opening of a level to the start of its timer.
#include <gmock/gmock.h>

#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/tutorial_provider.h"
#include "game/window/game_window_controller.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "tests/support/played_level.h"
#include "tests/support/record_window.h"

namespace game {
namespace {

using base::GameType;
using base::LevelDifficulty;
using testing::Contains;
using testing::HasSubstr;

const std::string Message = "62.5% of players beat this level";

class OpeningTest : public test::PlayedLevel, public IWinRateController {
 protected:
  void SetUp() override {
    StartInMenu(R"({"values": {"start_message": 1}})");
    Bind<IWinRateController>(*this);
  }
  float GetWinRate(base::GameMode, GameType, LevelDifficulty, int) const override { return 62.5f; }
  static std::shared_ptr<ILevelMetaInfo> MakeEvent(unsigned type, bool isLimited = false) {
    auto info = std::make_shared<EventsLevelInfo>();
    info->EventType = type;
    info->Limited = isLimited;
    return info;
  }
};

TEST_F(OpeningTest, WarnsOfAnAdvertisementAndWaitsForItsEnd) {
  Get<TutorialProvider>().SetTutorialCompleteState(base::GameMode::Classic, true);
  Get<platform::SimulatedDevice>().Script().Ads.Interstitial = true;
  Get<platform::AdsSudokuManager>().SetInterstitialEnable(true);
  Do("start classic easy");
  Wait(0.3);
  EXPECT_EQ(TopScreen(), "ad_warning_screen");
  Wait(5);
  EXPECT_EQ(Scene(), "Menu");
  Tap("close");
  Wait(5);
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(OpeningTest, HasAMessageForSomeLevelsAndThenTheTimerForAll) {
  struct Case {
    const char* name;
    bool hasMessage;
    std::shared_ptr<ILevelMetaInfo> info = {};
    LevelDifficulty difficulty = LevelDifficulty::Easy;
    bool isWanted = true;
    std::string text = Message;
  };
  const auto day = std::make_shared<DcLevelInfo>(base::DateTime(2026, 1, 31));
  for (const Case& opening : {Case{"ordinary", true},
                              {"switched off", false, {}, LevelDifficulty::Easy, false},
                              {"fast", true, {}, LevelDifficulty::Fast},
                              {"day", true, day},
                              {"fast day", false, day, LevelDifficulty::Fast},
                              {"puzzle of the day", false, std::make_shared<SudokuOfTheDayLevelInfo>()},
                              {"race", true, MakeEvent(EventsLevelInfo::TeamRace)},
                              {"croco", true, MakeEvent(EventsLevelInfo::CrocoQuest), LevelDifficulty::Easy,
                               false, "Beat this level to hop ahead!"}}) {
    SCOPED_TRACE(opening.name);
    Get<base::ISettings>().SetValue(base::SettingsItemType::StartMessage, opening.isWanted);
    LevelConfig level = CreateNearlySolvedLevel(9);
    level.Difficulty = opening.difficulty;
    test::TakeEvents();
    Open(level, opening.info);
    EXPECT_EQ(Sees(opening.text), opening.hasMessage);
    EXPECT_EQ(IsTimerRunning(), !opening.hasMessage);
    Wait(1.5);
    EXPECT_TRUE(IsTimerRunning());
    EXPECT_THAT(test::TakeEvents(), Contains(HasSubstr("g_start_message_show")).Times(opening.hasMessage));
  }
}

TEST_F(OpeningTest, IsCutShortByTheBackKeyAndLeftOutOfAGameThatGoesOn) {
  Open(CreateNearlySolvedLevel(9));
  Do("key escape");
  EXPECT_FALSE(Sees(Message));
  EXPECT_TRUE(IsTimerRunning());
  Enter(0, CorrectDigit(0));
  Tap("back");
  Wait(1);
  Tap("Continue");
  Wait(1);
  EXPECT_FALSE(Sees(Message));
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(OpeningTest, GivesWayToTheTapOnACellBelowItsMessage) {
  constexpr int Middle = 40;
  Open(CreateNearlySolvedLevel(Middle + 1));
  const base::Vec2 place = PlaceOf("start_message/bubble").Center();
  Do(base::Format("touch {0} {1}", place.x, place.y));
  Do("release");
  Tap("digit_" + std::to_string(CorrectDigit(Middle)));
  EXPECT_EQ(DigitAt(Middle), CorrectDigit(Middle));
  EXPECT_FALSE(Sees(Message));
  EXPECT_TRUE(IsTimerRunning());
}

struct Stars final : IDiffProgressController {
  void Subscribe(LevelController&, GameType) override {}
  void Unsubscribe() override {}
  bool NeedShowStarsInLevel() const override { return true; }
  int Streak() const override { return 4; }
  int GetTimeLimit(int, LevelDifficulty) const override { return 12; }
  int TypeOfPopup() const override { return 1; }
  bool IsActive() const override { return true; }
};

TEST_F(OpeningTest, TellsOfStarsInstead) {
  static Stars stars;  // static, because the level still uses it after the end of the test
  Bind<IDiffProgressController>(stars);
  test::RecordWindows windows(_engine);
  windows.Add<DiffProgressPopupConfig>("stars");
  Open(CreateNearlySolvedLevel());
  ASSERT_EQ(TopScreen(), "stars");
  const auto opened = [] {
    auto& top = *Get<ui::WindowsManager>().GetTop();
    return *dynamic_cast<test::RecordWindow<DiffProgressPopupConfig>&>(top).Opened;
  };
  const auto goal = opened();
  EXPECT_EQ(std::tuple(goal.Streak, goal.TimeLimit, goal.WinRate), std::tuple(4, 12, 62.5f));
  EXPECT_FALSE(Sees(Message));
  EXPECT_THAT(Read("header/streak"), HasSubstr("4"));
  Get<ui::WindowsManager>().Back();
  EXPECT_FALSE(IsTimerRunning());
  goal.OnClose();
  EXPECT_TRUE(IsTimerRunning());

  Get<base::ISettings>().SetValue(base::SettingsItemType::StartMessage, false);
  Open(CreateNearlySolvedLevel());
  EXPECT_LT(opened().WinRate, 0) << "the player wants to hear none";
}

// A fake with one tutorial, which is shown once.
struct Tutorials final : IGameTutorials {
  bool TryShowTutorial(const TutorialData& data, GameType, TutorialShowType type) override {
    if (type != lesson) return false;
    lesson.reset();
    complete = data.OnComplete;
    return true;
  }
  bool IsTutorialComplete(base::GameMode, GameType) const override { return !lesson; }
  std::optional<TutorialShowType> lesson;
  std::function<void()> complete;
};

TEST_F(OpeningTest, GivesWayToATutorial) {
  using enum TutorialShowType;
  Tutorials tutorials;
  Bind<IGameTutorials>(tutorials);
  for (const auto& [lesson, info, hasMessageAfterIt] :
       {std::tuple(PreGame, std::shared_ptr<ILevelMetaInfo>(), false),
        {PreGame, MakeEvent(EventsLevelInfo::TeamRace, true), true},
        {InGame, nullptr, true}}) {
    tutorials.lesson = lesson;
    Open(CreateNearlySolvedLevel(), info);
    Wait(0.5);
    EXPECT_FALSE(Sees(Message));
    EXPECT_EQ(IsTimerRunning(), lesson == PreGame) << "that one has a window, under which it rests";
    tutorials.complete();
    Wait(0.5);
    EXPECT_EQ(Sees(Message), hasMessageAfterIt);
    Wait(2.5);
    EXPECT_TRUE(IsTimerRunning());
  }
}

// --- the title

struct Features final : ILiveOpsLocalization, IBestScoresController {
  std::string GetEventTitle(bool withFix) const override { return withFix ? "shaped" : "Winter walk"; }
  bool Available() const override { return hasBestScores; }
  bool RecordWasBeaten() const override { return false; }
  bool RecordAnimationInProgress() const override { return false; }
  bool hasBestScores = false;
};

TEST_F(OpeningTest, ShowsTheNameOfTheGameOrOfTheEventOrTheScore) {
  Features features;
  Bind<ILiveOpsLocalization>(features);
  Bind<IBestScoresController>(features);
  Open(CreateNearlySolvedLevel());
  EXPECT_EQ(Read("header/title"), "Sudoku");
  Open(CreateNearlySolvedLevel(), std::make_shared<LiveOpsLevelInfo>());
  EXPECT_EQ(Read("header/title"), "Winter walk");
  SaveScreenshot("event-title");
  Get<ui::LocalizationController>().SetLanguage("ar");
  RunFrames(1);
  EXPECT_EQ(Read("header/title"), "shaped");
  Get<ui::LocalizationController>().SetLanguage("en");

  features.hasBestScores = true;
  Open(CreateNearlySolvedLevel());
  Get<GameWindowController>().GetView()->GetInChildren<GameWindowView>()->ScoreView().Score->SetText("1,250");
  SaveScreenshot("score-title");
  RunFrames(1);
  EXPECT_TRUE(Sees("1,250"));
  EXPECT_FALSE(Sees("Sudoku"));
  EXPECT_EQ(Read("score"), "") << "it stands there only once";
}

}  // namespace
}  // namespace game
