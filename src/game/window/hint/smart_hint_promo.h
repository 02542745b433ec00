// The bubble that recommends the explained hint to a player who is stuck: after a wrong digit, or after two
// minutes without a touch. At most once a day, three times in all, and never again once the hint was used.
#pragma once

#include <functional>

#include "base/scope.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "game/core/board/board_model.h"
#include "game/window/popups/popup_controller.h"
#include "serialization/records/session.h"

namespace game {

// "smart_hints.dat"
class SmartHintsDataSerializationController final {
 public:
  // A player of an earlier version has kept the two numbers among the preferences.
  SmartHintsDataSerializationController(base::Path file, const core::IDataProvider& preferences);

  int PromoShowCount() const { return _file.Get().PromoShowCount; }
  void SetPromoShowCount(int count);
  // The local day of the last bubble; the first of all days when there was none or the number makes no sense.
  base::DateTime PromoLastShow() const;
  void SetPromoLastShow(base::DateTime localDay);

 private:
  core::SaveFile<serialization::SmartHintsData> _file;
};

class SmartHintPromo final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // bubble, bubbleNode, direction, offset
  void OnUpdate() override;
  void OnEnable() override { ResetTimer(); }
  void OnFocus(bool) override { ResetTimer(); }

  // `onShow` runs just before the bubble appears.
  void Init(BoardModel& board, std::function<void()> onShow);
  void Disable();
  void OnPressHint();
  void HideBubble();

 private:
  void ResetTimer();
  void TryShowPromoBubble();
  void ShowBubble();
  TooltipManager& Tooltips() const;
  static SmartHintsDataSerializationController& Data();

  base::Ref<PopupController> _bubble;
  base::Ref<engine::Node> _bubbleNode;
  base::Vec2 _direction{0, 1};  // from the hint button
  float _offset = 18;
  BoardModel* _board = nullptr;  // of the running level, while this is enabled
  std::function<void()> _onShow;
  float _lastActionTime = 0;
  base::Scope _boardEvents;
};

}  // namespace game
