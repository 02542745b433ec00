// The hint that explains the next step, as the hint button sees it.
#pragma once

#include "game/screen/input/i_smart_hint.h"
#include "game/window/components/game_window_component.h"

namespace game {

class GameWindowSmartHintComponent final : public GameWindowComponentBase, public ISmartHint {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  // Only boards with rows, columns and boxes of nine can be explained, and no killer boards.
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
