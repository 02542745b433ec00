// Compares what the player has earned with what they have done. An earning may never decrease, and never
// increase by more than the levels won in the meantime can give.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace year {

// What the player has done since the start of the test.
struct WinTotals {
  std::int64_t wins = 0;    // Sudoku levels of any kind
  std::int64_t points = 0;  // the total score of these levels
  std::int64_t mathWins = 0;

  bool operator==(const WinTotals&) const = default;
};

// Something that the player has earned, for example stars, or a medal.
struct Earning {
  enum class Kind {
    Exact,     // increases by `most` for each deed
    Lasting,   // increases by at most `most` for each deed
    OfEvent,   // like Lasting, but disappears together with its event
    OfServer,  // like OfEvent, but the server may count a deed much later
    Prize      // is given once, stays forever and doesn't depend on particular deeds
  };
  std::string name;
  std::int64_t amount = 0;
  Kind kind = Kind::Lasting;
  std::int64_t most = 1;                            // how much one deed can add
  std::int64_t WinTotals::*per = &WinTotals::wins;  // the deeds that count for this earning
  // For OfServer: the part that still has to be sent, perhaps again. It isn't included in `amount`.
  std::int64_t unsent = 0;
  bool isOld = false;  // for OfServer: the server hasn't responded yet since the game was started
  // If this isn't 0, the earning can't disappear before this Unix time. Used for team races.
  std::int64_t lastsUntil = 0;
};

// Reasons why the earnings of events may be missing.
struct Conditions {
  std::int64_t deviceTime = 0;   // seconds since 1970; wrong if the player has changed the device clock
  std::int64_t serverTime = 0;   // seconds since 1970; always right
  bool areEventsHidden = false;  // live events are hidden until the server sends their list again
};

class EarningsCheck {
 public:
  // Checks the changes since the last call. Returns an error message, or an empty string. New earnings are
  // accepted as they are.
  std::string Compare(const std::vector<Earning>& earnings, const WinTotals& totals,
                      const Conditions& now = {});
  // Call this if the game was killed between two writes. The next Compare then accepts that the deeds since
  // the previous one may not have been saved.
  void DoubtLastDeeds() { _isInDoubt = true; }
  const WinTotals& DeedsSeen() const { return _deeds; }

  struct Entry {
    Earning earning;
    std::int64_t ceiling = 0;  // the highest amount that is possible after the deeds so far
  };
  const std::map<std::string, Entry>& Entries() const { return _entries; }

 private:
  std::map<std::string, Entry> _entries;
  WinTotals _deeds;
  std::int64_t _latest = 0;  // the latest time that the device clock has shown
  bool _isInDoubt = false;
};

}  // namespace year
