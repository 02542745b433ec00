#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/score_animation/screens/score_animation_view.h"
#include "game/window/components/game_window_components.h"
#include "tests/support/scenario.h"

namespace score_animation {
namespace {

using core::ProjectContext;

class ScoreScenario : public test::ScenarioTest {
 protected:
  ScoreScenario() { setup.features = {{"score_animation"}}; }

  // Opens a level whose first row begins with 8 _ 6 _ _ _. The missing digits are 2, 1, 3 and 5.
  void OpenLevel() {
    Start();
    ProjectContext::Get<game::GameWindowFeatures>().Components.push_back(
        [this](game::GameWindowModel& window) {
          _window = &window;
          return std::make_unique<game::GameWindowComponentBase>(window);
        });
    Do("start classic easy 1");
    Wait(1);
    GetTo("st_game");
    Wait(3);
  }
  void EnterInFirstRow(int column, int digit) {
    Do("tap cell_" + std::to_string(column) + "_0");
    Do("tap digit_" + std::to_string(digit));
  }
  void LockWindow() { _window->Window.Unsubscribe(); }
  void UnlockWindow() { _window->Window.Subscribe(); }
  int GetScore() const { return _window->Bar.Model().Score.Value(); }
  std::vector<ScoreAnimationView*> GetLabels(
      engine::NodeFilter filter = engine::NodeFilter::OnlyActive) const {
    return _window->View.node().GetAllInChildren<ScoreAnimationView>(filter);
  }

