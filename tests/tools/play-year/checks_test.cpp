// Tests the checks of `play-year`, a program that plays the game for a simulated year. These tests cause
// errors that the checks must find.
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
#include "tools/play-year/simulated_year.h"

namespace year {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;
using enum Earning::Kind;

// Returns the first word of an error message, such as "lost" or "doubled".
std::string KindOfError(const std::string& error) {
  // Without a colon, `find` returns `npos` and the whole text is kept, so an empty message, which
  // means no error, stays empty.
  return error.substr(0, error.find(':'));
}

TEST(EarningsCheck, FindsLostAndDoubledEarningsAfterTwoWins) {
  // Two wins with at most 3 each allow an increase of 6, so 16 is the highest valid amount.
  // `ExactlyPerWin` requires exactly 16, while `AtMostPerWin` accepts anything from 10 to 16.
  constexpr int AmountBefore = 10, MaxPerWin = 3, Wins = 2;
  struct Case {
    Earning::Kind kind;
    std::optional<int> amountAfterwards;  // std::nullopt if the earning has disappeared
    std::string_view error;
  };
  // Event progress may disappear as a whole, but not fall to 0. A prize must neither disappear nor
  // grow, even if the player has won in the meantime.
  const Case cases[]{
      {ExactlyPerWin, 16, ""},    {ExactlyPerWin, 13, "lost"},   {ExactlyPerWin, 17, "doubled"},
      {AtMostPerWin, 10, ""},     {AtMostPerWin, 17, "doubled"}, {AtMostPerWin, 9, "lost"},
      {AtMostPerWin, {}, "lost"}, {EventProgress, {}, ""},       {EventProgress, 0, "lost"},
      {ServerScore, 9, "lost"},   {Prize, {}, "lost"},           {Prize, 11, "doubled"}};
  for (const auto& [kind, amountAfterwards, error] : cases) {
    EarningsCheck check;
    // The first call only sets the amounts that the next call is compared with. Its win totals are
    // zero.
    check.CheckAndRemember({{"stars", AmountBefore, kind, MaxPerWin}}, {});
    std::vector<Earning> earnings;
    if (amountAfterwards) earnings.push_back({"stars", *amountAfterwards, kind, MaxPerWin});
    EXPECT_EQ(KindOfError(check.CheckAndRemember(earnings, {.wins = Wins})), error)
        << "kind " << static_cast<int>(kind) << ", amount " << amountAfterwards.value_or(-1);
  }
}

TEST(EarningsCheck, FindsEarningsThatExistTwice) {
  // Two entries with the same name are an error within a single list, so no earlier call is
  // needed.
  EXPECT_EQ(EarningsCheck().CheckAndRemember({{"cup", 1, Prize}, {"cup", 1, Prize}}, {}),
            "doubled: cup exists twice");
}

TEST(EarningsCheck, OnlyAServerMayCountAWinLaterAndOnlyOnce) {
  const WinTotals noWins, oneWin{.wins = 1};
  for (const Earning::Kind kind : {EventProgress, ServerScore}) {
    EarningsCheck check;
    // The calls share one `check`, so each amount is judged by what the calls before it have
    // remembered.
    const auto findError = [&](int countedWins, const WinTotals& winTotals) {
      return check.CheckAndRemember({{.name = "race", .amount = countedWins, .kind = kind}}, winTotals);
    };
    EXPECT_EQ(findError(0, noWins), "");
    EXPECT_EQ(findError(0, oneWin), "") << "the win isn't counted yet";
    const bool mayCountLater = kind == ServerScore;
    // The win total is the same as in the call before. For event progress, the increase therefore
    // comes without a new win and is an error. A server score still has one uncounted win left to
    // catch up with.
    EXPECT_EQ(findError(1, oneWin).empty(), mayCountLater) << "the win is counted later";
    EXPECT_THAT(findError(2, oneWin), HasSubstr("doubled")) << "the win is counted again";
  }
}

// The player wins 100 points. The game may send them again after the server has already counted them.
TEST(EarningsCheck, FindsPointsThatWereLostOrCountedTwiceWhenTheyWereSentAgain) {
  struct Step {
    int won = 0, counted = 0, unsent = 0;
    std::string_view error;
  };
  // Points that wait to be sent make up for those the server doesn't show. After 100 counted
  // points, 0 counted and 100 unsent is fine, but 0 counted and 0 unsent means that they are lost.
  // If the server then shows 200 for 100 won points, they were counted twice.
  const Step beforeWin{}, countedOnce{.won = 100, .counted = 100}, sentAgain{.won = 100, .unsent = 100};
  const Step lost{.won = 100, .error = "lost"}, doubled{.won = 100, .counted = 200, .error = "doubled"};
  for (const Step& lastStep : {lost, doubled}) {
    EarningsCheck check;
    for (const auto& [won, counted, unsent, error] : {beforeWin, countedOnce, sentAgain, lastStep}) {
      // `increasesWith` makes the check compare the amount with the points won instead of the
      // number of wins.
      const Earning points{.name = "tournament",
                           .amount = counted,
                           .kind = ServerScore,
                           .increasesWith = &WinTotals::points,
                           .unsentAmount = unsent};
      EXPECT_EQ(KindOfError(check.CheckAndRemember({points}, {.points = won})), error);
    }
  }
}

// The server counts a win, but the game can't read the response. The game then only has an older score, which
// it had saved, until the server responds again.
TEST(EarningsCheck, ScoreMayBeTooLowOnlyUntilTheResponseAfterAGarbledOne) {
  // These names stand for the flags of a step, so that the sequences below can be read without
  // counting arguments.
  constexpr bool Saved = true, Current = false, Garbled = true, Readable = false;
  struct Step {
    int amount;
    bool isFromSavedResponse, hadGarbledResponses;
    std::string_view error;
  };
  using Steps = std::vector<Step>;
  const Step beforeKill{100, Current, Readable, ""}, garbled{60, Saved, Garbled, ""};
  // No response was garbled on this day, but the saved score is still the old one. The check must
  // remember the earlier garbled response until a current score arrives.
  const Step nextDayOffline{60, Saved, Readable, ""};
  // In the first sequence, the score returns to 100 and nothing is lost. In the second, a current
  // response still says 60, which ends the excuse. The last two have only one of the two
  // conditions: a saved score without a garbled response, and a garbled response with a score that
  // isn't from a saved one.
  for (const Steps& steps : {Steps{beforeKill, garbled, nextDayOffline, {100, Current, Readable, ""}},
                             Steps{beforeKill, garbled, {60, Current, Readable, "lost"}},
                             Steps{beforeKill, {60, Saved, Readable, "lost"}},
                             Steps{beforeKill, {60, Current, Garbled, "lost"}}}) {
    EarningsCheck check;
    for (const auto& [amount, isFromSavedResponse, hadGarbledResponses, error] : steps) {
      const Earning score{.name = "tournament",
                          .amount = amount,
                          .kind = ServerScore,
                          .isFromSavedResponse = isFromSavedResponse};
      EXPECT_EQ(
          KindOfError(check.CheckAndRemember({score}, {}, {.hadGarbledResponses = hadGarbledResponses})),
          error);
    }
  }
}

TEST(EarningsCheck, OnlyEarningsOfLiveEventsMayBeHidden) {
  const WinTotals noWins;
  const std::int64_t now = 0, endOfEvent = 100;
  const Earning raceScore{.name = "race", .amount = 5, .kind = ServerScore, .lastsUntil = endOfEvent};
  const Earning stars{.name = "stars", .amount = 5, .kind = AtMostPerWin};
  const Earning medal{.name = "medal", .amount = 1, .kind = Prize};
  struct Case {
    Earning missingEarning;
    bool areEventsHidden;
    std::string_view error;
  };
  // A missing earning is excused only if events are hidden and it belongs to an event that is
  // still running: the race lasts until 100, and the server time is 0. Stars and medals have no
  // such end, so hidden events don't explain their loss.
  for (const auto& [missingEarning, areEventsHidden, error] : {Case{raceScore, true, ""},
                                                               {raceScore, false, "lost: race is gone"},
                                                               {stars, true, "lost: stars is gone"},
                                                               {medal, true, "lost: medal is gone"}}) {
    EarningsCheck check;
    EXPECT_EQ(check.CheckAndRemember({missingEarning}, noWins), "");
    const std::vector<Earning> nothing;
    EXPECT_EQ(
        check.CheckAndRemember(nothing, noWins, {.serverTime = now, .areEventsHidden = areEventsHidden}),
        error);
  }
}

TEST(EarningsCheck, HiddenEventMustReturnWithAllItsProgress) {
  EarningsCheck check;
  check.CheckAndRemember({{.name = "race", .amount = 5, .kind = ServerScore, .lastsUntil = 100}}, {});
  EXPECT_EQ(check.CheckAndRemember({}, {}, {.areEventsHidden = true}), "");
  // The 5 must be remembered during the call in which the event was hidden. If the check forgot it
  // there, the return with 4 would look like a new earning.
  EXPECT_THAT(check.CheckAndRemember({{"race", 4, ServerScore}}, {}), HasSubstr("lost"));
}

// Plays a year of 365 days without the game. A test changes memory or files each day, and the
// fixture measures the usage after it and looks for growth in the whole series.
class ResourceUsageTest : public testing::Test {
 protected:
  // Calls `onDay` for each day of a year. Returns a message if a resource keeps growing.
  std::string FindGrowthInAYear(const std::function<void(int day)>& onDay) {
    // The folder must exist before the first call of `onDay`, which may create a download in it.
    std::filesystem::create_directories(_downloads);
    std::vector<ResourceUsage> days;
    for (int day = 0; day < 365; ++day) {
      onDay(day);
      days.push_back(ResourceUsage::Measure(_folder.Path()));
    }
    return FindGrowth(days);
  }
  // A download with the same name replaces the earlier one. The file is created empty and then
  // resized, so that its content needn't be built in memory, where it could affect the measured
  // heap.
  void CreateDownload(int name, std::size_t size) {
    const base::Path file = _downloads / std::to_string(name);
    base::WriteFileSafely(file, "");
    std::filesystem::resize_file(file, size);
  }
  // `_downloads` is derived from `_folder`, so it must be declared after it.
  const drive::TemporarySaveFolder _folder{"footprint"};
  const base::Path _downloads = _folder.Path() / "VardimontData";
};

TEST_F(ResourceUsageTest, FindsMemoryLeaks) {
  // Declared outside the lambda, so nothing is released during the year. 50,000 bytes a day add up
  // to about 18 MB.
  std::vector<base::Bytes> leakedMemory;
  EXPECT_THAT(FindGrowthInAYear([&](int) { leakedMemory.emplace_back(50'000); }), HasSubstr("heap"));
}

TEST_F(ResourceUsageTest, FindsDownloadsThatAreNeverDeleted) {
  const auto addDownloadEachMonth = [&](int day) {
    // This happens on days 0, 30 and so on up to 360. The day is the file name, so 13 files of 1
    // MB remain at the end.
    if (day % 30 == 0) CreateDownload(day, 1'000'000);
  };
  EXPECT_THAT(FindGrowthInAYear(addDownloadEachMonth), HasSubstr("downloads"));
}

TEST_F(ResourceUsageTest, AcceptsADownloadThatIsReplacedEachWeek) {
  const auto replaceDownload = [&](int day) {
    // The single file is large from day 7, empty from day 14, large again from day 21 and so on.
    // Its 21 MB are more than the 13 MB of the test above, but they don't keep growing, so a large
    // size alone must not be reported.
    const bool isLarge = day % 14 == 7;
    if (day % 7 == 0) CreateDownload(0, isLarge ? 21'000'000 : 0);
  };
  EXPECT_EQ(FindGrowthInAYear(replaceDownload), "");
}

TEST(PlayYear, RefusesAFolderWithOtherFilesAndLeavesThemUnchanged) {
  using Files = std::vector<std::string>;
  // The foreign files are at the top, in a subfolder, and next to a path that looks like a saved
  // game.
  for (const Files& files :
       {Files{"notes.txt"}, Files{"files/notes.txt"}, Files{"files/save/level.dat", "notes.txt"}}) {
    const core::TemporaryFolder folder;
    for (const std::string& file : files) base::WriteFileSafely(folder.path / file, "theirs");
    // Runs the real program, which must have been built into the folder that `ProgramFolder`
    // returns. `value()` below throws if there is no result.
    const auto result = base::RunProgram(base::ProgramFolder() / "play-year",
                                         {"--days", "1", "--data", folder.path.string()});
    EXPECT_EQ(result.value().exitCode, 2) << files.front();
    for (const std::string& file : files) EXPECT_EQ(base::ReadText(folder.path / file), "theirs");
  }
}

// Runs the game and causes errors in it, for example by deleting a saved file or turning off the input.
class YearChecksTest : public testing::Test {
 protected:
  YearChecksTest() { test::KeepGraphicsDriversLoaded(); }
  // Only the data folder depends on the player. The start time, seed and language are fixed, so
  // two players start under the same conditions.
  app::StartOptions Options(const char* player) const {
    return {.engine = {.dataFolder = _folder.Path() / player,
                       .assetsFolder = test::AssetsFolder(),
                       .now = test::DefaultStartTime(),
                       .seed = 1,
                       .language = "en"}};
  }
  // Also used to restart the game after a kill. An error that is found on the way to the menu is
  // thrown from here.
  void StartInMenu() {
    _device.Start();
    _player.ToMenu();
  }

  // The order matters: `_device` gets its options from `_folder`, and `_player` uses `_device` and
  // `_random`.
  drive::TemporarySaveFolder _folder{"sabotage"};
  base::Random _random{1};
  TestDevice _device{Options("player")};
  TestPlayer _player{_device, _random, [] {}};
};

TEST_F(YearChecksTest, FindLostAndDoubledWins) {
  constexpr int MaxLevelsUntilFirstWin = 5;
  // A level may end without a win, so several are tried. The loop stops at the first win, because
  // the messages below expect exactly one.
  for (int level = 0; level < MaxLevelsUntilFirstWin && _device.winTotals.wins == 0; ++level) {
    StartInMenu();
    _player.VisitScreen("start", {.levels = 1});
  }
  // The game must not be running when its profile is deleted, or it could save the profile again.
  _device.Kill();
  std::filesystem::remove(_folder.Path() / "player/files/save/game_profile.dat");
  EXPECT_THAT([&] { StartInMenu(); }, ThrowsMessage<Failure>("lost: wins is 0, not 1"));
  // The device has seen one win, so a profile with two finished levels has one too many.
  core::ProjectContext::Get<core::GameProfileManager>().SetTotalFinishedLevels(2);
  EXPECT_THAT([&] { _device.CheckLogAndEarnings(); }, ThrowsMessage<Failure>(HasSubstr("doubled: wins")));
}

// Kills the game after the last tile of a math level was dropped, but before the tile has reached its cell.
// The level is then won the next time the player opens it.
class MathPuzzleChecksTest : public YearChecksTest {
 protected:
  // Returns how many tiles aren't on the grid yet, or std::nullopt if no math level is running.
  static std::optional<std::ptrdiff_t> CountFreeTiles() {
    const auto* progress = core::ProjectContext::GetInstance<math::MathProgress>();
    const auto level = progress ? progress->StartedLevel() : std::nullopt;
    // No result is different from 0, which means that a level is stored and all its tiles are on
    // the grid.
    if (!level || !level->SavedData) return std::nullopt;
    return std::ranges::count(*level->SavedData, game::EquationGrid::None);
  }
  // Kills the game as soon as it has saved the last tile.
  void KillAfterLastTile() {
    constexpr int SavedFiles = 1;
    // Called repeatedly while the player plays. When one tile is left, the battery is set to run
    // out after the next saved file, which should contain that tile. A later call finds the
    // battery empty, then kills and restarts the game. Without a running math level, the count is
    // `std::nullopt`, which doesn't equal 1, so nothing happens.
    if (_device.IsBatteryEmpty()) {
      _device.Kill();
      _device.Start();
    } else if (CountFreeTiles() == 1) {
      _device.EmptyBatteryAfter(SavedFiles);
    }
  }
};

TEST_F(MathPuzzleChecksTest, FindLostAndDoubledWinsThatWereNotCountedBeforeAKill) {
  // The fixture's `_player` has a callback that does nothing, so this test needs a player of its
  // own.
  TestPlayer player(_device, _random, [this] { KillAfterLastTile(); });
  _device.Start();
  player.ToMenu();
  player.VisitScreen("banner_math", {.levels = 1});
  player.ToMenu();
  ASSERT_EQ(CountFreeTiles(), 0) << "the last tile was saved before the game was killed";
  // The device has already counted the win, but the game counts it only when the level is opened
  // again further below.
  ASSERT_EQ(_device.winTotals.mathWins, 1);

  const auto checkEarnings = [&] { _device.CheckLogAndEarnings(); };
  auto& store = core::ProjectContext::Get<core::IDataProvider>();
  constexpr std::string_view StartedLevelKey = "mplvlsave", WonLevelsKey = "mplvl";
  // Kept because the next line overwrites the only record of the solved level.
  const auto solvedLevel = store.GetValue<std::string>(StartedLevelKey);
  store.SetValue(StartedLevelKey, "");
  EXPECT_THAT(checkEarnings, ThrowsMessage<Failure>("lost: math levels is 0, not 1"))
      << "the solved level was deleted before the game had counted it";
  // Puts the solved level back, so that the game can count it when the player opens it.
  store.SetValue(StartedLevelKey, solvedLevel);

  player.VisitScreen("banner_math", {.taps = 1});
  player.ToMenu();
  ASSERT_EQ(core::ProjectContext::Get<math::MathProgress>().LevelNum(), 1) << "the level is now counted";
  store.SetValue(WonLevelsKey, 2);
  EXPECT_THAT(checkEarnings, ThrowsMessage<Failure>(HasSubstr("doubled: math levels")))
      << "the player has won only one level";
}

TEST_F(YearChecksTest, AcceptErrorsOfDamagedResponsesOnlyThatDayButOfDamagedDownloadsAlsoLater) {
  const auto logDamagedResponse = [] { base::LogError("VardSerializer", "unreadable"); };
  StartInMenu();
  // Pretend that the servers have sent damaged responses for a moment.
  _device.SetNetwork({.fault = "garbage"});
  // The network works again at once. The device must still remember that there were damaged
  // responses on this day.
  _device.SetNetwork({});
  logDamagedResponse();
  _device.CheckLogAndEarnings();
  // The new day starts here, and the excuse for damaged responses ends with the old one.
  _device.CheckEndOfDay();

  // A damaged package may be opened long after its download, so this error is accepted although
  // the network had no fault on the new day.
  base::LogError("Assets", "missing or damaged package: downloaded yesterday, opened today");
  _device.CheckLogAndEarnings();
  logDamagedResponse();
  EXPECT_THAT([&] { _device.CheckLogAndEarnings(); },
              ThrowsMessage<Failure>("logged: VardSerializer: unreadable"))
      << "all responses of this day were intact";
}

TEST_F(YearChecksTest, FindExceptionsThatAreOnlyReportedToAnalytics) {
  StartInMenu();
  // Nothing is written to the log here, so the check at the end of the day must look at the
  // analytics events themselves.
  platform::VardimontAnalytics::SendEvent("game_handled_exception", {{"reason", "no_file"}});
  EXPECT_THAT([&] { _device.CheckEndOfDay(); }, ThrowsMessage<Failure>(HasSubstr("no_file")));
}

TEST_F(YearChecksTest, FindAGameThatIgnoresAllInput) {
  StartInMenu();
  // The player's taps have no effect from now on. `ToMenu` must give up with an error instead of
  // waiting forever.
  _device.Process().Engine().GetInput().SetOn(false);
  EXPECT_THAT([&] { _player.ToMenu(); }, ThrowsMessage<Failure>("the menu can't be reached"));
}

TEST_F(YearChecksTest, SameSeedGivesTheSameDay) {
  // Plays one day in a new folder for each name. The fixture's own `_device` isn't started in this
  // test.
  const auto playDay = [this](const char* player) {
    constexpr bool MeasuresOneProcess = false;
    SimulatedYear year(Options(player), MeasuresOneProcess);  // the seed doesn't depend on the player
    year.PlayDay();
    return year.GetDevice().LastCommands();
  };
  EXPECT_EQ(playDay("first"), playDay("second"));
}

}  // namespace
}  // namespace year
