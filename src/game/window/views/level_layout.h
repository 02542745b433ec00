// Lays out a level in the part of the screen that is free: the header along the upper edge, the board as
// large as it can be, and what belongs to it around it.
//
//   <LevelLayout header="#header">
//     <upright bar="#bar" board="#plate" pad="#pad" margin="4" leastRoom="133">
//       <tall barTop="58" boardTop="112"/> <short barTop="42" boardTop="84"/>
//     </upright>
//     <sideways bar="#side_bar" board="#side_plate" pad="#side_pad" margin="28" leastRoom="264">…</sideways>
//   </LevelLayout>
//
// Upright, bar, board and pad stand below each other; sideways, bar and pad stand beside the board.
#pragma once

#include "engine/canvas/layout_system.h"
#include "engine/scene/fields.h"

namespace game {

class LevelLayout final : public engine::Component, public engine::ILayoutGroup {
 public:
  void Describe(engine::Fields& fields) override;  // header, upright, sideways
  void OnFieldsChanged() override { node().MarkLayout(); }
  void Place(engine::Axis axis) override;

 private:
  // From the upper edge. Phones that are lower than most are laid out more tightly.
  struct Heights {
    float HeaderTop = 0;
    float BarTop = 0;
    float BoardTop = 0;
    void Describe(engine::Fields& fields);
  };
  struct Parts {
    base::Ref<engine::Node> Bar;
    base::Ref<engine::Node> Board;
    base::Ref<engine::Node> Pad;
    float Margin = 0;          // left and right of everything
    float LeastRoom = 0;       // for what stands below or beside the board
    bool IsBoardWide = false;  // header and bar are as wide as the board, and not as the screen
    float PadOverhang = 0;     // the digits stand below the columns, with so much beside them
    Heights Tall;
    Heights Short;
    void Describe(engine::Fields& fields);
  };
  void PlaceUpright(const Parts& parts, engine::Axis axis) const;
  void PlaceSideways(const Parts& parts, engine::Axis axis) const;
  const Heights& HeightsOf(const Parts& parts) const;

  base::Ref<engine::Node> _header;
  Parts _upright;
  Parts _sideways;  // nothing of it exists on a phone
};

}  // namespace game
