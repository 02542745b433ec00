/*
 * Checks where the win rate of a level comes from and how the packs with the rates reach the
 * folder they are read from. A controller answers from the copied pack if it has a usable rate for
 * the level, and otherwise from the mean values of a small table. The copy is made while frames
 * run, so tests that need it construct a controller or a mover first and then run frames. The
 * scenarios at the end check the copying and the message in the whole game.
 */
#include "features/win_rate/rules/win_rate_controller.h"

#include "base/vdr/vdr_packer.h"
#include "engine/web/in_process_transport.h"
#include "tests/core/full_disk.h"
#include "tests/support/game_test.h"
#include "tests/support/scenario.h"

namespace win_rate {
namespace {

using base::GameMode;
using base::GameType;
using enum base::LevelDifficulty;

// The gaps in this table are deliberate. Classic Easy has an event mean of 0, Classic Hard names
// no file, Killer has no Hard entry, and both Easy entries share one file.
WinRateStorageReduced CreateSmallTable() {
  return WinRateStorageReduced::Parse(R"({"FolderName": "Levels",
    "Classic": {"Easy": {"MeanValueDefault": 80, "MeanValueDc": 70, "MeanValueLo": 0, "DataFilePath": "classic_easy"},
                "Hard": {"MeanValueDefault": 40, "MeanValueDc": 30, "MeanValueLo": 20}},
    "Killer": {"Easy": {"MeanValueDefault": 60, "MeanValueDc": 50, "MeanValueLo": 45, "DataFilePath": "classic_easy"}}})")
      .value();
}

class WinRateTest : public test::GameTest {
 protected:
  // Members are initialized before this body runs, so _copiedPack already has its path. The folder
  // has to exist for the test that packs its own file there before any controller is constructed.
  WinRateTest() { base::MakeFolder(_copiedPack.parent_path()); }
  const base::Path _copiedPack = _folder / "Levels/classic_easy_v3.vdr";
};

// Mean win rates in the table from CreateSmallTable().
constexpr float MeanOfClassicEasy = 80, MeanOfClassicEasyDaily = 70;
// Classic Easy has no constant for events, because its 0 in the table makes events use the default
// mean.
constexpr float MeanOfClassicHard = 40, MeanOfClassicHardEvent = 20;
constexpr float MeanOfKillerEasyEvent = 45;

TEST_F(WinRateTest, ALevelsOwnRateIsPreferredToTheMean) {
  constexpr int LevelWithRates = 1, LevelWithInvalidRates = 2, LevelWithInvalidEventRate = 3;
  // Rates of 0 and 100 count as invalid. Level 2 has no usable rate at all, while level 3 lacks
  // only the one for events.
  const std::string levels = R"({"WinRateSequence": [
      {"Id": 1, "WinRate": 91.5, "WinRateDc": 92, "WinRateLo": 93},
      {"Id": 2, "WinRate": 100, "WinRateDc": 0, "WinRateLo": 0},
      {"Id": 3, "WinRate": 33, "WinRateLo": 100}]})";
  std::string error;
  const bool isCompressed = true;
  ASSERT_TRUE(base::PackResources({{"classic_easy", {levels.begin(), levels.end()}}}, _copiedPack,
                                  isCompressed, error));
  // Constructed after the pack was written, so the lookups below are answered from it without
  // running a frame.
  const WinRateController rates(_engine, CreateSmallTable(), _folder);
  const auto getClassicRate = [&](GameType type, int levelId) {
    return rates.GetWinRate(GameMode::Classic, type, Easy, levelId);
  };
  EXPECT_EQ(getClassicRate(GameType::Default, LevelWithRates), 91.5f);
  EXPECT_EQ(rates.GetWinRate(GameMode::Jigsaw, GameType::DailyChallenge, Easy, LevelWithRates), 92)
      << "all modes except Killer use the classic table";
  EXPECT_EQ(getClassicRate(GameType::EventsLimited, LevelWithRates), 93);
  // The event rate of 100 is skipped and the level's own default rate of 33 is used, which goes
  // before any mean.
  EXPECT_EQ(getClassicRate(GameType::LiveOps, LevelWithInvalidEventRate), 33);
  EXPECT_EQ(getClassicRate(GameType::Default, LevelWithInvalidRates), MeanOfClassicEasy);
  EXPECT_EQ(getClassicRate(GameType::DailyChallenge, LevelWithInvalidRates), MeanOfClassicEasyDaily);
  // Every step but the last one fails: the event rate is 0, the default rate is 100 and the event
  // mean is 0, which leaves the default mean of 80.
  EXPECT_EQ(getClassicRate(GameType::LiveOps, LevelWithInvalidRates), MeanOfClassicEasy);
}

TEST_F(WinRateTest, OtherLevelsHaveTheMeanOfTheirDifficulty) {
  const WinRateController rates(_engine, CreateSmallTable(), _folder);
  constexpr int LevelId = 4;
  EXPECT_EQ(rates.GetWinRate(GameMode::Killer, GameType::LiveOps, Easy, LevelId), MeanOfKillerEasyEvent);
  EXPECT_EQ(rates.GetWinRate(GameMode::Classic, GameType::LiveOps, Hard, LevelId), MeanOfClassicHardEvent);
  // Killer has no Hard entry, so the Classic one is used, but with its default mean of 40 and not
  // its event mean of 20.
  EXPECT_EQ(rates.GetWinRate(GameMode::Killer, GameType::LiveOps, Hard, LevelId), MeanOfClassicHard);
  // Neither table has an entry for Legend, so no mean is left to fall back on.
  EXPECT_EQ(rates.GetWinRate(GameMode::Classic, GameType::Default, Legend, LevelId), UnknownWinRate);
}

