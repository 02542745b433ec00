// The math puzzle's window. The next level reuses it, unless the player has returned to the menu.
#pragma once

#include "core/services/project_context.h"
#include "features/math/math_puzzle_controller.h"
#include "features/math/rules/math_level_session.h"
#include "features/math/screens/math_puzzle_tutorial.h"
#include "platform/ads/bottom_banner.h"
#include "ui/theme_selector/theme_selector_popup.h"
#include "ui/windows/window_view_controller.h"

namespace menu {
class WinGameFieldRoot;
}

namespace math {

class MathPuzzleWindowViewController final : public ui::AbstractWindowViewController,
                                             public ui::IOpen<MathPuzzleWindowSettings> {
 public:
  // Fields, in addition to those of the base class:
  //   grid, tutorial, title, back, themes, options, themeSelector, bannerGround
  //   winBoard, designer (templates)
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override;
  void Open(MathPuzzleWindowSettings settings) override;
  bool OnBackKey() override;
  void OnFocus(bool hasFocus) override;
  GridMathPuzzle& Grid() const { return *_grid; }

 private:
  static MathProgress& Progress() { return core::ProjectContext::Get<MathProgress>(); }
  static MathPuzzleController& Controller() { return core::ProjectContext::Get<MathPuzzleController>(); }
  static platform::AdsSudokuManager& Ads() { return core::ProjectContext::Get<platform::AdsSudokuManager>(); }

  void OnInit() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;

  void ForgetPreviousLevel();
  void LoadLevel(const MpLevelData& level);
  void ShowTitle();
  void ShowTutorialIfNeeded();
  void SaveTilePositions();
  void OnTutorialFinish();
  void RefreshHeaderAndBanner();
  void ListenToButtons();
  void PlaceBanner();

  void ReturnToMenu();
  void OnLevelFinished();
  void OpenWinScreen();
  menu::WinGameFieldRoot& MoveGridToWinBoard();

  base::Ref<GridMathPuzzle> _grid;
  base::Ref<MathPuzzleTutorial> _tutorial;
  struct Parts {
    base::Ref<ui::LocalizedText> title;
    base::Ref<ui::VardButton> back, themes, options;
    base::Ref<ui::ThemeSelectorPopupController> themeSelector;
    base::Ref<engine::Node> bannerGround;
    engine::Template winBoard, designerPanel;
  } _parts;

  MathPuzzleWindowSettings _settings;
  // Empty for the "How to play" grid, and for grids that level designers generate.
  std::optional<MathLevelSession> _session;
  bool _hasEnded = false;  // the level was won or left
  // The frame around the solved grid, or the level designers' panel.
  base::Ref<engine::Node> _winBoardOrDesignerPanel;
  std::optional<platform::BottomBanner> _banner;  // created by OnInit()
  platform::InterstitialAd _interstitial;
  ui::Clicks _clicks;
};

}  // namespace math
