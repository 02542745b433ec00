/*
 * Keeps one difficulty for each UserSkillType, and one for an event, in a save file. A table links
 * each type to its field and to its old preference key, and the import, the getter and the setter
 * all go through it. Difficulties are stored as 8-bit integers and cast back when they are read.
 * The event's difficulty is optional in the file, but callers get a plain EventUserSkill.
 */
#include "game/levels/difficulty/user_skill_data.h"

template <>
struct core::JsonRecord<game::EventUserSkill> {
  // These names must match the JSON that is already in the preferences, or the import won't find
  // the values.
  static constexpr std::tuple Fields{JsonField{"EventId", &game::EventUserSkill::EventId},
                                     JsonField{"UserLevel", &game::EventUserSkill::UserLevel}};
};

namespace game {

using base::LevelDifficulty;

namespace {
// Keys under which earlier versions stored the player's skill, that is, the difficulty that suits the player.
struct UserSkillConstants {
  // The keys must stay as they are, because the import looks up existing values by them.
  static constexpr std::string_view PreUserSkillStandard = "standard_previous_user_skill";
  static constexpr std::string_view PreUserSkillDc = "dc_previous_user_skill";
  static constexpr std::string_view PreUserSkillLo = "lo_previous_user_skill";
  static constexpr std::string_view UserSkillEvent = "user_level_this_event";
};

// The pointer to member lets the same code reach each of the three fields. A new UserSkillType
// needs a row at the index equal to its value, otherwise the lookups would read past the table.
struct StoredSkill {
  std::int8_t UserSkillData::*field;
  std::string_view preference;
};
// Indexed by UserSkillType.
constexpr StoredSkill StoredSkills[] = {
    {&UserSkillData::PrevUserSkillStandart, UserSkillConstants::PreUserSkillStandard},
    {&UserSkillData::PrevUserSkillDc, UserSkillConstants::PreUserSkillDc},
    {&UserSkillData::PrevUserSkillLo, UserSkillConstants::PreUserSkillLo}};

// Undefined is −1, so it fits into the signed 8-bit field.
LiveOpsUserSkillData ToRecord(const EventUserSkill& skill) {
  return {skill.EventId, static_cast<std::int8_t>(skill.UserLevel)};
}
}  // namespace

UserSkillDataSerializationController::UserSkillDataSerializationController(base::Path file,
                                                                           const core::IDataProvider& store)
    : _file(std::move(file)) {
  _file.ImportOldValues([&](UserSkillData& data) {
    // Undefined is passed as the fallback because the fields themselves start at 0, which doesn't
    // mean "unknown".
    for (const auto& [field, preference] : StoredSkills)
      data.*field = static_cast<std::int8_t>(store.GetValue(preference, LevelDifficulty::Undefined));
    data.UserSkillThisEvent = ToRecord(store.GetValue<EventUserSkill>(UserSkillConstants::UserSkillEvent));
  });
}

LevelDifficulty UserSkillDataSerializationController::GetPrevSkillByType(UserSkillType type) const {
  return static_cast<LevelDifficulty>(_file.Get().*StoredSkills[static_cast<int>(type)].field);
}

void UserSkillDataSerializationController::SetPrevSkillByType(UserSkillType type, LevelDifficulty skill) {
  _file.Change([&](UserSkillData& data) {
    data.*StoredSkills[static_cast<int>(type)].field = static_cast<std::int8_t>(skill);
  });
}

EventUserSkill UserSkillDataSerializationController::UserSkillThisEvent() const {
  const auto& stored = _file.Get().UserSkillThisEvent;
  // Before an event has been stored, the caller gets EventId −1 and Undefined, the defaults of
  // EventUserSkill.
  if (!stored) return {};
  return {stored->EventId, static_cast<LevelDifficulty>(stored->USerSkill)};
}

void UserSkillDataSerializationController::SetUserSkillThisEvent(const EventUserSkill& skill) {
  _file.Change([&](UserSkillData& data) { data.UserSkillThisEvent = ToRecord(skill); });
}

}  // namespace game
