#include <gtest/gtest.h>

#include "game/levels/hints_data.h"
#include "tests/game/window/player.h"

namespace game {
namespace {

class SmartHintTest : public test::PlayedLevel {
 protected:
  using PlayedLevel::PlayedLevel;
  void OpenWithHints(const std::string& level) {
    Open(level);
    Get<base::ISettings>().SetValue(base::SettingsItemType::SmartHint, true);
    Get<HintsData>().SetHintsCount(1000);
  }
  // Walks through the explanation and applies it.
  void ApplyHint() {
    while (Read("next") == "Next") {
      Tap("next");
      Wait(0.1);
    }
    Tap("next");
    Wait(0.7);
  }
};

TEST_F(SmartHintTest, AHardBoardFallsToHintsAlone) {
  OpenWithHints("classic hard 7");
  for (int hints = 0; !Sees("New game"); ++hints) {
    ASSERT_LT(hints, 400);
    Tap("hint");
    Wait(1);
    if (Read("next").empty()) break;
    ApplyHint();
    if (Read("hint").empty()) break;  // the board is full
  }
  Wait(8);
  EXPECT_TRUE(Sees("New game"));
}

TEST_F(SmartHintTest, StepsGoBackAndNothingElseEndsIt) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(1);
  const std::string first = Read("message");
  EXPECT_FALSE(first.empty());
  EXPECT_EQ(Read("previous"), "");
  Tap("next");
  Wait(0.7);
  EXPECT_NE(Read("message"), first);
  Tap("previous");
  Wait(0.7);
  EXPECT_EQ(Read("message"), first);
  Do("key escape");
  Wait(0.5);
  EXPECT_EQ(Read("message"), first);
  ApplyHint();
  Wait(0.5);
  EXPECT_EQ(Read("message"), "");
  Tap("cell_0_0");
}

class TabletHintTest : public SmartHintTest {
 protected:
  TabletHintTest() : SmartHintTest({.device = engine::DeviceProfile::Tablet()}) {}
};

TEST_F(TabletHintTest, StaysAtItsStepWhenTheTabletIsTurned) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(1);
  Tap("next");
  Wait(0.7);
  const std::string message = Read("message");
  Do("rotate");
  Wait(0.7);
  EXPECT_EQ(Read("message"), message);
  ApplyHint();
  EXPECT_EQ(Read("message"), "");
}

}  // namespace
}  // namespace game
