// Plays the game with damaged data. Each round damages one kind of data, such as server responses or saved
// files. A feature may stop working, but the game must not crash or hang, and the menu must appear on the
// next launch.
//
//   fuzz_game 1 200     plays rounds 1 to 200; the same number always results in the same round
//   fuzz_game           damages nothing, but checks that all features that use server data can be reached,
//                       and that the files of the old Android and iOS apps can be imported
#include <unistd.h>

#include <cstdio>

#include "base/runtime.h"
#include "base/terms/window_ids.h"
#include "base/text.h"
#include "fuzz/frame/damage.h"
#include "fuzz/frame/fuzz_target.h"
#include "fuzz/game/folders.h"
#include "fuzz/game/server_features.h"
#include "tests/support/script.h"

namespace fuzz {

namespace {
// The time limit for each round, which is long enough for the sanitizers on a busy machine.
constexpr unsigned MaxSecondsPerRound = 240;

class FuzzRound {
 public:
  FuzzRound(int roundNumber, const ServerFeature& feature, DamageCounts& damageCounts)
      : _random(roundNumber), _feature(feature), _damageCounts(damageCounts) {
    // Take the player out of the math puzzle's A/B test, which would disable the holiday event.
    _game.setup.overlay = R"({"groups": {"ab_math_new": null}, "server": )" + feature.serverSettings + "}";
    if (OneIn(4, _random)) _game.setup.options = "--device tablet --language ar";
    if (OneIn(3, _random)) _game.setup.options += base::Format(" --slow-device --seed {0}", roundNumber);
  }

  void PlayWithDamagedResponses() {
    _servers.testedServices = _feature.services;
    PlayTwice();
  }

  void PlayWithDamagedPacks() {
    _servers.DamageFiles(_feature.servedFolder);
    PlayTwice();
  }

  void PlayWithTimesInMilliseconds() {
    _servers.convertsTimesToMilliseconds = true;
    _servers.testedServices = _feature.services;
    PlayTwice();
  }

  void PlayWithDecompressionBombs() {
    _servers.AddDecompressionBombs(_feature.servedFolder);
    PlayTwice();
  }

  void PlayWithDamagedPlayersFiles() {
    constexpr int FilesPerDamage = 6;
    PlayTwice([this] { DamageFilesIn(_game.Folder(), FilesPerDamage, _random, _damageCounts); });
  }

  void PlayWithDamagedConfiguration() {
    const core::Json configuration = test::ParseConfig(ReadSeedFile("fuzz/seeds/remote_configuration.json"));
    core::Json::Object values = configuration.Members();
    const bool prefersExtremeNumbers = OneIn(2, _random);
    for (auto& [key, value] : values) {
      if (!OneIn(4, _random)) continue;
      if (prefersExtremeNumbers && value.IsNumber())
        value = ChooseFrom(ExtremeNumbers, _random);
      else
        value = DamageValue(value, _random);
      ++_damageCounts["damaged values of the configuration"];
    }
    const core::Json overlay = test::ParseConfig(_game.setup.overlay);
    _game.setup.overlay = test::MergeConfig(overlay, core::Json::Object{{"values", values}}).ToText();
    PlayTwice();
  }

  void OpenDamagedLinks() {
    constexpr const char* Targets[]{"universal", "liveops",   "tournaments", "croco",
                                    "teamrace",  "storybook", "preparation", "dump"};
    Start();
    for (const std::string target : Targets) {
      Try([&] { _game.ToMenu(); });
      const std::string damagedParameters = Damage("eventtype=themed&eventid=15", _random);
      _game.TryCommand("link vardimontsudoku://" + target + "?" + damagedParameters);
      _game.Wait(1);
      ++_damageCounts["damaged links"];
    }
  }

  void ImportDamagedFilesOfOldApp() {
    constexpr int FilesPerDamage = 2;
    const std::string oldApp = OneIn(2, _random) ? "android" : "ios";
    const core::TemporaryFolder oldFolder;
    CreateOldAppFiles(oldApp, oldFolder.path);
    DamageFilesIn(oldFolder.path, FilesPerDamage, _random, _damageCounts);
    Launch();
    _game.TryCommand("migrate " + oldApp + " " + oldFolder.path.string());
    ++_damageCounts["damaged imports from " + oldApp];
    Try([&] { TapFromMenu({"continue"}, _game); });
    Try([&] { TapFromMenu({"tab_me", "me_statistics"}, _game); });
    VisitFeature();
  }

  // Kills the game and starts it again. Throws an exception if the menu doesn't appear.
  void CheckNextStart() {
    _game.Kill();
    _servers.testedServices.clear();
    Start();
    _game.ToMenu();
  }

  // Opens the feature with valid data. Throws an exception if it can't be reached.
  void VisitFeatureUndamaged() {
    Start();
    TapFromMenu(_feature.buttonsFromMenu, _game);
  }

 private:
  void Launch() {
    _game.Launch();
    _servers.ReplaceServersOf(_game.Engine());
  }

  void Start() {
    Launch();
    const auto hasLeftLoadingScreen = [this] {
      return !_game.Screen().empty() && _game.Screen() != base::WindowsId::SplashWindow;
    };
    constexpr double MaxLoadingSeconds = 60;
    _game.WaitUntil("a window", hasLeftLoadingScreen, MaxLoadingSeconds);
    _game.Wait(2);
  }

