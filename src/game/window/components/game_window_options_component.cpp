/*
 * Sends the click to analytics, fills in the model of the options window and opens it.
 */
#include "game/window/components/game_window_options_component.h"

#include "base/terms/window_ids.h"
#include "game/flow/play/open_options.h"
#include "platform/analytics/screens_analytics.h"

namespace game {

using base::WindowsId;

void GameWindowOptionsComponent::OnOptionsButtonClick() {
  platform::ScreensAnalytics::SendScreenAction(WindowsId::GameWindow, platform::ScreenAction::options);
  OptionsWindowModel model{.GameType = GameType(),
                           .GameMode = Window().Settings.LevelConfig.Mode,
                           .From = std::string(WindowsId::GameWindow)};
  // Opened is raised only if the model also gets a callback that raises Closed, so a listener that
  // pauses on one can resume on the other.
  const bool opensOverBoard = Window().Windows.IsTablet() && ui::HasWindowFor<OptionsWindowModel>();
  if (opensOverBoard) {
    model.OnWindowClosed = WhileAlive([this] { Closed.Invoke(); });
    Opened.Invoke();
    View().ResetZoom();
  }
  OpenOptions(Window().Windows, std::move(model));
}

}  // namespace game
