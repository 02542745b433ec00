// Generates and checks the game's levels. Can also rate any other classic Sudoku.
#include <algorithm>
#include <charconv>
#include <fstream>
#include <iostream>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "base/command_line.h"
#include "tools/make-levels/commands.h"
#include "tools/make-levels/math_levels.h"

namespace {

constexpr std::string_view Usage = R"(Usage:
  make-levels make FOLDER [--seed N] [--threads N]
      Adds levels to the collections in a folder until they are complete. Existing levels stay unchanged.
      The same seed gives the same levels.
  make-levels verify FOLDER [--threads N] [--every N]
      Checks all levels of the collections, and solves them with an independent solver. With --every 20, only
      one level in 20 is solved.
  make-levels make-math FILE [--seed N]
  make-levels verify-math FILE
      Completes or checks the list of levels for the math puzzle.
  make-levels tables FOLDER --into ASSETS
      Writes time limits, win rates and percentiles for the collections. The build calls this command.
  make-levels check [FILE] [--count | --steps]
      Solves and grades classic puzzles. Each line of the input is a puzzle with 81 characters: digits, and
      "." or "0" for empty cells. For each puzzle, this command prints the number of solutions (2 means
      several), the solution, the difficulty and the techniques that are needed. The difficulty is
      "unexplained" if the hints of the game can't solve the puzzle.
      --count   prints only the number of solutions
      --steps   prints each solving step: the line number of the puzzle, the technique and its effect
)";

struct Arguments {
  std::string command;
  std::string path;
  std::string assetsFolder;
  make_levels::SearchOptions searchOptions{
      1, static_cast<int>(std::max(1u, std::thread::hardware_concurrency()))};
  int checkInterval = 1;  // only every nth level is solved
  make_levels::Detail detail = make_levels::Detail::Full;
};

Arguments ParseArguments(const std::vector<std::string>& words) {
  Arguments arguments;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    const auto takeNextNumber = [&] {
      int number = 0;
      const std::string text = i + 1 < words.size() ? words[++i] : "";
      const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
      if (error != std::errc() || *end || number < 0)
        throw std::invalid_argument(word + " requires a number");
      return number;
    };
    if (word == "--seed")
      arguments.searchOptions.seed = static_cast<std::uint64_t>(takeNextNumber());
    else if (word == "--threads")
      arguments.searchOptions.threadCount = std::clamp(takeNextNumber(), 1, 256);
    else if (word == "--every")
      arguments.checkInterval = std::max(1, takeNextNumber());
    else if (word == "--into" && i + 1 < words.size())
      arguments.assetsFolder = words[++i];
    else if (word == "--count")
      arguments.detail = make_levels::Detail::Count;
    else if (word == "--steps")
      arguments.detail = make_levels::Detail::Steps;
    else if (word.starts_with("--"))
      throw std::invalid_argument("unknown option " + word);
    else if (arguments.command.empty())
      arguments.command = word;
    else if (arguments.path.empty())
      arguments.path = word;
    else
      throw std::invalid_argument("unexpected argument " + word);
  }
  return arguments;
}

int CheckPuzzlesInFile(const std::string& path, make_levels::Detail detail) {
  std::ifstream file(path);
  if (!file) throw std::runtime_error(path + ": cannot be read");
  return make_levels::CheckPuzzles(file, std::cout, detail);
}

// Returns the exit code.
int RunCommand(const Arguments& arguments) {
  const auto& [command, path, assetsFolder, searchOptions, checkInterval, detail] = arguments;
  const bool hasPath = !path.empty();
  if (command == "check")
    return hasPath ? CheckPuzzlesInFile(path, detail)
                   : make_levels::CheckPuzzles(std::cin, std::cout, detail);
  if (command == "make" && hasPath) return make_levels::MakeLevels(path, searchOptions, std::cout);
  if (command == "verify" && hasPath)
    return make_levels::VerifyLevels(path, searchOptions.threadCount, checkInterval, std::cout);
  if (command == "make-math" && hasPath)
    return make_levels::MakeMathLevels(path, searchOptions.seed, std::cout);
  if (command == "verify-math" && hasPath) return make_levels::VerifyMathLevels(path, std::cout);
  if (command == "tables" && hasPath && !assetsFolder.empty())
    return make_levels::WriteTables(path, assetsFolder);
  std::cerr << Usage;
  return 2;
}

}  // namespace

int main(int argumentCount, char** arguments) {
  std::ios::sync_with_stdio(false);
  std::cin.tie(nullptr);
  try {
    int exitCode = 0;
    if (base::IsHelpRequested({arguments + 1, arguments + argumentCount}))
      std::cout << Usage;
    else
      exitCode = RunCommand(ParseArguments({arguments + 1, arguments + argumentCount}));
    if (!std::cout.flush()) throw std::runtime_error("the output cannot be written");
    return exitCode;
  } catch (const std::exception& error) {
    std::cerr << "make-levels: " << error.what() << '\n';
    return 2;
  }
}
