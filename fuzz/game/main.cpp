// Plays the whole game with invalid input, so that wrong values also reach the code that uses them. Each
// round uses one kind of invalid input. A feature may stop working, but the game must not crash or hang, and
// the menu must appear after the next start.
//
//   fuzz_game 1 200     plays rounds 1 to 200; the same number always results in the same round
//   fuzz_game           damages nothing, but checks that all features can be reached and both imports succeed
#include <unistd.h>

#include <cstdio>

#include "base/runtime.h"
#include "base/terms/window_ids.h"
#include "fuzz/frame/damage.h"
#include "fuzz/frame/readers.h"
#include "fuzz/game/folders.h"
#include "fuzz/game/places.h"
#include "tests/support/script.h"

namespace fuzz {

namespace {
// The time limit for each round, which is long enough for the sanitizers on a busy machine.
constexpr unsigned MaxSeconds = 240;

class Round {
 public:
  Round(int number, const Place& place, Tally& tally) : _random(number), _place(place), _tally(tally) {
    // Enable the holiday event, too. By default, the player is in a test group of the math puzzle that
    // doesn't get it.
    _game.setup.overlay = R"({"groups": {"ab_math_new": null}, "server": )" + place.offer + "}";
    if (OneIn(4, _random)) _game.setup.options = "--device tablet --language ar";
  }

  void WithAnswers() {
    _servers.lying = _place.services;
    PlayTwice();
  }

  void WithPacks() {
    _servers.DamageFiles(_place.served);
    PlayTwice();
  }

  void WithTimesInMilliseconds() {
    _servers.tellsMilliseconds = true;
    WithAnswers();
  }

  void WithBombs() {
    _servers.PutBombs(_place.served);
    PlayTwice();
  }

  void WithPlayersFiles() {
    PlayTwice([this] { DamageFolder(_game.Folder(), 6, _random, _tally); });
  }

  void WithConfiguration() {
    core::Json values = test::ParseConfig(SeedFile("fuzz/seeds/remote_configuration.json"));
    core::Json::Object members = values.Members();
    const bool isExtreme = OneIn(2, _random);
    for (auto& [key, value] : members) {
      if (!OneIn(4, _random)) continue;
      value = isExtreme && value.IsNumber() ? AnyOf(Extremes, _random) : DamageValue(value, _random);
      ++_tally["damaged values of the configuration"];
    }
    _game.setup.overlay =
        test::MergeConfig(test::ParseConfig(_game.setup.overlay), core::Json::Object{{"values", members}})
            .ToText();
    PlayTwice();
  }

  void WithLinks() {
    constexpr const char* Targets[]{"universal", "liveops",   "tournaments", "croco",
                                    "teamrace",  "storybook", "preparation", "dump"};
    Start();
    for (const std::string target : Targets) {
      Try([&] { _game.ToMenu(); });
      _game.TryCommand("link vardimontsudoku://" + target + "?" +
                       Damage("eventtype=themed&eventid=15", _random));
      _game.Wait(1);
      ++_tally["damaged links"];
    }
  }

  void WithOldFiles() {
    const std::string application = OneIn(2, _random) ? "android" : "ios";
    const core::TemporaryFolder old;
    WriteOldFiles(application, old.path);
    DamageFolder(old.path, 2, _random, _tally);
    Launch();
    _game.TryCommand("migrate " + application + " " + old.path.string());
    ++_tally["damaged imports from " + application];
    Try([&] { GoTo({.way = {"continue"}}, _game); });
    Try([&] { GoTo({.way = {"tab_me", "me_statistics"}}, _game); });
    Visit();
  }

  // Kills the game and starts it again. Throws an exception if the menu doesn't appear.
  void CheckNextStart() {
    _game.Kill();
    _servers.lying.clear();
    Start();
    _game.ToMenu();
  }

  // Visits the feature without damaging anything. Throws an exception if the feature can't be reached.
  void VisitUndamaged() {
    Start();
    GoTo(_place, _game);
  }

 private:
  void Launch() {
    _game.Launch();
    _servers.Serve(_game.Engine());
  }

