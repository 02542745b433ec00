/*
 * Tests how layouts and windows adapt to the screen: to its safe area and orientation, to a phone
 * or tablet, and to the size of a parent or neighbour. The fixtures build on one another, from a
 * registered engine up to windows with an orientation service. A typical test turns a layout text
 * into nodes, changes the simulated device or a node, runs frames so that the components can
 * react, and then reads sizes, positions or flags. The order matters: values read before those
 * frames would still describe the previous state.
 */
#include <gmock/gmock.h>

#include "core/services/project_context.h"
#include "engine/draw/picture.h"
#include "engine/draw/renderer.h"
#include "engine/engine_types.h"
#include "tests/support/game_test.h"
#include "ui/device/device_orientations_manager.h"
#include "ui/device/device_specific.h"
#include "ui/device/game_window_layout.h"
#include "ui/device/parent_fitters.h"
#include "ui/device/placing.h"
#include "ui/effects/raw_image_utils.h"
#include "ui/ui_types.h"
#include "ui/windows/canvas_scaler_util.h"
#include "ui/windows/lockable_windows_manager.h"

namespace ui {
namespace {

class DeviceTest : public test::GameTest {
 protected:
  explicit DeviceTest(engine::EngineSettings settings = {}) : GameTest(std::move(settings)) {
    // The layout texts name components such as Canvas, so both sets of types must be registered
    // before the first call of Make. Derived fixtures can therefore call it even in their member
    // initialisers, which run after this constructor.
    engine::RegisterEngineTypes(_engine.GetTypes());
    RegisterUiTypes(_engine.GetTypes());
  }
  // The frame lets the new nodes be laid out before a test reads them. Nodes from earlier calls
  // stay below the root, so search from the returned node if a test creates several layouts.
  engine::Node& Make(const std::string& layout) {
    engine::Node& node = engine::CreateLayoutFromText(_engine, layout, "test", &_root);
    RunFrames(1);
    return node;
  }
  // Creates a canvas whose units are the pixels of the device in portrait orientation.
  engine::Node& MakeOnScreen(const std::string& content) {
    const engine::Device& device = _engine.GetDevice();
    return Make("<node><Canvas reference='" + std::to_string(device.Width()) + " " +
                std::to_string(device.Height()) + "'/>" + content + "</node>");
  }
  // The screen gets two frames to follow the device. It doesn't follow while its orientation is
  // locked, so callers can't assume that it is in landscape afterwards.
  void RotateDevice() {
    _engine.GetDevice().Rotate();
    RunFrames(2);
  }
};
class TabletTest : public DeviceTest {
 protected:
  TabletTest() : DeviceTest({.device = engine::DeviceProfile::Tablet()}) {}
};

// --- safe areas

class NotchTest : public DeviceTest {
 protected:
  // Creates content on a screen of 1080 × 2160 pixels, and then reserves an area at its top and bottom.
  engine::Node& MakeOnScreenWithNotch(const std::string& content) {
    engine::Node& screen = MakeOnScreen(content);
    // The insets change only after the content exists, so the components must respond to a new
    // safe area and not just read it when they start.
    _engine.GetDevice().SetSafeInsets({.top = 90, .bottom = BottomInset});
    RunFrames(2);
    return screen;
  }

