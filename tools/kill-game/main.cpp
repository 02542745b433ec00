// Kills the game again and again, at any moment of its start and of its play, and sees that the next start
// works and that nothing earned is lost.
//
//   kill-game 300
//
// It prints what was earned, and "300 games killed, 81 of them while they started; nothing lost".
//
// Each life of the game plays by taps, half an hour after the last, with all features on. What it has earned
// it tells one frame later, when the player has seen it; no figure may ever be lower than before.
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
#include "tests/support/story.h"
#include "tools/drive/game_process.h"
#include "tools/drive/log_rules.h"
#include "tools/kill-game/figures.h"

namespace {
// A life is measured in frames, so that a busy machine plays as much as a quiet one. It then goes on for some
// microseconds, so that the kill comes in the middle of whatever it does.
constexpr int FramesOfAStart = 30, FramesOfALife = 2400, FramesAfterAWin = 300, LongestRest = 20'000;
constexpr unsigned LongestLife = 120;  // seconds; a game that hangs ends with that, and has failed
// Told beside the figures.
constexpr std::string_view Failure = "failure\n", TimeIsUp = "time is up\n";

// The group of the math puzzle would keep the holiday away.
constexpr const char* AllEvents =
    R"({"groups": {"ab_math_new": null}, "server": {"events": {"holiday": {"levels": "own"}}}})";
constexpr const char* WaysToALevel[]{"continue",     "continue",    "tab_daily",     "banner_season",
                                     "banner_croco", "banner_book", "banner_holiday"};

// --- a life

void Tell(int pipe, std::string_view lines) {
  if (write(pipe, lines.data(), lines.size()) != std::ssize(lines)) std::_Exit(1);
}

void KeepTelling(engine::Engine& engine, int pipe, base::Scope& scope) {
  scope.Listen(engine.GetRuntime().logged, [pipe](const base::LogEntry& entry) {
    if (drive::IsFailure(entry)) Tell(pipe, Failure);
  });
  scope.Listen(engine.FrameEnding, [&engine, pipe, told = Figures(), news = std::string()]() mutable {
    Tell(pipe, std::exchange(news, {}));
    if (engine.FrameNumber() % 4 != 0) return;
    for (const auto& [name, figure] : ReadFigures(engine))
      if (const auto [known, isNew] = told.try_emplace(name, figure);
          isNew || std::exchange(known->second, figure) != figure)
        news += base::Format("{0}\t{1}\n", name, figure);
  });
}

// Never begins anew what can be continued. False when this way leads to no level now.
bool OpenALevel(test::Story& game, const std::string& way) {
  game.ToMenu();
  if (way == "continue" && !game.Sees(way)) {
    game.NewGame();
    return true;
  }
  if (!game.CanTap(way)) game.Refusal("reveal " + way);
  if (!game.CanTap(way)) return false;
  game.Tap(way, 1);
  for (int taps = 0; taps < 10 && game.Screen() != base::WindowsId::GameWindow; ++taps, game.Wait(1))
    for (const char* name : {"skip", "page_next", "ok", "choices/continue", "play", "level_1"})
      if (game.Refusal(std::string("tap ") + name).empty()) break;
  return game.Screen() == base::WindowsId::GameWindow;
}

// The last digits fill themselves, and nobody hurries them. False when they don't come to an end.
bool LetItWinItself(test::Story& game) {
  constexpr int MostTries = 600;
  game.Refusal("tap resume");
  for (int tries = 0; tries < MostTries; ++tries) {
    const std::string refusal = game.Refusal("enter right");
    if (refusal == "no board is running") return true;
    if (!refusal.empty()) game.Wait(0.1);
  }
  return false;
}

[[noreturn]] void Live(int number, const base::Path& folder, int pipe) {
  alarm(LongestLife);
  setenv("TMPDIR", folder.c_str(), 1);
  test::Story game;
  game.setup = {.overlay = AllEvents, .options = "--data " + (folder / "player").string()};
  game.Later(number * 30 * test::Minute);
  game.Launch();
  base::Scope telling;
  KeepTelling(game.Engine(), pipe, telling);
  base::Random random(static_cast<std::uint64_t>(number));
  // Of four lives one ends while it starts, and one soon after a board has filled itself.
  const bool waitsForWin = number % 4 == 2;
  int left = random.Range(0, number % 4 == 0 ? FramesOfAStart : FramesOfALife);
  if (waitsForWin) left = 2 * FramesOfALife;
  telling.Listen(game.Engine().FrameEnding, [pipe, &left] {
    if (left-- == 0) Tell(pipe, TimeIsUp);
  });
  const auto play = [&] {
    if (!OpenALevel(game, WaysToALevel[random.Next() % std::size(WaysToALevel)])) return;
    if (!waitsForWin)
      game.Win();
    else if (LetItWinItself(game))
      left = std::min(left, random.Range(0, FramesAfterAWin));
  };
  while (engine::Guard("kill-game", play)) {
  }
  std::_Exit(1);
}

// --- its end

// False at the end.
bool ReadMore(int pipe, std::string& told) {
  char piece[4096];
  const ssize_t size = read(pipe, piece, sizeof piece);
  if (size > 0) told.append(piece, static_cast<std::size_t>(size));
  return size > 0;
}

// Answers what it has told.
std::string LiveAndBeKilled(int number, const base::Path& folder, base::Random& random) {
  int pipes[2];
  if (pipe(pipes) != 0) std::abort();
  const pid_t game = fork();
  if (game == 0) Live(number, folder, pipes[1]);
  close(pipes[1]);
  std::string told;
  while (told.find(TimeIsUp) == told.npos && ReadMore(pipes[0], told)) continue;
  std::this_thread::sleep_for(std::chrono::microseconds(random.Range(0, LongestRest)));
  kill(game, SIGKILL);
  int status = 0;
  waitpid(game, &status, 0);
  while (ReadMore(pipes[0], told)) continue;
  close(pipes[0]);
  return WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL ? told : std::string(Failure);
}

// Why what a life has told can't follow what was earned before; empty when it can.
std::string Compare(const std::string& told, Figures& earned) {
  if (told.find(Failure) != told.npos) return "has logged an error or ended by itself";
  for (const std::string& line : base::Split(told, '\n')) {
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
  if (base::AsksForHelp({words + 1, words + count})) {
    std::puts("Usage: kill-game [GAMES]    how many times to start and kill the game (default: 300)");
    return 0;
  }
  const int games = count > 1 ? std::atoi(words[1]) : 300;
  const base::Path folder = drive::MakePassingFolder("kill-game");
  base::Random random(1);
  Figures earned;
  int startsCut = 0;
  for (int number = 1; number <= games; ++number) {
    const std::string told = LiveAndBeKilled(number, folder, random);
    startsCut += told == TimeIsUp;
    if (const std::string loss = Compare(told, earned); !loss.empty()) {
      std::printf("Game %d %s. Its files are in %s\n", number, loss.c_str(), folder.c_str());
      return 1;
    }
  }
  for (const auto& [name, figure] : earned)
    if (!name.starts_with("moves")) std::printf("%10ld %s\n", figure, name.c_str());
  std::printf("%d games killed, %d of them while they started; nothing lost\n", games, startsCut);
  std::filesystem::remove_all(folder);
}