  // Runs steps that may fail because the data that they need is damaged. Returns true if they succeed.
  bool Try(const std::function<void()>& steps) {
    try {
      steps();
      return true;
    } catch (const std::runtime_error& error) {
      base::LogWarning("Fuzz", error.what());
      return false;
    }
  }

  void VisitFeature() {
    const bool isOpen = Try([&] { TapFromMenu(_feature.buttonsFromMenu, _game); });
    if (!isOpen) return;
    ++_damageCounts["visits to " + _feature.name];
    Try([&] { TapRandomButtonsAndWinLevels(_game, _random); });
  }

  // Plays, kills the game and plays again later, when the event may have ended.
  void PlayTwice(const std::function<void()>& beforeSecondStart = [] {}) {
    constexpr double Absences[]{test::Hour, test::Hour, 2 * test::Day, 6 * test::Day, 14 * test::Day};
    Start();
    VisitFeature();
    Try([this] {
      _game.PlayAndWin();
      _game.NewGame();
      _game.Do("enter right");
    });
    _game.Kill();
    beforeSecondStart();
    _game.StayAwayFor(ChooseFrom(Absences, _random));
    Start();
    VisitFeature();
    Try([this] { TapFromMenu({"continue"}, _game); });
  }

  static constexpr int ExtremeNumbers[]{INT_MIN, -1, 0, 10'000'000, INT_MAX};
  base::Random _random;
  const ServerFeature& _feature;
  DamageCounts& _damageCounts;
  FaultyServers _servers{_random, _damageCounts};
  test::Scenario _game;
};

struct RoundKind {
  const char* name;
  void (FuzzRound::*play)();
};

// The kinds of rounds, in the order in which they are played. Frequent kinds are listed several times.
constexpr RoundKind RoundKinds[]{{"answers", &FuzzRound::PlayWithDamagedResponses},
                                 {"packs", &FuzzRound::PlayWithDamagedPacks},
                                 {"files", &FuzzRound::PlayWithDamagedPlayersFiles},
                                 {"configuration", &FuzzRound::PlayWithDamagedConfiguration},
                                 {"answers", &FuzzRound::PlayWithDamagedResponses},
                                 {"packs", &FuzzRound::PlayWithDamagedPacks},
                                 {"old files", &FuzzRound::ImportDamagedFilesOfOldApp},
                                 {"answers", &FuzzRound::PlayWithDamagedResponses},
                                 {"packs", &FuzzRound::PlayWithDamagedPacks},
                                 {"files", &FuzzRound::PlayWithDamagedPlayersFiles},
                                 {"old files", &FuzzRound::ImportDamagedFilesOfOldApp},
                                 {"answers", &FuzzRound::PlayWithDamagedResponses},
                                 {"links", &FuzzRound::OpenDamagedLinks},
                                 {"milliseconds", &FuzzRound::PlayWithTimesInMilliseconds},
                                 {"bombs", &FuzzRound::PlayWithDecompressionBombs},
                                 {"configuration", &FuzzRound::PlayWithDamagedConfiguration}};

// If a round fails, this function throws an exception, or a signal ends the program.
void PlayRounds(int firstRound, int lastRound) {
  DamageCounts damageCounts;
  for (int roundNumber = firstRound; roundNumber <= lastRound; ++roundNumber) {
    const auto index = static_cast<std::size_t>(roundNumber);
    const RoundKind& kind = RoundKinds[index % std::size(RoundKinds)];
    const ServerFeature& feature = ServerFeatures()[index % ServerFeatures().size()];
    std::fprintf(stderr, "Round %d: %s, %s\n", roundNumber, kind.name, feature.name.c_str());
    alarm(MaxSecondsPerRound);
    FuzzRound round(roundNumber, feature, damageCounts);
    (round.*kind.play)();
    round.CheckNextStart();
  }
  for (const auto& [damage, count] : damageCounts) std::printf("%10d %s\n", count, damage.c_str());
  std::printf("%10d rounds\n", lastRound - firstRound + 1);
}

// Each error that the game logs would be printed as a failed test. This program causes errors on purpose.
void DontPrintTestResults() {
  testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
  delete listeners.Release(listeners.default_result_printer());
}

void CheckThatUndamagedGameWorks() {
  DamageCounts ignoredCounts;
  const int anyRoundNumber = 0;
  for (const ServerFeature& feature : ServerFeatures())
    FuzzRound(anyRoundNumber, feature, ignoredCounts).VisitFeatureUndamaged();
  for (const std::string oldApp : {"android", "ios"}) {
    const core::TemporaryFolder oldFolder;
    CreateOldAppFiles(oldApp, oldFolder.path);
    test::Scenario game;
    game.Launch();
    game.Do("migrate " + oldApp + " " + oldFolder.path.string());
    TapFromMenu({"continue"}, game);
  }
}
}  // namespace

}  // namespace fuzz

int main(int argumentCount, char** arguments) {
  fuzz::DontPrintTestResults();
  if (argumentCount == 1) {
    fuzz::CheckThatUndamagedGameWorks();
    return testing::UnitTest::GetInstance()->Failed();
  }
  const int firstRound = std::atoi(arguments[1]), lastRound = std::atoi(arguments[argumentCount - 1]);
  fuzz::PlayRounds(firstRound, lastRound);
  return EXIT_SUCCESS;
}
