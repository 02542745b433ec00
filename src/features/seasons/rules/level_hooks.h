// Functions that update the event and send analytics events when the player starts, changes or ends a level.
#pragma once

#include "features/seasons/boundary.h"
#include "features/seasons/rules/live_ops_event.h"

namespace seasons {

void OnLiveOpsLevelStarted(LiveOpsEvent& event, const LevelReport& report, LiveOpsAnalytics& analytics);
void OnLiveOpsLevelProgressChanged(LiveOpsEvent& event, const LevelReport& report,
                                   LiveOpsAnalytics& analytics);
void OnLevelFinish(LiveOpsEvent& event, const LevelReport& report, LiveOpsAnalytics& analytics);
void OnLevelFailed(LiveOpsEvent& event, const LevelReport& report, LiveOpsAnalytics& analytics);

}  // namespace seasons
