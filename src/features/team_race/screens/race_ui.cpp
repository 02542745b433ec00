/*
 * Decides whether a window of the race may open, gathers its texts and pages, and hands it to the
 * framework's UI or the windows manager. The event screen takes the longest path:
 * TryOpenEventScreen() checks the event, RequestDataWithLoadingScreen() waits for the standings
 * behind a loading screen, and OpenScreen() checks the response and opens the window.
 * RequestResult() shares the middle step. Popups and the tutorial open directly, and their
 * functions return false if there is nothing to show.
 */
#include "features/team_race/screens/race_ui.h"

#include "features/team_race/race_analytics.h"
#include "features/team_race/race_event.h"
#include "features/team_race/screens/race_screen.h"
#include "ui/windows/windows_manager.h"

namespace team_race {

using events::EventsAlertPopupType;

// The first match wins, so a finished event gives "After event finished" whether or not its banner
// was shown.
std::string_view TeamRaceUi::FindOpeningError() const {
  if (!_event.HasFlag(events::EventFlags::ConditionsPassed)) return "Before start conditions passed";
  if (_event.IsFinished()) return "After event finished";
  if (_event.HasFlag(events::EventFlags::BannerShownAfterFinish))
    return "After visit main screen on finish event";
  return {};
}

// Offline, the result tells whether the screen opened. Online, true doesn't mean that yet, because
// OpenScreen() runs only when the response arrives.
bool TeamRaceUi::TryOpenEventScreen(const std::string& placement) {
  if (_event.IsRetired() || !_event.IsCanShowFullUi() || !FindOpeningError().empty()) return false;
  if (_event.Framework().IsOffline()) return OpenScreen(placement, Connection::Offline);
  // When the player leaves the loading screen, open the menu, because there may be no other window behind it.
  // Players who came from the win screen just return to it.
  const auto onLeave = [this, placement] {
    if (placement != events::OpenPlacement::g_event_winscreen) _event.Framework().Ui().OpenStartScreen();
  };
  // OnLeave captures this and can be called much later, so it is tied to _callbackScope.
  RequestDataWithLoadingScreen(
      {.TimeOut = TimeOutForOpenScreenSeconds,
       .Placement = placement,
       .OnResponse = [this, placement] { return OpenScreen(placement, Connection::Online); },
       .FailureAlert = EventsAlertPopupType::NoInternet,
       .OnLeave = _callbackScope.WhileAlive(onLeave)});
  return true;
}

// Opens no window of its own after a response: OnResponse and OnLeave stay empty. Offline, the
// alert comes at once and no request is sent.
void TeamRaceUi::RequestResult() {
  if (_event.Framework().IsOffline())
    ShowAlert(EventsAlertPopupType::NoInternet, BannerPlacement);
  else
    RequestDataWithLoadingScreen({.TimeOut = TimeOutSeconds,
                                  .Placement = BannerPlacement,
                                  .FailureAlert = EventsAlertPopupType::SomethingWrong});
}

// Sends the request only if the loading screen could be shown; without a windows manager nothing
// happens at all. The listeners copy the request, because the reference is valid only during this
// call.
void TeamRaceUi::RequestDataWithLoadingScreen(const DataRequest& request) {
  ui::WindowsManager* windows = _event.Framework().Ui().GetWindowsManager();
  if (!windows) return;
  const ui::VardLoadingScreenData loadingScreen{.OnBackButtonClick = request.OnLeave};
  const bool isLoadingShown = _loading.Show(*windows, loadingScreen);
  if (!isLoadingShown) return;
  events::analytics::ShowLoading(_event.Meta());
  // Both listeners are in place before RequestData(), so even an immediate answer would be
  // noticed.
  _loading.Listen(_event.Backend().DataReceived,
                  [this, request] { _loading.Succeed(request.OnResponse, request.OnLeave); });
  // The alert is handed over as a callback, so _loading decides when it appears relative to the
  // loading screen.
  _loading.Listen(_event.Backend().DataReceiveFailed, [this, request](events::ExceptionReason) {
    _loading.Fail([this, request] { ShowAlert(request.FailureAlert, request.Placement); });
  });
  _event.Backend().RequestData(request.TimeOut);
}

// Ends a wait for data that can no longer lead to a screen. The callback captures the framework's
// UI instead of this object.
void TeamRaceUi::OnRetiring() {
  _loading.Close([&ui = _event.Framework().Ui()] { ui.OpenStartScreen(); });
}

// Checks the stored response in both cases: online it has just arrived, offline it is the last
// known one. A faulty response or a missing windows manager gives false.
bool TeamRaceUi::OpenScreen(const std::string& placement, Connection connection) {
  if (!FindResponseError(_event.Response()).empty()) return false;
  ui::WindowsManager* windows = _event.Windows();
  // The screen gets shared ownership of the event and can therefore keep it alive. Offline, it is
  // also told to show the alert.
  TeamRaceScreenData screenData{.Event = _event.Shared<TeamRaceEvent>(),
                                .Placement = placement,
                                .ShowNoInternetAlert = connection == Connection::Offline};
  return windows && windows->Open<TeamRaceEventScreenController>(std::move(screenData));
}

void TeamRaceUi::CloseEventScreen() {
  if (ui::WindowsManager* windows = _event.Framework().Ui().GetWindowsManager())
    windows->Close<TeamRaceEventScreenController>();
}

bool TeamRaceUi::OpenTutorial(int startIndex) {
  auto pages = _event.Packs().Tutorials.ToPages();
  // The event screen relies on this false: its ShowFirstTutorial() then carries on without a
  // tutorial.
  if (pages.empty()) return false;
  const auto recordOpening = [this] { _event.Onboarding().OpenTutorial(); };
  const auto recordPage = [this](int page) { _event.Onboarding().OnTutorialSlideShown(page); };
  return _event.Framework().Ui().OpenCommonTutorial(
      _event, {.Popup = {.ScreenId = "tr_tutorial_screen",
                         .Title = GetText("um_tr_tutorial_title"),
                         .OnOpen = _callbackScope.WhileAlive(recordOpening)},
               .Pages = std::move(pages),
               .ButtonNext = GetText("um_tr_continue"),
               .ButtonDone = GetText("um_tr_ok"),
               .StartIndex = startIndex,
               .OnPageChanged = _callbackScope.WhileAlive(recordPage)});
}

bool TeamRaceUi::OpenFinishPopupLose(events::CommonPopupSettings popup) {
  if (!_event.IsCanShowFullUi()) return false;
  // The screen id and title replace whatever the caller has set; the other popup settings are
  // passed on as they came.
  popup.ScreenId = ScreenType::tr_event_next_time;
  popup.Title = GetText("um_tr_end_popup_title");
  return _event.Framework().Ui().OpenCommonFinish(_event, {.Popup = std::move(popup),
                                                           .Text = GetText("um_tr_end_popup_text"),
                                                           .Button = GetText("um_tr_ok"),
                                                           .Content = _event.Packs().FinishContentLose});
}

// Keeps the order of the awards but leaves out those of type None and those whose layout isn't
// set, so there can be fewer pages than awards. With both layouts set, the types Team, None,
// Personal give two pages, and the personal one has index 1.
std::vector<events::CommonPage> TeamRaceUi::CreateRewardPages(
    std::span<const TeamRaceResponseResultAwardDataModel> awards) const {
  const TeamRaceRewardPages& layouts = _event.Packs().Rewards;
  std::vector<events::CommonPage> pages;
  for (const auto& award : awards) {
    const TeamRaceRewardType type = award.RewardType();
    // Everything but Team gets the personal layout here, even None, which the next check drops.
    const auto& layout = type == TeamRaceRewardType::Team ? layouts.AwardPageTeam : layouts.AwardPagePersonal;
    if (type != TeamRaceRewardType::None && layout.IsSet())
      pages.push_back({.Layout = layout, .AwardId = award.AwardId});
  }
  return pages;
}

// startIndex counts the pages that are left, not the awards, and isn't checked against their
// number. Without any page, no popup opens.
bool TeamRaceUi::OpenRewardPopup(events::CommonPopupSettings popup,
                                 std::span<const TeamRaceResponseResultAwardDataModel> awards,
                                 int startIndex) {
  std::vector<events::CommonPage> pages = CreateRewardPages(awards);
  if (!_event.IsCanShowFullUi() || pages.empty()) return false;
  popup.ScreenId = ScreenType::tr_event_reward;
  popup.Title = GetText("um_tr_compl_popup_title");
  return _event.Framework().Ui().OpenCommonReward(_event, {.Popup = std::move(popup),
                                                           .Pages = std::move(pages),
                                                           .ButtonNext = GetText("um_tr_continue"),
                                                           .ButtonDone = GetText("um_tr_ok"),
                                                           .StartIndex = startIndex});
}

// Builds awards as if the server had sent them and then takes the normal path, so the same layouts
// and checks apply.
bool TeamRaceUi::OpenRewardPopupDebug(events::CommonPopupSettings popup, int startIndex) {
  std::vector<TeamRaceResponseResultAwardDataModel> awards;
  for (const events::MasterConfigEventAward& award : _event.Config().Awards) {
    // Values below MedalsCount become team awards; MedalsCount itself is already personal.
    const auto type = award.Value < MedalsCount ? TeamRaceRewardType::Team : TeamRaceRewardType::Personal;
    awards.push_back({.AwardId = award.AwardId, .Type = static_cast<std::uint32_t>(type)});
  }
  return OpenRewardPopup(std::move(popup), awards, startIndex);
}

bool TeamRaceUi::ShowAlert(EventsAlertPopupType type, const std::string& placement) {
  return _event.Framework().Ui().ShowAlertPopup(_event.Meta(), {.Type = type, .Placement = placement});
}

std::string TeamRaceUi::GetText(std::string_view key) const {
  return _event.Assets().OwnText(key);
}

}  // namespace team_race
