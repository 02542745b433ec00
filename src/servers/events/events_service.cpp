// Simulates the events service, which lists the current live events and the files that they need.
#include <algorithm>

#include "base/number_text.h"
#include "base/text.h"
#include "features/events/rules/start_conditions.h"
#include "features/events/wire/cdn_response.h"
#include "servers/events/event_kinds.h"
#include "servers/services.h"

namespace servers {

using events::EventPackageType;
using events::StartConditionId;

namespace {
constexpr std::int64_t ListedBeforeStart = 6 * Hour;
constexpr std::int64_t ListedAfterEnd = 3 * Day;
// If the clock is set back, a round that players have already joined may seem to start in the future. If such
// a round belongs to an old schedule, it can stay in the list for this long before its start. Otherwise, a
// round of the new schedule would replace it.
constexpr std::int64_t OldScheduleListedBeforeStart = 60 * Day;
// How many listed events the service remembers. It doesn't forget them by date, because players would then
// lose their results if the clock was wrong for a while.
constexpr std::size_t MaxListedIds = 50;

std::uint32_t ToUnsigned(const core::Json& number) {
  return static_cast<std::uint32_t>(number.AsInteger().value_or(0));
}

std::string GetPackName(EventPackageType type) {
  return base::ToLower(base::NameOf(type));
}

events::MasterConfigEventMeta MakeEventMeta(const EventKind& kind, const core::Json& settings,
                                            const Round& round) {
  const auto firstListedAt = static_cast<std::uint32_t>(round.start - ListedBeforeStart);
  // A higher version makes the event seem newer, so that clients update it.
  const std::uint32_t version = ToUnsigned(settings.Get("version"));
  events::MasterConfigEventMeta meta{
      .EventType = kind.type,
      .EventId = EventIdOf(kind.type, round.number),
      .UpdatedAtUnix = firstListedAt + version,
      .AnalyticsId = base::Format("{0}_{1}", kind.name, round.number),
      .DurationSec = static_cast<std::uint32_t>(round.end - round.start),
      .StartConditions = {{StartConditionId::DateUtc, static_cast<std::uint32_t>(round.start)}}};
  if (const std::uint32_t wins = ToUnsigned(settings.Get("wins")))
    meta.StartConditions[StartConditionId::Levels] = wins;
  for (const auto& [key, value] : settings.Get("conditions").Members())
    if (const auto id = base::ParseNumber<std::uint32_t>(key)) meta.StartConditions[*id] = ToUnsigned(value);
  return meta;
}

// Creates an event's entry in the list. Each round needs its own package ids, because the game deletes those
// of finished events.
events::MasterConfigEvent MakeEventEntry(const Call& call, const EventKind& kind, const core::Json& settings,
                                         const Round& round) {
  EventContent content = kind.describe(call, settings, round);
  events::MasterConfigEvent entry{.Meta = MakeEventMeta(kind, settings, round),
                                  .Awards = content.awards,
                                  .SpecificConfigData = content.specificData};
  for (const auto& [type, defaultPath] : content.packs) {
    const std::string path = settings.Get("packs").Get(GetPackName(type)).AsText().value_or(defaultPath);
    entry.Packages.push_back({.PackageType = type,
                              .PackageId = entry.Meta->EventId * 10 + static_cast<std::uint32_t>(type),
                              .UpdatedAtUnix = entry.Meta->UpdatedAtUnix,
                              .SizeBytes = static_cast<std::uint32_t>(call.files.Size(path)),
                              .Url = path});
  }
  return entry;
}

// Returns the rounds whose dates are close enough to `now`. ListEvents() decides which of them are listed.
std::vector<Round> FindRecentRounds(const EventKind& kind, std::int64_t now) {
  const std::int64_t latestStart =
      now + (kind.isOldSchedule ? OldScheduleListedBeforeStart : ListedBeforeStart);
  std::vector<Round> rounds;
  Round round = kind.rounds.FindRound(std::max(now - ListedAfterEnd, kind.rounds.firstStart));
  for (; round.start <= latestStart; round = kind.rounds.GetRound(round.number + 1)) rounds.push_back(round);
  return rounds;
}
}  // namespace

EventPacks ListPacks(std::string_view folder) {
  EventPacks packs;
  for (const EventPackageType type : base::GetEnumValues<EventPackageType>())
    packs[type] = base::Format("{0}/{1}.pack", folder, GetPackName(type));
  return packs;
}

std::vector<std::uint32_t> GetListedEventIds(const Call& call) {
  return call.Load<std::vector<std::uint32_t>>("listed");
}

events::MasterConfig ListEvents(const Call& call, std::span<const EventKind> kinds) {
  const std::int64_t now = call.Seconds();
  const std::vector<std::uint32_t> previousIds = GetListedEventIds(call);
  std::vector<std::uint32_t> listedIds = previousIds;
  events::MasterConfig config{.Success = true};
  // The type of an event whose new schedule has to wait until a round of the old one is over, or 0.
  std::uint32_t typeWithUnfinishedOldRound = 0;
  for (const EventKind& kind : kinds) {
    const core::Json& settings = call.serviceSettings.Get("events").Get(kind.name);
    if (!settings.IsObject()) continue;
    const bool mustWaitForOldSchedule = kind.type == typeWithUnfinishedOldRound;
    const bool canAddRounds = !kind.isOldSchedule && !mustWaitForOldSchedule;
    for (const Round& round : FindRecentRounds(kind, now)) {
      const std::uint32_t id = EventIdOf(kind.type, round.number);
      const bool isOver = now >= round.end;
      const bool wasListed = std::ranges::count(previousIds, id) > 0;
      const bool staysListed = wasListed && now < round.end + ListedAfterEnd;
      const bool isAdded = !wasListed && canAddRounds && !isOver;
      if (!staysListed && !isAdded) continue;
      if (kind.isOldSchedule && !isOver) typeWithUnfinishedOldRound = kind.type;
      config.Content.push_back(MakeEventEntry(call, kind, settings, round));
      if (isAdded) listedIds.push_back(id);
    }
  }
  if (listedIds.size() > MaxListedIds) listedIds.erase(listedIds.begin(), listedIds.end() - MaxListedIds);
  if (listedIds != previousIds) call.Save("listed", listedIds);
  return config;
}

Response ServeEvents(Call& call) {
  if (call.Is(Method::Get, "/api/v2/coord"))
    return BinaryResponse(events::CdnResponse{.Success = true, .Content = events::CdnContent{call.Cdns()}});
  if (!call.Is(Method::Get, "/api/v2/event_core")) return NotFound();
  call.RequireHeaders(
      {"user-agent", "X-Vard-EAID", "X-Vard-Version", "X-Vard-Module-Version", "X-Vard-Submodule-Version"});
  return BinaryResponse(ListEvents(call, ListEventKinds()));
}

}  // namespace servers
