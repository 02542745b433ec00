#include "game/screen/screen_types.h"

#include "game/screen/bar/in_game_bar_view.h"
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
#include "game/screen/pad/autocomplete_skip_button.h"
#include "game/screen/pad/chuck_view.h"
#include "game/screen/pad/game_button_pressed_color.h"
#include "game/screen/pad/landscape_input_view.h"
#include "game/screen/pad/portrait_input_view.h"

namespace game {

void RegisterScreenTypes(engine::Types& types) {
  types.Add<AutocompleteAnimationItem>("AutocompleteAnimationItem");
  types.Add<AutocompleteSkipButton>("AutocompleteSkipButton");
  types.Add<CageLine>("CageLine");
  types.Add<Cell>("Cell");
  types.Add<ChuckView>("ChuckView");
  types.Add<ClassicBoardView>("ClassicBoardView");
  types.Add<ClueHalf>("ClueHalf");
  types.Add<EditsView>("EditsView");
  types.Add<EvenOddBoardView>("EvenOddBoardView");
  types.Add<EvenOddCell, Cell>("EvenOddCell");
  types.Add<EvenOddEditsView, EditsView>("EvenOddEditsView");
  types.Add<GameButtonPressedColor>("GameButtonPressedColor");
  types.Add<HintButton, ui::VardButton>("HintButton");
  types.Add<InGameBarBlock>("InGameBarBlock");
  types.Add<InGameBarView>("InGameBarView");
  types.Add<InteractionProviderListener>("InteractionProviderListener");
  types.Add<JigsawBoardView>("JigsawBoardView");
  types.Add<KakuroBoardView>("KakuroBoardView");
  types.Add<KakuroCell, Cell>("KakuroCell");
  types.Add<KakuroCombinationsView>("KakuroCombinationsView");
  types.Add<KillerBoardView>("KillerBoardView");
  types.Add<KillerCell, Cell>("KillerCell");
  types.Add<KillerEditView, EditsView>("KillerEditView");
  types.Add<LandscapeInputView>("LandscapeInputView");
  types.Add<MoreLessBoardView>("MoreLessBoardView");
  types.Add<MoreLessSign>("MoreLessSign");
  types.Add<NumberButton>("NumberButton");
  types.Add<PadColumn>("PadColumn");
  types.Add<PortraitInputView>("PortraitInputView");
  types.Add<SquareZoomedCellController>("SquareZoomedCellController");
  types.Add<SudokuTimerView>("SudokuTimerView");
  types.Add<ThemedCamera>("ThemedCamera");
  types.Add<ToggleButtonWithText, engine::Toggle>("ToggleButtonWithText");
}

}  // namespace game
