#include "features/daily/screens/banner/banner_controller.h"

#include <algorithm>

#include "core/device/application_utils.h"
#include "engine/scene/fields.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/daily/rules/time_manager.h"
#include "features/daily/wire/month_key.h"
#include "platform/services/vard_app_controller.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"
#include "ui/themes/theme_manager.h"
#include "ui/windows/windows_manager.h"

namespace daily {

void DailyChallengeAbstractBanner::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("playContent", _playContent);
}

void DailyChallengeAbstractBanner::OnInitialize() {
  _context = &DailyChallengeContext::Get();
  _playContent->Init(_context->Settings.PlayButtonContent, DailyChallengePlayButton::Placement::Banner);
}

void DailyChallengeAbstractBanner::Subscribe(ui::Action closeProjectUi, ui::WindowsManager& windows) {
  _closeProjectUi = std::move(closeProjectUi);
  _windows = windows;
  _input.Listen(_button->Clicked, [this] { BannerClick(); });
  _playContent->Subscribe();
}

void DailyChallengeAbstractBanner::Unsubscribe() {
  _input.Clear();
  _playContent->Unsubscribe();
}

// Keeps the banner up to date until Hide() is called, even while a popup covers it.
void DailyChallengeAbstractBanner::Show() {
  _whileShown.Clear();
  _whileShown.Listen(_context->Game.Localization.OnLanguageChange, [this] { Redraw(); });
  _whileShown.Listen(_context->Calendar.CalendarDataChanged, [this] { Redraw(); });
  _whileShown.Listen(_context->Controller.OnDateChanged, [this] { EndWait(); });
  _whileShown.Listen(_context->Game.VardAppController.SessionStateChanged,
                     [this](platform::VardSessionState state) {
                       if (state == platform::VardSessionState::started) CheckBannerState();
                     });
  CheckBannerState();
  Redraw();
}

void DailyChallengeAbstractBanner::Hide() {
  _whileShown.Clear();
  EndWait();
  _playContent->Hide();
}

void DailyChallengeAbstractBanner::Redraw() {
  UpdateView(_context->Progress.GetProgressForDay(Today()));
}

// Reports the banner to analytics once per session, and again if the month's package has been downloaded
// since then.
void DailyChallengeAbstractBanner::CheckBannerState() {
  const std::string key = ToDateStringBackend(Today());
  const std::pair state{_context->AppStateSender.SessionNumber(), _context->Cache.IsPackExist(key)};
  if (std::exchange(_context->ReportedBanner, state) != state)
    DailyChallengeAnalytics::DailyChallengeBanner(_context->StateOfMonth(key));
}

void DailyChallengeAbstractBanner::BannerClick() {
  _context->Sounds.Click();
  const bool isSolved = IsComplete(_context->Progress.GetProgressForDay(Today()));
  OnBannerClick.Invoke(isSolved);
  if (isSolved) {
    _context->Controller.OpenCalendar(ShowCalendarPlacement::banner, /*resetSelectedMonth*/ true);
    ui::Run(_closeProjectUi);
  } else {
    PlayToday();
  }
  _playContent->OnClick();
}

void DailyChallengeAbstractBanner::PlayToday() {
  if (_context->StateOfMonth(ToDateStringBackend(Today())) != LoadingState::loading)
    return _context->Controller.RequestLevelStart(Today(), PlayClickSource::banner);
  if (core::ApplicationUtils::IsInternetConnection()) return WaitForDownload();
  const core::NetworkFallbackData offline;
  GiveUp(DailyChallengeVardPopupDataProvider::GetNoInternetPopupData(), &offline);
}

void DailyChallengeAbstractBanner::WaitForDownload() {
  DailyChallengeResourceManager& resources = _context->Resources;
  if (_wait.HasSubscriptions()) return resources.DownloadContent();
  const std::string key = ToDateStringBackend(Today());
  _wait.Listen(resources.OnVdrDownloaded(), [this, key](const std::string& downloaded) {
    if (downloaded != key) return;
    EndWait();
    PlayToday();
  });
  _wait.Listen(resources.OnDownloadError, [this, key](const auto& popup, const core::IFallbackData* failure) {
    if (ConcernsMonth(failure, key)) GiveUp(popup, failure);
  });
  _wait.Listen(resources.OnContentUpdated, [this, key, &resources] {
    const PackageFallbackData noPackage;
    if (!resources.ContentExists(key)) GiveUp(resources.DefineErrorPopupData(), &noPackage);
  });
  _context->AppStateSender.ShowLoadingScreen(WhileAlive([this] {
    _wait.Clear();
    Unsubscribe();
  }));
  resources.DownloadContent();
}

void DailyChallengeAbstractBanner::EndWait() {
  if (!_wait.HasSubscriptions()) return;
  _wait.Clear();
  _context->AppStateSender.CloseLoadingScreen();
}

void DailyChallengeAbstractBanner::GiveUp(const DailyChallengeVardPopupData& popup,
                                          const core::IFallbackData* failure) {
  EndWait();
  _context->Controller.ReportNoContent(Today(), popup, failure, _windows.Get());
}

void DailyChallengeBannerController::Describe(engine::Fields& fields) {
  DailyChallengeAbstractBanner::Describe(fields);
  fields("date", _date);
  fields("caption", _caption);
  fields("pill", _pill);
  fields("star", _star);
  fields("ring", _ring);
}

void DailyChallengeBannerController::UpdateView(float progress) {
  constexpr float BannerProgressBarMaxProgressValue = 0.95f;
  constexpr float SolvedStarScale = 1.5f;
  const auto colour = [](std::string_view key) {
    return ui::ThemeManager::GetColorStatic(key).value_or(base::Colour::White());
  };
  const bool isDone = IsComplete(progress);

  _date->SetText(ui::ToDisplayText(FormatDay(Today())));
  _star->SetColour(colour(isDone ? "banner_star_unlocked" : "banner_star_locked"));
  _star->node().SetScale(isDone ? SolvedStarScale : 1);
  _ring->node().SetActive(!isDone);
  _ring->SetProgress(std::clamp(progress, 0.0f, BannerProgressBarMaxProgressValue));
  _pill->SetColour(colour(isDone ? "banner_completed_background" : "banner_play_button"));
  _caption->SetColour(colour(isDone ? "dc_banner_button_text_completed" : "text_banner_default"));
  _caption->SetKey(isDone ? "dc_banner_completed" : progress > 0 ? "dc_banner_continue" : "dc_banner_play");
  progress > 0 ? PlayContent().Hide() : PlayContent().Show();
  FitCaption();
}

// Makes the button as wide as its text. If the banner is too narrow, the text shrinks.
void DailyChallengeBannerController::FitCaption() {
  constexpr float MinimalButtonSize = 72, Margins = 24;
  const engine::Row& row = *_pill->node().Get<engine::Row>();
  const auto* content = PlayContent().Instance();
  const float fixedWidth =
      row.padding.left + row.padding.right +
      (content && content->node().IsSelfActive() ? content->node().Size().x + row.spacing : 0);
  const float availableWidth = std::max(node().Size().x - Margins - fixedWidth, 0.0f);
  auto& layoutElement = *_caption->node().Get<engine::LayoutElement>();
  layoutElement.SetMinimum({0, -1});
  layoutElement.SetPreferred(
      {std::min(availableWidth, std::max(_caption->PreferredWidth(), MinimalButtonSize - fixedWidth)), -1});
}

}  // namespace daily
