// Provides the files of a player who has played for a year. play-year creates them when they are first
// needed, which takes a few minutes. They stay in the build's folder `year-of-history` until somebody deletes
// it.
#pragma once

#include <string>

#include "app/start_options.h"
#include "tools/drive/game_process.h"

namespace year {

// A copy of the player's files, which is deleted together with this object. The constructor throws an
// exception if the year couldn't be simulated.
class YearOfHistory {
 public:
  YearOfHistory();

  // Command-line options that start the game on the day after that year.
  std::string CommandLine() const;
  // Parses these options, followed by `moreOptions`.
  app::StartOptions ParseOptions(const std::string& moreOptions = {}) const;

 private:
  drive::TemporarySaveFolder _folder{"history"};
  base::DateTime _nextDay;
};

}  // namespace year
