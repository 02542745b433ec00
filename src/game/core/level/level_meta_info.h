// What a started level belongs to: an ordinary game, a day, an event. Features add their own data.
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
  // The day of a daily challenge.
  virtual std::optional<base::DateTime> Date() const { return {}; }

  bool Limited = false;
};

// A level without one counts as an ordinary game.
inline base::GameType GameTypeOf(const ILevelMetaInfo* info) {
  return info ? info->GameType() : base::GameType::Default;
}

}  // namespace game
