#include "game/screen/board/board_types.h"

#include "game/screen/board/square_zoomed_cell_controller.h"
#include "game/screen/board/themed_camera.h"
#include "game/screen/board/variants/classic_board_view.h"
#include "game/screen/board/variants/even_odd_board_view.h"
#include "game/screen/board/variants/jigsaw_board_view.h"
#include "game/screen/board/variants/kakuro_board_view.h"
#include "game/screen/board/variants/kakuro_combinations_view.h"
#include "game/screen/board/variants/killer_board_view.h"
#include "game/screen/board/variants/killer_cell.h"
#include "game/screen/board/variants/more_less_board_view.h"

namespace game {

void RegisterBoardTypes(engine::Types& types) {
  types.Add<AutocompleteAnimationItem>("AutocompleteAnimationItem");
  types.Add<CageLine>("CageLine");
  types.Add<Cell>("Cell");
  types.Add<KillerCell, Cell>("KillerCell");
  types.Add<KakuroCell, Cell>("KakuroCell");
  types.Add<EvenOddCell, Cell>("EvenOddCell");
  types.Add<ClueHalf>("ClueHalf");
  types.Add<MoreLessSign>("MoreLessSign");
  types.Add<SquareZoomedCellController, ZoomedCellController>("SquareZoomedCellController");
  types.Add<EditsView>("EditsView");
  types.Add<KillerEditView, EditsView>("KillerEditView");
  types.Add<EvenOddEditsView, EditsView>("EvenOddEditsView");
  types.Add<ClassicBoardView>("ClassicBoardView");
  types.Add<KillerBoardView>("KillerBoardView");
  types.Add<JigsawBoardView>("JigsawBoardView");
  types.Add<KakuroBoardView>("KakuroBoardView");
  types.Add<KakuroCombinationsView>("KakuroCombinationsView");
  types.Add<MoreLessBoardView>("MoreLessBoardView");
  types.Add<EvenOddBoardView>("EvenOddBoardView");
  types.Add<InteractionProviderListener>("InteractionProviderListener");
  types.Add<ThemedCamera>("ThemedCamera");
}

}  // namespace game
