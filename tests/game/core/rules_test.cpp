// Tests the timer, the score, the autocomplete search, the state of a new level and the validation of
// puzzles.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "base/runtime.h"
#include "base/text.h"
#include "game/core/autocomplete/autocomplete_manager.h"
#include "game/core/level/board_enumerable.h"
#include "game/core/level/level_properties.h"
#include "game/core/play/score_handler.h"
#include "game/core/variants/kakuro_runs.h"
#include "game/core/variants/killer_cages.h"
#include "tests/game/core/boards.h"

namespace game::tests {
namespace {

using testing::ElementsAre;
using Item = SettingsItemType;

class TimedTest : public testing::Test {
 protected:
  TimedTest() : runtime(std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31))) {}
  // Advances the clock in small steps, like the frames of the game, and calls `update` after each step.
  template <class Update>
  void PassTime(double seconds, Update update) {
    for (double secondsLeft = seconds; secondsLeft > 1e-9; secondsLeft -= 0.1) {
      static_cast<base::SimulatedClock&>(*runtime.clock).Advance(0.1);
      update();
    }
  }
  base::Runtime runtime;
};

using TimerTest = TimedTest;

TEST_F(TimerTest, DoesNotCountTheTimeWhileItIsFrozen) {
  Timer timer(1);
  int ticks = 0;
  const auto subscription = timer.Tick.Subscribe([&](float) { ++ticks; });
  const auto update = [&] { timer.Update(); };
  timer.Start();
  PassTime(17.5, update);
  timer.SetFreezeFactors(TimerFreezeFactors::AdsShown);
  EXPECT_NEAR(timer.Time, 17.5, 1e-3);
  PassTime(30, update);
  timer.SetFreezeFactors(TimerFreezeFactors::None);
  timer.Start();  // has no effect, because the timer is already running
  PassTime(17.5, update);
  EXPECT_NEAR(timer.Time, 17.5 + 17.5, 0.15);
  const int oncePerSecond = 35, whenFrozen = 1;
  EXPECT_EQ(ticks, oncePerSecond + whenFrozen);
}

TEST_F(TimerTest, PauseDiscardsTheUnfinishedSecond) {
  Timer timer(1);
  const auto update = [&] { timer.Update(); };
  timer.Start();
  PassTime(10.75, update);
  timer.Pause();
  PassTime(100, update);
  timer.Start();
  PassTime(0.5, update);
  EXPECT_NEAR(timer.Time, 10, 0.15);
  PassTime(0.7, update);
  EXPECT_NEAR(timer.Time, 11, 0.25);
}

TEST_F(TimerTest, CountsASlowFrameCompletely) {
  Timer timer(1);
  timer.Start();
  PassTime(11, [&] { timer.Update(); });
  static_cast<base::SimulatedClock&>(*runtime.clock).Advance(5);
  timer.Update();
  EXPECT_NEAR(timer.Time, 11 + 5, 0.5);
}

TEST_F(TimerTest, CanBeFrozenBeforeItStarts) {
  Timer timer(1);
  timer.SetFreezeFactors(TimerFreezeFactors::ApplicationPaused);
  timer.Start();
  PassTime(5, [&] { timer.Update(); });
  EXPECT_EQ(timer.Time, 0);
}

TEST_F(TimerTest, RefusesAPeriodOfZeroSeconds) {
  constexpr float SecondsPerTick = 0;
  EXPECT_THROW(Timer{SecondsPerTick}, std::invalid_argument);
}

class ScoreTest : public TimedTest {
 protected:
  // The points for a digit decrease every ten seconds until the next correct digit.
  static constexpr int MaxPoints = 60, MinPoints = 20, PointsPerDecrease = 5;
  // The points are multiplied by this number if the digit completes a row, column or box, by twice this
  // number if it completes two of them, and so on.
  static constexpr int ZoneBonus = 5;

