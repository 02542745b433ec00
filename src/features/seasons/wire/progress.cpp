/*
 * Creates and updates the player's event progress and merges it with a synced copy. Custom values
 * are small lists searched from the front, with two shared helpers behind both the syncable and
 * the non-syncable list. Before merging, callers should ask IsNeedToMerge, because Merge itself
 * takes over the synced segment without checking it. The setters and Merge report whether anything
 * changed.
 */
#include "features/seasons/wire/progress.h"

#include <algorithm>
#include <stdexcept>

#include "features/seasons/rules/live_ops_time.h"

namespace seasons {

namespace {
using KeyValues = std::vector<LiveOpsProgressKeyValue>;

// The result points into the vector, so it is valid only until the list is changed. It is null if
// the key is absent, which differs from an entry whose Value is empty.
const LiveOpsProgressKeyValue* FindKeyValue(const KeyValues& values, std::string_view key) {
  if (key.empty()) throw std::invalid_argument("key");
  const auto found = std::ranges::find(values, key, &LiveOpsProgressKeyValue::Key);
  return found == values.end() ? nullptr : &*found;
}

bool SetKeyValue(KeyValues& values, std::string_view key, std::optional<std::string> value) {
  if (key.empty()) throw std::invalid_argument("key");
  const auto existing = std::ranges::find(values, key, &LiveOpsProgressKeyValue::Key);
  if (existing == values.end()) {
    values.push_back({std::string(key), std::move(value)});
    return true;
  }
  // Setting the same value again reports no change. A flag set twice without a value returns true,
  // then false.
  if (existing->Value == value) return false;
  existing->Value = std::move(value);
  return true;
}
}  // namespace

// --- progress in all events

LiveOpsCommonProgress LiveOpsCommonProgress::Create(std::string appVersion, std::string moduleVersion,
                                                    core::LocalTime installDate) {
  const std::int64_t installed = LiveOpsTimeManager::ToLiveOpsLong(installDate);
  // moduleVersion is copied twice, since it fills two fields. CurrentEventId keeps its default,
  // NoEvent.
  return {.InstallDateLong = installed,
          .UpdateModuleDateLong = installed,
          .AppVersion = std::move(appVersion),
          .ModuleVersion = moduleVersion,
          .InstallModuleVersion = moduleVersion};
}

const LiveOpsFinishedEvent* LiveOpsCommonProgress::FindFinishedEvent(int id) const {
  const auto found = std::ranges::find(FinishedEvents, id, &LiveOpsFinishedEvent::Id);
  return found == FinishedEvents.end() ? nullptr : &*found;
}

// --- progress in one event

LiveOpsEventProgress LiveOpsEventProgress::GetStartProgress(int eventId) {
  return {.EventId = std::to_string(eventId)};
}

bool LiveOpsEventProgress::HasImpossibleStartTime() const {
  constexpr base::TimeSpan LargestTimeZoneDifference = base::TimeSpan::FromHours(26);
  const bool hasStarted = State >= LiveOpsEventState::Started;
  const core::LocalTime latestPossibleStart = LiveOpsTimeManager::Now() + LargestTimeZoneDifference;
  // Checking the state first avoids converting the default start time 0, which isn't a date. If it
  // is noon on January 31, a start at 14:00 on February 1 is still accepted, but one at 15:00
  // isn't.
  return hasStarted && LiveOpsTimeManager::FromLiveopsLong(StartTimeLong) > latestPossibleStart;
}

bool LiveOpsEventProgress::SetCustomValue(std::string_view key, std::optional<std::string> value) {
  return SetKeyValue(CustomValues, key, std::move(value));
}

// Unlike GetCustomValue, this doesn't throw for an empty key, so Merge can pass it keys from
// synced data.
bool LiveOpsEventProgress::IsCustomValue(std::string_view key) const {
  return std::ranges::count(CustomValues, key, &LiveOpsProgressKeyValue::Key) > 0;
}

const LiveOpsProgressKeyValue* LiveOpsEventProgress::GetCustomValue(std::string_view key) const {
  return FindKeyValue(CustomValues, key);
}

bool LiveOpsEventProgress::SetNonSyncableCustomValue(std::string_view key, std::optional<std::string> value) {
  return SetKeyValue(NotSyncableCustomValues, key, std::move(value));
}

const LiveOpsProgressKeyValue* LiveOpsEventProgress::GetNonSyncableCustomValue(std::string_view key) const {
  return FindKeyValue(NotSyncableCustomValues, key);
}

bool LiveOpsEventProgress::HasOnBoardingStep(std::string_view step) const {
  return std::ranges::find(CompletedOnBoardingSteps, step) != CompletedOnBoardingSteps.end();
}

// Before the start, progress of another segment can still be adopted. Afterwards the segments must
// match.
bool LiveOpsEventProgress::IsNeedToMerge(const LiveOpsEventProgress& synced) const {
  return State < LiveOpsEventState::Started || Segment == synced.Segment;
}

bool LiveOpsEventProgress::Merge(const LiveOpsEventProgress& synced) {
  const LiveOpsEventProgress previous = *this;
  State = std::max(State, synced.State);
  Segment = synced.Segment;
  // For a key present on both sides the local value wins. A key repeated in the synced list is
  // added once, because the check sees entries already added.
  for (const LiveOpsProgressKeyValue& syncedValue : synced.CustomValues)
    if (!IsCustomValue(syncedValue.Key)) CustomValues.push_back(syncedValue);
  StartTimeLong = std::max(StartTimeLong, synced.StartTimeLong);
  FinishTimeLong = std::max(FinishTimeLong, synced.FinishTimeLong);
  // The pending rewards travel with the stage. With local stage 2 and synced stage 3 both are
  // replaced. At equal stages the local list stays, so rewards already shown here don't return.
  if (synced.EventStage > EventStage) {
    EventStage = synced.EventStage;
    NotVisitedRewards = synced.NotVisitedRewards;
  }
  if (synced.CompletedOnBoardingSteps.size() > CompletedOnBoardingSteps.size())
    CompletedOnBoardingSteps = synced.CompletedOnBoardingSteps;
  return *this != previous;
}

}  // namespace seasons
