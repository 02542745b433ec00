#include "game/flow/absence/sleep_controller.h"

#include <algorithm>
#include <ranges>

#include "base/runtime.h"
#include "base/scope.h"
#include "base/terms/global_signals.h"
#include "base/terms/window_ids.h"
#include "core/reports/config_errors.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "core/settings/config_controller.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/flow/kinds/game_type_controller.h"
#include "platform/ads/ads_manager.h"
#include "platform/ads/rewarded_manager.h"
#include "ui/loading/app_icon_views.h"
#include "ui/transitions/global_fade.h"
#include "ui/windows/windows_manager.h"

namespace game {

using base::WindowsId;

namespace {
// The entry "app" in the remote configuration.
struct ForceQuitConfig {
  float ss_delay = 900;  // how many seconds the player may be away
};

// Screens that stay open even after a long absence, because the player may not have seen their results and
// rewards yet.
constexpr std::array ScreensToKeep{WindowsId::WinWindow,    WindowsId::SudokuOfTheDayWinScreen,
                                   WindowsId::DcWinScreen,  WindowsId::DcLoseScreen,
                                   WindowsId::AwardsScreen, WindowsId::AvatarsRewardScreen};
// Windows that players don't expect to find open after a long absence, so we return to the menu.
constexpr std::array WindowsToClose{WindowsId::OptionsWindow,    WindowsId::SettingsWindow,
                                    WindowsId::AboutWindow,      WindowsId::HowToPlay,
                                    WindowsId::TutorialWindow,   WindowsId::Statistics,
                                    WindowsId::StatisticsFilter, WindowsId::StatisticsReset,
                                    WindowsId::MathPuzzleWindow, WindowsId::MeWindow};

std::string TopScreenId() {
  const auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
  return windows ? windows->TopScreenId() : "";
}

base::DateTime UtcNow() {
  return base::Runtime::Current().clock->UtcNow();
}
}  // namespace

}  // namespace game

template <>
struct core::JsonRecord<game::ForceQuitConfig> {
  static constexpr std::tuple Fields{JsonField{"ss_delay", &game::ForceQuitConfig::ss_delay}};
};

namespace game {

SleepController::SleepController(Services services, ui::SplashWindowView& splash)
    : _services(services), _splash(splash) {
  Subscribe(services.App.EngineFocusChanged, [this](bool hasFocus) { OnFocusChanged(hasFocus); });
  Subscribe(services.App.AppStateChanged, [this](platform::VardAppState state) { OnAppStateChanged(state); });
}

base::TimeSpan SleepController::Timeout() const {
  const float delay = _services.Config.GetConfigValue("app", ForceQuitConfig{}).ss_delay;
  constexpr float MaxTimeoutSeconds = 366 * 86400;
  if (delay >= 0) return base::TimeSpan::FromSeconds(std::min(delay, MaxTimeoutSeconds));
  core::ReportConfigError("ss_delay");
  return {};
}

bool SleepController::IsTimeoutEnd() const {
  const auto backgroundStart = _services.QuitData.EnterInBackground();
  return !backgroundStart || UtcNow() - *backgroundStart > Timeout();
}

// Returns true if the day of a daily challenge has begun in local time.
bool SleepController::IsCorrectDcDate(base::DateTime date) const {
  return base::Runtime::Current().clock->Now() >= date;
}

void SleepController::AddForceQuitDelayRequest(std::string requesterId, float seconds) {
  _delays.insert_or_assign(std::move(requesterId), seconds);
}

void SleepController::RemoveForceQuitDelayRequest(const std::string& requesterId) {
  _delays.erase(requesterId);
}

// Save the time immediately, because the system can kill the game at any moment after it has lost focus.
void SleepController::OnFocusChanged(bool hasFocus) {
  if (hasFocus) return;
  _backgroundStart = UtcNow();
  _services.QuitData.SetEnterInBackground(_backgroundStart);
}

void SleepController::OnAppStateChanged(platform::VardAppState state) {
  const bool wasForeground = _state == platform::VardAppState::foreground;
  const bool isForeground = state == platform::VardAppState::foreground;
  // If the game goes to the background during a scene change, do nothing. No splash screen is needed, because
  // the screen is already covered.
  if (ui::GlobalFade::IsCoveringScreen() && !isForeground) return;
  _state = state;
  if (wasForeground && !isForeground) ShowSplash();
  if (!wasForeground && isForeground) OnReturnToGame();
}

void SleepController::OnReturnToGame() {
  if (ui::GlobalFade::IsCoveringScreen() || !NeedForceQuit()) return HideSplash();
  _services.Ads.HideBanner();
  ShowSplash();
  const float shortestDelay = _delays.empty() ? 0 : std::ranges::min(std::views::values(_delays));
  if (shortestDelay <= 0) return ForceQuit();
  _forceQuitRoutine = core::InvokeAction([this] { ForceQuit(); }, shortestDelay, core::RealTime::Yes);
}

bool SleepController::NeedForceQuit() const {
  const base::TimeSpan absence = UtcNow() - _backgroundStart;
  if (absence <= Timeout()) return false;
  const bool mustKeepScreen = std::ranges::count(ScreensToKeep, TopScreenId()) > 0;
  if (mustKeepScreen) return false;
  const bool isBlocked = std::ranges::any_of(_blockers, [](const auto& isOpen) { return isOpen(); });
  if (isBlocked) return false;
  return IsScreenOutdated();
}

bool SleepController::IsScreenOutdated() const {
  const ProjectScenes scene = _services.Scenes.CurrentScene;
  if (scene == ProjectScenes::Game) return true;
  const bool isOutdatedWindowOpen = std::ranges::count(WindowsToClose, TopScreenId()) > 0;
  if (scene == ProjectScenes::Menu && isOutdatedWindowOpen) return true;
  return std::ranges::any_of(_processors,
                             [](const auto& screen) { return screen && screen->ShouldProcess(); });
}

void SleepController::ForceQuit() {
  const GameData noLevelToReopen{};
  _services.QuitData.SetData(noLevelToReopen);
  StopCurrentActivities();
  _services.CrossSceneData.From = WindowsId::ForceQuit;
  OnLoadMenu.Invoke();
  HideSplashInMenu();
  _services.Scenes.LoadScene(ProjectScenes::Menu);
}

void SleepController::StopCurrentActivities() {
  if (const auto* signals = core::ProjectContext::GetInstance<base::GlobalSignals>())
    signals->ForceQuited.Invoke();
  _services.Rewarded.Abort();
  const auto featureScreens = _processors;  // a copy, in case OnHandle() adds another one
  for (const auto& screen : featureScreens)
    if (screen && screen->ShouldProcess()) screen->OnHandle();
  if (auto* gameTypes = core::ProjectContext::GetInstance<GameTypeController>())
    gameTypes->ForceQuitStart(_services.Scenes.CurrentScene);
}

// Hides the splash screen as soon as the menu has been loaded.
void SleepController::HideSplashInMenu() {
  const auto onSceneLoaded = [this](const std::string& scene) {
    if (scene != base::NameOf(ProjectScenes::Menu)) return;
    HideSplash();
    _menuLoaded.Dispose();
  };
  _menuLoaded = engine::Engine::Current().GetScenes().Loaded.Subscribe(base::CatchExceptions(onSceneLoaded));
}

void SleepController::ShowSplash() {
  constexpr bool IsAnimated = false;
  if (_splash) _splash->Show(IsAnimated, {});
}

void SleepController::HideSplash() {
  constexpr bool IsAnimated = false;
  if (_splash) _splash->Hide(IsAnimated, {});
}

}  // namespace game
