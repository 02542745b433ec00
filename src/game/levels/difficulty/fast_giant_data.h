// "fg_deleted.dat": whether the player has already received free hints because the difficulties Fast and
// Giant were removed, and whether a popup still has to explain this.
#pragma once

#include "serialization/record.h"

namespace game {

struct FastGiantDeletedSerializableData {
  bool FastGiantDeleted = false;
  bool NeedShowPopup = false;

  bool operator==(const FastGiantDeletedSerializableData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::FastGiantDeletedSerializableData> {
  using Data = game::FastGiantDeletedSerializableData;
  static constexpr RecordInfo Info{
      .name = "FastGiantDeletedSerializableData", .classId = 210, .payloadType = 21};
  static constexpr std::tuple Fields{Field{1, &Data::FastGiantDeleted}, Field{2, &Data::NeedShowPopup}};
};
