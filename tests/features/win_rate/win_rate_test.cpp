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

WinRateStorageReduced SmallTable() {
  return WinRateStorageReduced::Parse(R"({"FolderName": "Levels",
    "Classic": {"Easy": {"MeanValueDefault": 80, "MeanValueDc": 70, "MeanValueLo": 0, "DataFilePath": "classic_easy"},
                "Hard": {"MeanValueDefault": 40, "MeanValueDc": 30, "MeanValueLo": 20}},
    "Killer": {"Easy": {"MeanValueDefault": 60, "MeanValueDc": 50, "MeanValueLo": 45, "DataFilePath": "classic_easy"}}})")
      .value();
}

class WinRates : public test::GameTest {
 protected:
  WinRates() { base::MakeFolder(_copy.parent_path()); }
  const base::Path _copy = _folder / "Levels/classic_easy_v3.vdr";
};

TEST_F(WinRates, ALevelsOwnRateComesBeforeTheMeans) {
  const std::string levels =
      R"({"WinRateSequence": [{"Id": 1, "WinRate": 91.5, "WinRateDc": 92, "WinRateLo": 93},
    {"Id": 2, "WinRate": 100, "WinRateDc": 0, "WinRateLo": 0}, {"Id": 3, "WinRate": 33, "WinRateLo": 100}]})";
  std::string failure;
  ASSERT_TRUE(base::PackResources({{"classic_easy", {levels.begin(), levels.end()}}}, _copy, true, failure));
  const WinRateController rates(_engine, SmallTable(), _folder);
  const std::tuple<GameMode, GameType, base::LevelDifficulty, int, float> cases[] = {
      {GameMode::Classic, GameType::Default, Easy, 1, 91.5f},
      {GameMode::Jigsaw, GameType::DailyChallenge, Easy, 1, 92},
      {GameMode::Classic, GameType::EventsLimited, Easy, 1, 93},
      {GameMode::Classic, GameType::Default, Easy, 2, 80},
      {GameMode::Classic, GameType::DailyChallenge, Easy, 2, 70},
      {GameMode::Classic, GameType::LiveOps, Easy, 2, 80},
      {GameMode::Classic, GameType::LiveOps, Easy, 3, 33},
      {GameMode::Killer, GameType::LiveOps, Easy, 4, 45},
      {GameMode::Classic, GameType::LiveOps, Hard, 1, 20},
      {GameMode::Killer, GameType::LiveOps, Hard, 1, 40},
      {GameMode::Classic, GameType::Default, Legend, 1, UnknownWinRate}};
  for (const auto& [mode, type, difficulty, id, rate] : cases)
    EXPECT_EQ(rates.GetWinRate(mode, type, difficulty, id), rate);
}

TEST_F(WinRates, TheMeanStandsInUntilThePackageIsCopiedAndOlderCopiesGo) {
  base::WriteFileSafely(_folder / "Levels/classic_easy_v2.vdr", "old");
  EXPECT_THAT(SmallTable().GetAllFileNames(), testing::ElementsAre("Levels/classic_easy"));
  const WinRateController rates(_engine, SmallTable(), _folder);
  EXPECT_EQ(rates.GetWinRate(GameMode::Classic, GameType::Default, Easy, 1), 80);
  RunUntil("the copy", [&] { return base::FileExists(_copy); });
  EXPECT_NE(rates.GetWinRate(GameMode::Classic, GameType::Default, Easy, 1), 80);
  EXPECT_FALSE(base::FileExists(_folder / "Levels/classic_easy_v2.vdr"));
}

TEST_F(WinRates, TheMoverReportsCompletionOnlyWhenEveryFileIsThere) {
  WinRateStorageReduced files = SmallTable();
  files.Killer[Easy].DataFilePath = "not_shipped";
  content::StreamingAssetsMover mover(
      _engine, files,
      {.Directory = _folder,
       .Local = [&](const std::string& name) { return _folder / name; },
       .Asset = [](const std::string& name) { return "Android/WinRate/" + name + ".vdr"; }});
  int completions = 0;
  mover.CopyAllFiles(false, [&] { ++completions; });
  RunUntil("the copy", [&] { return base::FileExists(_folder / "Levels/classic_easy"); });
  RunFrames(10);
  EXPECT_EQ(completions, 0);
  base::WriteFileSafely(_folder / "Levels/not_shipped", "found");
  mover.CopyAllFiles(false, [&] { ++completions; });
  RunUntil("the second copy", [&] { return completions == 1; });
}

TEST_F(WinRates, AnOutdatedCopyStaysWholeUntilThereIsRoomForTheNewOne) {
  base::WriteFileSafely(_copy, "of the version before");
  for (const bool hasRoom : {false, true}) {
    std::optional<core::FullDisk> full;
    if (!hasRoom) {
      full.emplace();
      _log.Expect("cannot write");
    }
    const WinRateController rates(_engine, SmallTable(), _folder);
    RunFrames(10);
    const auto shipped =
        base::ReadText(_engine.Settings().assetsFolder / "Android/WinRate/Levels/classic_easy.vdr");
    EXPECT_EQ(base::ReadText(_copy), hasRoom ? shipped : "of the version before");
  }
}

TEST_F(WinRates, ARequestNamesTheApplicationAndReportsAnErrorStatus) {
  _engine.GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(
      _engine, [](const auto&) { return engine::ServerResponse{.status = 404}; }));
  _engine.GetWeb().KeepSentRequests();
  content::AssetRequestProvider requests(_engine, "sudoku");
  bool hasFailed = false;
  requests.Download("https://example.test/a", {.OnError = [&](const std::string&) { hasFailed = true; }});
  RunUntil("the error", [&] { return hasFailed; });
  EXPECT_EQ(engine::GetHeaderValue(_engine.GetWeb().TakeSentRequests().at(0).headers, "user-agent"),
            "sudoku/6.0.0");
}

using WinRateScenario = test::ScenarioTest;

TEST_F(WinRateScenario, ALevelOpensWithItsRateAlsoOffline) {
  Start({.config = "ads",
         .overlay = R"({"ads": {"interstitial": false}})",
         .options = "--offline",
         .features = {{"win_rate"}}});
  EXPECT_TRUE(
      base::FileExists(Folder() / "VardimontData/resources/game/Android/WinRate/Levels/killer_easy_v3.vdr"));
  Tap("start");
  Tap("difficulty_hard", 0);
  const auto isMessage = testing::MatchesRegex("[0-9.]+% of players beat this level");
  WaitUntil("the message", [&] { return testing::Value(Texts(), testing::Contains(isMessage)); });
  Wait(0.5);
  SaveScreenshot("win_rate");
}

}  // namespace
}  // namespace win_rate
