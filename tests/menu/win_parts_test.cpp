// Tests parts of the win screen without playing a level.
#include "menu/play_time_text.h"
#include "menu/win/win_screen_widgets_view.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/ads/interstitial_wait.h"
#include "tests/support/started_game.h"

namespace menu {
namespace {

using platform::AdState;

TEST(PlayTime, CountsMinutesWithoutHoursAndRoundsHalvesToEven) {
  for (const auto& [seconds, text] : {std::pair{3725.5f, "62:06"},
                                      {10925.5f, "182:06"},
                                      {59.5f, "01:00"},
                                      {58.5f, "00:58"},
                                      {0.0f, "00:00"}})
    EXPECT_EQ(PlayTimeText(seconds), text);
}

// --- waiting for the advertisement before the celebration

class InterstitialWaitTest : public test::StartedGame {
 protected:
  void SetUp() override {
    Start();
    RunToMenu();
    _wait.Start(_engine, Ads(), [this] { ++_over; });
  }
  void TearDown() override {
    _wait.Stop();
    StartedGame::TearDown();
  }
  static platform::AdsManager& Ads() { return Get<platform::AdsSudokuManager>(); }
  void Tell(AdState state) { Ads().InterstitialStateChanged.Invoke(state); }

  platform::InterstitialWait _wait;
  int _over = 0;
};

TEST_F(InterstitialWaitTest, LastsUntilItIsClosed) {
  for (const AdState state : {AdState::showing, AdState::shown, AdState::clicked}) Tell(state);
  RunSeconds(40);
  EXPECT_EQ(_over, 0);
  Tell(AdState::closed);
  Tell(AdState::closed);
  EXPECT_EQ(_over, 1);
}

TEST_F(InterstitialWaitTest, EndsWhenNothingIsHeardOfIt) {
  Tell(AdState::showing);  // sent by the game itself when it requests the ad
  RunSeconds(3);
  EXPECT_EQ(_over, 0);
  RunSeconds(2);
  EXPECT_EQ(_over, 1);
}

TEST_F(InterstitialWaitTest, EndsWhenThePlayerIsBackAndNothingShows) {
  Tell(AdState::shown);
  StayInBackground(30);
  EXPECT_EQ(_over, 1);
}

TEST_F(InterstitialWaitTest, EndsSoonAfterThePlayerIsBackFromOneThatNeverSaysSo) {
  Get<platform::SimulatedDevice>().SendMessage("EAInterstitialStateChanged", R"({"state":"shown"})");
  RunSeconds(10);
  StayInBackground(30);
  EXPECT_EQ(_over, 0);
  RunSeconds(5);
  EXPECT_EQ(_over, 1);
}

// --- widgets that appear one after another

struct Appearing final : game::WinScreenWidgetWrapper {
  Appearing() : WinScreenWidgetWrapper({}) {}
  ui::AbstractWidgetController* Instance() const override { return nullptr; }
  void SetInstance(ui::AbstractWidgetController*) override {}
  void Init() override {}
  void Show(bool) override {}
};

using WidgetsViewTest = test::GameTest;
TEST_F(WidgetsViewTest, HoldsForASecondOrUntilAllHaveAppeared) {
  for (const auto& [count, seconds] : {std::pair{0, 0.0}, {1, 1.1}, {9, 0.9 + 1.2}}) {
    auto& list = _root.AddChild("list").Add<WinScreenScrollView>();
    WinScreenWidgetsView view(list);
    bool isOver = false;
    game::WinScreenWidgets widgets;
    for (int i = 0; i < count; ++i) widgets.push_back(std::make_shared<Appearing>());
    list.Start(view.ShowWidgetsAnimationCor(
        widgets, [&] { isOver = true; }, true));
    int frames = 0;
    for (; !isOver && frames < 600; ++frames) RunFrames(1);
    EXPECT_NEAR(frames / 60.0, seconds, 0.04) << count;
  }
}

}  // namespace
}  // namespace menu
