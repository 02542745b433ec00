// Arranges the header, the bar, the board and the number pad on the screen. The board is as large as
// possible.
//
//   <LevelLayout header="#header">
//     <upright bar="#bar" board="#plate" pad="#pad" margin="4" leastRoom="133">
//       <tall barTop="58" boardTop="112"/> <short barTop="42" boardTop="84"/>
//     </upright>
//     <sideways bar="#side_bar" board="#side_plate" pad="#side_pad" margin="28" leastRoom="264">…</sideways>
//   </LevelLayout>
//
// In `upright`, the bar, the board and the number pad are stacked vertically. In `sideways`, the bar and the
// number pad are next to the board. `leastRoom` is the minimum space for the parts below or next to the
// board.
#pragma once

#include "engine/canvas/layout_system.h"
#include "engine/scene/fields.h"

namespace game {

class LevelLayout final : public engine::Component, public engine::ILayoutGroup {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: header, upright, sideways
  void OnFieldsChanged() override { node().RequestLayout(); }
  void Arrange(engine::Axis axis) override;

 private:
  // Distances from the upper edge. Phones with a short screen use smaller distances.
  struct TopOffsets {
    float HeaderTop = 0;
    float BarTop = 0;
    float BoardTop = 0;
    void Describe(engine::Fields& fields);
  };
  struct Parts {
    base::Ref<engine::Node> Bar;
    base::Ref<engine::Node> Board;
    base::Ref<engine::Node> NumberPad;
    float Margin = 0;             // from the left and right edges of the screen
    float MinNumberPadSpace = 0;  // minimum space for the parts below the board or next to it
    bool IsBoardWide = false;     // the header is as wide as the board instead of the screen
    float NumberPadOverhang = 0;  // how far the number pad extends beyond the board on each side
    TopOffsets TallScreenOffsets;
    TopOffsets ShortScreenOffsets;
    void Describe(engine::Fields& fields);
  };
  void ArrangePortrait(const Parts& parts, engine::Axis axis) const;
  void PlacePortraitPartsOnXAxis(const Parts& parts, float boardSize) const;
  void PlacePortraitPartsOnYAxis(const Parts& parts, float boardSize) const;
  void ArrangeLandscape(const Parts& parts, engine::Axis axis) const;
  void PlaceLandscapePartsOnXAxis(const Parts& parts, float boardSize) const;
  void PlaceLandscapePartsOnYAxis(const Parts& parts, float boardSize) const;
  const TopOffsets& ChooseTopOffsets(const Parts& parts) const;

  base::Ref<engine::Node> _header;
  Parts _portraitParts;
  Parts _landscapeParts;  // empty on phones
};

}  // namespace game
