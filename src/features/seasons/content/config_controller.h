// Keeps the last configuration, and asks for a new one at the start, at each session and after failures.
//
// The server drops old events, except the one that the request names. An event that began after the first
// request was never named, so it stays here once it is played. One that was named and isn't listed has been
// withdrawn.
#pragma once

#include "core/scene/tasks.h"
#include "features/seasons/content/backend_api.h"

namespace seasons {

struct LiveOpsSubControllerConfigData {
  std::optional<std::string> ConfigHash;
  LiveOpsConfig Config;
  bool IsConfigChanged = true;  // nobody has heard of it yet
};

class LiveOpsSubControllerConfig {
 public:
  struct Services {
    engine::Engine& Engine;
    core::IDataProvider& Store;
    LiveOpsSubControllerBackendApi& BackendApi;
    const LiveOpsSettings& Settings;
    std::function<std::string(std::string_view test)> GroupOf;
    std::function<const LiveOpsEventConfig*()> PlayedEvent;  // the current one, once the player has opened it
  };
  using OnLoaded = std::function<void(const LiveOpsConfig& config, bool fromCache, bool isChanged)>;
  LiveOpsSubControllerConfig(Services services, OnLoaded onLoaded);

  const LiveOpsConfig& Config() const { return _data.Config; }
  void ClearSavedConfig();
  void KeepPlayedEvent();  // at the start of a level, for the last answer may have come before it
  void RequestCachedConfig() { ReportHeld(/*fromCache*/ true); }  // at once
  // Every later request sends these two as well.
  void RequestConfig(int currentEventId, std::string bannerType);
  void OnSessionChanged();

 private:
  void Send();
  void OnResult(std::optional<LiveOpsConfig> config, std::string hash);
  void OnFailure(const core::IFallbackData& failure);
  bool AddPlayedEvent(LiveOpsConfig& config) const;  // false when nothing is missing
  void ReportHeld(bool fromCache);
  void Save();

  Services _services;
  OnLoaded _onLoaded;
  LiveOpsSubControllerConfigData _data;
  int _currentEventId = NoEvent;
  std::string _bannerType;
  int _failures = 0;  // in a row
  bool _isRequesting = false;
  engine::RoutineHandle _retry;
  core::Tasks _tasks;
};

}  // namespace seasons
