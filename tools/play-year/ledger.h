// What the player has earned, held against what they have done: nothing may get less, and nothing may grow by
// more than the games in between can give.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace year {

struct Deeds {
  std::int64_t wins = 0;    // sudokus of any kind
  std::int64_t points = 0;  // of those
  std::int64_t mathWins = 0;
};

struct Earning {
  enum class Kind {
    Exact,     // grows by `most` with each of its deeds
    Lasting,   // by that at most
    OfEvent,   // the same, but it goes with its event
    OfServer,  // the same, but a deed may be counted any time later
    Prize      // is given once and for good, for no deed in particular
  };
  std::string name;
  std::int64_t amount = 0;
  Kind kind = Kind::Lasting;
  std::int64_t most = 1;
  std::int64_t Deeds::*per = &Deeds::wins;
  std::int64_t unsent = 0;  // of a server's: what was earned before it was first seen may still come
};

class Ledger {
 public:
  // Answers what is wrong since the last call, or nothing. An earning that is new is taken as it is.
  std::string Compare(const std::vector<Earning>& earnings, const Deeds& deeds);

  struct Entry {
    Earning earning;
    std::int64_t ceiling = 0;  // what the deeds so far can have given
  };
  const std::map<std::string, Entry>& Entries() const { return _entries; }

 private:
  std::map<std::string, Entry> _entries;
  Deeds _deeds;
};

}  // namespace year
