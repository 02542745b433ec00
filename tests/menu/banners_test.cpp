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

TEST(StripGeometryTest, SizesAndPositions) {
  StripGeometry strip{{16, 12, false, 2, 0, 240, 132}, 375, 2};
  EXPECT_EQ(strip.GetBannerSize(), (base::Vec2{165.5f, 132}));
  EXPECT_FALSE(strip.IsScrollActive());
  EXPECT_EQ(strip.GetBannerStart(0), 16);
  strip.Count = 5;
  for (const auto& [position, offset] : {std::pair{0, 0.0f}, {1, 0.0f}, {2, 177.5f}, {4, 532.5f}})
    EXPECT_EQ(strip.GetScrollOffset(position), offset) << position;
  EXPECT_EQ(strip.ClampPosition(0), 1);
  EXPECT_EQ(strip.ClampPosition(9), 4);

  strip.Settings.DynamicReferencedBannersCount = true;
  strip.Settings.MaxReferencedBannersCount = 3;
  for (const auto& [width, count] : {std::pair{200.0f, 0}, {524.0f, 2}, {523.0f, 1}, {2000.0f, 3}}) {
    strip.Width = width;
    EXPECT_EQ(strip.GetTargetScreenBannerCount(), count) << width;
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
  std::string InView() {
    const base::Rect view = Strip().node().LocalRect();
    std::string seen;
    for (const auto& banner : Strip().Order()) {
      const base::Rect place = banner->node().BoundsIn(Strip().node());
      const float width = std::min(place.Max().x, view.Max().x) - std::max(place.x, view.x);
      const std::string& name = banner->node().Name();
      if (width >= 12)
        seen += (seen.empty() ? "" : " ") + (width > place.width - 1 ? name : "(" + name + ")");
    }
    return seen;
  }
  std::string AfterSwipe(float way) {
    test::Swipe(Strip().node(), {way, 0});
    RunSeconds(0.5);
    return InView();
  }
  void LeaveAndComeBack(const std::function<void()>& meanwhile = {}) {
    Do("tap options");
    ui::Run(meanwhile);
    Do("key escape");
  }
};

TEST_F(StripTest, TurnsToTheNewestEventAndThenByOneForEachShortSwipe) {
  StartWith(SevenBanners);
  EXPECT_EQ(InView(), "(cup) race croco (book)");
  EXPECT_EQ(AfterSwipe(20), "(daily) cup race (croco)");
  EXPECT_EQ(AfterSwipe(20), "daily cup (race)");
  EXPECT_EQ(AfterSwipe(20), "daily cup (race)");
  EXPECT_EQ(AfterSwipe(-350), "(cup) race croco (book)");
  EXPECT_EQ(AfterSwipe(-2000), "(book) season math");
  EXPECT_EQ(AfterSwipe(-20), "(book) season math");
  EXPECT_EQ(Banner("race").taps + Banner("croco").taps + Banner("math").taps, 0);
  Do("tap math/banner");
  EXPECT_EQ(Banner("math").taps, 1);
}

TEST_F(StripTest, AStepOfTheWheelTurnsByOne) {
  StartWith(SevenBanners);
  AfterSwipe(2000);
  const engine::Node& strip = Strip().node();
  const base::Vec2 middle =
      engine::WorldToScreen(_engine, strip.WorldTransform().Apply(strip.LocalRect().Center()));
  for (const auto& [step, seen] :
       {std::pair{-1.0f, "(daily) cup race (croco)"}, {1.0f, "daily cup (race)"}}) {
    for (int event = 0; event < 3; ++event) {  // a sensitive mouse wheel sends several events per step
      _engine.GetInput().Wheel(middle, {0, step});
      RunFrames(1);
    }
    RunSeconds(0.5);
    EXPECT_EQ(InView(), seen);
  }
}

TEST_F(StripTest, StaysWhereItWasLeftUnlessItsBannersHaveChanged) {
  StartWith(SevenBanners);
  AfterSwipe(-2000);
  LeaveAndComeBack();
  EXPECT_EQ(InView(), "(book) season math");
  LeaveAndComeBack([&] { Banner("race").isDue = false; });
  EXPECT_EQ(InView(), "(cup) croco book (season)");
}

TEST_F(StripTest, ABannerThatComesLaterIsBroughtIntoViewUnlessItStandsBefore) {
  StartWith({SevenBanners.begin(), SevenBanners.begin() + 4});
  Banner("season").SetShown(false);
  Banner("math").SetShown(false);
  EXPECT_EQ(AfterSwipe(-100), "daily cup");
  Banner("math").SetShown(true);
  Banner("math").SetShown(true);
  EXPECT_EQ(InView(), "(daily) cup math");
  Banner("season").SetShown(true);
  EXPECT_EQ(InView(), "(daily) cup season (math)");
  Banner("daily").SetShown(false);
  EXPECT_EQ(InView(), "cup season (math)");
  Banner("cup").node().Destroy();
  RunFrames(1);
  EXPECT_EQ(InView(), "season math");
}

TEST_F(StripTest, ABrokenAdapterCostsOnlyItsOwnBanner) {
  _log.Expect("no banner today");
  StartWith({{"broken", {1, 9}}, {"off", {1, 8}}, SevenBanners[0], SevenBanners[1]});
  EXPECT_EQ(InView(), "daily math");
  auto& controller = *Menu().GetInChildren<BannerController>();
  controller.ShowMathPuzzleBanner(false);
  EXPECT_EQ(InView(), "daily");
  EXPECT_NEAR(Banner("daily").node().BoundsIn(Strip().node()).Center().x, 0, 0.01);
  EXPECT_EQ(FindBannerAdapter<NamedBanner>(&controller), &Banner("broken"));
}

TEST_F(StripTest, TheLastFingerThatBeganToDragTurnsIt) {
  StartWith(SevenBanners);
  test::Swipe(Strip().node(), {20, 0}, 4, false);
  engine::Input& input = _engine.GetInput();
  const base::Vec2 from = engine::WorldToScreen(_engine, Strip().node().WorldPosition());
  input.Press(1, from);
  input.Move(1, from + base::Vec2{-60, 0});
  input.Release(0);
  RunFrames(1);
  EXPECT_FALSE(Strip().IsScrolling()) << "the second one still drags";
  input.Release(1);
  RunSeconds(0.5);
  EXPECT_EQ(InView(), "(race) croco book (season)");
}

TEST_F(StripTest, ADragThatAPopupInterruptsSettles) {
  StartWith(SevenBanners);
  test::Swipe(Strip().node(), {-60, 0}, 4, false);
  Menu().GetInChildren<BannerController>()->Unsubscribe();
  RunSeconds(0.5);
  EXPECT_EQ(InView(), "(cup) race croco (book)");
}

// --- states of a banner

struct StatefulBanner final : BaseBanner {
  void OnInitialize() override { _bannerView = this; }
  void OnBecomeVisible() override {}
  void OnSubscribe() override {}
  void OnUnsubscribe() override {}
  void OnFocused() override {}
  void UpdateBannerState() override { SetBannerState(BannerState::Active, true, Note("shown")); }
  void OnStateUpdated() override { heard += "state "; }
  ui::Action Note(const char* what) {
    return [this, what] { heard += std::string(what) + " "; };
  }
  using BaseBanner::SetBannerState;
  std::string heard;
};

TEST_F(StripTest, ABannerAnimatesBetweenItsStates) {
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
  banner.SetBannerState(BannerState::Hidden, true, banner.Note("hidden"));
  EXPECT_EQ(node.Scale().x, 1);
  RunSeconds(0.9);
  EXPECT_FALSE(node.IsSelfActive());
  banner.SetBannerState(BannerState::Loading, true, banner.Note("never"));
  EXPECT_EQ(banner.heard, "state shown state hidden state ");
  EXPECT_THROW(banner.SetBannerState(BannerState::None, true), std::out_of_range);
  banner.Show();
  banner.Hide();
  EXPECT_FALSE(node.IsSelfActive());
  EXPECT_EQ(banner.State(), BannerState::Hidden);
}

TEST_F(StripTest, TheQuickAnimationTellsAtItsStartAndAtItsEndAndChangesFaces) {
  StartInMenu();
  engine::Node& node = Menu().AddChild("banner");
  auto& group = node.Add<engine::OpacityGroup>();
  engine::Node &first = node.AddChild("first"), &second = node.AddChild("second");
  second.SetActive(false);
  node.SetActive(false);
  BannerAnimationWithCallbacks animation(node);
  std::string heard;
  const auto note = [&](const char* what) { return [&heard, what] { heard += what; }; };
  group.Listen(animation.BannerShown, note("shown "));
  group.Listen(animation.BannerHidden, note("hidden "));
  animation.Show(true, note("1 "));
  EXPECT_EQ(heard, "shown ");
  EXPECT_EQ(node.Scale().x, 0.5f);
  RunSeconds(0.35);
  animation.ChangeView(first, second, note("face "), note("2 "));
  RunSeconds(0.35);
  EXPECT_TRUE(second.IsSelfActive() && !first.IsSelfActive());
  animation.Hide(true, note("3"));
  EXPECT_EQ(heard, "shown 1 face 2 ");
  RunSeconds(0.35);
  EXPECT_EQ(heard, "shown 1 face 2 hidden 3");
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

TEST_P(StripPages, ShowThatThereIsMore) {
  StartWith(SevenBanners, {.theme = static_cast<int>(GetParam().theme)});
  const float onwards = GetParam().language == std::string("ar") ? 30 : -30;
  const int position = Strip().Position();
  EXPECT_THAT(AfterSwipe(onwards), testing::MatchesRegex(R"(\(.*\) .* \(.*\))"));
  EXPECT_EQ(Strip().Position(), position + 1);
  if (GetParam().screen.profile.isTablet) {
    Strip().SnapToElement(6, false);
    for (int turns = 0; turns < 2; ++turns) {
      Do("rotate");
      EXPECT_THAT(InView(), testing::EndsWith("season math"));
    }
    Strip().SnapToElement(3, true);
    const std::string before = InView();
    Do("rotate");
    Do("rotate");
    EXPECT_EQ(InView(), before);
  }
  for (auto count = SevenBanners.size(); count > 0; --count) {
    RunFrames(1);
    if (count == 7 || count <= 3) SaveScreenshot("strip-" + std::to_string(count) + "-" + GetParam().name);
    EXPECT_EQ(InView().find('(') != std::string::npos, Strip().isHorizontal) << count << ": " << InView();
    Banner(SevenBanners[count - 1].name.c_str()).SetShown(false);
  }
}

INSTANTIATE_TEST_SUITE_P(Players, StripPages, testing::ValuesIn(test::Players),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace menu
