// Describes the levels that a live event asks the game to start, and those that the player can play.
#pragma once

#include <cstdint>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/ref.h"
#include "base/terms/game_terms.h"

namespace engine {
class Node;
}

namespace events {

// Describes a level that an event asks the game to start. Unless `UseAnyLevel` is set, the game passes this
// description back to the event when the level is started, continued, won or lost.
struct EventPlayRequest {
  std::uint32_t EventType = 0;
  std::uint32_t EventId = 0;
  std::string EventAnalyticsId;
  std::uint32_t Segment = 0;
  bool UseAnyLevel = false;  // play an ordinary level instead of one of the event's own
  std::uint32_t LevelNum = 0;
  std::string LevelId;
  std::uint32_t Difficulty = 0;  // from 0 (easy) to 6 (legend)
  float Progress = 0;
  base::Ref<engine::Node> PlayButton;
};

// Copies the description of an event level to another struct, whose numbers may have other types.
template <class Target, class Source>
Target ConvertEventLevel(const Source& source) {
  Target target;
  const auto copyNumber = [](auto& to, auto from) {
    to = static_cast<std::remove_reference_t<decltype(to)>>(from);
  };
  copyNumber(target.EventType, source.EventType);
  copyNumber(target.EventId, source.EventId);
  target.EventAnalyticsId = source.EventAnalyticsId;
  copyNumber(target.Segment, source.Segment);
  copyNumber(target.LevelNum, source.LevelNum);
  target.LevelId = source.LevelId;
  copyNumber(target.Difficulty, source.Difficulty);
  target.Progress = source.Progress;
  if constexpr (requires { target.Limited = source.Limited; }) target.Limited = source.Limited;
  return target;
}

struct EventPlayInfo {
  std::uint32_t EventTypeId = 0;
  std::uint32_t EventId = 0;
  std::uint32_t FinishDateUnixSec = 0;  // in local time, unless the event uses a server's clock
  std::uint32_t AvailableLevels = 0;
  bool IsAnyLevels = false;
};

// Describes any level that the player plays, not only event levels.
using AnyLevel = base::LevelSignalData;
using NamedAmounts = std::vector<std::pair<std::string, std::string>>;

}  // namespace events