  void Start() {
    Launch();
    _game.WaitUntil(
        "a window", [this] { return !_game.Screen().empty() && _game.Screen() != Splash; }, 60);
    _game.Wait(2);
  }

  // Runs steps that may fail because the data that they need is damaged. Returns true if they succeed.
  bool Try(const std::function<void()>& steps) {
    try {
      steps();
      return true;
    } catch (const std::runtime_error& failure) {
      base::LogWarning("Fuzz", failure.what());
      return false;
    }
  }

  void Visit() {
    if (!Try([&] { GoTo(_place, _game); })) return;
    ++_tally["visits to " + _place.name];
    Try([&] { LookAround(_game, _random); });
  }

  // Plays, kills the game and plays again some time later, when the event may have ended. `between` is called
  // before the second start.
  void PlayTwice(const std::function<void()>& between = [] {}) {
    constexpr double Absences[]{test::Hour, test::Hour, 2 * test::Day, 6 * test::Day, 14 * test::Day};
    Start();
    Visit();
    Try([this] {
      _game.PlayAndWin();
      _game.NewGame();
      _game.Do("enter right");
    });
    _game.Kill();
    between();
    _game.Later(AnyOf(Absences, _random));
    Start();
    Visit();
    Try([this] { GoTo({.way = {"continue"}}, _game); });
  }

  static constexpr int Extremes[]{INT_MIN, -1, 0, 10'000'000, INT_MAX};
  static constexpr std::string_view Splash = base::WindowsId::SplashWindow;
  base::Random _random;
  const Place& _place;
  Tally& _tally;
  FaultyServers _servers{_random, _tally};
  test::Scenario _game;
};

constexpr std::pair<const char*, void (Round::*)()> Kinds[]{
    {"answers", &Round::WithAnswers},    {"packs", &Round::WithPacks},
    {"files", &Round::WithPlayersFiles}, {"configuration", &Round::WithConfiguration},
    {"answers", &Round::WithAnswers},    {"packs", &Round::WithPacks},
    {"old files", &Round::WithOldFiles}, {"answers", &Round::WithAnswers},
    {"packs", &Round::WithPacks},        {"files", &Round::WithPlayersFiles},
    {"old files", &Round::WithOldFiles}, {"answers", &Round::WithAnswers},
    {"links", &Round::WithLinks},        {"milliseconds", &Round::WithTimesInMilliseconds},
    {"bombs", &Round::WithBombs},        {"configuration", &Round::WithConfiguration}};

void PlayRounds(int first, int last) {
  Tally tally;
  for (int number = first; number <= last; ++number) {
    const auto& [kind, play] = Kinds[number % std::ssize(Kinds)];
    const Place& place = Places()[static_cast<std::size_t>(number) % Places().size()];
    std::fprintf(stderr, "Round %d: %s, %s\n", number, kind, place.name.c_str());
    alarm(MaxSeconds);
    Round round(number, place, tally);
    (round.*play)();
    round.CheckNextStart();
  }
  for (const auto& [what, count] : tally) std::printf("%10d %s\n", count, what.c_str());
  std::printf("%10d rounds\n", last - first + 1);
}

void CheckSeeds() {
  Tally none;
  for (const Place& place : Places()) Round(0, place, none).VisitUndamaged();
  for (const std::string application : {"android", "ios"}) {
    const core::TemporaryFolder old;
    WriteOldFiles(application, old.path);
    test::Scenario game;
    game.Launch();
    game.Do("migrate " + application + " " + old.path.string());
    GoTo({.way = {"continue"}}, game);
  }
}
}  // namespace

}  // namespace fuzz

int main(int count, char** words) {
  // Scenarios report each logged error as a failed test. This program causes errors on purpose, so it doesn't
  // print the test results.
  testing::TestEventListeners& listeners = testing::UnitTest::GetInstance()->listeners();
  delete listeners.Release(listeners.default_result_printer());
  if (count == 1) return fuzz::CheckSeeds(), testing::UnitTest::GetInstance()->Failed();
  fuzz::PlayRounds(std::atoi(words[1]), std::atoi(words[count - 1]));
}
