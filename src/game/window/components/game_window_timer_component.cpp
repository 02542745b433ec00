/*
 * Freezes the timer for three separate reasons: another window is on top, the application has no
 * focus, or an advertisement is shown. Each reason has its own factor on the board, and each
 * listener changes only its own. The end of one reason therefore doesn't cancel another: if a
 * window closes while the application has no focus, that second factor remains set.
 */
#include "game/window/components/game_window_timer_component.h"

#include "core/services/project_context.h"
#include "game/flow/absence/application_focus_observer.h"
#include "ui/windows/windows_manager.h"

namespace game {

using core::ProjectContext;
using platform::AdState;

void GameWindowTimerComponent::OnInitialize() {
  FreezeWhileCovered();
  FreezeWithoutFocus();
  FreezeDuringAds();
}

void GameWindowTimerComponent::FreezeWhileCovered() {
  const auto onTopWindowChanged = [this](const ui::IWindowController* topWindow) {
    // Windows are compared by address, so a null pointer, meaning no top window, also counts as
    // covered.
    const bool isCovered = topWindow != &Window().Window;
    if (Level()) SetTimerFrozen(Board(), TimerFreezeFactors::GameWindowNotOnTop, isCovered);
  };
  ui::WindowsManager& windows = Window().Windows;
  Listen(windows.OpenWindow, [=](ui::IWindowController& openedWindow) { onTopWindowChanged(&openedWindow); });
  // The signal passes the window that has closed, so the new top window has to be looked up.
  Listen(windows.WindowClosed,
         [=, &windows](ui::IWindowController&) { onTopWindowChanged(windows.GetTop()); });
}

void GameWindowTimerComponent::FreezeWithoutFocus() {
  const auto onFocusChanged = [this](bool hasFocus) {
    if (Level()) SetTimerFrozen(Board(), TimerFreezeFactors::ApplicationNotFocused, !hasFocus);
  };
  auto& focus = ProjectContext::Get<ApplicationFocusObserver>();
  Listen(focus.FocusChanged, onFocusChanged);
  // The signal reports only changes, so the current state has to be applied once by hand.
  onFocusChanged(focus.HasFocus());
}

void GameWindowTimerComponent::FreezeDuringAds() {
  auto& ads = ProjectContext::Get<platform::AdsSudokuManager>();
  Listen(ads.InterstitialStateChanged, [this](AdState state) { OnAdStateChanged(state); });
  Listen(ads.RewardedStateChanged, [this](AdState state) {
    const bool isOnlyRequested = state == AdState::showing;  // the video may start much later
    if (!isOnlyRequested) OnAdStateChanged(state);
  });
  // An advertisement that was opened before the level may still be visible.
  if (ads.IsInterstitialShown()) SetTimerFrozen(Board(), TimerFreezeFactors::AdsShown, true);
}

void GameWindowTimerComponent::OnAdStateChanged(AdState state) {
  const bool isFrozen = Has(Board().TimerFreezeFactors(), TimerFreezeFactors::AdsShown);
  const bool hasEnded = state == AdState::closed || state == AdState::noads;
  // The state `showing` gets here only from interstitials, because the listener for rewarded
  // videos drops it. If `shown` follows, the factor is already set and nothing changes.
  const bool hasStarted = state == AdState::showing || state == AdState::shown;
  if (!isFrozen && hasStarted) SetTimerFrozen(Board(), TimerFreezeFactors::AdsShown, true);
  if (isFrozen && hasEnded) SetTimerFrozen(Board(), TimerFreezeFactors::AdsShown, false);
}

}  // namespace game
