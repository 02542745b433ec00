#include "game/window/views/game_window_view.h"

#include "core/device/screen_utils.h"
#include "engine/canvas/layout_system.h"
#include "engine/engine.h"
#include "game/screen/pad/pad_column.h"
#include "game/window/hint/smart_hint_controller.h"

namespace game {

namespace {
constexpr float BannerMargin = 5;  // between the upper edges of the banner and its background
}

void GameWindowView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("upright", _portraitGameView);
  fields.Optional("sideways", _landscapeGameView);
  fields("back", _backButton);
  fields("themes", _themeSelectorButton);
  fields("options", _settingButton);
  fields("ui", _mainUi);
  fields("ground", _background);
  fields("lake", _lake);
  fields.Optional("sidewaysLake", _landscapeLake);
  fields("haze", _haze);
  fields("bannerGround", _popOverBackground);
  _header.Describe(fields);
  _messages.Describe(fields);
}

void GameWindowView::OnCreate() {
  _smartHintPanel = node().GetInChildren<SmartHintController>();
  _winGameFieldRoot = node().GetInChildren<IWinGameFieldRoot>();
  ChooseLayout();
  Listen(engine().GetLayout().LaidOut, [this] {
    AlignLake();
    AdjustBoardToGameArea();
  });
}

void GameWindowView::Initialize(InGameBarController& bar, InputController& input) {
  _bar = &bar;
  _input = &input;
  AttachLayout();
  _header.Initialize(bar.Model().ScoreInsteadOfTitle());
}

void GameWindowView::SetBoard(BoardController* board) {
  _board = board;
  _lastGameAreaSize = {};  // the new board hasn't been adjusted to the game area yet
  if (board) LeaveSpaceBelowBoard(board->Model()->Config().Mode);
  if (board) engine::LayoutNow(node());
}

// --- layouts

// The possible combinations of a kakuro level are shown between the board and the number pad.
void GameWindowView::LeaveSpaceBelowBoard(base::GameMode mode) {
  constexpr float CombinationsHeight = 20;
  constexpr float CombinationsHeightOnTablets = 25;
  float height = 0;
  if (mode == base::GameMode::Kakuro)
    height = core::ScreenUtils::IsTablet() ? CombinationsHeightOnTablets : CombinationsHeight;
  _portraitGameView->InputView().node().Get<PadColumn>()->SetTopMargin(height);
}

void GameWindowView::ChooseLayout() {
  const bool isSideways = _landscapeGameView && core::ScreenUtils::IsLandscape();
  _layout = isSideways ? _landscapeGameView : _portraitGameView;
  _portraitGameView->node().SetActive(!isSideways);
  if (_landscapeGameView) _landscapeGameView->node().SetActive(isSideways);
  _gameAreaInteractionProvider.SetListener(_layout->GameAreaInteractionListener());
}

void GameWindowView::AttachLayout() {
  _input->SetView(_layout->InputView());
  _bar->SetView(_layout->Bar());
}

// Moves a zoomable board into the area of another layout.
void GameWindowView::MoveZoomedBoard(ui::ZoomablePan& from, ui::ZoomablePan& to) {
  to.SetContent(from.Content());
  to.SetEnabled(from.IsEnabled());
  to.SetZoom(from.ZoomValue());
  from.SetContent(nullptr);
}

void GameWindowView::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  BaseWindowView::OnOrientationChanged(orientation);
  if (!node().IsActive() || !_input) return;
  _messages.CloseForRotation();
  _tooltipManager.CloseActiveTooltip();
  const base::Ref<ui::ZoomablePan> previousPan = ZoomablePan();
  ChooseLayout();
  AttachLayout();
  const bool hadZoomedBoard = previousPan && previousPan->Content();
  if (hadZoomedBoard && previousPan != ZoomablePan()) MoveZoomedBoard(*previousPan, *ZoomablePan());
  if (_board) _board->OnOrientationChange();
  engine::LayoutNow(node());
  // If a hint is being explained, place its highlights over the cells again.
  if (SmartHintController* panel = SmartHintPanel()) panel->OnOrientationChange();
}

// Places the lake where nothing covers the sun. If an advertisement leaves too little space, the haze
// replaces the lake.
void GameWindowView::AlignLake() {
  if (!_board) return;
  constexpr float MinHeightBelowPageDots = 70;
  const bool isLandscape = _layout == _landscapeGameView;
  const float gap = NumberPad().GetToolsGap();
  const bool hasSpaceForMessages = NumberPad().HasSpaceForMessages();
  const bool hasSpaceForLake = hasSpaceForMessages || gap >= MinHeightBelowPageDots;
  // The arrows of these messages point at the sun.
  _messages.SetStartArrowsVisible(hasSpaceForMessages);
  _lake->SetActive(hasSpaceForLake && !isLandscape);
  if (_landscapeLake) _landscapeLake->SetActive(hasSpaceForLake && isLandscape);
  _haze->SetActive(!hasSpaceForLake);
  if (!hasSpaceForLake) return;
  if (isLandscape)
    PlaceLakeBesideBoard();
  else
    PlaceLakeInGap(gap);
}

