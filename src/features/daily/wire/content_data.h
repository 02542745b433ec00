// Responses from the daily challenge server, and the records in which the game saves information from them.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/json/json.h"

namespace daily {

struct DailyChallengeContent {
  std::string date;            // a month key, see month_key.h
  std::string dc_path;         // path of the month's package on a CDN
  std::string updated_at;      // version of the package
  std::uint32_t award_id = 0;  // id of the month's cup; 0 if it has none
};

struct ServerTime {
  std::uint8_t month = 0;
  std::uint16_t year = 0;
};

struct CdnResponseUrls {
  std::optional<std::vector<std::string>> cdn;
};

struct CdnResponse {
  bool success = false;
  CdnResponseUrls content;
  std::vector<std::string> errors;
};

struct ResourceManagerData {
  std::optional<std::string> ConfigHash;  // never set
  std::vector<DailyChallengeContent> Content;
  std::optional<std::string> CdnHash;
  std::string ContentHash;
  std::vector<std::string> Cdn;
};

struct PackToUpdate {
  std::string OriginalPackPath;
  std::string CurrentPackPath;
  std::string UpdatedAt;
  std::string DcPath;
  std::uint32_t AwardId = 0;
};

// The keys are months, such as "5_2024".
struct CacheManagerData {
  std::map<std::string, DailyChallengeContent> DailyChallengeContents;
  std::map<std::string, PackToUpdate> PacksToUpdates;
};

}  // namespace daily

template <>
struct core::JsonRecord<daily::DailyChallengeContent> {
  using Content = daily::DailyChallengeContent;
  static constexpr std::tuple Fields{
      JsonField{"date", &Content::date}, JsonField{"dc_path", &Content::dc_path},
      JsonField{"updated_at", &Content::updated_at}, JsonField{"award_id", &Content::award_id}};
};

template <>
struct core::JsonRecord<daily::ServerTime> {
  static constexpr std::tuple Fields{JsonField{"month", &daily::ServerTime::month},
                                     JsonField{"year", &daily::ServerTime::year}};
};

template <>
struct core::JsonRecord<daily::CdnResponseUrls> {
  static constexpr std::tuple Fields{JsonField{"cdn", &daily::CdnResponseUrls::cdn}};
};

template <>
struct core::JsonRecord<daily::CdnResponse> {
  using Response = daily::CdnResponse;
  static constexpr std::tuple Fields{JsonField{"success", &Response::success},
                                     JsonField{"content", &Response::content},
                                     JsonField{"errors", &Response::errors}};
};

template <>
struct core::JsonRecord<daily::ResourceManagerData> {
  using Data = daily::ResourceManagerData;
  static constexpr std::tuple Fields{
      JsonField{"ConfigHash", &Data::ConfigHash}, JsonField{"Content", &Data::Content},
      JsonField{"CdnHash", &Data::CdnHash}, JsonField{"ContentHash", &Data::ContentHash},
      JsonField{"Cdn", &Data::Cdn}};
};

template <>
struct core::JsonRecord<daily::PackToUpdate> {
  using Pack = daily::PackToUpdate;
  static constexpr std::tuple Fields{
      JsonField{"OriginalPackPath", &Pack::OriginalPackPath},
      JsonField{"CurrentPackPath", &Pack::CurrentPackPath}, JsonField{"UpdatedAt", &Pack::UpdatedAt},
      JsonField{"DcPath", &Pack::DcPath}, JsonField{"AwardId", &Pack::AwardId}};
};

template <>
struct core::JsonRecord<daily::CacheManagerData> {
  using Data = daily::CacheManagerData;
  static constexpr std::tuple Fields{JsonField{"DailyChallengeContents", &Data::DailyChallengeContents},
                                     JsonField{"PacksToUpdates", &Data::PacksToUpdates}};
};
