// The list of live events, in the format that the server sends. Parts of it are also saved on the device, so
// the fields and class ids must not change.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/enum_names.h"
#include "serialization/record.h"

namespace events {

enum class EventPackageType : std::uint32_t { Banner = 1, Resources = 2, Localization = 3, Levels = 4 };
constexpr auto NamesOf(EventPackageType) {
  using enum EventPackageType;
  return base::EnumNames<EventPackageType>(
      {{Banner, "Banner"}, {Resources, "Resources"}, {Localization, "Localization"}, {Levels, "Levels"}});
}

struct MasterConfigEventMeta {
  std::uint32_t EventType = 0;
  std::uint32_t EventId = 0;
  std::uint32_t UpdatedAtUnix = 0;
  std::string AnalyticsId;
  std::uint32_t DurationSec = 0;
  std::map<std::uint32_t, std::uint32_t> StartConditions;  // the keys are defined in StartConditionId

  bool operator==(const MasterConfigEventMeta&) const = default;
};

// PackageType and PackageId identify a package. UpdatedAtUnix is its version.
struct MasterConfigEventPackage {
  EventPackageType PackageType{};
  std::uint32_t PackageId = 0;
  std::uint32_t UpdatedAtUnix = 0;
  std::uint32_t SizeBytes = 0;
  std::string Url;  // relative to the address of each CDN

  bool operator==(const MasterConfigEventPackage&) const = default;
  // Returns true for the same version of the same package, even if the URLs differ.
  bool IsSameVersion(const MasterConfigEventPackage& other) const {
    return PackageType == other.PackageType && PackageId == other.PackageId &&
           UpdatedAtUnix == other.UpdatedAtUnix;
  }
};

struct MasterConfigEventAward {
  std::uint32_t AwardId = 0;
  std::uint32_t Value = 0;  // its meaning depends on the type of event

  bool operator==(const MasterConfigEventAward&) const = default;
};

struct MasterConfigEvent {
  std::optional<MasterConfigEventMeta> Meta;  // always set in entries that modules receive
  std::vector<MasterConfigEventPackage> Packages;
  std::vector<MasterConfigEventAward> Awards;
  std::vector<std::uint8_t> SpecificConfigData;
};

struct MasterConfig {
  bool Success = false;
  std::vector<MasterConfigEvent> Content;
  std::vector<std::string> Errors;
};

// Returns true if both events are the same. The order of their packages and awards doesn't matter.
bool IsEquals(const MasterConfigEvent& first, const MasterConfigEvent& second);
// Compares the events regardless of their order.
bool IsEquals(const MasterConfig& first, const MasterConfig& second);

// Returns the first package of this type, or null.
const MasterConfigEventPackage* GetPackage(std::span<const MasterConfigEventPackage> packages,
                                           EventPackageType type);
// Returns the index of the first package of this type, or -1.
int GetPackageIndex(std::span<const MasterConfigEventPackage> packages, EventPackageType type);

// The packages that an event uses, and newer versions that replace them on the next launch.
struct EventPackages {
  std::vector<MasterConfigEventPackage> Current;
  std::vector<MasterConfigEventPackage> Update;
};

}  // namespace events

template <>
struct serialization::Record<events::MasterConfigEventMeta> {
  using T = events::MasterConfigEventMeta;
  static constexpr RecordInfo Info{.name = "MasterConfigEventMeta", .classId = 3};
  static constexpr std::tuple Fields{Field{1, &T::EventType},     Field{2, &T::EventId},
                                     Field{3, &T::UpdatedAtUnix}, Field{4, &T::AnalyticsId},
                                     Field{5, &T::DurationSec},   Field{6, &T::StartConditions}};
};

template <>
struct serialization::Record<events::MasterConfigEventPackage> {
  using T = events::MasterConfigEventPackage;
  static constexpr RecordInfo Info{.name = "MasterConfigEventPackage", .classId = 4};
  static constexpr std::tuple Fields{Field{1, &T::PackageType}, Field{2, &T::PackageId},
                                     Field{3, &T::UpdatedAtUnix}, Field{4, &T::SizeBytes}, Field{5, &T::Url}};
};

template <>
struct serialization::Record<events::MasterConfigEventAward> {
  using T = events::MasterConfigEventAward;
  static constexpr RecordInfo Info{.name = "MasterConfigEventAward", .classId = 5};
  static constexpr std::tuple Fields{Field{1, &T::AwardId}, Field{2, &T::Value}};
};

template <>
struct serialization::Record<events::MasterConfigEvent> {
  using T = events::MasterConfigEvent;
  static constexpr RecordInfo Info{.name = "MasterConfigEvent", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &T::Meta}, Field{2, &T::Packages}, Field{3, &T::Awards},
                                     Field{4, &T::SpecificConfigData}};
};

template <>
struct serialization::Record<events::MasterConfig> {
  using T = events::MasterConfig;
  static constexpr RecordInfo Info{.name = "MasterConfig", .classId = 1, .payloadType = 1};
  static constexpr std::tuple Fields{Field{1, &T::Success}, Field{2, &T::Content}, Field{3, &T::Errors}};
};
