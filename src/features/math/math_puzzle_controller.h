// Opens the math puzzle's window, with a fade that covers the whole screen.
#pragma once

#include "base/scope.h"
#include "features/math/rules/math_progress.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/hooks/feature_scenes.h"
#include "menu/features.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/ads/interstitial_ad.h"

namespace ui {
class WindowsManager;
}

namespace math {

struct MathPuzzleWindowSettings {
  // If empty, the window opens with a panel where level designers can generate grids.
  std::optional<MpLevelData> LevelData;
  bool ForceTutorialShow = false;  // opened with "How to play"; doesn't count as progress
  int TutorialPageIndex = 0;
};

class MathPuzzleController final : public menu::IMathPuzzleController, public game::IMathPuzzleResume {
 public:
  struct Services {
    MathProgress& Progress;
    platform::AdsSudokuManager& Ads;
    game::GameQuitDataSerializationController& QuitData;
    std::function<ui::WindowsManager&()> Windows;  // returns the window manager of the current scene
  };
  explicit MathPuzzleController(Services services) : _services(std::move(services)) {}

  Level GetLevel() const override;
  void OpenWindow(std::string_view adsPlacement, std::function<void()> beforeOpen) override;
  void OpenTutorial() override;
  void OpenWindowWithoutFade() override;

  // Makes the next launch reopen the math puzzle, unless the player was away for too long.
  void SaveGameData() { _services.QuitData.SetData({.LoadGameScene = true, .IsMathPuzzle = true}); }
  void ResetGameData() { _services.QuitData.SetData({}); }

 private:
  // Covers the screen, and then calls `action`. Does nothing if the window is already being opened.
  void RunBehindFade(std::function<void()> action);
  void Open(MathPuzzleWindowSettings settings);

  Services _services;
  bool _isOpening = false;
  platform::InterstitialAd _interstitial;
  base::Scope _scope;
};

}  // namespace math
