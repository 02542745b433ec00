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

void EventPreparationLevelItem::Part::Describe(engine::Fields& fields) {
  fields("state", state);
  fields("group", group);
}

void EventPreparationLevelItem::Describe(engine::Fields& fields) {
  fields("number", _number);
  fields("ring", _ring);
  fields("gift", _gift);
  fields("part", _parts);
}

void EventPreparationLevelItem::SetData(const EventPreparationLevelData& data) {
  _data = data;
  // If the new state has no text, keep the old text while it fades out.
  if (!data.Text.empty()) _number->SetText(ui::ToDisplayText(data.Text));
}

bool EventPreparationLevelItem::IsVisibleInState(const Part& part) const {
  return std::ranges::any_of(_parts, [&](const Part& otherPart) {
    return otherPart.state == _data.State && otherPart.group.Get() == part.group.Get();
  });
}

void EventPreparationLevelItem::ShowState() {
  for (const Part& part : _parts) {
    part.group->SetAlpha(IsVisibleInState(part) ? 1 : 0);
    part.group->node().SetActive(IsVisibleInState(part));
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
  for (const Part& part : _parts) {
    const bool isShown = IsVisibleInState(part);
    if (isShown && !part.group->node().IsSelfActive()) {
      part.group->SetAlpha(0);
      part.group->node().SetActive(true);
    }
    _stateAnimation.Insert(0,
                           engine::FadeTo(*part.group, isShown ? 1 : 0, isShown ? duration : duration / 2));
  }
  _stateAnimation.OnComplete([this] { ShowState(); });
}

void EventPreparationLevelItem::AppendProgressChange(engine::Sequence& sequence) {
  if (_data.Progress <= MinAnimatedProgress) return;
  sequence.Append(engine::Animate(
      *this, [this] { return _ring->Progress(); }, _data.Progress, ShowLevelProgressDuration,
      [this](float progress) { SetRingProgress(progress); }));
}

engine::Tween EventPreparationLevelItem::GetShowGiftTween() {
  return engine::ScaleTo(*_gift, 1, ShowGiftDuration).SetEase(engine::Ease::OutBack);
}

}  // namespace holiday
