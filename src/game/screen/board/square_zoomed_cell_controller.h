// A square card that covers a cell and shows a magnified copy of it. Phones show it while the player writes
// notes on a large board, where the notes are hard to read. It is hidden when the board itself is magnified
// by `hideOnZoom` or more.
#pragma once

#include "engine/draw/image.h"
#include "engine/scene/layout.h"
#include "engine/text/text.h"
#include "game/core/board/board_model.h"

namespace game {

class SquareZoomedCellController final : public engine::Component {
 public:
  // Fields:
  //   container   the node with everything that is visible
  //   background, number
  //   edit        the template of a note
  //   edits       the parent node of the notes
  //   hideOnZoom, edgeShiftThreshold, edgeShiftOffset
  void Describe(engine::Fields& fields) override;
  void OnFollow() override;

  void Initialize(BoardModel& model);
  void Show(CellPosition position, engine::Node& cell);
  void Hide();
  void OnZoom(float zoom);  // `zoom` is the magnification of the board
  void SetBackgroundColor(base::Colour colour) { _parts.Background->SetColour(colour); }

 private:
  void CreateNotes(int digitCount);
  void Refresh();
  void PlaceOverCell();
  base::Vec2 ShiftToStayOnBoard() const;

  struct Parts {
    base::Ref<engine::Node> Card;
    base::Ref<engine::Image> Background;
    base::Ref<engine::Text> NumberText;
    engine::Template NoteTemplate;
    base::Ref<engine::Node> NoteGrid;
  };
  Parts _parts;
  float _hideOnZoom = 1.75f;
  float _edgeShiftThreshold = 1.75f;
  base::Vec2 _edgeShiftOffset;  // world units; reduces the shift at the edge

  BoardModel* _model = nullptr;
  std::vector<base::Ref<engine::Text>> _notes;  // notes in the order of their digits, from 1
  CellPosition _cellPosition;
  base::Ref<engine::Node> _cell;
  float _zoomValue = 0;
  base::Subscription _cellChanged;  // only while the card is shown
};

using ZoomedCellController = SquareZoomedCellController;

}  // namespace game
