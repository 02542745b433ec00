// The window of the math puzzle: one level from its opening to the win screen. It is used again for the next.
#pragma once

#include "features/math/math_puzzle_controller.h"
#include "features/math/screens/math_puzzle_tutorial.h"
#include "platform/ads/bottom_banner.h"
#include "ui/themes/theme_selector_popup.h"
#include "ui/windows/window_view_controller.h"

namespace math {

class MathPuzzleWindowViewController final : public ui::AbstractWindowViewController,
                                             public ui::IOpen<MathPuzzleWindowSettings> {
 public:
  // grid, tutorial, title, back, themes, options, themeSelector, bannerGround; the templates winBoard,
  // designer
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override;
  void Open(MathPuzzleWindowSettings settings) override;
  bool OnBackKey() override;
  void OnFocus(bool hasFocus) override;
  GridMathPuzzle& Grid() const { return *_grid; }

 private:
  void OnInit() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;

  // Not the grid of "How to play", nor a designer's.
  bool CountsAsProgress() const { return _settings.LevelData && !_settings.ForceTutorialShow; }
  void LoadLevel(const MpLevelData& level);
  void SendStart(bool isContinued) const;
  void SavePlacements();
  void OnTutorialFinish();
  void RefreshHeaderAndBanner();
  void PlaceBanner();
  void CountTime(bool goesOn);

  void Leave();
  void OnLevelFinished();
  void OpenWinScreen();

  base::Ref<GridMathPuzzle> _grid;
  base::Ref<MathPuzzleTutorial> _tutorial;
  struct Parts {
    base::Ref<ui::LocalizedText> title;
    base::Ref<ui::VardButton> back, themes, options;
    base::Ref<ui::ThemeSelectorPopupController> themeSelector;
    base::Ref<engine::Node> bannerGround;
    engine::Template winBoard, designer;
  } _parts;

  MathProgress* _progress = nullptr;  // these three live as long as the game
  MathPuzzleController* _controller = nullptr;
  platform::AdsSudokuManager* _ads = nullptr;

  MathPuzzleWindowSettings _settings;
  bool _isOver = false;                        // won or left
  std::optional<base::DateTime> _countsSince;  // none while nobody plays
  base::Ref<engine::Node> _extra;  // made for this opening: the won board, or the designer's panel
  std::optional<platform::BottomBanner> _banner;
  platform::InterstitialWait _interstitial;
  ui::Clicks _clicks;
};

}  // namespace math
