// Keeps the modules in their order, and splits each configuration among them.
#pragma once

#include <set>

#include "features/events/event_module.h"

namespace events {

class EventsProcessor {
 public:
  explicit EventsProcessor(std::span<const std::uint32_t> blockedTypes)
      : _blocked(blockedTypes.begin(), blockedTypes.end()) {}

  void Add(std::unique_ptr<EventModule> module);
  // Holiday, croco quest, team race, book, then any others as they were added.
  std::vector<EventModule*> Subs() const;
  std::vector<EventModule*> EnabledSubs() const;
  EventModule* GetSub(std::uint32_t eventType) const;  // enabled or not

  void Deliver(const MasterConfig& config, bool isStored) const;
  // Events of a blocked type arrive with a start condition that is never met. `current` may be none.
  void SetSubDisabledNewEventsState(std::uint32_t eventType, bool isEnabled, const MasterConfig* current);
  void SendAnalyticsInitialAvailability() const;

 private:
  std::vector<MasterConfigEvent> EventsOf(const MasterConfig& config, std::uint32_t eventType) const;
  void ReportAvailability(const EventModule& module) const;

  std::vector<std::unique_ptr<EventModule>> _modules;
  std::set<std::uint32_t> _blocked;
};

}  // namespace events