  static constexpr float ScreenHeight = 2160, BottomInset = 70;
  const std::string _borders =
      "<node name='borders' anchors='fill'><SafeAreaBorders top='#top' bottom='#bottom'/>"
      "<node name='top' anchors='top fill'/><node name='bottom' anchors='bottom fill'/></node>";
};

TEST_F(NotchTest, ContentStaysInTheSafeArea) {
  engine::Node& screen = MakeOnScreenWithNotch(
      "<node name='whole' anchors='fill'><SafeAreaContent/></node>"
      "<node name='upper' anchors='fill'><SafeAreaContent ignoreTop='true'/></node>");
  const base::Rect safeArea = core::ScreenUtils::SafeArea();
  ASSERT_EQ(safeArea.y, BottomInset);
  const auto getEdges = [&](const char* name) {
    // The bounds are relative to the centre of the screen, while the safe area is measured from
    // its bottom. Subtracting -1080 converts them: a lower edge at -1010 becomes 70, which is the
    // bottom inset.
    const base::Rect bounds = screen.Find(name)->BoundsIn(screen);
    const float screenBottom = -ScreenHeight / 2;
    return std::pair(std::round(bounds.y - screenBottom), std::round(bounds.Max().y - screenBottom));
  };
  EXPECT_EQ(getEdges("whole"), std::pair(BottomInset, std::round(safeArea.Max().y)));
  EXPECT_EQ(getEdges("upper"), std::pair(BottomInset, ScreenHeight));
}

TEST_F(NotchTest, BordersCoverTheUnsafeAreas) {
  const engine::Node& screen = MakeOnScreenWithNotch(_borders);
  // The safe area ends 90 pixels below the top of the screen, at 2160 - 90 = 2070, so the upper
  // border has to be 90 units high.
  EXPECT_EQ(screen.Find("borders/top")->Size().y, ScreenHeight - core::ScreenUtils::SafeArea().Max().y);
  EXPECT_EQ(screen.Find("borders/bottom")->Size().y, BottomInset);
}

TEST_F(NotchTest, APositionInPercentIsMeasuredFromTheBottomOfTheSafeArea) {
  const engine::Node& screen =
      MakeOnScreenWithNotch(_borders +
                            "<node name='button' anchors='bottom'><PercentOfParentHeight percent='50' "
                            "safeArea='#borders'/></node>");
  // The percentage refers to the full height of the screen and not to the 2000 pixels of the safe
  // area: 70 + 2160 × 0.5 = 1150. The safe area only moves the starting point.
  EXPECT_EQ(screen.Find("button")->Position().y, BottomInset + ScreenHeight * 0.5f);
}

TEST_F(TabletTest, ContentFillsTheSafeAreaAfterARotation) {
  engine::Node& canvas = Make(
      "<node><Canvas/><CanvasScalerUtil/><node name='content' anchors='fill'><SafeAreaContent "
      "ignoreBottom='true'/></node></node>");
  const engine::Node& content = *canvas.Find("content");
  const float top = content.Get<SafeAreaContent>()->TopSafeAreaSize();
  EXPECT_GT(top, 0);
  EXPECT_EQ(content.Size(), (base::Vec2{768, 1024 - top}));
  RotateDevice();
  // The reference resolution is applied explicitly after the rotation, and the next frame lays out
  // the content with it. Width and height swap from 768 × 1024 to 1024 × 768, and the top inset is
  // read again because it belongs to the new orientation.
  canvas.Get<CanvasScalerUtil>()->ApplyReferenceResolution();
  RunFrames(1);
  EXPECT_EQ(content.Size(), (base::Vec2{1024, 768 - content.Get<SafeAreaContent>()->TopSafeAreaSize()}));
}

TEST_F(DeviceTest, ANodeCanStayHalfwayBetweenTwoOthers) {
  engine::Node& screen = MakeOnScreen(
      "<node name='top' anchors='top fill' pivot='0.5 1' size='0 200'/><node name='bottom' anchors='bottom "
      "fill' pivot='0.5 0' size='0 100'/>"
      "<node name='board' position='7 0'><CenterRectTransform topBorder='#top' "
      "bottomBorder='#bottom'/></node>");
  const engine::Node& board = *screen.Find("board");
  // The board is centred between the inner edges of its neighbours. These are 200 units below the
  // top and 100 above the bottom, so the middle moves by (100 - 200) / 2 = -50. With a lower node
  // of 300 units it moves by (300 - 200) / 2 = 50.
  EXPECT_NEAR(board.Position().y, -50, 0.01f);
  screen.Find("bottom")->SetSize(engine::Axis::Vertical, 300);
  RunFrames(1);
  EXPECT_NEAR(board.Position().y, 50, 0.01f);
  EXPECT_EQ(board.Position().x, 7);
}

class CameraImageTest : public DeviceTest {
 protected:
  bool IsActive(const char* name) const { return _screen.Find(name)->IsActive(); }

