// Plays the game day after day like a person, and checks that the player never loses anything they have
// earned. README.md explains how this works.
#include <unistd.h>

#include <iostream>

#include "base/folder_lock.h"
#include "base/number_text.h"
#include "base/text.h"
#include "core/saves/application_folders.h"
#include "tools/play-year/year.h"

namespace {
constexpr const char* OwnOptions =
    "  --days N                  number of days to play (default: 365)\n"
    "  --one-process             never kills or closes the game\n"
    "  --diary                   prints a line for each day\n";

struct Plan {
  int days = 365;
  bool isOneProcess = false;
  bool keepsDiary = false;
  app::StartOptions options{.engine = {.now = base::DateTime(2026, 3, 10, 0, 0, 0, base::DateKind::Utc),
                                       .seed = 1,
                                       .language = "en"}};
};

// Reads the options. Returns an exit code if the program should end immediately, for example after --help or
// an invalid option.
std::optional<int> ReadPlan(std::span<const char* const> words, Plan& plan) {
  std::vector<const char*> ofTheGame;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string_view word = words[i];
    const auto number = i + 1 < words.size() ? base::ParseExactNumber<int>(words[i + 1]) : std::nullopt;
    if (word == "--one-process")
      plan.isOneProcess = true;
    else if (word == "--diary")
      plan.keepsDiary = true;
    else if (word == "--days" && number > 0)
      plan.days = *number, ++i;
    else
      ofTheGame.push_back(words[i]);
  }
  const int count = static_cast<int>(ofTheGame.size());
  const auto status = app::ReadCommandLine(count, ofTheGame.data(), plan.options);
  if (status) (*status == 0 ? std::cout : std::cerr) << OwnOptions;
  return status;
}

// Returns the first file in the folder that neither the game nor an earlier run of this program has created,
// or an empty path. Such files aren't allowed, because a simulated kill replaces everything in the folder.
base::Path FindForeignFile(const base::Path& folder) {
  constexpr std::array OfTheGame{"files",         "native",      "servers",
                                 "VardimontData", "failure.png", "before-the-kill"};
  std::error_code isMissing;
  const bool isPlayers =
      std::filesystem::is_directory(core::ApplicationFolders(folder / "files").SaveDirectory(), isMissing);
  for (const auto& entry : std::filesystem::directory_iterator(folder, isMissing))
    if (!isPlayers || !std::ranges::count(OfTheGame, entry.path().filename())) return entry.path();
  return {};
}

int Refuse(const std::string& why) {
  std::cerr << why << "\n";
  return 2;
}

void WriteDiary(year::Year& year) {
  const year::ResourceUsage& size = year.LastFootprint();
  std::cout << base::Format("day {0}: {1} wins; KB: heap {2}, resident {3}, downloads {4}, preferences {5}",
                            year.Day() - 1, year.GetDevice().totals.wins, size.heap / 1024,
                            size.resident / 1024, size.downloads / 1024, size.preferences / 1024)
            << std::endl;
}

bool Play(const Plan& plan) {
  year::Year year(plan.options, plan.isOneProcess);
  drive::GameProcess& process = year.GetDevice().Process();
  try {
    while (year.Day() <= plan.days) {
      year.PlayDay();
      if (plan.keepsDiary) WriteDiary(year);
    }
    if (process.IsRunning()) year.GetDevice().Quit();
    year.GetDevice().Check();
    year.CheckGrowth();
  } catch (const std::exception& failure) {
    std::cout << year.DescribeWhatWasMet() << year.DescribeLastMoments()
              << base::Format("FAILED with seed {0} on day {1}: {2}\n", plan.options.engine.seed,
                              std::min(year.Day(), plan.days), failure.what());
    if (process.IsRunning()) process.Run("shot " + (process.Folder() / "failure.png").string());
    return false;
  }
  std::cout << year.DescribeWhatWasMet()
            << base::Format(
                   "{0} days with seed {1} passed without errors. To continue from there, use --now {2}\n",
                   plan.days, plan.options.engine.seed, process.Now().ToString("yyyy-MM-ddTHH:mm:ss") + "Z");
  return true;
}
}  // namespace

int main(int count, char** words) {
  const drive::TemporarySaveFolder folder("play-year");
  Plan plan;
  base::Path& data = plan.options.engine.dataFolder = folder.Path();
  if (const auto status = ReadPlan({words, words + count}, plan)) return *status;
  if (const base::Path foreignFile = FindForeignFile(data); !foreignFile.empty())
    return Refuse(
        foreignFile.string() +
        " was not created by the game. Choose another folder, because play-year replaces all files in it.");
  if (!base::MakeFolder(data) || access(data.c_str(), W_OK) != 0)
    return Refuse("Cannot write to " + data.string() + ".");
  const base::FolderLock lock(data);
  if (lock.IsHeldByAnother()) return Refuse("Another game is already using this data folder.");
  // Keep one engine until the program ends, so that the graphics drivers stay loaded. This saves time
  // whenever the game starts, and the leak checker needs the drivers at the end.
  static engine::Engine* const keeper =
      std::make_unique<engine::Engine>(engine::EngineSettings{.dataFolder = folder.Path()}).release();
  keeper->Frame();
  return Play(plan) ? 0 : 1;
}
