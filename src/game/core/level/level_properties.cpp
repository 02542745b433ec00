#include "game/core/level/level_properties.h"

#include "base/text.h"

namespace game {

std::string LevelProperties::GetString() const {
  std::string result;
  const auto addCriterion = [&](std::string_view key, const auto& value) {
    result += base::Format(result.empty() ? "[{0}, {1}]" : ", [{0}, {1}]", key, value);
  };
  if (id) addCriterion("id", *id);
  if (difficulty) addCriterion("difficulty", base::NameOf(*difficulty));
  if (difficultyFactor) addCriterion("difficultyFactor", *difficultyFactor);
  return result;
}

}  // namespace game
