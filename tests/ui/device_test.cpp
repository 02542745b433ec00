#include <gmock/gmock.h>

#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/engine_types.h"
#include "tests/support/game_test.h"
#include "ui/device/device_orientations_manager.h"
#include "ui/device/device_specific.h"
#include "ui/device/game_layouts.h"
#include "ui/device/placing.h"
#include "ui/device/raw_image_utils.h"
#include "ui/ui_types.h"
#include "ui/windows/canvas_scaler_util.h"
#include "ui/windows/lockable_windows_manager.h"

namespace ui {
namespace {

class DeviceTest : public test::GameTest {
 protected:
  explicit DeviceTest(engine::EngineSettings settings = {}) : GameTest(std::move(settings)) {
    engine::RegisterEngineTypes(_engine.GetTypes());
    RegisterUiTypes(_engine.GetTypes());
  }
  engine::Node& Make(const std::string& layout) {
    engine::Node& node = engine::CreateLayoutFromText(_engine, layout, "test", &_root);
    RunFrames(1);
    return node;
  }
  // Creates a canvas whose units are the pixels of the device in portrait orientation.
  engine::Node& MakeInPixels(const std::string& content) {
    const engine::Device& device = _engine.GetDevice();
    return Make("<node><Canvas reference='" + std::to_string(device.Width()) + " " +
                std::to_string(device.Height()) + "'/>" + content + "</node>");
  }
  void Turn() {
    _engine.GetDevice().Rotate();
    RunFrames(2);
  }
};
class TabletTest : public DeviceTest {
 protected:
  TabletTest() : DeviceTest({.device = engine::DeviceProfile::Tablet()}) {}
};

// --- safe areas

TEST_F(DeviceTest, ContentStaysClearOfANotch) {
  engine::Node& canvas = MakeInPixels(
      "<node name='whole' anchors='fill'><SafeAreaContent/></node>"
      "<node name='upper' anchors='fill'><SafeAreaContent ignoreTop='true'/></node>"
      "<node name='borders' anchors='fill'><SafeAreaBorders top='#top' bottom='#bottom'/>"
      "<node name='top' anchors='top fill'/><node name='bottom' anchors='bottom fill'/></node>"
      "<node name='button' anchors='bottom'><PercentOfParentHeight percent='50' "
      "safeArea='#borders'/></node>");
  _engine.GetDevice().SetSafeInsets({0, 0, 90, 70});
  RunFrames(2);
  const base::Rect safe = core::ScreenUtils::SafeArea();
  ASSERT_EQ(safe.y, 70);
  const auto edges = [&](const char* name) {
    const base::Rect bounds = canvas.Find(name)->BoundsIn(canvas);
    return std::pair(base::RoundToInt(bounds.y + 1080), base::RoundToInt(bounds.Max().y + 1080));
  };
  EXPECT_EQ(edges("whole"), std::pair(70, base::RoundToInt(safe.Max().y)));
  EXPECT_EQ(edges("upper"), std::pair(70, 2160));
  EXPECT_EQ(canvas.Find("borders/top")->Size().y, 2160 - safe.Max().y);
  EXPECT_EQ(canvas.Find("borders/bottom")->Size().y, 70);
  EXPECT_EQ(canvas.Find("button")->Position().y, 1080 + 70);
}

TEST_F(TabletTest, ContentFillsTheTurnedScreen) {
  engine::Node& canvas = Make(
      "<node><Canvas/><CanvasScalerUtil/><node name='content' anchors='fill'><SafeAreaContent "
      "ignoreBottom='true'/></node></node>");
  const engine::Node& content = *canvas.Find("content");
  const float top = content.Get<SafeAreaContent>()->TopSafeAreaSize();
  EXPECT_GT(top, 0);
  EXPECT_EQ(content.Size(), (base::Vec2{768, 1024 - top}));
  Turn();
  canvas.Get<CanvasScalerUtil>()->ApplyReferenceResolution();
  RunFrames(1);
  EXPECT_EQ(content.Size(), (base::Vec2{1024, 768 - content.Get<SafeAreaContent>()->TopSafeAreaSize()}));
}

TEST_F(DeviceTest, StandsHalfWayBetweenItsBorders) {
  engine::Node& screen = MakeInPixels(
      "<node name='top' anchors='top fill' pivot='0.5 1' size='0 200'/><node name='bottom' anchors='bottom "
      "fill' pivot='0.5 0' size='0 100'/>"
      "<node name='board' position='7 0'><CenterRectTransform topBorder='#top' "
      "bottomBorder='#bottom'/></node>");
  const engine::Node& board = *screen.Find("board");
  EXPECT_NEAR(board.Position().y, -50, 0.01f);
  screen.Find("bottom")->SetSize(engine::Axis::Vertical, 300);
  RunFrames(1);
  EXPECT_NEAR(board.Position().y, 50, 0.01f);
  EXPECT_EQ(board.Position().x, 7);
}

TEST_F(DeviceTest, ACameraIsShownInAnImageForAWhile) {
  engine::Node& canvas = MakeInPixels(
      "<node name='image' active='false' size='40 40'><Image/></node>"
      "<node name='small' active='false' size='3 40'><Image/></node>"
      "<node name='stage' active='false'><Camera isMain='false' halfHeight='10'/>"
      "<node name='ball' size='1080 1080'><Image color='red'/></node></node>"
      "<node name='show'><RawImageUtils image='#image' camera='#stage' cameraRoot='#stage'/></node>"
      "<node name='tiny'><RawImageUtils image='#small' camera='#stage' cameraRoot='#stage'/></node>");
  canvas.Find("show")->Get<RawImageUtils>()->RenderForSeconds(0.1f, false);
  auto* image = canvas.Find("image")->Get<engine::Image>();
  ASSERT_TRUE(image->GetPicture());
  const auto seen = _engine.GetRenderer().Read(image->GetPicture()->GetTexture());
  ASSERT_TRUE(seen && seen->width == 40 && seen->height == 40);
  EXPECT_EQ(seen->rgba[3], 0) << "a corner";
  EXPECT_EQ(seen->rgba[(20 * 40 + 20) * 4 + 3], 255) << "the middle";
  EXPECT_TRUE(image->node().IsActive());
  RunFrames(8);
  EXPECT_FALSE(image->node().IsActive() || canvas.Find("stage")->IsActive());
  EXPECT_FALSE(canvas.Find("tiny")->Get<RawImageUtils>()->StartRender());
  EXPECT_FALSE(canvas.Find("stage")->IsActive());
}

// --- different values for phones and tablets

constexpr auto Row =
    "<node><WindowsManager/><node name='row'><Row/><DeviceSpecificLayoutGroupComponent>"
    "<phone spacing='1'/><tabletPortrait spacing='2'/><tabletLandscape spacing='3' padding='4'/>"
    "</DeviceSpecificLayoutGroupComponent><LayoutElement/><DeviceSpecificLayoutElementComponent>"
    "<phone min='1'/><tabletPortrait min='2'/><tabletLandscape "
    "min='3'/></DeviceSpecificLayoutElementComponent>"
    "<DeviceSpecificScaleComponent><phone scale='1'/><tabletPortrait scale='2'/><tabletLandscape scale='3'/>"
    "</DeviceSpecificScaleComponent><DeviceSpecificRectTransformComponent>"
    "<phone position='1'/><tabletPortrait position='2'/><tabletLandscape position='3'/>"
    "</DeviceSpecificRectTransformComponent></node>"
    "<node name='grid'><Grid/><DeviceSpecificGridLayoutGroup>"
    "<phone count='1'/><tabletPortrait count='2'/><tabletLandscape count='3' limit='rows'/>"
    "</DeviceSpecificGridLayoutGroup></node></node>";

std::vector<float> ValuesIn(const engine::Node& screen) {
  const engine::Node& row = *screen.Find("row");
  return {row.Get<engine::Row>()->spacing, row.Get<engine::LayoutElement>()->Minimum().y, row.Scale().x,
          row.Position().x, static_cast<float>(screen.Find("grid")->Get<engine::Grid>()->count)};
}

TEST_F(TabletTest, ValuesFollowTheTurnedScreen) {
  engine::Node& screen = Make(Row);
  screen.SetAnchors({{0, 0}, {1, 1}});
  auto* manager = screen.Get<WindowsManager>();
  manager->Initialize({}, nullptr);
  EXPECT_THAT(ValuesIn(screen), testing::Each(2));
  Turn();
  manager->OrientationChanged.Invoke(VardScreenOrientation::Landscape);
  EXPECT_THAT(ValuesIn(screen), testing::Each(3));
}

TEST_F(DeviceTest, APhoneOnItsSideKeepsItsValues) {
  Turn();
  ASSERT_TRUE(core::ScreenUtils::IsLandscape());
  EXPECT_THAT(ValuesIn(Make(Row)), testing::Each(1));
}

TEST_F(DeviceTest, ADesignedHeightIsKeptOnATallScreen) {
  // The canvas was designed for 540 × 960 units, but the screen has 1080 × 2160 pixels. It is twice as wide
  // as the design, and more than twice as high.
  engine::Node& canvas = Make(
      "<node><Canvas reference='540 960'/><node name='plain' size='10 300'><ResolutionDependedObject/></node>"
      "<node name='element'><LayoutElement min='5 100' preferred='-1 "
      "300'/><ResolutionDependedObject/></node></node>");
  EXPECT_EQ(canvas.Find("plain")->Size(), (base::Vec2{10, 150}));
  EXPECT_EQ(canvas.Find("element")->Get<engine::LayoutElement>()->Minimum(), (base::Vec2{5, 50}));
  EXPECT_EQ(canvas.Find("element")->Get<engine::LayoutElement>()->Preferred(), (base::Vec2{-1, 150}));
}

// --- orientation

TEST_F(TabletTest, TurnsUnlessTheDeviceOrSomebodyHoldsIt) {
  bool isAutoRotationOn = true;
  DeviceOrientationsManager orientations(_engine, true, [&] { return isAutoRotationOn; });
  std::string told;
  const auto changed = orientations.OnOrientationLockedChanged.Subscribe(
      [&](bool isLocked) { told += isLocked ? "locked " : "free "; });
  const int advertisement = 0;
  orientations.LockOrientation(&advertisement);
  orientations.LockOrientation(&advertisement);
  Turn();
  EXPECT_FALSE(core::ScreenUtils::IsLandscape());
  isAutoRotationOn = false;
  _engine.SetFocus(false);
  _engine.SetFocus(true);
  orientations.RemoveLockOrientation(&advertisement);
  EXPECT_EQ(told, "locked ");
  isAutoRotationOn = true;
  _engine.SetFocus(false);
  _engine.SetFocus(true);
  RunFrames(2);
  EXPECT_EQ(told, "locked free ");
  EXPECT_TRUE(core::ScreenUtils::IsLandscape());
}

TEST_F(DeviceTest, APhoneStaysUpright) {
  Turn();
  DeviceOrientationsManager orientations(_engine, false, [] { return true; });
  RunFrames(1);
  EXPECT_FALSE(core::ScreenUtils::IsLandscape());
  orientations.LockOrientation(&_root);
  orientations.RemoveLockOrientation(&_root);
  Turn();
  EXPECT_TRUE(orientations.IsOrientationLocked());
  EXPECT_FALSE(core::ScreenUtils::IsLandscape());
}

TEST_F(TabletTest, WindowsTurnWhenTheLockIsGone) {
  core::ProjectContext context;
  DeviceOrientationsManager orientations(_engine, true, [] { return true; });
  context.Services().BindExisting(orientations);
  auto& manager = *Make("<node><Canvas/><LockableWindowsManager/></node>").Get<LockableWindowsManager>();
  manager.Initialize({}, nullptr);
  orientations.LockOrientation(this);
  _engine.GetDevice().SetOrientation(engine::ScreenOrientation::LandscapeLeft);
  RunFrames(1);
  EXPECT_EQ(manager.Orientation(), VardScreenOrientation::Portrait);
  orientations.RemoveLockOrientation(this);
  EXPECT_EQ(manager.Orientation(), VardScreenOrientation::Landscape);
  manager.PauseUpdateOrientations();
  _engine.GetDevice().SetOrientation(engine::ScreenOrientation::Portrait);
  RunFrames(1);
  manager.ResumeUpdateOrientation();
  EXPECT_EQ(manager.Orientation(), VardScreenOrientation::Landscape);
}

// --- layouts

TEST_F(DeviceTest, TheBoardTakesNoMoreWidthThanItCanUse) {
  for (const auto& [preferred, width] :
       {std::pair{"900 700", 700.0f}, {"900 1200", 750.0f}, {"500 1200", 500.0f}}) {
    engine::Node& row = Make(
        std::string(
            "<node size='2000 800'><GameWindowLayoutTabletLandscape board='#board' padding='0 0 25 25' ") +
        "align='left top'><expandElements value='#info'/></GameWindowLayoutTabletLandscape>"
        "<node name='board'><LayoutElement preferred='" +
        preferred +
        "'/></node>"
        "<node name='info'><LayoutElement preferred='100 100'/></node></node>");
    EXPECT_EQ(row.Find("board")->Size().x, width) << preferred;
    EXPECT_EQ(row.Find("info")->Size(), (base::Vec2{2000 - width, 750})) << preferred;
  }
}

TEST_F(DeviceTest, FollowsTheSizeOfItsParent) {
  engine::Node& parent = Make(
      "<node size='600 200'><Row/><node name='part'><PercentOfParentLayoutElement useHorizontal='true' "
      "horizontal='50' offsets='10 0'/></node>"
      "<node name='scaled' size='1200 200'><LayoutElement ignored='true'/><ScaleFitter horizontal='true' "
      "vertical='true'/></node></node>");
  EXPECT_EQ(parent.Find("part")->Size().x, 290);
  EXPECT_EQ(parent.Find("scaled")->Scale(), (base::Vec2{0.5f, 0.5f}));
  parent.SetSize({1200, 50});
  RunFrames(1);
  EXPECT_EQ(parent.Find("part")->Size().x, 590);
  EXPECT_EQ(parent.Find("scaled")->Scale(), (base::Vec2{0.25f, 0.25f}));
}

TEST_F(DeviceTest, LinesLieOnWholePixels) {
  engine::Node& canvas = MakeInPixels(
      "<node name='card' size='301 300' position='10.4 10.4'><node "
      "name='frame'><PixelPerfectParentFitter/></node></node>");
  const engine::Node& frame = *canvas.Find("card/frame");
  EXPECT_EQ(frame.Size(), (base::Vec2{302, 300}));
  const base::Vec2 place = canvas.WorldTransform().Inverse().Apply(frame.WorldPosition());
  EXPECT_NEAR(place.x, 10.4f, 0.01f);
  EXPECT_NEAR(place.y, 11, 0.01f);
}

}  // namespace
}  // namespace ui
