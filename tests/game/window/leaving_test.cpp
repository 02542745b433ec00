// Tests that players who leave a classic level find everything unchanged when they return.
#include "tests/support/played_level.h"

namespace game {
namespace {

class LeavingTest : public test::PlayedLevel {
 protected:
  // Enters a correct digit, a mistake and a note, and leaves the notes switched on.
  void StartPlaying() {
    Open("classic hard");
    _cells = FindEmptyCells();
    Enter(_cells[0], CorrectDigit(_cells[0]));
    Enter(_cells[1], WrongDigit(_cells[1]));
    Tap("notes");
    Enter(_cells[2], 5);
    Wait(2);
    _textsBefore = ReadTexts(*this);
    EXPECT_EQ(Read("mistakes"), "1/3");
  }
  // Checks that the player sees the same values, digits and notes as before leaving the level.
  void ExpectUnchangedLevel(const LevelPlayer& player) const { EXPECT_EQ(ReadTexts(player), _textsBefore); }

 private:
  std::vector<std::string> ReadTexts(const LevelPlayer& player) const {
    const std::vector<std::string> names{"difficulty",
                                         "mistakes",
                                         "score",
                                         "notes/face/surface/content/badge",
                                         CellName(_cells[0]) + "/digit",
                                         CellName(_cells[1]) + "/digit",
                                         CellName(_cells[2]) + "/notes"};
    std::vector<std::string> texts;
    for (const std::string& name : names) texts.push_back(player.Read(name));
    return texts;
  }

  std::vector<int> _cells;
  std::vector<std::string> _textsBefore;
};

TEST_F(LeavingTest, LevelIsUnchangedAfterAVisitToTheMenu) {
  StartPlaying();
  Tap("back");
  Wait(1);
  EXPECT_EQ(Scene(), "Menu");
  Tap("Continue");
  Wait(1);
  ExpectUnchangedLevel(*this);
}

TEST_F(LeavingTest, LevelAndItsTimeAreUnchangedAfterAMinuteInTheBackground) {
  StartPlaying();
  const int time = ReadSeconds("timer");
  Do("away 60");
  EXPECT_LE(ReadSeconds("timer"), time + 1);
  ExpectUnchangedLevel(*this);
}

TEST_F(LeavingTest, LevelOpensAgainIfTheGameIsKilledInTheBackground) {
  StartPlaying();
  Do("focus off");
  KillAndStart([&](LevelPlayer& player) { ExpectUnchangedLevel(player); });
}

TEST_F(LeavingTest, LevelCanBeContinuedIfTheGameIsKilledWhileItIsVisible) {
  StartPlaying();
  KillAndStart([&](LevelPlayer& player) {
    player.Tap("Continue");
    player.Wait(1);
    ExpectUnchangedLevel(player);
  });
}

TEST_F(LeavingTest, KillerLevelCannotBeContinued) {
  Open("killer easy");
  const int cell = FindEmptyCells()[0];
  Enter(cell, CorrectDigit(cell));
  Tap("back");
  Wait(1);
  EXPECT_TRUE(Sees("New game"));
  EXPECT_FALSE(Sees("Continue"));
}

TEST_F(LeavingTest, PausedLevelIsStillPausedAfterTheGameWasKilled) {
  StartPlaying();
  Do("key escape");
  Wait(1);
  const std::string time = Read("time_fact/value");
  Do("focus off");
  KillAndStart([&](LevelPlayer& player) {
    EXPECT_TRUE(player.Sees("Paused"));
    EXPECT_EQ(player.Read("time_fact/value"), time);
    player.Tap("resume");
    player.Wait(0.5);
    ExpectUnchangedLevel(player);
  });
}

}  // namespace
}  // namespace game
