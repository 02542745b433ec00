/*
 * Carries out the avatars' requests for sounds, toasts and windows with the game's own services.
 * The window manager is looked up again for each call and can be null, so its users check it.
 * Toasts take a longer path: ShowToast creates a ui::ToastController inside the current win screen
 * if there is none yet, and then passes the texts to the timed toast.
 */
#include "features/avatars/host/game_adapter.h"

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "features/avatars/screens/avatars_screen.h"
#include "menu/me_controller.h"
#include "ui/sound/playback_controller.h"
#include "ui/transitions/previous_screen.h"
#include "ui/windows/windows_manager.h"

namespace avatars {

namespace {
// Returns the node of the win screen that contains toasts, or null if another window is on top.
engine::Node* FindToastContainer(const ui::WindowsManager& windows) {
  using base::WindowsId;
  constexpr std::array WinScreens{WindowsId::WinWindow, WindowsId::SudokuOfTheDayWinScreen,
                                  WindowsId::DcWinScreen};
  const ui::IWindowController* topWindow = windows.GetTop();
  // The top window can exist without a view, and the search below needs one.
  if (!topWindow || !topWindow->GetView()) return nullptr;
  const bool isWinScreen = std::ranges::count(WinScreens, topWindow->ScreenId()) > 0;
  return isWinScreen ? topWindow->GetView()->FindDeep("toasts") : nullptr;
}
}  // namespace

void AvatarToastController::TryCreateToast() {
  auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
  engine::Node* parent = windows ? FindToastContainer(*windows) : nullptr;
  if (!parent) return;
  _toast = &_toastTemplate.Make<ui::ToastController>(*parent);
  // Clearing the scope first drops the listener of an earlier toast, so that listeners don't pile
  // up. `windows` isn't null here, because `parent` could only be found through it.
  _scope.Clear();
  _scope.Listen(windows->OpenWindow, [this](ui::IWindowController&) { _timedToast.Hide(); });
}

void AvatarToastController::ShowToast(std::string title, std::string description) {
  if (!_toast) TryCreateToast();
  // Outside a win screen there is still no toast, so the message is dropped and not kept for
  // later.
  if (!_toast) return;
  _timedToast.Show(*_toast, {.TitleText = std::move(title),
                             .DescriptionText = std::move(description),
                             .OnClickEvent = [] { ui::PlaySound(base::SoundType::Button); },
                             .OverrideColors = ui::ToastControllerSettings::Colors::FromTheme()});
}

void AvatarsAdapter::SoundRequest(AvatarsSoundPlacements placement) {
  if (placement == AvatarsSoundPlacements::click) ui::PlaySound(base::SoundType::Button);
}

ui::WindowsManager* AvatarsAdapter::GetWindowsManager() {
  return core::ProjectContext::GetInstance<ui::WindowsManager>();
}

void AvatarsAdapter::ShowToast(std::string title, std::string description) {
  _toastController.ShowToast(std::move(title), std::move(description));
}

void AvatarsAdapter::ReturnToWinScreen() {
  // The fade works on the current screen, so it starts before Back changes which screen that is.
  ui::FadeOutCurrentScreen(engine::Engine::Current());
  if (auto* windows = GetWindowsManager()) windows->Back();
}

void AvatarsAdapter::OpenAvatarsScreen() {
  using Tab = base::TabBarButtonType;
  if (core::ScreenUtils::IsTablet()) return _me.OpenWindow({Tab::Main, Tab::DailyChallenge, Tab::Me});
  if (auto* windows = GetWindowsManager()) windows->Open<AvatarsScreenVc>(AvatarsScreenData{});
}

}  // namespace avatars
