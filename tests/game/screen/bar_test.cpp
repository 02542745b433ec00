// Tests the bar above the board, which shows information such as the time and the score.
#include "base/text.h"
#include "engine/text/text_tags.h"
#include "game/screen/bar/in_game_bar_controller.h"
#include "game/screen/screen_types.h"
#include "tests/support/ui_test.h"

namespace game {
namespace {

using engine::AlignX;

class BarTest : public test::UiTest {
 protected:
  BarTest() {
    RegisterScreenTypes(_engine.GetTypes());
    AddBar();
  }
  // Adds the phone version of the bar. `addedComponents` is XML with additional components for it.
  void AddBar(const std::string& addedComponents = {}) {
    _node = &Make("<use layout='layouts/game/bar_phone' name='bar' anchors='top' position='0 -121'>" +
                  addedComponents + "</use>");
    _bar.SetView(*_node->Get<InGameBarView>());
  }
  const engine::Text& Text(std::string_view name) { return *_node->FindDeep(name)->Get<engine::Text>(); }
  // Returns the time that the timer shows, without the tags for its font.
  std::string ReadTimerAfter(float secondsPlayed) {
    _model.PlayTime.Set(secondsPlayed);
    engine::TaggedText visibleText;
    visibleText.Parse(Text("timer").GetText());
    return base::ToUtf8(visibleText.characters);
  }
  std::string ReadVisibleLabels(std::string_view group) const {
    std::string labels;
    for (const auto* text :
         _node->FindDeep(group)->GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
      labels += text->GetText() + " ";
    return labels;
  }

  InGameBarController _bar;
  InGameBarModel& _model = _bar.Model();
  engine::Node* _node = nullptr;
};

TEST_F(BarTest, TimerShowsThePlayTimeOrTheRemainingTime) {
  struct Case {
    int timeLimit;
    float secondsPlayed;
    const char* time;
  };
  constexpr int NoLimit = 0, TenMinutes = 600;
  const Case cases[] = {{NoLimit, 0, "00:00"},    {NoLimit, 6000, "100:00"}, {NoLimit, 754321, "12572:01"},
                        {TenMinutes, 0, "10:00"}, {TenMinutes, 90, "08:30"}, {TenMinutes, 700, "00:00"}};
  for (const auto& [timeLimit, secondsPlayed, time] : cases) {
    _model.TimeLimit.Set(timeLimit);
    EXPECT_EQ(ReadTimerAfter(secondsPlayed), time);
  }
}

TEST_F(BarTest, TimerRoundsHalfSecondsToTheNearestEvenNumber) {
  EXPECT_EQ(ReadTimerAfter(58.5f), "00:58");
  EXPECT_EQ(ReadTimerAfter(59.5f), "01:00");
}

TEST_F(BarTest, LastVisibleLabelIsRightAligned) {
  _model.DifficultyEnabled.Set(true);
  _model.Difficulty.Set(base::LevelDifficulty::Hard);
  _model.MistakesEnabled.Set(true);
  struct Case {
    bool hasTimer, hasScore;
    AlignX scoreAlignment, mistakesAlignment;
  };
  const Case cases[] = {{.hasTimer = true,
                         .hasScore = true,
                         .scoreAlignment = AlignX::Center,
                         .mistakesAlignment = AlignX::Center},
                        {.hasTimer = false,
                         .hasScore = true,
                         .scoreAlignment = AlignX::Right,
                         .mistakesAlignment = AlignX::Center},
                        {.hasTimer = false,
                         .hasScore = false,
                         .scoreAlignment = AlignX::Center,
                         .mistakesAlignment = AlignX::Right}};
  for (const auto& [hasTimer, hasScore, scoreAlignment, mistakesAlignment] : cases) {
    _model.TimerEnabled.Set(hasTimer);
    _model.ScoreEnabled.Set(hasScore);
    EXPECT_EQ(Text("score").GetAlignX(), scoreAlignment);
    EXPECT_EQ(Text("mistakes").GetAlignX(), mistakesAlignment);
  }
  SaveScreenshot("bar");
}

struct FakeScoreAnimation final : ScoreInGameBarAnimationView {
  void SetScoreAnimationPosition(bool isCenter) override { isCentred = isCenter; }
  std::optional<bool> isCentred;
};

TEST_F(BarTest, ScoreAnimationIsCentredIfThereIsATimer) {
  _engine.GetTypes().Add<FakeScoreAnimation, ScoreInGameBarAnimationView>("ScoreAnimation");
  _node->Destroy();
  AddBar("<ScoreAnimation/> <InGameBarView scoreAnimation='#bar'/>");
  const FakeScoreAnimation& animation = *_node->Get<FakeScoreAnimation>();
  for (const bool hasTimer : {false, true}) {
    _model.TimerEnabled.Set(hasTimer);
    _model.ScoreEnabled.Set(true);
    EXPECT_EQ(animation.isCentred, hasTimer);
  }
}

TEST_F(BarTest, ShowsTheDateOfADailyChallenge) {
  _model.DateEnabled.Set(true);
  _model.Date.Set(base::DateTime(2026, 3, 9));
  RunFrames(1);
  EXPECT_EQ(ReadVisibleLabels("date_fact"), "Daily March 9 ");
  EXPECT_EQ(ReadVisibleLabels("difficulty_fact"), "");
  _texts.localization.SetLanguage("fr");
  _model.Date.Set(base::DateTime(2026, 3, 1));
  EXPECT_EQ(Text("date").GetText(), "1er mars");
}

TEST_F(BarTest, TargetScoreCanBeShownAndHidden) {
  _model.TimerEnabled.Set(true);
  _model.MistakesEnabled.Set(true);
  _model.DateEnabled.Set(true);
  _model.Date.Set(base::DateTime(2026, 3, 9));
  constexpr bool IsShown = true, IsHidden = false;
  _bar.UpdateTargetScore(IsShown, "Today", "12K");
  RunFrames(1);
  EXPECT_EQ(ReadVisibleLabels("best_scores_fact"), "Today 12K ");
  SaveScreenshot("bar_daily");
  _bar.UpdateTargetScore(IsHidden, "", "");
  EXPECT_EQ(ReadVisibleLabels("best_scores_fact"), "");
}

TEST_F(BarTest, ContentStaysTheSameInANewLayoutAndLanguage) {
  _model.Difficulty.Set(base::LevelDifficulty::Hard);
  _model.Score.Set(2480);
  _model.Mistakes.Set(1);
  _model.MaxMistakes.Set(3);
  _model.DateEnabled.Set(true);
  _model.Date.Set(base::DateTime(2026, 1, 31));
  engine::Node* oldLayout = _node;
  AddBar();
  oldLayout->Destroy();
  _texts.localization.SetLanguage("de");
  RunFrames(1);
  EXPECT_EQ(Text("difficulty").GetText(), "Schwer");
  EXPECT_EQ(Text("score").GetText(), "2480");
  EXPECT_EQ(Text("mistakes").GetText(), "1/3");
  EXPECT_EQ(Text("date").GetText(), "31. Jan.");
}

TEST_F(BarTest, PauseButtonAndBackKeyPauseTheLevel) {
  int pauses = 0;
  _bar.Subscribe([&] { ++pauses; });
  Tap(*_node->FindDeep("pause"));
  EXPECT_EQ(pauses, 1);
  _bar.OnEsc();
  EXPECT_EQ(pauses, 2);
  _bar.Unsubscribe();
  _bar.OnEsc();
  EXPECT_EQ(pauses, 2);
}

}  // namespace
}  // namespace game
