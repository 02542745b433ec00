#include "core/scene/frames.h"

#include <thread>

#include "core/device/connection_helper.h"
#include "core/device/screen_detectors.h"
#include "core/saves/data_provider.h"
#include "core/scene/component_pool.h"
#include "core/services/project_context.h"
#include "engine/device/preferences.h"
#include "tests/support/game_test.h"

namespace core {
namespace {

class Bubble final : public engine::Component {};

class Frames : public test::GameTest {
 protected:
  // Returns an action that records `name` and the number of the current frame.
  std::function<void()> RecordCall(std::string name) {
    return [this, name] { _calls += name + std::to_string(_engine.FrameNumber() - _firstFrame) + " "; };
  }
  std::string CallsDuringFrames(int frames) {
    _calls.clear();
    RunFrames(frames);
    return _calls;
  }
  std::string _calls;
  std::uint32_t _firstFrame = _engine.FrameNumber();
};

TEST_F(Frames, CallsWithoutADelayHappenImmediately) {
  DelayFrames(RecordCall("noFrames"), 0);
  InvokeAction(RecordCall("negativeSeconds"), -1);
  EXPECT_EQ(_calls, "noFrames0 negativeSeconds0 ");
}

TEST_F(Frames, DelayedCallsHappenInTheRightFrame) {
  const float secondsOfThreeFrames = 0.05f;
  DelayFrames(RecordCall("oneFrame"), 1);
  DelayFrames(RecordCall("twoFrames"), 2);
  InvokeAction(RecordCall("almostNoTime"), 0.0005f);
  InvokeAction(RecordCall("threeFrames"), secondsOfThreeFrames);
  InvokeAction(RecordCall("stopped"), secondsOfThreeFrames).Stop();
  EXPECT_EQ(CallsDuringFrames(10), "almostNoTime1 oneFrame1 twoFrames2 threeFrames3 ");
}

TEST_F(Frames, OnlyDelaysInRealTimeEndWhileTheGameTimeIsStopped) {
  const float stoppedTime = 0, secondsOfSixFrames = 0.1f;
  _engine.SetTimeScale(stoppedTime);
  InvokeAction(RecordCall("gameTime"), secondsOfSixFrames);
  InvokeAction(RecordCall("realTime"), secondsOfSixFrames, RealTime::Yes);
  EXPECT_EQ(CallsDuringFrames(10), "realTime6 ");
}

TEST_F(Frames, CallsOfAnInactiveHostAreCancelled) {
  Bubble& host = _root.AddChild("host").Add<Bubble>();
  InvokeAction(RecordCall("gone"), 0.05f, RealTime::No, &host);
  host.node().SetActive(false);
  DelayFrames(RecordCall("inactive"), 1, &host);
  EXPECT_EQ(CallsDuringFrames(10), "");
}

TEST_F(Frames, ANestedActionWaitsForAnotherFrame) {
  RunNextFrame([&] {
    RecordCall("first")();
    RunNextFrame(RecordCall("second"));
  });
  EXPECT_EQ(CallsDuringFrames(3), "first1 second2 ");
}

TEST_F(Frames, AnActionRequestedBeforeTheUpdatesRunsInTheSameFrame) {
  _engine.GetDevice().Rotate();  // raises ScreenChanged at the beginning of the next frame
  const auto subscription =
      _engine.GetDevice().ScreenChanged.Subscribe([&] { RunNextFrame(RecordCall("turned")); });
  EXPECT_EQ(CallsDuringFrames(2), "turned1 ");
}

struct UpdatedObject final : IEUpdate, IELateUpdate {
  explicit UpdatedObject(std::function<void()> action) : call(std::move(action)) {}
  void EUpdate() override { call(); }
  void ELateUpdate() override { call(); }
  std::function<void()> call;
};

TEST_F(Frames, UpdatesContinueAfterAnObjectThrows) {
  UpdatedObject throws([] { throw std::runtime_error("error in an update"); });
  UpdatedObject next(RecordCall("next")), late(RecordCall("late"));
  const auto updatesOfThrowing = EUpdater::Add(throws);
  const auto updatesOfNext = EUpdater::Add(next);
  const auto updatesOfLate = ELateUpdater::Add(late);
  _log.Expect("error in an update");
  EXPECT_EQ(CallsDuringFrames(1), "next1 late1 ");
}

TEST_F(Frames, AnUpdateCanRemoveAndAddObjects) {
  UpdatedObject removed(RecordCall("removed")), added(RecordCall("added")), last(RecordCall("last"));
  base::Subscription updatesOfRemoved, updatesOfAdded;
  UpdatedObject changesObjects([&] {
    if (updatesOfAdded) return;
    updatesOfRemoved.Dispose();
    updatesOfAdded = EUpdater::Add(added);
  });
  const auto updatesOfChanging = EUpdater::Add(changesObjects);
  updatesOfRemoved = EUpdater::Add(removed);
  const auto updatesOfLast = EUpdater::Add(last);
  EXPECT_EQ(CallsDuringFrames(2), "last1 last2 added2 ");
}

TEST_F(Frames, UpdatesEndWithTheirSubscription) {
  UpdatedObject object(RecordCall("object"));
  auto lateUpdates = ELateUpdater::Add(object);
  EXPECT_EQ(CallsDuringFrames(1), "object1 ");
  lateUpdates = {};
  EXPECT_EQ(CallsDuringFrames(1), "");
}

TEST_F(Frames, ActionsOfOtherThreadsRunInOrder) {
  std::thread([&] {
    EnqueueOnMainThread([&] {
      RecordCall("first")();
      EnqueueOnMainThread(RecordCall("nested"));
    });
    EnqueueOnMainThread(RecordCall("second"));
  }).join();
  EXPECT_EQ(CallsDuringFrames(2), "first1 second1 nested1 ");
}

class ComponentPoolTest : public test::GameTest {
 protected:
  engine::Template CreateBubbleTemplate() {
    engine::Node& original = _root.AddChild("bubble");
    original.SetActive(false);
    original.Add<Bubble>();
    return engine::Template(original);
  }

