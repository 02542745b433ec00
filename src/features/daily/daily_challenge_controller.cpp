#include "features/daily/daily_challenge_controller.h"

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "features/daily/rules/time_manager.h"
#include "features/daily/screens/calendar/calendar_window.h"
#include "features/daily/screens/tutorial_window.h"
#include "features/daily/wire/month_key.h"
#include "platform/services/vard_app_controller.h"
#include "ui/device/device_orientations_manager.h"
#include "ui/themes/theme_manager.h"
#include "ui/windows/windows_manager.h"

namespace daily {

DailyChallengeController::DailyChallengeController(DailyChallengeContext& context)
    : _context(context), _today(Today()) {
  engine::Engine& engine = _context.Game.Engine;
  _windows =
      engine::Template("layouts/daily/windows").Make<ui::WindowsManager>(engine.GetScenes().PersistentRoot());
  _windows->Initialize(&_context.Game.LocalizationListener,
                       core::ProjectContext::GetInstance<ui::WindowsManager::GlobalEvents>());
  _scope.Listen(_windows->OpenWindow, [this](ui::IWindowController&) { SetStatusBar(); });
  _scope.Listen(_context.AppStateSender.CloseDailyUI, [this] { _windows->CloseAll(); });

  const auto refreshCalendar = [this] { _context.Calendar.OnDateChanged(); };
  _scope.Listen(OnDateChanged, refreshCalendar);
  _scope.Listen(_context.Game.Themes.OnThemeChanged, refreshCalendar);
  SubscribeToLevels();
  SubscribeToContent();
  _scope.Own(core::EUpdater::Add(*this));
}

DailyChallengeController::~DailyChallengeController() {
  _scope.Clear();
  if (_windows) _windows->node().Destroy();
}

void DailyChallengeController::SubscribeToLevels() {
  IDailyChallengeAppStateSender& game = _context.AppStateSender;
  DailyChallengeDataController& progressData = _context.Progress;
  _scope.Listen(progressData.CompletedMonth, [&game](base::DateTime date) { game.OnCompletedMonth(date); });
  _scope.Listen(progressData.ProgressChanged,
                [&game](const DailyChallengeMonthData& month, base::DateTime date) {
                  game.OnMonthProgressChanged(date, month.CompletedDays());
                });
  for (auto* signal : {&game.LevelProgressChanged, &game.LevelComplete})
    _scope.Listen(*signal, [&progressData](base::DateTime date, float progress) {
      progressData.UpdateProgressForDay(date, progress);
    });
  _scope.Listen(game.LevelStarted, [this](base::DateTime date, float progress, PlayClickSource source) {
    LastRequestedLevelDate = date;  // isn't set yet if the game resumes a saved level on launch
    DailyChallengeAnalytics::DailyChallengeCalendarPlay(
        {.Date = date,
         .Progress = progress,
         .CompletedDaysOfMonth = _context.Progress.GetCompletedDaysForMonth(date),
         .Source = source,
         .UserLevel = _context.AppStateSender.UserLevel(),
         .LevelId = _context.AppStateSender.LevelId()});
  });
}

void DailyChallengeController::SubscribeToContent() {
  DailyChallengeResourceManager& resources = _context.Resources;
  const auto onSessionStateChanged = [this](platform::VardSessionState state) {
    if (state != platform::VardSessionState::started) return;
    _context.LastReportedBannerState.reset();
    _context.Resources.OnSessionStarted();
  };
  const auto onPackageDownloaded = [this](const std::string& monthKey) {
    if (const auto month = FromDateStringBackend(monthKey))
      OnResourceBecameAvailable.Invoke(month->Month(), month->Year());
  };
  const auto retryMissingContent = [&resources] {
    if (resources.Data().Content.empty()) resources.DownloadContent();
  };
  _scope.Listen(OnDateChanged, [&resources] { resources.DownloadContentNextFrame(); });
  _scope.Listen(_context.Game.VardAppController.SessionStateChanged, onSessionStateChanged);
  _scope.Listen(resources.OnVdrDownloaded(), onPackageDownloaded);
  _scope.Listen(_context.Game.AwardsManager.OnShowChallengesAwardsRetry, retryMissingContent);
  resources.DownloadContentNextFrame();
}

void DailyChallengeController::EUpdate() {
  const base::DateTime today = Today();
  if (today == _today) return;
  _today = today;
  OnDateChanged.Invoke();
}

// --- calendar

void DailyChallengeController::OpenCalendar(ShowCalendarPlacement placement, bool resetSelectedMonth) {
  if (resetSelectedMonth) _context.Calendar.ResetCalendarSelectedMonth();
  OpenCalendarWindow(placement, {});
}

void DailyChallengeController::OpenCalendar(ShowCalendarPlacement placement, base::DateTime openMonth) {
  _context.Calendar.SetCalendarSelectedMonth(openMonth);
  OpenCalendarWindow(placement, {});
}

void DailyChallengeController::OpenCalendar(const Corners& starCorners, ShowCalendarPlacement placement) {
  OpenCalendarWindow(placement, starCorners);
}

void DailyChallengeController::OpenCalendarWindow(ShowCalendarPlacement placement,
                                                  std::optional<Corners> starCorners) {
  IDailyChallengeAppStateSender& game = _context.AppStateSender;
  _actualPlacement = placement;
  _windows->Open<DailyChallengeCalendarWindow>(DailyChallengeCalendarWindowSettings{
      .OnSubscribe = [this] { OnCalendarSubscribe(); },
      .OnTabBarClick = [&game](base::TabBarButtonType tab) { game.OnTabBarClick(tab); },
      .OnBackEscape = [&game] { game.OnBackEscape(); },
      .StarCorners = starCorners});
  constexpr int Immediately = 0, AtEndOfFrame = 1;
  const bool isOpenedAfterWin = starCorners.has_value();
  core::DelayFrames(_scope.WhileAlive([&game] { game.CloseProjectUI(); }),
                    isOpenedAfterWin ? AtEndOfFrame : Immediately);

  const auto& openingMonth = _context.Calendar.GetMonthByIndex(_context.Calendar.OpeningMonthIndex());
  DailyChallengeAnalytics::DailyChallengeCalendarShow(placement,
                                                      _context.PackageState(openingMonth->DateKey));
}

DailyChallengeCalendarWindow* DailyChallengeController::CalendarWindow() const {
  return dynamic_cast<DailyChallengeCalendarWindow*>(_windows->GetTop());
}

void DailyChallengeController::OnCalendarSubscribe() {
  SetStatusBar();  // the scene below the calendar may have changed it
  if (!_context.Progress.IsTutorialShown())
    core::DelayFrames(_scope.WhileAlive([this] { ShowTutorial(); }), 1);
}

void DailyChallengeController::ShowTutorial() {
  if (!CalendarWindow() || !CalendarWindow()->IsSubscribed()) return;
  DailyChallengeTutorialWindow::OpenIn(*_windows,
                                       {.CurrentPage = 0, .Pages = _context.Settings.TutorialPages});
  _context.Progress.SetTutorialShown(true);
  DailyChallengeAnalytics::DailyChallengeCalendarInfoShow();
}

void DailyChallengeController::SetStatusBar() {
  if (const ui::IWindowController* topWindow = _windows->GetTop())
    _context.AppStateSender.SetStatusBarState(topWindow->StatusBar(), topWindow->IsStatusBar());
}

base::Subscription DailyChallengeController::DisableAutorotation() {
  ui::DeviceOrientationsManager& orientations = _context.Game.Orientations;
  const auto lock = std::make_shared<char>();  // its address identifies the owner of this lock
  orientations.LockOrientation(lock.get());
  return base::Subscription(
      _scope.WhileAlive([&orientations, lock] { orientations.RemoveLockOrientation(lock.get()); }));
}

// --- levels

void DailyChallengeController::RequestLevelStart(base::DateTime date, PlayClickSource source) {
  LastRequestedLevelDate = date;
  _context.AppStateSender.RequestLevelStart(date, _context.Progress.GetProgressForDay(date), source,
                                            _context.Settings.UseLocalVdr);
}

void DailyChallengeController::ReportNoContent(base::DateTime date, const DailyChallengeVardPopupData& popup,
                                               const core::IFallbackData* failure,
                                               ui::WindowsManager* windows) {
  _context.AppStateSender.RequestLevelStartError(date, popup, failure, windows);
  DailyChallengeAnalytics::DailyChallengeNoContent(popup.Reason);
}

}  // namespace daily
