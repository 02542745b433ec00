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

const std::string StartMessage = "62.5% of players win";

// These tests run on a small phone with an advertisement, where the start message has the least space.
class OpeningTest : public test::PlayedLevel, public IWinRateController {
 protected:
  OpeningTest() : PlayedLevel({.device = engine::DeviceProfile::SmallPhone()}) {}
  void SetUp() override {
    StartInMenu(R"({"values": {"start_message": 1}, "ads": {"banner": true}})");
    Bind<IWinRateController>(*this);
  }
  float GetWinRate(base::GameMode, GameType, LevelDifficulty, int) const override { return WinRate; }
  static std::shared_ptr<ILevelMetaInfo> CreateEventInfo(unsigned type, bool isLimited = false) {
    auto info = std::make_shared<EventsLevelInfo>();
    info->EventType = type;
    info->Limited = isLimited;
    return info;
  }

  static constexpr float WinRate = 62.5f;
};

TEST_F(OpeningTest, LevelStartsAfterAnAnnouncedAdvertisement) {
  constexpr bool IsCompleted = true;
  Get<TutorialProvider>().SetTutorialCompleteState(base::GameMode::Classic, IsCompleted);
  Get<platform::SimulatedDevice>().Script().Ads.Interstitial = true;
  Get<platform::AdsSudokuManager>().SetInterstitialEnabled(true);
  Do("start classic easy");
  Wait(0.3);
  EXPECT_EQ(TopScreen(), "ad_warning_screen");
  Wait(5);
  EXPECT_EQ(Scene(), "Menu");
  Tap("close");
  Wait(5);
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(OpeningTest, SomeLevelsStartWithAMessageBeforeTheTimer) {
  struct Case {
    const char* name;
    bool hasMessage;
    std::shared_ptr<ILevelMetaInfo> info = {};
    LevelDifficulty difficulty = LevelDifficulty::Easy;
    bool isMessageEnabled = true;  // in the player's settings
    std::string message = StartMessage;
  };
  const auto daily = std::make_shared<DcLevelInfo>(base::DateTime(2026, 1, 31));
  const Case cases[] = {
      {.name = "ordinary level", .hasMessage = true},
      {.name = "disabled in the settings", .hasMessage = false, .isMessageEnabled = false},
      {.name = "fast level", .hasMessage = true, .difficulty = LevelDifficulty::Fast},
      {.name = "daily challenge", .hasMessage = true, .info = daily},
      {.name = "fast daily challenge",
       .hasMessage = false,
       .info = daily,
       .difficulty = LevelDifficulty::Fast},
      {.name = "puzzle of the day", .hasMessage = false, .info = std::make_shared<SudokuOfTheDayLevelInfo>()},
      {.name = "team race", .hasMessage = true, .info = CreateEventInfo(EventsLevelInfo::TeamRace)},
      {.name = "crocodile quest, even if disabled",
       .hasMessage = true,
       .info = CreateEventInfo(EventsLevelInfo::CrocoQuest),
       .isMessageEnabled = false,
       .message = "Beat this level to hop ahead!"},
  };
  for (const auto& [name, hasMessage, info, difficulty, isMessageEnabled, message] : cases) {
    SCOPED_TRACE(name);
    Get<base::ISettings>().SetValue(base::SettingsItemType::StartMessage, isMessageEnabled);
    LevelConfig level = CreateNearlySolvedLevel(9);
    level.Difficulty = difficulty;
    test::TakeEvents();
    Open(level, info);
    EXPECT_EQ(Sees(message), hasMessage);
    EXPECT_EQ(IsTimerRunning(), !hasMessage);
    Wait(1.5);
    EXPECT_TRUE(IsTimerRunning());
    EXPECT_THAT(test::TakeEvents(), Contains(HasSubstr("g_start_message_show")).Times(hasMessage ? 1 : 0));
  }
}

TEST_F(OpeningTest, BackKeyClosesTheStartMessage) {
  Open(CreateNearlySolvedLevel(9));
  Do("key escape");
  EXPECT_FALSE(Sees(StartMessage));
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(OpeningTest, ContinuedLevelHasNoStartMessage) {
  Open(CreateNearlySolvedLevel(9));
  Do("key escape");
  Enter(0, CorrectDigit(0));
  Tap("back");
  Wait(1);
  Tap("Continue");
  Wait(1);
  EXPECT_FALSE(Sees(StartMessage));
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(OpeningTest, TapOnACellAlsoClosesTheStartMessage) {
  constexpr int TappedCell = 76, EmptyCells = TappedCell + 1;
  Open(CreateNearlySolvedLevel(EmptyCells));
  Tap(CellName(TappedCell));
  Tap("digit_" + std::to_string(CorrectDigit(TappedCell)));
  EXPECT_EQ(DigitAt(TappedCell), CorrectDigit(TappedCell));
  EXPECT_FALSE(Sees(StartMessage));
  EXPECT_TRUE(IsTimerRunning());
}

// Pretends that the player collects stars. A popup at the start of a level explains how to earn them.
struct FakeStars final : IDifficultyProgressController {
  void Subscribe(LevelController&, GameType) override {}
  void Unsubscribe() override {}
  bool NeedShowStarsInLevel() const override { return true; }
  int Streak() const override { return CurrentStreak; }
  int GetTimeLimit(int, LevelDifficulty) const override { return TimeLimitInMinutes; }
  int TypeOfPopup() const override { return 1; }
  bool IsActive() const override { return true; }
  static constexpr int CurrentStreak = 4, TimeLimitInMinutes = 12;
};

class StarsPopupTest : public OpeningTest {
 protected:
  void SetUp() override {
    OpeningTest::SetUp();
    static FakeStars stars;  // static, because the level still uses it after the end of the test
    Bind<IDifficultyProgressController>(stars);
    _windows.emplace(_engine);
    _windows->Add<DiffProgressPopupConfig>("stars_popup");
  }
  // Returns the data that the popup was opened with.
  static DiffProgressPopupConfig PopupData() {
    auto& popup = *Get<ui::WindowsManager>().GetTop();
    return *dynamic_cast<test::RecordWindow<DiffProgressPopupConfig>&>(popup).Opened;
  }
  std::optional<test::RecordWindows> _windows;
};

TEST_F(StarsPopupTest, ReplacesTheStartMessageAndDelaysTheTimer) {
  Open(CreateNearlySolvedLevel());
  ASSERT_EQ(TopScreen(), "stars_popup");
  const DiffProgressPopupConfig popup = PopupData();
  EXPECT_EQ(popup.Streak, FakeStars::CurrentStreak);
  EXPECT_EQ(popup.TimeLimit, FakeStars::TimeLimitInMinutes);
  EXPECT_EQ(popup.WinRate, WinRate);
  EXPECT_FALSE(Sees(StartMessage));
  EXPECT_THAT(Read("header/streak"), HasSubstr(std::to_string(FakeStars::CurrentStreak)));
  Get<ui::WindowsManager>().Back();
  EXPECT_FALSE(IsTimerRunning()) << "the fake popup doesn't call OnClose itself";
  popup.OnClose();
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(StarsPopupTest, HasNoWinRateIfThePlayerHasDisabledTheStartMessage) {
  Get<base::ISettings>().SetValue(base::SettingsItemType::StartMessage, false);
  Open(CreateNearlySolvedLevel());
  EXPECT_LT(PopupData().WinRate, 0);
}

// A fake with one tutorial, which is shown once.
struct FakeTutorials final : IGameTutorials {
  bool TryShowTutorial(const TutorialData& data, GameType, TutorialShowType type) override {
    if (type != pendingTutorial) return false;
    pendingTutorial.reset();
    completeTutorial = data.OnComplete;
    return true;
  }
  bool IsTutorialComplete(base::GameMode, GameType) const override { return !pendingTutorial; }
  std::optional<TutorialShowType> pendingTutorial;
  std::function<void()> completeTutorial;
};

TEST_F(OpeningTest, StartMessageWaitsForTheEndOfATutorial) {
  struct Case {
    TutorialShowType tutorial;
    std::shared_ptr<ILevelMetaInfo> info;
    bool hasMessageAfterwards;
  };
  using enum TutorialShowType;
  constexpr bool IsLimited = true;
  const Case cases[] = {
      {.tutorial = PreGame, .info = nullptr, .hasMessageAfterwards = false},
      {.tutorial = PreGame,
       .info = CreateEventInfo(EventsLevelInfo::TeamRace, IsLimited),
       .hasMessageAfterwards = true},
      {.tutorial = InGame, .info = nullptr, .hasMessageAfterwards = true},
  };
  FakeTutorials tutorials;
  Bind<IGameTutorials>(tutorials);
  for (const auto& [tutorial, info, hasMessageAfterwards] : cases) {
    tutorials.pendingTutorial = tutorial;
    Open(CreateNearlySolvedLevel(), info);
    Wait(0.5);
    EXPECT_FALSE(Sees(StartMessage));
    // Normally, a pre-game tutorial covers the level with a window, which stops the timer. The fake has no
    // window.
    EXPECT_EQ(IsTimerRunning(), tutorial == PreGame);
    tutorials.completeTutorial();
    Wait(0.5);
    EXPECT_EQ(Sees(StartMessage), hasMessageAfterwards);
    Wait(2.5);
    EXPECT_TRUE(IsTimerRunning());
  }
}

// --- the title

struct FakeFeatures final : ILiveOpsLocalization, IBestScoresController {
  // `withFix` is true if the title must be prepared for Arabic.
  std::string GetEventTitle(bool withFix) const override { return withFix ? TitleForArabic : Title; }
  bool Available() const override { return hasBestScores; }
  bool RecordWasBeaten() const override { return false; }
  bool RecordAnimationInProgress() const override { return false; }
  bool hasBestScores = false;
  static constexpr const char *Title = "Winter walk", *TitleForArabic = "title for Arabic";
};

class LevelTitleTest : public OpeningTest {
 protected:
  void SetUp() override {
    OpeningTest::SetUp();
    Bind<ILiveOpsLocalization>(_features);
    Bind<IBestScoresController>(_features);
  }
  FakeFeatures _features;
};

TEST_F(LevelTitleTest, IsTheNameOfTheGameOrOfTheEvent) {
  Open(CreateNearlySolvedLevel());
  EXPECT_EQ(Read("header/title"), "Sudoku");
  Open(CreateNearlySolvedLevel(), std::make_shared<LiveOpsLevelInfo>());
  EXPECT_EQ(Read("header/title"), FakeFeatures::Title);
  SaveScreenshot("event-title");
  Get<ui::LocalizationController>().SetLanguage("ar");
  RunFrames(1);
  EXPECT_EQ(Read("header/title"), FakeFeatures::TitleForArabic);
}

TEST_F(LevelTitleTest, IsReplacedByTheScoreIfThereAreBestScores) {
  _features.hasBestScores = true;
  Open(CreateNearlySolvedLevel());
  Get<GameWindowController>().GetView()->GetInChildren<GameWindowView>()->ScoreView().Score->SetText("1,250");
  SaveScreenshot("score-title");
  RunFrames(1);
  EXPECT_TRUE(Sees("1,250"));
  EXPECT_FALSE(Sees("Sudoku"));
  EXPECT_EQ(Read("score"), "") << "the bar must not show the score a second time";
}

}  // namespace
}  // namespace game
