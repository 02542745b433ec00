#include <gtest/gtest.h>

#include <sstream>

#include "base/text.h"
#include "tests/core/temporary_folder.h"
#include "tools/make-levels/commands.h"

namespace make_levels {
namespace {

constexpr const char* File = "even_odd/hard.txt";

std::array<LevelKind, 1> LevelKindOf(int levels) {
  return {LevelKind{"even_odd", base::GameMode::EvenOdd, levels}};
}

class CollectionFolder : public ::testing::Test {
 protected:
  std::string MakeLevels(int levels, const SearchOptions& options) {
    std::ostringstream report;
    EXPECT_EQ(make_levels::MakeLevels(_folder.path, options, report, LevelKindOf(levels)), 0);
    return *base::ReadText(_folder.path / File);
  }

  const core::TemporaryFolder _folder;
};

TEST_F(CollectionFolder, GrowsAtItsEndOnly) {
  const std::string three = MakeLevels(3, {1, 1});
  const std::string five = MakeLevels(5, {2, 1});
  EXPECT_TRUE(five.starts_with(three));
  EXPECT_EQ(std::ranges::count(five, '\n'), 6);
}

TEST_F(CollectionFolder, HasTheSameLevelsForTheSameSeed) {
  const std::string first = MakeLevels(4, {7, 1});
  std::filesystem::remove_all(_folder.path);
  EXPECT_EQ(MakeLevels(4, {7, 3}), first);
  std::filesystem::remove_all(_folder.path);
  EXPECT_NE(MakeLevels(4, {8, 3}), first);
}

TEST_F(CollectionFolder, IsRefusedWithAFault) {
  const std::string good = MakeLevels(3, {1, 1});
  const std::vector<std::string> lines = base::Split(good, '\n');
  std::string withoutGivens = lines[2];
  for (std::size_t i = 2; i < 83; ++i)
    if (withoutGivens[i] <= '9') withoutGivens[i] += 'a' - '1';
  std::string otherDigit = lines[2];
  for (std::size_t i = 2; i < 83; ++i)
    if (otherDigit[i] == '1') otherDigit[i] = '3';

  const struct {
    std::string third, fault;
  } cases[] = {
      {lines[3], "0 errors"},
      {"3" + lines[1].substr(1), "even_odd/hard 3: the same puzzle as even_odd/hard 1"},
      {"4" + lines[3].substr(1), "even_odd/hard 4: the ids must be 1, 2, 3 and so on"},
      {"3" + withoutGivens.substr(1), "even_odd/hard 3: several solutions"},
      {"3" + otherDigit.substr(1), "even_odd/hard 3: no solution"},
  };
  for (const auto& [third, fault] : cases) {
    base::WriteFileSafely(_folder.path / File,
                          lines[0] + "\n" + lines[1] + "\n" + lines[2] + "\n" + third + "\n");
    std::ostringstream report;
    EXPECT_EQ(VerifyLevels(_folder.path, 1, 1, report, LevelKindOf(3)), fault == "0 errors" ? 0 : 1);
    EXPECT_NE(report.str().find(fault), std::string::npos) << report.str();
  }
  std::ostringstream report;
  EXPECT_EQ(VerifyLevels(_folder.path, 1, 1, report, LevelKindOf(4)), 1);
  EXPECT_NE(report.str().find("too few levels"), std::string::npos);
}

}  // namespace
}  // namespace make_levels
