/*
 * Keeps the main menu's banner in step with the current event. Show(), Subscribe(), the
 * controller's signals and regained focus lead to UpdateState(), which creates the event's view if
 * needed and shows or hides it. For an ended event it asks the popup provider whether a result
 * popup is due. When that popup closes, the banner fades out, its view is destroyed and the next
 * event is selected. Initialize() must come first, because it sets the controller, animation and
 * provider that the other methods use.
 */
#include "features/seasons/screens/banner/live_ops_banner.h"

#include "engine/engine.h"
#include "features/seasons/content/resource_manager.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/screens/flag_names.h"
#include "ui/popups/popup_utils.h"
#include "ui/transitions/previous_screen.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

namespace {
void ReportBannerError(std::string_view object, std::string_view message) {
  LiveOpsAnalytics::HandledException("banner", "invalid_usage", object, message);
}

// Anchors in opposite corners of the parent plus a zero size delta make the node exactly as large
// as its parent.
void FillParent(engine::Node& node) {
  node.SetPivot({0.5f, 0.5f});
  node.SetAnchors({{0, 0}, {1, 1}});
  node.SetSizeDelta({});
  node.SetPosition({});
}

void ShowProblemOrContinueLoading(LiveOpsController& controller, const LiveOpsEvent& event) {
  const auto openAlert = [&](PopupType reportedType, ui::ServiceAlert alertType) {
    LiveOpsAnalytics::ReportPopupOpened(event.Tag(), reportedType, OpenPlacement::g_startscreen);
    controller.UiAdapter().OpenAlertPopup(alertType);
  };
  const LiveOpsEventPackagesValidationManager& packs = event.PackagesValidation();
  // The first problem found is the only one reported, so the order of these checks decides which
  // alert the player sees.
  if (!controller.IsInternetConnection())
    return openAlert(PopupType::g_event_no_connection, ui::ServiceAlert::NoInternet);
  if (controller.IsNoDiskSpace())
    return openAlert(PopupType::g_event_full_storage, ui::ServiceAlert::NoDiskSpace);
  // Packs that are still downloading are no error. Only a complete download with an invalid pack
  // leads to this alert.
  if (packs.IsPackagesDownloadedAll() && !packs.IsPackagesValidAll())
    return openAlert(PopupType::g_event_smth_wrong, ui::ServiceAlert::SomethingWrong);
  LiveOpsAnalytics::ReportLoadingScreen(event.Tag());
  controller.UiAdapter().OpenLoadingScreen();
  controller.ResourceManager().DownloadFirst(event.Id());  // its packs may have been skipped after failures
}

// Opens the event's screen instead of the main menu. If that fails, opens the menu again. This isn't a member
// of LiveOpsBanner, because closing the menu may destroy the banner.
void OpenScreenOfCurrentEvent(LiveOpsController& controller) {
  ui::FadeOutCurrentScreen(engine::Engine::Current());
  controller.UiAdapter().CloseStartScreen();
  engine::RunSafely("LiveOpsBanner.OnBannerClick", [&controller] { controller.OpenLiveOpsFromBanner(); });
  // The call above gives no result, so success is judged by whether any window is open now.
  const bool isScreenOpen = controller.WindowsManager().GetTop() != nullptr;
  if (!isScreenOpen) controller.UiAdapter().OpenStartScreen();
}
}  // namespace

void LiveOpsBanner::Describe(engine::Fields& fields) {
  fields.Optional("root", _root);
  fields.Optional("group", _group);
}

void LiveOpsBanner::Initialize(std::unique_ptr<menu::IBannerAnimation> animation) {
  _controller = LiveOpsController::Instance();
  _animation = animation ? std::move(animation)
                         : std::make_unique<menu::BannerAnimationWithCallbacks>(GetRoot(), _group.Get());
  // The animation is set before this return because Hide() uses it even without a controller.
  if (!_controller) return;
  CreatePopupProvider();
  Listen(engine().FocusChanged, [this](bool hasFocus) {
    // The event may have ended while the app was in the background. WhileAlive() drops the posted
    // update if the banner is destroyed before it runs.
    if (hasFocus && _isSubscribed) engine().Post(WhileAlive([this] { UpdateState(); }));
  });
}

