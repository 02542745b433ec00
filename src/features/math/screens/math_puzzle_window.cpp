#include "features/math/screens/math_puzzle_window.h"

#include "base/runtime.h"
#include "base/terms/window_ids.h"
#include "core/device/screen_utils.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "game/flow/play/open_options.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/flow/scenes/scene_helper.h"
#include "menu/win/win_game_field_root.h"
#include "platform/analytics/math_puzzle_analytics.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/controls/vard_button.h"
#include "ui/sound/playback_controller.h"
#include "ui/views/vard_transition.h"
#include "ui/windows/windows_manager.h"

namespace math {

using core::ProjectContext;
using platform::AdsPlacements;
using platform::MathPuzzleAnalytics;
using platform::ScreensAnalytics;

namespace {
constexpr float BannerRoomOnTablets = 95;
constexpr float BannerGroundMargin = 5;
// Seconds between the win and the win screen. The transition to the win screen also takes this long.
constexpr float WinPause = 0.6f;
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
  fields("designer", _parts.designer);
}

std::string MathPuzzleWindowViewController::ScreenId() const {
  return std::string(base::WindowsId::MathPuzzleWindow);
}

// --- opening

void MathPuzzleWindowViewController::OnInit() {
  _progress = &ProjectContext::Get<MathProgress>();
  _controller = &ProjectContext::Get<MathPuzzleController>();
  _ads = &ProjectContext::Get<platform::AdsSudokuManager>();
  _banner.emplace(*_ads, AdsPlacements::MathPuzzleBanner);
  Listen(_grid->OnFieldChanged, [this] { SavePlacements(); });
  Listen(_grid->OnLevelFinished, [this] { OnLevelFinished(); });
}

void MathPuzzleWindowViewController::Open(MathPuzzleWindowSettings settings) {
  _settings = {};  // don't save anything while the new grid is set up
  _isOver = false;
  if (_addedNode) _addedNode->Destroy();
  _tutorial->Hide();
  _parts.themeSelector->Init();
  PlaceBanner();
  if (settings.LevelData) LoadLevel(*settings.LevelData);
  _settings = std::move(settings);
  if (!_settings.LevelData) _addedNode = _parts.designer.Make(*_grid->node().Parent());
  if (_settings.ForceTutorialShow)
    _parts.title->SetKey("math_puzzle_how_to_play_title");
  else
    _parts.title->SetKey("game_screen_math_puzzle_level", _progress->LevelNum() + 1);

  const bool isContinued = _settings.LevelData && _settings.LevelData->HasChanges();
  const bool isUntaught =
      CountsAsProgress() && _settings.LevelData->IsTutorial() && !_progress->TutorialComplete();
  if (_settings.ForceTutorialShow || isUntaught) {
    using enum platform::TutorialSource;
    _tutorial->Show(*_grid, _settings.TutorialPageIndex, isUntaught ? Install : HowToPlay,
                    [this] { OnTutorialFinish(); });
  }
  SavePlacements();
  RefreshHeaderAndBanner();
  if (!CountsAsProgress()) return;
  SendStart(isContinued);
  _controller->SaveGameData();
}

void MathPuzzleWindowViewController::LoadLevel(const MpLevelData& level) {
  _grid->SetupGridData(level.MakeGrid(), level.SavedData.value_or(std::vector<std::int16_t>()));
}

void MathPuzzleWindowViewController::SendStart(bool isContinued) const {
  if (!isContinued) _progress->SetTime1S(0);
  const auto send =
      isContinued ? MathPuzzleAnalytics::SendMathContinueGame : MathPuzzleAnalytics::SendMathStartAnyGame;
  send(_grid->Model().Size(), _progress->LevelNum());
  ScreensAnalytics::SendScreen(ScreenId(), ProjectContext::Get<game::CrossSceneData>().From);
}

void MathPuzzleWindowViewController::PlaceBanner() {
  const float banner = _banner->ReserveSpace(
      node(), core::ScreenUtils::IsTablet() ? BannerRoomOnTablets : platform::BottomBanner::HeightOnPhones);
  const float ground = banner > 0 ? banner + BannerGroundMargin : 0;
  _grid->SetBannerHeight(ground);
  _parts.bannerGround->SetSize(engine::Axis::Vertical, ground);
}

void MathPuzzleWindowViewController::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  AbstractWindowViewController::OnOrientationChanged(orientation);
  PlaceBanner();
  if (!IsSubscribed()) return;
  _banner->Hide();  // hide it first, because a visible banner would keep its old height
  RefreshHeaderAndBanner();
}

