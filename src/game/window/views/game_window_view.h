// The window of a level: header, bar, board plate and number pad in the layout that fits the device and how
// it is held, and the small messages above them. The board itself stands in a scene of its own and keeps to
// the plate.
#pragma once

#include "game/core/board/board_controller.h"
#include "game/screen/bar/in_game_bar_controller.h"
#include "game/screen/input/input_controller.h"
#include "game/window/popups/info_message.h"
#include "game/window/popups/paused_popup.h"
#include "game/window/popups/popup_controller.h"
#include "game/window/views/game_window_score_view.h"
#include "game/window/views/level_gui_game_view.h"
#include "game/window/views/win_game_field_root.h"
#include "game/window/window_features.h"
#include "ui/themes/theme_selector_popup.h"
#include "ui/views/base_window_view.h"
#include "ui/views/logo_view.h"

namespace game {

class GameWindowView final : public ui::BaseWindowView {
 public:
  // upright, sideways (none on phones), back, themes, options, ui (the whole window), ground, bannerGround,
  // title, score (shown instead), streak, themeSelector, styleBadge, styleTutor, startMessage,
  // crocoQuestMessage, streakMessage, infoMessage, pausedPopup
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // Both outlive the view's use of them. Pad and bar of the present layout are theirs from now on.
  void Initialize(InGameBarController& bar, InputController& input);
  // None: the level has ended.
  void SetBoard(BoardController* board);
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;

  // The header's buttons, while the window takes input.
  void Subscribe(ui::Action onBack, ui::Action onThemes, ui::Action onOptions);
  using ui::BaseWindowView::Subscribe;

  // --- the place of the board
  engine::Node& GameArea() const { return _layout->GameArea(); }
  InteractionProvider& GameAreaInteractionProvider() { return _gameAreaInteractionProvider; }
  const engine::Node* HintButtonPlace() const { return _layout->InputView().node().FindDeep("hint"); }
  ui::ZoomablePan* ZoomablePan() const { return _layout->ZoomablePan(); }
  void Zoom(bool isOn);  // whether fingers may magnify a large board
  void ResetZoom();      // lets go of the fingers that do
  void SetBannerHeight(float height);
  base::Signal<> BadgeRepositioned;  // the game area has another place

  // --- what lies over it
  engine::Node& MessagesLayer() const { return *_infoMessage->node().Parent(); }  // features add theirs
  PopupController* StartMessage() const { return _startMessage.Get(); }
  PopupController* CrocoQuestStartMessage() const { return _crocoQuestMessage.Get(); }
  PopupController* AutocompletePopup() const { return _autocompletePopup.Get(); }
  InfoMessageController* InfoMessage() const { return _infoMessage.Get(); }
  PausedPopupController& PausedPopup() const { return *_pausedPopup; }
  TooltipManager& Tooltips() { return _tooltipManager; }
  ISmartHintPanel* SmartHintPanel() const { return _smartHintPanel.Get(); }
  // False when there was nothing to close.
  bool CloseTopMessage();
  bool CloseThemeSelector();

  // --- header
  void UpdateTitle(base::GameType gameType);
  GameWindowScoreView& ScoreView() const { return *_scoreView; }
  void ShowScoreInsteadOfTitle(bool isShown);
  void ShowThemeSelector();
  void CheckStyleTutor();
  void StopStyleTutor();
  void SetDiffProgressStreak(int streak);  // less than 2: nothing to tell

  // --- the end
  IWinGameFieldRoot* WinGameFieldRoot() const { return _winGameFieldRoot.Get(); }
  void CaptureWinSnapshot(IBoardView& board);  // of all of it, also when it was magnified
  void OnShowWinAnimation(const ui::Action& onDone);

  engine::OpacityGroup& CanvasMainUi() const { return *_mainUi; }
  engine::OpacityGroup& CanvasGameArea() const { return *GameArea().GetInParents<engine::OpacityGroup>(); }

 protected:
  void OnUnsubscribe() override;

 private:
  void ChooseLayout();
  void AttachLayout();
  void FollowGameArea();

  base::Ref<LevelGuiGameView> _portraitGameView;
  base::Ref<LevelGuiGameView> _landscapeGameView;
  base::Ref<ui::VardButton> _backButton;
  base::Ref<ui::VardButton> _themeSelectorButton;
  base::Ref<ui::VardButton> _settingButton;
  base::Ref<engine::OpacityGroup> _mainUi;
  base::Ref<engine::Node> _background;
  base::Ref<engine::Node> _popOverBackground;  // behind the banner
  base::Ref<ui::LogoView> _title;
  base::Ref<GameWindowScoreView> _scoreView;
  base::Ref<ui::LocalizedText> _diffProgressStreakText;
  base::Ref<ui::ThemeSelectorPopupController> _themeSelectorPopup;
  base::Ref<ui::StyleBadgeController> _badgeController;
  base::Ref<ui::StyleTutorController> _styleTutorController;
  base::Ref<PopupController> _startMessage;
  base::Ref<PopupController> _crocoQuestMessage;
  base::Ref<PopupController> _autocompletePopup;
  base::Ref<InfoMessageController> _infoMessage;
  base::Ref<PausedPopupController> _pausedPopup;
  TooltipManager _tooltipManager;
  base::Ref<ISmartHintPanel> _smartHintPanel;  // these two are wherever the layout has them
  base::Ref<IWinGameFieldRoot> _winGameFieldRoot;

  base::Ref<LevelGuiGameView> _layout;  // the one in use
  InteractionProvider _gameAreaInteractionProvider;
  InGameBarController* _bar = nullptr;
  InputController* _input = nullptr;
  BoardController* _board = nullptr;
  base::Subscription _eventTitle;  // follows the language
  base::Affine _knownPlace;        // of the game area
  base::Vec2 _knownSize;
};

}  // namespace game
