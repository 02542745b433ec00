// Tests the information above the board, as the player reads it.
#include "base/text.h"
#include "engine/text/text_tags.h"
#include "game/screen/bar/in_game_bar_controller.h"
#include "game/screen/pad/pad_types.h"
#include "tests/support/ui_test.h"

namespace game {
namespace {

using engine::AlignX;

class BarTest : public test::UiTest {
 protected:
  BarTest() {
    RegisterPadTypes(_engine.GetTypes());
    AddBar();
  }
  void AddBar(const std::string& changes = {}) {
    _node = &Make("<use layout='layouts/game/bar_phone' name='bar' anchors='top' position='0 -121'>" +
                  changes + "</use>");
    _bar.SetView(*_node->Get<InGameBarView>());
  }
  const engine::Text& Text(std::string_view name) { return *_node->FindDeep(name)->Get<engine::Text>(); }

  InGameBarController _bar;
  InGameBarModel& _model = _bar.Model();
  engine::Node* _node = nullptr;
};

TEST_F(BarTest, ShowsTimePlayedOrLeftInWholeSeconds) {
  struct {
    int limit;
    float played;
    const char* text;
  } const cases[] = {{0, 0, "00:00"},         {0, 58.5f, "00:58"}, {0, 59.5f, "01:00"}, {0, 6000, "100:00"},
                     {0, 754321, "12572:01"}, {600, 0, "10:00"},   {600, 90, "08:30"},  {600, 700, "00:00"}};
  engine::TaggedText shown;
  for (const auto& [limit, played, text] : cases) {
    _model.TimeLimit.Set(limit);
    _model.PlayTime.Set(played);
    shown.Parse(Text("timer").GetText());
    EXPECT_EQ(base::ToUtf8(shown.characters), text);
  }
}

TEST_F(BarTest, LastFactEndsAtTheRight) {
  _model.DifficultyEnabled.Set(true);
  _model.Difficulty.Set(base::LevelDifficulty::Hard);
  struct {
    bool hasTimer, hasScore;
    AlignX score, mistakes;
  } const cases[] = {{true, true, AlignX::Center, AlignX::Center},
                     {false, true, AlignX::Right, AlignX::Center},
                     {false, false, AlignX::Center, AlignX::Right}};
  for (const auto& [hasTimer, hasScore, score, mistakes] : cases) {
    _model.TimerEnabled.Set(hasTimer);
    _model.ScoreEnabled.Set(hasScore);
    _model.MistakesEnabled.Set(true);
    EXPECT_EQ(Text("score").GetAlignX(), score);
    EXPECT_EQ(Text("mistakes").GetAlignX(), mistakes);
  }
  SaveScreenshot("bar");
}

struct ScoreAnimation final : ScoreInGameBarAnimationView {
  void SetScoreAnimationPosition(bool isCenter) override { isInTheMiddle = isCenter; }
  std::optional<bool> isInTheMiddle;
};

TEST_F(BarTest, HasPlacesForADayARecordAndAMovingScore) {
  _engine.GetTypes().Add<ScoreAnimation, ScoreInGameBarAnimationView>("ScoreAnimation");
  _node->Destroy();
  AddBar("<ScoreAnimation/> <InGameBarView scoreAnimation='#bar'/>");
  const ScoreAnimation& animation = *_node->Get<ScoreAnimation>();
  for (const bool hasTimer : {false, true}) {
    _model.TimerEnabled.Set(hasTimer);
    _model.ScoreEnabled.Set(true);
    EXPECT_EQ(animation.isInTheMiddle, hasTimer);
  }

  _model.ScoreEnabled.Set(false);
  _model.MistakesEnabled.Set(true);
  _model.DateEnabled.Set(true);
  _model.Date.Set(base::DateTime(2026, 3, 9));
  _bar.UpdateTargetScore(true, "Today", "12K");
  RunFrames(1);
  const auto read = [&](std::string_view fact) {
    std::string words;
    for (const auto* text :
         _node->FindDeep(fact)->GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
      if (text->node().IsActive()) words += text->GetText() + " ";
    return words;
  };
  EXPECT_EQ(read("date_fact") + read("difficulty_fact") + read("best_scores_fact"), "Mar 9 Today 12K ");
  SaveScreenshot("bar_daily");
  _bar.UpdateTargetScore(false, "", "");
  EXPECT_EQ(read("best_scores_fact"), "");
}

TEST_F(BarTest, KeepsItsFactsInAnotherLayoutAndLanguage) {
  _model.Difficulty.Set(base::LevelDifficulty::Hard);
  _model.Score.Set(2480);
  _model.Mistakes.Set(1);
  _model.MaxMistakes.Set(3);
  _model.Date.Set(base::DateTime(2026, 1, 31));
  engine::Node* before = _node;
  AddBar();
  before->Destroy();
  _texts.localization.SetLanguage("de");
  RunFrames(1);
  EXPECT_EQ(Text("difficulty").GetText(), "Schwer");
  EXPECT_EQ(Text("score").GetText(), "2480");
  EXPECT_EQ(Text("mistakes").GetText(), "1/3");
  EXPECT_EQ(Text("date").GetText(), "31");

  int paused = 0;
  _bar.Subscribe([&] { ++paused; });
  Tap(*_node->FindDeep("pause"));
  _bar.OnEsc();
  _bar.Unsubscribe();
  _bar.OnEsc();
  EXPECT_EQ(paused, 2);
}

}  // namespace
}  // namespace game