  // The images and the stage start inactive, so a test can tell from their active state whether
  // rendering has begun or ended.
  engine::Node& _screen = MakeOnScreen(
      "<node name='image' active='false' size='40 40'><Image/></node>"
      "<node name='small' active='false' size='3 40'><Image/></node>"
      "<node name='stage' active='false'><Camera isMain='false' halfHeight='10'/>"
      "<node name='ball' size='1080 1080'><Image color='red'/></node></node>"
      "<node name='show'><RawImageUtils image='#image' camera='#stage' cameraRoot='#stage'/></node>"
      "<node name='tiny'><RawImageUtils image='#small' camera='#stage' cameraRoot='#stage'/></node>");
};

TEST_F(CameraImageTest, ShowsWhatTheCameraSeesForAWhile) {
  const bool isRealTime = false;
  _screen.Find("show")->Get<RawImageUtils>()->RenderForSeconds(0.1f, isRealTime);
  auto* image = _screen.Find("image")->Get<engine::Image>();
  ASSERT_TRUE(image->GetPicture());
  const auto pixels = _engine.GetRenderer().Read(image->GetPicture()->GetTexture());
  ASSERT_TRUE(pixels && pixels->width == 40 && pixels->height == 40);
  // Each pixel has four bytes, the last of which is its alpha. For the centre of the 40 × 40
  // picture this is byte (20 × 40 + 20) × 4 + 3 = 3283.
  const auto getAlpha = [&](std::size_t x, std::size_t y) { return pixels->rgba[(y * 40 + x) * 4 + 3]; };
  EXPECT_EQ(getAlpha(0, 0), 0) << "a corner";
  EXPECT_EQ(getAlpha(20, 20), 255) << "the centre";
  EXPECT_TRUE(IsActive("image"));
  // Eight frames have to last longer than the 0.1 seconds of rendering, after which both the image
  // and the camera's stage are hidden again.
  RunFrames(8);
  EXPECT_FALSE(IsActive("image") || IsActive("stage"));
}

TEST_F(CameraImageTest, RendersNothingIfTheImageIsTooSmall) {
  // The image is only 3 units wide. The refusal must come before the stage is activated, or the
  // stage would stay visible with nothing to end the rendering.
  EXPECT_FALSE(_screen.Find("tiny")->Get<RawImageUtils>()->StartRender());
  EXPECT_FALSE(IsActive("stage"));
}

// --- different values for phones and tablets

constexpr auto DeviceSpecificLayout =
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

// Collects one value from each device-specific component. The layout uses the same number for all
// of them, 1 for phones, 2 for tablets in portrait and 3 in landscape, so a single matcher reveals
// a component that chose the wrong variant.
std::vector<float> GetDeviceSpecificValues(const engine::Node& screen) {
  const engine::Node& row = *screen.Find("row");
  return {row.Get<engine::Row>()->Settings().spacing, row.Get<engine::LayoutElement>()->Minimum().y,
          row.Scale().x, row.Position().x,
          static_cast<float>(screen.Find("grid")->Get<engine::Grid>()->Settings().count)};
}

TEST_F(TabletTest, ValuesFollowTheOrientationOfATablet) {
  engine::Node& screen = Make(DeviceSpecificLayout);
  screen.SetAnchors({{0, 0}, {1, 1}});
  auto* manager = screen.Get<WindowsManager>();
  manager->Initialize({}, nullptr);
  EXPECT_THAT(GetDeviceSpecificValues(screen), testing::Each(2));
  RotateDevice();
  // The event is raised by hand once the device has rotated, so its listeners already find a
  // screen in landscape.
  manager->OrientationChanged.Invoke(VardScreenOrientation::Landscape);
  EXPECT_THAT(GetDeviceSpecificValues(screen), testing::Each(3));
}

TEST_F(DeviceTest, APhoneUsesTheSameValuesInLandscape) {
  RotateDevice();
  ASSERT_TRUE(core::ScreenUtils::IsLandscape());
  // The layout is created after the rotation, which checks the values chosen at the start rather
  // than a reaction to an event.
  EXPECT_THAT(GetDeviceSpecificValues(Make(DeviceSpecificLayout)), testing::Each(1));
}

TEST_F(DeviceTest, AHeightInPixelsStaysTheSameOnALargerScreen) {
  // The canvas was designed for a screen of 540 × 960 pixels, but the real one is twice as wide. The canvas
  // is therefore scaled by 2.
  engine::Node& canvas = Make(
      "<node><Canvas reference='540 960'/><node name='plain' size='10 300'><ResolutionDependedObject/></node>"
      "<node name='element'><LayoutElement min='5 100' preferred='-1 "
      "300'/><ResolutionDependedObject/></node></node>");
  // Only heights are divided by the scale: 300 becomes 150 and 100 becomes 50, while the widths 10
  // and 5 stay. The preferred width of -1 means unset and must not be scaled either.
  const float scale = 2, unset = -1;
  EXPECT_EQ(canvas.Find("plain")->Size(), (base::Vec2{10, 300 / scale}));
  EXPECT_EQ(canvas.Find("element")->Get<engine::LayoutElement>()->Minimum(), (base::Vec2{5, 100 / scale}));
  EXPECT_EQ(canvas.Find("element")->Get<engine::LayoutElement>()->Preferred(),
            (base::Vec2{unset, 300 / scale}));
}

// --- orientation

class OrientationTest : public TabletTest {
 protected:
  // Acts like a player who leaves the game, changes the setting and returns. The flag changes
  // before the focus comes back, so a manager that asks again at that moment gets the new value.
  void SetAutoRotation(bool isOn) {
    _isAutoRotationOn = isOn;
    _engine.SetFocus(false);
    _engine.SetFocus(true);
  }

