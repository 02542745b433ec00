// The files of somebody who has played for a year. play-year makes them when they are first asked for, which
// takes some minutes; they stay in the build's folder `year-of-history` until that is deleted.
#pragma once

#include <string>

#include "app/start_options.h"
#include "tools/drive/game_process.h"

namespace year {

// A copy of them that goes with this object. Throws when the year could not be played.
class History {
 public:
  History();

  // For a start on the next day: as words of a command line, and as they are read.
  std::string Words() const;
  app::StartOptions Options(const std::string& moreWords = {}) const;

 private:
  drive::PassingFolder _folder{"history"};
  base::DateTime _nextDay;
};

}  // namespace year