  ScoreTest() {
    settings.Set(GameMode::Classic, base::LevelDifficulty::Easy, 0,
                 {.MaxBasePoints = MaxPoints,
                  .MinBasePoints = MinPoints,
                  .BPDecreasementPeriod = 10,
                  .BPDecreasementValue = PointsPerDecrease});
  }
  // Waits on a board that has only `emptyCells` left, and then fills the cell at the top left. Returns the
  // points for this move.
  int WaitAndFillTopLeftCell(double secondsWaited, std::initializer_list<int> emptyCells,
                             PlacedBy placedBy = PlacedBy::Player) {
    Board board(CreateSampleLevel(GameMode::Classic));
    SolveExcept(*board, emptyCells);
    ScoreHandler score(*board, settings, board.rules);
    board->StartTimer();
    PassTime(secondsWaited + 0.05, [&] { board->UpdateTimer(); });
    board->Cells().SetCell(TopLeft, 1, placedBy);
    return score.Score();
  }

  ScoreHandlersSettings settings;
};

TEST_F(ScoreTest, PointsDecreaseWhileThePlayerWaits) {
  const auto noCompletedZone = {TopLeft, 1, 9, 10};
  EXPECT_EQ(WaitAndFillTopLeftCell(0, noCompletedZone), MaxPoints);
  EXPECT_EQ(WaitAndFillTopLeftCell(9.8, noCompletedZone), MaxPoints);
  EXPECT_EQ(WaitAndFillTopLeftCell(25, noCompletedZone), MaxPoints - 2 * PointsPerDecrease);
  EXPECT_EQ(WaitAndFillTopLeftCell(200, noCompletedZone), MinPoints);
}

TEST_F(ScoreTest, CompletedZonesMultiplyThePoints) {
  constexpr int PointsAfter25Seconds = MaxPoints - 2 * PointsPerDecrease;
  const auto completedRowAndBox = {TopLeft, 27};
  EXPECT_EQ(WaitAndFillTopLeftCell(25, completedRowAndBox), 2 * ZoneBonus * PointsAfter25Seconds);
}

TEST_F(ScoreTest, WaitingReducesOnlyTheZoneBonusOfHints) {
  const auto noCompletedZone = {TopLeft, 1, 9, 10}, completedColumn = {TopLeft, 1};
  EXPECT_EQ(WaitAndFillTopLeftCell(200, noCompletedZone, PlacedBy::Hint), MaxPoints);
  EXPECT_EQ(WaitAndFillTopLeftCell(200, completedColumn, PlacedBy::Hint), MaxPoints + ZoneBonus * MinPoints);
}

TEST_F(ScoreTest, CorrectDigitEarnsPointsOnlyOnce) {
  constexpr int PreviousScore = 1000;
  Board board(CreateSampleLevel(GameMode::Classic));
  board->Data().Statistics.Score = PreviousScore;
  ScoreHandler score(*board, settings, board.rules);
  board->Cells().SetCell(TopLeft, 9);
  EXPECT_EQ(score.Score(), PreviousScore) << "a wrong digit";
  SolveCell(*board, TopLeft);
  board->Cells().ClearCell(TopLeft);
  SolveCell(*board, TopLeft);
  EXPECT_EQ(score.Score(), PreviousScore + MaxPoints);
}

// If mistakes aren't checked, a row is already complete when all of its cells are filled.
class UncheckedScoreTest : public ScoreTest {
 protected:
  // Fills the whole board except for cells 0, 1, 9 and 10. The solutions of cells 0 and 1 are 1 and 2.
  UncheckedScoreTest() {
    SolveExcept(*board, {0, 1, 9, 10});
    board->Data().LocalSettings.SetValue(Item::AutoCheckMistakes, false);
  }
  Board board{CreateSampleLevel(GameMode::Classic)};
};

TEST_F(UncheckedScoreTest, FullRowEarnsItsBonusWhenItsLastMistakeIsCorrected) {
  board->Cells().SetCell(0, 2);
  board->Cells().SetCell(1, 1);
  ScoreHandler score(*board, settings, board.rules);
  SolveCell(*board, 0);
  EXPECT_EQ(score.Score(), MaxPoints) << "the row is full, but still wrong";
  SolveCell(*board, 1);
  EXPECT_EQ(score.Score(), MaxPoints + ZoneBonus * MaxPoints) << "the completed row multiplies the points";
}

