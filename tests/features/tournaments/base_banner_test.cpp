#include "features/tournaments/screens/base_banner.h"

#include "tests/support/game_test.h"

namespace tournaments {
namespace {

struct StatefulBanner final : BaseBanner {
  bool HasBannerView() const override { return true; }
  void UpdateBannerState() override { SetBannerState(BannerState::Active, true, Record("shown")); }
  void OnStateUpdated() override { calls += "state "; }
  ui::Action Record(const char* call) {
    return [this, call] { calls += std::string(call) + " "; };
  }
  using BaseBanner::SetBannerState;
  std::string calls;
};

constexpr bool IsAnimated = true;

class BannerStateTest : public test::GameTest {
 protected:
  BannerStateTest() {
    _node.SetActive(false);
    _banner.Initialize();
  }
  engine::Node& _node = _root.AddChild("banner");
  const engine::OpacityGroup& _group = _node.Add<engine::OpacityGroup>();
  StatefulBanner& _banner = _node.Add<StatefulBanner>();
};

TEST_F(BannerStateTest, AShownBannerAppearsGradually) {
  _banner.Show();
  EXPECT_FLOAT_EQ(_node.Scale().x, 1.3f);
  RunSeconds(0.4);
  EXPECT_NEAR(_group.Alpha(), 0.5, 0.1);
  EXPECT_FALSE(_group.AcceptsTouches());
  RunSeconds(0.5);
  EXPECT_EQ(_group.Alpha(), 1);
  EXPECT_TRUE(_group.AcceptsTouches());
  EXPECT_EQ(_banner.calls, "state shown ");
}

TEST_F(BannerStateTest, ShowingABannerTwiceHasNoFurtherEffect) {
  for (int times = 0; times < 2; ++times) _banner.Show();
  EXPECT_EQ(_banner.calls, "state ");
}

TEST_F(BannerStateTest, HidingCompletesTheAppearanceAndFadesTheBannerOut) {
  _banner.Show();
  RunSeconds(0.4);
  _banner.SetBannerState(BannerState::Hidden, IsAnimated, _banner.Record("hidden"));
  EXPECT_EQ(_node.Scale().x, 1);
  EXPECT_EQ(_banner.calls, "state shown state ");
  RunSeconds(0.9);
  EXPECT_FALSE(_node.IsSelfActive());
  EXPECT_EQ(_banner.calls, "state shown state hidden ");
}

TEST_F(BannerStateTest, ABannerCanBeHiddenAtOnceWhileItAppears) {
  _banner.Show();
  _banner.Hide();
  EXPECT_FALSE(_node.IsSelfActive());
  EXPECT_EQ(_banner.State(), BannerState::Hidden);
}

TEST_F(BannerStateTest, LoadingHasNoAnimation) {
  _banner.SetBannerState(BannerState::Loading, IsAnimated, _banner.Record("never called"));
  RunSeconds(1);
  EXPECT_EQ(_banner.calls, "state ");
}

TEST_F(BannerStateTest, AnInvalidStateIsRefused) {
  _banner.Show();
  EXPECT_THROW(_banner.SetBannerState(BannerState::None, IsAnimated), std::out_of_range);
}

}  // namespace
}  // namespace tournaments
