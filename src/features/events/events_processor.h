// Owns the modules of all live event types, and passes each module the events of its type from the server's
// list.
#pragma once

#include <set>

#include "features/events/event_module.h"

namespace events {

class EventsProcessor {
 public:
  explicit EventsProcessor(std::span<const std::uint32_t> blockedTypes)
      : _blockedTypes(blockedTypes.begin(), blockedTypes.end()) {}

  void Add(std::unique_ptr<EventModule> module);
  // Returns the modules in this order: holiday, croco quest, team race, book, then the rest in the order in
  // which they were added.
  std::vector<EventModule*> Subs() const;
  std::vector<EventModule*> EnabledModules() const;
  EventModule* GetSub(std::uint32_t eventType) const;  // may be disabled; null if there is none

  void PassEventsToModules(const MasterConfig& config, bool isFromCache) const;
  // Allows or blocks new events of a type. `currentConfig` is the latest list of events, or null.
  void SetSubDisabledNewEventsState(std::uint32_t eventType, bool areNewEventsAllowed,
                                    const MasterConfig* currentConfig);
  void SendAnalyticsInitialAvailability() const;

 private:
  std::vector<MasterConfigEvent> EventsOfType(const MasterConfig& config, std::uint32_t eventType) const;
  void ReportAvailability(const EventModule& module) const;

  std::vector<std::unique_ptr<EventModule>> _modules;
  std::set<std::uint32_t> _blockedTypes;
};

}  // namespace events
