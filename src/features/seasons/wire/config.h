// The server's list of the events that this player may get. The fields have the same names as in the JSON
// document.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/schedule/moments.h"
#include "features/seasons/wire/terms.h"

namespace seasons {

// The values are also priorities: if several events could start, the one with the highest value is chosen,
// unless one of them is for new players or was chosen earlier.
enum class LiveOpsConditionType {
  None = 0,
  max_days_after_install = 1,
  max_sessions_after_install = 2,
  start_date = 20,
  days_since_install = 30,
  sessions_since_install = 40,
  levels_need = 50,
  after_completing_tutorial = 60
};

struct LiveOpsCondition {
  LiveOpsCondition(std::string_view key, std::string value);

  LiveOpsConditionType ConditionType = LiveOpsConditionType::None;  // None for an unknown key
  std::string Value;
  bool IsReal = false;  // false if the value is "", "0" or "false"
};

// The conditions under which an event starts. Also used to store the player's progress towards these
// conditions.
struct LiveopsEventConditionsMeta {
  std::optional<std::string> start_date;
  int days_since_install = 0;
  int max_days_after_install = 0;
  int sessions_since_install = 0;
  int max_sessions_after_install = 0;
  int levels_need = 0;
  bool after_completing_tutorial = false;

  std::optional<core::LocalTime> GetStartDate() const;
  friend bool operator==(const LiveopsEventConditionsMeta&, const LiveopsEventConditionsMeta&) = default;
};

struct LiveOpsConfigResource {
  int id = 0;
  std::string updated_at;  // the pack's version, which is a UTC time
  std::string url;         // path relative to the address of a CDN
  int size = 0;            // bytes
};

struct LiveOpsCustomAwardItemMeta {
  std::uint32_t external_id = 0;  // the medal's id in the catalogue of awards
  int value = 0;                  // the number that the level pack uses for this medal
};
struct LiveOpsCustomAwardMeta {
  int id = 0;
  std::string updated_at;
  std::vector<LiveOpsCustomAwardItemMeta> awards;
};

struct LiveOpsEventConfig {
  int id = 0;
  std::string updated_at;
  std::string local_prefix;
  std::string analytics_id;
  bool start_event = false;  // for new players
  int duration = 0;          // seconds
  int duration_min = 0;      // minimum remaining time in seconds for a new player to start the event
  bool is_preview = false;
  bool is_universal = false;  // all levels are Killer Sudoku
  std::map<std::string, std::string> conditions;
  LiveOpsEventType seasonal_type = LiveOpsEventType::map;
  std::optional<LiveOpsCustomAwardMeta> custom_awards;
  std::optional<LiveOpsConfigResource> level_pack;
  std::optional<LiveOpsConfigResource> resource_pack;
  std::optional<LiveOpsConfigResource> localization;
  // If this is missing, the resource pack contains the banner.
  std::optional<LiveOpsConfigResource> banner_pack;

  // Returns true if the event can be used. If not, `error` receives the name of the first invalid key.
  bool IsValid(std::string* error = nullptr) const;
  std::vector<LiveOpsCondition> GetConditions() const;
  LiveopsEventConditionsMeta GetConditionsMeta() const;
  std::optional<core::LocalTime> GetStartDate() const;
  const std::optional<LiveOpsConfigResource>& GetPack(LiveOpsResourceType type) const;
  PackId GetPackId(LiveOpsResourceType type) const;  // throws if the event has no such pack
  std::vector<PackId> GetPackIds() const;
  // Copies `updated_at` and those packs whose version has changed.
  void Update(const LiveOpsEventConfig& newer);
};

struct LiveOpsConfig {
  std::vector<LiveOpsEventConfig> content;

  const LiveOpsEventConfig* Find(int eventId) const;
  // Compares only the ids and versions of the events, and the versions of their packs. The order doesn't
  // matter.
  static bool Equals(const LiveOpsConfig& first, const LiveOpsConfig& second);
};

}  // namespace seasons
