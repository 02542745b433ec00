// Kills the game again and again, at random moments during startup and play. Checks that the game can be
// started again and that the player never loses anything.
//
//   kill-game 300
//
// At the end, it prints everything the player has earned, and a line such as "300 games killed, 81 of them
// while they started; nothing lost".
//
// All features are enabled. Each run starts half an hour of game time later than the previous one, and plays
// the game by tapping. When the player earns something, the game reports the new number one frame later, when
// the player has seen it. None of these numbers may ever decrease.
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <thread>

#include "base/command_line.h"
#include "base/number_text.h"
#include "base/terms/window_ids.h"
#include "base/text.h"
#include "engine/engine.h"
#include "tests/support/scenario.h"
#include "tools/drive/game_process.h"
#include "tools/drive/log_rules.h"
#include "tools/kill-game/figures.h"

namespace {
// The length of a run is measured in frames, so that slow computers play as much as fast ones. After the last
// frame, the game continues for up to 20 milliseconds, so that it is killed in the middle of something.
constexpr int MaxStartFrames = 30, MaxFrames = 2400, MaxFramesAfterWin = 300, MaxExtraMicroseconds = 20'000;
// If the game hangs, it is killed after this many seconds, and the run counts as a failure.
constexpr unsigned MaxSeconds = 120;
// The game process sends these lines in addition to the player's numbers.
constexpr std::string_view Failure = "failure\n", TimeIsUp = "time is up\n";

// Enables all events. By default, the player is in a test group of the math puzzle that doesn't get the
// holiday event.
constexpr const char* AllEvents =
    R"({"groups": {"ab_math_new": null}, "server": {"events": {"holiday": {"levels": "own"}}}})";
constexpr const char* Entrances[]{"continue",     "continue",    "tab_daily",     "banner_season",
                                  "banner_croco", "banner_book", "banner_holiday"};

// --- the game process

void Send(int pipe, std::string_view lines) {
  if (write(pipe, lines.data(), lines.size()) != std::ssize(lines)) std::_Exit(1);
}

void ReportFigures(engine::Engine& engine, int pipe, base::Scope& scope) {
  scope.Listen(engine.GetRuntime().logged, [pipe](const base::LogEntry& entry) {
    if (drive::IsFailure(entry)) Send(pipe, Failure);
  });
  scope.Listen(engine.FrameEnding, [&engine, pipe, reported = Figures(), news = std::string()]() mutable {
    Send(pipe, std::exchange(news, {}));
    if (engine.FrameNumber() % 4 != 0) return;
    for (const auto& [name, figure] : ReadFigures(engine))
      if (const auto [known, isNew] = reported.try_emplace(name, figure);
          isNew || std::exchange(known->second, figure) != figure)
        news += base::Format("{0}\t{1}\n", name, figure);
  });
}

// Opens a level. `way` is one of `Entrances`. If the player has already started the level, continues it.
// Returns false if `way` currently doesn't lead to a level.
bool OpenALevel(test::Scenario& game, const std::string& way) {
  game.ToMenu();
  if (way == "continue" && !game.Sees(way)) {
    game.NewGame();
    return true;
  }
  if (!game.CanTap(way)) game.TryCommand("reveal " + way);
  if (!game.CanTap(way)) return false;
  game.Tap(way, 1);
  for (int taps = 0; taps < 10 && game.Screen() != base::WindowsId::GameWindow; ++taps, game.Wait(1))
    for (const char* name : {"skip", "page_next", "ok", "choices/continue", "play", "level_1"})
      if (game.TryCommand(std::string("tap ") + name).empty()) break;
  return game.Screen() == base::WindowsId::GameWindow;
}

// Enters right digits until the level is won. When the autocomplete starts to fill the last cells, waits for
// it instead of skipping it. Returns false if the level doesn't end.
bool WinByAutocomplete(test::Scenario& game) {
  constexpr int MostTries = 600;
  game.TryCommand("tap resume");
  for (int tries = 0; tries < MostTries; ++tries) {
    const std::string refusal = game.TryCommand("enter right");
    if (refusal == "no board is running") return true;
    if (!refusal.empty()) game.Wait(0.1);
  }
  return false;
}

[[noreturn]] void RunGame(int number, const base::Path& folder, int pipe) {
  alarm(MaxSeconds);
  setenv("TMPDIR", folder.c_str(), 1);
  test::Scenario game;
  game.setup = {.overlay = AllEvents, .options = "--data " + (folder / "player").string()};
  game.Later(number * 30 * test::Minute);
  game.Launch();
  base::Scope telling;
  ReportFigures(game.Engine(), pipe, telling);
  base::Random random(static_cast<std::uint64_t>(number));
  // Out of every four runs, kill one while the game starts, and one soon after the autocomplete has finished
  // a level.
  const bool waitsForWin = number % 4 == 2;
  int left = random.Range(0, number % 4 == 0 ? MaxStartFrames : MaxFrames);
  if (waitsForWin) left = 2 * MaxFrames;
  telling.Listen(game.Engine().FrameEnding, [pipe, &left] {
    if (left-- == 0) Send(pipe, TimeIsUp);
  });
  const auto play = [&] {
    if (!OpenALevel(game, Entrances[random.Next() % std::size(Entrances)])) return;
    if (!waitsForWin)
      game.Win();
    else if (WinByAutocomplete(game))
      left = std::min(left, random.Range(0, MaxFramesAfterWin));
  };
  while (engine::RunSafely("kill-game", play)) {
  }
  std::_Exit(1);
}

// --- the parent process

// Reads more data from the pipe and appends it to `reported`. Returns false if there is nothing left to read.
bool ReadMore(int pipe, std::string& reported) {
  char piece[4096];
  const ssize_t size = read(pipe, piece, sizeof piece);
  if (size > 0) reported.append(piece, static_cast<std::size_t>(size));
  return size > 0;
}

// Runs the game in a new process and kills it. Returns the lines that the game has reported.
std::string RunAndKillGame(int number, const base::Path& folder, base::Random& random) {
  int pipes[2];
  if (pipe(pipes) != 0) std::abort();
  const pid_t game = fork();
  if (game == 0) RunGame(number, folder, pipes[1]);
  close(pipes[1]);
  std::string reported;
  while (reported.find(TimeIsUp) == reported.npos && ReadMore(pipes[0], reported)) continue;
  std::this_thread::sleep_for(std::chrono::microseconds(random.Range(0, MaxExtraMicroseconds)));
  kill(game, SIGKILL);
  int status = 0;
  waitpid(game, &status, 0);
  while (ReadMore(pipes[0], reported)) continue;
  close(pipes[0]);
  return WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL ? reported : std::string(Failure);
}

// Compares the numbers from one run with `earned`, and updates `earned`. If something was lost or has failed,
// returns a description of it, otherwise an empty string.
std::string Compare(const std::string& reported, Figures& earned) {
  if (reported.find(Failure) != reported.npos) return "has logged an error or ended by itself";
  for (const std::string& line : base::Split(reported, '\n')) {
    const std::vector<std::string> words = base::Split(line, '\t');
    if (words.size() != 2) continue;
    const std::int64_t figure = base::ParseNumber<std::int64_t>(words[1]).value();
    const std::int64_t before = std::exchange(earned.try_emplace(words[0], figure).first->second, figure);
    if (figure < before)
      return base::Format("has lost progress: {0} is {1} instead of {2}", words[0], figure, before);
  }
  return {};
}
}  // namespace

int main(int count, char** words) {
  if (base::IsHelpRequested({words + 1, words + count})) {
    std::puts("Usage: kill-game [GAMES]    how many times to start and kill the game (default: 300)");
    return 0;
  }
  const int games = count > 1 ? std::atoi(words[1]) : 300;
  const base::Path folder = drive::MakePassingFolder("kill-game");
  base::Random random(1);
  Figures earned;
  int startsCut = 0;
  for (int number = 1; number <= games; ++number) {
    const std::string reported = RunAndKillGame(number, folder, random);
    startsCut += reported == TimeIsUp;
    if (const std::string loss = Compare(reported, earned); !loss.empty()) {
      std::printf("Game %d %s. Its files are in %s\n", number, loss.c_str(), folder.c_str());
      return 1;
    }
  }
  for (const auto& [name, figure] : earned)
    if (!name.starts_with("moves")) std::printf("%10ld %s\n", figure, name.c_str());
  std::printf("%d games killed, %d of them while they started; nothing lost\n", games, startsCut);
  std::filesystem::remove_all(folder);
}
