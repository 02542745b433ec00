// Services that all seasonal events share, and the signals that the events raise.
#pragma once

#include "base/signal.h"
#include "core/schedule/wall_timers.h"
#include "features/seasons/wire/progress.h"
#include "features/seasons/wire/stage_based_progress.h"

namespace seasons {

class ILiveOpsAppStateSender;
class ILiveOpsPresentation;
class ILiveOpsProgressCollection;
class IMedals;
class LevelPackReader;
class LiveOpsAnalytics;
class LiveOpsEvent;
class LiveOpsPackStore;
class LiveOpsSubControllerCommonProgress;

struct LiveOpsEventInitializationData {
  ILiveOpsProgressCollection& ProgressCollection;
  LiveOpsSubControllerCommonProgress& CommonProgress;
  LiveOpsPackStore& Packs;
  LevelPackReader& LevelPacks;
  LiveOpsAnalytics& Analytics;
  ILiveOpsAppStateSender& AppState;
  ILiveOpsPresentation& Presentation;
  IMedals& Medals;
  core::LocalTimers& Timers;

  base::Signal<LiveOpsEvent&> ConditionsReached;
  base::Signal<LiveOpsEvent&, LiveOpsResourceType> PackValidated;
  base::Signal<LiveOpsEvent&> CanShowBanner;
  base::Signal<LiveOpsEvent&> CanShowFullUi;
  base::Signal<LiveOpsEvent&, LiveOpsEventState> StateChanged;
  base::Signal<LiveOpsEvent&> ProgressChanged;  // raised after saving
  base::Signal<int, const RewardItems&> ApplyReward;
  // Raised just before an update replaces an event's levels.
  base::Signal<const LiveOpsStageBasedProgress&, const LiveOpsSequence&> SequenceUpdated;
};

}  // namespace seasons