TEST_F(UncheckedScoreTest, RowEarnsItsBonusAlthoughACorrectDigitWasReplacedForAWhile) {
  ScoreHandler score(*board, settings, board.rules);
  SolveCell(*board, 0);
  board->Cells().SetCell(0, 3);
  SolveCell(*board, 1);
  SolveCell(*board, 0);
  EXPECT_EQ(score.Score(), MaxPoints + ZoneBonus * MaxPoints);
}

TEST_F(ScoreTest, DigitsFromBeforeTheScoreHandlerEarnNothing) {
  settings.Set(GameMode::Killer, base::LevelDifficulty::Easy, 0,
               {.MaxBasePoints = MaxPoints, .MinBasePoints = MaxPoints});
  constexpr int SolvedBefore = 0, SolvedAfterwards = 1;  // in the same cage
  Board board(CreateSampleLevel(GameMode::Killer));
  SolveCell(*board, SolvedBefore);
  ScoreHandler score(*board, settings, board.rules);
  SolveCell(*board, SolvedAfterwards);
  EXPECT_EQ(score.Score(), MaxPoints) << "only one of the digits earns points";
  EXPECT_TRUE(board->Cells().IsCellRewarded(SolvedBefore)) << "it can't earn points later, either";
}

TEST_F(ScoreTest, UsesThePointsOfTheConfiguredVersion) {
  constexpr int NewPoints = 1000;
  settings.Set(GameMode::Classic, base::LevelDifficulty::Easy, 2,
               {.MaxBasePoints = NewPoints, .MinBasePoints = NewPoints});
  const std::pair<int, int> pointsOfVersions[] = {{0, MaxPoints}, {1, MaxPoints}, {2, NewPoints}};
  for (const auto& [version, points] : pointsOfVersions) {
    Rules rules;
    rules.scoreBalanceVersion = version;
    Board board(CreateSampleLevel(GameMode::Classic), {}, rules);
    EXPECT_EQ(ScoreHandler(*board, settings, rules).CalcPoints(), points) << "version " << version;
  }
}

TEST(Autocomplete, FindsCellsOneAfterAnother) {
  using enum AutocompleteType;
  using FoundCells = std::vector<std::pair<int, AutocompleteType>>;
  struct Case {
    std::vector<int> emptyCells;
    std::optional<int> wrongCell;
    FoundCells found;
  };
  const Case cases[] = {
      {{8, 80}, {}, {{8, Row}, {80, Column}}},
      {{8, 7}, {}, {}},
      {{8, 10, 73}, {}, {{10, Block}, {73, Column}, {8, Row}}},
      {{}, 72, {{72, Column}}},
  };
  for (const auto& [emptyCells, wrongCell, found] : cases) {
    Board board(CreateSampleLevel(GameMode::Classic));
    // Autocomplete never fills these cells, because each row, column and box contains two or none of them.
    const std::set<int> ambiguousCells{33, 34, 60, 61};
    for (int cell = 0; cell < 81; ++cell)
      if (!ambiguousCells.contains(cell) && !std::ranges::count(emptyCells, cell)) SolveCell(*board, cell);
    if (wrongCell) board->Cells().SetCell(*wrongCell, 1);

    constexpr CellPosition LastFilledCell{0, 0};
    constexpr Nonet ItsBox{{0, 0}, {3, 3}};
    AutocompleteSequence sequence(3, 3);
    FindCellsToAutocomplete(*board, LastFilledCell, ItsBox, sequence);
    FoundCells actual;
    for (const auto& item : sequence)
      actual.emplace_back(board->Cells().IndexOf(item.CellPosition), item.Type);
    EXPECT_EQ(actual, found);
    EXPECT_FALSE(sequence.IsLast) << "four cells stay empty";
  }
}

TEST(NewLevel, ContainsOnlyTheGivenDigits) {
  PlayersSettings settings;
  const LevelConfig level = CreateSampleLevel(GameMode::Classic, GivenCells{3, 4});
  const auto data = CreateLevelData(level, nullptr, settings, Rules());
  EXPECT_EQ(data->Cells[3], 4);
  EXPECT_EQ(data->Cells[4], 5);
  EXPECT_EQ(std::ranges::count(data->Cells, 0), 81 - 2);
}

