#include "features/math/screens/math_puzzle_window.h"

#include "base/terms/window_ids.h"
#include "core/device/screen_utils.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "game/flow/play/open_options.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/flow/scenes/scene_helper.h"
#include "menu/win/win_game_field_root.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/controls/vard_button.h"
#include "ui/sound/playback_controller.h"
#include "ui/transitions/vard_transition.h"
#include "ui/windows/windows_manager.h"

namespace math {

using core::ProjectContext;
using platform::AdsPlacements;
using platform::ScreensAnalytics;

namespace {
constexpr float BannerHeightOnTablets = 95;
constexpr float BannerGroundMargin = 5;
// Height of the number of the tutorial's current step, and of the buttons for level designers.
constexpr float FooterHeight = 44;
// Seconds between the win and the win screen.
constexpr float WinPause = 0.6f;

// Equations are read from left to right, even if the screen is mirrored for a right-to-left language.
void UndoMirroring(engine::Node& node) {
  const bool isMirrored = node.Parent()->WorldTransform().Determinant() < 0;
  node.SetScale({isMirrored ? -1.0f : 1.0f, 1});
}
}  // namespace

void MathPuzzleWindowViewController::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("grid", _grid);
  fields("tutorial", _tutorial);
  fields("title", _parts.title);
  fields("back", _parts.back);
  fields("themes", _parts.themes);
  fields("options", _parts.options);
  fields("themeSelector", _parts.themeSelector);
  fields("bannerGround", _parts.bannerGround);
  fields("winBoard", _parts.winBoard);
  fields("designer", _parts.designerPanel);
}

std::string MathPuzzleWindowViewController::ScreenId() const {
  return std::string(base::WindowsId::MathPuzzleWindow);
}

// --- opening

void MathPuzzleWindowViewController::OnInit() {
  _banner.emplace(Ads(), AdsPlacements::MathPuzzleBanner);
  Listen(_grid->OnFieldChanged, [this] { SaveTilePositions(); });
  Listen(_grid->OnLevelFinished, [this] { OnLevelFinished(); });
}

void MathPuzzleWindowViewController::Open(MathPuzzleWindowSettings settings) {
  ForgetPreviousLevel();
  _parts.themeSelector->Init();
  PlaceBanner();
  _settings = std::move(settings);
  if (_settings.LevelData)
    LoadLevel(*_settings.LevelData);
  else
    _winBoardOrDesignerPanel = _parts.designerPanel.Make(*_grid->node().Parent());
  ShowTitle();
  ShowTutorialIfNeeded();
  const bool hasFooter = !_session || _tutorial->IsShown();
  _grid->SetFooterHeight(hasFooter ? FooterHeight : 0);
  SaveTilePositions();
  RefreshHeaderAndBanner();
  if (!_session) return;
  _session->Start();
  ScreensAnalytics::SendScreen(ScreenId(), ProjectContext::Get<game::CrossSceneData>().From);
  Controller().SaveGameData();
}

void MathPuzzleWindowViewController::ForgetPreviousLevel() {
  _session.reset();
  _hasEnded = false;
  if (_winBoardOrDesignerPanel) _winBoardOrDesignerPanel->Destroy();
  _tutorial->Hide();
}

void MathPuzzleWindowViewController::LoadLevel(const MpLevelData& level) {
  _grid->SetupGridData(level.MakeGrid(), level.SavedData.value_or(std::vector<std::int16_t>()));
  if (!_settings.ForceTutorialShow) _session.emplace(Progress(), level, _grid->Model().Size());
}

void MathPuzzleWindowViewController::ShowTitle() {
  if (_settings.ForceTutorialShow)
    _parts.title->SetKey("math_puzzle_how_to_play_title");
  else
    _parts.title->SetKey("game_screen_math_puzzle_level", Progress().LevelNum() + 1);
}

void MathPuzzleWindowViewController::ShowTutorialIfNeeded() {
  using enum game::TutorialSource;
  const bool isFirstTutorial =
      _session && _settings.LevelData->IsTutorial() && !Progress().TutorialComplete();
  if (!_settings.ForceTutorialShow && !isFirstTutorial) return;
  _tutorial->Show(*_grid, _settings.TutorialPageIndex, isFirstTutorial ? Install : HowToPlay,
                  [this] { OnTutorialFinish(); });
}

void MathPuzzleWindowViewController::PlaceBanner() {
  const float deviceBannerHeight =
      core::ScreenUtils::IsTablet() ? BannerHeightOnTablets : platform::BottomBanner::HeightOnPhones;
  const float bannerHeight = _banner->ReserveSpace(node(), deviceBannerHeight);
  const float groundHeight = bannerHeight > 0 ? bannerHeight + BannerGroundMargin : 0;
  _parts.bannerGround->SetSize(engine::Axis::Vertical, groundHeight);
}

void MathPuzzleWindowViewController::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  AbstractWindowViewController::OnOrientationChanged(orientation);
  PlaceBanner();
  if (!IsSubscribed()) return;
  _banner->Hide();  // hide it first, because it keeps its height while it is visible
  RefreshHeaderAndBanner();
}

