// A button in the middle of the board that resumes the level. It is shown if the level was paused without the
// pause window.
#pragma once

#include "core/services/project_context.h"
#include "engine/scene/node.h"
#include "game/screen/board/i_board_window.h"
#include "ui/controls/vard_button.h"

namespace game {

class PausedPopupController final : public engine::Component {
 public:
  // Fields: continue (hidden at first)
  void Describe(engine::Fields& fields) override { fields("continue", _continueButton); }
  void OnCreate() override {
    Listen(_continueButton->Clicked, [this] { Close(); });
  }

  // Does nothing if there is no window with a board.
  void Show() {
    const auto* window = core::ProjectContext::GetInstance<IBoardWindow>();
    if (!window) return;
    _continueButton->node().SetActive(true);
    _continueButton->node().SetWorldPosition(window->GameArea().WorldPosition());
  }
  // Raises `Closed` even if the button wasn't visible.
  void Close() {
    _continueButton->node().SetActive(false);
    Closed.Invoke();
  }
  base::Signal<> Closed;

 private:
  base::Ref<ui::VardButton> _continueButton;
};

}  // namespace game
