// A bubble that recommends explained hints to players who are stuck. It appears after a wrong digit, or after
// two minutes without a touch. It appears at most once a day and three times in total, and never again once
// the player has used such a hint.
#pragma once

#include <functional>

#include "base/scope.h"
#include "game/core/board/board_model.h"
#include "game/window/popups/popup_controller.h"
#include "ui/device/device_specific.h"

namespace game {

class SmartHintPromo final : public engine::Component {
 public:
  // Fields: bubble, bubbleNode, arrow, offset
  void Describe(engine::Fields& fields) override;
  void OnUpdate() override;
  void OnEnable() override { ResetTimer(); }
  void OnFocus(bool) override { ResetTimer(); }

  // `onShow` is called just before the bubble appears.
  void Init(BoardModel& board, std::function<void()> onShow);
  void Disable();
  void OnPressHint();
  void HideBubble();

 private:
  void OnCellChanged(const CellChangedMeta& change);
  void OnTimerTick(float playTime);
  void ResetTimer();
  void TryShowPromoBubble();
  void CountBubble(base::DateTime today);
  void ShowBubble();
  base::Vec2 PlaceBubble(const engine::Node& hintButton);
  base::Rect FindAvailableArea(const engine::Node& hintButton) const;
  void AlignBubble(const engine::Node& hintButton, const base::Rect& area);
  TooltipManager& Tooltips() const;

  base::Ref<PopupController> _bubble;
  base::Ref<engine::Node> _bubbleNode;
  base::Ref<engine::Node> _arrow;
  ui::DeviceSpecificFloat _bubbleOffset;  // the largest distance between the button and the bubble
  BoardModel* _board = nullptr;           // null if the bubble can't appear in this level any more
  std::function<void()> _onShow;
  float _lastActionTime = 0;
  base::Scope _boardEvents;
};

}  // namespace game
