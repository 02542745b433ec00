// The simulated phone or tablet that runs the game. It also records the last commands, counts the wins and
// checks the log.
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

// Counts how often things have happened, for the summary at the end. The keys are a category and a name, for
// example summaryCounts["starts and ends"]["kill"].
using SummaryCounts = std::map<std::string, std::map<std::string, int>>;

// The state of the network: whether the device is offline, and how the simulated servers fail.
struct NetworkState {
  bool isOffline = false;
  std::string service = "all";
  std::string fault = "none";  // an argument of the driver's command `fail`

  bool WorksNormally() const { return !isOffline && fault == "none"; }
};

class TestDevice {
 public:
  explicit TestDevice(const app::StartOptions& options);
  ~TestDevice();

  void Start();  // doesn't run any frames; does nothing if the game is already running
  void Kill();
  void Quit();
  // Simulates the battery running out as soon as the game has replaced this number of files. The next Kill()
  // restores the player's files as they were at that moment.
  void EmptyBatteryAfter(int replacedFiles);
  bool IsBatteryEmpty() const { return _process.HasBackup(); }
  void SkipTime(double seconds);
  void SetNetwork(NetworkState network);  // also applies after a restart
  // Changes the device clock while the game is running. The servers keep the correct time.
  void MoveClock(double seconds);
  double ClockOffset() const { return _clockOffset; }
  void SetTimeZone(double hours);  // takes effect on the next launch
  base::DateTime CorrectTime() const { return _process.Now().AddSeconds(-_clockOffset); }
  // While the disk is full, no file can grow. Don't kill the game during this time, because it may have
  // unsaved progress.
  void FillDisk();
  void FreeDiskSpace();
  bool IsDiskFull() const { return _isDiskFull; }
  int LaunchCount() { return summaryCounts["starts and ends"]["start"]; }

  // Runs a driver command, for example "tap start". Returns false if it fails.
  bool Do(const std::string& command);

  // Throws a Failure if something that the player has earned was lost or counted twice, or if an error was
  // logged that wasn't caused by a damaged response or a full disk.
  void CheckLogAndEarnings();
  // Does the final checks of a day. Then forgets past problems with the network or the disk, so that they no
  // longer excuse later errors. Only damaged files still do.
  void CheckEndOfDay();

  drive::GameProcess& Process() { return _process; }
  const NetworkState& GetNetwork() const { return _network; }
  const EarningsCheck& GetEarnings() const { return _earnings; }
  const std::deque<std::string>& LastCommands() const { return _lastCommands; }
  WinTotals winTotals;
  SummaryCounts summaryCounts;

 private:
  void RecordCommand(std::string command);
  void CancelPlannedBatteryFailure();  // undoes EmptyBatteryAfter() if the battery isn't empty yet
  void PrepareForLossOfLatestWins();
  void RememberPrizesExpectedAfterRestart();
  void CheckPrizesExpectedAfterRestart();
  void EnsureWinsAreCounted();
  void ReadErrorReports();
  void DiscardListOfRequests();
  bool HasSavedEventList() const;
  void OnLogEntry(const base::LogEntry& entry);

  app::StartOptions _options;
  NetworkState _network;
  // Whether these problems happened today.
  bool _hadNetworkErrors = false, _hadGarbageResponses = false, _hadFullDisk = false;
  // Whether the game may still have a damaged file that it hasn't opened yet.
  bool _mayHaveDamagedFiles = false;
  double _clockOffset = 0;  // how far the device clock is ahead of the correct time, in seconds
  bool _isDiskFull = false;
  // Whether the game had a saved list of live events when the disk became full.
  bool _hadSavedEventList = false;
  // Whether the list of live events is missing because the disk was too full to replace it.
  bool _hasGameDeletedEventList = false;
  EarningsCheck _earnings;
  // Prizes that the player received shortly before the battery ran out. If the game hadn't saved them, it
  // must give them again after the restart.
  std::set<std::string> _prizesExpectedAfterRestart;
  std::deque<std::string> _lastCommands;
  std::string _unexplainedError;  // the first logged error without a known cause
  base::Subscription _logSubscription;
  std::optional<base::Subscription> _winSubscription;
  drive::GameProcess _process;  // last member, because the game still logs while it is destroyed
};

}  // namespace year