TEST(NewLevel, UsesTheSettingsOfItsType) {
  struct LevelOfType final : ILevelMetaInfo {
    explicit LevelOfType(base::GameType type) : type(type) {}
    base::GameType GameType() const override { return type; }
    base::GameType type;
  };
  struct Case {
    base::GameType type;
    bool limitsMistakes, checksMistakes, showsScore;
  };
  using enum base::GameType;
  const Case cases[] = {
      {.type = Default, .limitsMistakes = false, .checksMistakes = false, .showsScore = true},
      {.type = DailyChallenge, .limitsMistakes = false, .checksMistakes = false, .showsScore = false},
      {.type = EventsLimited, .limitsMistakes = true, .checksMistakes = true, .showsScore = false},
  };
  Rules rules;
  rules.fastMode = true;
  rules.onlyStandardScores = true;
  for (const auto& [type, limitsMistakes, checksMistakes, showsScore] : cases) {
    PlayersSettings settings{Item::Score};  // all other settings of the player are off
    const LevelOfType metaInfo(type);
    const auto data = CreateLevelData(CreateSampleLevel(GameMode::Classic), &metaInfo, settings, rules);
    data->LocalSettings.ConnectToPlayerSettings(settings, rules);
    EXPECT_EQ(data->FastMode, false) << "available, but off";
    EXPECT_EQ(data->LocalSettings.GetValue(Item::MistakesLimit), limitsMistakes);
    EXPECT_EQ(data->LocalSettings.GetValue(Item::AutoCheckMistakes), checksMistakes);
    EXPECT_EQ(data->LocalSettings.GetValue(Item::Score), showsScore);
  }
}

TEST(LocalLevelSettings, MistakesLimitStaysOffOnceThePlayerHasSwitchedItOff) {
  Board board(CreateSampleLevel(GameMode::Classic), {Item::MistakesLimit});
  EXPECT_TRUE(board->GetSettingsValue(Item::MistakesLimit));
  board.settings.SetValue(Item::MistakesLimit, false);
  board.settings.SetValue(Item::MistakesLimit, true);
  EXPECT_FALSE(board->GetSettingsValue(Item::MistakesLimit));
}

TEST(LevelStatistics, RoundsHalfSecondsToTheEvenSecond) {
  const std::pair<float, int> roundedTimes[] = {{2.5f, 2}, {3.5f, 4}, {59.49f, 59}};
  for (const auto& [secondsPlayed, roundedSeconds] : roundedTimes) {
    LevelStatistics statistics;
    statistics.TimePlayed = secondsPlayed;
    EXPECT_EQ(statistics.Time1S(), roundedSeconds);
  }
}

