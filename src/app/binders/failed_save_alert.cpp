// Tells the player when the game can't write its files.
#include "app/binders/binders.h"

#include "base/terms/window_ids.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "game/flow/scenes/board_scene.h"
#include "ui/popups/simple_popup.h"
#include "ui/windows/windows_manager.h"

namespace app {

namespace {
bool IsLevelRunning(const engine::Engine& engine) {
  auto* boardScene = engine.GetScenes().FindFirst<game::BoardScene>();
  if (!boardScene || !boardScene->Level()) return false;
  const auto board = boardScene->Level()->BoardController().Model();
  if (!board) return false;
  const bool isBeingCompleted = Has(board->BoardState(), game::BoardState::AutocompleteAnimation);
  return !board->IsResolved() && !isBeingCompleted;
}

// Only show alerts in the menu or in a running level. On other screens, the player might not have time to
// read them.
bool IsInMenuOrRunningLevel(const engine::Engine& engine, const ui::WindowsManager& windows) {
  const ui::IWindowController* topWindow = windows.GetTop();
  if (!topWindow || !engine.GetInput().IsOn()) return false;
  const bool isInMenu = topWindow->ScreenId() == base::WindowsId::MainMenuWindow;
  const bool isInGameWindow = topWindow->ScreenId() == base::WindowsId::GameWindow;
  return isInMenu || (isInGameWindow && IsLevelRunning(engine));
}

void ShowFailedSaveAlert(ui::WindowsManager& windows, const std::function<void()>& onAnswered) {
  const auto closeAlert = [&windows, onAnswered] {
    onAnswered();
    windows.Back();
  };
  ui::OpenSimplePopup(windows, {.TitleKey = "not_saved_title",
                                .DescriptionKey = "not_saved_text",
                                .Picture = "popups/something_wrong",
                                .ScreenId = "not_saved",
                                .Button1Data = {"common_ok", closeAlert}});
}
}  // namespace

// Shows an alert when a file can't be written, but only once per launch. If the screen closes before the
// player has answered the alert, it is shown again.
void AlertAboutFailedSaves(Binding& project) {
  enum class FailureState { None, Unreported, Reported };
  const auto failureState = std::make_shared<FailureState>(FailureState::None);
  project.Listen(base::Runtime::Current().writeFailed, [failureState] {
    if (*failureState == FailureState::None) *failureState = FailureState::Unreported;
  });
  project.Listen(project.engine.FrameEnding, [failureState, &engine = project.engine] {
    if (*failureState != FailureState::Unreported) return;
    auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
    if (!windows || !IsInMenuOrRunningLevel(engine, *windows)) return;
    ShowFailedSaveAlert(*windows, [failureState] { *failureState = FailureState::Reported; });
  });
}

}  // namespace app