  static constexpr bool IsTablet = true;
  // Declared before the manager, whose callback reads it, so that it is initialised even if the
  // callback is called during construction.
  bool _isAutoRotationOn = true;
  DeviceOrientationsManager _orientations{_engine, IsTablet, [this] { return _isAutoRotationOn; }};
};

TEST_F(OrientationTest, TheScreenRotatesOnceNothingLocksItsOrientation) {
  std::vector<bool> lockChanges;
  const auto subscription = _orientations.OnOrientationLockedChanged.Subscribe(
      [&](bool isLocked) { lockChanges.push_back(isLocked); });
  const int advertisement = 0;
  _orientations.LockOrientation(&advertisement);
  // A second lock by the same owner is neither reported nor counted, so the single removal below
  // is enough.
  _orientations.LockOrientation(&advertisement);
  RotateDevice();
  EXPECT_FALSE(core::ScreenUtils::IsLandscape());
  SetAutoRotation(false);
  // The last lock is gone, but auto-rotation is off and so the orientation stays locked without a
  // new report. Once the setting is on again, the screen catches up with the device, which was
  // rotated earlier.
  _orientations.RemoveLockOrientation(&advertisement);
  EXPECT_THAT(lockChanges, testing::ElementsAre(true));
  SetAutoRotation(true);
  RunFrames(2);
  EXPECT_THAT(lockChanges, testing::ElementsAre(true, false));
  EXPECT_TRUE(core::ScreenUtils::IsLandscape());
}

TEST_F(DeviceTest, APhoneAlwaysStaysInPortraitOrientation) {
  RotateDevice();
  const bool isTablet = false;
  DeviceOrientationsManager orientations(_engine, isTablet, [] { return true; });
  RunFrames(1);
  EXPECT_FALSE(core::ScreenUtils::IsLandscape());
  // Adding and removing a lock must not release a phone, whose orientation is locked even without
  // an owner and although the callback allows rotation.
  orientations.LockOrientation(&_root);
  orientations.RemoveLockOrientation(&_root);
  RotateDevice();
  EXPECT_TRUE(orientations.IsOrientationLocked());
  EXPECT_FALSE(core::ScreenUtils::IsLandscape());
}

class LockableWindowsTest : public OrientationTest {
 protected:
  LockableWindowsTest() {
    // The service is bound before the windows are created and initialised, so that they can find
    // it. It belongs to the base class and is therefore destroyed after the context.
    _context.Services().BindExisting(_orientations);
    _windows = Make("<node><Canvas/><LockableWindowsManager/></node>").Get<LockableWindowsManager>();
    _windows->Initialize({}, nullptr);
  }
  void SetScreenOrientation(engine::ScreenOrientation orientation) {
    _engine.GetDevice().SetOrientation(orientation);
    RunFrames(1);
  }

