/*
 * Turns the server's list of changed resources into entries, and decides from a meta file's last
 * access time whether a cached resource has expired. A list is accepted only as a whole, so one
 * bad entry rejects it. A resource whose access time can't be read counts as not expired.
 */
#include "content/delivery/wire.h"

#include <cstdio>
#include <stdexcept>

namespace content {

static bool TryReadEntry(const core::Json& item, ContentEntry& entry) {
  return item.IsObject() && FromJsonValue(item.Get("resource_id"), entry.resource_id) &&
         FromJsonValue(item.Get("etag"), entry.etag) && FromJsonValue(item.Get("url"), entry.url) &&
         FromJsonValue(item.Get("expiration_time"), entry.expiration_time);
}

std::optional<std::vector<ContentEntry>> ContentEntry::ParseList(const std::string& text,
                                                                 std::string& error) {
  const auto json = text.empty() ? std::nullopt : core::Json::Parse(text, &error);
  if (!json || json->IsNull()) return std::nullopt;
  std::vector<ContentEntry> entries;
  bool isValid = json->IsList();
  // The first invalid entry stops further reading, and its partly filled record is never returned.
  for (const core::Json& item : json->Items())
    isValid = isValid && TryReadEntry(item, entries.emplace_back());
  if (isValid) return entries;
  error = "the JSON does not have the expected form";
  return std::nullopt;
}

static std::optional<base::DateTime> ParseAccessTime(const std::string& text) {
  int month, day, year, hour, minute, second;
  constexpr int FieldCount = 6;
  const int readFieldCount =
      std::sscanf(text.c_str(), "%2d/%2d/%4d %2d:%2d:%2d", &month, &day, &year, &hour, &minute, &second);
  // If the text ends early, sscanf leaves the remaining variables unset, so they must not be used
  // before this check.
  if (readFieldCount != FieldCount) return std::nullopt;
  try {
    return base::DateTime(year, month, day, hour, minute, second);
  } catch (const std::out_of_range&) {
    return std::nullopt;  // the date doesn't exist
  }
}

bool CachedResourceMeta::HasExpired(base::DateTime now) const {
  if (ExpirationSeconds <= 0) return false;
  const std::optional<base::DateTime> lastAccess = ParseAccessTime(LastAccessTimeUtc);
  // With 60 seconds and a last access at 09:03:44, the resource expires exactly at 09:04:44.
  return lastAccess && (now - *lastAccess).TotalSeconds() >= ExpirationSeconds;
}

}  // namespace content
