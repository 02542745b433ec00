// Tests the banner strip of the main menu, with banners that only show their names.
#include "engine/content/assets.h"
#include "menu/banners/banner_controller.h"
#include "menu/banners/base_banner.h"
#include "menu/banners/menu_banners.h"
#include "tests/menu/menu_fakes.h"
#include "tests/support/menu_game.h"
#include "tests/support/players.h"
#include "tests/support/swipes.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/countdown_text.h"

namespace menu {
namespace {

TEST(StripGeometryTest, TwoBannersFillTheScreenAndOthersCanBeScrolledIntoView) {
  StripGeometry strip{{16, 12, false, 2, 0, 240, 132}, 375, 2};
  EXPECT_EQ(strip.GetBannerSize(), (base::Vec2{165.5f, 132}));
  EXPECT_FALSE(strip.IsScrollActive());
  EXPECT_EQ(strip.GetBannerStart(0), 16);
  strip.Count = 5;
  for (const auto& [position, scrollOffset] : {std::pair{0, 0.0f}, {1, 0.0f}, {2, 177.5f}, {4, 532.5f}})
    EXPECT_EQ(strip.GetScrollOffset(position), scrollOffset) << position;
  EXPECT_EQ(strip.ClampPosition(0), 1);
  EXPECT_EQ(strip.ClampPosition(9), 4);
}

TEST(StripGeometryTest, TheNumberOfBannersCanDependOnTheWidthOfTheScreen) {
  StripGeometry strip{{16, 12, false, 2, 0, 240, 132}, 375, 5};
  strip.Settings.DynamicReferencedBannersCount = true;
  strip.Settings.MaxReferencedBannersCount = 3;
  for (const auto& [width, bannerCount] : {std::pair{200.0f, 0}, {524.0f, 2}, {523.0f, 1}, {2000.0f, 3}}) {
    strip.Width = width;
    EXPECT_EQ(strip.GetTargetScreenBannerCount(), bannerCount) << width;
  }
  EXPECT_EQ(strip.Padding(), 628);
}

// A banner named "broken" throws when it is shown, and one named "off" is never initialised.
struct NamedBanner final : BannerAdapterBase {
  bool ShouldInit() const override { return node().Name() != "off"; }
  void OnInitialize(const BannerContext&) override {
    StartDate = node().Name() == "race" ? 200 : 100;
    node().GetInChildren<ui::Countdown>()->Start([] { return base::TimeSpan::FromHours(53); });
  }
  void Show() override {
    if (node().Name() == "broken") throw std::runtime_error("no banner today");
    SetShown(isDue);
  }
  void OnSubscribe() override {
    _onTap = node().GetInChildren<ui::VardButton>()->Subscribe([this] { ++taps; });
  }
  void OnUnsubscribe() override { _onTap.Dispose(); }
  using BannerAdapterBase::SetShown;

  bool isDue = true;
  int taps = 0;
  base::Subscription _onTap;
};

struct TestBanner {
  std::string name;
  BannerData data;
  const char* colour = "MainColor";
};
const std::vector<TestBanner> SevenBanners{{"daily", BannerPriority::DailyChallenge},
                                           {"math", BannerPriority::MathPuzzle, "VardOrange"},
                                           {"season", BannerPriority::LiveOps, "VardGreen"},
                                           {"cup", BannerPriority::Tournaments, "VardPink"},
                                           {"croco", {11, 3}, "VardGreen"},
                                           {"race", BannerPriority::Events, "VardIndigo"},
                                           {"book", {12, 3}, "VardOrange"}};

class StripTest : public test::MenuGame {
 protected:
  using MenuGame::MenuGame;

