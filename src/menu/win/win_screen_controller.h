// The win screen, which opens after the player has won a level. Its parts appear in this order:
//
//   background → advertisement (if any) → board moves in → confetti → widgets, one by one
//
// After that, the screen accepts input. When the player returns from another window, everything is visible
// immediately.
#pragma once

#include <optional>

#include "game/flow/hooks/window_records.h"
#include "menu/win/win_screen_view.h"
#include "menu/win/win_screen_widgets_controller.h"
#include "platform/ads/interstitial_ad.h"
#include "ui/windows/window_controller.h"

namespace platform {
class AdsSudokuManager;
}
namespace game {
struct CrossSceneData;
class GameTypeController;
class ISudokuAvatarsController;
class SceneHelper;
}  // namespace game

namespace menu {

class IBestScoresWinScreen;
class IMathPuzzleController;
class IRatingPrompt;
class ISudokuOfTheDayAnalytics;
class WinScreenMainContentResolver;

class WinScreenController : public ui::AbstractWindowController<WinScreenView>,
                            public ui::IOpen<game::WinScreenSettings> {
 public:
  struct Services {
    platform::AdsSudokuManager& Ads;
    game::CrossSceneData& Level;
    game::GameTypeController& GameTypes;
    game::SceneHelper& Scenes;
    WinScreenMainContentResolver& Content;
    // The following services belong to features, and may be null.
    game::ISudokuAvatarsController* Avatars;
    IBestScoresWinScreen* BestScores;
    IMathPuzzleController* MathPuzzle;
    IRatingPrompt* Rating;
    ISudokuOfTheDayAnalytics* DayAnalytics;

    static Services FromContainer();
  };
  explicit WinScreenController(Services services = Services::FromContainer()) : _services(services) {}

  std::string ScreenId() const override;
  // Returns the id for analytics. After a math puzzle, it differs from ScreenId().
  std::string GetScreenId() const;
  void Open(game::WinScreenSettings settings) override;
  bool OnBackKey() override { return true; }
  engine::Node* ToastContainer() const { return View().ToastContainer(); }
  void OpenStatistics();

  // Currently unused
  bool IsAnimationsFinished = false;  // whether the opening animation has ended
  base::Signal<WinScreenController&> AnimationFinished;

 protected:
  void OnInit() override;
  void OnSubscribe() override;
  void OnUnsubscribe() override { _widgets->UnSubscribe(); }
  void OnShow(bool playAnimation, ui::Action onComplete) override;
  void AfterShow() override;
  void OnHide(bool playAnimation, ui::Action onComplete) override;
  void OnUnload() override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;

 private:
  void ShowWithOpeningAnimation(ui::Action onComplete);
  void ShowImmediately(ui::Action onComplete);
  void OnClickMoveNext();
  void OnClickMain();
  void OpenNextMathPuzzle();
  void SendTrend(const game::CurrentTrend& trend) const;
  void SendScreen() const;
  void SendScreenAction(std::string_view actionName, const std::string& screenId) const;
  bool IsSudokuOfTheDay() const { return _settings.GameType == base::GameType::SudokuOfTheDay; }
  bool IsMathPuzzle() const { return _settings.GameType == base::GameType::MathPuzzle; }

  Services _services;
  game::WinScreenSettings _settings;
  WinScreenThemeSettings _themeSettings;
  bool _isFirstShow = true;
  bool _isRatingDue = false;
  bool _hasOpenedStatistics = false;
  std::optional<WinScreenWidgetsController> _widgets;
  platform::InterstitialAd _interstitial;
};

}  // namespace menu
