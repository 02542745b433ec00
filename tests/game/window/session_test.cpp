#include "game/window/window_features.h"
#include "tests/support/played_level.h"

namespace game {
namespace {

using SessionTest = test::PlayedLevel;

// An ad is due after each correct digit, but the animation before the ad never ends.
struct EndlessInter final : IGameInterController, IGameInterAnimation {
  void ResetInterDelay() override {}
  bool IsInterstitialReady(GameInterTriggerType, base::LevelDifficulty, int) override { return true; }
  void ShowInter(GameInterTriggerType, base::LevelDifficulty, std::function<void()>) override {}
  IGameInterAnimation& GetInterAnimation(engine::Node&) override { return *this; }
  void Setup(Setting, engine::OpacityGroup&, engine::OpacityGroup&, base::Vec2) override {}
  void Play() override {}
  void PlayBack() override {}
  void RepositionBadge(base::Vec2) override {}
};

TEST_F(SessionTest, ANewOneOffersTheOtherApplicationButNotOverAnAdvertisement) {
  Open("classic easy");
  BindFake<IGameInterController, EndlessInter>();
  Do("start classic easy");
  Wait(1);
  const auto offersAfter = [&](double secondsAway) {
    CountCalls("");
    StayInBackground(secondsAway);
    RunFrames(2);
    return CountCalls("CrossPromo.CrossPromoShow");
  };
  EXPECT_EQ(offersAfter(10), 0) << "the same session goes on";
  EXPECT_EQ(offersAfter(120), 1);
  Do("start classic easy");
  Wait(1);
  Enter(FindEmptyCells()[0], CorrectDigit(FindEmptyCells()[0]));
  EXPECT_EQ(offersAfter(120), 0);
}

}  // namespace
}  // namespace game