  void StartWith(const std::vector<TestBanner>& banners, app::StartOptions options = {}) {
    StartInMenu(test::MathPuzzleInList, std::move(options));
    _engine.GetTypes().Add<NamedBanner>("NamedBanner");
    for (const auto& [name, data, colour] : banners) {
      const std::string ground = std::string("'@Common:") + colour + "'";
      _engine.GetAssets().AddText("layouts/" + name,
                                  "<node name='" + name +
                                      "'><NamedBanner/><use layout='layouts/menu/banner_tile'>" +
                                      "<Gradient of='#ground' first=" + ground + " second=" + ground + "/>" +
                                      "<LocalizedText of='#title' text='" + name + "'/></use></node>");
      AddBanner(core::ProjectContext::Current()->Services(), {"layouts/" + name, data, name == "math"});
    }
    ReloadMenu();
  }
  engine::Node& Menu() { return Get<ui::WindowsManager>().node(); }
  BannerScroller& Strip() { return *Menu().GetInChildren<BannerScroller>(); }
  NamedBanner& Banner(const char* name) { return *Strip().Content().Find(name)->Get<NamedBanner>(); }
  // Lists the visible banners from the start of the strip. Partly visible banners are in parentheses.
  std::string DescribeVisibleBanners() {
    const base::Rect view = Strip().node().LocalRect();
    std::string description;
    for (const auto& banner : Strip().Order()) {
      const base::Rect bounds = banner->node().BoundsIn(Strip().node());
      const float visibleWidth = std::min(bounds.Max().x, view.Max().x) - std::max(bounds.x, view.x);
      if (visibleWidth < 12) continue;
      const std::string& name = banner->node().Name();
      const bool isCompletelyVisible = visibleWidth > bounds.width - 1;
      if (!description.empty()) description += " ";
      description += isCompletelyVisible ? name : "(" + name + ")";
    }
    return description;
  }
  std::string SwipeAndDescribe(float distance) {
    test::Swipe(Strip().node(), {distance, 0});
    RunSeconds(0.5);
    return DescribeVisibleBanners();
  }
  void LeaveAndReturn(const std::function<void()>& meanwhile = {}) {
    Do("tap options");
    ui::Run(meanwhile);
    Do("key escape");
  }
};

TEST_F(StripTest, BeginsWithTheNewestEventAndMovesByOneBannerWithAShortSwipe) {
  StartWith(SevenBanners);
  EXPECT_EQ(DescribeVisibleBanners(), "(cup) race croco (book)");
  EXPECT_EQ(SwipeAndDescribe(20), "(daily) cup race (croco)");
  EXPECT_EQ(SwipeAndDescribe(20), "daily cup (race)");
  EXPECT_EQ(SwipeAndDescribe(20), "daily cup (race)");
  EXPECT_EQ(SwipeAndDescribe(-350), "(cup) race croco (book)");
  EXPECT_EQ(SwipeAndDescribe(-2000), "(book) season math");
  EXPECT_EQ(SwipeAndDescribe(-20), "(book) season math");
}

TEST_F(StripTest, ASwipeIsNoTap) {
  StartWith(SevenBanners);
  SwipeAndDescribe(-20);
  SwipeAndDescribe(-2000);
  for (const char* banner : {"race", "croco", "math"}) EXPECT_EQ(Banner(banner).taps, 0);
  Do("tap math/banner");
  EXPECT_EQ(Banner("math").taps, 1);
}

TEST_F(StripTest, OneStepOfTheMouseWheelMovesByOneBanner) {
  StartWith(SevenBanners);
  SwipeAndDescribe(2000);
  const engine::Node& strip = Strip().node();
  const base::Vec2 centre =
      engine::WorldToScreen(_engine, strip.WorldTransform().Apply(strip.LocalRect().Center()));
  for (const auto& [wheelStep, visibleBanners] :
       {std::pair{-1.0f, "(daily) cup race (croco)"}, {1.0f, "daily cup (race)"}}) {
    const int eventsPerStep = 3;  // like a sensitive mouse wheel
    for (int i = 0; i < eventsPerStep; ++i) {
      _engine.GetInput().Wheel(centre, {0, wheelStep});
      RunFrames(1);
    }
    RunSeconds(0.5);
    EXPECT_EQ(DescribeVisibleBanners(), visibleBanners);
  }
}

TEST_F(StripTest, KeepsItsPositionUnlessItsBannersHaveChanged) {
  StartWith(SevenBanners);
  SwipeAndDescribe(-2000);
  LeaveAndReturn();
  EXPECT_EQ(DescribeVisibleBanners(), "(book) season math");
  LeaveAndReturn([&] { Banner("race").isDue = false; });
  EXPECT_EQ(DescribeVisibleBanners(), "(cup) croco book (season)");
}

TEST_F(StripTest, ScrollsToANewBannerUnlessItAppearsOnTheLeft) {
  StartWith({SevenBanners.begin(), SevenBanners.begin() + 4});
  Banner("season").SetShown(false);
  Banner("math").SetShown(false);
  EXPECT_EQ(SwipeAndDescribe(-100), "daily cup");
  Banner("math").SetShown(true);
  Banner("math").SetShown(true);
  EXPECT_EQ(DescribeVisibleBanners(), "(daily) cup math");
  Banner("season").SetShown(true);
  EXPECT_EQ(DescribeVisibleBanners(), "(daily) cup season (math)");
  Banner("daily").SetShown(false);
  EXPECT_EQ(DescribeVisibleBanners(), "cup season (math)");
  Banner("cup").node().Destroy();
  RunFrames(1);
  EXPECT_EQ(DescribeVisibleBanners(), "season math");
}

TEST_F(StripTest, ABannerThatThrowsIsLeftOut) {
  _log.Expect("no banner today");
  StartWith({{"broken", {1, 9}}, {"off", {1, 8}}, SevenBanners[0], SevenBanners[1]});
  EXPECT_EQ(DescribeVisibleBanners(), "daily math");
  auto& controller = *Menu().GetInChildren<BannerController>();
  EXPECT_EQ(FindBannerAdapter<NamedBanner>(&controller), &Banner("broken"));
}

TEST_F(StripTest, ASingleBannerIsCentred) {
  StartWith({SevenBanners[0], SevenBanners[1]});
  const bool isShown = false;
  Menu().GetInChildren<BannerController>()->ShowMathPuzzleBanner(isShown);
  EXPECT_EQ(DescribeVisibleBanners(), "daily");
  EXPECT_NEAR(Banner("daily").node().BoundsIn(Strip().node()).Center().x, 0, 0.01);
}

TEST_F(StripTest, FollowsTheSecondFingerAfterTheFirstWasReleased) {
  StartWith(SevenBanners);
  constexpr int FirstFinger = 0, SecondFinger = 1, Steps = 4;
  const bool releasesFinger = false;
  test::Swipe(Strip().node(), {20, 0}, Steps, releasesFinger);
  engine::Input& input = _engine.GetInput();
  const base::Vec2 start = engine::WorldToScreen(_engine, Strip().node().WorldPosition());
  input.Press(SecondFinger, start);
  input.Move(SecondFinger, start + base::Vec2{-60, 0});
  input.Release(FirstFinger);
  RunFrames(1);
  EXPECT_FALSE(Strip().IsScrolling()) << "the second finger still drags";
  input.Release(SecondFinger);
  RunSeconds(0.5);
  EXPECT_EQ(DescribeVisibleBanners(), "(race) croco book (season)");
}

TEST_F(StripTest, MovesToTheNextBannerIfAPopupInterruptsADrag) {
  StartWith(SevenBanners);
  test::Swipe(Strip().node(), {-60, 0}, 4, false);
  Menu().GetInChildren<BannerController>()->Unsubscribe();
  RunSeconds(0.5);
  EXPECT_EQ(DescribeVisibleBanners(), "(cup) race croco (book)");
}

// --- states of a banner

struct StatefulBanner final : BaseBanner {
  void OnInitialize() override { _bannerView = this; }
  void OnBecomeVisible() override {}
  void OnSubscribe() override {}
  void OnUnsubscribe() override {}
  void OnFocused() override {}
  void UpdateBannerState() override { SetBannerState(BannerState::Active, true, Record("shown")); }
  void OnStateUpdated() override { calls += "state "; }
  ui::Action Record(const char* call) {
    return [this, call] { calls += std::string(call) + " "; };
  }
  using BaseBanner::SetBannerState;
  std::string calls;
};

TEST_F(StripTest, ABannerAnimatesWhenItAppearsAndDisappears) {
  StartInMenu();
  engine::Node& node = Menu().AddChild("banner");
  const auto& group = node.Add<engine::OpacityGroup>();
  auto& banner = node.Add<StatefulBanner>();
  node.SetActive(false);
  banner.Initialize();
  banner.Show();
  banner.Show();
  EXPECT_FLOAT_EQ(node.Scale().x, 1.3f);
  RunSeconds(0.4);
  EXPECT_NEAR(group.Alpha(), 0.5, 0.1);
  EXPECT_FALSE(group.BlocksInput());
  const bool isAnimated = true;
  banner.SetBannerState(BannerState::Hidden, isAnimated, banner.Record("hidden"));
  EXPECT_EQ(node.Scale().x, 1);
  RunSeconds(0.9);
  EXPECT_FALSE(node.IsSelfActive());
  banner.SetBannerState(BannerState::Loading, isAnimated, banner.Record("never called"));
  EXPECT_EQ(banner.calls, "state shown state hidden state ");
  EXPECT_THROW(banner.SetBannerState(BannerState::None, isAnimated), std::out_of_range);
}

TEST_F(StripTest, ABannerCanBeHiddenWhileItAppears) {
  StartInMenu();
  engine::Node& node = Menu().AddChild("banner");
  node.Add<engine::OpacityGroup>();
  auto& banner = node.Add<StatefulBanner>();
  node.SetActive(false);
  banner.Initialize();
  banner.Show();
  banner.Hide();
  EXPECT_FALSE(node.IsSelfActive());
  EXPECT_EQ(banner.State(), BannerState::Hidden);
}

TEST_F(StripTest, TheAnimationNotifiesSubscribersAtItsStartAndTheCallbackAtItsEnd) {
  StartInMenu();
  engine::Node& node = Menu().AddChild("banner");
  auto& group = node.Add<engine::OpacityGroup>();
  engine::Node &firstView = node.AddChild("first"), &secondView = node.AddChild("second");
  secondView.SetActive(false);
  node.SetActive(false);
  BannerAnimationWithCallbacks animation(node);
  std::string calls;
  const auto record = [&](const char* call) { return [&calls, call] { calls += call; }; };
  group.Listen(animation.BannerShown, record("shown, "));
  group.Listen(animation.BannerHidden, record("hidden, "));
  const bool isAnimated = true;
  animation.Show(isAnimated, record("show ended, "));
  EXPECT_EQ(calls, "shown, ");
  EXPECT_EQ(node.Scale().x, 0.5f);
  RunSeconds(0.35);
  animation.ChangeView(firstView, secondView, record("view changed, "), record("change ended, "));
  RunSeconds(0.35);
  EXPECT_TRUE(secondView.IsSelfActive() && !firstView.IsSelfActive());
  animation.Hide(isAnimated, record("hide ended"));
  EXPECT_EQ(calls, "shown, show ended, view changed, change ended, ");
  RunSeconds(0.35);
  EXPECT_EQ(calls, "shown, show ended, view changed, change ended, hidden, hide ended");
}

// --- different devices

class StripPages : public StripTest, public testing::WithParamInterface<test::Player> {
 protected:
  StripPages()
      : StripTest({.device = GetParam().screen.profile,
                   .isLandscape = GetParam().isLandscape,
                   .language = GetParam().language}) {
    GetParam().screen.ApplyTo(_engine.GetDevice());
  }
};
class StripPagesOnTablets : public StripPages {};

std::vector<test::Player> PlayersWithTablets() {
  std::vector<test::Player> players;
  std::ranges::copy_if(test::Players, std::back_inserter(players),
                       [](const test::Player& player) { return player.screen.profile.isTablet; });
  return players;
}

TEST_P(StripPages, ASwipeMovesByOneBannerOnAllDevices) {
  StartWith(SevenBanners, {.theme = static_cast<int>(GetParam().theme)});
  const bool isRightToLeft = GetParam().language == std::string("ar");
  const int position = Strip().Position();
  const std::string visibleBanners = SwipeAndDescribe(isRightToLeft ? 30 : -30);
  EXPECT_THAT(visibleBanners, testing::MatchesRegex(R"(\(.*\) .* \(.*\))")) << "more on both sides";
  EXPECT_EQ(Strip().Position(), position + 1);
}

TEST_P(StripPagesOnTablets, KeepTheirPositionWhenTheTabletIsRotated) {
  StartWith(SevenBanners, {.theme = static_cast<int>(GetParam().theme)});
  const bool isInstant = true;
  Strip().SnapToElement(6, !isInstant);
  for (int rotation = 0; rotation < 2; ++rotation) {
    Do("rotate");
    EXPECT_THAT(DescribeVisibleBanners(), testing::EndsWith("season math"));
  }
  Strip().SnapToElement(3, isInstant);
  const std::string before = DescribeVisibleBanners();
  Do("rotate");
  Do("rotate");
  EXPECT_EQ(DescribeVisibleBanners(), before);
}

TEST_P(StripPages, PartOfABannerShowsThatTheStripCanBeScrolled) {
  StartWith(SevenBanners, {.theme = static_cast<int>(GetParam().theme)});
  const bool isInstant = true;
  Strip().SnapToElement(3, isInstant);
  for (auto count = SevenBanners.size(); count > 0; --count) {
    RunFrames(1);
    if (count == 7 || count <= 3) SaveScreenshot("strip-" + std::to_string(count) + "-" + GetParam().name);
    const std::string visibleBanners = DescribeVisibleBanners();
    const bool hasPartOfABanner = visibleBanners.find('(') != std::string::npos;
    EXPECT_EQ(hasPartOfABanner, Strip().isHorizontal) << count << ": " << visibleBanners;
    Banner(SevenBanners[count - 1].name.c_str()).SetShown(false);
  }
}

INSTANTIATE_TEST_SUITE_P(Players, StripPages, testing::ValuesIn(test::Players),
                         [](const auto& info) { return info.param.name; });
INSTANTIATE_TEST_SUITE_P(Players, StripPagesOnTablets, testing::ValuesIn(PlayersWithTablets()),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace menu
