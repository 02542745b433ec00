#include "features/unlock/screens/difficulty_ladder.h"

#include "engine/content/assets.h"
#include "features/unlock/feature.h"
#include "game/levels/difficulty/level_data_utils.h"
#include "tests/support/ui_test.h"

namespace unlock {
namespace {

using game::LevelsPack;

class DifficultyLadder : public test::UiTest {
 protected:
  DifficultyLadder() { RegisterTypes(_engine.GetTypes()); }
  engine::Node& CreateLadder() {
    return Make(R"(
      <node active="false">
        <node name="evil"><Image/></node> <node name="evilLine"/>
        <node name="extreme"><Image/></node> <node name="extremeLine"/>
        <node name="legend"><Image/></node>
        <UnlockDifficultyPopupLastItemHelper extreme="#extreme" legend="#legend" evilLine="#evilLine"
            extremeLine="#extremeLine" evilImage="#evil" extremeImage="#extreme" legendImage="#legend"
            inner="icons/star" last="icons/flag"/>
      </node>)");
  }
  // Returns the names of the visible steps. "(last)" means that the step has the picture for the last step.
  std::string DescribeSteps(const engine::Node& ladder) {
    const engine::Picture* pictureOfLastStep = _engine.GetAssets().Find<engine::Picture>("icons/flag");
    std::string steps;
    for (const engine::Node* step : ladder.Children()) {
      if (!step->IsSelfActive()) continue;
      const auto* image = step->Get<engine::Image>();
      const bool isMarkedAsLast = image && image->GetPicture() == pictureOfLastStep;
      if (!steps.empty()) steps += ", ";
      steps += step->Name() + (isMarkedAsLast ? " (last)" : "");
    }
    return steps;
  }
};

TEST_F(DifficultyLadder, EndsWithTheHardestDifficultyOfTheLevelPack) {
  const std::pair<LevelsPack, const char*> stepsOfPacks[] = {
      {LevelsPack::Old, "evil (last)"},
      {LevelsPack::DefaultExtreme, "evil, evilLine, extreme (last)"},
      {LevelsPack::IosAbDiff6, "evil, evilLine, extreme (last)"},
      {LevelsPack::IosAbDiff7, "evil, evilLine, extreme, extremeLine, legend (last)"}};
  for (const auto& [pack, steps] : stepsOfPacks) {
    const engine::Node& ladder = CreateLadder();
    ladder.Get<UnlockDifficultyPopupLastItemHelper>()->ShowDifficultiesOf(pack);
    EXPECT_EQ(DescribeSteps(ladder), steps);
  }
}

}  // namespace
}  // namespace unlock
