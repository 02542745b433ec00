#include "tools/play-year/test_device.h"

#include <algorithm>

#include "base/number_text.h"
#include "base/terms/global_signals.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "core/json/json_value.h"
#include "core/services/project_context.h"
#include "tools/drive/log_rules.h"
#include "tools/play-year/earnings.h"
#include "tools/play-year/replaced_files.h"

namespace year {

namespace {
constexpr std::size_t MaxLastCommands = 80;
// The game logs these errors if a server has sent random bytes ("garbage"). In a response, it notices garbage
// immediately. In a downloaded file, it only notices garbage when it opens the file for the first time, which
// may be weeks later. It then downloads the file again.
constexpr std::string_view GarbageInResponse = "VardSerializer";
constexpr std::string_view GarbageInFile = "no package, or a damaged one";
constexpr std::string_view GarbageInFileReport = "error on load asset bundle from file";
// The book and holiday events report this error if they begin before their banner has been downloaded.
constexpr std::string_view BannerIsMissing = "package is null";
// The list of live events that the game has saved, relative to the player's folder.
constexpr const char* EventListPath = "VardimontData/resources/ops/com.vardimont.events.core/master_config";
}  // namespace

TestDevice::TestDevice(const app::StartOptions& options)
    : _options(options), _process(options.engine.dataFolder, options.engine.now.value()) {
  _options.engine.now.reset();
}

TestDevice::~TestDevice() {
  OnFileReplaced({});
}

// --- starting and ending the game

void TestDevice::Start() {
  if (_process.IsRunning()) return;
  Note("# started at " + _process.Now().ToString("yyyy-MM-dd HH:mm:ss") + " UTC");
  ++met["starts and ends"]["start"];
  ++_options.engine.seed;
  _options.isOffline = _network.isOffline;
  _wins.reset();
  _process.Start(_options, [this](engine::Engine& engine, app::StartOptions&) {
    _log = engine.GetRuntime().logged.Subscribe([this](const base::LogEntry& entry) { OnLogEntry(entry); });
  });
  if (_network.fault != "none") Do("fail " + _network.service + " " + _network.fault);
}

// Starts to count wins. This function is called before each command, because the signal doesn't exist until a
// few frames after the start of the game.
void TestDevice::CountWins() {
  auto* signals = core::ProjectContext::GetInstance<base::GlobalSignals>();
  if (_wins || !signals) return;
  _wins = signals->LevelResolved.Subscribe([this](const base::LevelSignalData& level) {
    ++totals.wins;
    totals.points += level.Score;
  });
}

// Before the kill, checks the earnings once more, because the next start must find everything that the game
// had when it ended. If the battery is empty, the files are older than that, so OnBatteryEmpty() does other
// checks.
void TestDevice::Kill() {
  ReadReports();
  IsBatteryEmpty() ? OnBatteryEmpty() : Check();
  OnFileReplaced({});
  Note("die");
  ++met["starts and ends"]["kill"];
  _process.Kill();
}

void TestDevice::Quit() {
  if (IsBatteryEmpty()) return Kill();
  OnFileReplaced({});
  ReadReports();
  Check();
  Note("quit");
  ++met["starts and ends"]["quit"];
  _process.Quit();
}

void TestDevice::EmptyBatteryAfter(int files) {
  OnFileReplaced([this, files]() mutable {
    if (--files != 0) return;
    _process.BackUpFiles();
    Note("# the battery is empty");
  });
}

// Remembers prizes that the game has given since the battery ran empty. The player hasn't seen them, so the
// game must give them again after the next start. If the player has won a level since the last check, nothing
// is remembered, because the copied files may not contain that win.
void TestDevice::OnBatteryEmpty() {
  ++met["starts and ends"]["empty battery"];
  const auto earnings = ReadEarnings();
  if (earnings && !_hadNetworkErrors && !_hadFullDisk && totals == _earnings.DeedsSeen())
    for (const Earning& each : *earnings)
      if (each.kind == Earning::Kind::Prize && !_earnings.Entries().contains(each.name))
        _prizesToRepeat.insert(each.name);
  _earnings.DoubtLastDeeds();
}

void TestDevice::CheckPrizesToRepeat() {
  for (const std::string& prize : std::exchange(_prizesToRepeat, {}))
    if (!_hadNetworkErrors && !_hadFullDisk && !_earnings.Entries().contains(prize))
      throw Failure("lost: " + prize +
                    " was received just before the battery was empty, but not again after the restart");
}

void TestDevice::Later(double seconds) {
  if (_process.IsRunning())
    Do(base::Format("away {0:0}", seconds));
  else
    _process.SkipTime(seconds);
}

void TestDevice::SetNetwork(NetworkState network) {
  const NetworkState before = std::exchange(_network, std::move(network));
  _hadNetworkErrors |= !_network.IsFine();
  _hadGarbage |= _network.fault == "garbage";
  _keepsGarbage |= _hadGarbage;
  if (!_process.IsRunning()) return;
  if (before.fault != "none") Do("fail all none");
  if (_network.fault != "none") Do("fail " + _network.service + " " + _network.fault);
  if (before.isOffline != _network.isOffline) Do(_network.isOffline ? "network off" : "network on");
}

void TestDevice::MoveClock(double seconds) {
  _clockIsAhead += seconds;
  Do(base::Format("clock {0:0}", seconds));
}

void TestDevice::SetZone(double hours) {
  Note(base::Format("# the time zone is now {0:0.##} hours ahead of UTC", hours));
  _options.utcOffset = base::TimeSpan::FromHours(hours);
}

bool TestDevice::HasEventList() const {
  return base::FileExists(_process.Folder() / EventListPath);
}

void TestDevice::FillDisk(bool isFull) {
  OnFileReplaced({});
  // If the disk is too full to replace an outdated list of live events, the game deletes that list.
  if (isFull)
    _hadEventList = HasEventList();
  else if (_hadEventList && !HasEventList())
    _isEventListDeleted = true;
  Note(isFull ? "# the disk is full" : "# the disk has free space again");
  _isDiskFull = isFull;
  _hadFullDisk |= isFull;
}

// --- commands

bool TestDevice::Do(const std::string& command) {
  CountWins();
  Note(command);  // first, because the command may not return
  std::optional<core::FullDisk> disk;
  if (_isDiskFull) disk.emplace();
  const std::string answer = _process.Run(command);
  if (answer.ends_with(R"("ok":true})")) return true;
  _lastCommands.back() += "   # " + answer;
  return false;
}

void TestDevice::Note(std::string line) {
  // Combine successive `wait` commands into one.
  const auto secondsOf = [](std::string_view command) {
    return command.starts_with("wait ") ? base::ParseNumber<double>(command.substr(5)) : std::nullopt;
  };
  if (const auto more = secondsOf(line); more && !_lastCommands.empty())
    if (const auto before = secondsOf(_lastCommands.back())) {
      _lastCommands.back() = base::Format("wait {0:0.##}", *before + *more);
      return;
    }
  if (_lastCommands.size() == MaxLastCommands) _lastCommands.pop_front();
  _lastCommands.push_back(std::move(line));
}

// --- checks

void TestDevice::OnLogEntry(const base::LogEntry& entry) {
  if (!drive::IsFailure(entry)) return;
  const std::string whole = entry.source + ": " + entry.message;
  const bool isOfGarbage = (_hadGarbage && whole.find(GarbageInResponse) != whole.npos) ||
                           (_keepsGarbage && whole.find(GarbageInFile) != whole.npos);
  if (isOfGarbage)
    ++met["errors caused by garbled responses"][entry.source];
  else if (_hadFullDisk)
    ++met["errors caused by the full disk"][entry.source];
  else if (_unexplainedError.empty())
    _unexplainedError = whole;
}

// Reads the errors that features have handled themselves. They aren't logged, but reported to analytics.
void TestDevice::ReadReports() {
  const core::Json answer = core::Json::Parse(_process.Run("events")).value();
  for (const core::Json& event : answer.Get("events").Items()) {
    if (event.Get("name").AsText() != "game_handled_exception") continue;
    const core::Json& report = event.Get("parameters");
    const std::string message(report.Get("message").AsText().value_or(""));
    const bool isEarly =
        report.Get("source").AsText() == "package_Banner" && message.ends_with(BannerIsMissing);
    if (_hadNetworkErrors || _hadFullDisk || isEarly || (_keepsGarbage && message == GarbageInFileReport))
      ++met["expected error reports"][report.Get("module").AsText().value_or("")];
    else if (_unexplainedError.empty())
      _unexplainedError = report.ToText();
  }
}

void TestDevice::Check() {
  if (!_unexplainedError.empty()) throw Failure("logged: " + _unexplainedError);
  if (IsBatteryEmpty()) return;
  const auto earnings = _process.IsRunning() ? ReadEarnings() : std::nullopt;
  if (!earnings) return;
  if (HasEventList()) _isEventListDeleted = false;
  const std::string fault = _earnings.Compare(*earnings, totals,
                                              {.deviceTime = base::ToUnixTimestamp(_process.Now()),
                                               .serverTime = base::ToUnixTimestamp(TrueTime()),
                                               .areEventsHidden = _isEventListDeleted && !KnowsLiveEvents()});
  if (!fault.empty()) throw Failure(fault);
}

void TestDevice::EndDay() {
  ReadReports();
  _process.Run("requests");  // so that the list of requests doesn't keep growing
  Check();
  CheckPrizesToRepeat();
  _hadNetworkErrors = !_network.IsFine();
  _hadGarbage = _network.fault == "garbage";
  _hadFullDisk = _isDiskFull;
}

}  // namespace year
