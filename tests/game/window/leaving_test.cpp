// Tests that players who leave the game in the middle of a level find everything unchanged when they return.
#include "tests/support/played_level.h"

namespace game {
namespace {

class LeavingTest : public test::PlayedLevel {
 protected:
  // Enters a correct digit, a mistake and a note, and leaves the notes switched on.
  void Begin() {
    Open("classic hard");
    _cells = FindEmptyCells();
    Enter(_cells[0], CorrectDigit(_cells[0]));
    Enter(_cells[1], WrongDigit(_cells[1]));
    Tap("notes");
    Enter(_cells[2], 5);
    Wait(2);
    _facts = FactsOf(*this);
    EXPECT_EQ(Read("mistakes"), "1/3");
  }
  std::vector<std::string> FactsOf(const LevelPlayer& player) const {
    std::vector<std::string> facts;
    for (const char* fact : {"difficulty", "mistakes", "score", "notes/badge"})
      facts.push_back(player.Read(fact));
    for (const int cell : {0, 1}) facts.push_back(player.Read(CellName(_cells[cell]) + "/digit"));
    facts.push_back(player.Read(CellName(_cells[2]) + "/notes"));
    return facts;
  }

  std::vector<int> _cells;
  std::vector<std::string> _facts;
};

TEST_F(LeavingTest, ByTheButtonAndBackFromTheMenu) {
  Begin();
  Tap("back");
  Wait(1);
  EXPECT_EQ(Scene(), "Menu");
  Tap("Continue");
  Wait(1);
  EXPECT_EQ(FactsOf(*this), _facts);
}

TEST_F(LeavingTest, ToAnotherApplication) {
  Begin();
  const int time = ReadSeconds("timer");
  Do("away 60");
  EXPECT_LE(ReadSeconds("timer"), time + 1);
  EXPECT_EQ(FactsOf(*this), _facts);
}

TEST_F(LeavingTest, KilledInTheBackground) {
  Begin();
  Do("focus off");
  KillAndStart([&](LevelPlayer& player) { EXPECT_EQ(FactsOf(player), _facts); });
}

TEST_F(LeavingTest, KilledBeforeHisEyes) {
  Begin();
  KillAndStart([&](LevelPlayer& player) {
    player.Tap("Continue");
    player.Wait(1);
    EXPECT_EQ(FactsOf(player), _facts);
  });
}

TEST_F(LeavingTest, AKillerGameIsForGood) {
  Open("killer easy");
  Enter(FindEmptyCells()[0], CorrectDigit(FindEmptyCells()[0]));
  Tap("back");
  Wait(1);
  EXPECT_TRUE(Sees("New game"));
  EXPECT_FALSE(Sees("Continue"));
}

TEST_F(LeavingTest, KilledWhilePaused) {
  Begin();
  Do("key escape");
  Wait(1);
  const std::string time = Read("time_fact/value");
  Do("focus off");
  KillAndStart([&](LevelPlayer& player) {
    EXPECT_TRUE(player.Sees("Paused"));
    EXPECT_EQ(player.Read("time_fact/value"), time);
    player.Tap("resume");
    player.Wait(0.5);
    EXPECT_EQ(FactsOf(player), _facts);
  });
}

}  // namespace
}  // namespace game
