#include "tools/play-year/year.h"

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

Year::Year(const app::StartOptions& options, bool isOneProcess)
    : _random(options.engine.seed),
      _isOneProcess(isOneProcess),
      _firstMorning(options.engine.now.value()),
      _device(options) {}

void Year::PlayDay() {
  if (_daysOff > 0) {
    --_daysOff;
    ++_device.met["days"]["off"];
    return _usageByDay.push_back(_usageByDay.back());
  }
  // Start at any hour, so that some evenings continue past midnight or past the end of an event.
  const base::DateTime begin = _firstMorning.AddSeconds((Day() - 1) * WholeDay + _random.Value() * 23 * Hour);
  PassNight(std::max((begin - _device.TrueTime()).TotalSeconds(), Minute));
  ChooseNetwork();
  _device.Start();
  if (_device.GetNetwork().IsFine() && Chance(0.04)) FillDiskBriefly();
  ChangeClock();
  // Fill the disk for a whole evening only if the device is offline, because the simulated servers use the
  // same disk.
  if (_device.GetNetwork().isOffline && Chance(0.15)) {
    ++_device.met["days"]["with a full disk"];
    _device.FillDisk(true);
  }
  PlayEvening();
  if (!_isOneProcess && !_device.IsDiskFull() && Chance(0.1)) Travel();
  CheckEvening();
  const ResourceUsage footprint = ResourceUsage::Measure(_device.Process().Folder());
  EndEvening();
  _usageByDay.push_back(footprint);
  // Some breaks are long enough to miss the end of any event.
  _daysOff = Chance(0.008) ? _random.Range(7, 20) : Chance(0.12) ? _random.Range(1, 4) : 0;
}

// Lets the time until the next evening pass. Sometimes the game stays open all night, on any screen. This
// never happens if the game runs in one process, because benchmarks use this mode and measure every frame. A
// night would have millions of frames.
void Year::PassNight(double seconds) {
  constexpr double LongestWait = 12 * Hour;  // simulating an hour takes about a second
  if (!_isOneProcess && _device.Process().IsRunning() && !_device.IsBatteryEmpty() && Chance(0.04)) {
    ++_device.met["days"]["after a night with the game left open"];
    const double open = std::min(seconds, LongestWait);
    _device.Do(base::Format("wait {0:0}", open));
    seconds -= open;
  }
  if (seconds > 0) _device.Later(seconds);
}

// Fills the disk for the first seconds after launch, while the game downloads its configurations.
void Year::FillDiskBriefly() {
  ++_device.met["days"]["with a full disk at the start"];
  _device.FillDisk(true);
  _device.Do("wait 3");
  _device.FillDisk(false);
}

// Makes a random service reject all requests during the player's next few steps.
void Year::FailServiceBriefly() {
  ++_device.met["weather"]["temporary errors of a service"];
  _device.SetNetwork({.service = std::string(_random.Choose(servers::AllServices()).name),
                      .fault = _random.Choose(RefusalCodes)});
  _stepsUntilServiceWorks = _random.Range(1, 10);
}

void Year::ChooseNetwork() {
  NetworkState network;
  _stepsUntilServiceWorks = 0;
  if (const double luck = _random.Value(); luck < 0.1) {
    network.isOffline = true;
  } else if (luck < 0.35) {
    network.fault = _random.Choose(ServerFailures);
    if (Chance(0.5)) network.service = _random.Choose(servers::AllServices()).name;
  }
  ++_device.met["weather"][network.isOffline ? "offline" : network.fault == "none" ? "fine" : network.fault];
  _device.SetNetwork(std::move(network));
}

// Sometimes sets the device clock to a wrong time for a few days. It can be wrong by hours, as on a journey,
// or by days or weeks, as if the player wants to see what comes next.
void Year::ChangeClock() {
  if (const double ahead = _device.ClockIsAhead(); ahead != 0) {
    if (Chance(0.5)) _device.MoveClock(-ahead);
  } else if (Chance(0.04)) {
    ++_device.met["days"]["with the clock set wrong"];
    _device.MoveClock(_random.Choose(
        std::array{-40 * WholeDay, -WholeDay, -5 * Hour, 5 * Hour, WholeDay, 8 * WholeDay, 40 * WholeDay}));
  }
}

// --- an evening

void Year::PlayEvening() {
  ++_device.met["days"]["played"];
  // The first level in the calendar is today's challenge, and the second one is a day that the player has
  // missed. So the player completes a month now and then. `games` has its own line, because C++ doesn't
  // define the order in which the random arguments of a call are evaluated.
  const int games = Chance(0.6) ? 1 : 2;
  VisitOne(Chance(0.5) ? "banner_daily" : "tab_daily", games);
  if (Chance(0.4)) VisitOne("start", 1);
  if (Day() % 7 == 1 || _favourite.empty()) _favourite = _random.Choose(Banners());
  if (Chance(0.4)) VisitOne(_favourite, _random.Range(1, 4));
  if (Day() > 14 && Chance(0.025)) PlayForHours();
  for (int others = 2; others > 0; --others) VisitOne({}, Chance(0.3));
}

// Simulates a flight to another time zone. Sometimes the local time goes back past midnight, so that the
// previous day is repeated. Checks that all daily challenges that were started can still be continued.
void Year::Travel() {
  ++_device.met["days"]["with a flight"];
  _player.ToMenu();
  const base::DateTime tomorrow = _device.Process().Now().Date().AddDays(1).WithKind(base::DateKind::Local);
  const std::vector<base::DateTime> begun = ReadBegunDays(tomorrow);
  _device.Quit();
  _device.SetZone(_random.Choose(std::array{-10.0, -8.0, -5.0, 0.0, 1.0, 2.0, 5.5, 9.0, 13.0}));
  _device.Later(Hour);
  _device.Start();
  _player.ToMenu();
  if (ReadBegunDays(tomorrow) != begun) throw Failure("a daily challenge can't be continued after a flight");
  VisitOne("tab_daily", 1);
}

