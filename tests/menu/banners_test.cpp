// Tests the banner strip of the main menu, with banners that only show their names.
#include <ranges>

#include "engine/content/assets.h"
#include "menu/banners/banner_animation.h"
#include "menu/banners/banner_controller.h"
#include "menu/banners/menu_banners.h"
#include "tests/menu/menu_fakes.h"
#include "tests/support/menu_game.h"
#include "tests/support/players.h"
#include "tests/support/swipes.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/countdown_text.h"

namespace menu {
namespace {

using testing::ElementsAre;

constexpr int BannerWidth = 240, Spacing = 12;
constexpr BannerScrollSettings StripSettings{.PaddingHorizontal = 16,
                                             .Spacing = Spacing,
                                             .ReferencedBannersCount = 2,
                                             .MaxReferencedBannersCount = 3,
                                             .BannerPreferredWidthHorizontal = BannerWidth,
                                             .BannerHeight = 132};

TEST(StripGeometryTest, TwoBannersFillTheScreenAndOthersCanBeScrolledIntoView) {
  StripGeometry strip{.Settings = StripSettings, .Width = 375, .Count = 2};
  EXPECT_EQ(strip.GetBannerSize(), (base::Vec2{165.5f, 132}));
  EXPECT_FALSE(strip.IsScrollActive());
  EXPECT_EQ(strip.GetBannerStart(0), 16);
  strip.Count = 5;
  for (const auto& [lastVisibleBanner, scrollOffset] :
       {std::pair{0, 0.0f}, {1, 0.0f}, {2, 177.5f}, {4, 532.5f}})
    EXPECT_EQ(strip.GetScrollOffset(lastVisibleBanner), scrollOffset) << lastVisibleBanner;
  EXPECT_EQ(strip.ClampPosition(0), 1) << "the second banner is also visible at the start of the strip";
  EXPECT_EQ(strip.ClampPosition(9), 4) << "the fifth banner is the last one";
}

TEST(StripGeometryTest, TheNumberOfBannersCanDependOnTheWidthOfTheScreen) {
  StripGeometry strip{.Settings = StripSettings, .Width = 0, .Count = 5};
  strip.Settings.DynamicReferencedBannersCount = true;
  for (const auto& [width, visibleBanners] : {std::pair{200.0f, 0}, {523.0f, 1}, {524.0f, 2}, {2000.0f, 3}}) {
    strip.Width = width;
    EXPECT_EQ(strip.GetTargetScreenBannerCount(), visibleBanners) << width;
  }
  constexpr int WidthOfThreeBanners = 3 * BannerWidth + 2 * Spacing;
  EXPECT_EQ(strip.Padding(), (2000 - WidthOfThreeBanners) / 2) << "the banners must be centred";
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
    constexpr float MinVisibleWidth = 4;
    const base::Rect view = Strip().node().LocalRect();
    std::string description;
    for (const auto& banner : Strip().Order()) {
      const base::Rect bounds = banner->node().BoundsIn(Strip().node());
      const float visibleWidth = std::min(bounds.Max().x, view.Max().x) - std::max(bounds.x, view.x);
      if (visibleWidth < MinVisibleWidth) continue;
      const std::string& name = banner->node().Name();
      const bool isCompletelyVisible = visibleWidth > bounds.width - 1;
      if (!description.empty()) description += " ";
      description += isCompletelyVisible ? name : "(" + name + ")";
    }
    return description;
  }
  bool IsABannerCutOff() { return DescribeVisibleBanners().find('(') != std::string::npos; }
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
  constexpr float ShortSwipe = 20, SwipeAcrossScreen = 350, SwipeBeyondLastBanner = 2000;
  StartWith(SevenBanners);
  EXPECT_EQ(DescribeVisibleBanners(), "(cup) race croco (book)") << "the race is the newest event";
  EXPECT_EQ(SwipeAndDescribe(ShortSwipe), "(daily) cup race (croco)");
  EXPECT_EQ(SwipeAndDescribe(ShortSwipe), "daily cup (race)");
  EXPECT_EQ(SwipeAndDescribe(ShortSwipe), "daily cup (race)");
  EXPECT_EQ(SwipeAndDescribe(-SwipeAcrossScreen), "(cup) race croco (book)");
  EXPECT_EQ(SwipeAndDescribe(-SwipeBeyondLastBanner), "(book) season math");
  EXPECT_EQ(SwipeAndDescribe(-ShortSwipe), "(book) season math");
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
  const auto turnSensitiveWheelByOneStep = [&](float movement) {
    constexpr int EventsPerStep = 3;  // only the first one moves the strip
    for (int event = 0; event < EventsPerStep; ++event) {
      _engine.GetInput().Wheel(centre, {0, movement});
      RunFrames(1);
    }
    RunSeconds(0.5);
  };
  turnSensitiveWheelByOneStep(-1);
  EXPECT_EQ(DescribeVisibleBanners(), "(daily) cup race (croco)");
  turnSensitiveWheelByOneStep(1);
  EXPECT_EQ(DescribeVisibleBanners(), "daily cup (race)");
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
  for (int times = 0; times < 2; ++times) {
    Banner("math").SetShown(true);
    EXPECT_EQ(DescribeVisibleBanners(), "(daily) cup math") << "the second call must have no effect";
  }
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
  EXPECT_EQ(Menu().GetInChildren<BannerController>()->GetBannerAdapter<NamedBanner>(), &Banner("broken"));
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

// --- animations

constexpr bool IsAnimated = true;

class BannerAnimationTest : public test::GameTest {
 protected:
  BannerAnimationTest() {
    _secondView.SetActive(false);
    _node.SetActive(false);
    _group.Listen(_animation.BannerShown, Record("signal: shown"));
    _group.Listen(_animation.BannerHidden, Record("signal: hidden"));
  }
  ui::Action Record(const char* call) {
    return [this, call] { _calls.emplace_back(call); };
  }
  std::vector<std::string> TakeCalls() { return std::exchange(_calls, {}); }
  void ShowAtOnce() {
    _animation.Show(!IsAnimated, {});
    TakeCalls();
  }

