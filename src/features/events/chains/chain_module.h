// Base class for modules whose events are chains of levels (see chain_event.h). It saves the last state of
// each event, so that an event that has ended doesn't start again.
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

// Returns true if the player has won a level of this event and has then set the device clock back to before
// its start. The server may not list the event again until its start time comes.
bool IsWonAhead(const ChainProgress& progress);

// What differs between the modules.
struct ChainRules {
  // Precedes the names of records in error reports, for example "Vardimont.Events.BookStory".
  std::string_view RecordsNamespace;
  std::string_view BannerSubject;  // named in reports about an invalid banner package
  std::string_view ResourcesSubject;
  // An active event that is no longer listed continues until the next start of the game.
  bool OutlivesConfig = false;
  // If true, a changed configuration is applied only if its UpdatedAtUnix is newer.
  bool MergesOnlyNewerConfig = false;
  bool ChecksFreeSpace = false;  // before each record is written
  // If false, the packages are downloaded again whenever the version of the module has changed.
  bool KeepsPackagesOfOtherVersions = false;
  // If true, the balance is read as soon as the event starts. Otherwise it is read after the next download.
  bool SetsBalanceAtStart = false;
  // Deletes the levels package if its balance is invalid, so that it is downloaded again.
  bool RemovesInvalidBalance = false;
  // Reports a state to analytics when a finished event is removed after two days.
  bool ReportsLateEnd = false;
  // After a tap on the banner, waits for the download even if the device is offline.
  bool TriesWhenOffline = false;
};

class ChainModule : public EventModule {
 public:
  ChainModule(EventsController& framework, const ModuleInfo& info, const ChainRules& rules)
      : EventModule(framework, info), _rules(rules) {}

  void SetEvents(std::span<const MasterConfigEvent> configs) final;
  void SetStoredEvents(std::span<const MasterConfigEvent> configs) final;
  std::vector<std::uint32_t> GetCachedEvents() const final;  // ids of the active events

  const ChainRules& Rules() const { return _rules; }
  void SaveCommon() const { _common->Save(); }
  void OnStateChanged(const ChainEvent& event);
  // Saves that an event has ended. Delete its packages before this call, because the next start of the game
  // ignores events that have ended. Delete its progress after this call: if the game were killed in between,
  // the event would otherwise start again.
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
  void RemoveUnlistedEvent(const CachedEventPersistantData& cached, const MasterConfigEvent& config);
  void CreateOrUpdateEvent(const MasterConfigEvent& config);

  const ChainRules _rules;
  std::unique_ptr<IDataFile<ChainCommonData>> _common;
  bool _isFirstSetEvents = true;
};

// `Event` derives from ChainEventOf. Its definition must be included before the module class is declared.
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
