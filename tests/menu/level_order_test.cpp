// Tests the fixed level order that some players get. For other players, the levels are chosen at random.
#include "tests/support/played_level.h"

namespace menu {
namespace {

class LevelOrderTest : public test::PlayedLevel {
 protected:
  void StartEasyLevel(const std::string& button) {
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

TEST_F(LevelOrderTest, OffersALevelAgainUntilItIsWonInTheClassicMode) {
  const int firstLevel = 18, secondLevel = 53;  // see assets/levels/order/line1/easy.txt
  Open("killer easy 18", R"({"values": {"level_order": 1}})");
  Win();
  Tap("main");
  Wait(2);
  StartEasyLevel("start");
  EXPECT_EQ(Level().LevelId, firstLevel) << "only its killer variant was won";

  Tap("back");
  Wait(2);
  StartEasyLevel("start");
  EXPECT_EQ(Level().LevelId, firstLevel) << "it wasn't finished";

  Win();
  StartEasyLevel("new_game");
  EXPECT_EQ(Level().LevelId, secondLevel);
}

}  // namespace
}  // namespace menu
