// Simulates the service for seasonal events. Every six weeks, it offers three new events, which players play
// one after another. Each event lasts two weeks from the day on which the player starts it.
//
// The list contains the last four rounds, and always the one that the client is playing, even if a wrong
// clock makes it seem to be in the future.
//
// Settings: "seasons": {"order": ["killer_map", "postcard", "map"], "previews": false, "startEvent": "map"}
#include <algorithm>
#include <array>
#include <chrono>
#include <ranges>
#include <set>

#include "base/number_text.h"
#include "base/text.h"
#include "base/vdr/hash_value.h"
#include "features/seasons/wire/json_forms.h"
#include "servers/awards/medal_lists.h"
#include "servers/frame/turns.h"
#include "servers/services.h"

namespace servers {

namespace {
using seasons::LiveOpsEventConfig;
using seasons::LiveOpsEventType;

constexpr Rounds SeasonRounds{.interval = 42 * Day};
constexpr int MaxSeasonRounds = 4;
constexpr int SeasonDuration = 14 * Day;
constexpr int MinSeasonDuration = 3 * Day;
// The ids of seasonal events. They must differ from those of live events, because saved games of both are
// stored in the same table.
constexpr int FirstSeasonId = 6'000'000;
constexpr int LastSeasonId = 6'099'999;  // enough for a thousand years
constexpr int SeasonIdsPerRound = 10;
constexpr std::string_view SeasonMedals[]{"bronze", "silver", "gold"};
// A round can also have a start event, which only new players can play.
enum class SeasonEventRole { Regular, StartEvent };

struct SeasonKind {
  std::string_view name;  // name in the settings
  int number;             // part of event and medal ids, so it must not change
  LiveOpsEventType type;
  bool isKiller;
  std::string_view folder;  // subfolder of seasons/
  std::string_view levels;
};
constexpr SeasonKind SeasonKinds[]{{"killer_map", 1, LiveOpsEventType::map, true, "map", "killer_levels"},
                                   {"postcard", 2, LiveOpsEventType::postcard, false, "postcards", "levels"},
                                   {"map", 3, LiveOpsEventType::map, false, "map", "levels"}};

// Resource packs that differ only in their postcards. Each round uses the next one. Add new packs at the end.
constexpr auto PostcardPacks = std::to_array<std::string_view>({"resources", "north", "islands"});

// Returns a number that distinguishes the event from all others in the same round. Ids contain it.
int GetSeasonEventNumber(const SeasonKind& kind, SeasonEventRole role) {
  return kind.number + (role == SeasonEventRole::StartEvent ? 3 : 0);
}

// `place` is 1 for bronze, 2 for silver and 3 for gold.
std::uint32_t SeasonMedalId(int round, int eventNumber, int place) {
  return MedalId(MedalKind::Season, round, eventNumber * 10 + place);
}

const SeasonKind& FindSeasonKind(const core::Json& name) {
  const SeasonKind* kind = std::ranges::find(SeasonKinds, name.AsText().value_or(""), &SeasonKind::name);
  Require(kind != std::end(SeasonKinds), "the settings contain an unknown seasonal event", InternalError);
  return *kind;
}

std::string FormatSeasonVersion(std::int64_t seconds) {
  return base::ToIsoText(base::TimestampToDateTime(seconds, base::DateKind::Utc));
}

// Returns the description of a pack that clients can download. `id` must not depend on the round, or else
// clients would download the same pack again in later rounds.
seasons::LiveOpsConfigResource DescribeSeasonPack(const Call& call, const SeasonKind& kind, int id,
                                                  std::string_view name) {
  const std::string path = base::Format("seasons/{0}/{1}.pack", kind.folder, name);
  const auto size = static_cast<int>(call.files.Size(path));
  const auto lastWriteTime =
      std::chrono::file_clock::to_sys(std::filesystem::last_write_time(*call.files.Find(path)));
  const auto lastWriteSeconds = std::chrono::floor<std::chrono::seconds>(lastWriteTime.time_since_epoch());
  return {.id = id, .updated_at = FormatSeasonVersion(lastWriteSeconds.count()), .url = path, .size = size};
}

// Returns an event's resource pack. Each pack of postcards needs its own id, or else it would replace the
// postcard that a player has already begun.
seasons::LiveOpsConfigResource DescribeSeasonResources(const Call& call, const SeasonKind& kind, int round,
                                                       int eventNumber) {
  if (kind.type != LiveOpsEventType::postcard)
    return DescribeSeasonPack(call, kind, eventNumber, "resources");
  const int packIndex = ChooseInTurn(call, "postcards", round, PostcardPacks.size(), /*firstItem*/ 0);
  return DescribeSeasonPack(call, kind, packIndex * 10 + eventNumber, PostcardPacks.at(packIndex));
}

// The version depends on the settings, or else clients would ignore changes in them.
std::string MakeSeasonEventVersion(int round, const core::Json& settings) {
  const std::int64_t secondsFromSettings = base::HashValue(settings.ToText()) % Hour;
  return FormatSeasonVersion(SeasonRounds.GetRound(round).start + secondsFromSettings);
}

LiveOpsEventConfig MakeSeasonEvent(const Call& call, const SeasonKind& kind, int round,
                                   SeasonEventRole role) {
  const core::Json& settings = call.serviceSettings.Get("seasons");
  const bool isStartEvent = role == SeasonEventRole::StartEvent;
  const int eventNumber = GetSeasonEventNumber(kind, role);
  const std::string version = MakeSeasonEventVersion(round, settings);
  LiveOpsEventConfig event{
      .id = FirstSeasonId + round * SeasonIdsPerRound + eventNumber,
      .updated_at = version,
      .local_prefix = std::string(kind.folder),
      .analytics_id = base::Format("{0}{1}_{2}", isStartEvent ? "start_" : "", kind.name, round),
      .start_event = isStartEvent,
      .duration = SeasonDuration,
      .duration_min = MinSeasonDuration,
      .is_preview =
          kind.type == LiveOpsEventType::postcard && settings.Get("previews").AsBool().value_or(false),
      .is_universal = kind.isKiller,
      .seasonal_type = kind.type,
      .level_pack = DescribeSeasonPack(call, kind, eventNumber, kind.levels),
      .resource_pack = DescribeSeasonResources(call, kind, round, eventNumber),
      .localization = DescribeSeasonPack(call, kind, eventNumber, "localization"),
      .banner_pack = DescribeSeasonPack(call, kind, eventNumber, "banner")};
  if (isStartEvent) event.conditions["max_days_after_install"] = "13";
  event.custom_awards = {event.id, version, {}};
  for (int place = 1; place <= std::ssize(SeasonMedals); ++place)
    event.custom_awards->awards.push_back({SeasonMedalId(round, eventNumber, place), place});
  return event;
}

// Returns the round in which the service was first used. If that round is in the future, because the clock
// has been set back, returns the current round.
int GetFirstSeasonRound(const Call& call) {
  const int current = SeasonRounds.FindRound(call.Seconds()).number;
  const auto stored = call.Load<std::optional<int>>("first_round");
  if (!stored) call.Save("first_round", current);
  return std::min(stored.value_or(current), current);
}

struct PlayedSeason {
  int round = 0;
  bool isStartEvent = false;
};

std::optional<PlayedSeason> FindPlayedSeason(const Call& call) {
  const auto id = call.query.contains("cached") ? base::ParseExactNumber<int>(call.query.at("cached")) : 0;
  if (!id || *id < FirstSeasonId || *id > LastSeasonId) return std::nullopt;
  const int eventNumber = *id % SeasonIdsPerRound;
  return PlayedSeason{.round = (*id - FirstSeasonId) / SeasonIdsPerRound,
                      .isStartEvent = eventNumber > std::ssize(SeasonKinds)};
}

std::set<int> SelectSeasonRounds(const Call& call, int first, const std::optional<PlayedSeason>& played) {
  const int current = SeasonRounds.FindRound(call.Seconds()).number;
  std::set<int> rounds;
  for (int round = std::max(first, current - MaxSeasonRounds + 1); round <= current; ++round)
    rounds.insert(round);
  if (played) rounds.insert(played->round);
  return rounds;
}

std::vector<LiveOpsEventConfig> ListSeasonEvents(const Call& call) {
  const core::Json& settings = call.serviceSettings.Get("seasons");
  const int firstRound = GetFirstSeasonRound(call);
  const std::optional<PlayedSeason> played = FindPlayedSeason(call);
  std::vector<LiveOpsEventConfig> eventsLeastPreferredFirst;
  // If several events have the same priority, the client chooses the last one. Players start with the oldest
  // round, so list it last. The results of ChooseInTurn() also depend on this order.
  for (const int round : SelectSeasonRounds(call, firstRound, played) | std::views::reverse)
    for (const core::Json& name : settings.Get("order").Items() | std::views::reverse)
      eventsLeastPreferredFirst.push_back(
          MakeSeasonEvent(call, FindSeasonKind(name), round, SeasonEventRole::Regular));
  if (const core::Json& startEvent = settings.Get("startEvent"); !startEvent.IsNull()) {
    const bool isPlayingStartEvent = played && played->isStartEvent;
    const int round = isPlayingStartEvent ? played->round : firstRound;
    eventsLeastPreferredFirst.push_back(
        MakeSeasonEvent(call, FindSeasonKind(startEvent), round, SeasonEventRole::StartEvent));
  }
  return eventsLeastPreferredFirst;
}

Response ServeSeasonList(const Call& call) {
  call.RequireNumberHeader("x-vard-eaid");
  call.RequireHeaders({"x-vard-version", "x-vard-module-version", "x-vard-screen-resolution"});
  Require(call.RequireQueryParameter("banner_type") == "standard", "banner_type must be \"standard\"");
  return call.RespondIfChanged(JsonResponse(seasons::LiveOpsConfig{.content = ListSeasonEvents(call)}));
}
}  // namespace

Response ServeSeasons(Call& call) {
  if (call.Is(Method::Get, "/api/v1/event")) return ServeSeasonList(call);
  if (!call.Is(Method::Get, "/api/coord")) return NotFound();
  return call.RespondIfChanged(
      JsonResponse(seasons::CdnResponse{true, seasons::CdnResponseUrls{call.Cdns()}, {}}));
}

void ListSeasonMedals(MedalList& list) {
  for (const int round : list.GetListedRounds(SeasonRounds))
    for (const SeasonKind& kind : SeasonKinds)
      for (const SeasonEventRole role : {SeasonEventRole::Regular, SeasonEventRole::StartEvent})
        for (int place = 1; place <= std::ssize(SeasonMedals); ++place)
          list.Add({SeasonMedalId(round, GetSeasonEventNumber(kind, role), place),
                    base::Format("season_{0}/{1}", kind.folder, SeasonMedals[place - 1])});
}

}  // namespace servers
