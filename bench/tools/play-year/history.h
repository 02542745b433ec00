// Provides the files of a player who has played for a year. Creating them takes a few minutes, so they are
// kept in the subfolder `year-of-history` of the build folder.
#pragma once

#include <string>

#include "app/start_options.h"
#include "tools/drive/game_process.h"

namespace year {

// A temporary copy of the files that the player has after a year. The constructor throws an exception if the
// simulation of this year fails.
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
