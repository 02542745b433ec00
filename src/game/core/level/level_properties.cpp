#include "game/core/level/level_properties.h"

#include "base/text.h"

namespace game {

std::string LevelProperties::GetString() const {
  std::string text;
  const auto add = [&](std::string_view key, const auto& value) {
    text += base::Format(text.empty() ? "[{0}, {1}]" : ", [{0}, {1}]", key, value);
  };
  if (id) add("id", *id);
  if (difficulty) add("difficulty", base::NameOf(*difficulty));
  if (difficultyFactor) add("difficultyFactor", *difficultyFactor);
  return text;
}

}  // namespace game
