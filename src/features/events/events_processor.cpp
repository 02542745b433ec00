#include "features/events/events_processor.h"

#include <algorithm>

#include "features/events/rules/start_conditions.h"

namespace events {

namespace {
// The order in which modules are called. If several modules have a popup to show, the first one shows it.
constexpr std::uint32_t ModuleOrder[]{EventCoreType::PreparationForHoliday, EventCoreType::CrocoQuest,
                                      EventCoreType::TeamRace, EventCoreType::StoryBook};

std::string_view FindConfigError(const MasterConfigEvent& event) {
  if (!event.Meta) return "event's meta is null";
  return event.Meta->EventId == 0 ? "event's id is 0" : "";
}

void PreventStart(MasterConfigEvent& event) {
  constexpr std::uint32_t ignoredValue = 0;
  event.Meta->StartConditions[StartConditionId::ImpossibleToLaunch] = ignoredValue;
}
}  // namespace

void EventsProcessor::Add(std::unique_ptr<EventModule> module) {
  if (GetSub(module->Info().EventTypeId)) throw std::logic_error("two modules have the same event type");
  _modules.push_back(std::move(module));
  std::ranges::stable_sort(_modules, {}, [](const auto& sortedModule) {
    return std::ranges::find(ModuleOrder, sortedModule->Info().EventTypeId);
  });
}

std::vector<EventModule*> EventsProcessor::Subs() const {
  std::vector<EventModule*> modules;
  for (const auto& module : _modules) modules.push_back(module.get());
  return modules;
}

std::vector<EventModule*> EventsProcessor::EnabledModules() const {
  std::vector<EventModule*> modules = Subs();
  std::erase_if(modules, [](const EventModule* module) { return !module->IsEnabled(); });
  return modules;
}

EventModule* EventsProcessor::GetSub(std::uint32_t eventType) const {
  for (const auto& module : _modules)
    if (module->Info().EventTypeId == eventType) return module.get();
  return nullptr;
}

std::vector<MasterConfigEvent> EventsProcessor::EventsOfType(const MasterConfig& config,
                                                             std::uint32_t eventType) const {
  std::vector<MasterConfigEvent> events;
  for (const MasterConfigEvent& event : config.Content) {
    if (!FindConfigError(event).empty() || event.Meta->EventType != eventType) continue;
    events.push_back(event);
    if (_blockedTypes.contains(eventType)) PreventStart(events.back());
  }
  return events;
}

void EventsProcessor::PassEventsToModules(const MasterConfig& config, bool isFromCache) const {
  if (_modules.empty()) return;
  for (const MasterConfigEvent& event : config.Content)
    if (const std::string_view error = FindConfigError(event); !error.empty())
      analytics::GameHandledExceptionInternal("config", ExceptionReason::invalid_value, {}, error);
  const auto passEvents = [&](EventModule& module) {
    const auto events = EventsOfType(config, module.Info().EventTypeId);
    if (isFromCache)
      module.SetEventsFromCache(events);
    else
      module.SetEvents(events);
  };
  for (EventModule* module : EnabledModules()) base::CatchExceptions(passEvents)(*module);
}

void EventsProcessor::SetSubDisabledNewEventsState(std::uint32_t eventType, bool areNewEventsAllowed,
                                                   const MasterConfig* currentConfig) {
  const bool wereAllowed = !_blockedTypes.contains(eventType);
  if (areNewEventsAllowed == wereAllowed) return;
  if (areNewEventsAllowed)
    _blockedTypes.erase(eventType);
  else
    _blockedTypes.insert(eventType);
  EventModule* module = GetSub(eventType);
  if (!module) return;
  ReportAvailability(*module);
  if (!module->IsEnabled() || !currentConfig) return;
  if (const auto events = EventsOfType(*currentConfig, eventType); !events.empty()) module->SetEvents(events);
}

void EventsProcessor::SendAnalyticsInitialAvailability() const {
  for (const auto& module : _modules) ReportAvailability(*module);
}

void EventsProcessor::ReportAvailability(const EventModule& module) const {
  const ModuleInfo& info = module.Info();
  analytics::AvailabilityChanged(info.EventTypeName, info.Version, module.IsEnabled(),
                                 !_blockedTypes.contains(info.EventTypeId));
}

}  // namespace events
