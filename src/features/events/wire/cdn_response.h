// The server's response with the list of CDNs, the servers from which event packages are downloaded.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "serialization/record.h"

namespace events {

struct CdnContent {
  std::vector<std::string> Api;  // in the order in which they are tried
};

struct CdnResponse {
  bool Success = false;
  std::optional<CdnContent> Content;
  std::vector<std::string> Errors;
};

}  // namespace events

template <>
struct serialization::Record<events::CdnContent> {
  static constexpr RecordInfo Info{.name = "CdnContent", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &events::CdnContent::Api}};
};

template <>
struct serialization::Record<events::CdnResponse> {
  using T = events::CdnResponse;
  static constexpr RecordInfo Info{.name = "CdnResponse", .classId = 1, .payloadType = 2};
  static constexpr std::tuple Fields{Field{1, &T::Success}, Field{2, &T::Content}, Field{3, &T::Errors}};
};
