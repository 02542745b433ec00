// Shows the widgets of the win screen one after another, and then plays their own animations.
#pragma once

#include <deque>

#include "game/flow/hooks/win_widgets.h"
#include "menu/win/win_screen_scroll_view.h"

namespace menu {

class WinScreenWidgetsView {
 public:
  static constexpr float WidgetAnimationDuration = 0.3f;

  explicit WinScreenWidgetsView(WinScreenScrollView& scroll) : _scroll(scroll) {}

  // Returns a coroutine that the win screen must run.
  engine::Routine ShowWidgetsAnimationCor(game::WinScreenWidgets wrappers, ui::Action onComplete,
                                          bool levelPreviewEnabled);
  // Called when the player returns to the win screen. Plays the animations of widgets with new progress.
  void PlayWidgetAnimationIfNeeded(const game::WinScreenWidgets& wrappers);
  void TryShowNextAnimation(ui::Action onQueueEmpty);
  bool HasWidgetsWithFocus() const;
  void ScrollToWidget(game::WinScreenWidgetWrapper& wrapper, float seconds, ui::Action onComplete);

 private:
  void StartWidgetAnimations(const game::WinScreenWidgets& wrappers, ui::Action onComplete,
                             bool levelPreviewEnabled);
  void AnimateWidget(const std::shared_ptr<game::WinScreenWidgetWrapper>& wrapper, ui::Action onQueueEmpty);
  void ShowWidget(const std::shared_ptr<game::WinScreenWidgetWrapper>& wrapper);

  WinScreenScrollView& _scroll;
  std::deque<std::shared_ptr<game::WinScreenWidgetWrapper>> _pendingAnimations;
};

}  // namespace menu
