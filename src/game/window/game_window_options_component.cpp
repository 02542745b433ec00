/*
 * Opens the options with a slide transition on phones, and as a modal window on tablets, where the
 * signals Opened and Closed surround it.
 */
#include "game/window/game_window_options_component.h"

#include "base/terms/window_ids.h"
#include "core/screen_utils.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/views/modal_window_transition.h"
#include "ui/windows/windows_by_record.h"

namespace game {

using base::WindowsId;
using ui::VardTransitionType;

void GameWindowOptionsComponent::OnOptionsButtonClick() {
  platform::ScreensAnalytics::SendScreenAction(WindowsId::GameWindow, platform::ScreenAction::options);
  platform::VardimontAnalytics::Create("app_settings_click").Send();
  OptionsWindowModel model{
      .GameType = GameType(), .GameMode = Board().Config().Mode, .From = std::string(WindowsId::GameWindow)};
  if (!core::ScreenUtils::IsTablet()) {
    // Here neither signal is sent.
    ui::OpenFor(Window().Windows, std::move(model), false,
                std::make_shared<ui::VardTransition>(VardTransitionType::Forward,
                                                     ui::VardTransitionDirection::DownToUp));
    return;
  }
  // The options may outlive this component, so the callback checks a weak pointer before it
  // touches `this`.
  const auto onClosed = [this, alive = std::weak_ptr(_alive)] {
    if (!alive.expired()) Closed.Invoke();
  };
  model.OnWindowClosed = onClosed;
  Opened.Invoke();
  const auto* opened = ui::OpenFor(
      Window().Windows, std::move(model), true,
      std::make_shared<ui::ModalWindowTransition>(VardTransitionType::Forward, ui::ModalOpenType::New));
  // A window that failed to open can't report its closing, so Closed is sent here to match Opened.
  if (!opened) return onClosed();
  View().ResetZoom();
}

}  // namespace game
