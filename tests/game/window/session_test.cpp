/*
 * Checks when returning from the background promotes another app. One level is left for 10 and
 * then 120 seconds, and a further level for 120 seconds after a correct digit has made an ad due.
 */
#include "game/window/window_features.h"
#include "tests/support/played_level.h"

namespace game {
namespace {

using SessionTest = test::PlayedLevel;

// An ad is due after each correct digit, but the animation before the ad never ends.
struct EndlessAdAfterEachDigit final : IGameInterController, IGameInterAnimation {
  void ResetInterDelay() override {}
  bool IsInterstitialReady(GameInterTriggerType, base::LevelDifficulty, int) override { return true; }
  void ShowInter(GameInterTriggerType, base::LevelDifficulty, std::function<void()>) override {}
  IGameInterAnimation& GetInterAnimation(engine::Node&) override { return *this; }
  void Setup(Setting, engine::OpacityGroup&, engine::OpacityGroup&, base::Vec2) override {}
  // Nothing here reports an end, so the ad stays pending while the test sends the game to the
  // background.
  void Play() override {}
  void PlayBack() override {}
  void RepositionBadge(base::Vec2) override {}
};

TEST_F(SessionTest, AnotherAppIsPromotedInANewSessionUnlessAnAdIsShown) {
  Open("classic easy");
  BindFake<IGameInterController, EndlessAdAfterEachDigit>();
  const auto startLevel = [&] {
    Do("start classic easy");
    Wait(1);
  };
  const auto countPromotionsAfter = [&](double secondsInBackground) {
    // Earlier calls are dropped, so the count covers one stay in the background and the two frames
    // after it.
    ForgetCalls();
    StayInBackground(secondsInBackground);
    RunFrames(2);
    return CountCalls("CrossPromo.CrossPromoShow");
  };
  startLevel();
  EXPECT_EQ(countPromotionsAfter(10), 0) << "the same session goes on";
  EXPECT_EQ(countPromotionsAfter(120), 1);
  startLevel();
  const int cell = FindEmptyCells()[0];
  Enter(cell, CorrectDigit(cell));
  EXPECT_EQ(countPromotionsAfter(120), 0) << "an ad is shown";
}

}  // namespace
}  // namespace game
