// The JSON formats of content delivery: the server's responses, and the meta file of a cached resource.
#pragma once

#include "core/json/json.h"

namespace content {

// A resource whose cached version differs from the one on the server.
struct ContentEntry {
  std::string resource_id;
  std::string etag;
  std::string url;  // relative to the address of a CDN
  int expiration_time = 0;

  // If the text is empty or a JSON null, returns std::nullopt and no error.
  static std::optional<std::vector<ContentEntry>> ParseList(const std::string& text, std::string& error);
};

struct CoordContentResponseModel {
  std::vector<std::string> cdn;
};
struct CoordResponseModel {
  std::optional<CoordContentResponseModel> content;
};

struct CachedResourceMeta {
  std::optional<std::string> ETag;
  int ExpirationSeconds = 0;      // since the last access; 0 or less if the resource never expires
  std::string LastAccessTimeUtc;  // "12/19/2026 09:03:44"

  bool HasExpired(base::DateTime now) const;
};

}  // namespace content

namespace core {

template <>
struct JsonRecord<content::CoordContentResponseModel> {
  static constexpr std::tuple Fields{JsonField{"cdn", &content::CoordContentResponseModel::cdn}};
};

template <>
struct JsonRecord<content::CoordResponseModel> {
  static constexpr std::tuple Fields{JsonField{"content", &content::CoordResponseModel::content}};
};

template <>
struct JsonRecord<content::CachedResourceMeta> {
  using Meta = content::CachedResourceMeta;
  static constexpr std::tuple Fields{JsonField{"ETag", &Meta::ETag},
                                     JsonField{"ExpirationSeconds", &Meta::ExpirationSeconds},
                                     JsonField{"LastAccessTimeUtc", &Meta::LastAccessTimeUtc}};
};

}  // namespace core
