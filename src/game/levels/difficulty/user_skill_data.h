// Stores the difficulty that suits the player, which is calculated from their recent wins. If they haven't
// won a level in the last week, the stored difficulty can be used instead.
#pragma once

#include "base/terms/game_terms.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "serialization/record.h"

namespace game {

struct LiveOpsUserSkillData {
  int EventId = 0;            // −1 if there is none
  std::int8_t USerSkill = 0;  // LevelDifficulty

  bool operator==(const LiveOpsUserSkillData&) const = default;
};

// "user_skill.dat": the difficulty that suited the player best when it was last determined. If it is unknown,
// the value is −1 in memory and 255 in the file.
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

namespace game {

// What the difficulty is for: a single level (`Standard`), a daily challenge (`Dc`) or a whole event (`Lo`).
enum class UserSkillType { Standard = 0, Dc = 1, Lo = 2 };

// The difficulty that suited the player when an event began. It applies to the whole event.
struct EventUserSkill {
  int EventId = -1;
  base::LevelDifficulty UserLevel = base::LevelDifficulty::Undefined;
  friend bool operator==(const EventUserSkill&, const EventUserSkill&) = default;
};

class UserSkillDataSerializationController {
 public:
  // If the file doesn't exist yet, imports the values that earlier versions stored in the preferences.
  UserSkillDataSerializationController(base::Path file, const core::IDataProvider& store);

  // Returns Undefined if no difficulty has been stored yet.
  base::LevelDifficulty GetPrevSkillByType(UserSkillType type) const;
  void SetPrevSkillByType(UserSkillType type, base::LevelDifficulty skill);
  EventUserSkill UserSkillThisEvent() const;
  void SetUserSkillThisEvent(const EventUserSkill& skill);

 private:
  core::SaveFile<UserSkillData> _file;
};

}  // namespace game
