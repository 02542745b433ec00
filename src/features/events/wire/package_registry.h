// The contents of the file "packages": the versions of the event packages on the device.
#pragma once

#include <cstdint>
#include <vector>

#include "serialization/record.h"

namespace events {

struct CachedPackageMeta {
  std::uint32_t PackageType = 0;
  std::uint32_t PackageId = 0;
  std::uint32_t PackageVersion = 0;

  bool operator==(const CachedPackageMeta&) const = default;
};

struct PackagesCachingControllerData {
  std::vector<CachedPackageMeta> Registry;
  std::vector<CachedPackageMeta> ToUpdate;  // replace the versions in use on the next launch
};

}  // namespace events

template <>
struct serialization::Record<events::CachedPackageMeta> {
  using T = events::CachedPackageMeta;
  static constexpr RecordInfo Info{.name = "CachedPackageMeta", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &T::PackageType}, Field{2, &T::PackageId},
                                     Field{3, &T::PackageVersion}};
};

template <>
struct serialization::Record<events::PackagesCachingControllerData> {
  using T = events::PackagesCachingControllerData;
  static constexpr RecordInfo Info{.name = "PackagesCachingControllerData", .classId = 1, .payloadType = 10};
  static constexpr std::tuple Fields{Field{1, &T::Registry, FieldRule::List},
                                     Field{2, &T::ToUpdate, FieldRule::List}};
};
