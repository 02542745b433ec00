/*
 * Runs seasonal events against a server inside the process and drives them as the game would.
 * Requests of the controller arrive in HandleRequest, which records them and answers from the
 * configuration, the CDN response and the uploaded packs, so a test has to set these before the
 * start or session that should see them. Each start creates a new controller, while the store, the
 * collection and the simulated player stay, so whatever survives a restart was kept outside the
 * controller. Analytics reports are collected in a buffer and leave it when a test asks for their
 * name.
 */
#include "tests/features/seasons/module.h"

#include "base/text.h"
#include "platform/simulated_device/bind_simulated_device.h"
#include "tests/support/events.h"
#include "tests/support/made_pack.h"
#include "ui/windows/windows_manager.h"

namespace test {

using namespace seasons;

namespace {

constexpr std::string_view Scheme = "https://";
constexpr const char* MinimalTexts = R"({"LocalizationList": [{"Key": "liveops_title", "Value": "Trail"}]})";

// Skips a missing key without leaving a gap, so a result can have fewer parts than there are keys.
// Texts lose their quotes.
std::string JoinValues(const core::Json& parameters, const std::vector<std::string>& keys) {
  std::string joinedValues;
  for (const std::string& key : keys) {
    const core::Json* value = parameters.Find(key);
    if (!value) continue;
    if (!joinedValues.empty()) joinedValues += " ";
    joinedValues += value->IsText() ? *value->AsText() : value->ToText();
  }
  return joinedValues;
}

}  // namespace

SeasonsModule::SeasonsModule() : _windows(_canvas.Add<ui::WindowsManager>()), _web(_windows) {
  platform::BindSimulatedDevice(_texts.project.Services(), _engine);
  _windows.Initialize(nullptr);
  _engine.GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(
      _engine, [this](const engine::SentRequest& request) { return HandleRequest(request); }));
  UploadPack("banner", MakeBannerPack());
  UploadPack("resources", MakeResourcePack());
  UploadPack("texts", {{"texts/en.json", MinimalTexts}});
  UploadLevels("levels", MakeLevelList({{"1", "2"}, {"3"}}));
}

void SeasonsModule::TearDown() {
  // The controller works with the engine and with objects of the fixture, so it has to go before
  // the base class is torn down.
  _controller.reset();
  UiTest::TearDown();
}

// --- the server

LiveOpsEventConfig SeasonsModule::MakeEvent(int id, std::map<std::string, std::string> conditions) {
  // All four packs get the id of the event and differ by their addresses, which are the ones the
  // constructor uploads to.
  const auto makePack = [id](std::string url) {
    return LiveOpsConfigResource{.id = id, .updated_at = FirstVersion, .url = std::move(url), .size = 1000};
  };
  return {.id = id,
          .updated_at = FirstVersion,
          .local_prefix = "trail",
          .analytics_id = "trail_" + std::to_string(id),
          .duration = EventDuration,
          .duration_min = 3 * OneDay,
          .conditions = std::move(conditions),
          .custom_awards = LiveOpsCustomAwardMeta{.awards = {{.external_id = FirstMedal, .value = 1},
                                                             {.external_id = SecondMedal, .value = 2}}},
          .level_pack = makePack("levels"),
          .resource_pack = makePack("resources"),
          .localization = makePack("texts"),
          .banner_pack = makePack("banner")};
}

void SeasonsModule::SetServerEvents(std::vector<LiveOpsEventConfig> events) {
  // Changes only what the next request for the configuration returns. A running controller doesn't
  // hear of it by itself.
  _configResponse = core::ToJson(LiveOpsConfig{std::move(events)});
}

void SeasonsModule::UploadPack(const std::string& url, const PackFiles& files) {
  _cdnFiles[url] = CreatePack(files);
}

void SeasonsModule::UploadLevels(const std::string& url, const std::string& levelList) {
  UploadPack(url, {{"LiveOpsSequence.json", levelList}});
}

std::string SeasonsModule::MakeLevelList(const std::vector<LevelIds>& stages, std::string_view rewards) {
  LiveOpsSequence levelList{
      .Rewards = {{.type = "award", .level = 2, .value = 1}, {.type = "award", .level = 3, .value = 2}}};
  // Replaces both default rewards, so an empty JSON array gives a list without rewards.
  if (!rewards.empty()) levelList.Rewards = *core::FromJson<std::vector<LiveOpsSequenceReward>>(rewards);
  int stage = 0;
  for (const LevelIds& levelIds : stages) {
    // For example, {{"1", "2"}, {"3"}} puts 1 and 2 in stage 0 with difficulty 1, and 3 in stage 1
    // with difficulty 2.
    const int difficulty = stage + 1;
    for (const std::string& id : levelIds)
      levelList.Levels.push_back({.S = stage, .D = difficulty, .Id = id});
    ++stage;
  }
  return core::ToJson(levelList);
}

SeasonsModule::PackFiles SeasonsModule::MakeBannerPack() {
  return {{"banner.xml", "<LiveOpsBannerData phone='./layouts/banner' tablet='./layouts/banner'/>"},
          {"layouts/banner.xml", "<node/>"},
          {"texts/en.json", MinimalTexts}};
}

SeasonsModule::PackFiles SeasonsModule::MakeResourcePack() {
  return {{"bundle.xml", "<LiveOpsBundleData><award quality='2' picture='./card'/></LiveOpsBundleData>"},
          {"config/windows.xml", "<UiSceneSettings/>"},
          {"themes/colours.txt", "lo_in_gradient_top #FF0000 #FF0000 #110000"}};
}

