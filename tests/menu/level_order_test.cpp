// Tests that players get the levels in the fixed order that is shipped with the game.
#include "tests/support/played_level.h"

namespace menu {
namespace {

class LevelOrderTest : public test::PlayedLevel {
 protected:
  void Choose(const std::string& button) {
    Tap(button);
    Wait(2);
    Tap("difficulty_easy");
    Wait(3);
  }
  void Win() {
    for (const int cell : FindEmptyCells()) {
      Enter(cell, CorrectDigit(cell));
      Wait(0.1);
    }
    Wait(10);
  }
};

// The order in assets/levels/order/line1/easy.txt begins with the levels 18 and 53.
TEST_F(LevelOrderTest, DealsALevelUntilItIsWonAsAClassicOne) {
  Open("killer easy 18", R"({"values": {"level_order": 1}})");
  Win();
  Tap("main");
  Wait(2);
  Choose("start");
  EXPECT_EQ(Level().LevelId, 18);

  Tap("back");
  Wait(2);
  Choose("start");
  EXPECT_EQ(Level().LevelId, 18);

  Win();
  Choose("new_game");
  EXPECT_EQ(Level().LevelId, 53);
}

}  // namespace
}  // namespace menu