TEST(LevelConfig, InvalidPartsAreFound) {
  struct Case {
    GameMode mode;
    const char* problem;
    void (*damage)(LevelConfig&);
  };
  using enum GameMode;
  const Case cases[] = {
      {Classic, "missing cell", [](LevelConfig& level) { level.CellsData.pop_back(); }},
      {Classic, "too many given digits", [](LevelConfig& level) { level.CellsVisibilityData.push_back(0); }},
      {Classic, "digit too large", [](LevelConfig& level) { level.CellsData[5] = 10; }},
      {Classic, "negative width", [](LevelConfig& level) { level.Width = -9; }},
      {Classic, "cell count overflows", [](LevelConfig& level) { level.Width = level.Height = 65536; }},
      {Classic, "boxes without a width", [](LevelConfig& level) { level.NonetWidth = 0; }},
      {Classic, "boxes too high", [](LevelConfig& level) { level.NonetHeight = 4; }},
      {Classic, "too many different digits", [](LevelConfig& level) { level.MaxNumber = 31; }},
      {Classic, "unknown mode", [](LevelConfig& level) { level.Mode = static_cast<GameMode>(200); }},
      {Killer, "cage outside the board", [](LevelConfig& level) { level.Groups[0][0] = 81; }},
      {Killer, "negative cell in a cage", [](LevelConfig& level) { level.Groups[0][0] = -1; }},
      {Killer, "cell in two cages", [](LevelConfig& level) { level.Groups[0].push_back(80); }},
      {Killer, "cell without a cage", [](LevelConfig& level) { level.Groups.pop_back(); }},
      {Jigsaw, "no regions", [](LevelConfig& level) { level.Groups.clear(); }},
      {MoreLess, "missing sign", [](LevelConfig& level) { level.SignsInfo.pop_back(); }},
      {EvenOdd, "even cell outside the board", [](LevelConfig& level) { level.EvenCells.push_back(81); }},
      {Kakuro, "missing sum", [](LevelConfig& level) { level.CellsKeysVerticalData.pop_back(); }},
      {Kakuro, "clue outside the board", [](LevelConfig& level) { level.DeadPoints.push_back(25); }},
      {Kakuro, "digit in a clue", [](LevelConfig& level) { level.CellsData[0] = 1; }},
  };
  for (const auto& [mode, problem, damage] : cases) {
    LevelConfig level = mode == Kakuro ? CreateSampleKakuro() : CreateSampleLevel(mode);
    EXPECT_EQ(FindError(level), std::nullopt);
    damage(level);
    EXPECT_TRUE(FindError(level)) << problem;
  }
}

TEST(KillerCages, NeighboursDoNotContinueInTheNextRow) {
  // The cages, by their indices:
  //   0 0 1
  //   2 3 1
  //   2 3 3
  LevelConfig level;
  level.Mode = GameMode::Killer;
  level.Width = level.Height = 3;
  level.Groups = {{0, 1}, {2, 5}, {3, 6}, {4, 7, 8}};
  constexpr int LeftCage = 2;
  EXPECT_THAT(GetAdjacentCellsOfAGroup(level, LeftCage), ElementsAre(0, 4, 7));
  EXPECT_THAT(GetAdjacentGroupsOfAGroup(level, LeftCage), ElementsAre(0, 3));
  constexpr int CellOutsideTheBoard = 9;
  EXPECT_THROW(GetGroupIndexOfACell(level, CellOutsideTheBoard), std::out_of_range);
}

TEST(Jigsaw, ParsesTheRegionOfEachCell) {
  const std::string rows[] = {"001",  //
                              "011",  //
                              "221"};
  EXPECT_THAT(ParseJigsawPattern(rows),
              ElementsAre(ElementsAre(0, 1, 3), ElementsAre(2, 4, 5, 8), ElementsAre(6, 7)));
}

// Writes the numbers of a board as text, with one line per row.
std::string FormatGrid(const std::vector<int>& numbers, std::size_t width) {
  std::string grid = "\n";
  for (std::size_t i = 0; i < numbers.size(); ++i)
    grid += std::to_string(numbers[i]) + (i % width == width - 1 ? '\n' : ' ');
  return grid;
}

TEST(Kakuro, CluesContainTheSumsOfTheirRuns) {
  const LevelConfig level = CreateSampleKakuro();
  EXPECT_EQ(FormatGrid(level.CellsData, 5), R"(
0 0 0 0 0
0 1 2 3 4
0 3 1 0 2
0 2 0 4 1
0 5 3 1 0
)");
  const std::vector<int>& sumsOfRows = level.CellsKeysHorizontalData;
  const std::vector<int>& sumsOfColumns = level.CellsKeysVerticalData;
  EXPECT_EQ(FormatGrid(sumsOfRows, 5), R"(
0 0 0 0 0
10 0 0 0 0
4 0 0 2 0
2 0 5 0 0
9 0 0 0 0
)");
  constexpr int TopClue = 1, InnerClue = 13;
  EXPECT_EQ(sumsOfColumns[TopClue], 1 + 3 + 2 + 5);
  EXPECT_EQ(sumsOfColumns[InnerClue], 4 + 1);
}