void MathPuzzleWindowViewController::RefreshHeaderAndBanner() {
  const bool isPlaying = CountsAsProgress() && !_tutorial->IsShown();
  _parts.themes->node().SetActive(isPlaying);
  _parts.options->node().SetActive(isPlaying);
  _parts.bannerGround->SetActive(isPlaying && _ads->GetBannerHeight() > 0);
  if (isPlaying) _banner->Show();
}

// --- playing

void MathPuzzleWindowViewController::OnSubscribe() {
  if (_isOver) return Unsubscribe();
  RefreshHeaderAndBanner();
  _clicks.Add(_parts.back, [this] { Leave(); });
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
  CountTime(true);
  // Check the equations again. The last tile may have arrived while another window was open, or the game may
  // have been closed while the tile was moving.
  After(0, [this] { _grid->CalculateEquations(); });
}

void MathPuzzleWindowViewController::OnUnsubscribe() {
  _clicks.Clear();
  _banner->Hide();
  CountTime(false);
}

void MathPuzzleWindowViewController::OnFocus(bool hasFocus) {
  CountTime(hasFocus && IsSubscribed());
}

void MathPuzzleWindowViewController::CountTime(bool continues) {
  const base::DateTime now = base::Runtime::Current().clock->UtcNow();
  if (_playingSince && now > *_playingSince)
    _progress->SetTime1S(_progress->Time1S() + static_cast<int>((now - *_playingSince).TotalSeconds()));
  _playingSince = continues && CountsAsProgress() ? std::optional(now) : std::nullopt;
}

void MathPuzzleWindowViewController::SavePlacements() {
  if (!CountsAsProgress() || _tutorial->IsShown() || _isOver) return;
  _settings.LevelData->SavedData = _grid->Model().GetSavedData();
  _progress->OnLevelUpdated(*_settings.LevelData);
}

void MathPuzzleWindowViewController::OnTutorialFinish() {
  _progress->OnTutorialFinish();
  SavePlacements();
  RefreshHeaderAndBanner();
}

// --- leaving and winning

bool MathPuzzleWindowViewController::OnBackKey() {
  if (_parts.themeSelector->IsShown()) return _parts.themeSelector->Close(), true;
  ui::PlaySound(base::SoundType::Button);
  Leave();
  return true;
}

void MathPuzzleWindowViewController::Leave() {
  if (CountsAsProgress()) MathPuzzleAnalytics::SendMathQuitGame(_grid->Model().Size(), _progress->LevelNum());
  ScreensAnalytics::SendScreenAction(ScreenId(), "back");
  if (_tutorial->IsShown()) _tutorial->SendCloseEvent();
  _isOver = true;
  Unsubscribe();
  _controller->ResetGameData();
  ProjectContext::Get<game::SceneHelper>().ReturnToMenu(ScreenId());
}

void MathPuzzleWindowViewController::OnLevelFinished() {
  if (!_settings.LevelData || !IsSubscribed() || std::exchange(_isOver, true)) return;
  const int levelId = _progress->LevelNum();
  _progress->OnLevelFinish(*_settings.LevelData);
  _parts.themeSelector->Close();
  Unsubscribe();
  _controller->ResetGameData();
  if (CountsAsProgress())
    MathPuzzleAnalytics::SendMathFinishAnyGame(_grid->Model().Size(), levelId, _progress->Time1S());
  const auto showWin = [this] {
    if (!CountsAsProgress() || !_ads->ShowInterstitial(AdsPlacements::MathPuzzleGameOverInterstitial))
      return OpenWinScreen();
    _interstitial.Start(engine(), *_ads, [this] { OpenWinScreen(); });
  };
  After(WinPause, showWin, true);
}

// For other types of levels, the frame on the win screen contains a screenshot of the board. For the math
// puzzle, the cells themselves are moved into the frame.
void MathPuzzleWindowViewController::OpenWinScreen() {
  auto& root = _parts.winBoard.Make<menu::WinGameFieldRoot>(*_grid->node().Parent());
  _addedNode = root.node();
  root.OnBeforeWinAnimationInGameScreen(_grid->Field());
  // The frame must not be drawn below the background of this window.
  root.FieldRect().SetOrder(std::max(root.FieldRect().Order(), 0));
  engine::FadeTo(root.FrameFieldImage(), 1, WinPause / 2).From(0);
  engine::Node& cells = _grid->Finalize();
  cells.SetParent(&root.WinFieldPlace());
  cells.SetScale({root.WinFieldPlace().World().Determinant() < 0 ? -1.0f : 1.0f, 1});

  game::WinScreenSettings win;
  win.GameType = base::GameType::MathPuzzle;
  win.GameMode = base::GameMode::MathPuzzle;
  win.Difficulty = base::LevelDifficulty::Medium;
  win.WinGameFieldRoot = root;
  ui::OpenFor(Manager(), std::move(win), false, std::make_shared<ui::HideLaterTransition>(WinPause));
}

}  // namespace math
