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
  void Enter(int x, int digit) {
    Do("tap cell_" + std::to_string(x) + "_0");
    Do("tap digit_" + std::to_string(digit));
  }
  int InModel() const { return _window->Bar.Model().Score.Value(); }
  std::vector<ScoreAnimationView*> Labels(engine::NodeFilter filter = engine::NodeFilter::OnlyActive) const {
    return _window->View.node().GetAllInChildren<ScoreAnimationView>(filter);
  }

  game::GameWindowModel* _window = nullptr;
};

TEST_F(ScoreScenario, IsOnlyForPhonesThatAreToldSo) {
  for (const auto& [value, options, isOn, errors] : {std::tuple{"1", "", true, 0u},
                                                     {"1", "--device tablet", false, 0u},
                                                     {"null", "", false, 0u},
                                                     {"2", "", false, 0u},
                                                     {"-1", "", false, 1u}}) {
    setup.overlay = std::string(R"({"values": {"score_animation_enabled": )") + value + "}}";
    setup.options = options;
    Start();
    EXPECT_EQ(ProjectContext::Get<game::IScoreAnimationController>().Enabled(), isOn) << value << options;
    const auto isReport = [](const test::Event& event) {
      const std::string text = event.parameters.ToText();
      return text.find("invalid_value") != text.npos && text.find("score_animation_enabled") != text.npos;
    };
    EXPECT_EQ(static_cast<unsigned>(std::ranges::count_if(TakeEvents(), isReport)), errors) << value;
    Kill();
  }
}

TEST_F(ScoreScenario, AGainRisesFromItsCellAndThenReachesTheBar) {
  OpenLevel();
  Enter(1, 4);
  EXPECT_TRUE(Labels().empty()) << "a mistake earns nothing";
  Enter(1, 2);
  Wait(0.5);
  EXPECT_EQ(Read("gain"), "+60");
  const base::Vec2 above = PlaceOf("gain/pill").Center() - PlaceOf("cell_1_0").Center();
  EXPECT_LT((above - base::Vec2{0, -30}).Length(), 0.5f);
  Wait(0.5);
  EXPECT_EQ(Labels().size(), 1u);
  EXPECT_EQ(InModel(), 0);
  Wait(0.15);
  EXPECT_TRUE(Labels().empty());
  EXPECT_EQ(InModel(), 60);
  EXPECT_EQ(Read("score_animation"), "60");
  const auto& ownScore = *_window->Bar.View()->Score().Value().node().Get<engine::OpacityGroup>();
  Wait(0.6);
  EXPECT_LT(ownScore.Alpha(), 1);
  Wait(0.2);
  EXPECT_EQ(ownScore.Alpha(), 1);
  EXPECT_EQ(Read("score"), "60");
  EXPECT_FALSE(Sees("total"));

  ProjectContext::Get<base::ISettings>().SetValue(base::SettingsItemType::Score, false);
  Enter(3, 1);
  EXPECT_TRUE(Labels().empty());
}

TEST_F(ScoreScenario, OfGainsASecondApartTheBarNeverRunsBackwards) {
  OpenLevel();
  int shown = 0;
  for (const auto& [x, digit] : {std::pair{1, 2}, {3, 1}, {4, 3}}) {
    Enter(x, digit);
    for (int i = 0; i < 10; ++i) {
      Wait(0.1);
      const int total = std::stoi(Read(Sees("total") ? "total" : "score"));
      EXPECT_GE(total, shown);
      shown = total;
    }
  }
  Wait(2);
  EXPECT_EQ(Read("score"), "180");
  EXPECT_EQ(Labels(engine::NodeFilter::All).size(), 2u) << "the third is the first again";
}

TEST_F(ScoreScenario, TheLastGainOfALevelRisesOverTheWonBoard) {
  OpenLevel();
  Do("win");
  const int total = InModel();
  EXPECT_EQ(total, _window->Level->BoardController().Model()->Data().Statistics.Score);
  Wait(0.5);
  EXPECT_FALSE(Labels().empty());
  EXPECT_EQ(InModel(), total);
}

TEST_F(ScoreScenario, APauseTakesTheLabelsButNotThePoints) {
  OpenLevel();
  Enter(1, 2);
  Do("tap pause");
  EXPECT_TRUE(Labels().empty());
  Tap("resume", 2);
  EXPECT_EQ(Read("score"), "60");

  _window->Bar.Model().ScoreEnabled.Set(false);
  Enter(3, 1);
  EXPECT_EQ(InModel(), 120) << "hidden, it is written at once";

  _window->Window.Unsubscribe();
  _window->Level->BoardController().TrySetValue({4, 0}, 3, false);
  _window->Window.Subscribe();
  EXPECT_GT(InModel(), 120) << "also what was earned while the game was locked";
}

TEST_F(ScoreScenario, AWideLabelStaysOverTheBoard) {
  setup.options = "--language ar";
  OpenLevel();
  Enter(1, 2);
  ScoreAnimationView& label = *Labels().at(0);
  const auto shift = [&](int column, int gain) {
    label.UpdateState(column, 9, {0, 0}, gain);
    return label.node().WorldPosition().x;
  };
  EXPECT_NEAR(shift(0, 120), 0, 1e-4);
  EXPECT_NEAR(shift(4, 1200000), 0, 1e-4);
  EXPECT_GT(shift(0, 1200000), 0.1f);
  EXPECT_LT(shift(8, 1200000), -0.1f);
}

}  // namespace
}  // namespace score_animation