TEST(Kakuro, FindsTheRunsOfACell) {
  const LevelConfig level = CreateSampleKakuro();
  const KakuroRuns runsOfCell{.Column = {.Line = 1, .First = 1, .Last = 4},
                              .Row = {.Line = 2, .First = 1, .Last = 2}};
  EXPECT_EQ(GetBlocksData(level, {1, 2}), runsOfCell);
  const KakuroRuns runsOfClue{.Column = {.Line = 3, .First = 2, .Last = 2},
                              .Row = {.Line = 2, .First = 3, .Last = 3}};
  EXPECT_EQ(GetBlocksData(level, {3, 2}), runsOfClue);
}

TEST(Kakuro, InvalidDigitsOrGivensLeaveTheLevelUnchanged) {
  const LevelConfig original = CreateSampleKakuro();
  LevelConfig level = original;
  EXPECT_FALSE(FillKakuroBoard(level, "12", ""));
  EXPECT_FALSE(FillKakuroBoard(level, "1234310220415310", std::string(26, '/')));
  EXPECT_EQ(level, original);
}

// Creates a board with a single row of two empty cells, whose solution is `solution`. Enters `placedDigit`
// into the first cell, unless it is 0. Returns all pairs of digits that fit into the row, such as "19 28".
std::string FindKakuroPairs(std::string_view solution, int placedDigit) {
  LevelConfig level;
  level.Mode = GameMode::Kakuro;
  level.MaxNumber = 9;
  level.Width = 3;
  level.Height = 2;
  FillKakuroBoard(level, solution, "");
  Board board(level);
  if (placedDigit) board->Cells().SetCell(CellPosition{1, 1}, placedDigit);
  std::string pairs;
  for (const std::vector<int>& digits : GetCombinations(*board, {1, 1}).Row) {
    for (const int digit : digits) pairs += std::to_string(digit);
    pairs += " ";
  }
  return pairs;
}

TEST(Kakuro, OffersCombinationsThatFitTheSumAndThePlacedDigit) {
  constexpr int None = 0;
  EXPECT_EQ(FindKakuroPairs("37", None), "19 28 37 46 ");
  EXPECT_EQ(FindKakuroPairs("37", 3), "37 ");
  EXPECT_EQ(FindKakuroPairs("37", 5), "") << "the other digit would also be 5";
  EXPECT_EQ(FindKakuroPairs("89", None), "89 ");
}

std::vector<std::string> ReadObjects(std::string_view json) {
  const BoardEnumerable<std::string> objects(json,
                                             [](std::string_view object) { return std::string(object); });
  std::vector<std::string> found;
  for (const std::string& object : objects) found.push_back(object);
  EXPECT_EQ(objects.Count(), std::ssize(found));
  return found;
}

TEST(BoardEnumerable, SplitsAJsonArrayIntoItsObjects) {
  EXPECT_THAT(ReadObjects(R"( [ {"a":{"b":[{}]}}, {"c":"}\"{"} ] )"),
              ElementsAre(R"({"a":{"b":[{}]}})", R"({"c":"}\"{"})"));
  for (const std::string_view withoutObjects : {"", "[]", "12", "[{\"a\":1"})
    EXPECT_THAT(ReadObjects(withoutObjects), ElementsAre());
}

TEST(LevelProperties, AreNamedInReports) {
  EXPECT_EQ((LevelProperties{.id = 5, .difficulty = base::LevelDifficulty::Hard}).GetString(),
            "[id, 5], [difficulty, Hard]");
}

TEST(CompareVersions, ComparesEachPartAsANumber) {
  constexpr int FirstIsNewer = -1, AreEqual = 0, SecondIsNewer = 1;
  struct Case {
    std::string_view first, second;
    int result;
  };
  const Case cases[] = {
      {"5.8.0", "5.10", SecondIsNewer}, {"5.8.0", "5.8", AreEqual}, {"5.8.0", "5.7.9", FirstIsNewer},
      {"5.8.0", "", FirstIsNewer},      {"", "1", SecondIsNewer},   {"", "", AreEqual},
      {"5.8.0", "5.x", FirstIsNewer},
  };
  for (const auto& [first, second, result] : cases)
    EXPECT_EQ(base::CompareVersions(first, second), result) << first << " and " << second;
}

}  // namespace
}  // namespace game::tests
