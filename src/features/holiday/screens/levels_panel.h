// The row of stages in front of the lower part of the holiday scene. It scrolls horizontally, and creates
// nodes only for the visible stages.
#pragma once

#include "features/holiday/screens/level_item.h"
#include "ui/lists/recycling_list.h"

namespace holiday {

class EventPreparationLevelsPanel final : public engine::Component {
 public:
  using Stages = std::vector<EventPreparationLevelData>;

  // Fields: list, strip (the line that connects the stages), group.
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // If `showsProgress` is false, the rings are empty and the gifts are hidden until RunStartAnimation() shows
  // them.
  void Configure(Stages stages, bool showsProgress);
  void UpdateLevelsData(Stages stages, float duration);
  EventPreparationLevelItem* GetItem(int index) const;  // null if it isn't visible
  int GetItemsShiftToCenter() const;  // half the number of stages that fit into the view, rounded down
  void SetScrollable(bool isScrollable) { _list->Scroll().SetEnabled(isScrollable); }

  void ForceScrollToIndex(int index) { _list->JumpTo(index, ui::RowAlignment::Centre); }
  void RunScrollToAnimation(int index, float duration);
  // Scrolls to the stage, fills its ring and shows its gift.
  void RunStartAnimation(int index, std::function<void()> onComplete);
  void RunHideAnimation();
  void StopAnimations();  // skips to the end of all animations, and runs their callbacks

 private:
  const EventPreparationLevelData& GetStage(int index) const {
    return _stages.at(static_cast<std::size_t>(index));
  }
  void ShowProgress(EventPreparationLevelItem& item, int index) const;
  bool CanAnimateScrollToIndex(int index) const {
    return !_list->IsScrolledTo(index, ui::RowAlignment::Centre);
  }

  base::Ref<ui::RecyclingList> _list;
  base::Ref<engine::Node> _connectingLine;
  base::Ref<engine::OpacityGroup> _group;
  Stages _stages;
  bool _showsProgress = false;
  engine::Tween _tween;
};

}  // namespace holiday
