// The saved records of one module's contest events (see contest_event.h), in three lists:
//
//   CachedEvents()      current events
//   PreRemovedEvents()  events that are over or no longer listed by the server; their packages are deleted at
//                       the next start of the game
//   FinishedEvents()    events whose packages have been deleted
#pragma once

#include <memory>

#include "features/events/contests/contest_records.h"
#include "features/events/rules/data_file.h"

namespace events {

class EventModule;

DataFileSettings CommonFile(const EventModule& module);
DataFileSettings FinishFile(const EventModule& module);
DataFileSettings ProgressFile(const EventModule& module, std::uint32_t eventId);

class ContestData {
 public:
  using Entry = std::shared_ptr<ContestMeta>;  // shared with the event object, which modifies it directly
  using List = std::vector<Entry>;
  virtual ~ContestData() = default;

  bool HasFlag(std::uint64_t flags) const { return (_flags & flags) == flags; }  // see CommonFlags
  void SetFlag(std::uint64_t flags);                                             // also saves the records
  virtual void SaveCommon() = 0;
  virtual void SaveFinished() = 0;
  virtual EventPackages& PackagesOf(ContestMeta& meta) const = 0;

  const List& CachedEvents() const { return _cached; }
  const List& PreRemovedEvents() const { return _preRemoved; }
  const List& FinishedEvents() const { return _finished; }

  Entry TryGetMetaData(std::uint32_t eventId) const;  // searches only CachedEvents(); may return null
  Entry AddMetaData(const MasterConfigEvent& config);
  bool IsFullyFinished(std::uint32_t eventId) const;
  // Moves the current events that aren't in `listed` to PreRemovedEvents(), marks them as no longer listed,
  // and returns them.
  List SetRemoved(std::span<const MasterConfigEvent> listed);
  // Makes an event current again if it was marked as no longer listed.
  void RestoreRemoved(std::uint32_t eventId);
  // Moves the event to PreRemovedEvents().
  void SoftFinishEvent(const Entry& meta);
  // Ends an event permanently. Delete its packages first: after a restart, the game ignores the event and
  // would never delete them.
  void TerminateEvent(const Entry& meta);
  void TerminateEvents();  // ends all PreRemovedEvents() permanently

 protected:
  virtual Entry NewEntry(const MasterConfigEvent& config) const = 0;

  List _cached;
  List _preRemoved;
  List _finished;
  std::uint64_t _flags = 0;

 private:
  void AddFinished(const Entry& meta);
};

// If the record type `Meta` has a member MasterConfig, the event's entry in the server's list is stored
// there.
template <class Meta>
class ContestDataOf final : public ContestData {
 public:
  explicit ContestDataOf(const EventModule& module)
      : _common(CommonFile(module)), _finish(FinishFile(module)) {
    _cached = ToList(_common.Data().CachedEvents);
    _preRemoved = ToList(_common.Data().PreRemovedEvents);
    _finished = ToList(_finish.Data().FinishedEvents);
    _flags = _common.Data().Flags;
  }

  void SaveCommon() override {
    _common.Data() = {{}, ToRecords(_cached), ToRecords(_preRemoved), _flags};
    _common.Save();
  }
  void SaveFinished() override {
    _finish.Data() = {ToRecords(_finished)};
    _finish.Save();
  }
  EventPackages& PackagesOf(ContestMeta& meta) const override {
    return static_cast<Meta&>(meta).PackagesData;
  }

 private:
  Entry NewEntry([[maybe_unused]] const MasterConfigEvent& config) const override {
    auto meta = std::make_shared<Meta>();
    if constexpr (requires { meta->MasterConfig; }) meta->MasterConfig = config;
    return meta;
  }
  static List ToList(const std::vector<Meta>& records) {
    List list;
    for (const Meta& each : records) list.push_back(std::make_shared<Meta>(each));
    return list;
  }
  static std::vector<Meta> ToRecords(const List& list) {
    std::vector<Meta> records;
    for (const Entry& each : list) records.push_back(static_cast<const Meta&>(*each));
    return records;
  }

  DataFile<ContestCommonData<Meta>> _common;
  DataFile<ContestFinishData<Meta>> _finish;
};

}  // namespace events
