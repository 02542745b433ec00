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
// The game logs these errors if a server has sent random bytes ("garbage"). It may only notice them weeks
// later, when it first opens a downloaded file.
constexpr std::string_view GarbageInResponse = "VardSerializer";
constexpr std::string_view GarbageInFile = "missing or damaged package";
constexpr std::string_view GarbageInFileReport = "error on load asset bundle from file";
// The Story Book event reports this error if it begins before its banner has been downloaded.
constexpr std::string_view BannerIsMissing = "package is null";
// The path of the saved list of live events, relative to the player's folder.
constexpr const char* EventListPath = "VardimontData/resources/ops/com.vardimont.events.core/master_config";
// Returns the number of seconds in a `wait` command, or std::nullopt for other commands.
std::optional<double> ParseWaitCommand(std::string_view command) {
  constexpr std::string_view Wait = "wait ";
  if (!command.starts_with(Wait)) return std::nullopt;
  return base::ParseNumber<double>(command.substr(Wait.size()));
}
}  // namespace

TestDevice::TestDevice(const app::StartOptions& options)
    : _options(options), _process(options.engine.dataFolder, options.engine.now.value()) {
  _options.engine.now.reset();
}

TestDevice::~TestDevice() {
  CancelPlannedBatteryFailure();
}

// --- starting and ending the game

void TestDevice::Start() {
  if (_process.IsRunning()) return;
  RecordCommand("# started at " + _process.Now().ToString("yyyy-MM-dd HH:mm:ss") + " UTC");
  ++summaryCounts["starts and ends"]["start"];
  ++_options.engine.seed;  // otherwise, the game would make the same random choices after each launch
  _options.isOffline = _network.isOffline;
  _winSubscription.reset();  // belongs to the previous launch
  _process.Start(_options, [this](engine::Engine& engine, app::StartOptions&) {
    _logSubscription =
        engine.GetRuntime().logged.Subscribe([this](const base::LogEntry& entry) { OnLogEntry(entry); });
  });
  if (_network.fault != "none") Do("fail " + _network.service + " " + _network.fault);
}

// Starts counting wins. Call this again after each launch, because each launch creates new GlobalSignals.
// Does nothing if they don't exist yet, or if wins are already being counted.
void TestDevice::EnsureWinsAreCounted() {
  auto* signals = core::ProjectContext::GetInstance<base::GlobalSignals>();
  if (_winSubscription || !signals) return;
  _winSubscription = signals->LevelResolved.Subscribe([this](const base::LevelSignalData& level) {
    ++winTotals.wins;
    winTotals.points += level.Score;
  });
}

// Before killing the game, checks and records what the player has earned, so that any loss is noticed after
// the next launch. If the battery is empty, the latest wins may be lost. In this case, skips the check and
// only records new prizes.
void TestDevice::Kill() {
  ReadErrorReports();
  const bool mayLoseLatestWins = IsBatteryEmpty();
  if (mayLoseLatestWins)
    PrepareForLossOfLatestWins();
  else
    CheckLogAndEarnings();
  CancelPlannedBatteryFailure();
  RecordCommand("die");
  ++summaryCounts["starts and ends"]["kill"];
  _process.Kill();
}

void TestDevice::Quit() {
  if (IsBatteryEmpty()) return Kill();
  CancelPlannedBatteryFailure();
  ReadErrorReports();
  CheckLogAndEarnings();
  RecordCommand("quit");
  ++summaryCounts["starts and ends"]["quit"];
  _process.Quit();
}

void TestDevice::EmptyBatteryAfter(int replacedFiles) {
  SetFileReplacedHandler([this, remainingFiles = replacedFiles]() mutable {
    --remainingFiles;
    if (remainingFiles != 0) return;
    _process.BackUpFiles();
    RecordCommand("# the battery is empty");
  });
}

void TestDevice::CancelPlannedBatteryFailure() {
  SetFileReplacedHandler({});
}

void TestDevice::PrepareForLossOfLatestWins() {
  ++summaryCounts["starts and ends"]["empty battery"];
  RememberPrizesExpectedAfterRestart();
  _earnings.AllowLossOfLatestWins();
}

// Remembers the prizes that the player has received since the last check. After the next launch, the game
// must still have them or give them again. Does nothing if the game is allowed to lose them, for example
// together with the latest win.
void TestDevice::RememberPrizesExpectedAfterRestart() {
  const auto earnings = ReadEarnings();
  const bool hasWonSinceLastCheck = winTotals != _earnings.CheckedTotals();
  const bool mayLosePrizes = _hadNetworkErrors || _hadFullDisk || hasWonSinceLastCheck;
  if (!earnings || mayLosePrizes) return;
  for (const Earning& earning : *earnings) {
    const bool isNew = !_earnings.CheckedEarnings().contains(earning.name);
    if (earning.kind == Earning::Kind::Prize && isNew) _prizesExpectedAfterRestart.insert(earning.name);
  }
}

void TestDevice::CheckPrizesExpectedAfterRestart() {
  const std::set<std::string> prizes = std::exchange(_prizesExpectedAfterRestart, {});
  if (_hadNetworkErrors || _hadFullDisk) return;
  for (const std::string& prize : prizes)
    if (!_earnings.CheckedEarnings().contains(prize))
      throw Failure("lost: " + prize +
                    " was received just before the battery ran out, but was missing after the restart");
}

void TestDevice::SkipTime(double seconds) {
  if (_process.IsRunning())
    Do(base::Format("away {0:0}", seconds));
  else
    _process.SkipTime(seconds);
}

