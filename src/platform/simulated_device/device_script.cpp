#include "platform/simulated_device/device_script.h"

#include <algorithm>

#include "base/text.h"
#include "platform/services/feature_config.h"

template <>
struct core::JsonRecord<platform::DeviceScript::AdsScript> {
  using Script = platform::DeviceScript::AdsScript;
  static constexpr std::tuple Fields{
      JsonField{"rewarded", &Script::Rewarded},
      JsonField{"rewardedSeconds", &Script::RewardedSeconds},
      JsonField{"interstitial", &Script::Interstitial},
      JsonField{"banner", &Script::Banner},
  };
};

template <>
struct core::JsonRecord<platform::DeviceScript> {
  using Script = platform::DeviceScript;
  static constexpr std::tuple Fields{
      JsonField{"values", &Script::Values},
      JsonField{"groups", &Script::Groups},
      JsonField{"features", &Script::Features},
      JsonField{"server", &Script::Server},
      JsonField{"consent", &Script::Consent},
      JsonField{"region", &Script::Region},
      JsonField{"languages", &Script::Languages},
      JsonField{"link", &Script::Link},
      JsonField{"launchParameters", &Script::LaunchParameters},
      JsonField{"tickets", &Script::UnreadMessages},
      JsonField{"notifications", &Script::Notifications},
      JsonField{"openedByNotification", &Script::OpenedByNotification},
      JsonField{"ads", &Script::Ads},
      JsonField{"delays", &Script::Delays},
      JsonField{"storePage", &Script::StorePage},
  };
};

namespace platform {

using core::Json;

namespace {
// Lines that begin with // are comments. Replace them with empty lines, so that line numbers in error
// messages stay correct.
std::optional<Json> ParseWithComments(std::string_view text, std::string* error) {
  std::string withoutComments;
  for (const std::string& line : base::Split(text, '\n')) {
    const std::size_t textStart = line.find_first_not_of(" \t");
    if (textStart == std::string::npos || line.compare(textStart, 2, "//") != 0) withoutComments += line;
    withoutComments += '\n';
  }
  return Json::Parse(withoutComments, error);
}

// Merges two configurations. Objects are merged member by member, and other values are replaced. A null in
// `overridingConfig` removes the entry.
Json Merge(const Json& baseConfig, const Json& overridingConfig) {
  if (!overridingConfig.IsObject()) return overridingConfig;
  Json::Object members = baseConfig.Members();
  for (const auto& [name, value] : overridingConfig.Members()) {
    const auto existing = std::ranges::find(members, name, &std::pair<std::string, Json>::first);
    if (value.IsNull()) {
      if (existing != members.end()) members.erase(existing);
    } else if (existing != members.end()) {
      existing->second = Merge(existing->second, value);
    } else {
      members.emplace_back(name, value);
    }
  }
  return members;
}

template <class Record>
bool HasOnlyKnownEntries(const Json& json, std::string* error) {
  for (const auto& [name, value] : json.Members()) {
    const bool isKnown = std::apply([&](const auto&... field) { return ((field.name == name) || ...); },
                                    core::JsonRecord<Record>::Fields);
    if (isKnown) continue;
    if (error) *error = "unknown entry \"" + name + "\"";
    return false;
  }
  return true;
}

bool HasOnlyKnownFeatures(const Json& features, std::string* error) {
  for (const auto& [name, isOn] : features.Members()) {
    if (base::ParseEnum<Feature>(name)) continue;
    if (error) *error = "unknown feature \"" + name + "\"";
    return false;
  }
  return true;
}
}  // namespace

std::optional<DeviceScript> ReadDeviceScript(std::string_view shipped, std::string_view overrides,
                                             std::string* error) {
  const auto baseConfig = ParseWithComments(shipped, error);
  const auto overridingConfig =
      overrides.empty() ? Json(Json::Object()) : ParseWithComments(overrides, error);
  if (!baseConfig || !overridingConfig) return std::nullopt;
  const Json merged = Merge(*baseConfig, *overridingConfig);
  const bool areAllNamesKnown = HasOnlyKnownEntries<DeviceScript>(merged, error) &&
                                HasOnlyKnownEntries<DeviceScript::AdsScript>(merged.Get("ads"), error) &&
                                HasOnlyKnownFeatures(merged.Get("features"), error);
  if (!areAllNamesKnown) return std::nullopt;
  DeviceScript script;
  if (core::FromJsonValue(merged, script)) return script;
  if (error) *error = "an entry has the wrong type";
  return std::nullopt;
}

bool IsShippedScript(const base::Path& name) {
  return name == "holiday" || name == "ads" || name == "returning";
}

using ReadAsset = std::function<std::optional<std::string>(const std::string&)>;

static std::string ReadOverrides(const ReadAsset& readAsset, const base::Path& overrides) {
  if (overrides.empty()) return "";
  const auto text = IsShippedScript(overrides) ? readAsset("config/native/" + overrides.string())
                                               : base::ReadText(overrides);
  if (!text) throw std::runtime_error(overrides.string() + ": cannot be read");
  return *text;
}

DeviceScript LoadDeviceScript(const ReadAsset& readAsset, const base::Path& overrides) {
  const std::string overridingText = ReadOverrides(readAsset, overrides);
  const std::string shippedText = readAsset("config/native").value_or("{}");
  std::string error;
  auto script = ReadDeviceScript(shippedText, overridingText, &error);
  if (script) return *std::move(script);
  const std::string source = overrides.empty() ? "config/native" : overrides.string();
  throw std::runtime_error(source + ": " + error);
}

}  // namespace platform