TEST_F(WinRateTest, TheMeanIsUsedUntilThePackIsCopied) {
  const base::Path packOfPreviousVersion = _folder / "Levels/classic_easy_v2.vdr";
  base::WriteFileSafely(packOfPreviousVersion, "old");
  // The two Easy entries name the same file, which is listed once and without version or
  // extension.
  EXPECT_THAT(CreateSmallTable().GetAllFileNames(), testing::ElementsAre("Levels/classic_easy"));
  const WinRateController rates(_engine, CreateSmallTable(), _folder);
  // No frame has run yet, so nothing has been copied and the mean of 80 is returned.
  EXPECT_EQ(rates.GetWinRate(GameMode::Classic, GameType::Default, Easy, 1), MeanOfClassicEasy);
  RunUntil("the pack is copied", [&] { return base::FileExists(_copiedPack); });
  EXPECT_NE(rates.GetWinRate(GameMode::Classic, GameType::Default, Easy, 1), MeanOfClassicEasy);
  // The file with the older version in its name is removed when the new copy is in place.
  EXPECT_FALSE(base::FileExists(packOfPreviousVersion));
}

TEST_F(WinRateTest, CopyingIsCompleteOnlyIfEveryFileExists) {
  const std::string shippedFile = "classic_easy", missingFile = "not_shipped";
  WinRateStorageReduced files = CreateSmallTable();
  // Killer Easy now names a file that can't be copied, while Classic Easy keeps the shipped one.
  files.Killer[Easy].DataFilePath = missingFile;
  const base::Path folderOfCopies = _folder / files.Folder;
  // The names passed to both functions include the folder. "Levels/classic_easy" is read from
  // "Android/WinRate/Levels/classic_easy.vdr" and written to the same name below _folder.
  content::StreamingAssetsMover mover(
      _engine, files,
      {.Directory = _folder,
       .GetCopyPath = [&](const std::string& name) { return _folder / name; },
       .GetShippedPath = [](const std::string& name) { return "Android/WinRate/" + name + ".vdr"; }});
  int completions = 0;
  const bool deleteOld = false;
  mover.CopyAllFiles(deleteOld, [&] { ++completions; });
  RunUntil("the copy", [&] { return base::FileExists(folderOfCopies / shippedFile); });
  // Gives a wrong completion the time to arrive before the test checks that there was none.
  RunFrames(10);
  EXPECT_EQ(completions, 0);
  // A file that is already at its destination counts as copied, so the second run can complete
  // although this one isn't shipped.
  base::WriteFileSafely(folderOfCopies / missingFile, "an earlier copy");
  mover.CopyAllFiles(deleteOld, [&] { ++completions; });
  RunUntil("the second copy", [&] { return completions == 1; });
}

TEST_F(WinRateTest, AnOutdatedCopyIsKeptUntilThereIsSpaceForTheNewOne) {
  const std::string outdatedContent = "of the version before";
  base::WriteFileSafely(_copiedPack, outdatedContent);
  {
    // Lasts until the end of this block, so the controller inside can't write the new copy and has
    // to leave the old one untouched.
    const core::FullDisk fullDisk;
    _log.Expect("cannot write");
    const WinRateController rates(_engine, CreateSmallTable(), _folder);
    RunFrames(10);
    EXPECT_EQ(base::ReadText(_copiedPack), outdatedContent);
  }
  // Stands for the next start of the game, now with space on the disk.
  const WinRateController rates(_engine, CreateSmallTable(), _folder);
  RunFrames(10);
  const base::Path shippedPack = _engine.Settings().assetsFolder / "Android/WinRate/Levels/classic_easy.vdr";
  EXPECT_EQ(base::ReadText(_copiedPack), base::ReadText(shippedPack));
}

TEST_F(WinRateTest, DownloadsNameTheApplicationAndReportErrors) {
  _engine.GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(
      _engine, [](const auto&) { return engine::ServerResponse{.status = 404}; }));
  // Turned on before the download, because the request is taken out and examined afterwards.
  _engine.GetWeb().KeepSentRequests();
  content::AssetRequestProvider requests(_engine, "sudoku");
  bool hasFailed = false;
  requests.Download("https://example.test/a", {.OnError = [&](const std::string&) { hasFailed = true; }});
  RunUntil("the error", [&] { return hasFailed; });
  EXPECT_EQ(engine::GetHeaderValue(_engine.GetWeb().TakeSentRequests().at(0).headers, "user-agent"),
            "sudoku/6.0.0");
}

using WinRateScenario = test::ScenarioTest;

TEST_F(WinRateScenario, PacksAreCopiedAtStartup) {
  Start({.features = {{"win_rate"}}});
  const base::Path copiedPack =
      Folder() / "VardimontData/resources/game/Android/WinRate/Levels/killer_easy_v3.vdr";
  WaitUntil("the copied pack", [&] { return base::FileExists(copiedPack); });
}

TEST_F(WinRateScenario, ALevelShowsItsWinRateEvenOffline) {
  Start({.options = "--offline", .features = {{"win_rate"}}});
  Tap("start");
  Tap("difficulty_hard", 0);
  // The whole text has to match, as "45.5% of players win" would.
  const auto isMessage = testing::MatchesRegex("[0-9.]+% of players win");
  // Texts() is read again on each try, since the message may appear later than the screen.
  WaitUntil("the message", [&] { return testing::Value(Texts(), testing::Contains(isMessage)); });
  Wait(0.5);
  SaveScreenshot("win_rate");
}

}  // namespace
}  // namespace win_rate
