// The server's list of the events that a player may get. Fields have the names of the document.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/schedule/moments.h"
#include "features/seasons/wire/terms.h"

namespace seasons {

// The numbers also rank the events that could start.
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
  bool IsReal = false;  // set to something other than nothing, "0" or "false"
};

// All conditions of an event, and also how far the player has come with them.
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
  std::string updated_at;  // its version
  std::string url;         // below a CDN
  int size = 0;            // bytes
};

struct LiveOpsCustomAwardItemMeta {
  std::uint32_t external_id = 0;  // in the catalogue of awards
  int value = 0;                  // what the sequence's rewards call it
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
  bool start_event = false;  // meant for new players
  int duration = 0;          // seconds
  int duration_min = 0;      // what a new player must still have ahead
  bool is_preview = false;
  bool is_universal = false;  // its levels are killer levels
  std::map<std::string, std::string> conditions;
  LiveOpsEventType seasonal_type = LiveOpsEventType::map;
  std::optional<LiveOpsCustomAwardMeta> custom_awards;
  std::optional<LiveOpsConfigResource> level_pack;
  std::optional<LiveOpsConfigResource> resource_pack;
  std::optional<LiveOpsConfigResource> localization;
  std::optional<LiveOpsConfigResource> banner_pack;  // none: the banner is in the resource pack

  // `error` gets the name of the first key that is wrong. A valid entry has all but perhaps the banner pack.
  bool IsValid(std::string* error = nullptr) const;
  std::vector<LiveOpsCondition> GetConditions() const;
  LiveopsEventConditionsMeta GetConditionsMeta() const;
  std::optional<core::LocalTime> GetStartDate() const;
  const std::optional<LiveOpsConfigResource>& GetPack(LiveOpsResourceType type) const;
  PackId GetPackId(LiveOpsResourceType type) const;  // of a pack that it has
  std::vector<PackId> GetPackIds() const;
  void Update(const LiveOpsEventConfig& newer);  // takes the versions and the packs, nothing else
};

struct LiveOpsConfig {
  std::vector<LiveOpsEventConfig> content;

  const LiveOpsEventConfig* Find(int eventId) const;
  // Only versions count, in whatever order the events stand.
  static bool Equals(const LiveOpsConfig& first, const LiveOpsConfig& second);
};

}  // namespace seasons
