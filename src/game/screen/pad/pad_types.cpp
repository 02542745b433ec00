#include "game/screen/pad/pad_types.h"

#include "game/screen/bar/in_game_bar_view.h"
#include "game/screen/pad/autocomplete_skip_button.h"
#include "game/screen/pad/chuck_view.h"
#include "game/screen/pad/game_button_pressed_color.h"
#include "game/screen/pad/landscape_input_view.h"
#include "game/screen/pad/portrait_input_view.h"

namespace game {

void RegisterPadTypes(engine::Types& types) {
  types.Add<AutocompleteSkipButton>("AutocompleteSkipButton");
  types.Add<ChuckView>("ChuckView");
  types.Add<GameButtonPressedColor>("GameButtonPressedColor");
  types.Add<HintButton, ui::VardButton>("HintButton");
  types.Add<LandscapeInputView>("LandscapeInputView");
  types.Add<NumberButton>("NumberButton");
  types.Add<PadColumn>("PadColumn");
  types.Add<PortraitInputView>("PortraitInputView");
  types.Add<ToggleButtonWithText, engine::Toggle>("ToggleButtonWithText");

  types.Add<InGameBarBlock>("InGameBarBlock");
  types.Add<InGameBarView>("InGameBarView");
  types.Add<SudokuTimerView>("SudokuTimerView");
}

}  // namespace game
