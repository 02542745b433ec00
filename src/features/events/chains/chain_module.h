// Base class for modules whose events are a series of levels (see chain_event.h). Creates the events that the
// server lists, and deletes the data of those that it no longer lists.
//
//   class BookController final : public events::ChainModuleOf<BookEvent, BookCommonData> {
//     std::shared_ptr<events::ChainEvent> CreateEventInstance(const MasterConfigEvent& config) override {
//       return std::make_shared<BookEvent>(*this, config);
//     }
//   };
#pragma once

#include "features/events/chains/chain_data.h"
#include "features/events/event_module.h"

namespace events {

class ChainEvent;

// Returns true if the player has won a level of an event that hasn't started yet. This happens if they set
// the device clock back.
bool WasClockSetBack(const ChainProgress& progress);

// Settings for one type of event, such as the story book.
struct ChainRules {
  ChainFileRules Files;
  std::string_view BannerSubject;  // the subject of error reports about the banner package
  std::string_view ResourcesSubject;
  // If true, an active event that the server no longer lists continues until the next launch.
  bool ContinuesWhenUnlisted = false;
  // If true, a changed configuration only reschedules an event if the new UpdatedAtUnix is later.
  bool AppliesOnlyNewerConfig = false;
  // If true, the level configuration is read as soon as the event starts.
  bool SetsBalanceAtStart = false;
  // If true, a levels package with an invalid level configuration is deleted, so that it is downloaded again.
  bool RemovesInvalidBalance = false;
  // If true, the end of the event is reported to analytics again when the event is removed two days later.
  bool ReportsLateEnd = false;
};

class ChainModule : public WithTypedEvents<EventModule, ChainEvent> {
 public:
  ChainModule(EventsController& framework, const ModuleInfo& info, const ChainRules& rules)
      : WithTypedEvents(framework, info), _rules(rules) {}

  void SetEvents(std::span<const MasterConfigEvent> configs) final;
  void SetEventsFromCache(std::span<const MasterConfigEvent> listedEvents) final;
  std::vector<std::uint32_t> GetCachedEvents() const final;  // ids of the active events
  bool HasOutdatedPackages() const override { return SavedVersion() != Info().Version; }

  const ChainRules& Rules() const { return _rules; }
  ChainData& Data() const { return *_data; }  // only valid while the module is enabled
  // Returns true if the tutorial was never shown for this type of event, and saves that it is shown now.
  bool BeginFirstTutorial();

  // --- called by events
  using EventModule::RemoveInstance;
  // Deletes everything that is stored for an event except `finalState`.
  void DeleteEventData(std::uint32_t eventId, ChainState finalState, IDataFile<ChainPackagesData>& packages,
                       IDataFile<ChainProgress>& progress) const;

 protected:
  void OnInitialize() override { _data = OpenData(); }
  virtual std::unique_ptr<ChainData> OpenData() const = 0;
  virtual std::shared_ptr<ChainEvent> CreateEventInstance(const MasterConfigEvent& config) = 0;
  // Returns the version of the module that last saved its data, or an empty string if there is no data.
  const std::string& SavedVersion() const { return _data->Common().Data().Version; }

 private:
  // Returns the event's saved configuration, unless the event has ended or was no longer listed by the
  // server.
  std::optional<MasterConfigEvent> FindConfigToContinue(const CachedEventPersistantData& savedEvent) const;
  bool HasAllPackages(const MasterConfigEvent& config) const;
  void CleanUpAtStartup(std::span<const MasterConfigEvent> listedEvents);
  void CleanUpSavedEvent(const CachedEventPersistantData& savedEvent, bool isListed);
  void ResetPackages(std::uint32_t eventId);
  void DeleteUnlistedEvent(const CachedEventPersistantData& savedEvent, const MasterConfigEvent& savedConfig,
                           IDataFile<ChainProgress>& progress);
  void CreateOrUpdateEvent(const MasterConfigEvent& config);

  const ChainRules _rules;
  std::unique_ptr<ChainData> _data;
  bool _isFirstSetEvents = true;
};

// `Event` must derive from ChainEventOf, and must be defined before the module class.
template <class Event, class CommonRecord>
class ChainModuleOf : public WithTypedEvents<ChainModule, Event> {
 public:
  using WithTypedEvents<ChainModule, Event>::WithTypedEvents;

  // Call SaveCommon() after changing the data.
  CommonRecord& CommonData() const { return static_cast<CommonRecord&>(this->Data().Common().Data()); }
  void SaveCommon() const { this->Data().Common().Save(); }

 private:
  std::unique_ptr<ChainData> OpenData() const final {
    return std::make_unique<ChainDataOf<Event, CommonRecord>>(*this, this->Rules().Files);
  }
};

}  // namespace events
