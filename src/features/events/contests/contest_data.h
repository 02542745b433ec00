// The saved data of all contest events of one type (see contest_event.h), in three lists:
//
//   CachedEvents()      current events
//   PreRemovedEvents()  events that are over or no longer listed by the server; their packages are deleted on
//                       the next launch
//   FinishedEvents()    events whose packages have been deleted
#pragma once

#include <memory>

#include "features/events/contests/contest_records.h"
#include "features/events/rules/data_file.h"

namespace events {

class EventModule;

DataFileSettings CommonFileSettings(const EventModule& module);
DataFileSettings FinishFileSettings(const EventModule& module);
DataFileSettings ProgressFileSettings(const EventModule& module, std::uint32_t eventId);

class ContestData {
 public:
  using RecordPointer = std::shared_ptr<ContestRecord>;  // shared with the event object, which modifies it
  using List = std::vector<RecordPointer>;
  virtual ~ContestData() = default;

  bool HasFlag(std::uint64_t flags) const { return (_flags & flags) == flags; }  // see CommonFlags
  void SetFlag(std::uint64_t flags);                                             // also saves the records
  virtual void SaveCommon() = 0;
  virtual void SaveFinished() = 0;
  virtual EventPackages& PackagesOf(ContestRecord& record) const = 0;

  const List& CachedEvents() const { return _current; }
  const List& PreRemovedEvents() const { return _awaitingRemoval; }
  const List& FinishedEvents() const { return _finished; }

  RecordPointer TryGetMetaData(std::uint32_t eventId) const;  // searches only CachedEvents(); may return null
  RecordPointer AddMetaData(const MasterConfigEvent& config);
  bool IsFullyFinished(std::uint32_t eventId) const;
  // Moves the current events that aren't in `listedEvents` to PreRemovedEvents(), and returns them.
  List SetRemoved(std::span<const MasterConfigEvent> listedEvents);
  // Makes an event current again after SetRemoved().
  void RestoreRemoved(std::uint32_t eventId);
  // Moves the event to PreRemovedEvents().
  void SoftFinishEvent(const RecordPointer& record);
  // Ends an event permanently. Delete its packages first, because they would remain on the device otherwise.
  void TerminateEvent(const RecordPointer& record);
  void TerminateEvents();  // moves all PreRemovedEvents() to FinishedEvents()

 protected:
  virtual RecordPointer CreateRecord(const MasterConfigEvent& config) const = 0;

  List _current;
  List _awaitingRemoval;
  List _finished;
  std::uint64_t _flags = 0;

 private:
  void AddFinished(const RecordPointer& record);
};

// If the record type `EventRecord` has a member MasterConfig, the event's entry in the server's list is
// stored there.
template <class EventRecord>
class ContestDataOf final : public ContestData {
 public:
  explicit ContestDataOf(const EventModule& module)
      : _common(CommonFileSettings(module)), _finish(FinishFileSettings(module)) {
    _current = ToList(_common.Data().CachedEvents);
    _awaitingRemoval = ToList(_common.Data().PreRemovedEvents);
    _finished = ToList(_finish.Data().FinishedEvents);
    _flags = _common.Data().Flags;
  }

  void SaveCommon() override {
    _common.Data() = {{}, ToRecords(_current), ToRecords(_awaitingRemoval), _flags};
    _common.Save();
  }
  void SaveFinished() override {
    _finish.Data() = {ToRecords(_finished)};
    _finish.Save();
  }
  EventPackages& PackagesOf(ContestRecord& record) const override {
    return static_cast<EventRecord&>(record).PackagesData;
  }

 private:
  RecordPointer CreateRecord([[maybe_unused]] const MasterConfigEvent& config) const override {
    auto record = std::make_shared<EventRecord>();
    if constexpr (requires { record->MasterConfig; }) record->MasterConfig = config;
    return record;
  }
  static List ToList(const std::vector<EventRecord>& records) {
    List list;
    for (const EventRecord& record : records) list.push_back(std::make_shared<EventRecord>(record));
    return list;
  }
  static std::vector<EventRecord> ToRecords(const List& list) {
    std::vector<EventRecord> records;
    for (const RecordPointer& record : list) records.push_back(static_cast<const EventRecord&>(*record));
    return records;
  }

  DataFile<ContestCommonData<EventRecord>> _common;
  DataFile<ContestFinishData<EventRecord>> _finish;
};

}  // namespace events
