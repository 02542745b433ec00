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
  std::function<void()> Say(std::string word) {
    return [this, word] { _said += word + std::to_string(_engine.FrameNumber() - _start) + " "; };
  }
  std::string Take(int frames) {
    RunFrames(frames);
    return std::exchange(_said, {});
  }
  std::string _said;
  std::uint32_t _start = _engine.FrameNumber();
};

TEST_F(Frames, DelayedCallsComeWhenTheyShould) {
  DelayFrames(Say("none"), 0);
  InvokeAction(Say("before"), -1);
  EXPECT_EQ(Take(0), "none0 before0 ");
  DelayFrames(Say("one"), 1);
  DelayFrames(Say("two"), 2);
  InvokeAction(Say("soon"), 0.0005f);
  InvokeAction(Say("later"), 0.05f);
  InvokeAction(Say("never"), 0.05f).Stop();
  EXPECT_EQ(Take(10), "soon1 one1 two2 later3 ");
  _engine.SetTimeScale(0);
  InvokeAction(Say("scaled"), 0.1f);
  InvokeAction(Say("real"), 0.1f, RealTime::Yes);
  EXPECT_EQ(Take(10), "real16 ");
}

TEST_F(Frames, ACallEndsWithItsHost) {
  Bubble& host = _root.AddChild("host").Add<Bubble>();
  InvokeAction(Say("gone"), 0.05f, RealTime::No, &host);
  host.node().SetActive(false);
  DelayFrames(Say("inactive"), 1, &host);
  EXPECT_EQ(Take(10), "");
}

TEST_F(Frames, AnActionThatAsksAgainWaitsForTheNextFrame) {
  RunNextFrame([&] {
    Say("first")();
    RunNextFrame(Say("second"));
  });
  EXPECT_EQ(Take(3), "first1 second2 ");
}

TEST_F(Frames, AnActionAskedForBeforeTheUpdatesRunsInTheSameFrame) {
  _engine.GetDevice().Rotate();  // raises ScreenChanged at the beginning of the next frame
  const auto turned = _engine.GetDevice().ScreenChanged.Subscribe([&] { RunNextFrame(Say("turned")); });
  EXPECT_EQ(Take(2), "turned1 ");
}

struct Updated final : IEUpdate, IELateUpdate {
  explicit Updated(std::function<void()> action) : call(std::move(action)) {}
  void EUpdate() override { call(); }
  void ELateUpdate() override { call(); }
  std::function<void()> call;
};

TEST_F(Frames, UpdatersGoOnWhateverTheirObjectsDo) {
  Updated late(Say("late")), removed(Say("removed")), added(Say("added")), last(Say("last"));
  base::Subscription removing, adding;
  Updated busy([&] {
    if (adding) return;
    removing.Dispose();
    adding = EUpdater::Add(added);
    throw std::runtime_error("stumbled");
  });
  auto first = ELateUpdater::Add(late);
  const auto second = EUpdater::Add(busy);
  removing = EUpdater::Add(removed);
  const auto fourth = EUpdater::Add(last);
  _log.Expect("stumbled");
  EXPECT_EQ(Take(2), "last1 late1 last2 added2 late2 ");
  first = {};
  EXPECT_EQ(Take(1), "last3 added3 ");
}

TEST_F(Frames, OtherThreadsComeBackInOrder) {
  std::thread([&] {
    EnqueueOnMainThread([&] {
      Say("a")();
      EnqueueOnMainThread(Say("c"));
    });
    EnqueueOnMainThread(Say("b"));
  }).join();
  EXPECT_EQ(Take(2), "a1 b1 c1 ");
}

