#include <gmock/gmock.h>

#include <sstream>

#include "base/text.h"
#include "tests/core/temporary_folder.h"
#include "tools/make-levels/commands.h"

namespace make_levels {
namespace {

using testing::HasSubstr;

constexpr const char* File = "even_odd/hard.txt";

std::array<LevelKind, 1> EvenOddLevels(int count) {
  return {LevelKind{"even_odd", base::GameMode::EvenOdd, count}};
}

class CollectionFolder : public ::testing::Test {
 protected:
  // Adds levels until there are `count`, and returns the content of the file.
  std::string CreateLevels(int count, const SearchOptions& options) {
    std::ostringstream report;
    EXPECT_EQ(MakeLevels(_folder.path, options, report, EvenOddLevels(count)), 0);
    return base::ReadText(_folder.path / File).value();
  }
  // Checks the folder, which should contain `count` levels. Returns the exit code and the report.
  std::pair<int, std::string> VerifyLevels(int count) {
    constexpr int Threads = 1, EveryLevel = 1;
    std::ostringstream report;
    const int exitCode =
        make_levels::VerifyLevels(_folder.path, Threads, EveryLevel, report, EvenOddLevels(count));
    return {exitCode, report.str()};
  }

  const core::TemporaryFolder _folder;
};

TEST_F(CollectionFolder, NewLevelsAreAddedAtTheEnd) {
  const std::string threeLevels = CreateLevels(3, {.seed = 1});
  const std::string fiveLevels = CreateLevels(5, {.seed = 2});
  EXPECT_TRUE(fiveLevels.starts_with(threeLevels));
  constexpr int HeaderLines = 1;
  EXPECT_EQ(std::ranges::count(fiveLevels, '\n'), HeaderLines + 5);
}

TEST_F(CollectionFolder, LevelsDependOnTheSeedButNotOnTheNumberOfThreads) {
  const std::string levels = CreateLevels(4, {.seed = 7, .threadCount = 1});
  std::filesystem::remove_all(_folder.path);
  EXPECT_EQ(CreateLevels(4, {.seed = 7, .threadCount = 3}), levels);
  std::filesystem::remove_all(_folder.path);
  EXPECT_NE(CreateLevels(4, {.seed = 8, .threadCount = 3}), levels);
}

// In a level file, each line after the header contains the id of a level and its cells. Given digits are
// written as digits, and the solutions of empty cells as letters.
class VerifyCollectionTest : public CollectionFolder {
 protected:
  VerifyCollectionTest() : _lines(base::Split(CreateLevels(3, {.seed = 1}), '\n')) {}

  // Replaces characters in the cells of the second level.
  std::string ChangeCells(char (*change)(char)) const {
    constexpr std::size_t FirstCell = 2, Cells = 81;
    std::string line = _lines[2];
    for (std::size_t i = FirstCell; i < FirstCell + Cells; ++i) line[i] = change(line[i]);
    return line;
  }
  static std::string WithId(char id, const std::string& line) { return id + line.substr(1); }

  const std::vector<std::string> _lines;  // the first one is the header
};

TEST_F(VerifyCollectionTest, AcceptsValidLevels) {
  const auto [exitCode, report] = VerifyLevels(3);
  EXPECT_EQ(exitCode, 0);
  EXPECT_THAT(report, HasSubstr("0 errors"));
}

TEST_F(VerifyCollectionTest, ReportsAnInvalidLevel) {
  const std::string &header = _lines[0], &first = _lines[1], &second = _lines[2], &third = _lines[3];
  const auto emptyCell = [](char cell) {
    const bool isGiven = cell <= '9';
    return isGiven ? static_cast<char>(cell - '1' + 'a') : cell;
  };
  const auto replaceGivenOneByThree = [](char cell) { return cell == '1' ? '3' : cell; };
  struct Case {
    std::string lastLevel, error;
  };
  const Case cases[] = {
      {WithId('3', first), "even_odd/hard 3: the same puzzle as even_odd/hard 1"},
      {WithId('4', third), "even_odd/hard 4: the ids must be 1, 2, 3 and so on"},
      {WithId('3', ChangeCells(emptyCell)), "even_odd/hard 3: several solutions"},
      {WithId('3', ChangeCells(replaceGivenOneByThree)), "even_odd/hard 3: no solution"},
  };
  for (const auto& [lastLevel, error] : cases) {
    base::WriteFileSafely(_folder.path / File,
                          header + "\n" + first + "\n" + second + "\n" + lastLevel + "\n");
    const auto [exitCode, report] = VerifyLevels(3);
    EXPECT_EQ(exitCode, 1) << error;
    EXPECT_THAT(report, HasSubstr(error));
  }
}

TEST_F(VerifyCollectionTest, ReportsMissingLevels) {
  const auto [exitCode, report] = VerifyLevels(4);
  EXPECT_EQ(exitCode, 1);
  EXPECT_THAT(report, HasSubstr("too few levels"));
}

}  // namespace
}  // namespace make_levels
