// The simulated phone or tablet that runs the game. Everything the simulated player does with the game goes
// through this class, so it also records the last commands, counts the wins and checks the log.
#pragma once

#include <deque>
#include <map>
#include <set>
#include <stdexcept>

#include "tests/core/full_disk.h"
#include "tools/drive/game_process.h"
#include "tools/play-year/earnings_check.h"

namespace year {

// Thrown when a check fails.
struct Failure : std::runtime_error {
  using runtime_error::runtime_error;
};

// Counts how often things have happened, by kind and name, for example met["starts and ends"]["kill"].
using Met = std::map<std::string, std::map<std::string, int>>;

// The state of the network: whether the device is offline, and how the simulated servers fail.
struct NetworkState {
  bool isOffline = false;
  std::string service = "all";
  std::string fault = "none";  // a value of the driver's `fail` command

  bool IsFine() const { return !isOffline && fault == "none"; }
};

class TestDevice {
 public:
  explicit TestDevice(const app::StartOptions& options);
  ~TestDevice();

  void Start();  // runs no frame; does nothing if the game is already running
  void Kill();
  void Quit();
  // Simulates that the battery runs empty when the game has replaced this number of files, whatever it is
  // doing at that moment. The player's files are copied then, and the next Kill restores the copy. Until
  // then, the game continues to run, but the simulated player no longer looks at it.
  void EmptyBatteryAfter(int files);
  bool IsBatteryEmpty() const { return _process.AreFilesKept(); }
  void Later(double seconds);
  void SetNetwork(NetworkState network);  // also applies to later starts
  // Changes the device clock while the game is running. The servers keep the correct time.
  void MoveClock(double seconds);
  double ClockIsAhead() const { return _clockIsAhead; }
  void SetZone(double hours);  // applies from the next start
  base::DateTime TrueTime() const { return _process.Now().AddSeconds(-_clockIsAhead); }
  // While the disk is full, no file can grow. Don't kill the game during this time, because the player would
  // lose what they have earned.
  void FillDisk(bool isFull);
  bool IsDiskFull() const { return _isDiskFull; }

  // Runs a command of the driver. Returns false if it was refused.
  bool Do(const std::string& command);

  // Throws a Failure if something that the player has earned was lost or counted twice. Also throws one if an
  // error was logged or reported to analytics, unless network errors or a full disk explain it.
  void Check();
  // Does the final checks of a day. From then on, this day's network errors and full disk no longer excuse
  // any errors.
  void EndDay();

  drive::GameProcess& Process() { return _process; }
  const NetworkState& GetNetwork() const { return _network; }
  const EarningsCheck& GetEarnings() const { return _earnings; }
  const std::deque<std::string>& LastCommands() const { return _lastCommands; }
  WinTotals totals;
  Met met;

 private:
  void Note(std::string line);
  void OnBatteryEmpty();
  void CheckPrizesToRepeat();
  void CountWins();
  void ReadReports();
  bool HasEventList() const;
  void OnLogEntry(const base::LogEntry& entry);

  app::StartOptions _options;
  NetworkState _network;
  bool _hadNetworkErrors = false, _hadGarbage = false, _hadFullDisk = false;  // whether it happened today
  bool _keepsGarbage = false;  // whether the game may still have a damaged file that it hasn't opened yet
  double _clockIsAhead = 0;    // seconds
  bool _isDiskFull = false;
  bool _hadEventList = false;  // whether the list of live events was saved when the disk became full
  // Whether the list of live events is missing because the disk was too full to replace it.
  bool _isEventListDeleted = false;
  EarningsCheck _earnings;
  // Prizes that the game has given after the battery ran empty, and must give again.
  std::set<std::string> _prizesToRepeat;
  std::deque<std::string> _lastCommands;
  std::string _unexplainedError;  // the first error in the log that nothing explains
  base::Subscription _log;
  std::optional<base::Subscription> _wins;
  drive::GameProcess _process;  // last member, because the game still logs while it is destroyed
};

}  // namespace year
