// A button over the middle of a board that was paused without the pause window: it lets the level go on.
#pragma once

#include "core/services/project_context.h"
#include "engine/scene/node.h"
#include "game/screen/board/i_board_window.h"
#include "ui/controls/vard_button.h"

namespace game {

class PausedPopupController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { fields("continue", _continueButton); }  // hidden at first
  void OnCreate() override {
    Listen(_continueButton->Clicked, [this] { Close(); });
  }

  // Nothing while no window has a board.
  void Show() {
    const auto* window = core::ProjectContext::GetInstance<IBoardWindow>();
    if (!window) return;
    _continueButton->node().SetActive(true);
    _continueButton->node().SetWorldPosition(window->GameArea().WorldPosition());
  }
  // Is told also when it was not shown.
  void Close() {
    _continueButton->node().SetActive(false);
    Closed.Invoke();
  }
  base::Signal<> Closed;

 private:
  base::Ref<ui::VardButton> _continueButton;
};

}  // namespace game
