/*
 * Packs a small folder of levels, level orders and settings, and reads the result with the game's
 * own storage classes to compare it with the source. The fixture writes valid source files first.
 * A test may then change one of them before it calls `Pack`, which throws if the packer refuses
 * the folder.
 */
#include "tools/pack-levels/level_packer.h"

#include <gmock/gmock.h>

#include "base/text.h"
#include "game/levels/selection/level_order.h"
#include "tests/core/temporary_folder.h"
#include "tests/support/folders.h"
#include "tests/support/log_watch.h"
#include "tools/make-levels/level_kinds.h"

namespace pack_levels {
namespace {

using base::GameMode;
using base::LevelDifficulty;
using testing::ElementsAre;
using testing::HasSubstr;

// A fixture with a folder that contains the game's level settings, three easy levels of each kind, and two
// files with different level orders.
class PackerTest : public testing::Test {
 protected:
  // This is both the number of levels that are kept of each kind and the id of the last one. The
  // tests compare the packed level with this id to `levels.back()`.
  static constexpr int LastLevel = 3;

  PackerTest() {
    const make_levels::NamedDifficulty& easy = make_levels::Difficulties[0];
    for (const auto& kind : make_levels::LevelKinds) {
      auto collection = make_levels::ReadCollection(test::CheckoutFolder() / "assets/levels", kind, easy);
      collection.levels.resize(LastLevel);
      make_levels::WriteCollection(_levels.path, kind, easy, collection);
      _lastLevels[kind.folder] = collection.levels.back();
    }
    // The line break in the first order separates ids just like a space, so the game must read 2,
    // 3, 1. The second order has no line break at its end and leaves out two levels, which is
    // valid too.
    WriteText("settings.json", _settings);
    WriteText("order/line1/easy.txt", "2 3\n1\n");
    WriteText("order/line2/easy.txt", "3");
  }
  // Also creates the parent folder, because the orders are in nested folders that don't exist at
  // first.
  void WriteText(const base::Path& file, std::string_view text) {
    base::MakeFolder((_levels.path / file).parent_path());
    base::WriteFileSafely(_levels.path / file, text);
  }
  // Reads the files in `_levels` anew on each call, so a test can change them and pack again into
  // the same folder.
  game::BoardStorageProvider Pack() {
    PackLevels(_levels.path, _packs.path);
    return game::BoardStorageProvider(_packs.path);
  }

  // Members are constructed in this order, so the runtime with its simulated clock exists before
  // the log watch and is destroyed after it.
  base::Runtime _runtime{std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31))};
  test::LogWatch _log;
  core::TemporaryFolder _levels, _packs;
  // The unchanged text of the real settings. Tests derive invalid variants from it.
  const std::string _settings =
      base::ReadText(test::CheckoutFolder() / "assets/levels" / "settings.json").value();
  std::map<std::string_view, make_levels::Level> _lastLevels;  // by the folder of their kind
};

TEST_F(PackerTest, PackedLevelsAreTheSameInTheGameForAllVariants) {
  game::BoardStorageProvider packs = Pack();
  auto storages = packs.NormalGameStorage();
  storages.merge(packs.DeveloperLevels());
  for (const auto& kind : make_levels::LevelKinds) {
    SCOPED_TRACE(kind.folder);
    // Daily levels have a storage of their own, so the mode alone isn't enough to find the right
    // one.
    auto& storage = *(kind.folder == "daily" ? packs.DcGameStorage() : storages).at(kind.mode);
    const game::LevelConfig packed = storage.TryGetLevel({.id = LastLevel}).value();
    const make_levels::Level& original = _lastLevels[kind.folder];
    EXPECT_THAT(packed.CellsData, testing::ElementsAreArray(original.solution));
    EXPECT_THAT(packed.CellsVisibilityData, testing::ElementsAreArray(original.Givens()));
    // Kinds without areas give an empty set, so their packed levels must have no groups. Otherwise
    // there must be as many groups as areas, and the cells of a group must all be in the area of
    // its first cell.
    const std::set areas(original.areas.begin(), original.areas.end());
    EXPECT_EQ(packed.Groups.size(), areas.size());
    for (const auto& group : packed.Groups)
      for (const int cell : group) EXPECT_EQ(original.areas[cell], original.areas[group[0]]);
  }
}

