#include "game/screen/board/board_types.h"

#include "game/screen/board/classic_board_view.h"
#include "game/screen/board/killer_board_view.h"
#include "game/screen/board/killer_cell.h"
#include "game/screen/board/themed_camera.h"

namespace game {

void RegisterBoardTypes(engine::Types& types) {
  types.Add<AutocompleteAnimationItem>("AutocompleteAnimationItem");
  types.Add<CageLine>("CageLine");
  types.Add<Cell>("Cell");
  types.Add<KillerCell, Cell>("KillerCell");
  types.Add<EditsView>("EditsView");
  types.Add<KillerEditView, EditsView>("KillerEditView");
  types.Add<EvenOddEditsView, EditsView>("EvenOddEditsView");
  types.Add<ClassicBoardView>("ClassicBoardView");
  types.Add<KillerBoardView>("KillerBoardView");
  types.Add<InteractionProviderListener>("InteractionProviderListener");
  types.Add<ThemedCamera>("ThemedCamera");
}

}  // namespace game
