// The chain of stages below the scene. It scrolls sideways, and has nodes only for the stages in view.
#pragma once

#include "features/holiday/screens/level_item.h"
#include "ui/lists/recycling_list.h"

namespace holiday {

class EventPreparationLevelsPanel final : public engine::Component {
 public:
  using Stages = std::vector<EventPreparationLevelData>;

  void Describe(engine::Fields& fields) override;  // list, strip (which joins the entries), group
  void OnCreate() override;

  // Without `showsProgress` rings are empty and gifts unseen until RunStartAnimation has brought them.
  void Configure(Stages stages, bool showsProgress);
  void UpdateLevelsData(Stages stages, float duration);
  EventPreparationLevelItem* GetItem(int index) const;  // while it is in view
  int GetItemsShiftToCenter() const;  // half of the entries that fit into its view, rounded down
  void SetScrollable(bool isScrollable) { _list->Scroll().SetEnabled(isScrollable); }

  void ForceScrollToIndex(int index) { _list->JumpTo(index, ui::RowPlace::Middle); }
  void RunScrollToAnimation(int index, float duration);
  // Scrolls to the stage, fills its ring and pops its gift.
  void RunStartAnimation(int index, std::function<void()> onComplete);
  void RunHideAnimation();
  void StopAnimations();  // they end at once, with their callbacks

 private:
  const EventPreparationLevelData& StageAt(int index) const {
    return _stages.at(static_cast<std::size_t>(index));
  }
  void ShowProgress(EventPreparationLevelItem& item, int index) const;
  bool CanAnimateScrollToIndex(int index) const { return !_list->IsAt(index, ui::RowPlace::Middle); }

  base::Ref<ui::RecyclingList> _list;
  base::Ref<engine::Node> _strip;
  base::Ref<engine::OpacityGroup> _group;
  Stages _stages;
  bool _showsProgress = false;
  engine::Tween _tween;
};

}  // namespace holiday