// Places the lake between the digit buttons and the tools.
void GameWindowView::PlaceLakeInGap(float gap) {
  const base::Rect screen = _background->LocalRect();
  const base::Rect digits = NumberPad().NumberButtons().front()->node().BoundsIn(*_background);
  const float gapBottom = digits.y - gap;

  // In units of the picture:
  const float lakeHeight = _lake->Size().y;
  const float sunHeight = 0.107f * lakeHeight;
  const float mountainHeight = 0.125f * lakeHeight;  // with some sky above the mountains
  const float shoreHeight = 0.03f * lakeHeight;      // below the horizon
  // On the screen:
  constexpr float MessageHeight = 32;   // calm water below the shore, for one line of text
  constexpr float PageDotsHeight = 14;  // the dots for the pages of digits are above the mountains
  const float dotsHeight = NumberPad().HasSpaceForMessages() ? 0 : PageDotsHeight;
  const float availableHeight = gap - dotsHeight - MessageHeight;
  const float landHeight = mountainHeight + shoreHeight;
  // Between these two widths, the house and the ducks are visible once.
  constexpr float MinWidth = 344;
  const float maxWidth = 1.44f * _lake->Size().x;
  const float scale =
      std::clamp(availableHeight / landHeight, screen.width / maxWidth, screen.width / MinWidth);
  const float spareHeight = std::max(0.0f, availableHeight - scale * landHeight);
  const float waterHeight =
      std::min(scale * shoreHeight + MessageHeight + spareHeight / 2, gap - scale * sunHeight);
  _lake->SetPosition({0, gapBottom + waterHeight - screen.y});
  _lake->SetScale(scale);
}

// Places the lake between the tools and the digit buttons, with the sun in the middle of the number pad.
void GameWindowView::PlaceLakeBesideBoard() {
  constexpr float WaterHeight = 44;  // above the digit buttons, for the reflection of the sun
  const base::Rect screen = _background->LocalRect();
  const base::Rect pad = NumberPad().node().BoundsIn(*_background);
  const base::Rect digits = NumberPad().NumberButtons().front()->node().BoundsIn(*_background);
  _landscapeLake->SetPosition({pad.Center().x - screen.Center().x, digits.Max().y + WaterHeight - screen.y});
}

// Adjusts the board if the game area has changed. The board belongs to another scene, so it isn't notified of
// layout changes in this window.
void GameWindowView::AdjustBoardToGameArea() {
  const engine::Node& gameArea = GameArea();
  const bool isUnchanged =
      gameArea.WorldTransform() == _lastGameAreaTransform && gameArea.Size() == _lastGameAreaSize;
  if (!_board || isUnchanged) return;
  _lastGameAreaTransform = gameArea.WorldTransform();
  _lastGameAreaSize = gameArea.Size();
  _board->RefreshBoardSize();
  _messages.Move(gameArea.WorldPosition(), StartMessagePosition());
  UpdateValuesVisibility();
  BadgeRepositioned.Invoke();
}

base::Vec2 GameWindowView::StartMessagePosition() const {
  return NumberPad().HasSpaceForMessages() ? NumberPad().MessagePlace().WorldPosition()
                                           : _layout->Bar().MessagePosition();
}

void GameWindowView::UpdateValuesVisibility() const {
  _layout->Bar().SetValuesVisible(!_messages.IsStartMessageShown() || NumberPad().HasSpaceForMessages());
}

void GameWindowView::SetZoomEnabled(bool isEnabled) {
  if (ZoomablePan()->Content()) ZoomablePan()->SetEnabled(isEnabled);
}

void GameWindowView::ResetZoom() {
  ZoomablePan()->ResetZoom();
}

void GameWindowView::SetBannerHeight(float height) {
  _input->SetBannerHeight(height);
  const float actualHeight = _input->BannerHeight();
  _popOverBackground->SetActive(actualHeight > 0);
  _popOverBackground->SetSize(engine::Axis::Vertical, actualHeight + BannerMargin);
}

void GameWindowView::Subscribe(ui::Action onBack, ui::Action onThemes, ui::Action onOptions) {
  OnClick(_backButton, std::move(onBack));
  OnClick(_themeSelectorButton, std::move(onThemes));
  OnClick(_settingButton, std::move(onOptions));
}

void GameWindowView::OnUnsubscribe() {
  _layout->InputView().ResetNumbersState();
  _header.StopStyleTutorial();
  _tooltipManager.CloseActiveTooltip();
}

// --- end of the level

void GameWindowView::CaptureWinSnapshot(IBoardView& board) {
  ResetZoom();
  if (ZoomablePan()->Content()) ZoomablePan()->SetZoom(1);
  if (IWinGameFieldRoot* root = WinGameFieldRoot()) root->CaptureWinSnapshot(board);
}

void GameWindowView::OnShowWinAnimation(const ui::Action& onDone) {
  if (IWinGameFieldRoot* root = WinGameFieldRoot()) root->OnBeforeWinAnimationInGameScreen(GameArea());
  ui::Run(onDone);
}

}  // namespace game