// The first box (the upper left 3 × 3 cells) of this level contains these digits:
//   9 8 5
//   6 4 2
//   3 7 1
TEST_F(PackerTest, SignsCompareACellWithItsRightAndLowerNeighbours) {
  const auto level = Pack().DeveloperLevels().at(GameMode::MoreLess)->TryGetLevel({.id = LastLevel});
  // Each cell has four characters. The third one is the sign to its right, and the fourth one the sign below.
  const auto signsOfCell = [&](int cell) { return level->SignsInfo.substr(4 * cell, 4); };
  // A cell's index is row × 9 + column, counted from 0. The 4 is in row 1 and column 1, which
  // gives 10.
  constexpr int CellWith9 = 0, CellWith5 = 2, CellWith4 = 10, CellWith3 = 18, CellWith1 = 20;
  EXPECT_EQ(signsOfCell(CellWith9), "  >>");
  EXPECT_EQ(signsOfCell(CellWith5), "   >") << "there are no signs between boxes";
  // The 4 is greater than the 2 on its right, but less than the 7 below it.
  EXPECT_EQ(signsOfCell(CellWith4), "  ><");
  // The 3 is in the lowest row of its box, so it only has a sign towards the 7 on its right. The 1
  // in the corner of the box has none.
  EXPECT_EQ(signsOfCell(CellWith3), "  < ");
  EXPECT_EQ(signsOfCell(CellWith1), "    ");
}

TEST_F(PackerTest, LevelOrdersAreTheSameInTheGame) {
  const game::BoardStorageProvider packs = Pack();
  // Reads the ids through the game's controller, so the packed files are tested together with the
  // code that loads them.
  const auto readLevelIds = [&](game::LevelOrder order) {
    const game::LevelOrderSerializationController orders(packs.GetLevelOrderFiles(order));
    std::vector<int> ids;
    for (int i = 0; i < orders.GetLevelsCount(LevelDifficulty::Easy); ++i)
      ids.push_back(orders.GetLevelId(LevelDifficulty::Easy, i));
    return ids;
  };
  EXPECT_THAT(readLevelIds(game::LevelOrder::Line1), ElementsAre(2, 3, 1));
  EXPECT_THAT(readLevelIds(game::LevelOrder::Line2), ElementsAre(3));
  // The fixture writes no file for this order. It must be empty rather than cause an error.
  EXPECT_THAT(readLevelIds(game::LevelOrder::Default), ElementsAre());
}

TEST_F(PackerTest, ScoreSettingsAreTheSameInTheGame) {
  const game::BoardStorageProvider packs = Pack();
  const auto points = packs.Settings().ScoreHandlersSettings.Get(GameMode::Kakuro, LevelDifficulty::Easy, 0);
  ASSERT_TRUE(points);
  // These numbers come from the real `settings.json`, so they must be adapted here if the points
  // for easy Kakuro levels change there.
  EXPECT_EQ(points->MaxBasePoints, 60);
  EXPECT_EQ(points->MinBasePoints, 20);
  EXPECT_EQ(points->BPDecreasementPeriod, 10);
  EXPECT_EQ(points->BPDecreasementValue, 5);
}

TEST_F(PackerTest, RefusesInvalidOrdersAndSettingsWithAReason) {
  const char *const orderFile = "order/line2/easy.txt", *const settingsFile = "settings.json";
  // The old text must occur in the real `settings.json` exactly as written in the cases below,
  // including spaces and quotes.
  const auto changeSettings = [this](std::string_view oldText, std::string_view newText) {
    return base::Replace(_settings, oldText, newText);
  };
  struct Case {
    const char* file;
    std::string text;
    const char* reason;
  };
  // The fixture has levels 1 to 3, so 4 is the first id that doesn't exist. Each case has one
  // error, and the reason is only a part of the whole message.
  const Case cases[] = {
      {orderFile, "1 4", "line2/easy.txt: level 4 does not exist"},
      {orderFile, "1 2 1", "level 1 is listed twice"},
      {orderFile, "1 two 3", "not a list of level ids"},
      {settingsFile, changeSettings("\"Kakuro\", ", ""), "settings.json: no points for Kakuro Easy"},
      {settingsFile, changeSettings("Period\": 10", "Period\": 0"), "invalid points for Easy"},
      {settingsFile, changeSettings("\"Easy\": 75", "\"Fast\": 75"),
       "Fast has an invalid probability weight for Easy"},
      {settingsFile, changeSettings("Difficulty\": \"Medium", "Difficulty\": \"Giant"), "is not supported"},
  };
  for (const auto& [file, text, reason] : cases) {
    const std::string validText = base::ReadText(_levels.path / file).value();
    WriteText(file, text);
    EXPECT_THAT([&] { Pack(); }, testing::ThrowsMessage<std::runtime_error>(HasSubstr(reason)));
    // Restores the valid file, so that the next case can only fail for its own reason.
    WriteText(file, validText);
  }
}

}  // namespace
}  // namespace pack_levels
