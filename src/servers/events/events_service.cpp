// The events service lists the current live events and the addresses of their packs.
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
// Rounds of a replaced schedule are listed much earlier, in case the clock is behind for some time. If such a
// round were missing in the list, a round of the new schedule would replace it.
constexpr std::int64_t EarlierListedBeforeStart = 60 * Day;
// The service remembers this many of the events that it has listed, regardless of their dates. If a clock is
// wrong for some time, an event may be missing in the list, but its players must still receive the result
// later.
constexpr std::size_t MostRemembered = 50;

std::uint32_t Unsigned(const core::Json& number) {
  return static_cast<std::uint32_t>(number.AsInteger().value_or(0));
}

std::string PackNameOf(EventPackageType type) {
  return base::ToLower(base::NameOf(type));
}

events::MasterConfigEventMeta MetaOfRound(const EventKind& kind, const core::Json& offer,
                                          const Round& round) {
  events::MasterConfigEventMeta meta{
      .EventType = kind.type,
      .EventId = EventIdOf(kind.type, round.number),
      .UpdatedAtUnix =
          static_cast<std::uint32_t>(round.start - ListedBeforeStart) + Unsigned(offer.Get("version")),
      .AnalyticsId = base::Format("{0}_{1}", kind.name, round.number),
      .DurationSec = static_cast<std::uint32_t>(round.end - round.start),
      .StartConditions = {{StartConditionId::DateUtc, static_cast<std::uint32_t>(round.start)}}};
  if (const std::uint32_t wins = Unsigned(offer.Get("wins")))
    meta.StartConditions[StartConditionId::Levels] = wins;
  for (const auto& [key, value] : offer.Get("conditions").Members())
    if (const auto id = base::ParseNumber<std::uint32_t>(key)) meta.StartConditions[*id] = Unsigned(value);
  return meta;
}

// Creates the entry of an event. Each of its packs has an id of its own, because the game deletes the packs
// of finished events by id, and compares packs only by their ids.
events::MasterConfigEvent EntryOfRound(const Call& call, const EventKind& kind, const core::Json& offer,
                                       const Round& round) {
  EventContent content = kind.describe(call, offer, round);
  events::MasterConfigEvent entry{MetaOfRound(kind, offer, round), {}, content.awards, content.specificData};
  for (const auto& [type, own] : content.packs) {
    const std::string path = offer.Get("packs").Get(PackNameOf(type)).AsText().value_or(own);
    entry.Packages.push_back({type, entry.Meta->EventId * 10 + static_cast<std::uint32_t>(type),
                              entry.Meta->UpdatedAtUnix, static_cast<std::uint32_t>(call.files.Size(path)),
                              path});
  }
  return entry;
}
}  // namespace

EventPacks PacksIn(std::string_view folder) {
  EventPacks packs;
  for (const EventPackageType type : base::GetEnumValues<EventPackageType>())
    packs[type] = base::Format("{0}/{1}.pack", folder, PackNameOf(type));
  return packs;
}

std::vector<std::uint32_t> ListedBefore(const Call& call) {
  return call.Load<std::vector<std::uint32_t>>("listed");
}

events::MasterConfig ListEvents(const Call& call, std::span<const EventKind> kinds) {
  const std::int64_t now = call.Seconds();
  const std::vector<std::uint32_t> listedBefore = ListedBefore(call);
  std::vector<std::uint32_t> listed = listedBefore;
  events::MasterConfig config{.Success = true};
  // The type of event that still has a round of a replaced schedule, or 0.
  std::uint32_t typeOfEarlierDates = 0;
  for (const EventKind& kind : kinds) {
    const core::Json& offer = call.offer.Get("events").Get(kind.name);
    if (!offer.IsObject()) continue;
    const std::int64_t lastStart =
        now + (kind.isOfEarlierDates ? EarlierListedBeforeStart : ListedBeforeStart);
    for (Round round = kind.rounds.At(std::max(now - ListedAfterEnd, kind.rounds.first));
         round.start <= lastStart; round = kind.rounds.Number(round.number + 1)) {
      const std::uint32_t id = EventIdOf(kind.type, round.number);
      const bool isKnown = std::ranges::count(listedBefore, id) > 0;
      if (now >= round.end + (isKnown ? ListedAfterEnd : 0)) continue;
      if (!isKnown && (kind.isOfEarlierDates || kind.type == typeOfEarlierDates)) continue;
      if (kind.isOfEarlierDates && now < round.end) typeOfEarlierDates = kind.type;
      config.Content.push_back(EntryOfRound(call, kind, offer, round));
      if (!isKnown) listed.push_back(id);
    }
  }
  if (listed.size() > MostRemembered) listed.erase(listed.begin(), listed.end() - MostRemembered);
  if (listed != listedBefore) call.Save("listed", listed);
  return config;
}

Answer ServeEvents(Call& call) {
  if (call.Is(Method::Get, "/api/v2/coord"))
    return RecordAnswer(events::CdnResponse{.Success = true, .Content = events::CdnContent{call.Cdns()}});
  if (!call.Is(Method::Get, "/api/v2/event_core")) return NotFound();
  call.NeedHeaders(
      {"user-agent", "X-Vard-EAID", "X-Vard-Version", "X-Vard-Module-Version", "X-Vard-Submodule-Version"});
  return RecordAnswer(ListEvents(call, AllEventKinds()));
}

}  // namespace servers
