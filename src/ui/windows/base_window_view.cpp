/*
 * Registers a window view for theme changes once, and drops its click handlers whenever the window
 * stops accepting input.
 */
#include "ui/windows/base_window_view.h"

#include "ui/texts/plain_text.h"
#include "ui/themes/game_theme_manager.h"

namespace ui {

void BaseWindowView::Init() {
  AbstractWindowView::Init();
  // If Init runs again, a second registration would call OnThemeChanged twice per theme change.
  if (_followsTheme) return;
  _followsTheme = true;
  FollowTheme(*this, [this](const Palette& palette) { OnThemeChanged(palette); });
}

void BaseWindowView::OnDestroy() {
  Dispose();
  AbstractWindowView::OnDestroy();
}

void BaseWindowView::Unsubscribe() {
  AbstractWindowView::Unsubscribe();
  _clicks.Clear();
}

std::string BaseWindowView::ArabicFix(std::string text) const {
  return ToDisplayText(std::move(text));
}

}  // namespace ui
