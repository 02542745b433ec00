// Checks that the player's earnings never decrease, and never increase by more than the new wins allow.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace year {

// The player's wins and points since the start of the test.
struct WinTotals {
  std::int64_t wins = 0;    // Sudoku levels of any kind
  std::int64_t points = 0;  // the total score of these levels
  std::int64_t mathWins = 0;

  bool operator==(const WinTotals&) const = default;
};

// Something that the player has earned, for example stars or a medal.
struct Earning {
  enum class Kind {
    ExactlyPerWin,  // increases by exactly `maxPerWin` for each win
    AtMostPerWin,   // increases by at most `maxPerWin` for each win
    EventProgress,  // like AtMostPerWin, but disappears together with its event
    ServerScore,    // like EventProgress, but the server may count a win much later
    Prize           // is given once, is never lost and doesn't depend on particular wins
  };
  std::string name;
  std::int64_t amount = 0;
  Kind kind = Kind::AtMostPerWin;
  std::int64_t maxPerWin = 1;  // the largest increase for one win
  // The total whose increases allow this amount to increase. By default, `maxPerWin` is the largest increase
  // for one win. With `points` or `mathWins`, it is the largest increase for one point or one math level.
  std::int64_t WinTotals::*increasesWith = &WinTotals::wins;
  // For ServerScore: the amount that the game still has to send or resend. It isn't included in `amount`.
  std::int64_t unsentAmount = 0;
  bool awaitsServerResponse = false;  // for ServerScore: the server hasn't responded since the last launch
  // For ServerScore: the game still shows the score that it had saved, and is waiting for the current one.
  bool isFromSavedResponse = false;
  // For EventProgress and ServerScore: the Unix time when the event ends. After that, what the player has
  // earned in it may disappear. 0 if it may disappear at any time.
  std::int64_t lastsUntil = 0;
};

// Circumstances that can explain why earnings from events are missing.
struct Conditions {
  std::int64_t deviceTime = 0;       // seconds since 1970; wrong if the player has changed the device clock
  std::int64_t serverTime = 0;       // seconds since 1970; always right
  bool areEventsHidden = false;      // live events are hidden until the server sends their list again
  bool hadGarbledResponses = false;  // servers have sent random bytes today
};

class EarningsCheck {
 public:
  // Checks the changes since the last call, and remembers the earnings for the next one. Returns an error
  // message, or an empty string if everything is right.
  std::string CheckAndRemember(const std::vector<Earning>& earnings, const WinTotals& totals,
                               const Conditions& now = {});
  // Call this if the game was killed between two writes. The latest wins may then be missing in the next
  // check.
  void AllowLossOfLatestWins() { _wasKilledBetweenWrites = true; }
  const WinTotals& CheckedTotals() const { return _checkedTotals; }

  struct CheckedEarning {
    Earning earning;
    std::int64_t maxAmount = 0;  // the highest possible amount after the wins so far
    // The server may have counted wins in a response that the game couldn't read. The game no longer has to
    // send these wins, but doesn't know the new score before the next response.
    bool mayMissUnreadScore = false;
  };
  const std::map<std::string, CheckedEarning>& CheckedEarnings() const { return _checkedEarnings; }

 private:
  std::string CheckAndRememberEarning(const Earning& earning, bool mayLoseLatestWins, const Conditions& now);
  void RaiseMaxAmountsForNewWins(const WinTotals& totals);

  std::map<std::string, CheckedEarning> _checkedEarnings;
  WinTotals _checkedTotals;
  std::int64_t _latestDeviceTime = 0;  // the latest time that the device clock has shown
  bool _wasKilledBetweenWrites = false;
};

}  // namespace year
