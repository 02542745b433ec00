// Kills the game again and again, at any moment of its start and of its play, and sees that the next start
// works and finds everything that was saved before.
//
//   kill-game 300       "300 games killed, 121 of them while they started; 5210 rounds saved, none lost"
//
// Each life of the game saves round after round in every kind of store and tells a round's number when it is
// done.
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <random>
#include <thread>

#include "app/start_game.h"
#include "app/sudoku_project_context.h"
#include "base/programs.h"
#include "core/saves/db_provider.h"
#include "core/settings/profiles.h"
#include "engine/draw/renderer.h"
#include "game/flow/absence/game_quit_data.h"

namespace {
using core::ProjectContext;

constexpr int Failed = -1;        // told instead of a round
constexpr int LongestLife = 250;  // milliseconds

// The last round that every store knows; Failed when they disagree by more than the round that was cut off.
int FindRound() {
  const int profile = ProjectContext::GetInstance<core::UserProfileManager>()->LevelAttempt();
  const auto date =
      ProjectContext::GetInstance<game::GameQuitDataSerializationController>()->EnterInBackground();
  const int left = date ? static_cast<int>(date->Ticks()) : 0;
  const int database = ProjectContext::GetInstance<core::DbProvider>()->DoTransactionCommand(
      [](core::DbCommand& command) {
        return static_cast<int>(command.Select("SELECT COUNT(*) AS count FROM cups")[0].Integer("count"));
      },
      "kill-game");
  // They are saved in this order.
  const bool isWhole = profile >= left && left >= database && profile <= database + 1;
  return isWhole ? database : Failed;
}

void Save(int round) {
  ProjectContext::GetInstance<core::UserProfileManager>()->SetLevelAttempt(round);
  ProjectContext::GetInstance<game::GameQuitDataSerializationController>()->SetEnterInBackground(
      base::DateTime(round));
  ProjectContext::GetInstance<core::DbProvider>()->DoTransactionCommand(
      [&](core::DbCommand& command) {
        command.Execute("INSERT INTO cups VALUES (@round)", {{"@round", round}});
      },
      "kill-game");
}

void Live(const base::Path& folder, int pipe) {
  const auto tell = [pipe](int round) {
    if (write(pipe, &round, sizeof round) != sizeof round) std::_Exit(1);
  };
  app::StartOptions options;
  options.engine.dataFolder = folder;
  options.engine.assetsFolder = base::ProgramFolder() / "assets";
  engine::Engine engine(options.engine);
  engine.GetRenderer().DrawOnlyWhenRead(true);
  const auto failures = engine.GetRuntime().logged.Subscribe([&](const base::LogEntry& entry) {
    if (entry.kind == base::LogKind::Error || entry.kind == base::LogKind::Exception) tell(Failed);
  });
  app::StartGame(engine, options);
  const app::SudokuProjectContext* project = nullptr;
  while (!project || !project->IsInit()) {
    engine.Frame();
    project = ProjectContext::GetInstance<app::SudokuProjectContext>();
  }
  for (int round = FindRound();; Save(++round)) tell(round);
}

struct Life {
  int first = 0;  // round that it found; 0 also when it was killed before
  int last = 0;
  bool hasStarted = false;
  bool hasFailed = false;
};

Life KillAfter(int milliseconds, const base::Path& folder) {
  int pipes[2];
  if (pipe(pipes) != 0) std::abort();
  const pid_t game = fork();
  if (game == 0) {
    close(pipes[0]);
    Live(folder, pipes[1]);
  }
  close(pipes[1]);
  std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
  kill(game, SIGKILL);
  waitpid(game, nullptr, 0);
  Life life;
  for (int round; read(pipes[0], &round, sizeof round) == sizeof round;) {
    if (!std::exchange(life.hasStarted, true)) life.first = round;
    life.last = round;
    life.hasFailed |= round == Failed;
  }
  close(pipes[0]);
  return life;
}
}  // namespace

int main(int count, char** words) {
  const int games = count > 1 ? std::atoi(words[1]) : 300;
  const base::Path folder =
      std::filesystem::temp_directory_path() / ("kill-game." + std::to_string(getpid()));
  std::mt19937 random(1);
  int saved = 0, startsCut = 0;
  for (int i = 0; i < games; ++i) {
    const Life life = KillAfter(static_cast<int>(random() % LongestLife), folder);
    if (life.hasFailed || (life.hasStarted && life.first < saved)) {
      std::printf("Game %d found round %d where %d was saved. Its files: %s\n", i + 1, life.first, saved,
                  folder.c_str());
      return 1;
    }
    if (life.hasStarted) saved = life.last;
    startsCut += !life.hasStarted;
  }
  std::printf("%d games killed, %d of them while they started; %d rounds saved, none lost\n", games,
              startsCut, saved);
  std::filesystem::remove_all(folder);
}
