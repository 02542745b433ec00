// The moving parts of a rank widget beside its badge: the "+N" of a gain, and the bar.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/text/text.h"
#include "ui/windows/window.h"

namespace ranks {

class UserProgressWidgetNewXpCounter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // text, place, group
  void SetXp(int xp);                              // and hides it
  // Pops up and flies to its place; without a gain it is complete at once.
  void Move(float startupDelay, ui::Action onComplete);
  void Stop() { _sequence.Kill(); }

 private:
  base::Ref<engine::Text> _xpText;
  base::Ref<engine::Node> _place;
  base::Ref<engine::OpacityGroup> _group;
  engine::Sequence _sequence;
  int _xp = 0;
};

class WidgetProgressBar final : public engine::Component {
 public:
  // fill, end (the marker; may be left out), zero (keeps the smallest fill round)
  void Describe(engine::Fields& fields) override;
  void SetProgress(float value);  // 0..1
  engine::Tween MoveProgress(float end, float duration, float delay = 0,
                             std::function<void(float)> onUpdate = {});
  void Stop() { _tween.Kill(); }

 private:
  base::Ref<engine::Node> _fill;
  base::Ref<engine::Node> _end;
  base::Ref<engine::Node> _zero;
  engine::Tween _tween;
  float _value = 0;
};

}  // namespace ranks
