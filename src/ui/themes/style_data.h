// "style.dat": the font of the digits on the board, and which hints about this setting the player has already
// seen: a badge, a speech bubble and an animated finger.
#pragma once

#include "serialization/record.h"

namespace ui {

struct StyleData {
  int StyleIndex = 0;
  bool IsBadgeShown = false;
  bool IsBubbleShown = false;
  bool IsTutorShown = false;

  bool operator==(const StyleData&) const = default;
};

}  // namespace ui

template <>
struct serialization::Record<ui::StyleData> {
  using Data = ui::StyleData;
  static constexpr RecordInfo Info{.name = "StyleData", .classId = 1, .payloadType = 28};
  static constexpr std::tuple Fields{Field{1, &Data::StyleIndex}, Field{2, &Data::IsBadgeShown},
                                     Field{3, &Data::IsBubbleShown}, Field{4, &Data::IsTutorShown}};
};
