// The service for seasonal events. Every six weeks, a new round of three events begins. Players play them one
// after another. They have two weeks for each event, counted from their own start, so the events have no
// fixed dates.
//
// The list contains the last four rounds, but none from before the service was first used. It also contains
// the round of the event that the client is playing, even if this round is in the future because the clock
// was set back.
//
// The settings are:
//
//   "seasons": {"order": ["killer_map", "postcard", "map"], "previews": false, "startEvent": "map"}
#include <algorithm>
#include <array>
#include <chrono>
#include <ranges>
#include <set>

#include "base/number_text.h"
#include "base/text.h"
#include "base/vdr/hash_value.h"
#include "features/seasons/wire/json_forms.h"
#include "servers/awards/award_ids.h"
#include "servers/frame/turns.h"
#include "servers/services.h"

namespace servers {

namespace {
using seasons::LiveOpsEventConfig;
using seasons::LiveOpsEventType;

constexpr Rounds SeasonRounds{.every = 42 * Day};
constexpr int MostSeasonRounds = 4;
constexpr int SeasonDuration = 14 * Day;
constexpr int LeastSeasonDuration = 3 * Day;
// These ids must not overlap with those of live events, because saved games of both are in the same table.
constexpr int FirstSeasonId = 6'000'000;
constexpr int LastSeasonId = 6'099'999;  // enough for a thousand years
constexpr std::string_view SeasonMedals[]{"bronze", "silver", "gold"};

struct SeasonKind {
  std::string_view name;  // as in the settings
  int number;             // part of the ids that players keep
  LiveOpsEventType type;
  bool isKiller;
  std::string_view art;  // folder below seasons/
  std::string_view levels;
};
constexpr SeasonKind SeasonKinds[]{{"killer_map", 1, LiveOpsEventType::map, true, "map", "killer_levels"},
                                   {"postcard", 2, LiveOpsEventType::postcard, false, "postcards", "levels"},
                                   {"map", 3, LiveOpsEventType::map, false, "map", "levels"}};

// Packs in seasons/postcards/ that differ only in their postcards. Each round uses the next pack. Add new
// packs at the end.
constexpr auto PostcardPacks = std::to_array<std::string_view>({"resources", "north", "islands"});

// Returns an event's number within its round.
int SeasonSlot(const SeasonKind& kind, bool isStartEvent) {
  return kind.number + (isStartEvent ? 3 : 0);
}

// `place` is 1 for bronze, 2 for silver and 3 for gold.
std::uint32_t SeasonMedalId(int round, int slot, int place) {
  return MedalId(MedalKind::Season, round, slot * 10 + place);
}

const SeasonKind& SeasonKindNamed(const core::Json& name) {
  const SeasonKind* kind = std::ranges::find(SeasonKinds, name.AsText().value_or(""), &SeasonKind::name);
  Need(kind != std::end(SeasonKinds), "the offer names an unknown seasonal event", 500);
  return *kind;
}

std::string SeasonVersion(std::int64_t seconds) {
  return base::ToIsoText(base::TimestampToDateTime(seconds, /*utc*/ true));
}

// Returns the description of a pack. `id` doesn't depend on the round, so the device doesn't download the
// same pack again in later rounds.
seasons::LiveOpsConfigResource SeasonPack(const Call& call, const SeasonKind& kind, int id,
                                          std::string_view name) {
  const std::string path = base::Format("seasons/{0}/{1}.pack", kind.art, name);
  const auto size = static_cast<int>(call.files.Size(path));
  const auto written =
      std::chrono::file_clock::to_sys(std::filesystem::last_write_time(*call.files.Find(path)));
  return {id, SeasonVersion(std::chrono::floor<std::chrono::seconds>(written.time_since_epoch()).count()),
          path, size};
}

// Returns the resource pack of an event. Each pack of postcards has its own id. If they shared one, a new
// pack would replace a postcard that the player has already begun.
seasons::LiveOpsConfigResource SeasonResources(const Call& call, const SeasonKind& kind, int round,
                                               int slot) {
  if (kind.type != LiveOpsEventType::postcard) return SeasonPack(call, kind, slot, "resources");
  const int cards = TurnOf(call, "postcards", round, PostcardPacks.size(), /*first*/ 0);
  return SeasonPack(call, kind, cards * 10 + slot, PostcardPacks.at(cards));
}

LiveOpsEventConfig SeasonEvent(const Call& call, const SeasonKind& kind, int round, bool isStartEvent) {
  const core::Json& offer = call.offer.Get("seasons");
  const int slot = SeasonSlot(kind, isStartEvent);
  // The version depends on the settings. If it stayed the same after a change, clients would ignore the
  // change.
  const std::string version =
      SeasonVersion(SeasonRounds.Number(round).start + base::HashValue(offer.ToText()) % Hour);
  LiveOpsEventConfig event{
      .id = FirstSeasonId + round * 10 + slot,
      .updated_at = version,
      .local_prefix = std::string(kind.art),
      .analytics_id = base::Format("{0}{1}_{2}", isStartEvent ? "start_" : "", kind.name, round),
      .start_event = isStartEvent,
      .duration = SeasonDuration,
      .duration_min = LeastSeasonDuration,
      .is_preview = kind.type == LiveOpsEventType::postcard && offer.Get("previews").AsBool().value_or(false),
      .is_universal = kind.isKiller,
      .seasonal_type = kind.type,
      .level_pack = SeasonPack(call, kind, slot, kind.levels),
      .resource_pack = SeasonResources(call, kind, round, slot),
      .localization = SeasonPack(call, kind, slot, "localization"),
      .banner_pack = SeasonPack(call, kind, slot, "banner")};
  if (isStartEvent) event.conditions["max_days_after_install"] = "13";
  event.custom_awards = {event.id, version, {}};
  for (int place = 1; place <= std::ssize(SeasonMedals); ++place)
    event.custom_awards->awards.push_back({SeasonMedalId(round, slot, place), place});
  return event;
}

// Returns the round in which the service was first used. The stored number doesn't change, even if the clock
// is wrong for some time.
int FirstSeasonRound(const Call& call) {
  const int current = SeasonRounds.At(call.Seconds()).number;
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
  return PlayedSeason{(*id - FirstSeasonId) / 10, *id % 10 > std::ssize(SeasonKinds)};
}

std::set<int> ListedSeasonRounds(const Call& call, int first, const std::optional<PlayedSeason>& played) {
  const int current = SeasonRounds.At(call.Seconds()).number;
  std::set<int> rounds;
  for (int round = std::max(first, current - MostSeasonRounds + 1); round <= current; ++round)
    rounds.insert(round);
  if (played) rounds.insert(played->round);
  return rounds;
}

Answer ListSeasons(const Call& call) {
  call.NeedNumber("x-vard-eaid");
  call.NeedHeaders({"x-vard-version", "x-vard-module-version", "x-vard-screen-resolution"});
  Need(call.NeedQuery("banner_type") == "standard", "there are only standard banners");
  const core::Json& offer = call.offer.Get("seasons");
  const int first = FirstSeasonRound(call);
  const std::optional<PlayedSeason> played = FindPlayedSeason(call);
  seasons::LiveOpsConfig config;
  // List the newest round first, because the client prefers the last one of several equal events. TurnOf(),
  // which chooses the pack of postcards, relies on this order, too: rounds that were already listed when
  // there was only one pack keep that pack.
  for (const int round : ListedSeasonRounds(call, first, played) | std::views::reverse)
    for (const core::Json& name : offer.Get("order").Items() | std::views::reverse)
      config.content.push_back(SeasonEvent(call, SeasonKindNamed(name), round, /*isStartEvent*/ false));
  if (const core::Json& start = offer.Get("startEvent"); !start.IsNull())
    config.content.push_back(SeasonEvent(call, SeasonKindNamed(start),
                                         played && played->isStartEvent ? played->round : first,
                                         /*isStartEvent*/ true));
  return call.Tagged(JsonAnswer(config));
}
}  // namespace

Answer ServeSeasons(Call& call) {
  if (call.Is(Method::Get, "/api/v1/event")) return ListSeasons(call);
  if (!call.Is(Method::Get, "/api/coord")) return NotFound();
  return call.Tagged(JsonAnswer(seasons::CdnResponse{true, seasons::CdnResponseUrls{call.Cdns()}, {}}));
}

void ListSeasonMedals(MedalList& list) {
  for (const int round : list.RoundsOf(SeasonRounds))
    for (const SeasonKind& kind : SeasonKinds)
      for (const int slot : {SeasonSlot(kind, false), SeasonSlot(kind, true)})
        for (int place = 1; place <= std::ssize(SeasonMedals); ++place)
          list.Add({SeasonMedalId(round, slot, place),
                    base::Format("season_{0}/{1}", kind.art, SeasonMedals[place - 1])});
}

}  // namespace servers
