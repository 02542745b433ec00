#include "tests/features/seasons/module.h"

#include "base/text.h"
#include "features/seasons/live_ops_initialization_data.h"
#include "platform/native/native_setup.h"
#include "tests/support/events.h"
#include "tests/support/made_pack.h"
#include "ui/windows/windows_manager.h"

namespace test {

using namespace seasons;

namespace {
constexpr std::string_view Scheme = "https://";
constexpr const char* MinimalTexts = R"({"LocalizationList": [{"Key": "liveops_title", "Value": "Trail"}]})";
}  // namespace

SeasonsModule::SeasonsModule() : _windows(_canvas.Add<ui::WindowsManager>()), _web(_windows) {
  platform::BindSimulatedDevice(_texts.project.Services(), _engine);
  _windows.Initialize(nullptr);
  _engine.GetWeb().SetTransport(std::make_unique<engine::InProcessTransport>(
      _engine, [this](const engine::SentRequest& request) { return HandleRequest(request); }));
  UploadPack("banner", BannerFiles());
  UploadPack("resources", ResourceFiles());
  UploadPack("texts", {{"texts/en.json", MinimalTexts}});
  UploadPack("levels", {{"LiveOpsSequence.json", Sequence({"12", "3"})}});
}

void SeasonsModule::TearDown() {
  _controller.reset();
  UiTest::TearDown();
}

// --- the server

LiveOpsEventConfig SeasonsModule::MakeEvent(int id, std::map<std::string, std::string> conditions) {
  const auto pack = [id](std::string url) {
    return LiveOpsConfigResource{id, FirstVersion, std::move(url), 1000};
  };
  return {.id = id,
          .updated_at = FirstVersion,
          .local_prefix = "trail",
          .analytics_id = "trail_" + std::to_string(id),
          .duration = 14 * OneDay,
          .duration_min = 3 * OneDay,
          .conditions = std::move(conditions),
          .custom_awards = LiveOpsCustomAwardMeta{.awards = {{1005, 1}, {1006, 2}}},
          .level_pack = pack("levels"),
          .resource_pack = pack("resources"),
          .localization = pack("texts"),
          .banner_pack = pack("banner")};
}

void SeasonsModule::SetServerEvents(std::vector<LiveOpsEventConfig> events) {
  _config = core::ToJson(LiveOpsConfig{std::move(events)});
}

void SeasonsModule::UploadPack(const std::string& url, const Files& pack) {
  _files[url] = CreatePack(pack);
}

std::string SeasonsModule::Sequence(const std::vector<std::string>& stages, std::string_view rewards) {
  LiveOpsSequence sequence{.Rewards = {{"award", 2, 1}, {"award", 3, 2}}};
  if (!rewards.empty()) sequence.Rewards = *core::FromJson<std::vector<LiveOpsSequenceReward>>(rewards);
  for (int stage = 0; stage < std::ssize(stages); ++stage)
    for (const char id : stages[static_cast<std::size_t>(stage)])
      sequence.Levels.push_back({stage, stage + 1, {id}});
  return core::ToJson(sequence);
}

SeasonsModule::Files SeasonsModule::BannerFiles() {
  return {{"banner.xml", "<LiveOpsBannerData phone='./layouts/banner' tablet='./layouts/banner'/>"},
          {"layouts/banner.xml", "<node/>"},
          {"texts/en.json", MinimalTexts}};
}

SeasonsModule::Files SeasonsModule::ResourceFiles() {
  return {{"bundle.xml", "<LiveOpsBundleData><award quality='2' picture='./card'/></LiveOpsBundleData>"},
          {"config/windows.xml", "<UiSceneSettings/>"},
          {"themes/colours.txt", "lo_in_gradient_top #FF0000 #FF0000 #110000"}};
}

engine::ServerResponse SeasonsModule::HandleRequest(const engine::SentRequest& request) {
  _requests.push_back(request);
  const std::string address = request.address.substr(Scheme.size());
  for (const auto& [start, status] : _statuses)
    if (address.starts_with(start)) return {.status = status};
  if (address.starts_with("api/")) {
    const std::string& text = address.starts_with("api/event") ? _config : _cdns;
    return {.headers = {{"etag", "tag"}}, .body = base::Bytes(text.begin(), text.end())};
  }
  const auto file = _files.find(address.substr(address.find('/') + 1));
  return file == _files.end() ? engine::ServerResponse{.status = 404}
                              : engine::ServerResponse{.body = file->second};
}

std::vector<std::string> SeasonsModule::TakeRequests() {
  std::vector<std::string> addresses;
  for (const engine::SentRequest& each : std::exchange(_requests, {}))
    addresses.push_back(each.address.substr(Scheme.size()));
  return addresses;
}

// --- the game

void SeasonsModule::StartController(std::string_view link) {
  _controller.reset();
  _controller = std::make_unique<LiveOpsController>(LiveOpsSettings{.RequestTimeoutConfigs = 10,
                                                                    .AppId = 7,
                                                                    .ConfigUrl = "https://api/event",
                                                                    .CdnUrl = "https://api/coord",
                                                                    .AppVersion = "6.0.0"});
  _controller->Initialize({_engine, core::ApplicationFolders(_folder / "player"), _store, _web,
                           [](std::string_view) { return ""; }, _player, _player, _collection, _player,
                           _player, _player, _playback, _windows},
                          link);
}

void SeasonsModule::StartAndDownload(std::string_view link) {
  StartController(link);
  RunSeconds(3);
}

void SeasonsModule::Restart(double secondsLater) {
  _controller.reset();
  if (secondsLater > 0) StayInBackground(secondsLater);
  StartAndDownload();
}

void SeasonsModule::StartNewSession() {
  ++_player.sessions;
  _player.SessionChanged.Invoke();
  RunSeconds(3);
}

// Reports the last move of each level and then its win, as the game does.
void SeasonsModule::CompleteLevels(std::string_view levelIds) {
  for (const char id : levelIds) {
    _player.signals.LiveOpsLevelProgressChanged.Invoke({_controller->CurrentEventId(), {id}, -1, 1});
    _player.signals.LiveOpsLevelComplete.Invoke({_controller->CurrentEventId(), {id}, -1, 1});
  }
}

LiveOpsEvent& SeasonsModule::Event() const {
  if (!_controller->CurrentEvent()) throw std::runtime_error("no event is current");
  return *_controller->CurrentEvent();
}

std::string SeasonsModule::LevelStates() const {
  std::string states;
  if (const auto* levels = _controller->GetAllLevels())
    for (const LiveOpsLevel& level : *levels) states += "LUPC"[static_cast<int>(level.State)];
  return states;
}

std::vector<std::string> SeasonsModule::TakeReported(std::string_view name,
                                                     std::vector<std::string> parameters) {
  std::ranges::move(TakeEvents(), std::back_inserter(_reports));
  const auto isNamed = [start = std::string(name) + " "](const std::string& each) {
    return each.starts_with(start);
  };
  std::vector<std::string> lines;
  for (const std::string& event : _reports) {
    if (!isNamed(event)) continue;
    const core::Json all = core::Json::Parse(event.substr(name.size())).value();
    std::string line;
    for (const std::string& key : parameters)
      if (const core::Json* value = all.Find(key))
        line += (line.empty() ? "" : " ") + (value->IsText() ? *value->AsText() : value->ToText());
    lines.push_back(line);
  }
  std::erase_if(_reports, isNamed);
  return lines;
}

void SeasonsModule::ClearReports() {
  TakeEvents();
  _reports.clear();
}

}  // namespace test