std::vector<std::string> Year::Banners() {
  _player.ToMenu();
  std::vector<std::string> banners = _player.Entrances();
  std::erase_if(banners, [](const std::string& name) { return !name.starts_with("banner_"); });
  std::erase(banners, "banner_daily");
  _random.Shuffle(banners);
  return banners;
}

// Plays one event long enough to win it. Chooses the event for which this has happened least often.
void Year::PlayForHours() {
  constexpr int Visits = 14, Games = 4;
  const std::vector<std::string> banners = Banners();
  if (banners.empty()) return;
  std::map<std::string, int>& counts = _device.met["long evenings"];
  const std::string banner =
      std::ranges::min(banners, {}, [&](const std::string& name) { return counts[name]; });
  ++counts[banner];
  for (int visit = 0; visit < Visits; ++visit) VisitOne(banner, Games);
}

// Opens a screen from the main menu and plays there. If `entrance` is empty, LeastVisited() chooses the
// screen.
void Year::VisitOne(std::string entrance, int games) {
  _player.ToMenu();
  if (entrance.empty()) entrance = LeastVisited();
  _player.Visit(entrance, games == 0 ? _random.Range(2, 10) : Chance(0.2) ? 2 : 0, games);
}

std::string Year::LeastVisited() {
  std::vector<std::string> entrances = _player.Entrances();
  if (entrances.empty()) return "start";
  _random.Shuffle(entrances);
  // Ignore the counts half of the time. Otherwise, a new screen, or one that was missing for a long time,
  // would be visited again and again.
  if (Chance(0.5)) return entrances.front();
  return std::ranges::min(entrances, {},
                          [this](const std::string& name) { return _device.met["entrances"][name]; });
}

// Sometimes interrupts the player, for example with a kill or a network failure. This function is called
// about 200 times a day, before each look at the screen. A kill is most dangerous right after a win, so it is
// more likely then.
void Year::Interrupt() {
  const bool hasJustWon = std::exchange(_winsAtLastLook, _device.totals.wins) != _device.totals.wins;
  engine::Engine& engine = _device.Process().Engine();
  if (_stepsUntilServiceWorks > 0 && --_stepsUntilServiceWorks == 0) _device.SetNetwork({});
  if (engine.IsQuitting()) {
    _device.Quit();
    _device.Start();
  } else if (_device.IsBatteryEmpty()) {
    _device.Kill();
    _device.Later(_random.Range(2, 600));
    _device.Start();
  } else if (_isChecking) {
    return;
  } else if (!_isOneProcess && !_device.IsDiskFull() && Chance(hasJustWon ? 0.04 : 0.001)) {
    _device.Kill();
    _device.Later(_random.Range(2, 600));
    _device.Start();
  } else if (!_isOneProcess && !_device.IsDiskFull() && Chance(0.003)) {
    _device.EmptyBatteryAfter(_random.Range(1, 12));
  } else if (_device.GetNetwork().IsFine() && Chance(0.003)) {
    FailServiceBriefly();
  } else if (Chance(0.003)) {
    _device.Later(_random.Choose(std::array{5.0, Minute, 20 * Minute, 3 * Hour}));
  } else if (!_device.IsDiskFull() && Chance(0.002)) {
    ChooseNetwork();
  } else if (engine.GetDevice().Profile().isTablet && Chance(0.02)) {
    ++_device.met["turns"]["of the tablet"];
    _device.Do("rotate");
  }
}

void Year::CheckEvening() {
  if (_device.IsDiskFull()) {
    _device.FillDisk(false);
    _device.Later(Minute);  // the player frees disk space outside the game
  }
  _isChecking = true;
  _player.ToMenu();
  _isChecking = false;
  _device.EndDay();
}

// Ends the evening. Usually, the game stays in the background overnight, sometimes in the middle of
// something. In all other cases, it is killed or closed.
void Year::EndEvening() {
  if (Chance(0.25)) {
    const int games = Chance(0.3) ? 1 : 0;
    _player.Visit(LeastVisited(), 1, games);
    _device.Do("wait 2");
  }
  if (_isOneProcess || Chance(0.6)) return;
  Chance(0.5) ? _device.Kill() : _device.Quit();
}

void Year::CheckGrowth() const {
  if (const std::string growth = FindGrowth(_usageByDay); !growth.empty()) throw Failure(growth);
}

// --- reports

std::string Year::DescribeWhatWasMet() const {
  Met met = _device.met;
  for (const auto& [name, entry] : _device.GetEarnings().Entries()) {
    const std::string family = name.substr(0, name.rfind(' '));
    const Earning& earning = entry.earning;
    if (earning.kind == Earning::Kind::Prize)
      ++met["prizes"][family];
    else if (earning.kind == Earning::Kind::Exact || earning.kind == Earning::Kind::Lasting)
      met["earned"][name] = static_cast<int>(earning.amount);
    else if (earning.amount > 0)
      ++met["events with progress"][family];
  }
  std::string lines;
  for (const auto& [kind, counts] : met) lines += kind + ": " + ListCounts(counts) + "\n";
  return lines + DescribeQuarters(_usageByDay);
}

std::string Year::DescribeLastMoments() {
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
