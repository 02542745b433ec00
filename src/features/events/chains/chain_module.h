// A module whose events are chains, see chain_event.h. It remembers the last state of every event it has
// seen, so that one that is over never begins again.
//
//   class BookController final : public events::ChainModuleOf<BookEvent, BookCommonData> {
//     std::shared_ptr<events::ChainEvent> CreateEventInstance(const MasterConfigEvent& config) override {
//       return std::make_shared<BookEvent>(*this, config);
//     }
//   };
#pragma once

#include "features/events/chains/chain_records.h"
#include "features/events/event_module.h"
#include "features/events/rules/data_file.h"

namespace events {

class ChainEvent;

// The player has won in this event, and then the clock was set back. Servers that go by it don't list the
// event until its time comes.
bool IsWonAhead(const ChainProgress& progress);

// Where the modules differ.
struct ChainRules {
  std::string_view RecordsNamespace;  // before a record's name in reports: "Vardimont.Events.BookStory"
  std::string_view BannerSubject;     // of reports about that package
  std::string_view ResourcesSubject;
  bool OutlivesConfig = false;  // a running event that is no longer listed goes on until the next start
  bool MergesOnlyNewerConfig = false;         // by UpdatedAtUnix; else whenever its meta differs
  bool ChecksFreeSpace = false;               // before each write
  bool KeepsPackagesOfOtherVersions = false;  // else any other version of the module fetches all anew
  bool SetsBalanceAtStart = false;            // else not before the next download has ended
  bool RemovesInvalidBalance = false;         // its package, to fetch it again
  bool ReportsLateEnd = false;                // as a state, when a finished event has waited its two days
  bool TriesWhenOffline = false;              // a tap on its banner waits for the download even then
};

class ChainModule : public EventModule {
 public:
  ChainModule(EventsController& framework, const ModuleInfo& info, const ChainRules& rules)
      : EventModule(framework, info), _rules(rules) {}

  void SetEvents(std::span<const MasterConfigEvent> configs) final;
  void SetStoredEvents(std::span<const MasterConfigEvent> configs) final;
  std::vector<std::uint32_t> GetCachedEvents() const final;  // the active ones

  const ChainRules& Rules() const { return _rules; }
  void SaveCommon() const { _common->Save(); }
  void OnStateChanged(const ChainEvent& event);
  // Once its packages are deleted, for no later start looks at an event that is over. Its progress goes last:
  // without it the event would begin anew.
  void StoreEnd(const ChainEvent& event);

  template <class Record, class Base = Record>
  std::unique_ptr<DataFile<Record, Base>> OpenFile(std::string name) const {
    return std::make_unique<DataFile<Record, Base>>(
        FileSettings(std::move(name), serialization::Record<Record>::Info.name));
  }
  virtual std::unique_ptr<IDataFile<ChainProgress>> OpenProgress(std::uint32_t eventId) const = 0;
  virtual std::unique_ptr<IDataFile<ChainPackagesData>> OpenPackages(std::uint32_t eventId) const = 0;
  void DiscardPackages(const ChainPackagesData& packages) const;

 protected:
  bool OnInitialize() override;
  virtual std::shared_ptr<ChainEvent> CreateEventInstance(const MasterConfigEvent& config) = 0;
  virtual std::unique_ptr<IDataFile<ChainCommonData>> OpenCommon() const = 0;
  ChainCommonData& Common() const { return _common->Data(); }

 private:
  DataFileSettings FileSettings(std::string name, std::string_view recordName) const;
  std::unique_ptr<DataFile<EventConfigData>> OpenConfig(std::uint32_t eventId) const;
  std::optional<ChainState> CachedState(std::uint32_t eventId) const;
  void CacheState(std::uint32_t eventId, ChainState state);
  bool HasAllPackages(const MasterConfigEvent& config) const;
  bool HasOutdatedPackages() const;
  void CleanUpAtStart(std::span<const MasterConfigEvent> listed);
  void Forget(const CachedEventPersistantData& cached, const MasterConfigEvent& config);
  void CreateOrUpdateEvent(const MasterConfigEvent& config);

  const ChainRules _rules;
  std::unique_ptr<IDataFile<ChainCommonData>> _common;
  bool _isFirstSetEvents = true;
};

// The Event is a ChainEventOf, and complete where the module's class is declared.
template <class Event, class CommonRecord>
class ChainModuleOf : public WithEvents<ChainModule, Event> {
 public:
  using WithEvents<ChainModule, Event>::WithEvents;

  CommonRecord& CommonData() const { return static_cast<CommonRecord&>(this->Common()); }

 private:
  std::unique_ptr<IDataFile<ChainCommonData>> OpenCommon() const final {
    return this->template OpenFile<CommonRecord, ChainCommonData>("common_data");
  }
  std::unique_ptr<IDataFile<ChainProgress>> OpenProgress(std::uint32_t eventId) const final {
    return this->template OpenFile<typename Event::ProgressRecord, ChainProgress>("events/" +
                                                                                  std::to_string(eventId));
  }
  std::unique_ptr<IDataFile<ChainPackagesData>> OpenPackages(std::uint32_t eventId) const final {
    return this->template OpenFile<typename Event::PackagesRecord, ChainPackagesData>(
        "events/event_packages/" + std::to_string(eventId));
  }
};

}  // namespace events
