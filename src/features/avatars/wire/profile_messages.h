// Requests to the user-profile server, and the server's responses.
#pragma once

#include "features/avatars/rules/avatar_terms.h"
#include "serialization/record.h"

namespace avatars {

struct UserAvatarsResponseAvatarModel {
  static constexpr const char* Basic = "basic";
  static constexpr const char* Special = "special";

  AvatarId id = 0;
  std::string type;
  std::uint64_t obtained_at = 0;

  AvatarType Type() const {
    if (type == Basic) return AvatarType::Basic;
    return type == Special ? AvatarType::Special : AvatarType::None;
  }
};

struct UserAvatarsResponseModel {
  std::vector<UserAvatarsResponseAvatarModel> avatars;
  std::uint64_t timestamp = 0;  // sent back in the next request as "x-vard-from"
};

struct UserClaimedAvatarModel {
  AvatarId id = 0;
  std::uint64_t obtained_at = 0;
};

// The request that reports the player's new avatars to the server. The server's response has the same
// structure and lists the avatars that it has confirmed.
struct UserClaimedAvatarsModel {
  std::vector<UserClaimedAvatarModel> avatars;
};

struct UserSetAvatarModel {
  AvatarId id = 0;
};

}  // namespace avatars

namespace serialization {

template <>
struct Record<avatars::UserAvatarsResponseAvatarModel> {
  using T = avatars::UserAvatarsResponseAvatarModel;
  static constexpr RecordInfo Info{.name = "UserAvatarsResponseAvatarModel", .classId = 51};
  static constexpr std::tuple Fields{Field{1, &T::id}, Field{2, &T::type}, Field{3, &T::obtained_at}};
};

template <>
struct Record<avatars::UserAvatarsResponseModel> {
  using T = avatars::UserAvatarsResponseModel;
  static constexpr RecordInfo Info{.name = "UserAvatarsResponseModel", .classId = 50, .payloadType = 5};
  static constexpr std::tuple Fields{Field{1, &T::avatars}, Field{2, &T::timestamp}};
};

template <>
struct Record<avatars::UserClaimedAvatarModel> {
  using T = avatars::UserClaimedAvatarModel;
  static constexpr RecordInfo Info{.name = "UserClaimedAvatarModel", .classId = 61};
  static constexpr std::tuple Fields{Field{1, &T::id}, Field{2, &T::obtained_at}};
};

template <>
struct Record<avatars::UserClaimedAvatarsModel> {
  static constexpr RecordInfo Info{.name = "UserClaimedAvatarsModel", .classId = 60, .payloadType = 6};
  static constexpr std::tuple Fields{Field{1, &avatars::UserClaimedAvatarsModel::avatars}};
};

template <>
struct Record<avatars::UserSetAvatarModel> {
  static constexpr RecordInfo Info{.name = "UserSetAvatarModel", .classId = 70, .payloadType = 7};
  static constexpr std::tuple Fields{Field{1, &avatars::UserSetAvatarModel::id}};
};

}  // namespace serialization
