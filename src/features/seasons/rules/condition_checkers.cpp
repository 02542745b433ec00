/*
 * Turns the requirements of an event into a list of start conditions, one for each requirement
 * that is set. Dates and days since the installation become timers. Tutorial, sessions and levels
 * become conditions that listen to a signal of the app, update the shared progress record and then
 * compare it with the requirement. That record is captured by reference, so it and the signals
 * must outlive the conditions.
 */
#include "features/seasons/rules/condition_checkers.h"

#include "base/scope.h"
#include "features/seasons/host.h"
#include "features/seasons/rules/common_progress.h"

namespace seasons {

namespace {
// Creates a condition that is checked immediately and then, until it is met, each time `signal` is raised.
// Calls `updateProgress` before each check except the first.
core::StartCondition CreateSignalCondition(base::Signal<>& signal, std::function<void()> updateProgress,
                                           std::function<bool()> isMet) {
  return [&signal, updateProgress = std::move(updateProgress),
          isMet = std::move(isMet)](std::function<void()> onReached) {
    // A condition that is already met reports this during the call and needs no subscription, so
    // `onReached` can run before the caller has received the return value.
    if (isMet()) {
      onReached();
      return base::Subscription();
    }
    const auto checkAgain = [updateProgress, isMet, onReached = std::move(onReached)] {
      // The update must come first, or the check would see the values from before this signal.
      updateProgress();
      if (isMet()) onReached();
    };
    return signal.Subscribe(base::CatchExceptions(checkAgain));
  };
}

// Completing the tutorial only counts while the event is waiting to start.
core::StartCondition CreateTutorialCondition(ILiveOpsAppStateSender& appState,
                                             LiveopsEventConditionsMeta& progress) {
  // The flag is not reset here, so a tutorial already recorded in `progress` meets the condition
  // at once.
  return CreateSignalCondition(
      appState.Signals().TutorialComplete, [&progress] { progress.after_completing_tutorial = true; },
      [&progress] { return progress.after_completing_tutorial; });
}

core::StartCondition CreateSessionsCondition(int requiredSessions, ILiveOpsAppStateSender& appState,
                                             LiveopsEventConditionsMeta& progress) {
  // Starts from the app's session number and then counts signals. With 5 sessions required and
  // session 3 running, the second signal raises the count to 5 and meets the condition.
  progress.sessions_since_install = appState.SessionNumber();
  return CreateSignalCondition(
      appState.SessionChanged, [&progress] { ++progress.sessions_since_install; },
      [&progress, requiredSessions] { return progress.sessions_since_install >= requiredSessions; });
}

core::StartCondition CreateLevelsCondition(int requiredLevels, ILiveOpsAppStateSender& appState,
                                           LiveopsEventConditionsMeta& progress) {
  // Here the number is read from the app again at each signal instead of being counted, so it
  // cannot drift from the app's own count.
  progress.levels_need = appState.LevelsComplete();
  return CreateSignalCondition(
      appState.Signals().NotLiveOpsLevelComplete,
      [&progress, &appState] { progress.levels_need = appState.LevelsComplete(); },
      [&progress, requiredLevels] { return progress.levels_need >= requiredLevels; });
}
}  // namespace

// Requirements that are unset or 0 add nothing, so the list can be empty. The required numbers are
// copied into the conditions; only `progress` is kept by reference.
std::vector<core::StartCondition> GetSelectionCheckers(const LiveopsEventConditionsMeta& requirements,
                                                       LiveopsEventConditionsMeta& progress,
                                                       const LiveOpsEventInitializationData& services) {
  ILiveOpsAppStateSender& appState = services.AppState;
  std::vector<core::StartCondition> startConditions;
  if (const auto start = requirements.GetStartDate())
    startConditions.push_back(core::AtTime(services.Timers, *start));
  if (requirements.after_completing_tutorial)
    startConditions.push_back(CreateTutorialCondition(appState, progress));
  // Counts from the install date in the common progress, which can be earlier than the one on this
  // device after a merge with synced data.
  if (const int days = requirements.days_since_install; days > 0)
    startConditions.push_back(
        core::AtTime(services.Timers, core::DaysAfterInstall(services.CommonProgress.InstallDate(), days)));
  if (const int sessions = requirements.sessions_since_install; sessions > 0)
    startConditions.push_back(CreateSessionsCondition(sessions, appState, progress));
  if (const int levels = requirements.levels_need; levels > 0)
    startConditions.push_back(CreateLevelsCondition(levels, appState, progress));
  return startConditions;
}

}  // namespace seasons
