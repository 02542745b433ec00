#include "features/avatars/host/game_adapter.h"

#include "base/terms/window_ids.h"
#include "core/services/project_context.h"
#include "features/avatars/screens/avatars_screen.h"
#include "menu/me_controller.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace avatars {

namespace {
constexpr float ToastDelay = 5;  // seconds

// Every kind of win screen has a node of this name.
engine::Node* FindToastContainer(const ui::WindowsManager& windows) {
  using base::WindowsId;
  constexpr std::array WinScreens{WindowsId::WinWindow, WindowsId::SudokuOfTheDayWinScreen,
                                  WindowsId::DcWinScreen};
  const ui::IWindowController* top = windows.GetTop();
  if (!top || !top->GetView() || std::ranges::count(WinScreens, top->ScreenId()) == 0) return nullptr;
  return top->GetView()->FindDeep("toasts");
}
}  // namespace

void AvatarToastController::TryCreate() {
  auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
  engine::Node* parent = windows ? FindToastContainer(*windows) : nullptr;
  if (!parent) return;
  _toast = &_toastTemplate.Make<ui::ToastController>(*parent);
  _toastIsShowing = false;
  _scope.Clear();
  _scope.Listen(windows->OpenWindow, [this](ui::IWindowController&) { Hide(); });
}

void AvatarToastController::ShowToast(std::string title, std::string description) {
  if (!_toast) TryCreate();
  if (!_toast || std::exchange(_toastIsShowing, true)) return;
  const auto close = [this] {
    ui::PlaySound(base::SoundType::Button);
    Hide();
  };
  _toast->OnInit(
      {std::move(title), std::move(description), close, ui::ToastControllerSettings::Colors::FromTheme()});
  _toast->OnSubscribe();
  _toast->PlayShow();
  _toastDelay = _toast->After(
      ToastDelay, [this] { Hide(); }, true);
}

void AvatarToastController::Hide() {
  if (!std::exchange(_toastIsShowing, false) || !_toast) return;
  _toastDelay.Kill();
  _toast->OnUnsubscribe();
  _toast->PlayHide();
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
  if (auto* windows = GetWindowsManager()) windows->Back();
}

void AvatarsAdapter::OpenAvatarsScreen() {
  using Tab = base::TabBarButtonType;
  if (core::ScreenUtils::IsTablet()) return _me.OpenWindow({Tab::Main, Tab::DailyChallenge, Tab::Me});
  if (auto* windows = GetWindowsManager()) windows->Open<AvatarsScreenVc>(AvatarsScreenData{});
}

}  // namespace avatars
