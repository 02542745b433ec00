// Creates the parts of the seasonal events, and connects them with each other and with the game. Only
// LiveOpsController uses this class.
#pragma once

#include "features/seasons/content/config_controller.h"
#include "features/seasons/content/level_pack_reader.h"
#include "features/seasons/content/resource_manager.h"
#include "features/seasons/live_ops_controller.h"
#include "features/seasons/rules/event_finisher.h"
#include "features/seasons/rules/event_slot.h"
#include "features/seasons/rules/events_prepare.h"
#include "features/seasons/rules/progress_collection.h"
#include "ui/sound/sound_engine_settings.h"

namespace seasons {

class LiveOpsModule {
 public:
  // `settings` and `signals` must outlive this object.
  LiveOpsModule(const LiveOpsSettings& settings, const LiveOpsInitializationData& game,
                LiveOpsSignals& signals);
  // Loads the stored list of events, and may select an event immediately. The game then calls
  // LiveOpsController, which must already have this object.
  void Start(std::string_view startLink);
  bool HasLoadedConfig() const { return _hasLoadedConfig; }

  // Each part uses some of those above it.
  const LiveOpsInitializationData Game;
  LiveOpsAnalytics Analytics;
  LiveOpsSubControllerCommonProgress CommonProgress;
  LiveOpsPackStore Packs;
  LevelPackReader LevelPacks;
  LiveOpsSubControllerBackendApi Backend;
  LiveOpsSubControllerConfig Config;
  LiveOpsResourceManager Downloads;
  core::LocalTimers Timers;
  LiveOpsEventInitializationData EventServices;
  EventSlot CurrentEvent;
  EventFinisher Finisher;
  LiveOpsSubControllerEventsPrepare EventSelection;

 private:
  void LoadSounds();
  void SelectEventOfLink(std::string_view startLink);
  void ListenToGame();
  void ListenToEvents();
  void UpgradeModule(const std::string& previousVersion);
  const LiveOpsEventConfig* GetPlayedEvent() const;
  int GetCurrentEventIdForBackend() const;
  void OnConfigLoaded(const LiveOpsConfig& config, bool isFromCache, bool isChanged);
  void OnEventStateChanged(LiveOpsEvent& event, LiveOpsEventState state);

  const LiveOpsSettings& _settings;
  LiveOpsSignals& _signals;
  ui::SoundEngineSettings _sounds;
  bool _hasLoadedConfig = false;
  bool _areOldPacksRemoved = false;
  base::Scope _scope;
};

}  // namespace seasons
