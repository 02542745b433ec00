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

  bool operator==(const Deeds&) const = default;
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
  std::int64_t unsent = 0;  // of a server's: what waits to be sent, perhaps again, and is not in the amount
  bool isOld = false;       // of a server's: it has told nothing yet in this run of the game
  std::int64_t lastsUntil =
      0;  // of an event's: seconds since 1970, before which it can't go once it was played
};

// What the screen shows also depends on the time and on what the game knows.
struct Conditions {
  std::int64_t deviceTime = 0;   // seconds since 1970; wrong if the player has changed the device clock
  std::int64_t serverTime = 0;   // seconds since 1970; always right
  bool areEventsHidden = false;  // live events are hidden until the server sends their list again
};

class Ledger {
 public:
  // Answers what is wrong since the last call, or nothing. An earning that is new is taken as it is.
  std::string Compare(const std::vector<Earning>& earnings, const Deeds& deeds, const Conditions& now = {});
  // The game was killed between two writes: what was done since the last call may count, or not.
  void DoubtLastDeeds() { _isInDoubt = true; }
  const Deeds& DeedsSeen() const { return _deeds; }

  struct Entry {
    Earning earning;
    std::int64_t ceiling = 0;  // what the deeds so far can have given
  };
  const std::map<std::string, Entry>& Entries() const { return _entries; }

 private:
  std::map<std::string, Entry> _entries;
  Deeds _deeds;
  std::int64_t _latest = 0;  // that the device's clock has shown
  bool _isInDoubt = false;
};

}  // namespace year
