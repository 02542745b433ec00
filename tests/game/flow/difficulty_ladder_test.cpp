/*
 * Lets a helper component switch the steps of a difficulty ladder on or off for four level packs,
 * then reads the result back from the nodes. The ladder is built from markup for each pack, so no
 * state carries over from the pack before.
 */
#include "game/flow/start/difficulty_ladder.h"

#include "engine/content/assets.h"
#include "game/flow/flow_types.h"
#include "game/levels/level_data_utils.h"
#include "tests/support/ui_test.h"

namespace game {
namespace {

using DifficultyLadder = test::UiTest;

TEST_F(DifficultyLadder, EndsWithTheHardestThatThePackHas) {
  RegisterFlowTypes(_engine.GetTypes());
  const engine::Picture* last = _engine.GetAssets().Find<engine::Picture>("icons/flag");
  for (const auto& [pack, expected] :
       {std::pair{LevelsPack::Old, "evil! "},
        {LevelsPack::DefaultExtreme, "evil evilLine extreme! "},
        {LevelsPack::IosAbDiff6, "evil evilLine extreme! "},
        {LevelsPack::IosAbDiff7, "evil evilLine extreme extremeLine legend! "}}) {
    const engine::Node& ladder = Make(R"(
      <node active="false">
        <node name="evil"><Image/></node> <node name="evilLine"/>
        <node name="extreme"><Image/></node> <node name="extremeLine"/>
        <node name="legend"><Image/></node>
        <UnlockDifficultyPopupLastItemHelper extreme="#extreme" legend="#legend" evilLine="#evilLine"
            extremeLine="#extremeLine" evilImage="#evil" extremeImage="#extreme" legendImage="#legend"
            inner="icons/star" last="icons/flag"/>
      </node>)");
    ladder.Get<UnlockDifficultyPopupLastItemHelper>()->ShowSteps(pack);
    std::string seen;
    for (const engine::Node* step : ladder.Children()) {
      const auto* image = step->Get<engine::Image>();
      // The root node is inactive, so the test asks for the step's own state. A step whose image
      // shows the "last" picture gets an exclamation mark: the old pack ends at evil and gives
      // "evil! ", while IosAbDiff7 moves the mark on to legend.
      if (step->IsSelfActive()) seen += step->Name() + (image && image->GetPicture() == last ? "! " : " ");
    }
    EXPECT_EQ(seen, expected);
  }
}

}  // namespace
}  // namespace game
