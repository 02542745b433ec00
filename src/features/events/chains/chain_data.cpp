#include "features/events/chains/chain_data.h"

#include <algorithm>

#include "base/text.h"
#include "features/events/event_module.h"
#include "platform/services/vard_utils.h"

namespace events {

DataFileSettings ChainData::FileSettings(std::string name, std::string_view recordName) const {
  DataFileSettings settings{.Folder = _module.SaveFolder(),
                            .Name = std::move(name),
                            .Subject = base::Format("{0}.{1}", _rules.RecordsNamespace, recordName),
                            .Module = _module.Meta(),
                            .EmptyFileReason = ExceptionReason::no_data,
                            .ParseErrorMessage = "parse result is null"};
  if (_rules.ChecksFreeSpace)
    settings.GetFreeBytes = [&utils = _module.Framework().Game().Utils] {
      return utils.GetAvailableDiskMemoryBytes();
    };
  return settings;
}

std::optional<ChainState> ChainData::FindState(std::uint32_t eventId) {
  const auto& savedEvents = Common().Data().CachedEvents;
  const auto savedEvent = std::ranges::find(savedEvents, eventId, &CachedEventPersistantData::EventId);
  return savedEvent == savedEvents.end() ? std::nullopt : std::optional(savedEvent->State);
}

void ChainData::SaveState(std::uint32_t eventId, ChainState state) {
  auto& savedEvents = Common().Data().CachedEvents;
  const auto savedEvent = std::ranges::find(savedEvents, eventId, &CachedEventPersistantData::EventId);
  if (savedEvent == savedEvents.end())
    savedEvents.push_back({eventId, state});
  else
    savedEvent->State = state;
  Common().Save();
}

std::optional<MasterConfigEvent> ChainData::FindConfig(std::uint32_t eventId) const {
  auto config = OpenConfig(eventId)->Data().Config;
  return config && config->Meta ? std::move(config) : std::nullopt;
}

void ChainData::SaveConfig(const MasterConfigEvent& config) const {
  const auto file = OpenConfig(config.Meta->EventId);
  std::optional<MasterConfigEvent>& savedConfig = file->Data().Config;
  const bool isUnchanged = savedConfig && IsEquals(*savedConfig, config);
  if (isUnchanged) return;
  savedConfig = config;
  file->Save();
}

}  // namespace events
