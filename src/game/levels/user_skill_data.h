// The difficulty that was last found to suit the player, for weeks in which they win nothing:
// "user_skill.dat".
#pragma once

#include "base/terms/game_terms.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "serialization/records/progress.h"

namespace game {

// Who asked: ordinary games and tournaments, the daily challenge, events.
enum class UserSkillType { Standard = 0, Dc = 1, Lo = 2 };

// An event keeps the level that the player had when it began.
struct EventUserSkill {
  int EventId = -1;
  base::LevelDifficulty UserLevel = base::LevelDifficulty::Undefined;
  friend bool operator==(const EventUserSkill&, const EventUserSkill&) = default;
};

class UserSkillDataSerializationController {
 public:
  // The first time it takes over what earlier versions kept in the preferences.
  UserSkillDataSerializationController(base::Path file, const core::IDataProvider& store);

  base::LevelDifficulty GetPrevSkillByType(UserSkillType type) const;  // Undefined: none was found yet
  void SetPrevSkillByType(UserSkillType type, base::LevelDifficulty skill);
  EventUserSkill UserSkillThisEvent() const;
  void SetUserSkillThisEvent(const EventUserSkill& skill);

 private:
  core::SaveFile<serialization::UserSkillData> _file;
};

}  // namespace game
