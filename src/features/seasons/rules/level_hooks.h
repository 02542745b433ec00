// Functions to call when the player starts a level, makes progress in it, or wins or loses it. They update
// the seasonal event and report to analytics. All have the same parameters, because LiveOpsModule connects
// them in the same way.
#pragma once

#include "features/seasons/host.h"
#include "features/seasons/rules/live_ops_event.h"

namespace seasons {

void OnLiveOpsLevelStarted(LiveOpsEvent& event, const LevelReport& report, LiveOpsAnalytics& analytics);
void OnLiveOpsLevelProgressChanged(LiveOpsEvent& event, const LevelReport& report,
                                   LiveOpsAnalytics& analytics);
void OnLevelFinish(LiveOpsEvent& event, const LevelReport& report, LiveOpsAnalytics& analytics);
void OnLevelFailed(LiveOpsEvent& event, const LevelReport& report, LiveOpsAnalytics& analytics);

}  // namespace seasons
