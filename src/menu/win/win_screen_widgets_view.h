// Lets the widgets appear one after another, then plays what they animate themselves, each in the middle of
// the player's view if it wants to be.
#pragma once

#include <deque>

#include "game/flow/hooks/win_widgets.h"
#include "menu/win/more_below_button.h"
#include "menu/win/win_screen_scroll_view.h"

namespace menu {

class WinScreenWidgetsView {
 public:
  static constexpr float WidgetAnimationDuration = 0.3f;

  // Both outlive it.
  explicit WinScreenWidgetsView(WinScreenScrollView& scroll, const MoreBelowButton* lowerEdge = nullptr)
      : _scroll(scroll), _lowerEdge(lowerEdge) {}

  // Run by the screen, which outlives this and ends the routine with itself.
  engine::Routine ShowWidgetsAnimationCor(game::WinScreenWidgets wrappers, ui::Action onComplete,
                                          bool levelPreviewEnabled);
  // The animations of their own once more, when the player comes back.
  void PlayWidgetAnimationIfNeeded(const game::WinScreenWidgets& wrappers);
  void TryShowNextAnimation(ui::Action onQueueEmpty);
  bool HasWidgetsWithFocus() const;
  void ScrollToWidget(game::WinScreenWidgetWrapper& wrapper, float seconds, ui::Action onComplete);

 private:
  void ShowWidget(const std::shared_ptr<game::WinScreenWidgetWrapper>& wrapper);

  WinScreenScrollView& _scroll;
  const MoreBelowButton* _lowerEdge;
  std::deque<std::shared_ptr<game::WinScreenWidgetWrapper>> _animated;
};

}  // namespace menu
