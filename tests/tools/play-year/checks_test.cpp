// Tests the checks of `play-year`, a program that plays the game for a simulated year. Each check must be
// able to fail.
#include <gmock/gmock.h>

#include "core/services/project_context.h"
#include "core/settings/profiles.h"
#include "engine/input/input.h"
#include "features/math/rules/math_progress.h"
#include "game/equations/equation_grid.h"
#include "platform/analytics/vardimont_analytics.h"
#include "tests/core/temporary_folder.h"
#include "tests/support/folders.h"
#include "tests/support/game_test.h"
#include "tools/play-year/year.h"

namespace year {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;
using enum Earning::Kind;

TEST(EarningsCheck, KnowsWhatTwoWinsCanGive) {
  struct Case {
    Earning::Kind kind;
    // The amount after two wins. Before, it was 10, and each win adds 3 at most.
    std::optional<int> amount;
    std::string_view verdict;
  };
  const Case cases[]{{Exact, 16, ""},          {Exact, 13, "lost"},      {Exact, 17, "doubled"},
                     {Lasting, 10, ""},        {Lasting, 17, "doubled"}, {Lasting, 9, "lost"},
                     {Lasting, {}, "lost"},    {EventProgress, {}, ""},  {EventProgress, 0, "lost"},
                     {ServerScore, 9, "lost"}, {Prize, {}, "lost"},      {Prize, 11, "doubled"}};
  for (const Case& each : cases) {
    EarningsCheck ledger;
    ledger.Compare({{"stars", 10, each.kind, 3}}, {});
    std::vector<Earning> now;
    if (each.amount) now.push_back({"stars", *each.amount, each.kind, 3});
    const std::string fault = ledger.Compare(now, {.wins = 2});
    EXPECT_EQ(fault.substr(0, fault.find(':')), each.verdict) << &each - cases;
  }
  EXPECT_EQ(EarningsCheck().Compare({{"cup", 1, Prize}, {"cup", 1, Prize}}, {}), "doubled: cup exists twice");
}

TEST(EarningsCheck, OnlyAServerMayCountLateAndOnlyOnce) {
  for (const Earning::Kind kind : {EventProgress, ServerScore}) {
    EarningsCheck ledger;
    ledger.Compare({{"race", 0, kind}}, {});
    ledger.Compare({{"race", 0, kind}}, {.wins = 1});
    EXPECT_EQ(ledger.Compare({{"race", 1, kind}}, {.wins = 1}).empty(), kind == ServerScore);
    EXPECT_THAT(ledger.Compare({{"race", 2, kind}}, {.wins = 1}), HasSubstr("doubled"));
  }
}

TEST(EarningsCheck, WhatAServerHasToldMayWaitToBeSentAgainButNeverGo) {
  struct Look {
    int told, unsent;
    std::string_view verdict;
  };
  const Look gone[]{{0, 0, ""}, {100, 0, ""}, {0, 100, ""}, {0, 0, "lost"}};
  const Look sentTwice[]{{0, 0, ""}, {100, 0, ""}, {0, 100, ""}, {200, 0, "doubled"}};
  for (const std::span<const Look> looks : {std::span(gone), std::span(sentTwice)}) {
    EarningsCheck ledger;
    WinTotals totals;
    for (const Look& each : looks) {
      const std::string fault = ledger.Compare(
          {{"tournament", each.told, ServerScore, 1, &WinTotals::points, each.unsent}}, totals);
      EXPECT_EQ(fault.substr(0, fault.find(':')), each.verdict);
      totals.points = 100;
    }
  }
}

TEST(EarningsCheck, OnlyLiveEventsMayBeHidden) {
  struct Case {
    Earning::Kind kind;
    std::int64_t lastsUntil;
    bool areEventsHidden;
    std::string_view fault;
  };
  const Case cases[]{{ServerScore, 100, true, ""},
                     {ServerScore, 100, false, "lost: it is gone"},
                     {Lasting, 0, true, "lost: it is gone"},
                     {Prize, 0, true, "lost: it is gone"}};
  for (const Case& each : cases) {
    EarningsCheck ledger;
    const Earning earning{.name = "it", .amount = 5, .kind = each.kind, .lastsUntil = each.lastsUntil};
    ledger.Compare({earning}, {});
    EXPECT_EQ(ledger.Compare({}, {}, {.areEventsHidden = each.areEventsHidden}), each.fault);
    // When the event is shown again, it must have all its progress.
    if (each.fault.empty()) EXPECT_THAT(ledger.Compare({{"it", 4, each.kind}}, {}), HasSubstr("lost"));
  }
}

TEST(ResourceUsage, SeesWhatPilesUpButNotWhatComesAndGoes) {
  const drive::TemporarySaveFolder folder("footprint");
  const auto afterAYear = [&](const std::function<void(int)>& onDay) {
    std::filesystem::remove_all(folder.Path());
    std::filesystem::create_directories(folder.Path() / "VardimontData");
    std::vector<ResourceUsage> days;
    for (int day = 0; day < 365; ++day) {
      onDay(day);
      days.push_back(ResourceUsage::Measure(folder.Path()));
    }
    return FindGrowth(days);
  };
  const auto download = [&](int name, std::size_t size) {
    const base::Path file = folder.Path() / "VardimontData" / std::to_string(name);
    base::WriteFileSafely(file, "");
    std::filesystem::resize_file(file, size);
  };
  std::vector<base::Bytes> leaked;
  EXPECT_THAT(afterAYear([&](int) { leaked.emplace_back(50'000); }), HasSubstr("heap"));
  EXPECT_THAT(afterAYear([&](int day) { day % 30 ? void() : download(day, 1'000'000); }),
              HasSubstr("downloads"));
  EXPECT_EQ(afterAYear([&](int day) { day % 7 ? void() : download(0, day % 14 * 3'000'000); }), "");
}

TEST(Folder, WithSomebodyElsesFilesIsRefusedAndLeftAlone) {
  using Files = std::vector<std::string>;
  for (const Files& files :
       {Files{"notes.txt"}, Files{"files/notes.txt"}, Files{"files/save/level.dat", "notes.txt"}}) {
    const core::TemporaryFolder folder;
    for (const std::string& file : files) base::WriteFileSafely(folder.path / file, "theirs");
    const auto played = base::RunProgram(base::ProgramFolder() / "play-year",
                                         {"--days", "1", "--data", folder.path.string()});
    EXPECT_EQ(played.value().exitCode, 2) << files.front();
    for (const std::string& file : files) EXPECT_EQ(base::ReadText(folder.path / file), "theirs");
  }
}

class Sabotage : public testing::Test {
 protected:
  Sabotage() { test::KeepDriversLoaded(); }
  app::StartOptions Options(const char* player) const {
    return {.engine = {.dataFolder = _folder.Path() / player,
                       .assetsFolder = test::AssetsFolder(),
                       .now = test::FirstMorning(),
                       .seed = 1,
                       .language = "en"}};
  }
  void Start() {
    _device.Start();
    _player.ToMenu();
  }

  drive::TemporarySaveFolder _folder{"sabotage"};
  base::Random _random{1};
  TestDevice _device{Options("player")};
  TestPlayer _player{_device, _random, [] {}};
};

TEST_F(Sabotage, ALostOrDoubledWinIsSeen) {
  for (int tries = 0; tries < 5 && _device.totals.wins == 0; ++tries) {
    Start();
    _player.VisitScreen("start", {.levels = 1});
  }
  _device.Kill();
  std::filesystem::remove(_folder.Path() / "player/files/save/game_profile.dat");
  EXPECT_THAT([&] { Start(); }, ThrowsMessage<Failure>("lost: wins is 0, not 1"));
  core::ProjectContext::Get<core::GameProfileManager>().SetTotalFinishedLevels(2);
  EXPECT_THAT([&] { _device.Check(); }, ThrowsMessage<Failure>(HasSubstr("doubled: wins")));
}

// The game is killed after the last tile was dropped, but before the tile has reached its cell. The level is
// then won the next time its window opens.
TEST_F(Sabotage, AMathBoardThatAKillHasLeftFullCountsOnce) {
  const auto countFreeTiles = [] {
    const auto* progress = core::ProjectContext::GetInstance<math::MathProgress>();
    const auto level = progress ? progress->StartedLevel() : std::nullopt;
    return level && level->SavedData ? std::ranges::count(*level->SavedData, game::EquationGrid::None) : -1;
  };
  TestPlayer player(_device, _random, [&] {
    if (_device.IsBatteryEmpty()) {
      _device.Kill();
      _device.Start();
    } else if (countFreeTiles() == 1) {
      _device.EmptyBatteryAfter(1);
    }
  });
  _device.Start();
  player.ToMenu();
  player.VisitScreen("banner_math", {.levels = 1});
  player.ToMenu();
  ASSERT_EQ(countFreeTiles(), 0);
  ASSERT_EQ(_device.totals.mathWins, 1);

  auto& store = core::ProjectContext::Get<core::IDataProvider>();
  const auto board = store.GetValue<std::string>("mplvlsave");
  store.SetValue("mplvlsave", "");
  EXPECT_THAT([&] { _device.Check(); }, ThrowsMessage<Failure>("lost: math levels is 0, not 1"));
  store.SetValue("mplvlsave", board);

  player.VisitScreen("banner_math", {.taps = 1});
  player.ToMenu();
  auto& progress = core::ProjectContext::Get<math::MathProgress>();
  ASSERT_EQ(progress.LevelNum(), 1);
  store.SetValue("mplvl", 2);
  EXPECT_THAT([&] { _device.Check(); }, ThrowsMessage<Failure>(HasSubstr("doubled: math levels")));
}

TEST_F(Sabotage, OnlyGarbageExcusesAnErrorAndOnlyOnItsDay) {
  Start();
  _device.SetNetwork({.fault = "garbage"});
  _device.SetNetwork({});
  base::LogError("VardSerializer", "unreadable");
  _device.Check();
  _device.EndDay();
  base::LogError("Assets", "no package, or a damaged one: cached that day, opened now");
  _device.Check();
  base::LogError("VardSerializer", "unreadable");
  EXPECT_THAT([&] { _device.Check(); }, ThrowsMessage<Failure>("logged: VardSerializer: unreadable"));
}

TEST_F(Sabotage, AFailureThatIsOnlyReportedIsSeen) {
  Start();
  platform::VardimontAnalytics::SendEvent("game_handled_exception", {{"reason", "no_file"}});
  EXPECT_THAT([&] { _device.EndDay(); }, ThrowsMessage<Failure>(HasSubstr("no_file")));
}

TEST_F(Sabotage, AGameThatTakesNoInputIsSeen) {
  Start();
  _device.Process().Engine().GetInput().SetOn(false);
  EXPECT_THAT([&] { _player.ToMenu(); }, ThrowsMessage<Failure>("the menu can't be reached"));
}

TEST_F(Sabotage, ASeedGivesTheSameDayAgain) {
  const auto play = [this](const char* player) {
    Year year(Options(player), false);
    year.PlayDay();
    return year.GetDevice().LastCommands();
  };
  EXPECT_EQ(play("one"), play("other"));
}

}  // namespace
}  // namespace year
