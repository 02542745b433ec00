#include "features/team_race/screens/race_ui.h"

#include "engine/engine.h"
#include "features/team_race/race_event.h"
#include "features/team_race/screens/race_screen.h"
#include "ui/views/loading_screens.h"
#include "ui/windows/windows_manager.h"

namespace team_race {

using events::EventsAlertPopupType;

namespace {
// A quick answer comes while the window below is still going; closed then, the screen would appear
// afterwards.
engine::Routine CloseOnceShown(base::Ref<ui::VardLoadingScreenController> screen,
                               base::Ref<ui::WindowsManager> windows, events::Action before,
                               events::Action after) {
  while (screen && !screen->IsSubscribed()) co_await engine::NextFrame();
  if (!windows) co_return;
  before();
  windows->Close<ui::VardLoadingScreenController>();
  after();
}
}  // namespace

std::string_view TeamRaceUi::DeclineReason() const {
  if (!_event.HasFlag(events::EventFlags::ConditionsPassed)) return "Before start conditions passed";
  if (_event.IsFinished()) return "After event finished";
  if (_event.HasFlag(events::EventFlags::BannerShownAfterFinish))
    return "After visit main screen on finish event";
  return {};
}

bool TeamRaceUi::TryOpenEventScreen(const std::string& placement) {
  if (_event.IsRetired() || !_event.IsCanShowFullUi() || !DeclineReason().empty()) return false;
  if (IsOffline()) return OpenScreen(placement, true);
  const auto onBack = [this, placement] {
    if (placement != events::OpenPlacement::g_event_winscreen) _event.Framework().Ui().OpenStartScreen();
  };
  WaitForServer({TimeOutForOpenScreenSeconds, placement, EventsAlertPopupType::NoInternet,
                 [this, placement] { OpenScreen(placement, false); }, _alive.Guard(onBack)});
  return true;
}

void TeamRaceUi::AskForResult() {
  if (IsOffline()) {
    ShowAlert(EventsAlertPopupType::NoInternet, BannerPlacement);
    return;
  }
  WaitForServer({TimeOutSeconds, BannerPlacement, EventsAlertPopupType::SomethingWrong, {}, {}});
}

void TeamRaceUi::WaitForServer(const Wait& wait) {
  ui::WindowsManager* windows = _event.Framework().Ui().GetWindowsManager();
  if (!windows || _loadingScreen) return;
  const auto onClose = [this] {
    _loadingScreen = nullptr;
    _waiting.Clear();
  };
  _loadingScreen = windows->Open<ui::VardLoadingScreenController>(
      ui::VardLoadingScreenData{.OnBackButtonClick = wait.OnBack, .OnClose = _alive.Guard(onClose)});
  if (_loadingScreen) events::analytics::ShowLoading(_event.Meta());

  _waiting.Listen(_event.Backend().DataReceived, [this, onData = wait.OnData] { EndWait(onData, {}); });
  _waiting.Listen(_event.Backend().DataReceiveFailed, [this, wait](events::ExceptionReason) {
    EndWait({}, [this, wait] { ShowAlert(wait.Alert, wait.Placement); });
  });
  _event.Backend().RequestData(wait.TimeOut);
}

void TeamRaceUi::EndWait(const events::Action& beforeClosing, const events::Action& afterClosing) {
  const auto ifStillThere = [this](const events::Action& action) {
    return _alive.Guard([this, action] {
      if (!_event.IsRetired()) ui::Run(action);
    });
  };
  engine::Routine closing = CloseOnceShown(_loadingScreen, _event.Framework().Ui().GetWindowsManager(),
                                           ifStillThere(beforeClosing), ifStillThere(afterClosing));
  _waiting.Clear();
  _event.Framework().Game().Engine.GetRoutines().Start(std::move(closing), nullptr);
}

void TeamRaceUi::OnRetiring() {
  if (_loadingScreen) EndWait({}, {});
}

bool TeamRaceUi::OpenScreen(const std::string& placement, bool showNoInternetAlert) {
  if (!FaultOf(_event.Response()).empty()) return false;
  ui::WindowsManager* windows = _event.Windows();
  TeamRaceScreenData data{_event.Shared<TeamRaceEvent>(), placement, showNoInternetAlert};
  return windows && windows->Open<TeamRaceEventScreenController>(std::move(data));
}

void TeamRaceUi::CloseEventScreen() {
  if (ui::WindowsManager* windows = _event.Framework().Ui().GetWindowsManager())
    windows->Close<TeamRaceEventScreenController>();
}

bool TeamRaceUi::OpenTutorial(int index) {
  auto pages = _event.Packs().Tutorials.ToPages();
  if (pages.empty()) return false;
  return _event.Framework().Ui().OpenCommonTutorial(
      _event,
      {.Popup = {.ScreenId = "tr_tutorial_screen",
                 .Title = TextOf("um_tr_tutorial_title"),
                 .OnOpen = _alive.Guard([this] { _event.Onboarding().OpenTutorial(); })},
       .Pages = std::move(pages),
       .ButtonNext = TextOf("um_tr_continue"),
       .ButtonDone = TextOf("um_tr_ok"),
       .StartIndex = index,
       .OnPageChanged = _alive.Guard([this](int page) { _event.Onboarding().ReportTutorialSlide(page); })});
}

bool TeamRaceUi::OpenFinishPopupLose(events::CommonPopupSettings popup) {
  if (!_event.IsCanShowFullUi()) return false;
  popup.ScreenId = ScreenType::tr_event_next_time;
  popup.Title = TextOf("um_tr_end_popup_title");
  return _event.Framework().Ui().OpenCommonFinish(_event, {.Popup = std::move(popup),
                                                           .Text = TextOf("um_tr_end_popup_text"),
                                                           .Button = TextOf("um_tr_ok"),
                                                           .Content = _event.Packs().FinishContentLose});
}

bool TeamRaceUi::OpenRewardPopup(events::CommonPopupSettings popup,
                                 std::span<const TeamRaceResponseResultAwardDataModel> rewards,
                                 int startIndex) {
  const TeamRaceRewardPages& layouts = _event.Packs().Rewards;
  std::vector<events::CommonPage> pages;
  for (const auto& reward : rewards) {
    const TeamRaceRewardType type = reward.RewardType();
    const auto& layout = type == TeamRaceRewardType::Team ? layouts.AwardPageTeam : layouts.AwardPagePersonal;
    if (type != TeamRaceRewardType::None && layout.IsSet())
      pages.push_back({.Layout = layout, .AwardId = reward.AwardId});
  }
  if (!_event.IsCanShowFullUi() || pages.empty()) return false;
  popup.ScreenId = ScreenType::tr_event_reward;
  popup.Title = TextOf("um_tr_compl_popup_title");
  return _event.Framework().Ui().OpenCommonReward(_event, {.Popup = std::move(popup),
                                                           .Pages = std::move(pages),
                                                           .ButtonNext = TextOf("um_tr_continue"),
                                                           .ButtonDone = TextOf("um_tr_ok"),
                                                           .StartIndex = startIndex});
}

bool TeamRaceUi::OpenRewardPopupDebug(events::CommonPopupSettings popup, int startIndex) {
  std::vector<TeamRaceResponseResultAwardDataModel> rewards;
  for (const events::MasterConfigEventAward& award : _event.Config().Awards) {
    const auto type = award.Value < MedalsCount ? TeamRaceRewardType::Team : TeamRaceRewardType::Personal;
    rewards.push_back({.AwardId = award.AwardId, .Type = static_cast<std::uint32_t>(type)});
  }
  return OpenRewardPopup(std::move(popup), rewards, startIndex);
}

bool TeamRaceUi::ShowAlert(EventsAlertPopupType type, const std::string& placement) {
  return _event.Framework().Ui().ShowAlertPopup(_event.Meta(), {.Type = type, .Placement = placement});
}

bool TeamRaceUi::IsOffline() const {
  return !_event.Framework().Game().Network.HasInternet();
}

std::string TeamRaceUi::TextOf(std::string_view key) const {
  return _event.Assets().Text(key, false);
}

}  // namespace team_race