  core::ProjectContext _context;
  LockableWindowsManager* _windows = nullptr;
};

TEST_F(LockableWindowsTest, RotateWhenTheLockIsRemoved) {
  _orientations.LockOrientation(this);
  SetScreenOrientation(engine::ScreenOrientation::LandscapeLeft);
  EXPECT_EQ(_windows->Orientation(), VardScreenOrientation::Portrait);
  _orientations.RemoveLockOrientation(this);
  // No frame runs after the removal, so the windows must turn as part of the unlocking itself.
  EXPECT_EQ(_windows->Orientation(), VardScreenOrientation::Landscape);
}

TEST_F(LockableWindowsTest, DoNotRotateDuringAPause) {
  _windows->PauseUpdateOrientations();
  SetScreenOrientation(engine::ScreenOrientation::LandscapeLeft);
  _windows->ResumeUpdateOrientation();
  // Checked before another frame runs: resuming doesn't itself apply the change that was missed
  // during the pause.
  EXPECT_EQ(_windows->Orientation(), VardScreenOrientation::Portrait);
}

// --- layouts

TEST_F(DeviceTest, TheBoardTakesNoMoreWidthThanItCanUse) {
  const auto createRow = [&](const std::string& preferredBoardSize) -> engine::Node& {
    const std::string board =
        "<node name='board'><LayoutElement preferred='" + preferredBoardSize + "'/></node>";
    return Make(R"(
      <node size="2000 800">
        <GameWindowLayoutTabletLandscape board="#board" padding="0 0 25 25" align="left top">
          <expandElements value="#info"/>
        </GameWindowLayoutTabletLandscape>)" +
                board + R"(<node name="info"><LayoutElement preferred="100 100"/></node></node>)");
  };
  const float rowWidth = 2000, availableHeight = 750;
  struct Case {
    const char* preferredSize;
    float width;
  };
  // The board gets the smallest of its preferred width, its preferred height and the available
  // height of 800 - 2 × 25 = 750. A preferred size of 900 × 1200 thus gives min(900, 1200, 750) =
  // 750. The info node expands beyond its preferred 100 units to fill the other 1250.
  for (const auto& [preferredSize, width] :
       {Case{"900 700", 700}, Case{"900 1200", availableHeight}, Case{"500 1200", 500}}) {
    const engine::Node& row = createRow(preferredSize);
    EXPECT_EQ(row.Find("board")->Size().x, width) << preferredSize;
    EXPECT_EQ(row.Find("info")->Size(), (base::Vec2{rowWidth - width, availableHeight})) << preferredSize;
  }
}

TEST_F(DeviceTest, ANodeCanFollowTheSizeOfItsParent) {
  engine::Node& parent = Make(
      "<node size='600 200'><Row/><node name='part'><PercentOfParentLayoutElement useHorizontal='true' "
      "horizontal='50' offsets='10 0'/></node>"
      "<node name='scaled' size='1200 200'><LayoutElement ignored='true'/><ScaleFitter horizontal='true' "
      "vertical='true'/></node></node>");
  // Half of the parent's width less the offset of 10: 600 × 0.5 - 10 = 290, and later 1200 × 0.5 -
  // 10 = 590.
  EXPECT_EQ(parent.Find("part")->Size().x, 290);
  // The smaller ratio applies to both axes, which keeps the proportions: min(600 / 1200, 200 /
  // 200) = 0.5, and after the resize min(1200 / 1200, 50 / 200) = 0.25. The node is ignored by the
  // row, which would otherwise arrange it too.
  EXPECT_EQ(parent.Find("scaled")->Scale(), (base::Vec2{0.5f, 0.5f}));
  parent.SetSize({1200, 50});
  RunFrames(1);
  EXPECT_EQ(parent.Find("part")->Size().x, 590);
  EXPECT_EQ(parent.Find("scaled")->Scale(), (base::Vec2{0.25f, 0.25f}));
}

// By default, `PixelPerfectParentFitter` doesn't round the horizontal position.
TEST_F(DeviceTest, PixelPerfectParentFitterRoundsUpSizesAndVerticalPositions) {
  engine::Node& screenInPixels = MakeOnScreen(
      "<node name='card' size='301 300' position='10.4 10.4'><node "
      "name='frame'><PixelPerfectParentFitter/></node></node>");
  const engine::Node& frame = *screenInPixels.Find("card/frame");
  EXPECT_EQ(frame.Size(), (base::Vec2{302, 300})) << "sizes are rounded up to even numbers";
  // Converts the world position back to units of the screen, which are pixels here. Only then can
  // it be compared with the card's 10.4, which is rounded up to 11 vertically.
  const base::Vec2 position = screenInPixels.WorldTransform().Inverse().Apply(frame.WorldPosition());
  EXPECT_NEAR(position.x, 10.4f, 0.01f) << "horizontal positions aren't rounded";
  EXPECT_NEAR(position.y, 11, 0.01f);
}

}  // namespace
}  // namespace ui
