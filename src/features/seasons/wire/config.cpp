/*
 * Interprets the server's event list: it parses start conditions, validates events, and compares
 * or updates them by version. Conditions are looked up in ConditionKeys and packs in PackFields,
 * so a new condition or pack type needs an entry there. TryParseCondition() serves both
 * validation, which stops at the first invalid value, and GetConditionsMeta(), which ignores the
 * result and keeps whatever was stored. Versions are compared as text for equality, without
 * deciding which one is later.
 */
#include "features/seasons/wire/config.h"

#include <algorithm>

#include "base/number_text.h"
#include "base/runtime.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "features/seasons/rules/live_ops_time.h"

namespace seasons {

using enum LiveOpsResourceType;

namespace {
using Conditions = LiveopsEventConditionsMeta;

// A condition without a countField needs its own branch in TryParseCondition(), before the line
// that stores the count through this pointer.
struct ConditionKey {
  std::string_view name;
  LiveOpsConditionType type;
  int Conditions::*countField = nullptr;  // null for start_date and after_completing_tutorial
};
constexpr ConditionKey ConditionKeys[]{
    {"max_days_after_install", LiveOpsConditionType::max_days_after_install,
     &Conditions::max_days_after_install},
    {"max_sessions_after_install", LiveOpsConditionType::max_sessions_after_install,
     &Conditions::max_sessions_after_install},
    {"start_date", LiveOpsConditionType::start_date},
    {"days_since_install", LiveOpsConditionType::days_since_install, &Conditions::days_since_install},
    {"sessions_since_install", LiveOpsConditionType::sessions_since_install,
     &Conditions::sessions_since_install},
    {"levels_need", LiveOpsConditionType::levels_need, &Conditions::levels_need},
    {"after_completing_tutorial", LiveOpsConditionType::after_completing_tutorial}};

const ConditionKey* FindConditionKey(std::string_view name) {
  const ConditionKey* found = std::ranges::find(ConditionKeys, name, &ConditionKey::name);
  return found == std::end(ConditionKeys) ? nullptr : found;
}

// Converts a date such as "12/31/2025" to "2025-12-31". Text after the date stays as it is.
std::string PutYearFirst(const std::string& text) {
  // The text must have at least ten characters, or substr() may throw. Both date formats are ten
  // characters long, so "12/31/2025 10:30" becomes "2025-12-31 10:30" and the caller's length
  // checks still fit.
  constexpr std::size_t DateLength = std::string_view("MM/dd/yyyy").size();
  const std::string month = text.substr(0, 2);
  const std::string day = text.substr(3, 2);
  const std::string year = text.substr(6, 4);
  return year + "-" + month + "-" + day + text.substr(DateLength);
}

// Parses ISO dates and some variations of them: a space instead of the "T", no seconds, no time at all, or
// "MM/dd/yyyy" instead of "yyyy-MM-dd". Dates without a time zone are in local time.
std::optional<core::LocalTime> ParseStartDate(std::string_view dateText) {
  constexpr std::size_t DateLength = std::string_view("yyyy-MM-dd").size();
  constexpr std::size_t MinutesLength = std::string_view("yyyy-MM-ddTHH:mm").size();
  std::string text(base::Trim(dateText));
  // The fixed positions read below, and those in PutYearFirst(), rely on this minimum length.
  if (text.size() < DateLength) return std::nullopt;
  const bool startsWithMonth = text[2] == '/' && text[5] == '/';
  if (startsWithMonth) text = PutYearFirst(text);
  // The order of these steps matters. "2025-12-31" first becomes "2025-12-31T00:00", which has the
  // 16 characters that the last step completes to "2025-12-31T00:00:00". The text is longer than
  // the date from here on, so the separator can be read.
  if (text.size() == DateLength) text += "T00:00";
  if (text[DateLength] == ' ') text[DateLength] = 'T';
  if (text.size() == MinutesLength) text += ":00";
  const auto date = base::ParseIsoDate(text);
  if (!date) return std::nullopt;
  return core::LocalTime(date->Kind() == base::DateKind::Utc ? date->ToLocalTime() : *date);
}

// Parses the value of a condition and stores it in `conditions`. Returns false if the value is invalid.
bool TryParseCondition(const ConditionKey& key, const std::string& value, Conditions& conditions) {
  if (key.type == LiveOpsConditionType::start_date) {
    // The text is stored even if it can't be parsed, so that
    // LiveopsEventConditionsMeta::GetStartDate() can log it. This branch comes before the test for
    // switched-off values, so an empty start_date is invalid here.
    conditions.start_date = value;
    return ParseStartDate(value).has_value();
  }
  const bool isSwitchedOff = !LiveOpsCondition(key.name, value).IsReal;  // "", "0" or "false"
  // A switched-off condition is valid and leaves its field at the default.
  if (isSwitchedOff) return true;
  if (key.type == LiveOpsConditionType::after_completing_tutorial) {
    const bool isSwitchedOn = base::ToLower(base::Trim(value)) == "true";
    conditions.after_completing_tutorial = isSwitchedOn;
    return isSwitchedOn;  // any other value is invalid
  }
  const auto count = base::ParseNumber<int>(value);
  // "7" stores 7 and succeeds, while "abc" stores 0 and fails.
  conditions.*key.countField = count.value_or(0);
  return count.has_value();
}

std::string_view FindInvalidCondition(const LiveOpsEventConfig& event) {
  // Only needed as a target for the parser; the values are discarded.
  Conditions parsedConditions;
  for (const auto& [name, value] : event.conditions) {
    const ConditionKey* key = FindConditionKey(name);
    // An unknown name is logged but doesn't make the event invalid.
    if (!key)
      base::LogError("[liveops]", "Can't parse condition: " + name);
    else if (!TryParseCondition(*key, value, parsedConditions))
      return key->name;
  }
  return {};
}

std::string_view FindInvalidKey(const LiveOpsEventConfig& event) {
  const auto hasBadVersion = [&event](PackId pack) {
    // GetPack() can be dereferenced here because GetPackIds() lists only packs that exist.
    return !ParseVersion(event.GetPack(pack.Type)->updated_at);
  };
  // All the checks run while the array is built, so none may rely on an earlier one having passed.
  // Their order decides which key is reported. A duration of 3600 with a duration_min of 7200
  // reports "duration".
  const std::pair<bool, std::string_view> checks[]{
      {event.id == 0, "id"},
      {event.duration < 1 || event.duration < event.duration_min, "duration"},
      {base::NameOf(event.seasonal_type).empty(), "seasonal_type"},
      {event.analytics_id.empty(), "analytics_id"},
      {event.local_prefix.empty(), "local_prefix"},
      {!event.resource_pack, "resource_pack"},
      {!event.localization, "localization"},
      {!event.level_pack, "level_pack"},
      {!event.custom_awards, "custom_awards"},
      {std::ranges::any_of(event.GetPackIds(), hasBadVersion), "updated_at"}};
  for (const auto& [isInvalid, key] : checks)
    if (isInvalid) return key;
  return FindInvalidCondition(event);
}

bool AreSameVersion(const std::optional<LiveOpsConfigResource>& first,
                    const std::optional<LiveOpsConfigResource>& second) {
  // A pack that exists on one side only counts as changed. Update() therefore also adds new packs
  // and removes those that the newer event no longer has.
  const bool areBothMissing = !first && !second;
  if (!first || !second) return areBothMissing;
  return first->updated_at == second->updated_at;
}

// The pointers to members let one loop read or replace the packs of any event. The order here is
// also the order of GetPackIds().
constexpr std::pair<LiveOpsResourceType, std::optional<LiveOpsConfigResource> LiveOpsEventConfig::*>
    PackFields[]{{Banner, &LiveOpsEventConfig::banner_pack},
                 {ResourcePack, &LiveOpsEventConfig::resource_pack},
                 {LevelsPack, &LiveOpsEventConfig::level_pack},
                 {Localization, &LiveOpsEventConfig::localization}};
}  // namespace

// --- conditions

LiveOpsCondition::LiveOpsCondition(std::string_view key, std::string value) {
  const ConditionKey* conditionKey = FindConditionKey(key);
  // An unknown key leaves all members at their defaults, so the value is dropped as well.
  if (!conditionKey) return;
  ConditionType = conditionKey->type;
  Value = std::move(value);
  IsReal = !Value.empty() && Value != "0" && base::ToLower(Value) != "false";
}

std::optional<core::LocalTime> LiveopsEventConditionsMeta::GetStartDate() const {
  // A missing date is normal and isn't logged, unlike one that can't be parsed.
  if (!start_date || start_date->empty()) return std::nullopt;
  const auto date = ParseStartDate(*start_date);
  if (!date) base::LogError("[liveops]", "Can't parse start_date: " + *start_date);
  return date;
}

std::vector<LiveOpsCondition> LiveOpsEventConfig::GetConditions() const {
  std::vector<LiveOpsCondition> parsedConditions;
  for (const auto& [key, value] : conditions) parsedConditions.emplace_back(key, value);
  return parsedConditions;
}

LiveopsEventConditionsMeta LiveOpsEventConfig::GetConditionsMeta() const {
  Conditions meta;
  for (const auto& [name, value] : conditions)
    if (const ConditionKey* key = FindConditionKey(name)) TryParseCondition(*key, value, meta);
  return meta;
}

std::optional<core::LocalTime> LiveOpsEventConfig::GetStartDate() const {
  return GetConditionsMeta().GetStartDate();
}

// --- one event

bool LiveOpsEventConfig::IsValid(std::string* error) const {
  const std::string_view wrongKey = FindInvalidKey(*this);
  // The name is empty if no check failed, so a valid event clears `error`.
  if (error) *error = wrongKey;
  return wrongKey.empty();
}

const std::optional<LiveOpsConfigResource>& LiveOpsEventConfig::GetPack(LiveOpsResourceType type) const {
  for (const auto& [packType, field] : PackFields)
    if (packType == type) return this->*field;
  // Reached only for a type without an entry in PackFields.
  throw std::out_of_range("resourceType");
}

PackId LiveOpsEventConfig::GetPackId(LiveOpsResourceType type) const {
  return {type, GetPack(type).value().id};
}

std::vector<PackId> LiveOpsEventConfig::GetPackIds() const {
  std::vector<PackId> ids;
  for (const auto& [type, field] : PackFields)
    if (this->*field) ids.push_back(GetPackId(type));
  return ids;
}

void LiveOpsEventConfig::Update(const LiveOpsEventConfig& newer) {
  updated_at = newer.updated_at;
  // Everything else, such as the duration and the conditions, keeps its old value.
  for (const auto& [type, field] : PackFields)
    if (!AreSameVersion(this->*field, newer.*field)) this->*field = newer.*field;
}

// --- the list of events

const LiveOpsEventConfig* LiveOpsConfig::Find(int eventId) const {
  const auto event = std::ranges::find(content, eventId, &LiveOpsEventConfig::id);
  return event == content.end() ? nullptr : &*event;
}

bool LiveOpsConfig::Equals(const LiveOpsConfig& first, const LiveOpsConfig& second) {
  const auto isUnchanged = [&second](const LiveOpsEventConfig& event) {
    const LiveOpsEventConfig* otherEvent = second.Find(event.id);
    if (!otherEvent || otherEvent->updated_at != event.updated_at) return false;
    return std::ranges::all_of(PackFields, [&](const auto& typeAndField) {
      const auto field = typeAndField.second;
      return AreSameVersion(event.*field, otherEvent->*field);
    });
  };
  // The size check catches events that exist only in `second`: if it has the three events of
  // `first` and a fourth one, the search alone would find no difference. This relies on ids being
  // unique within a list.
  return first.content.size() == second.content.size() && std::ranges::all_of(first.content, isUnchanged);
}

}  // namespace seasons
