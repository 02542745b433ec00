/*
 * Moves the shared records of contest events between three lists and saves the lists in two files.
 * A new record starts in _current, can pass through _awaitingRemoval once its event is over or
 * unlisted, and ends in _finished, while RestoreRemoved() can bring it back. SaveCommon() covers
 * the first two lists and SaveFinished() the third, so a move into or out of _finished needs both,
 * in an order that leaves the event in at least one file.
 */
#include "features/events/contests/contest_data.h"

#include <algorithm>

#include "base/text.h"
#include "features/events/event_module.h"
#include "features/events/rules/event_time.h"

namespace events {

namespace {
ContestData::RecordPointer FindRecord(const ContestData::List& records, std::uint32_t eventId) {
  const auto found = std::ranges::find(records, eventId, &ContestRecord::EventId);
  return found == records.end() ? nullptr : *found;
}

DataFileSettings ContestFileSettings(const EventModule& module, std::string fileName,
                                     std::string_view subject) {
  return {.Folder = module.SaveFolder(),
          .Name = std::move(fileName),
          .Subject = base::Format("{0}_{1}", module.Info().EventTypeId, subject)};
}
}  // namespace

DataFileSettings CommonFileSettings(const EventModule& module) {
  return ContestFileSettings(module, "common_data", "common_data");
}

DataFileSettings FinishFileSettings(const EventModule& module) {
  return ContestFileSettings(module, "finish_data", "finish_data");
}

DataFileSettings ProgressFileSettings(const EventModule& module, std::uint32_t eventId) {
  return ContestFileSettings(module, base::Format("progresses/{0}", eventId),
                             base::Format("{0}_event_data", eventId));
}

void ContestData::SetFlag(std::uint64_t flags) {
  _flags |= flags;
  SaveCommon();
}

ContestData::RecordPointer ContestData::TryGetMetaData(std::uint32_t eventId) const {
  return FindRecord(_current, eventId);
}

// Doesn't save the new record. Constructing a ContestEvent with it does so, through
// UpdateDuration().
ContestData::RecordPointer ContestData::AddMetaData(const MasterConfigEvent& config) {
  const RecordPointer record = _current.emplace_back(CreateRecord(config));
  record->EventId = config.Meta->EventId;
  record->AnalyticsId = config.Meta->AnalyticsId;
  PackagesOf(*record).Current = config.Packages;
  return record;
}

// Returns false for an event that was merely unlisted. TerminateEvents() moves its record to
// _finished too, but the record still carries RemovedFromConfig.
bool ContestData::IsFullyFinished(std::uint32_t eventId) const {
  if (FindRecord(_current, eventId) || FindRecord(_awaitingRemoval, eventId)) return false;
  const RecordPointer record = FindRecord(_finished, eventId);
  return record && record->GeneralState == GeneralState::Finished &&
         !record->HasFlag(EventFlags::RemovedFromConfig);
}

ContestData::List ContestData::SetRemoved(std::span<const MasterConfigEvent> listedEvents) {
  const auto isListed = [&](const RecordPointer& record) {
    const auto isSameEvent = [&](const auto& config) { return config.Meta->EventId == record->EventId; };
    return std::ranges::any_of(listedEvents, isSameEvent);
  };
  // Moves the unlisted records to the end and keeps the order within both groups. If 1, 2 and 3
  // are current and 2 is unlisted, the list becomes 1, 3, 2. The pointers must be copied before
  // erase() cuts off that tail.
  const auto unlisted = std::ranges::stable_partition(_current, isListed);
  const List unlistedRecords(unlisted.begin(), unlisted.end());
  _current.erase(unlisted.begin(), unlisted.end());
  for (const RecordPointer& record : unlistedRecords) {
    record->Flags |= EventFlags::RemovedFromConfig;
    record->MarkedFinishedDate = LocalUnixTime();
    _awaitingRemoval.push_back(record);
  }
  if (!unlistedRecords.empty()) SaveCommon();
  return unlistedRecords;
}

void ContestData::RestoreRemoved(std::uint32_t eventId) {
  for (List* list : {&_current, &_awaitingRemoval, &_finished}) {
    const RecordPointer record = FindRecord(*list, eventId);
    if (!record) continue;
    // An event that ended without being unlisted stays where it is.
    if (!record->HasFlag(EventFlags::RemovedFromConfig)) return;
    record->Flags &= ~EventFlags::RemovedFromConfig;
    record->MarkedFinishedDate = 0;
    std::erase(*list, record);
    _current.push_back(record);
    // Save the current events first. Otherwise, the event would be in neither file if the game is killed
    // between the two calls.
    SaveCommon();
    if (list == &_finished) SaveFinished();
    return;
  }
}

void ContestData::SoftFinishEvent(const RecordPointer& record) {
  // The check keeps a second call from adding the record twice. The save happens anyway, which
  // also stores changes that the caller made to the record.
  if (std::erase(_current, record) > 0) _awaitingRemoval.push_back(record);
  SaveCommon();
}

void ContestData::TerminateEvent(const RecordPointer& record) {
  std::erase(_current, record);
  std::erase(_awaitingRemoval, record);
  AddFinished(record);
  // If the game is killed between the two saves, the event is in both files, and IsFullyFinished()
  // still returns false because it checks the other lists first.
  SaveFinished();
  SaveCommon();
}

void ContestData::TerminateEvents() {
  if (_awaitingRemoval.empty()) return;
  for (const RecordPointer& record : std::exchange(_awaitingRemoval, {})) AddFinished(record);
  SaveFinished();
  SaveCommon();
}

void ContestData::AddFinished(const RecordPointer& record) {
  // Replaces an older record of the same event, so FindRecord() can't return outdated data.
  std::erase_if(_finished, [&](const RecordPointer& finishedRecord) {
    return finishedRecord->EventId == record->EventId;
  });
  _finished.push_back(record);
}

}  // namespace events
