// "hints.dat": how many hints the player has, not counting those that come with each level.
#pragma once

#include "serialization/record.h"

namespace game {

struct HintsSerializableData {
  std::uint16_t hintsAmount = 0;  // HintsData clamps it to 0..65535
  // The remote configuration contains a list of bonus hints for all players. This is the number of entries
  // that the player has already received.
  std::uint16_t lastHintsCompensationArraySize = 0;

  bool operator==(const HintsSerializableData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::HintsSerializableData> {
  using Data = game::HintsSerializableData;
  static constexpr RecordInfo Info{.name = "HintsSerializableData", .classId = 40, .payloadType = 4};
  static constexpr std::tuple Fields{Field{1, &Data::hintsAmount},
                                     Field{2, &Data::lastHintsCompensationArraySize}};
};
