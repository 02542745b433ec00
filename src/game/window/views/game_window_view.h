// The view of the game window. The board belongs to another scene and is placed over this view's game area.
#pragma once

#include "game/core/board/board_controller.h"
#include "game/screen/bar/in_game_bar_controller.h"
#include "game/screen/input/input_controller.h"
#include "game/window/popups/tooltip_manager.h"
#include "game/window/views/game_window_header.h"
#include "game/window/views/game_window_messages.h"
#include "game/window/views/level_gui_game_view.h"
#include "game/window/views/win_game_field_root.h"
#include "ui/windows/base_window_view.h"

namespace game {

class SmartHintController;

class GameWindowView final : public ui::BaseWindowView {
 public:
  // Fields:
  //   upright, sideways      the layouts for both orientations; `sideways` only exists on tablets
  //   back, themes, options  buttons in the header
  //   ui                     the whole window
  //   ground, bannerGround   the backgrounds of the window and the banner
  //   lake, sidewaysLake     the lakes behind both layouts, which are aligned with the number pad
  //   haze                   the part of `ground` that replaces the lakes on crowded screens
  // plus those of GameWindowHeader and GameWindowMessages
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // Connects `bar` and `input` to the current layout, and to the new one whenever the device is rotated. Both
  // must outlive this view.
  void Initialize(InGameBarController& bar, InputController& input);
  // Call this with null when the level has ended.
  void SetBoard(BoardController* board);
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;

  // Sets the actions of the header buttons. Unsubscribe() removes them.
  void Subscribe(ui::Action onBack, ui::Action onThemes, ui::Action onOptions);
  using ui::BaseWindowView::Subscribe;

  // --- area of the board
  engine::Node& GameArea() const { return _layout->GameArea(); }
  InteractionProvider& GameAreaInteractionProvider() { return _gameAreaInteractionProvider; }
  const engine::Node* FindHintButton() const { return _layout->InputView().node().FindDeep("hint"); }
  const InputViewBase& NumberPad() const { return _layout->InputView(); }
  ui::ZoomablePan* ZoomablePan() const { return _layout->ZoomablePan(); }
  void SetZoomEnabled(bool isEnabled);  // allows or prevents magnifying a large board with two fingers
  void ResetZoom();                     // ends a pinch gesture, but the board stays magnified
  void SetBannerHeight(float height);
  base::Signal<> BadgeRepositioned;  // the game area was moved or resized

  // --- other parts of the window
  GameWindowHeader& Header() { return _header; }
  GameWindowScoreView& ScoreView() const { return _header.ScoreView(); }
  const GameWindowMessages& Messages() const { return _messages; }
  // Messages at the start of a level are between the digit buttons and the tools. If there is no space, they
  // replace the values above the board. Call UpdateValuesVisibility() after showing or closing a message.
  base::Vec2 StartMessagePosition() const;
  void UpdateValuesVisibility() const;
  TooltipManager& Tooltips() { return _tooltipManager; }
  SmartHintController* SmartHintPanel() const { return _smartHintPanel.Get(); }

  // --- end of the level
  IWinGameFieldRoot* WinGameFieldRoot() const { return _winGameFieldRoot.Get(); }
  void CaptureWinSnapshot(IBoardView& board);  // captures the whole board, even if it is magnified
  // Replaces the board with its picture. Everything else stays visible while the win screen fades in over it.
  void OnShowWinAnimation(const ui::Action& onDone);

  engine::OpacityGroup& CanvasMainUi() const { return *_mainUi; }
  engine::OpacityGroup& CanvasGameArea() const { return *GameArea().GetInParents<engine::OpacityGroup>(); }

 protected:
  void OnUnsubscribe() override;

 private:
  void ChooseLayout();
  void LeaveSpaceBelowBoard(base::GameMode mode);
  void AttachLayout();
  static void MoveZoomedBoard(ui::ZoomablePan& from, ui::ZoomablePan& to);
  void AlignLake();
  void PlaceLakeInGap(float gap);
  void PlaceLakeBesideBoard();
  void AdjustBoardToGameArea();

  base::Ref<LevelGuiGameView> _portraitGameView;
  base::Ref<LevelGuiGameView> _landscapeGameView;
  base::Ref<ui::VardButton> _backButton;
  base::Ref<ui::VardButton> _themeSelectorButton;
  base::Ref<ui::VardButton> _settingButton;
  base::Ref<engine::OpacityGroup> _mainUi;
  base::Ref<engine::Node> _background;
  base::Ref<engine::Node> _lake;
  base::Ref<engine::Node> _landscapeLake;
  base::Ref<engine::Node> _haze;
  base::Ref<engine::Node> _popOverBackground;  // behind the banner
  GameWindowHeader _header;
  GameWindowMessages _messages;
  TooltipManager _tooltipManager;
  // These two can be anywhere in the layout.
  base::Ref<SmartHintController> _smartHintPanel;
  base::Ref<IWinGameFieldRoot> _winGameFieldRoot;

  base::Ref<LevelGuiGameView> _layout;  // the current layout
  InteractionProvider _gameAreaInteractionProvider;
  InGameBarController* _bar = nullptr;
  InputController* _input = nullptr;
  BoardController* _board = nullptr;
  // The game area to which the board was last adjusted.
  base::Affine _lastGameAreaTransform;
  base::Vec2 _lastGameAreaSize;
};

}  // namespace game
