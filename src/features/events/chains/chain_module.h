// Base class for modules whose events are a series of levels (see chain_event.h). Saves the last state of
// each event, so that an event doesn't start again after its end.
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

// Returns true if the player has won a level of an event that hasn't started yet. This happens if they set
// the device clock back.
bool WasClockSetBack(const ChainProgress& progress);

// Settings for one type of event, such as the story book.
struct ChainRules {
  // Prefix for the names of records in error reports, such as "Vardimont.Events.BookStory".
  std::string_view RecordsNamespace;
  std::string_view BannerSubject;  // the subject of error reports about the banner package
  std::string_view ResourcesSubject;
  // If true, an active event that the server no longer lists continues until the next launch.
  bool ContinuesWhenUnlisted = false;
  // If true, a changed configuration only reschedules an event if the new UpdatedAtUnix is later.
  bool AppliesOnlyNewerConfig = false;
  bool ChecksFreeSpace = false;  // before each record is written
  // If false, all packages are downloaded again when the module's version has changed.
  bool KeepsPackagesOfOtherVersions = false;
  // If true, the level configuration is read as soon as the event starts.
  bool SetsBalanceAtStart = false;
  // If true, a levels package with an invalid level configuration is deleted, so that it is downloaded again.
  bool RemovesInvalidBalance = false;
  // If true, the end of the event is reported to analytics again when the event is removed two days later.
  bool ReportsLateEnd = false;
  // If true, the game waits for missing packages after a tap on the banner, even offline.
  bool WaitsForDownloadWhenOffline = false;
};

class ChainModule : public WithTypedEvents<EventModule, ChainEvent> {
 public:
  ChainModule(EventsController& framework, const ModuleInfo& info, const ChainRules& rules)
      : WithTypedEvents(framework, info), _rules(rules) {}

  void SetEvents(std::span<const MasterConfigEvent> configs) final;
  void SetEventsFromCache(std::span<const MasterConfigEvent> listedEvents) final;
  std::vector<std::uint32_t> GetCachedEvents() const final;  // ids of the active events
  bool HasOutdatedPackages() const final;

  const ChainRules& Rules() const { return _rules; }
  void SaveCommon() const { _common->Save(); }
  // Returns true if the tutorial was never shown for this type of event, and saves that it is shown now.
  bool BeginFirstTutorial();
  void SaveStateOrRemove(const ChainEvent& event);
  // Marks an event as ended. Delete its packages first, because nothing would delete them later. Delete its
  // progress only afterwards, because the event could otherwise start again.
  void SaveEventEnd(const ChainEvent& event);

  template <class Record, class Base = Record>
  std::unique_ptr<DataFile<Record, Base>> OpenFile(std::string name) const {
    return std::make_unique<DataFile<Record, Base>>(
        MakeFileSettings(std::move(name), serialization::Record<Record>::Info.name));
  }
  virtual std::unique_ptr<IDataFile<ChainProgress>> OpenProgressFile(std::uint32_t eventId) const = 0;
  virtual std::unique_ptr<IDataFile<ChainPackagesData>> OpenPackagesFile(std::uint32_t eventId) const = 0;

 protected:
  void OnInitialize() override { _common = OpenCommonFile(); }
  virtual std::shared_ptr<ChainEvent> CreateEventInstance(const MasterConfigEvent& config) = 0;
  virtual std::unique_ptr<IDataFile<ChainCommonData>> OpenCommonFile() const = 0;
  ChainCommonData& SavedModuleData() const { return _common->Data(); }

 private:
  DataFileSettings MakeFileSettings(std::string name, std::string_view recordName) const;
  std::unique_ptr<DataFile<EventConfigData>> OpenConfigFile(std::uint32_t eventId) const;
  std::optional<ChainState> FindSavedState(std::uint32_t eventId) const;
  // Returns the event's saved configuration, unless the event has ended or was no longer listed by the
  // server.
  std::optional<MasterConfigEvent> FindConfigToContinue(const CachedEventPersistantData& savedEvent) const;
  void SaveEventState(std::uint32_t eventId, ChainState state);
  bool HasAllPackages(const MasterConfigEvent& config) const;
  void CleanUpAtStartup(std::span<const MasterConfigEvent> listedEvents);
  void CleanUpSavedEvent(const CachedEventPersistantData& savedEvent, bool isListed);
  void ResetPackages(std::uint32_t eventId);
  void DeleteUnlistedEvent(const CachedEventPersistantData& savedEvent, const MasterConfigEvent& savedConfig);
  void CreateOrUpdateEvent(const MasterConfigEvent& config);
  void SaveChangedConfig(const MasterConfigEvent& config);

  const ChainRules _rules;
  std::unique_ptr<IDataFile<ChainCommonData>> _common;
  bool _isFirstSetEvents = true;
};

// `Event` must derive from ChainEventOf, and must be defined before the module class.
template <class Event, class CommonRecord>
class ChainModuleOf : public WithTypedEvents<ChainModule, Event> {
 public:
  using WithTypedEvents<ChainModule, Event>::WithTypedEvents;

  CommonRecord& CommonData() const { return static_cast<CommonRecord&>(this->SavedModuleData()); }

 private:
  std::unique_ptr<IDataFile<ChainCommonData>> OpenCommonFile() const final {
    return this->template OpenFile<CommonRecord, ChainCommonData>("common_data");
  }
  std::unique_ptr<IDataFile<ChainProgress>> OpenProgressFile(std::uint32_t eventId) const final {
    return this->template OpenFile<typename Event::ProgressRecord, ChainProgress>("events/" +
                                                                                  std::to_string(eventId));
  }
  std::unique_ptr<IDataFile<ChainPackagesData>> OpenPackagesFile(std::uint32_t eventId) const final {
    return this->template OpenFile<typename Event::PackagesRecord, ChainPackagesData>(
        "events/event_packages/" + std::to_string(eventId));
  }
};

}  // namespace events
