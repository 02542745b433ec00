// Provides the files of a player who has played for a year. When they are needed for the first time,
// play-year creates them, which takes some minutes. They are then kept in the folder `year-of-history` of the
// build, until somebody deletes it.
#pragma once

#include <string>

#include "app/start_options.h"
#include "tools/drive/game_process.h"

namespace year {

// A copy of the player's files, which is deleted together with this object. The constructor throws if the
// year couldn't be played.
class History {
 public:
  History();

  // The options for a start on the next day, as a command line and parsed.
  std::string Words() const;
  app::StartOptions Options(const std::string& moreWords = {}) const;

 private:
  drive::PassingFolder _folder{"history"};
  base::DateTime _nextDay;
};

}  // namespace year
