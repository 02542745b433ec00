// Shows the points that a win has earned, such as "+10". The text flies to the player's total and disappears.
#pragma once

#include "engine/canvas/opacity_group.h"
#include "engine/text/text.h"
#include "ui/windows/window.h"

namespace ranks {

class UserProgressWidgetNewXpCounter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: text, place, group
  void SetXp(int xp);                              // also hides the text
  // Shows the text and moves it to its target. If no points were earned, calls `onComplete` immediately.
  void Move(float startupDelay, ui::Action onComplete);
  void Stop() { _sequence.Kill(); }

 private:
  base::Ref<engine::Text> _xpText;
  base::Ref<engine::Node> _place;
  base::Ref<engine::OpacityGroup> _group;
  engine::Sequence _sequence;
  int _xp = 0;
};

}  // namespace ranks
