/*
 * Provides the behaviour shared by event screens, from opening to the return to the main menu.
 * Open() stores the event and the settings, ShowLogic() prepares the screen or finds that it must
 * close, and OnSubscribe() connects the input. Both of the latter call CheckEventLost(), which
 * schedules the closing at most once per opening by recording it in _closeReason. Open() must
 * therefore run before the screen is shown.
 */
#include "features/seasons/screens/event_screen.h"

#include "engine/engine.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/screens/flag_names.h"
#include "features/seasons/screens/popups/reward_popup.h"
#include "features/seasons/screens/popups/tutorial_popup.h"
#include "ui/packs/unused_pictures.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

namespace {
// The action is taken by value, so it lives in the coroutine's frame. A reference could dangle by
// the time the next frame comes.
engine::Routine RunAfterOneFrame(ui::Action action) {
  co_await engine::NextFrame();
  action();
}

// Also returns true if the placement is None.
bool IsOpenedAfterLevelOrReward(LiveOpsScreenPlacement placement) {
  const int flags = static_cast<int>(placement);
  const int losePlacementFlags = static_cast<int>(LiveOpsScreenPlacement::LosePlacements);
  // Clears the bits of the lose placements and checks whether others remain. If the mask were 6,
  // placement 2 would leave 0 and return true, while placement 8 would leave 8 and return false.
  const int otherFlags = flags & ~losePlacementFlags;
  return otherFlags == 0;
}
}  // namespace

void LiveOpsEventScreenBase::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("back", _backButton);
  fields("info", _infoButton);
  fields("timer", _timer);
  fields("preview", _previewTemplate);
  fields("hidesPreview", _hidePreviewButtons);
}

void LiveOpsEventScreenBase::OnInit() {
  _controller = LiveOpsController::Instance();
}

void LiveOpsEventScreenBase::RunInNextFrame(ui::Action action) {
  Start(RunAfterOneFrame(std::move(action)));
}

// --- opening

void LiveOpsEventScreenBase::Open(EventScreenSettings settings) {
  _event = _controller->CurrentEvent();
  _screenSettings = settings;
  _closeReason = CloseReason::None;
  OnBoardingAnalytics();
}

void LiveOpsEventScreenBase::ReturnFromPopup(ui::WindowsManager& windows,
                                             const EventScreenSettings& settings) {
  // The open screen gets its new settings before Back() returns to it. If there is no such screen,
  // this only goes back.
  if (windows.IsOpened<LiveOpsEventScreenBase>()) {
    ui::IWindowController* window = windows.GetController(ui::WindowTypeOf<LiveOpsEventScreenBase>());
    if (auto* screen = dynamic_cast<LiveOpsEventScreenBase*>(window)) screen->Open(settings);
  }
  windows.Back();
}

void LiveOpsEventScreenBase::OnBoardingAnalytics() {
  if (_screenSettings.Placement != OpenPlacement::none)
    LiveOpsAnalytics::ReportPopupOpened(_controller->CurrentTag(), PopupType::ge_screen,
                                        _screenSettings.Placement);
  if (!_event) return;
  const bool wasOpenedBefore = _event->IsCustomValue(LiveOpsEventProgress::GeScreen);
  if (!wasOpenedBefore) _event->SetCustomValue(LiveOpsEventProgress::GeScreen);
  _event->ReportOnBoardingStep(OnBoardingStep::ScreenOpened);
  // Once a level has been finished, opening the screen counts as the return from it.
  const bool hasFinishedLevel = _event->Progress().HasOnBoardingStep(OnBoardingStep::LevelFinished);
  if (hasFinishedLevel) _event->ReportOnBoardingStep(OnBoardingStep::ReturnedAfterLevel);
}

void LiveOpsEventScreenBase::ShowLogic(ui::Action onComplete) {
  // The base class gets an empty callback, because `onComplete` must wait until the preview and
  // OnShow() are done.
  AbstractWindowViewController::ShowLogic({});
  const bool hasEventToShow = _event && !CheckEventLost(CloseIf::ExpiredOrRewardsSeen);
  if (hasEventToShow) {
    _appPopupSubscription = _controller->UiAdapter().AppPopupStateChanged.Subscribe(
        [this](bool isOpened) { OnAppPopupStateChanged(isOpened); });
    InitializePreview();
    OnShow();
  }
  // Also runs if the event is lost. The closing scheduled by CheckEventLost() waits for the next
  // frame, so showing completes first.
  ui::Run(onComplete);
}

