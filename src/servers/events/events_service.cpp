// Simulates the events service, which lists the current live events and the files that they need.
#include "servers/events/events_service.h"

#include <algorithm>

#include "base/number_text.h"
#include "base/text.h"
#include "features/events/rules/start_conditions.h"
#include "features/events/wire/cdn_response.h"
#include "servers/services.h"

namespace servers {

using events::EventPackageType;
using events::StartConditionId;

namespace {
constexpr std::int64_t ListedBeforeStart = 6 * Hour;
constexpr std::int64_t ListedAfterEnd = 3 * Day;
// After the clock was set back, a round that players have already joined may start in the future. If it
// belongs to an old schedule and starts within this time, it stays in the list. Without this rule, a round of
// the new schedule would replace it.
constexpr std::int64_t OldScheduleListedBeforeStart = 60 * Day;
// How many listed events the service remembers. It doesn't forget them by date, because players would then
// lose their results if the clock was wrong for a while.
constexpr std::size_t MaxListedIds = 50;

std::uint32_t ToUnsigned(const core::Json& number) {
  return static_cast<std::uint32_t>(number.AsInteger().value_or(0));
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

// Creates an event's entry in the list. Each round needs its own package ids, because the game deletes the
// packages of finished events.
events::MasterConfigEvent MakeEventEntry(const Call& call, const EventKind& kind, const core::Json& settings,
                                         const Round& round, const EventContent& content) {
  events::MasterConfigEvent entry{.Meta = MakeEventMeta(kind, settings, round),
                                  .Awards = content.awards,
                                  .SpecificConfigData = content.specificData};
  for (const auto& [type, defaultPath] : content.packs) {
    const std::string path =
        settings.Get("packs").Get(base::ToLower(base::NameOf(type))).AsText().value_or(defaultPath);
    entry.Packages.push_back({.PackageType = type,
                              .PackageId = entry.Meta->EventId * 10 + static_cast<std::uint32_t>(type),
                              .UpdatedAtUnix = entry.Meta->UpdatedAtUnix,
                              .SizeBytes = static_cast<std::uint32_t>(call.files.Size(path)),
                              .Url = path});
  }
  return entry;
}

// Returns the rounds that ended less than three days ago, are running, or start within
// `maxSecondsUntilStart`.
std::vector<Round> FindRecentRounds(const Rounds& rounds, std::int64_t now,
                                    std::int64_t maxSecondsUntilStart) {
  std::vector<Round> recentRounds;
  Round round = rounds.FindRound(std::max(now - ListedAfterEnd, rounds.firstStart));
  for (; round.start <= now + maxSecondsUntilStart; round = rounds.GetRound(round.number + 1))
    if (now < round.end + ListedAfterEnd) recentRounds.push_back(round);
  return recentRounds;
}

struct ScheduledRound {
  const EventSchedule& schedule;
  Round round;
};

// Chooses which rounds of an event to list. `listedIds` contains the events that were listed before.
std::vector<ScheduledRound> ChooseRounds(const EventKind& kind, std::span<const std::uint32_t> listedIds,
                                         std::int64_t now) {
  const auto wasListed = [&](const Round& round) {
    return std::ranges::count(listedIds, EventIdOf(kind.type, round.number)) > 0;
  };
  std::vector<ScheduledRound> chosenRounds;
  bool canAddRounds = true;
  if (kind.oldSchedule)
    for (const Round& round : FindRecentRounds(kind.oldSchedule->rounds, now, OldScheduleListedBeforeStart)) {
      if (!wasListed(round)) continue;
      chosenRounds.push_back({*kind.oldSchedule, round});
      const bool isOver = now >= round.end;
      if (!isOver) canAddRounds = false;
    }
  for (const Round& round : FindRecentRounds(kind.schedule.rounds, now, ListedBeforeStart)) {
    const bool isOver = now >= round.end;
    if (wasListed(round) || (canAddRounds && !isOver)) chosenRounds.push_back({kind.schedule, round});
  }
  return chosenRounds;
}
}  // namespace

std::vector<std::uint32_t> GetListedEventIds(const Call& call) {
  return call.Load<std::vector<std::uint32_t>>("listed");
}

events::MasterConfig ListEvents(const Call& call, std::span<const EventKind> kinds) {
  const std::vector<std::uint32_t> previousIds = GetListedEventIds(call);
  std::vector<std::uint32_t> listedIds = previousIds;
  events::MasterConfig config{.Success = true};
  for (const EventKind& kind : kinds) {
    const core::Json& settings = call.serviceSettings.Get("events").Get(kind.name);
    if (!settings.IsObject()) continue;
    for (const auto& [schedule, round] : ChooseRounds(kind, previousIds, call.Seconds())) {
      const EventContent content = schedule.describe(call, settings, round);
      config.Content.push_back(MakeEventEntry(call, kind, settings, round, content));
      const std::uint32_t id = EventIdOf(kind.type, round.number);
      const bool isNew = std::ranges::count(previousIds, id) == 0;
      if (isNew) listedIds.push_back(id);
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
