#include "bench/tools/play-year/history.h"

#include <iostream>

#include "base/number_text.h"
#include "base/programs.h"
#include "base/text.h"
#include "base/time_utils.h"

namespace year {

namespace {
// Simulates a year of play with the play-year tool, or reuses the result of an earlier run. Returns the
// tool's output, which ends with the time at which the year ended.
std::string PlayYearOnce(const base::Path& kept) {
  if (const auto printedText = base::ReadText(kept / "told.txt")) return *printedText;
  std::cerr << "Playing a year into " << kept << std::endl;
  std::filesystem::remove_all(kept);
  const auto played = base::RunProgram(base::ProgramFolder() / "play-year",
                                       {"--seed", "11", "--data", (kept / "player").string()});
  if (!played || played->exitCode != 0)
    throw std::runtime_error("play-year failed\n" + (played ? played->output : ""));
  base::WriteFileSafely(kept / "told.txt", played->output);
  return played->output;
}
}  // namespace

History::History() {
  const base::Path kept = base::ProgramFolder().parent_path() / "year-of-history";
  const std::string printedText = PlayYearOnce(kept);
  _nextDay =
      base::ParseIsoDate(base::Trim(printedText.substr(printedText.rfind(' ') + 1))).value().AddDays(1);
  std::filesystem::copy(kept / "player", _folder.Path(), std::filesystem::copy_options::recursive);
}

std::string History::Words() const {
  return base::Format("--language en --data {0} --now {1}Z", _folder.Path().string(),
                      _nextDay.ToString("yyyy-MM-ddTHH:mm:ss"));
}

app::StartOptions History::Options(const std::string& moreWords) const {
  const std::vector<std::string> texts = base::Split(base::Trim(Words() + " " + moreWords), ' ');
  std::vector<const char*> words;
  for (const std::string& text : texts) words.push_back(text.c_str());
  app::StartOptions options;
  if (std::string fault; !app::ReadStartOptions(words, options, fault)) throw std::runtime_error(fault);
  return options;
}

}  // namespace year
