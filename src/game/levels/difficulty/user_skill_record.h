// "user_skill.dat": the difficulty that suited the player best when it was last determined. If it is unknown,
// the value is −1 in memory and 255 in the file.
#pragma once

#include "serialization/record.h"

namespace game {

struct LiveOpsUserSkillData {
  int EventId = 0;            // −1 if there is none
  std::int8_t USerSkill = 0;  // LevelDifficulty

  bool operator==(const LiveOpsUserSkillData&) const = default;
};

struct UserSkillData {
  std::int8_t PrevUserSkillStandart = 0;
  std::int8_t PrevUserSkillDc = 0;
  std::int8_t PrevUserSkillLo = 0;
  std::optional<LiveOpsUserSkillData> UserSkillThisEvent;
  bool IsMigrated = false;

  bool operator==(const UserSkillData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::LiveOpsUserSkillData> {
  using Data = game::LiveOpsUserSkillData;
  static constexpr RecordInfo Info{.name = "LiveOpsUserSkillData", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &Data::EventId}, Field{2, &Data::USerSkill}};
};

template <>
struct serialization::Record<game::UserSkillData> {
  using Data = game::UserSkillData;
  static constexpr RecordInfo Info{.name = "UserSkillData", .classId = 1, .payloadType = 33};
  static constexpr std::tuple Fields{Field{1, &Data::PrevUserSkillStandart}, Field{2, &Data::PrevUserSkillDc},
                                     Field{3, &Data::PrevUserSkillLo}, Field{4, &Data::UserSkillThisEvent},
                                     Field{5, &Data::IsMigrated}};
};