void TestDevice::SetNetwork(NetworkState network) {
  const NetworkState previous = std::exchange(_network, std::move(network));
  _hadNetworkErrors |= !_network.WorksNormally();
  _hadGarbageResponses |= _network.fault == "garbage";
  _mayHaveDamagedFiles |= _hadGarbageResponses;
  if (!_process.IsRunning()) return;
  if (previous.fault != "none") Do("fail all none");
  if (_network.fault != "none") Do("fail " + _network.service + " " + _network.fault);
  if (previous.isOffline != _network.isOffline) Do(_network.isOffline ? "network off" : "network on");
}

void TestDevice::MoveClock(double seconds) {
  _clockOffset += seconds;
  Do(base::Format("clock {0:0}", seconds));
}

void TestDevice::SetTimeZone(double hours) {
  RecordCommand(base::Format("# the time zone is now {0:0.##} hours ahead of UTC", hours));
  _options.utcOffset = base::TimeSpan::FromHours(hours);
}

bool TestDevice::HasSavedEventList() const {
  return base::FileExists(_process.Folder() / EventListPath);
}

void TestDevice::FillDisk() {
  CancelPlannedBatteryFailure();
  _hadSavedEventList = HasSavedEventList();
  RecordCommand("# the disk is full");
  _isDiskFull = _hadFullDisk = true;
}

void TestDevice::FreeDiskSpace() {
  // If the disk is too full to replace an outdated list of live events, the game deletes it.
  if (_hadSavedEventList && !HasSavedEventList()) _hasGameDeletedEventList = true;
  RecordCommand("# the disk has free space again");
  _isDiskFull = false;
}

// --- commands

bool TestDevice::Do(const std::string& command) {
  EnsureWinsAreCounted();
  RecordCommand(command);  // first, because the command may not return
  std::optional<core::FullDisk> fullDisk;
  if (_isDiskFull) fullDisk.emplace();
  const std::string response = _process.Run(command);
  const bool isSuccessful = response.ends_with(R"("ok":true})");
  if (!isSuccessful) _lastCommands.back() += "   # " + response;
  return isSuccessful;
}

// Combines successive `wait` commands into one.
void TestDevice::RecordCommand(std::string command) {
  const auto seconds = ParseWaitCommand(command);
  const auto previousSeconds = _lastCommands.empty() ? std::nullopt : ParseWaitCommand(_lastCommands.back());
  if (seconds && previousSeconds) {
    _lastCommands.back() = base::Format("wait {0:0.##}", *previousSeconds + *seconds);
    return;
  }
  if (_lastCommands.size() == MaxLastCommands) _lastCommands.pop_front();
  _lastCommands.push_back(std::move(command));
}

// --- checks

void TestDevice::OnLogEntry(const base::LogEntry& entry) {
  if (!drive::IsFailure(entry)) return;
  const std::string line = entry.source + ": " + entry.message;
  const bool isResponseDamaged = _hadGarbageResponses && line.find(GarbageInResponse) != line.npos;
  const bool isFileDamaged = _mayHaveDamagedFiles && line.find(GarbageInFile) != line.npos;
  if (isResponseDamaged || isFileDamaged)
    ++summaryCounts["errors caused by garbled responses"][entry.source];
  else if (_hadFullDisk)
    ++summaryCounts["errors caused by the full disk"][entry.source];
  else if (_unexplainedError.empty())
    _unexplainedError = line;
}

// Reads the errors that features have handled themselves and reported to analytics.
void TestDevice::ReadErrorReports() {
  const core::Json response = core::Json::Parse(_process.Run("events")).value();
  for (const core::Json& event : response.Get("events").Items()) {
    if (event.Get("name").AsText() != "game_handled_exception") continue;
    const core::Json& report = event.Get("parameters");
    const std::string message(report.Get("message").AsText().value_or(""));
    const bool isBannerNotYetDownloaded =
        report.Get("source").AsText() == "package_Banner" && message.ends_with(BannerIsMissing);
    const bool isFileDamaged = _mayHaveDamagedFiles && message == GarbageInFileReport;
    if (_hadNetworkErrors || _hadFullDisk || isBannerNotYetDownloaded || isFileDamaged)
      ++summaryCounts["expected error reports"][report.Get("module").AsText().value_or("")];
    else if (_unexplainedError.empty())
      _unexplainedError = report.ToText();
  }
}

void TestDevice::CheckLogAndEarnings() {
  if (!_unexplainedError.empty()) throw Failure("logged: " + _unexplainedError);
  if (IsBatteryEmpty()) return;  // the next kill discards the latest earnings
  const auto earnings = _process.IsRunning() ? ReadEarnings() : std::nullopt;
  if (!earnings) return;
  if (HasSavedEventList()) _hasGameDeletedEventList = false;
  const bool areEventsHidden = _hasGameDeletedEventList && !HasLoadedEventList();
  const Conditions now{.deviceTime = base::ToUnixTimestamp(_process.Now()),
                       .serverTime = base::ToUnixTimestamp(CorrectTime()),
                       .areEventsHidden = areEventsHidden,
                       .hadGarbledResponses = _hadGarbageResponses};
  const std::string error = _earnings.CheckAndRemember(*earnings, winTotals, now);
  if (!error.empty()) throw Failure(error);
}

// The command `requests` returns the list of sent requests and clears it, which frees its memory.
void TestDevice::DiscardListOfRequests() {
  _process.Run("requests");
}

void TestDevice::CheckEndOfDay() {
  ReadErrorReports();
  DiscardListOfRequests();
  CheckLogAndEarnings();
  CheckPrizesExpectedAfterRestart();
  _hadNetworkErrors = !_network.WorksNormally();
  _hadGarbageResponses = _network.fault == "garbage";
  _hadFullDisk = _isDiskFull;
}

}  // namespace year
