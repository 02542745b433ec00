#include "features/events/screens/events_ui.h"

#include "engine/scene/node.h"
#include "features/events/event_instance.h"
#include "features/events/public_api.h"
#include "features/events/screens/common_popups.h"
#include "features/events/screens/event_widgets.h"
#include "features/events/screens/popup_contents.h"
#include "platform/services/vard_zendesk.h"
#include "ui/views/loading_wait.h"
#include "ui/views/popup_utils.h"
#include "ui/windows/ui_scene_settings.h"
#include "ui/windows/windows_manager.h"

namespace events {

namespace {
struct AlertLook {
  ui::ServiceAlert alert;
  const char* inAnalytics;
};
// Indexed by EventsAlertPopupType.
constexpr std::array<AlertLook, 3> AlertLooks{
    {{ui::ServiceAlert::SomethingWrong, EventScreenType::g_event_smth_wrong},
     {ui::ServiceAlert::NoInternet, EventScreenType::g_event_no_connection},
     {ui::ServiceAlert::NoDiskSpace, EventScreenType::g_event_full_storage}}};

std::string Or(const std::string& text, std::string_view otherwise) {
  return text.empty() ? std::string(otherwise) : text;
}

std::optional<int> SortingOrderOf(const EventsController& framework, int offset) {
  const std::optional<int> order = framework.Settings().SortingOrder;
  return order ? std::optional(*order + offset) : std::nullopt;
}

// The callbacks keep the event alive, because the popup's contents are created from the event's packs.
ui::CardPopupSettings CardOf(EventInstance& event, const CommonPopupSettings& popup,
                             const std::string& screen) {
  return {.ScreenId = popup.ScreenId,
          .Title = popup.Title,
          .OnOpen =
              [event = event.shared_from_this(), popup, screen] {
                analytics::Screen(event->Meta(), screen, popup.OpenPlacement, popup.Additions);
                ui::Run(popup.OnOpen);
              },
          .ClickSound = popup.SoundClick,
          .OnClosed = popup.OnClosed,
          .SortingOrder = SortingOrderOf(event.Framework(), event.Module().Info().PopupsSortingOffset),
          .IsAnimated = popup.IsAnimated};
}

template <class Popup>
bool OpenPaged(ui::WindowsManager* windows, EventInstance& event, CommonPagedPopupSettings settings,
               std::string_view defaultScreenId) {
  if (!windows || settings.Pages.empty()) return false;
  CommonPopupSettings& popup = settings.Popup;
  popup.ScreenId = Or(popup.ScreenId, defaultScreenId);
  popup.OpenPlacement = Or(popup.OpenPlacement, OpenPlacement::ge_screen);
  ui::PagedPopupSettings paged{.Card = CardOf(event, popup, popup.ScreenId),
                               .FirstPage = settings.StartIndex,
                               .NextCaption = settings.ButtonNext,
                               .DoneCaption = settings.ButtonDone};
  for (const CommonPage& page : settings.Pages) paged.Pages.push_back({page.Layout, {}});
  paged.FillPage = [event = event.shared_from_this(), pages = settings.Pages](engine::Node& node, int index) {
    BindToEvent(node, *event);
    if (auto* page = node.GetInChildren<CommonSliderPage>())
      page->Show(*event, pages.at(static_cast<std::size_t>(index)));
  };
  if (settings.OnPageChanged)
    paged.OnPageShown = [tell = settings.OnPageChanged](int page, int) { tell(page); };
  paged.OnButton = [meta = event.Meta(), screen = popup.ScreenId, more = popup.Additions](bool isLastPage) {
    analytics::ScreenAction(meta, screen, isLastPage ? ScreenActionType::ok : ScreenActionType::Continue,
                            more);
  };
  return windows->Open<Popup>(std::move(paged), true) != nullptr;
}

template <class Window>
bool CloseIn(ui::WindowsManager* windows, bool withOpenPrevious) {
  return windows && windows->Close<Window>(withOpenPrevious);
}
}  // namespace

// --- window manager

ui::WindowsManager* EventsUi::GetWindowsManager() const {
  return _framework.Game().AdapterUi.GetWindowsManager();
}

ui::WindowsManager* EventsUi::SetCurrent(EventInstance& event) {
  ui::WindowsManager* windows = GetWindowsManager();
  ui::Pack* resources = event.Assets().Find(EventPackageType::Resources);
  ui::UiSceneSettings* own = resources ? resources->Windows() : nullptr;
  if (!windows || !own) return windows;
  const auto before = std::exchange(_currentWindows[event.EventType()], own);
  if (before && before.Get() != own) windows->RemoveSceneSettings(*before);
  resources->AddWindows(*windows);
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
  return OpenPaged<CommonTutorialPopupVc>(GetWindowsManager(), event, std::move(settings),
                                          "events_tutorial_common");
}

bool EventsUi::OpenCommonReward(EventInstance& event, CommonPagedPopupSettings settings) const {
  return OpenPaged<CommonRewardPopupVc>(GetWindowsManager(), event, std::move(settings),
                                        "events_reward_common");
}

bool EventsUi::OpenCommonFinish(EventInstance& event, CommonFinishPopupSettings settings) const {
  ui::WindowsManager* windows = GetWindowsManager();
  if (!windows) return false;
  const std::string screen = Or(settings.Popup.ScreenId, settings.Timer ? EventScreenType::g_event_time_over
                                                                        : EventScreenType::g_event_win);
  settings.Popup.ScreenId = Or(settings.Popup.ScreenId, "events_finish_common");
  ui::FinishPopupSettings finish{.Card = CardOf(event, settings.Popup, screen),
                                 .Text = settings.Text,
                                 .ButtonCaption = settings.Button,
                                 .TimerText = settings.Timer,
                                 .Content = settings.Content};
  if (!finish.Content.IsSet()) finish.Content.Set("layouts/events/finish_picture");
  finish.FillContent = [event = event.shared_from_this()](engine::Node& node) {
    BindToEvent(node, *event);
    if (auto* content = node.GetInChildren<CommonFinishPopupContent>()) content->Show(*event);
  };
  finish.OnButton = [meta = event.Meta(), screen, more = settings.Popup.Additions,
                     then = settings.OnButtonPressed] {
    analytics::ScreenAction(meta, screen, ScreenActionType::ok, more);
    ui::Run(then);
  };
  return windows->Open<CommonFinishPopupVc>(std::move(finish), true) != nullptr;
}

bool EventsUi::CloseCommonTutorial(bool withOpenPrevious) const {
  return CloseIn<CommonTutorialPopupVc>(GetWindowsManager(), withOpenPrevious);
}

bool EventsUi::CloseCommonReward(bool withOpenPrevious) const {
  return CloseIn<CommonRewardPopupVc>(GetWindowsManager(), withOpenPrevious);
}

bool EventsUi::CloseCommonFinish(bool withOpenPrevious) const {
  return CloseIn<CommonFinishPopupVc>(GetWindowsManager(), withOpenPrevious);
}

// --- alerts and loading screen

// Returns the window manager. If no window is open, which can happen after an event level, opens the menu
// first, so that the player can return to it from the alert or the loading screen.
ui::WindowsManager* EventsUi::WindowsOverMenu() const {
  ui::WindowsManager* windows = GetWindowsManager();
  if (windows && !windows->GetTop()) OpenStartScreen();
  return windows;
}

bool EventsUi::ShowAlertPopup(const AnalyticsEventMeta& meta, const AlertSettings& settings) const {
  const base::Ref windows(WindowsOverMenu());
  const auto index = static_cast<std::size_t>(settings.Type);
  if (!windows || index >= AlertLooks.size()) return false;
  const AlertLook& look = AlertLooks[index];
  const auto button = [&](const char* action, Action own) -> Action {
    return [=, screen = look.inAnalytics, more = settings.Additions, useBack = settings.UseBack] {
      analytics::ScreenAction(meta, screen, action, more);
      ui::Run(own);
      if (useBack && windows) windows->Back();
    };
  };
  const auto contactSupport = [own = settings.OnClickButton2, &support = _framework.Game().Zendesk] {
    ui::Run(own);
    support.ShowUserTickets();
  };
  ui::VardPopupData alert =
      ui::PopupUtils::GetServiceAlert(look.alert, button(ScreenActionType::ok, settings.OnClickButton1),
                                      button(ScreenActionType::contact_us, contactSupport));
  alert.SortingOrder = SortingOrderOf(_framework, settings.SortingOffset);
  if (!windows->Open<ui::VardPopupController>(std::move(alert), true)) return false;
  analytics::Screen(meta, look.inAnalytics, settings.Placement, settings.Additions);
  return true;
}

bool EventsUi::ShowLoadingScreen(ui::LoadingWait& loading, const AnalyticsEventMeta& meta) const {
  ui::WindowsManager* windows = WindowsOverMenu();
  if (!windows || !loading.Show(*windows)) return false;
  analytics::ShowLoading(meta);
  return true;
}

}  // namespace events