TEST_F(Frames, ThePoolGivesOutWhatCameBack) {
  engine::Node& original = _root.AddChild("bubble");
  original.SetActive(false);
  original.Add<Bubble>();
  engine::Node& board = _root.AddChild("board");
  ComponentPool<Bubble> pool(engine::Template(original), board);
  Bubble& first = pool.GetObject();
  Bubble& second = pool.GetObject();
  Bubble& third = pool.GetObject(false);
  EXPECT_FALSE(third.node().IsActive());
  pool.ReturnToPool(second);
  pool.ReturnToPool(second);
  EXPECT_FALSE(second.node().IsActive());
  EXPECT_EQ(&pool.GetObject(), &second);
  EXPECT_EQ(board.Children().size(), 3u);
  pool.ReturnRest(1);
  EXPECT_EQ(pool.Active().size(), 1u);
  EXPECT_EQ(&pool.GetObject(true, 0), &first);
  second.node().Destroy();
  EXPECT_EQ(&pool.GetObject(true, 1), &third);

  ComponentPool<Bubble> later(engine::Template(original), board,
                              ComponentPool<Bubble>::Existing::AddDeactivated);
  EXPECT_EQ(&later.GetObject(), &first);
  EXPECT_EQ(&later.GetObject(_root, "moved"), &third);
  EXPECT_EQ(_root.Find("moved"), &third.node());
}

TEST_F(Frames, TheNetworkIsWatched) {
  auto& helper = _root.AddChild("network").Add<ConnectionHelper>();
  RunFrames(2);
  std::vector<engine::Reachability> heard;
  const auto changed =
      helper.OnChangeNetworkReachability.Subscribe([&](engine::Reachability now) { heard.push_back(now); });
  _engine.GetDevice().reachability = engine::Reachability::None;
  RunFrames(70);
  EXPECT_EQ(heard, std::vector{engine::Reachability::None});
}

TEST_F(Frames, TheScreenIsFreeBetweenBarAndGestures) {
  const engine::Device& device = _engine.GetDevice();
  const base::Rect area = ScreenUtils::SafeArea();
  EXPECT_EQ(area, (base::Rect{0, 40, 1080, 2160.0f - 40 - static_cast<float>(device.StatusBarHeight())}));
  EXPECT_FLOAT_EQ(ScreenUtils::ScaledSafeArea({375, 750}).y, 40 * 750 / 2160.0f);
  EXPECT_FALSE(ScreenUtils::IsTablet());
  EXPECT_EQ(ScreenUtils::MinDimension(), 1080);

  ProjectContext project;
  auto& detectors = project.Services().Bind(std::make_unique<ScreenDetectors>());
  EXPECT_EQ(ScreenUtils::SafeArea(), area);
  detectors.SafeAreaDetector = [] { return SafeAreaAbove(32); };
  detectors.DeviceTypeDetector = [](float) { return TypeOfMobileDevice::Tablet; };
  EXPECT_EQ(ScreenUtils::SafeArea(), (base::Rect{0, 80, 1080, area.height - 40}));
  EXPECT_TRUE(ScreenUtils::IsTablet());
}

TEST(ScreenDetectors, OnIosGoByTheModelAndMakeRoomOnTheOldestPhones) {
  EXPECT_EQ(DeviceTypeOnIos("iPad7,5", 2.1f), TypeOfMobileDevice::Tablet);
  EXPECT_EQ(DeviceTypeOnIos("Phone4,1", 1.5f), TypeOfMobileDevice::Phone5);
  EXPECT_EQ(SafeAreaOnIos({0, 0, 640, 1136}, {640, 1136}), (base::Rect{0, 0, 640, 1104}));
  EXPECT_EQ(SafeAreaOnIos({0, 0, 640, 1096}, {640, 1136}).height, 1096);
  EXPECT_EQ(SafeAreaOnIos({0, 0, 750, 1334}, {750, 1334}).height, 1334);
}

TEST_F(Frames, ValuesAreKeptInThePreferences) {
  const auto preferences = MakePreferences(_engine.GetPreferences());
  KeyValueDataProvider store(*preferences);
  store.SetValue("list", std::vector<int>{1, 2});
  store.ForceSave();
  engine::Preferences reopened(_folder / "files" / "preferences.json");
  const auto again = MakePreferences(reopened);
  EXPECT_EQ(KeyValueDataProvider(*again).GetValue<std::vector<int>>("list"), (std::vector<int>{1, 2}));
}

}  // namespace
}  // namespace core
