// Base class for modules whose events are contests (see contest_event.h). An event that disappears from the
// server's list continues until the next launch.
//
//   class CrocoQuestController final : public events::ContestModuleOf<CrocoQuestEvent, CrocoMeta> {
//     std::shared_ptr<events::ContestEvent> CreateEventInstance(
//         const MasterConfigEvent& config, events::ContestData::RecordPointer record) override {
//       return std::make_shared<CrocoQuestEvent>(*this, config, std::move(record));
//     }
//   };
#pragma once

#include "features/events/contests/contest_data.h"
#include "features/events/event_module.h"

namespace events {

class ContestEvent;

class ContestModule : public WithTypedEvents<EventModule, ContestEvent> {
 public:
  using WithTypedEvents::WithTypedEvents;

  void SetEvents(std::span<const MasterConfigEvent> configs) final;
  // These functions look for the first event whose final popup is due, and show the popup in the menu or on
  // the win screen.
  bool TryShowPopup(const Action& onPopupClosed) override;
  bool TryShowPopupOnWinScreen(const Action& onPopupClosed) override;

  ContestData& CommonData() const { return *_data; }  // only valid while the module is enabled
  // Checks that the server's entry for an event has awards and all four packages. If anything is missing,
  // reports it and returns false.
  bool IsConfigValid(const MasterConfigEvent& config) const;
  // Returns extra parameters for the analytics events that report an event's state.
  virtual Additions StateAdditions() const { return {}; }
  void MoveToFullyFinished(ContestEvent& event);  // called when the event is retired

 protected:
  void OnInitialize() override;
  virtual std::unique_ptr<ContestData> ReadData() const = 0;
  virtual std::shared_ptr<ContestEvent> CreateEventInstance(const MasterConfigEvent& config,
                                                            ContestData::RecordPointer record) = 0;
  // Returns the player's group (segment) in an event that is no longer listed.
  virtual std::uint32_t SegmentOf(const ContestRecord&) const { return 0; }

 private:
  void RemoveOldEvents();  // those that were over or no longer listed in the last session
  void ReportDisappeared(const ContestRecord& record) const;
  void CreateEvent(const MasterConfigEvent& config);
  void DiscardPackages(ContestRecord& record) const;

  std::unique_ptr<ContestData> _data;
};

template <class Event, class EventRecord>
class ContestModuleOf : public WithTypedEvents<ContestModule, Event> {
 public:
  using WithTypedEvents<ContestModule, Event>::WithTypedEvents;

 private:
  std::unique_ptr<ContestData> ReadData() const final {
    return std::make_unique<ContestDataOf<EventRecord>>(*this);
  }
};

}  // namespace events
