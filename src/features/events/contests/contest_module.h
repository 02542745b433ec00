// A module whose events are contests, see contest_event.h. It follows the configuration: an event that leaves
// it runs on until the next start, and comes back as it was if it is listed again.
//
//   class CrocoQuestController final : public events::ContestModuleOf<CrocoQuestEvent, CrocoMeta> {
//     std::shared_ptr<events::ContestEvent> CreateEventInstance(const MasterConfigEvent& config,
//                                                               events::ContestData::Entry meta) override {
//       return std::make_shared<CrocoQuestEvent>(*this, config, std::move(meta));
//     }
//   };
#pragma once

#include "features/events/contests/contest_data.h"
#include "features/events/event_module.h"

namespace events {

class ContestEvent;

class ContestModule : public EventModule {
 public:
  using EventModule::EventModule;

  void SetEvents(std::span<const MasterConfigEvent> configs) final;
  // The finish popup of the first event that has one for that screen.
  bool TryShowPopup(const Action& onPopupClosed) override;
  bool TryShowPopupOnWinScreen(const Action& onPopupClosed) override;

  ContestData& CommonData() const { return *_data; }  // while it is enabled
  // Awards and all four packages; what is missing is reported.
  bool IsConfigValid(const MasterConfigEvent& config) const;
  virtual Additions StateAdditions() const { return {}; }  // to every report of a state
  void MoveToFullyFinished(ContestEvent& event);           // the last step of its retirement

 protected:
  bool OnInitialize() override;
  virtual std::unique_ptr<ContestData> ReadData() const = 0;
  virtual std::shared_ptr<ContestEvent> CreateEventInstance(const MasterConfigEvent& config,
                                                            ContestData::Entry meta) = 0;
  virtual std::uint32_t SegmentOf(const ContestMeta&) const { return 0; }  // for one that has left the list

 private:
  void CreateEvent(const MasterConfigEvent& config);
  void DiscardPackages(ContestMeta& meta) const;

  std::unique_ptr<ContestData> _data;
};

template <class Event, class Meta>
class ContestModuleOf : public WithEvents<ContestModule, Event> {
 public:
  using WithEvents<ContestModule, Event>::WithEvents;

 private:
  std::unique_ptr<ContestData> ReadData() const final { return std::make_unique<ContestDataOf<Meta>>(*this); }
};

}  // namespace events
