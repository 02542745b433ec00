#include "tools/play-year/simulated_year.h"

#include <algorithm>

#include "base/text.h"
#include "servers/services.h"
#include "tools/play-year/earnings.h"

namespace year {

namespace {
constexpr double Minute = 60, Hour = 60 * Minute, WholeDay = 24 * Hour;
constexpr std::array ServerFailures{"500", "503", "404", "hang", "cut", "garbage", "garbage", "slow"};
constexpr std::array RefusalCodes{"400", "403", "404", "406", "410", "429"};

std::string ListCounts(const std::map<std::string, int>& counts) {
  std::string list;
  for (const auto& [name, count] : counts)
    list += base::Format("{0}{1} {2}", list.empty() ? "" : ", ", name, count);
  return list;
}
}  // namespace

SimulatedYear::SimulatedYear(const app::StartOptions& options, bool measuresOneProcess)
    : _random(options.engine.seed),
      _measuresOneProcess(measuresOneProcess),
      _firstMorning(options.engine.now.value()),
      _device(options) {}

void SimulatedYear::PlayDay() {
  if (_remainingDaysOff > 0) {
    --_remainingDaysOff;
    ++_device.summaryCounts["days"]["off"];
    _usageByDay.push_back(_usageByDay.back());
    return;
  }
  PassNight(ChooseSecondsUntilEvening());
  StartEvening();
  PlayEvening();
  if (CanRestartGame() && Chance(0.1)) RestartInOtherTimeZone();
  ReturnToMenuAndCheckDay();
  const ResourceUsage usage = ResourceUsage::Measure(_device.Process().Folder());
  EndEvening();
  _usageByDay.push_back(usage);
  _remainingDaysOff = ChooseDaysOff();
}

// An "evening" is the time when the player plays. It starts at a random time of day, so that some evenings
// continue past midnight.
double SimulatedYear::ChooseSecondsUntilEvening() {
  const base::DateTime startTime =
      _firstMorning.AddSeconds((Day() - 1) * WholeDay + _random.Value() * 23 * Hour);
  return std::max((startTime - _device.CorrectTime()).TotalSeconds(), Minute);
}

// Starts the game, sometimes with a broken network, a full disk or a wrong clock.
void SimulatedYear::StartEvening() {
  ChooseNetwork();
  _device.Start();
  if (_device.GetNetwork().WorksNormally() && Chance(0.04)) FillDiskDuringFirstDownloads();
  ChangeClock();
  // The simulated servers use the same disk, so only fill it for a whole evening if the device is offline.
  const bool doServersWriteToThisDisk = !_device.GetNetwork().isOffline;
  const bool isDiskFullAllEvening = !doServersWriteToThisDisk && Chance(0.15);
  if (!isDiskFullAllEvening) return;
  ++_device.summaryCounts["days"]["with a full disk"];
  _device.FillDisk();
}

int SimulatedYear::ChooseDaysOff() {
  const bool missesWholeEvents = Chance(0.008);
  if (missesWholeEvents) return _random.Range(7, 20);
  const bool hasShortBreak = Chance(0.12);
  return hasShortBreak ? _random.Range(1, 4) : 0;
}

// Advances the time to the next evening. Sometimes the game stays open overnight.
void SimulatedYear::PassNight(double seconds) {
  constexpr double MaxOpenSeconds = 12 * Hour;  // simulating an hour takes about a second
  // If the game is left open, all frames of the night are simulated. Benchmarks would measure millions of
  // them.
  const bool canStayOpen = !_measuresOneProcess && _device.Process().IsRunning() && !_device.IsBatteryEmpty();
  if (canStayOpen && Chance(0.04)) {
    ++_device.summaryCounts["days"]["after a night with the game left open"];
    const double openSeconds = std::min(seconds, MaxOpenSeconds);
    _device.Do(base::Format("wait {0:0}", openSeconds));
    seconds -= openSeconds;
  }
  if (seconds > 0) _device.SkipTime(seconds);
}

// Fills the disk for the first seconds of the evening, while the game downloads its configurations.
void SimulatedYear::FillDiskDuringFirstDownloads() {
  ++_device.summaryCounts["days"]["with a full disk at the start"];
  _device.FillDisk();
  _device.Do("wait 3");
  _device.FreeDiskSpace();
}

// Makes a random service reject all requests during the player's next few steps.
void SimulatedYear::FailServiceBriefly() {
  ++_device.summaryCounts["network"]["temporary errors of a service"];
  _device.SetNetwork({.service = std::string(_random.Choose(servers::AllServices()).name),
                      .fault = _random.Choose(RefusalCodes)});
  _stepsUntilServiceWorks = _random.Range(1, 10);
}

void SimulatedYear::ChooseNetwork() {
  NetworkState network;
  _stepsUntilServiceWorks = 0;  // cancels the repair that FailServiceBriefly() has planned
  std::string description = "fine";
  const double luck = _random.Value();
  if (luck < 0.1) {
    network.isOffline = true;
    description = "offline";
  } else if (luck < 0.35) {
    network.fault = _random.Choose(ServerFailures);
    description = network.fault;
    const bool affectsOneService = Chance(0.5);
    if (affectsOneService) network.service = _random.Choose(servers::AllServices()).name;
  }
  ++_device.summaryCounts["network"][description];
  _device.SetNetwork(std::move(network));
}

// Sometimes sets the device clock to a wrong time for a few days, like a player who travels or wants to see
// what comes next.
void SimulatedYear::ChangeClock() {
  const double currentOffset = _device.ClockOffset();
  if (currentOffset != 0) {
    if (Chance(0.5)) _device.MoveClock(-currentOffset);
  } else if (Chance(0.04)) {
    ++_device.summaryCounts["days"]["with the clock set wrong"];
    _device.MoveClock(_random.Choose(
        std::array{-40 * WholeDay, -WholeDay, -5 * Hour, 5 * Hour, WholeDay, 8 * WholeDay, 40 * WholeDay}));
  }
}

// --- an evening

void SimulatedYear::PlayEvening() {
  ++_device.summaryCounts["days"]["played"];
  // Sometimes play two daily challenges: today's, and then one that the player has missed. This way, some
  // months are completed. `dailyLevels` is a variable because C++ doesn't define the order in which arguments
  // are evaluated.
  const int dailyLevels = Chance(0.6) ? 1 : 2;
  VisitScreenFromMenu(Chance(0.5) ? "banner_daily" : "tab_daily", dailyLevels);
  if (Chance(0.4)) VisitScreenFromMenu("start", 1);

  const bool isNewWeek = Day() % 7 == 1;
  if (isNewWeek || _favouriteBanner.empty()) _favouriteBanner = _random.Choose(FindEventBanners());
  if (Chance(0.4)) VisitScreenFromMenu(_favouriteBanner, _random.Range(1, 4));
  if (Day() > 14 && Chance(0.025)) PlayOneEventForHours();

  constexpr int OtherScreens = 2;
  for (int i = 0; i < OtherScreens; ++i) {
    const int levels = Chance(0.3) ? 1 : 0;
    VisitAnyScreen(levels);
  }
}

// Simulates a flight to another time zone, which can repeat a day. The game is closed during the flight.
// Checks that all daily challenges that were started can still be continued.
void SimulatedYear::RestartInOtherTimeZone() {
  ++_device.summaryCounts["days"]["with a flight"];
  _player.ToMenu();
  const base::DateTime tomorrow = _device.Process().Now().Date().AddDays(1).WithKind(base::DateKind::Local);
  const std::vector<base::DateTime> startedDays = FindStartedDailyChallenges(tomorrow);
  _device.Quit();
  _device.SetTimeZone(_random.Choose(std::array{-10.0, -8.0, -5.0, 0.0, 1.0, 2.0, 5.5, 9.0, 13.0}));
  _device.SkipTime(Hour);
  _device.Start();
  _player.ToMenu();
  if (FindStartedDailyChallenges(tomorrow) != startedDays)
    throw Failure("a daily challenge can't be continued after a flight to another time zone");
  VisitScreenFromMenu("tab_daily", 1);
}

std::vector<std::string> SimulatedYear::FindEventBanners() {
  _player.ToMenu();
  std::vector<std::string> banners = _player.FindMenuEntrances();
  std::erase_if(banners, [](const std::string& name) { return !name.starts_with("banner_"); });
  std::erase(banners, "banner_daily");
  _random.Shuffle(banners);
  return banners;
}

// Plays one event long enough to win it. Chooses the event that this function has played least often.
void SimulatedYear::PlayOneEventForHours() {
  constexpr int Visits = 14, LevelsPerVisit = 4;
  const std::vector<std::string> banners = FindEventBanners();
  if (banners.empty()) return;
  std::map<std::string, int>& longEvenings = _device.summaryCounts["long evenings"];
  const auto countLongEvenings = [&](const std::string& banner) { return longEvenings[banner]; };
  const std::string rarestBanner = std::ranges::min(banners, {}, countLongEvenings);
  ++longEvenings[rarestBanner];
  for (int visit = 0; visit < Visits; ++visit) VisitScreenFromMenu(rarestBanner, LevelsPerVisit);
}

void SimulatedYear::VisitScreenFromMenu(const std::string& entrance, int levels) {
  _player.ToMenu();
  VisitScreen(entrance, levels);
}

void SimulatedYear::VisitAnyScreen(int levels) {
  _player.ToMenu();
  VisitScreen(ChooseEntrance(), levels);
}

// Opens a screen from the main menu and plays up to `levels` levels. Sometimes also taps random buttons.
void SimulatedYear::VisitScreen(const std::string& entrance, int levels) {
  int taps = 0;
  if (levels == 0)
    taps = _random.Range(2, 10);
  else if (Chance(0.2))
    taps = 2;
  _player.VisitScreen(entrance, {.taps = taps, .levels = levels});
}

std::string SimulatedYear::ChooseEntrance() {
  std::vector<std::string> entrances = _player.FindMenuEntrances();
  if (entrances.empty()) return "start";
  _random.Shuffle(entrances);
  // Ignore the visit counts half of the time. Otherwise, a new screen would be visited again and again until
  // its count has caught up with the others.
  const bool ignoresVisitCounts = Chance(0.5);
  if (ignoresVisitCounts) return entrances.front();
  const auto countVisits = [this](const std::string& entrance) {
    return _device.summaryCounts["entrances"][entrance];
  };
  return std::ranges::min(entrances, {}, countVisits);
}

// Sometimes interrupts the player, for example by killing the game or disconnecting the network. The game is
// killed more often right after a win, because progress is most easily lost then.
void SimulatedYear::InterruptSometimes() {
  const bool hasJustWon = _device.winTotals.wins != _winsAtLastLook;
  _winsAtLastLook = _device.winTotals.wins;
  engine::Engine& engine = _device.Process().Engine();
  RepairServiceAfterSomeSteps();
  if (engine.IsQuitting()) {
    _device.Quit();
    _device.Start();
    return;
  }
  if (_device.IsBatteryEmpty()) return KillAndRestart();
  if (_areInterruptionsPaused) return;

  const double killProbability = hasJustWon ? 0.04 : 0.001;
  if (CanRestartGame() && Chance(killProbability)) {
    KillAndRestart();
  } else if (CanRestartGame() && Chance(0.003)) {
    _device.EmptyBatteryAfter(_random.Range(1, 12));
  } else if (_device.GetNetwork().WorksNormally() && Chance(0.003)) {
    FailServiceBriefly();
  } else if (Chance(0.003)) {
    _device.SkipTime(_random.Choose(std::array{5.0, Minute, 20 * Minute, 3 * Hour}));
  } else if (!_device.IsDiskFull() && Chance(0.002)) {
    ChooseNetwork();
  } else if (engine.GetDevice().Profile().isTablet && Chance(0.02)) {
    ++_device.summaryCounts["turns"]["of the tablet"];
    _device.Do("rotate");
  }
}

void SimulatedYear::KillAndRestart() {
  _device.Kill();
  _device.SkipTime(_random.Range(2, 600));
  _device.Start();
}

void SimulatedYear::RepairServiceAfterSomeSteps() {
  if (_stepsUntilServiceWorks == 0) return;
  --_stepsUntilServiceWorks;
  if (_stepsUntilServiceWorks == 0) _device.SetNetwork({});
}

void SimulatedYear::ReturnToMenuAndCheckDay() {
  if (_device.IsDiskFull()) {
    _device.FreeDiskSpace();
    _device.SkipTime(Minute);  // the player deletes other files
  }
  _areInterruptionsPaused = true;
  _player.ToMenu();
  _areInterruptionsPaused = false;
  _device.CheckEndOfDay();
}

// Ends the evening. Usually, the game stays in the background overnight. Otherwise, it is killed or closed.
void SimulatedYear::EndEvening() {
  const bool leavesMenu = Chance(0.25);
  if (leavesMenu) {
    const int levels = Chance(0.3) ? 1 : 0;
    _player.VisitScreen(ChooseEntrance(), {.taps = 1, .levels = levels});
    _device.Do("wait 2");
  }
  if (_measuresOneProcess) return;
  const bool staysInBackground = Chance(0.6);
  if (staysInBackground) return;
  if (Chance(0.5))
    _device.Kill();
  else
    _device.Quit();
}

void SimulatedYear::CheckGrowth() const {
  if (const std::string growth = FindGrowth(_usageByDay); !growth.empty()) throw Failure(growth);
}

// --- reports

std::string SimulatedYear::DescribeSummary() const {
  using enum Earning::Kind;
  SummaryCounts allCounts = _device.summaryCounts;
  for (const auto& [name, checkedEarning] : _device.GetEarnings().CheckedEarnings()) {
    const std::string nameWithoutId = name.substr(0, name.rfind(' '));
    const Earning& earning = checkedEarning.earning;
    switch (earning.kind) {
      case Prize:
        ++allCounts["prizes"][nameWithoutId];
        break;
      case ExactlyPerWin:
      case AtMostPerWin:
        allCounts["earned"][name] = static_cast<int>(earning.amount);
        break;
      case EventProgress:
      case ServerScore:
        if (earning.amount > 0) ++allCounts["events with progress"][nameWithoutId];
        break;
    }
  }
  std::string lines;
  for (const auto& [category, counts] : allCounts) lines += category + ": " + ListCounts(counts) + "\n";
  return lines + DescribeQuarters(_usageByDay);
}

std::string SimulatedYear::DescribeLastMoments() {
  std::string lines = "The last commands:\n";
  for (const std::string& command : _device.LastCommands()) lines += "  " + command + "\n";
  drive::GameProcess& process = _device.Process();
  lines += "The time: " + process.Now().ToString("yyyy-MM-dd HH:mm:ss") + " UTC\n";
  const NetworkState& network = _device.GetNetwork();
  lines += base::Format("The network: {0}, fail {1} {2}\n", network.isOffline ? "off" : "on", network.service,
                        network.fault);
  if (process.IsRunning()) lines += process.Run("screen") + "\n" + process.Run("texts") + "\n";
  return lines;
}

}  // namespace year