void LiveOpsBanner::CreatePopupProvider() {
  // Not wrapped in WhileAlive(), unlike the callback for opening: even if the banner is gone when
  // the popup closes, the next event must be selected.
  const auto onPopupClosed = [banner = base::Ref(this),
                              controller = _controller](const ui::Action& continuation) {
    if (banner) return banner->OnFinishPopupClosed(continuation);
    ReportBannerError("LiveOpsBanner.OnFinishPopupClosed", "Called after destroy LiveOpsBanner node");
    if (controller) SelectNextEvent(*controller);
  };
  const auto onPopupOpened = WhileAlive([this] { Unsubscribe(); });
  _popups = std::make_shared<LiveOpsStartScreenPopupProvider>(*_controller, onPopupOpened, onPopupClosed);
}

void LiveOpsBanner::OnDestroy() {
  _controllerSubscriptions.Clear();
  // Release the pack later, because the banner's nodes still need its pictures.
  if (_loaded.pack && !engine().IsQuitting()) engine().Post([pack = std::move(_loaded.pack)] {});
}

// --- called by the menu

void LiveOpsBanner::Show() {
  if (!_controller) return;
  _isShown = true;
  _isNeedUpdate = false;
  // If the flag stayed set, Subscribe() would return early and IsNeedToShowPopup() would return
  // false.
  _popups->ClearShownFlag();
  RenewControllerSubscriptions();
  UpdateState();
}

void LiveOpsBanner::Hide() {
  _isNeedUpdate = true;
  _isShown = false;
  _controllerSubscriptions.Clear();
  _animation->DoFinalize();
  HideBanner(NotAnimated);
}

void LiveOpsBanner::Subscribe() {
  if (!_controller) return;
  // After the finish popup has closed, ReplaceBannerOfFinishedEvent() subscribes.
  if (_popups->IsFinishPopupShown()) return;
  RenewControllerSubscriptions();  // Hide() ends these subscriptions, but _isSubscribed stays true
  if (_isSubscribed) return;
  _isSubscribed = true;
  SubscribeView();
  // Unsubscribe() sets this flag, so subscribing again refreshes the banner. After Show(), which
  // has just updated it, the flag is clear and the work isn't repeated.
  if (!_isNeedUpdate) return;
  _isNeedUpdate = false;
  UpdateState();
}

void LiveOpsBanner::Unsubscribe() {
  _isNeedUpdate = true;
  _isSubscribed = false;
  _controllerSubscriptions.Clear();
  if (_loaded.view) _loaded.view->Unsubscribe();
}

void LiveOpsBanner::RenewControllerSubscriptions() {
  // Show() and Subscribe() both come here. Without clearing, each signal would call UpdateState()
  // twice.
  _controllerSubscriptions.Clear();
  _controllerSubscriptions.Listen(_controller->EventChanged, [this] { UpdateState(); });
  _controllerSubscriptions.Listen(_controller->EventInitializationStateChanged,
                                  [this](LiveOpsEvent&) { UpdateState(); });
  _controllerSubscriptions.Listen(_controller->EventStateChanged,
                                  [this](LiveOpsEvent&, LiveOpsEventState) { UpdateState(); });
}

// --- visibility

