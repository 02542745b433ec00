#include "features/math/math_puzzle_controller.h"

#include "features/math/screens/math_puzzle_window.h"
#include "ui/transitions/global_fade.h"
#include "ui/transitions/window_transitions.h"
#include "ui/windows/windows_manager.h"

namespace math {

MathPuzzleController::Level MathPuzzleController::GetLevel() const {
  return {.Number = _services.Progress.LevelNum(), .HasChanges = _services.Progress.GetLevel().HasChanges()};
}

void MathPuzzleController::OpenWindow(std::string_view adsPlacement, std::function<void()> beforeOpen) {
  RunBehindFade([this, placement = std::string(adsPlacement), beforeOpen = std::move(beforeOpen)] {
    ui::Run(beforeOpen);
    _services.Ads.AddLevelAttempt();
    const auto openLevel = [this](bool /*wasAdShown*/) {
      Open({.LevelData = _services.Progress.GetLevel()});
    };
    _interstitial.Show(_services.Ads, placement, openLevel);
  });
}

void MathPuzzleController::OpenTutorial() {
  RunBehindFade([this] { Open({.LevelData = MathProgress::GetTutorialLevel(), .ForceTutorialShow = true}); });
}

void MathPuzzleController::OpenWindowWithoutFade() {
  _services.Ads.AddLevelAttempt();
  Open({.LevelData = _services.Progress.GetLevel()});
}

void MathPuzzleController::RunBehindFade(std::function<void()> action) {
  if (_isOpening) return;
  _isOpening = true;
  ui::GlobalFade::Instance()->Show(_scope.WhileAlive(std::move(action)));
}

void MathPuzzleController::Open(MathPuzzleWindowSettings settings) {
  _isOpening = false;
  ui::GlobalFade::Instance()->Hide();
  ui::WindowsManager& windows = _services.Windows();
  // Close the previous level's windows. Otherwise, the stack of open windows would grow with each level.
  if (windows.IsOpened<MathPuzzleWindowViewController>()) windows.CloseAll();
  constexpr bool IsPopup = false;
  windows.Open<MathPuzzleWindowViewController>(std::move(settings), IsPopup,
                                               std::make_shared<ui::EmptyTransition>());
}

}  // namespace math
