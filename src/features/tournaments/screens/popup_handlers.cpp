#include "features/tournaments/screens/popup_handlers.h"

#include "base/number_text.h"
#include "features/tournaments/event_controller.h"
#include "features/tournaments/screens/finish_popups.h"
#include "features/tournaments/screens/paged_popups.h"
#include "features/tournaments/screens/ui_controller.h"
#include "features/tournaments/tournaments_controller.h"
#include "platform/services/vard_zendesk.h"
#include "ui/popups/vard_popup.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

namespace {

constexpr std::int64_t NextTimePopUpSkipInSeconds = 2 * 24 * 3600;

struct Alert {
  const char* title;
  const char* text;
  const char* screenId;
  bool offersHelp = false;
};
constexpr Alert NoInternetAlert{.title = "tournaments_no_internet_title",
                                .text = "tournaments_no_internet_description",
                                .screenId = "tournaments_no_internet_pop_up"};
constexpr Alert UpdateFailAlert{.title = "tournaments_no_internet_title",
                                .text = "tournaments_no_internet_description_leaderboards",
                                .screenId = "tournaments_no_internet_pop_up"};
constexpr Alert ErrorAlert{.title = "tournaments_smth_wrong_popup_title",
                           .text = "tournaments_smth_wrong_popup_text",
                           .screenId = "tournaments_issue_waiting_results",
                           .offersHelp = true};

void ShowAlert(TournamentsController& controller, ui::WindowsManager& windows, const Alert& alert) {
  const auto close = [&controller, &windows] {
    controller.RequestClickSound();
    windows.Back();
  };
  ui::VardPopupData popupData{.TitleKey = alert.title,
                              .TextKey = alert.text,
                              .Picture = alert.offersHelp ? "popups/something_wrong" : "popups/offline",
                              .ScreenId = alert.screenId,
                              .Button1Data = {"tournaments_ok", close},
                              .SortingOrder = controller.Settings().PopUpOrder()};
  if (alert.offersHelp)
    popupData.Button2Data = {"tournaments_smth_wrong_popup_button",
                             [&zendesk = controller.Data().Zendesk, close] {
                               close();
                               zendesk.ShowHelpCenter();
                             }};
  windows.Open<ui::VardPopupController>(std::move(popupData), ui::AsPopup);
}

bool OpenMedalsPopup(TournamentsController& controller, ui::WindowsManager& windows,
                     const TournamentUISettings& settings, const std::vector<std::uint32_t>& medals) {
  if (medals.size() == 1)
    return windows.Open<TournamentsFinishedWithAward>(TournamentAwardPopUpSettings{settings, medals.front()},
                                                      ui::AsPopup);
  TournamentAwardsPopUpSettings pagedSettings{settings, {}, medals};
  const TournamentsBundleData* bundle = controller.EventController().ResourcesLoader.CurrentBundleData();
  pagedSettings.Pages.Pages.assign(medals.size(), {.Page = bundle->AwardPageTemplate});
  return windows.Open<TournamentsFinishedWithAwards>(std::move(pagedSettings), ui::AsPopup);
}

// Opens the popup with the tournament's result. Returns true if a window was opened.
bool OpenFinishPopup(TournamentsController& controller, ui::WindowsManager& windows,
                     const SharedTournament& tournament) {
  if (!tournament->IsCalibrated()) return false;
  TournamentUISettings settings = controller.UiController().MakePopUpSettings(tournament);
  settings.OnClose = [&controller, tournament] {
    controller.EventController().OnFinishPopUpClosed(*tournament);
  };
  if (tournament->HasAchievements()) {
    const std::vector<std::uint32_t> medals = GetValidMedalIds(*tournament);
    return !medals.empty() && OpenMedalsPopup(controller, windows, settings, medals);
  }
  if (!NeedShowNextTimePopUp(*tournament, controller.Clock().ServerTimeStamp())) return false;
  return windows.Open<TournamentsNextTimePopUpVc>(settings, ui::AsPopup);
}

void ShowResultOrFinishTournament(TournamentsController& controller, ui::WindowsManager& windows,
                                  const SharedTournament& tournament) {
  TournamentsEventController& eventController = controller.EventController();
  const bool isFinishPopupOpen = tournament->SkipTournamentUpdate;
  if (!tournament->IsFinished() || isFinishPopupOpen || !controller.UiController().CanShowUi()) return;
  if (OpenFinishPopup(controller, windows, tournament)) return eventController.OnEventEndedPopUpShown();
  // Grant the trophies even if the popup couldn't be opened.
  const bool hasWonTrophies = tournament->IsCalibrated() && !GetValidMedalIds(*tournament).empty();
  if (hasWonTrophies) eventController.GrantTrophies();
  eventController.FinishEventAndClearFinishData();
}

void ShowCalibrationPassed(TournamentsController& controller, ui::WindowsManager& windows,
                           const SharedTournament& tournament) {
  if (!tournament->IsCalibrated() || !tournament->Data.NeedShowCalibration()) return;
  tournament->Data.SetCalibrationPopupNeeded(false);
  windows.Open<TournamentsCalibrationFinishedPopUpVc>(controller.UiController().MakePopUpSettings(tournament),
                                                      ui::AsPopup);
}

}  // namespace

std::vector<std::uint32_t> GetValidMedalIds(const TournamentEvent& tournament) {
  std::vector<std::uint32_t> medals;
  for (const AchievementInfo& achievement : tournament.Achievements()) {
    const std::uint32_t medalId = base::ParseNumber<std::uint32_t>(achievement.award_id).value_or(0);
    if (medalId != 0) medals.push_back(medalId);
  }
  return medals;
}

bool NeedShowNextTimePopUp(const TournamentEvent& tournament, std::int64_t serverTime) {
  const bool hasPlayerAskedForResult = tournament.ForceShowFinishPopUp;
  if (hasPlayerAskedForResult) return true;
  const bool hasEndedRecently = serverTime - tournament.FinishDate() <= NextTimePopUpSkipInSeconds;
  const bool hasTakenPart = tournament.Data.Progress().VisitedLeaderboards || tournament.HasPoints();
  return hasEndedRecently && hasTakenPart;
}

void ProceedPopUp(TournamentsController& controller, PopUpType type, const SharedTournament& tournament) {
  ui::WindowsManager* windows = controller.UiController().WindowsManager();
  if (!windows) return;
  switch (type) {
    case PopUpType::CalibrationPassed:
      return ShowCalibrationPassed(controller, *windows, tournament);
    case PopUpType::EventEnded:
      return ShowResultOrFinishTournament(controller, *windows, tournament);
    case PopUpType::NoInternet:
      return ShowAlert(controller, *windows, NoInternetAlert);
    case PopUpType::LeaderboardUpdateFail:
      return ShowAlert(controller, *windows, UpdateFailAlert);
    case PopUpType::NoEvent:
    case PopUpType::SmthWrong:
      return ShowAlert(controller, *windows, ErrorAlert);
  }
}

}  // namespace tournaments