void LiveOpsEventScreenBase::InitializePreview() {
  // The preview is created once. HideLogic() hides it but keeps it, so later shows reuse it.
  const bool mustCreatePreview = !_preview && _event->IsLevelPreview() && _previewTemplate.IsSet();
  if (mustCreatePreview) _preview = _previewTemplate.Make<LiveOpsLevelPreviewController>(node());
  if (!_preview) return;
  _preview->Initialize();
  _preview->OnScreenShow(node());
}

void LiveOpsEventScreenBase::OnSubscribe() {
  _inputSubscriptions.Listen(_infoButton->Clicked, [this] { OnInfoButtonPressed(); });
  _inputSubscriptions.Listen(_backButton->Clicked, [this] { OnBackButton(); });
  for (const base::Ref<engine::Button>& button : _hidePreviewButtons)
    _inputSubscriptions.Listen(button->Clicked, [this] { HidePreview(); });
  if (_preview) _inputSubscriptions.Listen(_preview->OnClick(), [this] { OnPreviewClick(); });
  const auto closeIfExpired = [this] { CheckEventLost(CloseIf::Expired); };
  _inputSubscriptions.Listen(_controller->EventStateChanged,
                             [closeIfExpired](LiveOpsEvent&, LiveOpsEventState) { closeIfExpired(); });
  // The event may have expired while the screen wasn't subscribed, and no signal would report that
  // now.
  closeIfExpired();
}

void LiveOpsEventScreenBase::SubscribeIfOnTop() {
  // Another window may have opened above this one in the meantime. The screen must not take input
  // beneath it.
  if (Manager().GetTop() == this) Subscribe();
}

void LiveOpsEventScreenBase::OnAppPopupStateChanged(bool isOpened) {
  if (isOpened) {
    // With `|=`, a second opening signal doesn't lose the state: the first one stores true and
    // unsubscribes, so at the second IsSubscribed() is false, but the stored true remains.
    _wasSubscribed |= IsSubscribed();
    Unsubscribe();
  } else if (_wasSubscribed) {
    _wasSubscribed = false;
    SubscribeIfOnTop();
  }
}

void LiveOpsEventScreenBase::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  AbstractWindowViewController::OnOrientationChanged(orientation);
  if (_preview) _preview->UpdatePosition();
}

void LiveOpsEventScreenBase::HidePreview() {
  if (_preview) _preview->HideAnimation(Animated);
}

// --- tutorial, rewards and levels

void LiveOpsEventScreenBase::OnInfoButtonPressed() {
  SoundClick();
  Manager().Open<LiveOpsEventTutorialPopUpVc>(EventScreenSettings{.CurrentPage = PageForTutorial()},
                                              ui::AsPopup);
}

bool LiveOpsEventScreenBase::TryShowTutorial() {
  if (_controller->CommonProgress().IsTutorialCompleted(_event->EventType())) return false;
  RunInNextFrame([this] {
    Manager().Open<LiveOpsEventTutorialPopUpVc>(EventScreenSettings{.IsOnBoarding = true}, ui::AsPopup);
  });
  return true;
}

RewardItems LiveOpsEventScreenBase::SelectRewardsToShow() {
  const std::optional<RewardItems>& unseenRewards = _event->Progress().NotVisitedRewards;
  if (!unseenRewards || unseenRewards->empty()) return {};
  RewardItems rewards = _controller->GetRewardsToShow(*unseenRewards);
  // None of the stored rewards can be shown, so they are marked as visited without a popup.
  if (rewards.empty()) _event->VisitReward();
  return rewards;
}

void LiveOpsEventScreenBase::OpenRewardPopup(RewardItems rewards, ui::Action onClosed) {
  // WhileAlive() drops `onClosed` if the screen is destroyed before the popup closes.
  Manager().Open<EventRewardPopUpVc>(
      EventRewardPopupSettings{.Rewards = std::move(rewards),
                               .Event = _event->Tag(),
                               .Placement = OpenPlacement::ge_screen,
                               .OnCloseCallback = WhileAlive([onClosed] { ui::Run(onClosed); })},
      ui::AsPopup);
}

