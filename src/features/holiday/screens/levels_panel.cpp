#include "features/holiday/screens/levels_panel.h"

#include "base/text.h"
#include "engine/motion/animate.h"

namespace holiday {

namespace {
constexpr float OpeningScrollDuration = 0.6f;
constexpr float LevelsPanelHideDuration = 0.2f;
}  // namespace

void EventPreparationLevelsPanel::Describe(engine::Fields& fields) {
  fields("list", _list);
  fields("strip", _connectingLine);
  fields("group", _group);
}

// The line that connects the stages reaches from the middle of the first stage to the middle of the last one.
void EventPreparationLevelsPanel::OnCreate() {
  Listen(_list->Changed, [this] {
    _connectingLine->SetSizeDelta({-_list->ViewLength(), _connectingLine->SizeDelta().y});
  });
}

void EventPreparationLevelsPanel::Configure(Stages stages, bool showsProgress) {
  StopAnimations();
  _stages = std::move(stages);
  _showsProgress = showsProgress;
  const auto fillRow = [this](engine::Node& row, int index) {
    row.SetName(base::Format("stage_{0}", index + 1));
    auto& item = *row.Get<EventPreparationLevelItem>();
    item.UpdateView(GetStage(index));
    ShowProgress(item, index);
  };
  _list->Show({.Count = static_cast<int>(_stages.size()), .Fill = fillRow});
}

void EventPreparationLevelsPanel::ShowProgress(EventPreparationLevelItem& item, int index) const {
  item.SetRingProgress(_showsProgress ? GetStage(index).Progress : 0);
  item.GiftBox().SetScale(_showsProgress ? 1 : 0);
}

void EventPreparationLevelsPanel::UpdateLevelsData(Stages stages, float duration) {
  if (stages.size() != _stages.size()) return Configure(std::move(stages), true);
  _stages = std::move(stages);
  for (int index = _list->FirstShown(); index <= _list->LastShown(); ++index) {
    GetItem(index)->SetRingProgress(GetStage(index).Progress);
    GetItem(index)->UpdateViewWithAnimation(GetStage(index), duration);
  }
}

EventPreparationLevelItem* EventPreparationLevelsPanel::GetItem(int index) const {
  const engine::Node* row = _list->RowAt(index);
  return row ? row->Get<EventPreparationLevelItem>() : nullptr;
}

int EventPreparationLevelsPanel::GetItemsShiftToCenter() const {
  return _stages.empty() ? 0 : static_cast<int>(_list->ViewLength() / _list->RowLength(0) / 2);
}

void EventPreparationLevelsPanel::RunScrollToAnimation(int index, float duration) {
  StopAnimations();
  if (GetItem(index) && CanAnimateScrollToIndex(index))
    _tween = _list->ScrollTo(index, ui::RowAlignment::Centre, duration);
}

void EventPreparationLevelsPanel::RunStartAnimation(int index, std::function<void()> onComplete) {
  StopAnimations();
  const auto onAnimationEnd = [this, onComplete = std::move(onComplete)] {
    _showsProgress = true;
    for (int shownIndex = _list->FirstShown(); shownIndex <= _list->LastShown(); ++shownIndex)
      ShowProgress(*GetItem(shownIndex), shownIndex);
    SetScrollable(true);
    onComplete();
  };
  EventPreparationLevelItem* item = GetItem(index);
  if (!item) return onAnimationEnd();
  SetScrollable(false);
  engine::Sequence animation = engine::MakeSequence(*this);
  if (CanAnimateScrollToIndex(index))
    animation.Append(_list->ScrollTo(index, ui::RowAlignment::Centre, OpeningScrollDuration));
  // After a popup has closed, the ring and the gift are already visible and aren't animated again.
  if (!_showsProgress) {
    item->AppendProgressChange(animation);
    animation.Append(item->GetShowGiftTween());
  }
  _tween = animation.OnComplete(onAnimationEnd);
}

void EventPreparationLevelsPanel::RunHideAnimation() {
  StopAnimations();
  _group->SetAcceptsTouches(false);
  _tween = engine::FadeTo(*_group, 0, LevelsPanelHideDuration);
}

void EventPreparationLevelsPanel::StopAnimations() {
  _tween.Complete();
  for (auto* item : node().GetAllInChildren<EventPreparationLevelItem>()) item->StopAnimation();
  _list->Scroll().Stop();
}

}  // namespace holiday
