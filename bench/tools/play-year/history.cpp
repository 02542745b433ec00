#include "bench/tools/play-year/history.h"

#include <iostream>

#include "base/programs.h"
#include "base/text.h"
#include "base/time_utils.h"

namespace year {

namespace {
// Simulates a year of play with the play-year tool, or reuses the result of an earlier run. Returns the
// tool's output.
std::string SimulateYearOnce(const base::Path& yearFolder) {
  const base::Path outputFile = yearFolder / "told.txt";
  if (const auto earlierOutput = base::ReadText(outputFile)) return *earlierOutput;
  std::cerr << "Playing a year into " << yearFolder << std::endl;
  std::filesystem::remove_all(yearFolder);
  const auto result = base::RunProgram(base::ProgramFolder() / "play-year",
                                       {"--seed", "11", "--data", (yearFolder / "player").string()});
  if (!result || result->exitCode != 0)
    throw std::runtime_error("play-year failed\n" + (result ? result->output : ""));
  base::WriteFileSafely(outputFile, result->output);
  return result->output;
}
}  // namespace

YearOfHistory::YearOfHistory() {
  const base::Path yearFolder = base::ProgramFolder().parent_path() / "year-of-history";
  const std::string output = SimulateYearOnce(yearFolder);
  const std::string endOfYear = output.substr(output.rfind(' ') + 1);
  _nextDay = base::ParseIsoDate(base::Trim(endOfYear)).value().AddDays(1);
  std::filesystem::copy(yearFolder / "player", _folder.Path(), std::filesystem::copy_options::recursive);
}

std::string YearOfHistory::CommandLine() const {
  return base::Format("--language en --data {0} --now {1}Z", _folder.Path().string(),
                      _nextDay.ToString("yyyy-MM-ddTHH:mm:ss"));
}

app::StartOptions YearOfHistory::ParseOptions(const std::string& moreOptions) const {
  const std::string commandLine = CommandLine() + " " + moreOptions;
  const std::vector<std::string> words = base::Split(base::Trim(commandLine), ' ');
  std::vector<const char*> arguments;
  for (const std::string& word : words) arguments.push_back(word.c_str());
  app::StartOptions options;
  std::string error;
  if (!app::ReadStartOptions(arguments, options, error)) throw std::runtime_error(error);
  return options;
}

}  // namespace year
