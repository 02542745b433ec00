// The magnified cell as a square card over the real one. It shows the notes in a grid, or the digit, stays
// inside the board at its edges, and is not needed once the fingers have magnified the board itself.
#pragma once

#include "engine/draw/image.h"
#include "engine/scene/layout.h"
#include "engine/text/text.h"
#include "game/screen/board/zoomed_cell_controller.h"

namespace game {

class SquareZoomedCellController final : public ZoomedCellController {
 public:
  // container (all that is seen), background, number, edit (a template), edits (their parent), hideOnZoom,
  // edgeShiftThreshold, edgeShiftOffset
  void Describe(engine::Fields& fields) override;
  void OnFollow() override;

  void Initialize(BoardModel& model) override;
  void Show(CellPosition at, engine::Node& cell) override;
  void Hide() override;
  void OnZoom(float zoom) override;
  void SetBackgroundColor(base::Colour colour) override { _look.Background->SetColour(colour); }

 private:
  void Refresh();
  base::Vec2 EdgeShift() const;

  struct Look {
    base::Ref<engine::Node> Container;
    base::Ref<engine::Image> Background;
    base::Ref<engine::Text> NumberText;
    engine::Template EditTemplate;
    base::Ref<engine::Node> EditsContainer;
  };
  Look _look;
  float _hideOnZoom = 1.75f;
  float _edgeShiftThreshold = 1.75f;
  base::Vec2 _edgeShiftOffset;  // in the world: by so much less it is shifted

  BoardModel* _model = nullptr;
  std::vector<base::Ref<engine::Text>> _edits;  // the first is that of the digit 1
  CellPosition _cellPos;
  base::Ref<engine::Node> _cell;
  float _zoomValue = 0;
  base::Subscription _cellChanged;  // while it is shown
};

}  // namespace game