void LiveOpsEventScreenBase::RequestLevelStart(const LiveOpsLevel& level, engine::Node& button) {
  if (_event->State() != LiveOpsEventState::Started) return;
  _playRequest = {.LevelPackId = _event->Config().GetPackId(LiveOpsResourceType::LevelsPack).Id,
                  .LevelId = level.LevelId,
                  .LevelNum = level.LevelNum,
                  .Difficulty = level.Difficulty,
                  .LevelProgress = level.Progress,
                  .PlayButton = button};
  _controller->AppStateSender().RequestLevelStart(_playRequest);
}

// --- the end of the event

void LiveOpsEventScreenBase::StartTimer() {
  // A won event can't be lost any more, so it needs no countdown.
  if (_event->State() == LiveOpsEventState::Won) return _timer->Stop(AndHide);
  _timer->Start([finish = _event->FinishDate()] { return finish - LiveOpsTimeManager::Now(); },
                [this] { OnFinishTimer(); });
}

void LiveOpsEventScreenBase::OnFinishTimer() {
  _timer->Stop(AndHide);
  // An unsubscribed screen can skip this, because OnSubscribe() calls CheckEventLost(), which also
  // ends the wait.
  if (IsSubscribed()) RunInNextFrame([this] { _event->StopWaitingForCurrentLevel(); });
}

bool LiveOpsEventScreenBase::CheckEventLost(CloseIf condition) {
  // The closing is already scheduled. Returning here keeps it from being scheduled again.
  if (_closeReason == CloseReason::EventLost) return true;
  if (!_event) return false;
  const bool isTimeOver = _event->FinishDate() <= LiveOpsTimeManager::Now();
  if (_event->State() == LiveOpsEventState::Won || !isTimeOver) return false;
  _event->StopWaitingForCurrentLevel();
  // The time is up, but the screen may stay open for a while, for example to show unseen rewards.
  if (!MustCloseAfterLoss(condition)) return false;
  // Must be set before UpdateState(), which may raise EventStateChanged. The handler of that
  // signal calls this method again and would otherwise schedule a second closing.
  _closeReason = CloseReason::EventLost;
  _event->UpdateState(EndWhenTimeIsUp);
  // Callers may be in the middle of showing or subscribing the screen, so it isn't closed under
  // them.
  RunInNextFrame([this] {
    AnalyticsClosePopup(CloseAction::time_end);
    CloseAndOpenStartScreen();
  });
  return true;
}

bool LiveOpsEventScreenBase::MustCloseAfterLoss(CloseIf condition) const {
  // After the UI time the screen closes under either condition. Before that, it closes only when
  // it is being shown, has no unseen rewards and was opened after a level or reward. For example,
  // OnSubscribe() passes Expired, so its check lets the player stay until the UI time ends.
  if (LiveOpsController::IsUiTimeFinished(_event->FinishDate())) return true;
  const bool hasUnseenRewards = _event->Progress().NotVisitedRewards.has_value();
  return condition == CloseIf::ExpiredOrRewardsSeen && !hasUnseenRewards &&
         IsOpenedAfterLevelOrReward(_screenSettings.OpenPlacement);
}

// --- closing

void LiveOpsEventScreenBase::OnBackButton() {
  // If the screen is already waiting to be hidden, the earlier reason is kept.
  if (!IsAwaitHide()) _closeReason = CloseReason::BackButton;
  SoundClick();
  AnalyticsClosePopup(CloseAction::back);
  // The state is updated before the main menu opens, so that the menu starts from the event's
  // current state.
  if (_event) _event->UpdateState(EndWhenTimeIsUp);
  CloseAndOpenStartScreen();
}

void LiveOpsEventScreenBase::CloseAndOpenStartScreen() {
  // The main menu is opened explicitly below, so closing must not bring back the previous window.
  constexpr bool opensPreviousWindow = false;
  Manager().Close<LiveOpsEventScreenBase>(opensPreviousWindow);
  _controller->UiAdapter().OpenStartScreen();
}

void LiveOpsEventScreenBase::AnalyticsClosePopup(CloseAction action) const {
  if (_event && _controller) LiveOpsAnalytics::ReportPopupClosed(_event->Tag(), PopupType::ge_screen, action);
}

void LiveOpsEventScreenBase::HideLogic(ui::Action onComplete) {
  _appPopupSubscription.Dispose();
  // A value left over from this show could make the next one subscribe when an app popup closes.
  _wasSubscribed = false;
  if (_preview) _preview->OnScreenHide();
  AbstractWindowViewController::HideLogic(std::move(onComplete));
}

void LiveOpsEventScreenBase::OnUnload() {
  ui::FreeUnusedPictures(engine());
}

}  // namespace seasons
