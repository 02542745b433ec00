// Stores the difficulty that suits the player, which is calculated from their recent wins. If they haven't
// won a level in the last week, the stored difficulty can be used instead.
#pragma once

#include "base/terms/game_terms.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "game/levels/difficulty/user_skill_record.h"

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