// This function may be called again while it is running, by signals that it raises.
void LiveOpsBanner::UpdateState() {
  const auto event = _controller && _controller->IsEnabled() ? _controller->CurrentEvent() : nullptr;
  if (!event || !event->CanShowBanner()) return HideBanner(NotAnimated);
  const bool hasNothingToShow = event->State() == LiveOpsEventState::Missed && !event->CanShowFullUi();
  if (hasNothingToShow) {
    // A missed event that can't show its full UI has no result to announce, so it is finished at
    // once to make room for the next one.
    _controller->SetEventFinished(event->Id());
    return SelectNextEvent(*_controller);
  }
  const bool showsOtherEvent = _loaded.view && _loaded.eventId != event->Id();
  // The view was made from the template of its own event, so it can't be reused for another.
  if (showsOtherEvent) DestroyView();
  const bool hasView = _loaded.view || TryCreateBanner(*event);
  if (!hasView) return HideBanner(NotAnimated);
  if (event->State() == LiveOpsEventState::Started) return ShowRunningEvent(*event);
  ShowEndedEvent(*event);
}

void LiveOpsBanner::ShowRunningEvent(LiveOpsEvent& event) {
  // The state may still be Started although the time is up. The controller is then asked to update
  // it, and nothing is shown for the outdated state.
  const bool isTimeOver = event.FinishDate() < LiveOpsTimeManager::Now();
  if (isTimeOver) return _controller->UpdateState(EndWhenTimeIsUp);
  // The stored entry has three forms: missing (never shown), without a value (shown before the
  // event was playable) and "1" (shown as playable). For example, a banner first shown without the
  // full UI is reported once. When the full UI becomes available, it is reported again and "1" is
  // stored, and later updates report nothing.
  const LiveOpsProgressKeyValue* shownBefore = event.GetCustomValue(LiveOpsEventProgress::BannerShown);
  const bool isShownFirstTime = !shownBefore;
  const bool wasPlayableWhenShown = shownBefore && !shownBefore->Value.value_or("").empty();
  const bool hasBecomePlayable = event.CanShowFullUi() && !wasPlayableWhenShown;
  if (isShownFirstTime || hasBecomePlayable) StoreAndReportShownBanner(event);
  ShowBanner(isShownFirstTime ? Animated : NotAnimated);
}

void LiveOpsBanner::StoreAndReportShownBanner(LiveOpsEvent& event) {
  std::optional<std::string> playableMark;
  if (event.CanShowFullUi()) playableMark = "1";
  event.SetCustomValue(LiveOpsEventProgress::BannerShown, std::move(playableMark));
  LiveOpsAnalytics::ReportBannerShown(event.Tag(), event.PackagesValidation().IsPackagesDownloadedAll(),
                                      _controller->AppStateSender().GetBannerType());
}

void LiveOpsBanner::ShowEndedEvent(const LiveOpsEvent& event) {
  const bool isMissed = event.State() == LiveOpsEventState::Missed;
  const bool wasBannerShown = event.IsCustomValue(LiveOpsEventProgress::BannerShown);
  // The player never saw this event, so it ends without a banner or popup.
  if (isMissed && !wasBannerShown) return HideBanner(NotAnimated);
  if (_popups->IsNeedToShowPopup()) return ShowResultPopupOverBanner();
  // IsNeedToShowPopup() may have finished this event and selected another. Showing the banner for
  // the old one would then be wrong.
  const bool isStillCurrent = _controller->CurrentEvent().get() == &event;
  if (isStillCurrent && !IsPastUiFinishTime(event)) ShowBanner(NotAnimated);
}

void LiveOpsBanner::ShowResultPopupOverBanner() {
  // UpdateState() has made sure that a view exists. Only the view stops taking input here; the
  // whole banner unsubscribes when the provider opens the popup.
  _loaded.view->Unsubscribe();
  ShowBanner(NotAnimated);
  _popups->RequestToShowPopup.Invoke();
}

void LiveOpsBanner::ShowBanner(bool isAnimated) {
  const bool wasActive = IsBannerActive();
  // The state changes before the animation starts, so a nested call doesn't start it a second
  // time. Repeated calls on an active banner only refresh the view.
  _state = LiveOpsBannerState::Active;
  if (!wasActive) _animation->Show(isAnimated, {});
  if (const auto event = _controller->CurrentEvent(); event && _loaded.view) _loaded.view->ShowBanner(*event);
}

