// The view of the win screen: a background with rays, the board, a scrolling list of widgets, two buttons and
// confetti.
#pragma once

#include <optional>

#include "engine/canvas/canvas.h"
#include "game/flow/hooks/win_widgets.h"
#include "menu/win/particles_confetti_view.h"
#include "menu/win/win_columns.h"
#include "menu/win/win_lake.h"
#include "menu/win/win_screen_animation.h"
#include "menu/win/win_screen_background.h"
#include "menu/win/win_screen_content.h"
#include "menu/win/win_screen_rays_view.h"
#include "menu/win/win_screen_theme_view.h"
#include "menu/win/win_screen_widgets_view.h"
#include "ui/windows/base_window_view.h"

namespace menu {

class WinScreenView final : public ui::BaseWindowView, public ui::IShowAnimation {
 public:
  void Describe(engine::Fields& fields) override;
  void Init() override;
  void Subscribe() override;
  void Subscribe(ui::Action onNext, ui::Action onMain);  // sets the actions of the two buttons
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  // Makes the view visible immediately. `onComplete` is called when the opening has ended.
  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;

  // --- opening, in three steps. The buttons can't be used before its end.
  //
  // 1. Fades in the background. The board is still in its previous position, and the other parts are hidden.
  // `onDone` is called at the end of step 2, and must start step 3.
  void PrepareOpening(const game::WinScreenSettings& result, const WinScreenThemeSettings& themeSettings,
                      bool hasMainContent, ui::Action onDone);
  // 2. Moves the board into place, shows everything except the widgets, and plays the confetti.
  void StartWinAnimation();
  // 3. Shows the widgets one after another.
  void ShowWidgetsAnimation(game::WinScreenWidgets wrappers);
  bool IsAnimationComplete() const { return _isAnimationComplete; }

  // --- return from another window
  void PlayWidgetAnimationIfNeeded(const game::WinScreenWidgets& wrappers) {
    _widgetsView->PlayWidgetAnimationIfNeeded(wrappers);
  }
  void RaycastsEnable(bool enable) { _raycasts->SetTakesInput(enable); }

  // --- parts of the view
  void ClearPreviewData();  // removes the board
  engine::Node& LevelPreviewParent() const { return *_levelPreviewParent; }
  float PreviewHeight() const;  // 0 if other content replaces the board
  WinScreenContentProvider& ContentProvider() const { return *_contentProvider; }
  ParticlesConfettiView& Particles() const;
  engine::Node& NextLevelButton() const { return _nextButton->node(); }
  engine::Node* ToastContainer() const { return _toastContainer.Get(); }
  engine::Node& BestScoreBlock() const { return *_bestScoreBlock; }
  engine::Node& ScrollContent() const { return _scrollView->Scroll().Content(); }
  base::Ref<engine::Node> CreateSpacer(float height) const;

  // --- Currently only used by this class
  void SetupScreenMode(base::GameType gameType, const WinScreenThemeSettings& themeSettings);
  void SetNoWidgetsMode(bool noWidgets);
  void PrepareWinScreenAnimation(WinGameFieldRoot* gameFieldRoot, ui::Action onDone);
  void SetViewAfterWinAnimation(WinGameFieldRoot* gameFieldRoot);
  void UpdateViewComponents();

 protected:
  void OnUnsubscribe() override { RaycastsEnable(false); }
  void ShowLogic(ui::Action onComplete) override;
  void HideLogic(ui::Action onComplete) override;
  void OnThemeChanged(const ui::Palette& palette) override;
  void Dispose() override;

 private:
  bool HasMainContent() const { return _afterContentSpacer->IsSelfActive(); }
  float GetContentHeight() const;
  void SetExtraContentHeight(float extraHeight);
  void SetHeightAboveWidgets(float height);
  float GetBoardWidthBesideFriends() const;
  float GetHeightForWidgets() const;  // returns the height of the part of the list where widgets are visible
  float GetHeightBelowVisibleWidgets() const;
  void SetDynamicScreenElements();
  float GetListOffset() const;
  void PlaceRays();
  void CalculateLevelPreviewScale();
  void FadePrizeBelowTitle(float scrollProgress);
  float GetFractionBehindTitle() const;
  void OnScrolled();
  void FinishOpeningAnimation();

  base::Ref<engine::Node> _toastContainer;
  base::Ref<engine::Node> _spacerTemplate;
  base::Ref<ui::VardButton> _nextButton;
  base::Ref<ui::VardButton> _mainButton;
  base::Ref<engine::Node> _title;
  base::Ref<engine::Node> _bestScoreBlock;
  base::Ref<engine::Node> _bestScoreSpacer;
  base::Ref<WinScreenScrollView> _scrollView;
  base::Ref<WinScreenRaysView> _rays;
  base::Ref<ParticlesConfettiView> _confetti;
  base::Ref<ParticlesConfettiView> _wideConfetti;  // for tablets in landscape mode
  base::Ref<WinScreenThemeView> _theme;
  base::Ref<engine::Node> _levelContainer;
  base::Ref<engine::Node> _levelPreviewParent;
  base::Ref<engine::OpacityGroup> _prize;  // contains the board or what replaces it, such as the stars
  base::Ref<engine::Node> _safeArea;
  base::Ref<WinColumns> _columns;
  base::Ref<engine::Node> _afterContentSpacer;
  base::Ref<engine::Node> _spacersForWidgets;
  base::Ref<engine::Node> _spacersForNoWidgets;
  base::Ref<engine::Canvas> _raycasts;
  base::Ref<WinScreenAnimationDataProvider> _animationData;
  base::Ref<WinScreenContentProvider> _contentProvider;
  base::Ref<WinLake> _lake;
  base::Ref<engine::OpacityGroup> _cloud;  // above the widgets if they are beside the board
  WinScreenBackground _background;
  // In canvas units on phones. On tablets, this is a fraction of the safe area's height.
  ui::DeviceSpecificFloat _dynamicHeight;
  base::Colour _defaultRaysColor{1, 1, 1, 38.0f / 255};
  base::Colour _darkRaysColor{0.53f, 0.66f, 0.96f, 0.15f};

  std::optional<float> _contentExtraSpace;  // the padding below the widgets, as defined in the layout
  bool _shrinksPreviewOnScroll = false;
  bool _isAnimationComplete = false;
  base::GameType _gameType = base::GameType::Default;
  WinScreenThemeSettings _themeSettings;
  base::Ref<WinGameFieldRoot> _gameFieldRoot;  // contains the board; null before the first opening
  ui::Action _onShowComplete;
  std::optional<WinScreenWidgetsView> _widgetsView;
  std::unique_ptr<IWinScreenAnimationFlow> _openingAnimation;
};

}  // namespace menu
