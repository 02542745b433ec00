// Lets the hint button open explained hints. BoardButtonsPanel calls this component through ISmartHint.
#pragma once

#include "game/screen/input/i_smart_hint.h"
#include "game/window/components/game_window_component.h"

namespace game {

class GameWindowSmartHintComponent final : public GameWindowComponentBase, public ISmartHint {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  // Returns whether hints can be explained. This requires a classic, greater/less or even/odd board of 9 × 9
  // cells, and that the setting `SmartHint` is on.
  bool SmartHintAvailable() const override;
  bool ActivateSmartHint() override;
  std::string SmartHintActive() const override;

  void Subscribe() override;
  void UnSubscribe() override { _bubbles.Dispose(); }

 private:
  void OnInitialize() override;
  void OnUnInitialize() override;
  base::Subscription _closed;
  base::Subscription _bubbles;
};

}  // namespace game
