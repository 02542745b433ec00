// Plays the game day after day like a person, and checks that the player never loses anything they have
// earned. README.md explains how this works.
#include <unistd.h>

#include <iostream>

#include "base/folder_lock.h"
#include "base/number_text.h"
#include "base/text.h"
#include "core/saves/application_folders.h"
#include "tools/play-year/simulated_year.h"

namespace {
constexpr const char* OwnOptions =
    "  --days N                  number of days to play (default: 365)\n"
    "  --one-process             never kills or closes the game\n"
    "  --diary                   prints a line for each day\n";

struct Plan {
  int days = 365;
  bool measuresOneProcess = false;
  bool printsEachDay = false;
  app::StartOptions options{.engine = {.now = base::DateTime(2026, 3, 10, 0, 0, 0, base::DateKind::Utc),
                                       .seed = 1,
                                       .language = "en"}};
};

// Reads the options. Returns an exit code if the program should end immediately, for example after --help.
std::optional<int> ReadPlan(std::span<const char* const> arguments, Plan& plan) {
  std::vector<const char*> gameArguments;
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    const std::string_view argument = arguments[i];
    const bool isLast = i + 1 == arguments.size();
    const auto nextNumber = isLast ? std::nullopt : base::ParseExactNumber<int>(arguments[i + 1]);
    if (argument == "--one-process") {
      plan.measuresOneProcess = true;
    } else if (argument == "--diary") {
      plan.printsEachDay = true;
    } else if (argument == "--days" && nextNumber > 0) {
      plan.days = *nextNumber;
      ++i;
    } else {
      gameArguments.push_back(arguments[i]);
    }
  }
  const int gameArgumentCount = static_cast<int>(gameArguments.size());
  const auto exitCode = app::ReadCommandLine(gameArgumentCount, gameArguments.data(), plan.options);
  if (exitCode) (*exitCode == 0 ? std::cout : std::cerr) << OwnOptions;
  return exitCode;
}

// Returns the first file in the folder that the game hasn't created, or an empty path. Such files aren't
// allowed, because play-year replaces everything in the folder when it simulates a kill.
base::Path FindFileNotCreatedByGame(const base::Path& folder) {
  constexpr std::array NamesCreatedByGame{"files",         "native",      "servers",
                                          "VardimontData", "failure.png", "before-the-kill"};
  const base::Path saveFolder = core::ApplicationFolders(folder / "files").SaveDirectory();
  std::error_code ignored;
  const bool isFolderOfGame = std::filesystem::is_directory(saveFolder, ignored);
  for (const auto& entry : std::filesystem::directory_iterator(folder, ignored)) {
    const bool hasKnownName = std::ranges::count(NamesCreatedByGame, entry.path().filename()) > 0;
    if (!isFolderOfGame || !hasKnownName) return entry.path();
  }
  return {};
}

// Returns the reason why the program can't use this folder, or an empty string.
std::string FindProblemWithFolder(const base::Path& dataFolder) {
  if (const base::Path file = FindFileNotCreatedByGame(dataFolder); !file.empty())
    return file.string() +
           " was not created by the game. Choose another folder, because play-year replaces all files in it.";
  const bool isWritable = base::MakeFolder(dataFolder) && access(dataFolder.c_str(), W_OK) == 0;
  return isWritable ? "" : "Cannot write to " + dataFolder.string() + ".";
}

// Prints the reason why the program can't start, and returns its exit code.
int Refuse(const std::string& reason) {
  std::cerr << reason << "\n";
  return 2;
}

// Creates an engine that is never destroyed, because loading the graphics drivers again would slow down each
// start of the game.
void KeepGraphicsDriversLoaded(const base::Path& folder) {
  static engine::Engine* const permanentEngine =
      std::make_unique<engine::Engine>(engine::EngineSettings{.dataFolder = folder}).release();
  permanentEngine->Frame();
}

void PrintLastDay(year::SimulatedYear& year) {
  constexpr int Kilobyte = 1024;
  const int lastDay = year.Day() - 1;
  const year::ResourceUsage& usage = year.LastResourceUsage();
  std::cout << base::Format("day {0}: {1} wins; KB: heap {2}, resident {3}, downloads {4}, preferences {5}",
                            lastDay, year.GetDevice().winTotals.wins, usage.heap / Kilobyte,
                            usage.resident / Kilobyte, usage.downloads / Kilobyte,
                            usage.preferences / Kilobyte)
            << std::endl;
}

void PrintFailure(const Plan& plan, year::SimulatedYear& year, std::string_view error) {
  const int failedDay = std::min(year.Day(), plan.days);
  std::cout << year.DescribeSummary() << year.DescribeLastMoments()
            << base::Format("FAILED with seed {0} on day {1}: {2}\n", plan.options.engine.seed, failedDay,
                            error);
}

void PrintSuccess(const Plan& plan, year::SimulatedYear& year) {
  const std::string endTime = year.GetDevice().Process().Now().ToString("yyyy-MM-ddTHH:mm:ss") + "Z";
  std::cout << year.DescribeSummary()
            << base::Format(
                   "{0} days with seed {1} passed without errors. To continue from there, use --now {2}\n",
                   plan.days, plan.options.engine.seed, endTime);
}

// Plays all days and prints a summary. Returns false if a check has failed.
bool PlayAllDays(const Plan& plan) {
  year::SimulatedYear year(plan.options, plan.measuresOneProcess);
  drive::GameProcess& process = year.GetDevice().Process();
  try {
    while (year.Day() <= plan.days) {
      year.PlayDay();
      if (plan.printsEachDay) PrintLastDay(year);
    }
    if (process.IsRunning()) year.GetDevice().Quit();
    year.GetDevice().CheckLogAndEarnings();
    year.CheckGrowth();
  } catch (const std::exception& error) {
    PrintFailure(plan, year, error.what());
    if (process.IsRunning()) process.Run("shot " + (process.Folder() / "failure.png").string());
    return false;
  }
  PrintSuccess(plan, year);
  return true;
}
}  // namespace

int main(int argumentCount, char** arguments) {
  const drive::TemporarySaveFolder temporaryFolder("play-year");
  Plan plan;
  plan.options.engine.dataFolder = temporaryFolder.Path();
  if (const auto exitCode = ReadPlan({arguments, arguments + argumentCount}, plan)) return *exitCode;
  const base::Path& dataFolder = plan.options.engine.dataFolder;
  if (const std::string problem = FindProblemWithFolder(dataFolder); !problem.empty()) return Refuse(problem);
  const base::FolderLock lock(dataFolder);
  if (lock.IsHeldByAnother()) return Refuse("Another game is already using this data folder.");
  KeepGraphicsDriversLoaded(temporaryFolder.Path());
  return PlayAllDays(plan) ? 0 : 1;
}
