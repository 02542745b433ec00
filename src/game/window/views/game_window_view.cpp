#include "game/window/views/game_window_view.h"

#include "core/device/screen_utils.h"
#include "core/services/project_context.h"
#include "core/settings/profiles.h"
#include "engine/canvas/layout_system.h"
#include "engine/engine.h"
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
  fields("bannerGround", _popOverBackground);
  fields("title", _title);
  fields("score", _scoreView);
  fields("streak", _diffProgressStreakText);
  fields("themeSelector", _themeSelectorPopup);
  fields("styleBadge", _styleBadge);
  fields("styleTutor", _styleTutorController);
  fields("startMessage", _startMessage);
  fields.Optional("crocoQuestMessage", _crocoQuestMessage);
  fields("streakMessage", _autocompletePopup);
  fields("infoMessage", _infoMessage);
  fields("pausedPopup", _pausedPopup);
}

void GameWindowView::OnCreate() {
  _smartHintPanel = node().GetInChildren<SmartHintController>();
  _winGameFieldRoot = node().GetInChildren<IWinGameFieldRoot>();
  ChooseLayout();
  Listen(engine().GetLayout().LaidOut, [this] { AdjustBoardToGameArea(); });
}

void GameWindowView::Initialize(InGameBarController& bar, InputController& input) {
  _bar = &bar;
  _input = &input;
  AttachLayout();
  _themeSelectorPopup->Init();
  ShowScoreInsteadOfTitle(bar.Model().ScoreInsteadOfTitle());
}

void GameWindowView::SetBoard(BoardController* board) {
  _board = board;
  _lastGameAreaSize = {};  // the new board hasn't been adjusted to the game area yet
  if (board) engine::LayoutNow(node());
}

// --- layouts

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

void GameWindowView::CloseMessagesForRotation() {
  for (const auto& message : {_startMessage, _crocoQuestMessage})
    if (message) message->Close();
  _tooltipManager.CloseActiveTooltip();
  _infoMessage->Close();  // the cell that it points at has moved
}

void GameWindowView::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  BaseWindowView::OnOrientationChanged(orientation);
  if (!node().IsActive() || !_input) return;
  CloseMessagesForRotation();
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
  for (const auto& message : {_autocompletePopup, _crocoQuestMessage})
    if (message && message->IsShown()) message->SetPosition(gameArea.WorldPosition());
  BadgeRepositioned.Invoke();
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

// --- header

void GameWindowView::Subscribe(ui::Action onBack, ui::Action onThemes, ui::Action onOptions) {
  OnClick(_backButton, std::move(onBack));
  OnClick(_themeSelectorButton, std::move(onThemes));
  OnClick(_settingButton, std::move(onOptions));
}

void GameWindowView::ShowScoreInsteadOfTitle(bool isShown) {
  _scoreView->node().SetActive(isShown);
  _title->node().SetActive(!isShown);
}

void GameWindowView::UpdateTitle(base::GameType gameType) {
  const auto* eventTexts = core::ProjectContext::GetInstance<ILiveOpsLocalization>();
  if (!eventTexts || gameType != base::GameType::LiveOps) return;
  auto& localization = core::ProjectContext::Get<ui::LocalizationController>();
  const auto showEventTitle = [this, eventTexts, &localization] {
    _title->SetEventTitle(eventTexts->GetEventTitle(localization.IsArabic()));
  };
  _languageSubscription = localization.OnLanguageChange.Subscribe(showEventTitle);
  showEventTitle();
}

void GameWindowView::OnUnsubscribe() {
  _layout->InputView().ResetNumbersState();
  StopStyleTutorial();
}

// Opens the theme selector. It also offers digit styles, so the badge that draws attention to them is no
// longer needed.
void GameWindowView::ShowThemeSelector() {
  StopStyleTutorial();
  _themeSelectorPopup->Show();
  ui::StylesController* styles = ui::FindOfferedStyles();
  if (!styles) return;
  styles->MarkBadgeAsSeen();
  const auto& profile = core::ProjectContext::Get<core::GameProfileManager>();
  const bool isOpenedBeforeTutorial = profile.TotalFinishedLevels() < 1;
  if (isOpenedBeforeTutorial) styles->MarkTutorialAsSeen();
  _styleBadge->UpdatedState();
}

bool GameWindowView::CloseThemeSelector() {
  if (!_themeSelectorPopup->IsShown()) return false;
  _themeSelectorPopup->Close();
  return true;
}

void GameWindowView::PlayStyleTutorialIfDue() {
  if (_styleTutorController) _styleTutorController->CheckAnimation();
}

void GameWindowView::StopStyleTutorial() {
  if (_styleTutorController) _styleTutorController->StopAnimation();
}

void GameWindowView::SetDiffProgressStreak(int streak) {
  constexpr int MinStreak = 2;
  _diffProgressStreakText->node().SetActive(streak >= MinStreak);
  _diffProgressStreakText->SetKey("game_screen_streak", streak);
}

// --- messages

bool GameWindowView::CloseTopMessage() {
  if (CloseThemeSelector()) return true;
  for (const auto& message : {_startMessage, _crocoQuestMessage, _autocompletePopup}) {
    if (!message || !message->IsShown()) continue;
    message->Close();
    return true;
  }
  if (!_infoMessage->IsShown()) return false;
  _infoMessage->Close();
  return true;
}

// --- end of the level

void GameWindowView::CaptureWinSnapshot(IBoardView& board) {
  ResetZoom();
  if (ZoomablePan()->Content()) ZoomablePan()->SetZoom(1);
  if (IWinGameFieldRoot* root = WinGameFieldRoot()) root->CaptureWinSnapshot(board);
}

void GameWindowView::OnShowWinAnimation(const ui::Action& onDone) {
  _background->SetActive(false);
  if (IWinGameFieldRoot* root = WinGameFieldRoot()) root->OnBeforeWinAnimationInGameScreen(GameArea());
  CanvasGameArea().node().SetActive(false);
  ui::Run(onDone);
}

}  // namespace game
