// Makes the hint button open explained hints. BoardButtonsPanel calls this component through ISmartHint.
#pragma once

#include "game/screen/input/i_smart_hint.h"
#include "game/window/components/game_window_component.h"

namespace game {

class GameWindowSmartHintComponent final : public GameWindowComponentBase, public ISmartHint {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  // Returns true if hints can be explained in this level. This requires a 9 × 9 board of classic,
  // greater/less or even/odd Sudoku, and the setting `SmartHint` must be on.
  bool SmartHintAvailable() const override;
  bool ActivateSmartHint() override;
  std::string SmartHintActive() const override;

  void Subscribe() override;
  void UnSubscribe() override { _promoBubbleShown.Dispose(); }

 private:
  void OnInitialize() override;
  void OnUnInitialize() override;
  base::Subscription _hintClosed;
  base::Subscription _promoBubbleShown;
};

}  // namespace game
