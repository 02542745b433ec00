// Describes what a level belongs to, for example a daily challenge or an event.
#pragma once

#include <memory>
#include <optional>

#include "base/date_time.h"
#include "base/terms/game_terms.h"

namespace game {

class ILevelMetaInfo {
 public:
  virtual ~ILevelMetaInfo() = default;
  virtual base::GameType GameType() const = 0;
  // The day of a daily challenge. std::nullopt for other levels.
  virtual std::optional<base::DateTime> Date() const { return {}; }

  bool Limited = false;
};

// Levels without an ILevelMetaInfo are ordinary levels.
inline base::GameType GameTypeOf(const ILevelMetaInfo* info) {
  return info ? info->GameType() : base::GameType::Default;
}

}  // namespace game
