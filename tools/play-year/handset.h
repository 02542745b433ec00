// The phone or tablet with the game on it. All that is done to the game goes through here, so this is where
// the last commands are kept, wins are counted and the log is heard.
#pragma once

#include <deque>
#include <map>
#include <set>
#include <stdexcept>

#include "tests/core/full_disk.h"
#include "tools/drive/game_process.h"
#include "tools/play-year/ledger.h"

namespace year {

// A check has failed.
struct Failure : std::runtime_error {
  using runtime_error::runtime_error;
};

// How often each thing was met, by its kind: met["banners"]["banner_daily"].
using Met = std::map<std::string, std::map<std::string, int>>;

struct Weather {
  bool isOffline = false;
  std::string service = "all";
  std::string fault = "none";  // as the driver's `fail` has them

  bool IsFine() const { return !isOffline && fault == "none"; }
};

class Handset {
 public:
  explicit Handset(const app::StartOptions& options);
  ~Handset();

  void Start();  // unless the game runs; no frame passes
  void Kill();
  void Quit();
  // The battery is empty as soon as the game has replaced so many files more, in the midst of whatever it
  // does. Kill follows, and nobody sees what the game shows until then.
  void EmptyBatteryAfter(int files);
  bool IsBatteryEmpty() const { return _process.AreFilesKept(); }
  void Later(double seconds);
  void SetWeather(Weather weather);  // also for later starts
  // While the game runs. The servers keep the true time.
  void MoveClock(double seconds);
  double ClockIsAhead() const { return _clockIsAhead; }
  void SetZone(double hours);  // from the next start on
  base::DateTime TrueTime() const { return _process.Now().AddSeconds(-_clockIsAhead); }
  // From now on no file can grow, and a kill would lose what is earned.
  void FillDisk(bool isFull);
  bool IsDiskFull() const { return _isDiskFull; }

  // A command of the driver; false when it was refused.
  bool Do(const std::string& command);

  // Throws a Failure when something earned has gone or doubled, or a failure was logged that the weather
  // doesn't explain.
  void Check();
  void EndDay();  // its weather explains nothing any more

  drive::GameProcess& Process() { return _process; }
  const Weather& GetWeather() const { return _weather; }
  const Ledger& GetLedger() const { return _ledger; }
  const std::deque<std::string>& LastCommands() const { return _lastCommands; }
  Deeds deeds;
  Met met;

 private:
  void Note(std::string line);
  void OnBatteryEmpty();
  void CheckOwed();
  void CountWins();
  void ReadReports();
  void Hear(const base::LogEntry& entry);

  app::StartOptions _options;
  Weather _weather;
  bool _hadTrouble = false, _hadGarbage = false, _hadFullDisk = false;  // today
  bool _keepsGarbage = false;  // perhaps, in a file that it hasn't opened yet
  double _clockIsAhead = 0;    // seconds
  bool _isDiskFull = false;
  bool _isEventListDeleted = false;  // because the disk was too full to replace it
  Ledger _ledger;
  std::set<std::string> _owed;  // prizes that the game had given when the battery was empty
  std::deque<std::string> _lastCommands;
  std::string _unexplained;  // the first such entry of the log
  base::Subscription _log;
  std::optional<base::Subscription> _wins;
  drive::GameProcess _process;  // last, for the game logs while it is taken down
};

}  // namespace year