void LiveOpsBanner::HideBanner(bool isAnimated, ui::Action callback) {
  const bool wasActive = IsBannerActive();
  // The banner counts as hidden from the start of the fade-out, so OnBannerClick() ignores taps
  // during it.
  _state = LiveOpsBannerState::Hidden;
  if (_loaded.view) _loaded.view->HideBanner();
  // The callback must run even if there is nothing to hide, because the replacement of a finished
  // event's banner depends on it.
  if (!wasActive) return ui::Run(callback);
  _animation->Hide(isAnimated, std::move(callback));
}

// --- view

bool LiveOpsBanner::TryCreateBanner(const LiveOpsEvent& event) {
  const auto reportError = [](std::string_view message) {
    ReportBannerError("LiveOpsBanner.TryCreateBanner", message);
    return false;
  };
  const engine::Template& bannerTemplate = event.Assets().BannerVc;
  if (!bannerTemplate.IsSet()) return reportError("try create banner from null template");
  engine::Node& bannerNode = bannerTemplate.Make(GetRoot());
  auto* view = bannerNode.Get<LiveOpsBannerView>();
  if (!view) {
    bannerNode.Destroy();
    return reportError("banner is null after instantiating");
  }
  FillParent(bannerNode);
  // The node stays inactive until the view's ShowBanner() activates it.
  bannerNode.SetActive(false);
  _loaded = {.view = view, .pack = event.Assets().BannerPack, .eventId = event.Id()};
  // If the menu doesn't accept input yet, Subscribe() does this later.
  if (_isSubscribed) SubscribeView();
  return true;
}

void LiveOpsBanner::DestroyView() {
  // Hiding also resets the state, so the next ShowBanner() plays the show animation for the new
  // view.
  HideBanner(NotAnimated);
  if (_loaded.view) _loaded.view->node().Destroy();
  _loaded = {};
}

void LiveOpsBanner::SubscribeView() {
  if (_loaded.view) _loaded.view->Subscribe([this] { OnBannerClick(); }, [this] { OnTimerFinished(); });
}

// --- taps and timers

void LiveOpsBanner::OnBannerClick() {
  _controller->PlaySound(SoundPlacement::ButtonClick);
  const auto event = _controller->CurrentEvent();
  if (!IsBannerActive() || !event) return;
  _controller->OnBannerClicked();
  // Opening the screen may destroy the banner, so no code after this branch may use its members.
  if (event->CanShowFullUi())
    OpenScreenOfCurrentEvent(*_controller);
  else
    ShowProblemOrContinueLoading(*_controller, *event);
}

void LiveOpsBanner::OnTimerFinished() {
  if (!_isShown && !node().IsActive()) return;
  const auto event = _controller->CurrentEvent();
  // The event may have ended or been replaced before the timer ran out. Then only the display
  // needs refreshing.
  if (!event || event->State() != LiveOpsEventState::Started) return UpdateState();
  // End the wait before the update, so that the update no longer finds the event waiting for a
  // level.
  event->StopWaitingForCurrentLevel();
  _controller->UpdateState(EndWhenTimeIsUp);
}

void LiveOpsBanner::OnFinishPopupClosed(const ui::Action& continuation) {
  _animation->DoFinalize();
  ui::Run(continuation);
  // The view is needed until the fade-out ends, so its replacement waits for the callback.
  HideBanner(Animated, [this] { ReplaceBannerOfFinishedEvent(); });
}

void LiveOpsBanner::ReplaceBannerOfFinishedEvent() {
  DestroyView();
  // On a visible menu the flag must be false here, or Subscribe() would call UpdateState() while
  // the finished event is still current. On a hidden menu it is true, which leaves the refresh for
  // later.
  _isNeedUpdate = !_isShown;
  if (_isShown) Subscribe();
  SelectNextEvent(*_controller);
  if (_isShown) UpdateState();
}

}  // namespace seasons
