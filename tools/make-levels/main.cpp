// Makes and checks the game's levels. Can also rate any other classic Sudoku.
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

constexpr std::string_view Usage =
    "make-levels make FOLDER [--seed N] [--threads N]\n"
    "    Completes the collections in a folder. What stands there stays; the same seed makes the same "
    "levels.\n"
    "make-levels verify FOLDER [--threads N] [--every N]\n"
    "    Checks all levels of the collections, their solutions by a second method; --every 20 solves only "
    "one\n"
    "    in 20.\n"
    "make-levels make-math FILE [--seed N], make-levels verify-math FILE\n"
    "    The same two for the list of codes of the math puzzle.\n"
    "make-levels tables FOLDER --into ASSETS\n"
    "    Writes time limits, win rates and percentiles for the collections; the build calls it.\n"
    "make-levels check [FILE] [--count | --steps]\n"
    "    Judges classic puzzles, one a line of 81 characters, \".\" or \"0\" for an open cell. Answers for "
    "each:\n"
    "    the number of solutions (2 for several), the solution, the difficulty and the techniques it takes;\n"
    "    \"unexplained\" is a difficulty beyond the game's hints.\n"
    "    --count   only the number of solutions\n"
    "    --steps   the number of the line, the technique and the effect of every step instead\n";

struct Arguments {
  std::string command;
  std::string path;
  std::string assets;
  make_levels::Batch batch{1, static_cast<int>(std::max(1u, std::thread::hardware_concurrency()))};
  int every = 1;
  make_levels::Detail detail = make_levels::Detail::Full;
};

Arguments Parse(const std::vector<std::string>& words) {
  Arguments arguments;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    const auto number = [&] {
      int value = 0;
      const std::string text = i + 1 < words.size() ? words[++i] : "";
      const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
      if (error != std::errc() || *end || value < 0) throw std::invalid_argument(word + " needs a number");
      return value;
    };
    if (word == "--seed")
      arguments.batch.seed = static_cast<std::uint64_t>(number());
    else if (word == "--threads")
      arguments.batch.threads = std::clamp(number(), 1, 256);
    else if (word == "--every")
      arguments.every = std::max(1, number());
    else if (word == "--into" && i + 1 < words.size())
      arguments.assets = words[++i];
    else if (word == "--count")
      arguments.detail = make_levels::Detail::Count;
    else if (word == "--steps")
      arguments.detail = make_levels::Detail::Steps;
    else if (word.starts_with("--"))
      throw std::invalid_argument(word + " is unknown");
    else if (arguments.command.empty())
      arguments.command = word;
    else if (arguments.path.empty())
      arguments.path = word;
    else
      throw std::invalid_argument(word + " is one too many");
  }
  return arguments;
}

int Run(const Arguments& arguments) {
  const auto& [command, path, assets, batch, every, detail] = arguments;
  if (command == "check" && path.empty()) return make_levels::Check(std::cin, std::cout, detail);
  if (command == "check") {
    std::ifstream file(path);
    if (!file) throw std::runtime_error(path + ": cannot be read");
    return make_levels::Check(file, std::cout, detail);
  }
  if (command == "make" && !path.empty()) return make_levels::Make(path, batch, std::cout);
  if (command == "verify" && !path.empty()) return make_levels::Verify(path, batch.threads, every, std::cout);
  if (command == "make-math" && !path.empty()) return make_levels::MakeMath(path, batch.seed, std::cout);
  if (command == "verify-math" && !path.empty()) return make_levels::VerifyMath(path, std::cout);
  if (command == "tables" && !path.empty() && !assets.empty()) return make_levels::WriteTables(path, assets);
  std::cerr << Usage;
  return 2;
}

}  // namespace

int main(int count, char** words) {
  std::ios::sync_with_stdio(false);
  std::cin.tie(nullptr);
  try {
    int status = 0;
    if (base::AsksForHelp({words + 1, words + count}))
      std::cout << Usage;
    else
      status = Run(Parse({words + 1, words + count}));
    if (!std::cout.flush()) throw std::runtime_error("the answers cannot be written");
    return status;
  } catch (const std::exception& error) {
    std::cerr << "make-levels: " << error.what() << '\n';
    return 2;
  }
}
