// The internals of LiveOpsController. Only the controller's source files include this header.
#pragma once

#include "features/seasons/content/config_controller.h"
#include "features/seasons/content/level_pack_reader.h"
#include "features/seasons/content/resource_manager.h"
#include "features/seasons/host.h"
#include "features/seasons/live_ops_controller.h"
#include "features/seasons/rules/event_slot.h"
#include "features/seasons/rules/events_prepare.h"
#include "features/seasons/rules/progress_collection.h"
#include "ui/sound/sound_engine_settings.h"

namespace seasons {

// The fields are built from top to bottom and destroyed in reverse. Each part may use those above
// it, so moving a field could let a constructor use a part that doesn't exist yet.
struct LiveOpsController::Parts {
  Parts(LiveOpsController& ownerController, const LiveOpsInitializationData& initServices);
  void Start(std::string_view startLink);

  LiveOpsController& controller;
  // A copy of the struct, so the caller's own may be temporary. The services it refers to aren't
  // copied.
  const LiveOpsInitializationData services;
  LiveOpsAnalytics analytics;
  LiveOpsSubControllerCommonProgress commonProgress;
  LiveOpsPackStore packs;
  LevelPackReader levelPacks;
  LiveOpsSubControllerBackendApi backend;
  LiveOpsSubControllerConfig config;
  LiveOpsResourceManager downloads;
  core::LocalTimers timers;
  LiveOpsEventInitializationData eventServices;
  EventSlot currentEvent;
  LiveOpsSubControllerEventsPrepare eventSelection;
  // Becomes true when the first list arrives, stored or from the server, and not when Start
  // returns.
  bool isInitialized = false;

 private:
  void LoadSounds();
  void SelectEventOfLink(std::string_view startLink);
  void ListenToGame();
  void ListenToEvents();
  void UpgradeModule(const std::string& previousVersion);
  const LiveOpsEventConfig* GetPlayedEvent() const;
  int GetCurrentEventIdForBackend() const;
  void OnConfigLoaded(const LiveOpsConfig& loadedConfig, bool isFromCache, bool isChanged);
  void OnEventStateChanged(LiveOpsEvent& event, LiveOpsEventState state);

  ui::SoundEngineSettings _sounds;
  // Limits the removal of unused packs to once per object.
  bool _areOldPacksRemoved = false;
  // Declared last so that it is destroyed first, before the parts that its listeners use.
  base::Scope _scope;
};

}  // namespace seasons
