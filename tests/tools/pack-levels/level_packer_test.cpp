#include "tools/pack-levels/level_packer.h"

#include <gmock/gmock.h>

#include "base/text.h"
#include "game/levels/level_order.h"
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

// A fixture with a level folder: the game's settings, three easy levels of each kind, and two level orders.
class PackerTest : public testing::Test {
 protected:
  PackerTest() {
    for (const auto& kind : make_levels::LevelKinds) {
      auto collection = make_levels::ReadCollection(test::CheckoutFolder() / "assets/levels", kind,
                                                    make_levels::Difficulties[0]);
      collection.levels.resize(3);
      make_levels::WriteCollection(_levels.path, kind, make_levels::Difficulties[0], collection);
      _last[kind.folder] = collection.levels.back();
    }
    Write("settings.json", _settings);
    Write("order/line1/easy.txt", "2 3\n1\n");
    Write("order/line2/easy.txt", "3");
  }
  void Write(const base::Path& file, std::string_view text) {
    base::MakeFolder((_levels.path / file).parent_path());
    base::WriteFileSafely(_levels.path / file, text);
  }
  game::BoardStorageProvider Pack() {
    PackLevels(_levels.path, _packs.path);
    return game::BoardStorageProvider(_packs.path);
  }

  base::Runtime _runtime{std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31))};
  test::LogWatch _log;
  core::TemporaryFolder _levels, _packs;
  const std::string _settings =
      base::ReadText(test::CheckoutFolder() / "assets/levels" / "settings.json").value();
  std::map<std::string_view, make_levels::Level> _last;
};

TEST_F(PackerTest, GivesTheGameEveryVariantAsItWasWritten) {
  auto packs = Pack();
  auto storages = packs.NormalGameStorage();
  storages.merge(packs.OtherVariants());
  for (const auto& kind : make_levels::LevelKinds) {
    SCOPED_TRACE(kind.folder);
    auto& storage = *(kind.folder == "daily" ? packs.DcGameStorage() : storages).at(kind.mode);
    const game::LevelConfig level = storage.TryGetLevel({.id = 3}).value();
    const make_levels::Level& written = _last[kind.folder];
    EXPECT_THAT(level.CellsData, testing::ElementsAreArray(written.solution));
    EXPECT_THAT(level.CellsVisibilityData, testing::ElementsAreArray(written.Givens()));
    EXPECT_EQ(level.Groups.size(), std::set(written.areas.begin(), written.areas.end()).size());
    for (const auto& group : level.Groups)
      for (const int cell : group) EXPECT_EQ(written.areas[cell], written.areas[group[0]]);
  }
}

// The first box (the upper left 3 × 3 cells) of this level contains these digits:
//   9 8 5
//   6 4 2
//   3 7 1
TEST_F(PackerTest, PutsTheSignsToTheRightAndBelowInThirdAndFourthPlace) {
  const std::string signs = Pack().OtherVariants().at(GameMode::MoreLess)->TryGetLevel({.id = 3})->SignsInfo;
  const auto of = [&](int cell) { return signs.substr(4 * cell, 4); };
  EXPECT_THAT((std::array{of(0), of(2), of(10), of(18), of(20)}),
              ElementsAre("  >>", "   >", "  ><", "  < ", "    "));
}

TEST_F(PackerTest, GivesTheGameItsOrdersAndSettings) {
  const auto packs = Pack();
  const auto idsOf = [&](game::LevelOrder order) {
    const game::LevelOrderSerializationController lists(packs.GetLevelOrderFiles(order));
    std::vector<int> ids;
    for (int i = 0; i < lists.GetLevelsCount(LevelDifficulty::Easy); ++i)
      ids.push_back(lists.GetLevelId(LevelDifficulty::Easy, i));
    return ids;
  };
  EXPECT_THAT(idsOf(game::LevelOrder::Line1), ElementsAre(2, 3, 1));
  EXPECT_THAT(idsOf(game::LevelOrder::Line2), ElementsAre(3));
  EXPECT_THAT(idsOf(game::LevelOrder::Default), ElementsAre());
  EXPECT_THAT(packs.Settings().ScoreHandlersSettings.Get(GameMode::Kakuro, LevelDifficulty::Easy, 0).value(),
              testing::FieldsAre(60, 20, 10, 5));
}

TEST_F(PackerTest, RefusesWhatTheGameCouldNotUse) {
  const char* const order = "order/line2/easy.txt";
  const auto changed = [this](std::string_view from, std::string_view to) {
    return base::Replace(_settings, from, to);
  };
  const struct {
    const char* file;
    std::string text;
    const char* reason;
  } cases[] = {
      {order, "1 4", "line2/easy.txt: level 4 does not exist"},
      {order, "1 2 1", "level 1 is listed twice"},
      {order, "1 two 3", "not a list of level ids"},
      {"settings.json", changed("\"Kakuro\", ", ""), "settings.json: no points for Kakuro Easy"},
      {"settings.json", changed("Period\": 10", "Period\": 0"), "invalid points for Easy"},
      {"settings.json", changed("\"Easy\": 75", "\"Fast\": 75"),
       "Fast has an invalid probability weight for Easy"},
      {"settings.json", changed("Difficulty\": \"Medium", "Difficulty\": \"Giant"), "is not supported"},
  };
  for (const auto& [file, text, reason] : cases) {
    const std::string sound = base::ReadText(_levels.path / file).value();
    Write(file, text);
    EXPECT_THAT([&] { Pack(); }, testing::ThrowsMessage<std::runtime_error>(HasSubstr(reason)));
    Write(file, sound);
  }
}

}  // namespace
}  // namespace pack_levels
