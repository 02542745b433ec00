#include "game/window/window_types.h"

#include "game/window/hint/smart_hint_controller.h"
#include "game/window/popups/pause_window.h"
#include "game/window/views/game_window_layout_specific.h"
#include "game/window/views/game_window_view.h"
#include "game/window/views/level_layout.h"

namespace game {

void RegisterWindowTypes(engine::Types& types) {
  types.Add<GameWindowLayoutSpecific>("GameWindowLayoutSpecific");
  types.Add<GameWindowScoreView>("GameWindowScoreView");
  types.Add<GameWindowView, ui::AbstractWindowView>("GameWindowView");
  types.Add<HintContour>("HintContour");
  types.Add<HintScrim>("HintScrim");
  types.Add<InfoMessageController>("InfoMessageController");
  types.Add<LevelGuiGameView>("LevelGuiGameView");
  types.Add<LevelLayout>("LevelLayout");
  types.Add<PausedPopupController>("PausedPopupController");
  types.Add<PauseWindowView, ui::AbstractWindowView>("PauseWindowView");
  types.Add<PopupController>("PopupController");
  types.Add<SmartHintController>("SmartHintController");
  types.Add<SmartHintPromo>("SmartHintPromo");
  types.Add<SmartHintView>("SmartHintView");
  types.Add<TipPicture>("TipPicture");
}

}  // namespace game
