// A bubble that recommends explained hints to players who are stuck. It appears after a wrong digit or two
// minutes without a touch, at most once a day and three times in total. Players who have already used such a
// hint don't see it.
#pragma once

#include <functional>

#include "base/scope.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "game/core/board/board_model.h"
#include "game/window/popups/popup_controller.h"
#include "serialization/record.h"

namespace game {

// "smart_hints.dat": when and how often the game has promoted the smart hint, which explains the next step.
struct SmartHintsData {
  std::int64_t PromoLastShow = 0;  // in the format of base::ToPackedDate; 0 if never
  int PromoShowCount = 0;
  bool IsMigrated = false;

  bool operator==(const SmartHintsData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::SmartHintsData> {
  using Data = game::SmartHintsData;
  static constexpr RecordInfo Info{.name = "SmartHintsData", .classId = 1, .payloadType = 34};
  static constexpr std::tuple Fields{Field{1, &Data::PromoLastShow}, Field{2, &Data::PromoShowCount},
                                     Field{3, &Data::IsMigrated}};
};

namespace game {

// Stores how many times the bubble has been shown, and when it was last shown.
class SmartHintsDataSerializationController final {
 public:
  // If the file can't be read, imports the values that earlier versions stored in `preferences`.
  SmartHintsDataSerializationController(base::Path file, const core::IDataProvider& preferences);

  int PromoShowCount() const { return _file.Get().PromoShowCount; }
  void SetPromoShowCount(int count);
  // The local date on which the bubble was last shown, or the earliest possible date if it is unknown.
  base::DateTime PromoLastShow() const;
  void SetPromoLastShow(base::DateTime localDay);

 private:
  core::SaveFile<SmartHintsData> _file;
};

class SmartHintPromo final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: bubble, bubbleNode, direction, offset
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
  TooltipManager& Tooltips() const;
  static SmartHintsDataSerializationController& Data();

  base::Ref<PopupController> _bubble;
  base::Ref<engine::Node> _bubbleNode;
  base::Vec2 _direction{0, 1};  // from the hint button to the bubble
  float _offset = 18;
  BoardModel* _board = nullptr;  // null while this component is disabled
  std::function<void()> _onShow;
  float _lastActionTime = 0;
  base::Scope _boardEvents;
};

}  // namespace game
