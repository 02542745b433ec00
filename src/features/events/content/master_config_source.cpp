/*
 * Keeps the current list of live events in `_current` and announces it through
 * MasterConfigReceived, whether it comes from the cache file or from the server. A server response
 * passes through OnResponse(), which replaces the list only if it differs, and saves the response
 * as it was received. If a request fails or its response is invalid, both the current list and the
 * file stay as they were.
 */
#include "features/events/content/master_config_source.h"

#include "base/text.h"
#include "content/application.h"
#include "content/network/server_addresses.h"
#include "features/events/content/package_store.h"
#include "features/events/content/server_failures.h"
#include "features/events/events_processor.h"
#include "platform/services/vard_ab_controller.h"
#include "platform/services/vard_app_controller.h"
#include "serialization/serializer.h"

namespace events {

namespace {
constexpr const char* ConfigFileName = "master_config";
}

MasterConfigSource::MasterConfigSource(EventsController& framework)
    : _framework(framework), _file(FrameworkFolder(framework) / ConfigFileName) {
  _scope.Listen(framework.Game().App.SessionStateChanged, [this](platform::VardSessionState state) {
    if (state == platform::VardSessionState::started) RequestMasterConfig();
  });
}

void MasterConfigSource::LoadCachedMasterConfig() {
  // A missing file is no error: nothing has been saved yet, or the file has been deleted.
  if (!base::FileExists(_file)) return;
  const auto reportError = [](ExceptionReason reason, std::string_view message) {
    analytics::GameHandledExceptionInternal(ConfigFileName, reason, "cached_config", message);
  };
  const auto fileContent = base::ReadFile(_file);
  if (!fileContent) return reportError(ExceptionReason::read_exception, "the file cannot be read");
  if (fileContent->empty()) return reportError(ExceptionReason::no_data, "file bytes are null");
  std::string error = "config is null";
  // This overwrites `_current` even if parsing fails, so call this function before a list from the
  // server has arrived.
  _current = serialization::TryDeserialize<MasterConfig>(*fileContent, &error);
  if (!_current) return reportError(ExceptionReason::parse_error, error);
  // The list counts as unchanged although `_current` has just been filled. Listeners recognize
  // this case by the first flag.
  constexpr bool isFromCache = true, isChanged = false;
  MasterConfigReceived.Invoke(*_current, isFromCache, isChanged);
}

void MasterConfigSource::RemoveCachedMasterConfig() const {
  base::DeleteFile(_file);
}

engine::Headers MasterConfigSource::RequestHeaders() const {
  const EventsServices& game = _framework.Game();
  std::vector<std::string> cachedIds, modules;
  // Only enabled modules are described to the server. Two modules "chain" with version 4 and
  // "book" with version 2 give "chain=4;book=2", and cached events 17 and 21 give "17,21".
  for (const EventModule* module : _framework.Processor().EnabledModules()) {
    for (const std::uint32_t id : module->GetCachedEvents()) cachedIds.push_back(std::to_string(id));
    modules.push_back(base::Format("{0}={1}", module->Info().EventTypeName, module->Info().Version));
  }
  engine::Headers headers{{"user-agent", game.Application.UserAgent()},
                          {"X-Vard-EAID", game.Application.Eaid()},
                          {"X-Vard-Version", game.Application.Version()},
                          {"X-Vard-Module-Version", FrameworkMeta().ModuleVersion},
                          {"X-Vard-AB", base::Join(game.Ab.ActualGroups(), ",")},
                          {"X-Vard-Submodule-Version", base::Join(modules, ";")}};
  // Unlike the headers above, this one and the banner type are left out when they have no value.
  if (!cachedIds.empty()) headers["X-Vard-Cached"] = base::Join(cachedIds, ",");
  if (std::string type = game.AdapterBanner.GetBannerType(); !type.empty())
    headers["X-Vard-Banner-Type"] = std::move(type);
  return headers;
}

void MasterConfigSource::RequestMasterConfig() {
  if (_framework.Processor().EnabledModules().empty()) return;
  const EventsServices& game = _framework.Game();
  // Without this, the older response could arrive last and replace a newer list.
  game.Network.Abort(_request);
  // Only the success callback uses this object, so only that one is bound to `_scope`.
  _request = game.Network.Get(
      {.Url = game.Addresses.EventsConfig,
       .Headers = RequestHeaders(),
       .TimeOutSeconds = _framework.Settings().TimeoutConfig,
       .OnSuccess = _scope.WhileAlive([this](const auto& result) { OnResponse(result); }),
       .OnFailed = [](const auto& failure) { ReportFailedRequest(FrameworkMeta(), "config", failure); }});
}

void MasterConfigSource::OnResponse(const content::ENetworkRequestSucceedResult& response) {
  std::string error;
  auto config = serialization::TryDeserialize<MasterConfig>(response.Body(), &error);
  // No config and no error text means that TryDeserialize() gave no reason, so this is reported as
  // an invalid value and not as a parse error.
  if (!config && error.empty())
    return analytics::GameHandledExceptionInternal(response.Url, ExceptionReason::invalid_value, "config",
                                                   "config is null");
  if (!config)
    return analytics::GameHandledExceptionInternal(
        response.Url, ExceptionReason::parse_error, "config",
        base::Format("response code: {0}. parse exception: {1}", response.ResponseCode, error));
  if (!config->Success) return ReportServerErrors("config", config->Errors, response.Url);

  // Without an earlier list, the response always counts as changed. `_current` is therefore set
  // from here on, and the signal below can use it in both cases, even after `config` has been
  // moved from.
  const bool isChanged = !_current || !IsEquals(*_current, *config);
  if (isChanged) _current = std::move(config);
  // `_isCached` starts as true, so a response that equals the cached list isn't written again.
  // After a failed write it is false, and the next valid response is saved even if the list is
  // unchanged.
  if (isChanged || !_isCached) SaveToCache(response.Body());
  constexpr bool isFromCache = false;
  // Raised for an unchanged list too, which tells listeners that the server has answered.
  MasterConfigReceived.Invoke(*_current, isFromCache, isChanged);
}

// Saves the list for the next launch. If that fails, for example because the disk is full, deletes the older
// file, so that the game doesn't start with an outdated list.
void MasterConfigSource::SaveToCache(std::span<const std::uint8_t> response) {
  _isCached = base::WriteFileSafely(_file, response);
  if (_isCached) return;
  // `_isCached` is already false here, so OnResponse() will try to save again.
  RemoveCachedMasterConfig();
  analytics::GameHandledExceptionInternal(ConfigFileName, ExceptionReason::write_exception, "config",
                                          "the file cannot be written");
}

}  // namespace events
