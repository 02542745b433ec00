// The math puzzle as the menu, the win screen and the start see it: opens its window behind `GlobalFade`.
#pragma once

#include "base/scope.h"
#include "features/math/rules/math_progress.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/hooks/feature_scenes.h"
#include "menu/features.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/ads/interstitial_wait.h"

namespace ui {
class WindowsManager;
}

namespace math {

struct MathPuzzleWindowSettings {
  std::optional<MpLevelData> LevelData;  // none: the designer's panel makes the grids
  bool ForceTutorialShow = false;        // from "How to play", outside the progress
  int TutorialPageIndex = 0;
};

class MathPuzzleController final : public menu::IMathPuzzleController, public game::IMathPuzzleResume {
 public:
  struct Services {
    engine::Engine& Engine;
    MathProgress& Progress;
    platform::AdsSudokuManager& Ads;
    game::GameQuitDataSerializationController& QuitData;
    std::function<ui::WindowsManager&()> Windows;  // of the present scene
  };
  explicit MathPuzzleController(Services services) : _services(std::move(services)) {}

  Level GetLevel() const override;
  void OpenWindow(std::string_view adsPlacement, std::function<void()> beforeOpen) override;
  void OpenTutorial() override;
  void OpenWindowWithoutFade() override;

  // Whether the next start goes straight back into the puzzle.
  void SaveGameData() { _services.QuitData.SetData({.LoadGameScene = true, .IsMathPuzzle = true}); }
  void ResetGameData() { _services.QuitData.SetData({}); }

 private:
  // A second request while the first is under way is dropped.
  void BehindFade(std::function<void()> action);
  void Open(MathPuzzleWindowSettings settings);

  Services _services;
  bool _isOpening = false;
  platform::InterstitialWait _interstitial;
  base::Scope _scope;
};

}  // namespace math
