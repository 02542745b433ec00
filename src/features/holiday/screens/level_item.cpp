#include "features/holiday/screens/level_item.h"

#include <algorithm>

#include "engine/motion/animate.h"
#include "engine/text/text.h"
#include "ui/texts/plain_text.h"

namespace holiday {

namespace {
constexpr float ShowLevelProgressDuration = 0.4f;
constexpr float ShowGiftDuration = 0.3f;
constexpr float MinAnimatedProgress = 0.01f;
}  // namespace

void EventPreparationLevelItem::GroupInState::Describe(engine::Fields& fields) {
  fields("state", state);
  fields("group", group);
}

void EventPreparationLevelItem::Describe(engine::Fields& fields) {
  fields("number", _number);
  fields("ring", _ring);
  fields("gift", _gift);
  fields("part", _groupsInStates);
}

void EventPreparationLevelItem::SetData(const EventPreparationLevelData& data) {
  _data = data;
  // If the new state has no text, keep the old text while it fades out.
  if (!data.Text.empty()) _number->SetText(ui::ToDisplayText(data.Text));
}

bool EventPreparationLevelItem::IsVisibleInState(const GroupInState& groupInState) const {
  return std::ranges::any_of(_groupsInStates, [&](const GroupInState& other) {
    return other.state == _data.State && other.group.Get() == groupInState.group.Get();
  });
}

void EventPreparationLevelItem::ShowState() {
  for (const GroupInState& groupInState : _groupsInStates) {
    groupInState.group->SetAlpha(IsVisibleInState(groupInState) ? 1 : 0);
    groupInState.group->node().SetActive(IsVisibleInState(groupInState));
  }
}

void EventPreparationLevelItem::UpdateView(const EventPreparationLevelData& data) {
  _stateAnimation.Kill();
  SetData(data);
  ShowState();
}

void EventPreparationLevelItem::UpdateViewWithAnimation(const EventPreparationLevelData& data,
                                                        float duration) {
  const bool isSameState = data.State == _data.State;
  SetData(data);
  if (isSameState) return;
  _stateAnimation.Kill();
  _stateAnimation = engine::MakeSequence(*this);
  for (const GroupInState& groupInState : _groupsInStates) {
    const bool isShown = IsVisibleInState(groupInState);
    if (isShown && !groupInState.group->node().IsSelfActive()) {
      groupInState.group->SetAlpha(0);
      groupInState.group->node().SetActive(true);
    }
    constexpr float atStart = 0;
    const float targetAlpha = isShown ? 1 : 0;
    const float fadeDuration = isShown ? duration : duration / 2;
    _stateAnimation.Insert(atStart, engine::FadeTo(*groupInState.group, targetAlpha, fadeDuration));
  }
  _stateAnimation.OnComplete([this] { ShowState(); });
}

void EventPreparationLevelItem::AppendProgressChange(engine::Sequence& sequence) {
  if (_data.Progress <= MinAnimatedProgress) return;
  const auto getShownProgress = [this] { return _ring->Progress(); };
  const auto showProgress = [this](float progress) { SetRingProgress(progress); };
  sequence.Append(
      engine::Animate(*this, getShownProgress, _data.Progress, ShowLevelProgressDuration, showProgress));
}

engine::Tween EventPreparationLevelItem::GetShowGiftTween() {
  return engine::ScaleTo(*_gift, 1, ShowGiftDuration).SetEase(engine::Ease::OutBack);
}

}  // namespace holiday
