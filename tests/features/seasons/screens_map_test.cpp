// Tests the map of a seasonal event: its layout, its bridges, and what the player sees after a reward.
#include "engine/scene/layout.h"
#include "features/seasons/screens/map/debug_maps_builder.h"
#include "tests/features/seasons/screens_scenario.h"
#include "tests/support/players.h"
#include "ui/controls/radial_progress_bar.h"
#include "ui/themes/game_theme_manager.h"

namespace seasons {
namespace {

using testing::ElementsAre;
using testing::EndsWith;

std::string FormatPlan(int levels, const MapCapacities& capacities,
                       std::optional<std::size_t> previousFinishIndex = {}) {
  const StagePlan plan = PlanStage(levels, capacities, previousFinishIndex);
  std::string text;
  for (const PlannedNode& node : plan.Nodes) {
    text += std::string(1, "SMF"[static_cast<int>(node.Type)]) + std::to_string(node.LevelCount);
    text += node.Type == MapNodeType::Finish
                ? "of" + std::to_string(capacities.FinishPieces[plan.FinishIndex])
                : " ";
  }
  return text;
}

TEST(SeasonMapPlan, EndsAStageWithTheSmallestSufficientFinishPiece) {
  for (const auto& [levels, nodes] : {std::pair{10, "S3 M3 M3 F1of1"},
                                      {9, "S3 M3 F3of3"},
                                      {5, "S3 F2of2"},
                                      {3, "S2 F1of1"},
                                      {2, "S2 "},
                                      {0, ""}})
    EXPECT_EQ(FormatPlan(levels, {3, 3, {4, 2, 1, 3}}), nodes) << levels;
}

TEST(SeasonMapPlan, HandlesUnusualCapacities) {
  EXPECT_EQ(FormatPlan(1, {1, 3, {1}}), "S0 F1of1");
  EXPECT_EQ(FormatPlan(7, {3, 0, {2, 4}}), "S3 F4of4");
  EXPECT_EQ(FormatPlan(7, {3, 4, {1, 2}}), "S3 M4 ");
  EXPECT_EQ(PlanStage(7, {3, 4, {1, 2}}, 0).FinishIndex, 0u);
  EXPECT_THROW(PlanStage(9, {3, 0, {1}}), std::invalid_argument);
  EXPECT_THROW(PlanStage(9, {3, 3, {}}), std::invalid_argument);
}

class SeasonMap : public testing::Test, public test::SeasonScreensScenario {
 protected:
  MapController& OpenMap(const test::Player& player = test::Players[0]) {
    StartMap(&player);
    OpenEventScreen();
    return FindOnScreen<MapController>();
  }
  static engine::Node& MapContent() { return FindOnScreen<engine::ScrollView>().Content(); }
  static std::vector<std::string> VisibleScenery(MapSlotPosition position) {
    std::vector<std::string> pictures;
    for (const auto* slot : MapContent().GetAllInChildren<MapNodeBackgroundObject>()) {
      const auto& image = *slot->node().Get<engine::Image>();
      const std::string& name = image.PictureName();
      if (slot->Positioning() == position && image.IsEnabled())
        pictures.insert(pictures.begin(), name.substr(name.rfind('/') + 1));
    }
    return pictures;
  }
};

TEST_F(SeasonMap, IsBuiltFromPiecesWithAlternatingScenery) {
  MapController& map = OpenMap();
  map.CreateMap({{7, 10}, {7, 17}}, {}, false, false);
  EXPECT_EQ(MapContent().Size().y, 120 + (360 + 440) + 300 + (360 + 400 + 360) + 540);
  EXPECT_EQ(map.GetBridgeByIndex(0)->node().Position().y, 920);
  EXPECT_FALSE(map.GetBridgeByIndex(0)->IsUnlocked());
  EXPECT_FALSE(map.GetBridgeByIndex(1));
  EXPECT_EQ(map.GetLevel(0).GetState(), MapLevelStateType::Current);
  EXPECT_EQ(map.GetLevel(16).GetState(), MapLevelStateType::Locked);
  EXPECT_THAT(map.GetLevel(16).node().FindDeep("badge")->Get<engine::Image>()->PictureName(),
              EndsWith("badge-silver"));
  EXPECT_THAT(VisibleScenery(MapSlotPosition::Bottom), ElementsAre("trailhead"));
  EXPECT_THAT(
      VisibleScenery(MapSlotPosition::Right),
      ElementsAre("scene-mill", "scene-toadstools", "scene-orchard", "scene-mill", "scene-toadstools"));

  const base::Colour byDay = MapContent().FindDeep("finish_4")->GetInChildren<engine::Image>()->GetColour();
  core::ProjectContext::Get<ui::IThemeManager>().SetTheme(ui::ThemeState::Black);
  EXPECT_EQ(VisibleScenery(MapSlotPosition::Left).front(), "scene-cottage-night");
  EXPECT_NE(MapContent().FindDeep("finish_4")->GetInChildren<engine::Image>()->GetColour(), byDay);

  map.CreateMap({{3}, {}, MapType::WithBackImage}, {}, false, false);
  EXPECT_EQ(map.LevelsCount(), 3);
  EXPECT_FALSE(map.GetBridgeByIndex(0));
  EXPECT_THAT(VisibleScenery(MapSlotPosition::Right), testing::IsEmpty());
  EXPECT_THROW(map.CreateMap({{0, 0}}, {}, false, false), std::invalid_argument);
}

TEST_F(SeasonMap, CloudsFollowTheScrollPositionOnceTheBridgeIsUnlocked) {
  MapStageBridge& bridge = *OpenMap().GetBridgeByIndex(0);
  CloudsController& clouds = bridge.Clouds();
  clouds.ApplyScrollRectValues(1000, 5000, 2000);
  EXPECT_FLOAT_EQ(clouds.TopPercent(), 0.265f);
  EXPECT_FLOAT_EQ(clouds.BottomPercent(), 0.5f);
  const auto scrollAndGetCloudX = [&](float percent) {
    clouds.SetPercent(percent, true);
    Wait(0.2);
    EXPECT_EQ(bridge.node().FindDeep("rightBank")->Position().x,
              -bridge.node().FindDeep("leftBank")->Position().x);
    return bridge.node().FindDeep("leftBank")->Position().x;
  };
  EXPECT_EQ(scrollAndGetCloudX(0.9f), 0);
  bridge.SetState(true, false);
  for (const auto& [percent, x] : {std::pair{0.9f, -170}, {0.3825f, -85}, {0.1f, 0}})
    EXPECT_NEAR(scrollAndGetCloudX(percent), x, 0.01) << percent;
}

TEST_F(SeasonMap, ThePadlockReportsItsStepsAndIgnoresCallsWhileAnimating) {
  using enum LockerAnimationState;
  OpenMap();
  auto& padlock = FindOnScreen<LockerController>();
  std::vector<LockerAnimationState> steps;
  int done = 0;
  const auto move = [&](bool isUnlocked) {
    padlock.SetState(
        isUnlocked, true, [&](auto step) { steps.push_back(step); }, [&] { ++done; });
  };
  move(true);
  move(false);
  Wait(1);
  EXPECT_THAT(std::exchange(steps, {}), ElementsAre(Start, ArcY, ArcX, Alpha));
  move(true);
  EXPECT_EQ(done, 2);
  move(false);
  Wait(1);
  EXPECT_THAT(steps, ElementsAre(Start, Alpha, ArcX, ArcY));
}

TEST_F(SeasonMap, OnlyOneBridgeIsUnlockedAtATime) {
  MapController& map = OpenMap();
  int done = 0;
  EXPECT_TRUE(map.RunUnlockAnimation(0, [&] { ++done; }));
  EXPECT_FALSE(map.RunUnlockAnimation(1, [&] { ++done; }));
  Wait(2.2);
  EXPECT_EQ(done, 1);
  EXPECT_TRUE(map.RunUnlockAnimation(0, [&] { ++done; }));
  EXPECT_EQ(done, 2);
  EXPECT_TRUE(FindOnScreen<engine::ScrollView>().IsEnabled());
}

TEST_F(SeasonMap, AfterAMedalTheNextLevelAndBridgeAreUnlocked) {
  OpenMap();
  const int last = GetLastLevelOfStage(1);
  const std::string next = "level_" + std::to_string(last + 1);
  CompleteLevelsAndReturn(1, last);
  WaitForScreen("event_reward_popup");
  MapController& map = FindOnScreen<MapController>();
  EXPECT_EQ(map.GetLevel(last - 1).GetState(), MapLevelStateType::Current);
  EXPECT_EQ(map.GetLevel(last).GetState(), MapLevelStateType::Locked);
  EXPECT_EQ(Read("bridge_1/crossing/padlock/stage"), "2/3");
  Tap("page_next");
  EXPECT_EQ(map.GetLevel(last - 1).GetState(), MapLevelStateType::Done);
  Back(1.5);
  EXPECT_THAT(Stack(), ElementsAre("event_screen"));
  EXPECT_FALSE(CanTap("info"));
  Wait(1.2);
  EXPECT_TRUE(CanTap(next));
  EXPECT_FALSE(map.GetLevel(last + 1).IsInteractable());
  EXPECT_FALSE(map.GetBridgeByIndex(1)->IsUnlocked());

  Back();
  EXPECT_EQ(Screen(), "start");
  OpenEventScreen();
  EXPECT_TRUE(CanTap(next));
  EXPECT_TRUE(FindOnScreen<MapController>().GetBridgeByIndex(0)->IsUnlocked());
}

TEST_F(SeasonMap, KeepsTheCurrentLevelCentredAfterARotation) {
  OpenMap(test::Players[5]);
  const int current = GetLastLevelOfStage(3) - 4;  // far from the bridge and from the end of the map
  CompleteLevels(1, current - 1);
  Controller().CurrentEvent()->VisitReward();
  SetLevelProgress(current, 0.99f);
  CompleteLevelsAndReturn(1, 0);
  EXPECT_FLOAT_EQ(
      FindOnScreen<ui::RadialProgressBar>().node().Find("bar")->Get<engine::Image>()->FillAmount(), 0.975f);
  for (int turn = 0; turn < 2; ++turn) {
    Do("rotate");
    Wait(0.3);
    const base::Rect level = PlaceOf("level_" + std::to_string(current));
    EXPECT_NEAR(level.y + level.height / 2, PlaceOf("map").height / 2, 1);
  }
}

TEST_F(SeasonMap, DebugMapsBuilderWorksWithoutAnEvent) {
  StartMap();
  const std::string layout = Controller().CurrentEvent()->Assets().ResourcePack->NameOf("layouts/map/map");
  engine::Node& node = engine::CreateLayoutFromText(Engine(), R"(<node anchors="fill">
      <DebugMapsBuilder map="#map"> <stages> <stage value="2"/> <stage value="50"/> </stages> </DebugMapsBuilder>
      <use name="map" layout=")" + layout + R"("/> </node>)",
                                                    "designer", &Controller().WindowsManager().node());
  node.Get<DebugMapsBuilder>()->Build();
  Tap("level_1");
  Tap("level_2", 2.2);
  EXPECT_TRUE(CanTap("level_3"));
  EXPECT_TRUE(FindOnScreen<MapController>().GetBridgeByIndex(0)->IsUnlocked());
  node.Get<DebugMapsBuilder>()->DoAll();
  EXPECT_EQ(FindOnScreen<MapController>().GetLevel(48).GetState(), MapLevelStateType::Done);
  EXPECT_EQ(FindOnScreen<MapController>().GetLevel(49).GetState(), MapLevelStateType::Current);
}

}  // namespace
}  // namespace seasons