  const engine::Template _bubbleTemplate = CreateBubbleTemplate();
  engine::Node& _board = _root.AddChild("board");
  ComponentPool<Bubble> _pool{_bubbleTemplate, _board};
};

TEST_F(ComponentPoolTest, ReusesAReturnedObject) {
  _pool.GetObject();
  Bubble& returned = _pool.GetObject();
  _pool.ReturnToPool(returned);
  _pool.ReturnToPool(returned);
  EXPECT_FALSE(returned.node().IsActive());
  EXPECT_EQ(&_pool.GetObject(), &returned);
  EXPECT_EQ(_board.Children().size(), 2u);
}

TEST_F(ComponentPoolTest, CreatesAnInactiveObjectOnRequest) {
  const bool isActive = false;
  EXPECT_FALSE(_pool.GetObject(isActive).node().IsActive());
}

TEST_F(ComponentPoolTest, KeepsTheFirstObjectsAndTakesTheOthersBack) {
  Bubble& first = _pool.GetObject();
  Bubble& second = _pool.GetObject();
  _pool.GetObject();
  const std::size_t keptCount = 1;
  _pool.ReturnAllExceptFirst(keptCount);
  EXPECT_EQ(_pool.Active().size(), keptCount);
  EXPECT_TRUE(first.node().IsActive());
  EXPECT_FALSE(second.node().IsActive());
}

TEST_F(ComponentPoolTest, FindsAnObjectInUseByItsIndexOrTakesAnotherOne) {
  Bubble& inUse = _pool.GetObject();
  Bubble& returned = _pool.GetObject();
  Bubble& destroyed = _pool.GetObject();
  _pool.ReturnToPool(returned);
  _pool.ReturnToPool(destroyed);
  destroyed.node().Destroy();
  const bool isActive = true;
  const std::size_t usedIndex = 0, freeIndex = 1;
  EXPECT_EQ(&_pool.GetObject(isActive, usedIndex), &inUse);
  EXPECT_EQ(&_pool.GetObject(isActive, freeIndex), &returned) << "destroyed objects aren't used again";
}

TEST_F(ComponentPoolTest, AddsTheExistingObjectsOfItsParent) {
  Bubble& first = _pool.GetObject();
  Bubble& second = _pool.GetObject();
  ComponentPool<Bubble> newPool(_bubbleTemplate, _board, ComponentPool<Bubble>::Existing::AddDeactivated);
  EXPECT_EQ(&newPool.GetObject(), &first);
  EXPECT_EQ(&newPool.GetObject(_root, "moved"), &second);
  EXPECT_EQ(_root.Find("moved"), &second.node());
}

TEST_F(Frames, ReportsThatTheNetworkIsLost) {
  auto& connection = _root.AddChild("network").Add<ConnectionHelper>();
  RunFrames(2);
  std::vector<engine::Reachability> changes;
  const auto subscription = connection.OnChangeNetworkReachability.Subscribe(
      [&](engine::Reachability reachability) { changes.push_back(reachability); });
  _engine.GetDevice().reachability = engine::Reachability::None;
  RunFrames(70);
  EXPECT_EQ(changes, std::vector{engine::Reachability::None});
}

TEST_F(Frames, SafeAreaExcludesTheStatusBarAndTheGestureArea) {
  const auto statusBarHeight = static_cast<float>(_engine.GetDevice().StatusBarHeight());
  const float gestureAreaHeight = 40, screenHeight = 2160;
  const float height = screenHeight - gestureAreaHeight - statusBarHeight;
  EXPECT_EQ(ScreenUtils::SafeArea(), (base::Rect{0, gestureAreaHeight, 1080, height}));
  const base::Vec2 canvas{375, 750};
  EXPECT_FLOAT_EQ(ScreenUtils::ScaledSafeArea(canvas).y, gestureAreaHeight * canvas.y / screenHeight);
  EXPECT_FALSE(ScreenUtils::IsTablet());
  EXPECT_EQ(ScreenUtils::MinDimension(), 1080);
}

TEST_F(Frames, DetectorsReplaceTheSafeAreaAndTheDeviceType) {
  const base::Rect defaultArea = ScreenUtils::SafeArea();
  ProjectContext project;
  auto& detectors = project.Services().Bind(std::make_unique<ScreenDetectors>());
  EXPECT_EQ(ScreenUtils::SafeArea(), defaultArea);
  constexpr float BottomPoints = 32;
  detectors.SafeAreaDetector = [] { return SafeAreaAbove(BottomPoints); };
  detectors.DeviceTypeDetector = [](float) { return TypeOfMobileDevice::Tablet; };
  const auto bottomPixels = static_cast<float>(_engine.GetDevice().PointsToPixels(BottomPoints));
  const float unchangedTop = defaultArea.Max().y;
  EXPECT_EQ(ScreenUtils::SafeArea(), (base::Rect{0, bottomPixels, 1080, unchangedTop - bottomPixels}));
  EXPECT_TRUE(ScreenUtils::IsTablet());
}

TEST(ScreenDetectors, RecogniseATabletOnIosByItsModelName) {
  EXPECT_EQ(DeviceTypeOnIos("iPad7,5", 2.1f), TypeOfMobileDevice::Tablet);
  EXPECT_EQ(DeviceTypeOnIos("Phone4,1", 1.5f), TypeOfMobileDevice::Phone5);
}

TEST(ScreenDetectors, SubtractTheStatusBarOnTheOldestPhones) {
  EXPECT_EQ(SafeAreaOnIos({0, 0, 640, 1136}, {640, 1136}), (base::Rect{0, 0, 640, 1104}));
  EXPECT_EQ(SafeAreaOnIos({0, 0, 640, 1096}, {640, 1136}).height, 1096);
  EXPECT_EQ(SafeAreaOnIos({0, 0, 750, 1334}, {750, 1334}).height, 1334);
}

TEST_F(Frames, ValuesAreStoredInThePreferencesFile) {
  const auto preferences = MakePreferences(_engine.GetPreferences());
  KeyValueDataProvider store(*preferences);
  store.SetValue("list", std::vector<int>{1, 2});
  store.ForceSave();
  engine::Preferences savedFile(_folder / "files" / "preferences.json");
  const auto savedPreferences = MakePreferences(savedFile);
  EXPECT_EQ(KeyValueDataProvider(*savedPreferences).GetValue<std::vector<int>>("list"),
            (std::vector<int>{1, 2}));
}

}  // namespace
}  // namespace core