engine::ServerResponse SeasonsModule::HandleRequest(const engine::SentRequest& request) {
  // Recorded before a failure is chosen, so TakeRequests also returns the requests that failed.
  _requests.push_back(request);
  const std::string address = request.address.substr(Scheme.size());
  // The map is sorted, so if two beginnings match, the shorter one decides.
  for (const auto& [addressStart, status] : _failures)
    if (address.starts_with(addressStart)) return {.status = status};
  if (address.starts_with("api/")) {
    const std::string& json = address.starts_with("api/event") ? _configResponse : _cdnResponse;
    return {.headers = {{"etag", "tag"}}, .body = base::Bytes(json.begin(), json.end())};
  }
  // Drops the host, so a/levels becomes levels and every CDN serves the same files. Without a
  // slash, find returns npos, adding 1 wraps to 0, and the whole address is kept.
  const std::string pathOnCdn = address.substr(address.find('/') + 1);
  const auto file = _cdnFiles.find(pathOnCdn);
  if (file == _cdnFiles.end()) return {.status = 404};
  return {.body = file->second};
}

std::vector<std::string> SeasonsModule::TakeRequests() {
  std::vector<std::string> addresses;
  for (const engine::SentRequest& request : _requests)
    addresses.push_back(request.address.substr(Scheme.size()));
  _requests.clear();
  return addresses;
}

// --- the game

void SeasonsModule::StartController(std::string_view link) {
  // Assigning alone would create the new controller while the old one still exists, and both would
  // use the same store and player.
  _controller.reset();
  _controller = std::make_unique<LiveOpsController>(LiveOpsSettings{.RequestTimeoutConfigs = 10,
                                                                    .AppId = 7,
                                                                    .ConfigUrl = "https://api/event",
                                                                    .CdnUrl = "https://api/coord",
                                                                    .AppVersion = "6.0.0"});
  // These objects belong to the fixture and outlive the controller, which is how progress gets
  // from one start to the next.
  _controller->Initialize({.Engine = _engine,
                           .Folders = core::ApplicationFolders(_folder / "player"),
                           .DataProvider = _store,
                           .WebRequestProvider = _web,
                           .AbProvider = [](std::string_view) { return ""; },
                           .Storage = _player,
                           .AppStateSender = _player,
                           .ProgressCollection = _collection,
                           .UiAdapter = _player,
                           .Presentation = _player,
                           .Medals = _player,
                           .Playback = _playback,
                           .WindowsManager = _windows},
                          link);
}

void SeasonsModule::StartAndDownload(std::string_view link) {
  StartController(link);
  RunSeconds(3);
}

void SeasonsModule::Restart(double secondsLater) {
  _controller.reset();
  // The time passes while no controller exists, as if the game were closed.
  if (secondsLater > 0) StayInBackground(secondsLater);
  StartAndDownload();
}

void SeasonsModule::StartNewSession() {
  // Raised before the signal, so whoever handles it already reads the new number.
  ++_player.sessionNumber;
  _player.SessionChanged.Invoke();
  RunSeconds(3);
}

void SeasonsModule::MarkBannerAsSeen() {
  GetEvent().SetCustomValue(LiveOpsEventProgress::BannerShown);
}

void SeasonsModule::MarkEventScreenAsOpened() {
  GetEvent().SetCustomValue(LiveOpsEventProgress::GeScreen);
}

// For each level, reports the last move and then the win, as the game does.
void SeasonsModule::CompleteLevels(const LevelIds& levelIds) {
  for (const std::string& id : levelIds) {
    // The current event is asked for again with each level, since a win can end it.
    const LevelReport report{.EventId = _controller->CurrentEventId(), .LevelId = id, .Progress = 1};
    _player.signals.LiveOpsLevelProgressChanged.Invoke(report);
    _player.signals.LiveOpsLevelComplete.Invoke(report);
  }
}

LiveOpsEvent& SeasonsModule::GetEvent() const {
  if (!_controller->CurrentEvent()) throw std::runtime_error("no event is current");
  return *_controller->CurrentEvent();
}

std::vector<LiveOpsLevelState> SeasonsModule::GetLevelStates() const {
  std::vector<LiveOpsLevelState> states;
  if (const auto* levels = _controller->GetAllLevels())
    for (const LiveOpsLevel& level : *levels) states.push_back(level.State);
  return states;
}

std::vector<std::string> SeasonsModule::TakeReports(std::string_view name,
                                                    const std::vector<std::string>& parameters) {
  // Reports with other names stay in _reports, so a test can ask for several names in any order.
  std::ranges::move(TakeEvents(), std::back_inserter(_reports));
  // The space ends the name. Without it, liveops_level would also match liveops_level_start.
  const std::string start = std::string(name) + " ";
  std::vector<std::string> values;
  for (const std::string& report : _reports)
    if (report.starts_with(start))
      values.push_back(JoinValues(core::Json::Parse(report.substr(start.size())).value(), parameters));
  std::erase_if(_reports, [&](const std::string& report) { return report.starts_with(start); });
  return values;
}

void SeasonsModule::ClearReports() {
  // Discards the reports that haven't reached _reports yet, which would otherwise turn up in the
  // next TakeReports.
  TakeEvents();
  _reports.clear();
}

}  // namespace test
