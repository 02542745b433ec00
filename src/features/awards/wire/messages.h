// Requests to the awards server and the user-profile server, and the servers' responses.
#pragma once

#include "serialization/record.h"

namespace awards {

// Keys in a catalogue entry: the title, and the month and the year of a cup as decimal numbers.
inline constexpr const char* TitleKey = "title";
inline constexpr const char* DcMonth = "dc_month";
inline constexpr const char* DcYear = "dc_year";

// The names of the picture files in an award's folder, indexed by AwardResourceType.
inline constexpr const char* PictureNames[]{"thumbnail", "full_screen"};

struct AwardsCatalogRequestModel {
  std::vector<std::string> Ab;       // the player's groups in A/B tests
  std::vector<std::string> Content;  // always empty
};

struct AwardsCatalogAwardMetaModel {
  std::uint32_t AwardId = 0;
  // The gallery shows only the award with the highest weight of each set. 0 means that the award has no set.
  std::uint32_t SetId = 0;
  std::int16_t Weight = 0;
  std::string Type;                                 // name of an AwardBackendType
  std::map<std::string, std::string> Localization;  // in the language of the request
  std::map<std::string, std::string> UiParams;
};

struct AwardsCatalogResponseAwardModel {
  std::string Res;                 // the folder of its pictures on the CDNs
  std::vector<std::uint32_t> Crc;  // checksums, indexed by AwardResourceType
  std::uint8_t Version = 0;
  AwardsCatalogAwardMetaModel Meta;

  std::uint32_t GetCrc(std::size_t index) const { return index < Crc.size() ? Crc[index] : 0; }
};

// The catalogue that the awards server sends. The last one is stored in the file "Catalog".
struct AwardsCatalogResponseModel {
  std::vector<std::string> Cdn;  // in the order in which they are tried
  std::vector<AwardsCatalogResponseAwardModel> Content;
};

struct UserAwardsResponseAwardModel {
  std::uint32_t Id = 0;
  std::string Type;
  std::uint64_t ObtainedAt = 0;
};

struct UserAwardsResponseModel {
  std::vector<UserAwardsResponseAwardModel> Awards;
  std::int64_t Timestamp = 0;  // server time; the next request asks only for newer awards
};

struct UserClaimedAwardModel {
  std::uint32_t Id = 0;
  std::uint64_t ObtainedAt = 0;
};

// Reports new awards to the server. The response has the same format and contains the confirmed awards.
struct UserClaimedAwardsModel {
  std::vector<UserClaimedAwardModel> Awards;
};

struct AwardsMigrationRequestModel {
  std::vector<std::string> LegacyAwardIds;
};

struct AwardsMigrationResponseAwardModel {
  std::uint32_t AwardId = 0;
  std::string LegacyAwardId;
};

struct AwardsMigrationResponseModel {
  std::vector<AwardsMigrationResponseAwardModel> Awards;
};

}  // namespace awards

namespace serialization {

template <>
struct Record<awards::AwardsCatalogRequestModel> {
  using T = awards::AwardsCatalogRequestModel;
  static constexpr RecordInfo Info{.name = "AwardsCatalogRequestModel", .classId = 1, .payloadType = 1};
  static constexpr std::tuple Fields{Field{1, &T::Ab}, Field{2, &T::Content}};
};

template <>
struct Record<awards::AwardsCatalogAwardMetaModel> {
  using T = awards::AwardsCatalogAwardMetaModel;
  static constexpr RecordInfo Info{.name = "AwardsCatalogAwardMetaModel", .classId = 5};
  static constexpr std::tuple Fields{Field{1, &T::AwardId},      Field{2, &T::SetId},
                                     Field{3, &T::Weight},       Field{4, &T::Type},
                                     Field{5, &T::Localization}, Field{6, &T::UiParams}};
};

template <>
struct Record<awards::AwardsCatalogResponseAwardModel> {
  using T = awards::AwardsCatalogResponseAwardModel;
  static constexpr RecordInfo Info{.name = "AwardsCatalogResponseAwardModel", .classId = 4};
  static constexpr std::tuple Fields{Field{1, &T::Res}, Field{2, &T::Crc}, Field{3, &T::Version},
                                     Field{4, &T::Meta}};
};

template <>
struct Record<awards::AwardsCatalogResponseModel> {
  using T = awards::AwardsCatalogResponseModel;
  static constexpr RecordInfo Info{.name = "AwardsCatalogResponseModel", .classId = 3, .payloadType = 2};
  static constexpr std::tuple Fields{Field{1, &T::Cdn}, Field{2, &T::Content}};
};

template <>
struct Record<awards::UserAwardsResponseAwardModel> {
  using T = awards::UserAwardsResponseAwardModel;
  static constexpr RecordInfo Info{.name = "UserAwardsResponseAwardModel", .classId = 9};
  static constexpr std::tuple Fields{Field{1, &T::Id}, Field{2, &T::Type}, Field{3, &T::ObtainedAt}};
};

template <>
struct Record<awards::UserAwardsResponseModel> {
  using T = awards::UserAwardsResponseModel;
  static constexpr RecordInfo Info{.name = "UserAwardsResponseModel", .classId = 6, .payloadType = 3};
  static constexpr std::tuple Fields{Field{1, &T::Awards}, Field{2, &T::Timestamp}};
};

template <>
struct Record<awards::UserClaimedAwardModel> {
  using T = awards::UserClaimedAwardModel;
  static constexpr RecordInfo Info{.name = "UserClaimedAwardModel", .classId = 11};
  static constexpr std::tuple Fields{Field{1, &T::Id}, Field{2, &T::ObtainedAt}};
};

template <>
struct Record<awards::UserClaimedAwardsModel> {
  using T = awards::UserClaimedAwardsModel;
  static constexpr RecordInfo Info{.name = "UserClaimedAwardsModel", .classId = 7, .payloadType = 4};
  static constexpr std::tuple Fields{Field{1, &T::Awards}};
};

template <>
struct Record<awards::AwardsMigrationRequestModel> {
  using T = awards::AwardsMigrationRequestModel;
  static constexpr RecordInfo Info{.name = "AwardsMigrationRequestModel", .classId = 12, .payloadType = 6};
  static constexpr std::tuple Fields{Field{1, &T::LegacyAwardIds}};
};

template <>
struct Record<awards::AwardsMigrationResponseAwardModel> {
  using T = awards::AwardsMigrationResponseAwardModel;
  static constexpr RecordInfo Info{.name = "AwardsMigrationResponseAwardModel", .classId = 13};
  static constexpr std::tuple Fields{Field{1, &T::AwardId}, Field{2, &T::LegacyAwardId}};
};

template <>
struct Record<awards::AwardsMigrationResponseModel> {
  using T = awards::AwardsMigrationResponseModel;
  static constexpr RecordInfo Info{.name = "AwardsMigrationResponseModel", .classId = 14, .payloadType = 7};
  static constexpr std::tuple Fields{Field{1, &T::Awards}};
};

}  // namespace serialization