  std::vector<std::string> _calls;
  engine::Node& _node = _root.AddChild("banner");
  engine::OpacityGroup& _group = _node.Add<engine::OpacityGroup>();
  engine::Node &_firstView = _node.AddChild("first"), &_secondView = _node.AddChild("second");
  BannerAnimationWithCallbacks _animation{_node};
};

TEST_F(BannerAnimationTest, ShowRaisesItsSignalAtTheStartAndCallsTheCallbackAtTheEnd) {
  _animation.Show(IsAnimated, Record("callback"));
  EXPECT_THAT(TakeCalls(), ElementsAre("signal: shown"));
  EXPECT_EQ(_node.Scale().x, 0.5f);
  RunSeconds(0.35);
  EXPECT_THAT(TakeCalls(), ElementsAre("callback"));
}

TEST_F(BannerAnimationTest, HideRaisesItsSignalAndCallsTheCallbackAtTheEnd) {
  ShowAtOnce();
  _animation.Hide(IsAnimated, Record("callback"));
  EXPECT_THAT(TakeCalls(), ElementsAre());
  RunSeconds(0.35);
  EXPECT_THAT(TakeCalls(), ElementsAre("signal: hidden", "callback"));
}

TEST_F(BannerAnimationTest, ViewsAreSwitchedInTheMiddleOfTheirAnimation) {
  ShowAtOnce();
  _animation.ChangeView(_firstView, _secondView, Record("switched"), Record("ended"));
  RunSeconds(0.35);
  EXPECT_THAT(TakeCalls(), ElementsAre("switched"));
  EXPECT_TRUE(_secondView.IsSelfActive() && !_firstView.IsSelfActive());
  _animation.Hide(IsAnimated, {});
  EXPECT_THAT(TakeCalls(), ElementsAre("ended")) << "the next animation must complete the previous one";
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
  EXPECT_THAT(visibleBanners, testing::MatchesRegex(R"(\(.*\) .* \(.*\))")) << "both neighbours are visible";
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
  constexpr int MiddleBanner = 3;
  const bool isInstant = true;
  Strip().SnapToElement(MiddleBanner, isInstant);
  for (const TestBanner& lastBanner : SevenBanners | std::views::reverse) {
    RunFrames(1);
    SaveScreenshot("strip-until-" + lastBanner.name + "-" + GetParam().name);
    const bool canBeScrolled = Strip().isHorizontal;
    EXPECT_EQ(IsABannerCutOff(), canBeScrolled) << DescribeVisibleBanners();
    Banner(lastBanner.name.c_str()).SetShown(false);
  }
}

INSTANTIATE_TEST_SUITE_P(Players, StripPages, testing::ValuesIn(test::Players),
                         [](const auto& info) { return info.param.name; });
INSTANTIATE_TEST_SUITE_P(Players, StripPagesOnTablets, testing::ValuesIn(PlayersWithTablets()),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace menu
