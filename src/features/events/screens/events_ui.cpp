#include "features/events/screens/events_ui.h"

#include "engine/scene/node.h"
#include "features/events/content/package_store.h"
#include "features/events/event_instance.h"
#include "features/events/public_api.h"
#include "features/events/screens/common_popups.h"
#include "features/events/screens/event_bound.h"
#include "features/events/screens/popup_contents.h"
#include "platform/services/vard_zendesk.h"
#include "ui/loading/loading_wait.h"
#include "ui/popups/popup_utils.h"
#include "ui/windows/ui_scene_settings.h"
#include "ui/windows/windows_manager.h"

namespace events {

namespace {
struct AlertKind {
  ui::ServiceAlert alert;
  const char* analyticsScreen;
};
// Indexed by EventsAlertPopupType.
constexpr std::array<AlertKind, 3> AlertKinds{
    {{ui::ServiceAlert::SomethingWrong, EventScreenType::g_event_smth_wrong},
     {ui::ServiceAlert::NoInternet, EventScreenType::g_event_no_connection},
     {ui::ServiceAlert::NoDiskSpace, EventScreenType::g_event_full_storage}}};

std::string TextOr(const std::string& text, std::string_view fallback) {
  return text.empty() ? std::string(fallback) : text;
}

std::optional<int> PopupSortingOrder(const EventsController& framework, int offset) {
  const std::optional<int> baseOrder = framework.Settings().SortingOrder;
  return baseOrder ? std::optional(*baseOrder + offset) : std::nullopt;
}

ui::CardPopupSettings MakeCardSettings(EventInstance& event, const CommonPopupSettings& popup,
                                       const std::string& screen) {
  const auto onOpen = [event = event.shared_from_this(), popup, screen] {
    analytics::Screen(event->Meta(), screen, popup.OpenPlacement, popup.Additions);
    ui::Run(popup.OnOpen);
  };
  return {.ScreenId = popup.ScreenId,
          .Title = popup.Title,
          .OnOpen = onOpen,
          .ClickSound = popup.SoundClick,
          .OnClosed = popup.OnClosed,
          .SortingOrder = PopupSortingOrder(event.Framework(), event.Module().Info().PopupsSortingOffset),
          .IsAnimated = popup.IsAnimated};
}

// The returned function also keeps the event alive while the popup is open, because the pages are created
// from the event's packs.
std::function<void(engine::Node&, int)> MakePageFiller(EventInstance& event,
                                                       const std::vector<CommonPage>& pages) {
  return [event = event.shared_from_this(), pages](engine::Node& node, int index) {
    BindToEvent(node, *event);
    auto* page = node.GetInChildren<CommonSliderPage>();
    if (page) page->Show(*event, pages.at(static_cast<std::size_t>(index)));
  };
}

std::function<void(bool)> MakePageButtonReport(const EventInstance& event, const CommonPopupSettings& popup) {
  return [meta = event.Meta(), screen = popup.ScreenId, extraParameters = popup.Additions](bool isLastPage) {
    const char* action = isLastPage ? ScreenActionType::ok : ScreenActionType::Continue;
    analytics::ScreenAction(meta, screen, action, extraParameters);
  };
}

ui::PagedPopupSettings MakePagedSettings(EventInstance& event, const CommonPagedPopupSettings& settings) {
  const CommonPopupSettings& popup = settings.Popup;
  ui::PagedPopupSettings pagedSettings{.Card = MakeCardSettings(event, popup, popup.ScreenId),
                                       .FirstPage = settings.StartIndex,
                                       .NextCaption = settings.ButtonNext,
                                       .DoneCaption = settings.ButtonDone};
  for (const CommonPage& page : settings.Pages) pagedSettings.Pages.push_back({page.Layout, {}});
  pagedSettings.FillPage = MakePageFiller(event, settings.Pages);
  if (settings.OnPageChanged)
    pagedSettings.OnPageShown = [onPageChanged = settings.OnPageChanged](int page, int /*previousPage*/) {
      onPageChanged(page);
    };
  pagedSettings.OnButton = MakePageButtonReport(event, popup);
  return pagedSettings;
}

ui::FinishPopupSettings MakeFinishSettings(EventInstance& event, const CommonFinishPopupSettings& settings,
                                           const std::string& analyticsScreen) {
  ui::FinishPopupSettings popup{.Card = MakeCardSettings(event, settings.Popup, analyticsScreen),
                                .Text = settings.Text,
                                .ButtonCaption = settings.Button,
                                .TimerText = settings.Timer,
                                .Content = settings.Content};
  if (!popup.Content.IsSet()) popup.Content.Set("layouts/events/finish_picture");
  // This callback also keeps the event alive, because the content is created from the event's packs.
  popup.FillContent = [event = event.shared_from_this()](engine::Node& node) {
    BindToEvent(node, *event);
    if (auto* content = node.GetInChildren<CommonFinishPopupContent>()) content->Show(*event);
  };
  popup.OnButton = [meta = event.Meta(), analyticsScreen, extraParameters = settings.Popup.Additions,
                    onButtonPressed = settings.OnButtonPressed] {
    analytics::ScreenAction(meta, analyticsScreen, ScreenActionType::ok, extraParameters);
    ui::Run(onButtonPressed);
  };
  return popup;
}

ui::VardPopupData MakeAlert(const base::Ref<ui::WindowsManager>& windows, platform::VardZendesk& support,
                            const AnalyticsEventMeta& meta, const AlertKind& alertKind,
                            const AlertSettings& settings) {
  const auto makeButtonAction = [&](const char* analyticsAction, const Action& onClick) -> Action {
    return [=, screen = alertKind.analyticsScreen, extraParameters = settings.Additions,
            closesAlert = settings.ClosesOnClick] {
      analytics::ScreenAction(meta, screen, analyticsAction, extraParameters);
      ui::Run(onClick);
      if (closesAlert && windows) windows->Back();
    };
  };
  const auto contactSupport = [onClick = settings.OnSupportClicked, &support] {
    ui::Run(onClick);
    support.ShowUserTickets();
  };
  return ui::PopupUtils::GetServiceAlert(alertKind.alert,
                                         makeButtonAction(ScreenActionType::ok, settings.OnOkClicked),
                                         makeButtonAction(ScreenActionType::contact_us, contactSupport));
}

template <class Popup>
bool OpenPagedPopup(ui::WindowsManager* windows, EventInstance& event, CommonPagedPopupSettings settings,
                    std::string_view defaultScreenId) {
  if (!windows || settings.Pages.empty()) return false;
  CommonPopupSettings& popup = settings.Popup;
  popup.ScreenId = TextOr(popup.ScreenId, defaultScreenId);
  popup.OpenPlacement = TextOr(popup.OpenPlacement, OpenPlacement::ge_screen);
  constexpr bool isPopup = true;
  return windows->Open<Popup>(MakePagedSettings(event, settings), isPopup) != nullptr;
}

template <class Window>
bool CloseWindow(ui::WindowsManager* windows, bool withOpenPrevious) {
  return windows && windows->Close<Window>(withOpenPrevious);
}
}  // namespace

EventsAlertPopupType ToAlertType(PackageCallbackReason downloadError) {
  if (downloadError == PackageCallbackReason::NoInternet) return EventsAlertPopupType::NoInternet;
  if (downloadError == PackageCallbackReason::NoSpace) return EventsAlertPopupType::NoDiskSpace;
  return EventsAlertPopupType::SomethingWrong;
}

// --- window manager

ui::WindowsManager* EventsUi::GetWindowsManager() const {
  return _framework.Game().AdapterUi.GetWindowsManager();
}

ui::WindowsManager* EventsUi::SetCurrent(EventInstance& event) {
  ui::WindowsManager* windows = GetWindowsManager();
  ui::Pack* resourcePack = event.Assets().Find(EventPackageType::Resources);
  ui::UiSceneSettings* eventWindows = resourcePack ? resourcePack->Windows() : nullptr;
  if (!windows || !eventWindows) return windows;
  base::Ref<ui::UiSceneSettings>& currentWindows = _currentWindows[event.EventType()];
  if (currentWindows && currentWindows.Get() != eventWindows) windows->RemoveSceneSettings(*currentWindows);
  currentWindows = eventWindows;
  resourcePack->AddWindows(*windows);
  return windows;
}

void EventsUi::RequestShowPopup() const {
  _framework.PublicApi().ShowPopupRequest.Invoke();
}

void EventsUi::OpenStartScreen() const {
  _framework.Game().AdapterUi.OpenStartScreen();
}

void EventsUi::ReturnToWinScreen() const {
  _framework.Game().AdapterUi.ReturnToWinScreen();
}

// --- popups

bool EventsUi::OpenCommonTutorial(EventInstance& event, CommonPagedPopupSettings settings) const {
  return OpenPagedPopup<CommonTutorialPopupVc>(GetWindowsManager(), event, std::move(settings),
                                               "events_tutorial_common");
}

bool EventsUi::OpenCommonReward(EventInstance& event, CommonPagedPopupSettings settings) const {
  return OpenPagedPopup<CommonRewardPopupVc>(GetWindowsManager(), event, std::move(settings),
                                             "events_reward_common");
}

bool EventsUi::OpenCommonFinish(EventInstance& event, CommonFinishPopupSettings settings) const {
  ui::WindowsManager* windows = GetWindowsManager();
  if (!windows) return false;
  const bool isTimeUp = settings.Timer.has_value();
  const char* defaultScreen = isTimeUp ? EventScreenType::g_event_time_over : EventScreenType::g_event_win;
  const std::string analyticsScreen = TextOr(settings.Popup.ScreenId, defaultScreen);
  settings.Popup.ScreenId = TextOr(settings.Popup.ScreenId, "events_finish_common");
  constexpr bool isPopup = true;
  return windows->Open<CommonFinishPopupVc>(MakeFinishSettings(event, settings, analyticsScreen), isPopup) !=
         nullptr;
}

bool EventsUi::CloseCommonTutorial(bool withOpenPrevious) const {
  return CloseWindow<CommonTutorialPopupVc>(GetWindowsManager(), withOpenPrevious);
}

bool EventsUi::CloseCommonReward(bool withOpenPrevious) const {
  return CloseWindow<CommonRewardPopupVc>(GetWindowsManager(), withOpenPrevious);
}

bool EventsUi::CloseCommonFinish(bool withOpenPrevious) const {
  return CloseWindow<CommonFinishPopupVc>(GetWindowsManager(), withOpenPrevious);
}

// --- alerts and loading screen

// Returns the window manager. If no window is open, which can happen after an event level, opens the menu
// first, so that the player can return to it from the alert or the loading screen.
ui::WindowsManager* EventsUi::GetWindowsOverMenu() const {
  ui::WindowsManager* windows = GetWindowsManager();
  if (windows && !windows->GetTop()) OpenStartScreen();
  return windows;
}

bool EventsUi::ShowAlertPopup(const AnalyticsEventMeta& meta, const AlertSettings& settings) const {
  const base::Ref windows(GetWindowsOverMenu());
  const auto index = static_cast<std::size_t>(settings.Type);
  if (!windows || index >= AlertKinds.size()) return false;
  const AlertKind& alertKind = AlertKinds[index];
  ui::VardPopupData popup = MakeAlert(windows, _framework.Game().Zendesk, meta, alertKind, settings);
  popup.SortingOrder = PopupSortingOrder(_framework, settings.SortingOffset);
  constexpr bool isPopup = true;
  if (!windows->Open<ui::VardPopupController>(std::move(popup), isPopup)) return false;
  analytics::Screen(meta, alertKind.analyticsScreen, settings.Placement, settings.Additions);
  return true;
}

bool EventsUi::ShowLoadingScreen(ui::LoadingWait& loading, const AnalyticsEventMeta& meta) const {
  ui::WindowsManager* windows = GetWindowsOverMenu();
  if (!windows || !loading.Show(*windows)) return false;
  analytics::ShowLoading(meta);
  return true;
}

}  // namespace events
