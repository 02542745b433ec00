// Tests what happens when a level is won or lost, and when the full board contains a mistake.
#include <gmock/gmock.h>

#include "engine/content/assets.h"
#include "game/flow/hooks/window_records.h"
#include "game/flow/start/start_level_controller.h"
#include "tests/support/played_level.h"
#include "ui/windows/window_view_controller.h"
#include "ui/windows/windows_by_record.h"

namespace game {
namespace {

using base::SettingsItemType;

// A replacement for the win screen that only stores its data.
class FakeWinScreen final : public ui::AbstractWindowViewController, public ui::IOpen<WinScreenSettings> {
 public:
  std::string ScreenId() const override { return "win"; }
  void Open(WinScreenSettings newSettings) override { settings = std::move(newSettings); }
  std::optional<WinScreenSettings> settings;

 protected:
  void OnSubscribe() override {}
};

class LevelTest : public test::PlayedLevel {
 protected:
  void Open(const std::string& level, std::string_view script = {}) {
    _engine.GetTypes().Add<FakeWinScreen, ui::AbstractWindowViewController>("WinScreen");
    engine::Assets& assets = _engine.GetAssets();
    assets.AddText("layouts/win_screen", "<node name='win'><WinScreen/></node>");
    std::string settings = *assets.ReadText("config/windows/common");
    settings.insert(settings.rfind("</"), "<phone type='WinScreen' template='layouts/win_screen'/>");
    assets.AddText("config/windows/common", std::move(settings));
    PlayedLevel::Open(level, script);
    Get<ui::WindowsByRecord>().Replace<WinScreenSettings, FakeWinScreen>();
  }
  // Enters all missing digits. Autocomplete may fill some of the cells in the meantime.
  void EnterMissingDigits() {
    for (const int cell : FindEmptyCells())
      for (int attempts = 0; attempts < 40 && DigitAt(cell) != CorrectDigit(cell); ++attempts) {
        const bool arePadDigitsVisible = Sees("9");  // autocomplete hides them
        if (DigitAt(cell) == 0 && arePadDigitsVisible) Enter(cell, CorrectDigit(cell));
        Wait(0.2);
      }
  }
  // Fills the board while mistakes aren't checked, and returns the only cell with a wrong digit.
  int FillBoardWithHiddenMistake() {
    auto& settings = Get<base::ISettings>();
    for (const auto setting : {SettingsItemType::MistakesLimit, SettingsItemType::AutoCheckMistakes,
                               SettingsItemType::HighlightDuplicates, SettingsItemType::DisableUsedNumbers})
      settings.SetValue(setting, false);
    const auto cells = FindEmptyCells();
    const int mistake = cells[0];
    for (const int cell : cells) Enter(cell, cell == mistake ? WrongDigit(cell) : CorrectDigit(cell));
    Wait(1);
    return mistake;
  }
  const FakeWinScreen* FindWinScreen() {
    return dynamic_cast<const FakeWinScreen*>(Get<ui::WindowsManager>().GetTop());
  }
  static bool IsSaved() { return Get<StartLevelController>().TryGetSavedProgress().has_value(); }
};

TEST_F(LevelTest, WinScreenShowsTheResultsOfTheLevel) {
  Open("classic easy");
  Get<base::ISettings>().SetValue(SettingsItemType::Autocomplete, true);
  const auto cells = FindEmptyCells();
  Enter(cells[0], CorrectDigit(cells[0]));
  EXPECT_NE(Read("score"), "0");
  EXPECT_TRUE(IsSaved());
  EnterMissingDigits();
  const std::string score = Read("score");
  EXPECT_EQ(Read("mistakes"), "0/3");
  Wait(5);

  const FakeWinScreen* winScreen = FindWinScreen();
  ASSERT_TRUE(winScreen);
  EXPECT_EQ(std::to_string(winScreen->settings->Score), score);
  EXPECT_EQ(winScreen->settings->Difficulty, base::LevelDifficulty::Easy);
  EXPECT_GT(winScreen->settings->Time, 1);
  EXPECT_FALSE(_engine.GetScenes().Find("ClassicGameScene")) << "the scene of the level must be closed";
  EXPECT_FALSE(IsSaved());
}

TEST_F(LevelTest, LostLevelCanBeWonAfterASecondChance) {
  Open("classic easy", R"({"ads": {"rewardedSeconds": 0}})");
  const std::vector<int> cells = FindEmptyCells();
  Lose();
  EXPECT_EQ(Read("mistakes"), "3/3");
  const std::string time = Read("timer");
  Wait(1.5);
  ASSERT_TRUE(Sees("Game over"));
  EXPECT_FALSE(IsSaved());

  Tap("Second chance");
  Wait(1);
  EXPECT_EQ(Read("mistakes"), "2/3");
  EXPECT_TRUE(IsSaved());
  Wait(2);
  EXPECT_NE(Read("timer"), time);
  for (const int wrongCell : {cells[0], cells[1], cells[2]}) {
    Tap(CellName(wrongCell));
    Tap("erase");
  }
  EnterMissingDigits();
  Wait(5);
  EXPECT_TRUE(FindWinScreen());
}

TEST_F(LevelTest, SecondChanceAddsAMinuteIfTheTimeHasRunOut) {
  constexpr int TimeLimit = 3;
  Open("classic easy", R"({"ads": {"rewardedSeconds": 0}})");
  LevelConfig level = Level();
  level.SetTimeLimit(TimeLimit, TimeLimit);
  PlayedLevel::Open(level);
  Wait(1);
  EXPECT_THAT(Read("timer"), testing::StartsWith("00:0"));
  Wait(4);
  ASSERT_TRUE(Sees("Game over"));
  Tap("Second chance");
  Wait(1);
  EXPECT_THAT((std::vector{"00:59", "01:00"}), testing::Contains(Read("timer")));
  EXPECT_EQ(Get<StartLevelController>().TryGetSavedProgress()->Progress.Level->TimeLimit, TimeLimit + 60);
}

TEST_F(LevelTest, TimerStopsWhileAPopupReportsAHiddenMistake) {
  Open("classic easy");
  FillBoardWithHiddenMistake();
  ASSERT_TRUE(Sees("Not quite right"));
  EXPECT_FALSE(IsTimerRunning());
}

TEST_F(LevelTest, HiddenMistakeCanBeShownAndCorrected) {
  Open("classic easy");
  const int mistake = FillBoardWithHiddenMistake();
  Tap("Show mistakes");
  Wait(2);
  EXPECT_TRUE(Get<base::ISettings>().GetValue(SettingsItemType::AutoCheckMistakes));
  EXPECT_TRUE(IsTimerRunning());
  Enter(mistake, CorrectDigit(mistake));
  Wait(3);
  EXPECT_TRUE(FindWinScreen());
}

}  // namespace
}  // namespace game