  game::GameWindowModel* _window = nullptr;
};

TEST_F(ScoreScenario, TheAnimationIsEnabledOnPhonesByARemoteValue) {
  const std::string enabled = "1", notConfigured = "null", otherTestGroup = "2", invalid = "-1";
  const std::string phone, tablet = "--device tablet";
  struct Case {
    std::string remoteValue, options;
    bool isEnabled;
    int reportedErrors;
  };
  const auto isErrorReport = [](const test::Event& event) {
    const std::string text = event.parameters.ToText();
    return text.find("invalid_value") != text.npos && text.find("score_animation_enabled") != text.npos;
  };
  for (const auto& [remoteValue, options, isEnabled, reportedErrors] : {Case{enabled, phone, true, 0},
                                                                        {enabled, tablet, false, 0},
                                                                        {notConfigured, phone, false, 0},
                                                                        {otherTestGroup, phone, false, 0},
                                                                        {invalid, phone, false, 1}}) {
    SCOPED_TRACE(remoteValue + options);
    setup.overlay = R"({"values": {"score_animation_enabled": )" + remoteValue + "}}";
    setup.options = options;
    Start();
    EXPECT_EQ(ProjectContext::Get<game::IScoreAnimationController>().Enabled(), isEnabled);
    EXPECT_EQ(std::ranges::count_if(TakeEvents(), isErrorReport), reportedErrors);
    Kill();
  }
}

TEST_F(ScoreScenario, AWrongDigitShowsNoPoints) {
  OpenLevel();
  constexpr int WrongDigit = 4;
  EnterInFirstRow(1, WrongDigit);
  EXPECT_TRUE(GetLabels().empty());
}

TEST_F(ScoreScenario, PointsRiseFromTheirCellAndAreThenAddedToTheScore) {
  OpenLevel();
  EnterInFirstRow(1, 2);
  Wait(0.5);
  EXPECT_EQ(Read("gain"), "+60");
  const base::Vec2 offsetFromCell = PlaceOf("gain/pill").Center() - PlaceOf("cell_1_0").Center();
  const base::Vec2 expectedOffset{0, -20};
  EXPECT_LT((offsetFromCell - expectedOffset).Length(), 0.5f);
  Wait(0.5);
  EXPECT_EQ(GetLabels().size(), 1u);
  EXPECT_EQ(GetScore(), 0);
  Wait(0.15);
  EXPECT_TRUE(GetLabels().empty());
  EXPECT_EQ(GetScore(), 60);
}

TEST_F(ScoreScenario, AnAnimatedCopyReplacesTheScoreInTheBarForAMoment) {
  OpenLevel();
  EnterInFirstRow(1, 2);
  Wait(1.15);
  EXPECT_EQ(Read("score_animation"), "60");
  const auto& scoreInBar = *_window->Bar.View()->Score().Value().node().Get<engine::OpacityGroup>();
  Wait(0.6);
  EXPECT_LT(scoreInBar.Alpha(), 1);
  Wait(0.2);
  EXPECT_EQ(scoreInBar.Alpha(), 1);
  EXPECT_EQ(Read("score"), "60");
  EXPECT_FALSE(Sees("total"));
}

TEST_F(ScoreScenario, HasNoAnimationIfTheScoreIsHidden) {
  OpenLevel();
  ProjectContext::Get<base::ISettings>().SetValue(base::SettingsItemType::Score, false);
  EnterInFirstRow(3, 1);
  EXPECT_TRUE(GetLabels().empty());
}

TEST_F(ScoreScenario, TheShownScoreNeverDecreasesBetweenQuickEntries) {
  OpenLevel();
  int previousScore = 0;
  for (const auto& [column, digit] : {std::pair{1, 2}, {3, 1}, {4, 3}}) {
    EnterInFirstRow(column, digit);
    for (int check = 0; check < 10; ++check) {
      Wait(0.1);
      const int shownScore = std::stoi(Read(Sees("total") ? "total" : "score"));
      EXPECT_GE(shownScore, previousScore);
      previousScore = shownScore;
    }
  }
  Wait(2);
  EXPECT_EQ(Read("score"), "180");
  EXPECT_EQ(GetLabels(engine::NodeFilter::All).size(), 2u) << "labels are reused";
}

TEST_F(ScoreScenario, TheLastPointsAreAddedImmediatelyAndRiseOverTheSolvedBoard) {
  OpenLevel();
  Do("win");
  const int score = GetScore();
  EXPECT_EQ(score, _window->Level->BoardController().Model()->Data().Statistics.Score);
  Wait(0.5);
  EXPECT_FALSE(GetLabels().empty());
  EXPECT_EQ(GetScore(), score);
}

TEST_F(ScoreScenario, APauseRemovesTheLabelsButNotThePoints) {
  OpenLevel();
  EnterInFirstRow(1, 2);
  Do("tap pause");
  EXPECT_TRUE(GetLabels().empty());
  Tap("resume", 2);
  EXPECT_EQ(Read("score"), "60");
}

TEST_F(ScoreScenario, AHiddenScoreIsUpdatedImmediately) {
  OpenLevel();
  _window->Bar.Model().ScoreEnabled.Set(false);
  EnterInFirstRow(3, 1);
  EXPECT_EQ(GetScore(), 60) << "no animation delays the update";
}

TEST_F(ScoreScenario, PointsEarnedInALockedWindowAreAddedWhenItIsUnlocked) {
  OpenLevel();
  LockWindow();
  const bool asNote = false;
  _window->Level->BoardController().TrySetValue({4, 0}, 3, asNote);
  EXPECT_EQ(GetScore(), 0);
  UnlockWindow();
  EXPECT_GT(GetScore(), 0);
}

TEST_F(ScoreScenario, AWideLabelStaysOverTheBoardInAMirroredLayout) {
  setup.options = "--language ar";
  OpenLevel();
  EnterInFirstRow(1, 2);
  ScoreAnimationView& label = *GetLabels().at(0);
  const auto getOffset = [&](int column, int points) {
    constexpr int BoardSize = 9;
    const base::Vec2 cellPosition{0, 0};
    label.UpdateState(column, BoardSize, cellPosition, points);
    return label.node().WorldPosition().x;
  };
  constexpr int FewPoints = 120, ManyPoints = 1'200'000, FirstColumn = 0, MiddleColumn = 4, LastColumn = 8;
  EXPECT_NEAR(getOffset(FirstColumn, FewPoints), 0, 1e-4);
  EXPECT_NEAR(getOffset(MiddleColumn, ManyPoints), 0, 1e-4);
  EXPECT_GT(getOffset(FirstColumn, ManyPoints), 0.1f) << "the board itself isn't mirrored";
  EXPECT_LT(getOffset(LastColumn, ManyPoints), -0.1f);
}

}  // namespace
}  // namespace score_animation