void MathPuzzleWindowViewController::RefreshHeaderAndBanner() {
  const bool isPlaying = _session && !_tutorial->IsShown();
  _parts.themes->node().SetActive(isPlaying);
  _parts.options->node().SetActive(isPlaying);
  _parts.bannerGround->SetActive(isPlaying && Ads().GetBannerHeight() > 0);
  _grid->SetBannerHeight(_parts.bannerGround->Size().y);
  if (isPlaying) _banner->Show();
}

// --- playing

void MathPuzzleWindowViewController::OnSubscribe() {
  if (_hasEnded) return Unsubscribe();
  RefreshHeaderAndBanner();
  ListenToButtons();
  if (_session) _session->ResumeTimer();
  // If the last tile arrived while another window was open, OnLevelFinished() did nothing.
  const auto checkForMissedWin = [this] { _grid->CalculateEquations(); };
  After(0, checkForMissedWin);
}

void MathPuzzleWindowViewController::ListenToButtons() {
  _clicks.Add(_parts.back, [this] { ReturnToMenu(); });
  _clicks.Add(_parts.themes, [this] {
    ScreensAnalytics::SendScreenAction(ScreenId(), "palette");
    _parts.themeSelector->Show();
  });
  _clicks.Add(_parts.options, [this] {
    ScreensAnalytics::SendScreenAction(ScreenId(), platform::ScreenAction::options);
    game::OpenOptions(
        Manager(),
        {.GameType = base::GameType::MathPuzzle, .GameMode = base::GameMode::MathPuzzle, .From = ScreenId()});
  });
}

void MathPuzzleWindowViewController::OnUnsubscribe() {
  _clicks.Clear();
  _banner->Hide();
  if (_session) _session->PauseTimer();
}

void MathPuzzleWindowViewController::OnFocus(bool hasFocus) {
  if (!_session) return;
  if (hasFocus && IsSubscribed())
    _session->ResumeTimer();
  else
    _session->PauseTimer();
}

void MathPuzzleWindowViewController::SaveTilePositions() {
  if (_session && !_tutorial->IsShown() && !_hasEnded) _session->SaveTiles(_grid->Model().GetSavedData());
}

void MathPuzzleWindowViewController::OnTutorialFinish() {
  Progress().OnTutorialFinish();
  SaveTilePositions();
  RefreshHeaderAndBanner();
  _grid->RemoveFooterWhenIdle();
}

// --- leaving and winning

bool MathPuzzleWindowViewController::OnBackKey() {
  if (_parts.themeSelector->IsShown()) {
    _parts.themeSelector->Close();
    return true;
  }
  ui::PlaySound(base::SoundType::Button);
  ReturnToMenu();
  return true;
}

void MathPuzzleWindowViewController::ReturnToMenu() {
  if (_session) _session->ReportQuit();
  ScreensAnalytics::SendScreenAction(ScreenId(), "back");
  if (_tutorial->IsShown()) _tutorial->SendCloseEvent();
  _hasEnded = true;
  Unsubscribe();
  Controller().ResetGameData();
  ProjectContext::Get<game::SceneHelper>().ReturnToMenu(ScreenId());
}

void MathPuzzleWindowViewController::OnLevelFinished() {
  if (!_settings.LevelData || !IsSubscribed() || _hasEnded) return;
  _hasEnded = true;
  Progress().OnLevelFinish(*_settings.LevelData);
  _parts.themeSelector->Close();
  Unsubscribe();
  Controller().ResetGameData();
  if (_session) _session->ReportWin();
  const auto showAdThenWinScreen = [this] {
    if (!_session) return OpenWinScreen();
    _interstitial.Show(Ads(), AdsPlacements::MathPuzzleGameOverInterstitial,
                       [this](bool /*wasShown*/) { OpenWinScreen(); });
  };
  After(WinPause, showAdThenWinScreen).SetUnscaled();
}

void MathPuzzleWindowViewController::OpenWinScreen() {
  constexpr auto DifficultyOfAllLevels = base::LevelDifficulty::Medium;
  game::WinScreenSettings win;
  win.GameType = base::GameType::MathPuzzle;
  win.GameMode = base::GameMode::MathPuzzle;
  win.Difficulty = DifficultyOfAllLevels;
  win.WinGameFieldRoot = MoveGridToWinBoard();
  const bool isPopup = false;
  ui::OpenFor(Manager(), std::move(win), isPopup, std::make_shared<ui::HideLaterTransition>(WinPause));
}

// Moves the cells into the frame on the win screen. (Other modes show a screenshot of the board there.)
menu::WinGameFieldRoot& MathPuzzleWindowViewController::MoveGridToWinBoard() {
  auto& winBoard = _parts.winBoard.Make<menu::WinGameFieldRoot>(*_grid->node().Parent());
  _winBoardOrDesignerPanel = winBoard.node();
  winBoard.OnBeforeWinAnimationInGameScreen(_grid->Field());
  const int orderAboveWindowBackground = std::max(winBoard.FieldRect().Order(), 0);
  winBoard.FieldRect().SetOrder(orderAboveWindowBackground);
  engine::FadeTo(winBoard.FrameFieldImage(), 1, WinPause / 2).From(0);

  engine::Node& solvedGrid = _grid->Finalize();
  solvedGrid.SetParent(&winBoard.WinFieldPlace());
  UndoMirroring(solvedGrid);
  return winBoard;
}

}  // namespace math
