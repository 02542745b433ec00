// Lets the hint button explain the next step instead of just filling a cell.
#pragma once

#include "game/screen/input/i_smart_hint.h"
#include "game/window/components/game_window_component.h"

namespace game {

class GameWindowSmartHintComponent final : public GameWindowComponentBase, public ISmartHint {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  // Returns true if hints can be explained in this level. The setting `SmartHint` must be on, and only
  // classic, greater/less and even/odd boards of 9 × 9 cells are supported.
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
