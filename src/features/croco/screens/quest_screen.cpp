/*
 * Runs the event screen from opening to unloading and plays the player's latest result on it.
 * Open() stores the settings, ShowLogic() fills the screen, and ShowProgress() starts a routine
 * that shows the first tutorial or a short delay, then moves the scene from the previous progress
 * to the actual one. `_settings.Ev` keeps the quest alive and is empty on a recreated screen, so
 * entry points that can run there check it first. `_isWaitTutorial` holds back the buttons until
 * the first tutorial has been dealt with.
 */
#include "features/croco/screens/quest_screen.h"

#include "core/scene/frames.h"
#include "engine/canvas/layout_system.h"
#include "features/croco/quest_event.h"
#include "features/croco/rules/crossing.h"
#include "features/events/screens/event_bound.h"
#include "ui/packs/unused_pictures.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/windows_manager.h"

namespace croco {

using events::CommonFlags;
using events::ScreenActionType;

namespace {
constexpr float AutoTutorialDelay = 0.5f;
constexpr float AutoProgressDelay = 0.7f;
constexpr float AnimationDoneDelay = 0.8f;
constexpr int FramesAfterRotation = 3;

// A callback that a routine can wait for:
//
//   const AwaitedCallback onDone;
//   StartAnimation(onDone);
//   co_await onDone;
class AwaitedCallback {
 public:
  // Copies of the object share one flag through the pointer, so the copy given to an animation
  // wakes the routine that waits on the original. A call that comes before `co_await` isn't lost,
  // because the flag stays true.
  void operator()() const { *_wasCalled = true; }
  engine::Wait operator co_await() const {
    return engine::Until([wasCalled = _wasCalled] { return *wasCalled; });
  }

 private:
  std::shared_ptr<bool> _wasCalled = std::make_shared<bool>(false);
};

void ReportAction(const CrocoQuestEvent& event, const char* action) {
  events::analytics::ScreenAction(event.Meta(), events::EventScreenType::ge_screen, action);
}
}  // namespace

void CrocoQuestEventScreenVc::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("back", _backButton);
  fields("info", _infoButton);
  fields("play", _playButton);
  fields("notBeforeWin", _disabledForPreWinScreen);
  fields("panel", _progressPanel);
  fields("scene", _scrollContent);
  fields("fader", _fader);
  fields("opening", _openAnimator);
  fields("debugPlace", _debugPanelParent);
}

// --- opening and closing

void CrocoQuestEventScreenVc::Open(CrocoQuestEventScreenSettings settings) {
  _settings = std::move(settings);
  _settings.Ev->SetOpenState(true);
  events::BindToEvent(node(), *_settings.Ev);
  // A node in this list is hidden before the win screen and shown otherwise, so reopening with
  // other settings also restores it.
  for (const auto& part : _disabledForPreWinScreen) part->SetActive(!_settings.IsPreWinScreen);
  if (_settings.HasDebugPanel)
    _debug = engine::Template("layouts/croco/debug").Make<CrocoQuestEventScreenDebug>(*_debugPanelParent);
}

void CrocoQuestEventScreenVc::ShowLogic(Action onComplete) {
  // There are no settings if the window manager has recreated this screen after closing a window above it.
  if (!_settings.Ev) return AbstractWindowViewController::ShowLogic(std::move(onComplete));
  CrocoQuestEvent& event = *_settings.Ev;
  _fader->PrepareToHide(_settings.WithFade);
  event.Onboarding().OpenEventScreen();
  events::analytics::Screen(event.Meta(), events::EventScreenType::ge_screen, _settings.Placement);
  AbstractWindowViewController::ShowLogic({});  // `onComplete` is called at the end
  engine::LayoutNow(node());
  FillScreen();
  event.SetFlag(events::EventFlags::ScreenShown);
  if (_settings.WithFade) _fader->LaunchHide();
  _openAnimator->ShowOpen(event.Packs().Screen.Scroll.Open);
  ui::Run(onComplete);
}

void CrocoQuestEventScreenVc::FillScreen() {
  CrocoQuestEvent& event = *_settings.Ev;
  _progressPanel->Show(event);
  UpdatePlayButtonText();
  Listen(event.EventStateChanged, [this] { UpdatePlayButtonText(); });
  // Must be set before ShowProgress(), whose routine reads it to choose between the tutorial and
  // the plain delay. OnSubscribe() reads it too and leaves the buttons without handlers while it
  // is true.
  _isWaitTutorial = !_settings.IsPreWinScreen && !event.CommonData().HasFlag(CommonFlags::TutorialShown);
  ShowProgress();
}

// Once the quest is over, the play button returns to the menu, so its text changes.
void CrocoQuestEventScreenVc::UpdatePlayButtonText() {
  if (_settings.Ev->IsFinished())
    _playButton->node().GetInChildren<ui::LocalizedText>()->SetKey("um_croco_ok");
}

// Skips the fade if the quest has been removed, because the menu then opens immediately.
void CrocoQuestEventScreenVc::Hide(bool beforePopup, bool playAnimation, Action onComplete) {
  const bool mustCloseAtOnce = !playAnimation || !_settings.Ev || _settings.Ev->IsRetired();
  // HideLogic() reads this flag, so it has to be cleared before the base class starts hiding. When
  // the screen only makes way for a popup, the setting is left as it was.
  if (!beforePopup && mustCloseAtOnce) _settings.WithFade = false;
  AbstractWindowViewController::Hide(beforePopup, playAnimation, std::move(onComplete));
}

void CrocoQuestEventScreenVc::HideLogic(Action onComplete) {
  StopScreen();
  if (!_settings.WithFade) return AbstractWindowViewController::HideLogic(std::move(onComplete));
  // The base class finishes hiding only after the fader has covered the screen, so `onComplete` is
  // also held until then.
  _fader->LaunchShow(
      [this, onComplete = std::move(onComplete)] { AbstractWindowViewController::HideLogic(onComplete); });
}

void CrocoQuestEventScreenVc::OnUnload() {
  StopScreen();
  ui::FreeUnusedPictures(engine());
  // The flag is set in OnAnimationsDone(), so the callback runs only for a pre-win screen that has
  // played its result to the end.
  if (_isPreWinScreenWait && _settings.PreWinScreenCallback)
    core::RunNextFrame(_settings.PreWinScreenCallback);
}

// Runs from both HideLogic() and OnUnload(), so each step has to tolerate a second call. Routines
// stop first, so that none of them goes on animating a panel that is already hidden.
void CrocoQuestEventScreenVc::StopScreen() {
  StopRoutines();
  _progressPanel->Hide();
  if (_settings.Ev) _settings.Ev->SetOpenState(false);
}

void CrocoQuestEventScreenVc::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  AbstractWindowViewController::OnOrientationChanged(orientation);
  if (!_settings.Ev) return;
  // Drops an update that is still pending, so several quick rotations lead to one update, counted
  // from the last of them.
  _rotationRoutine.Stop();
  _rotationRoutine =
      core::DelayFrames([this] { _scrollContent->OnOrientationChanged(); }, FramesAfterRotation, this);
}

// --- result

void CrocoQuestEventScreenVc::ShowProgress() {
  CrocoQuestEvent& event = *_settings.Ev;
  const CrocoQuestEventData& questData = event.Progress().EventData();
  // With a result to show, the screen starts from the old state. For example, if 3 levels were
  // finished before and 4 are now, it opens at 3 and AnimateResult() moves it to 4.
  const bool hasResult = questData.ProgressDiff.HasProgressToShowOnScreen;
  const CrocoQuestEventTotalProgressData& shownProgress =
      hasResult ? questData.ProgressPrevious : questData.ProgressActual;
  // Limit the number of levels, because the saved data may be invalid.
  const std::uint32_t levelsCount = std::min(questData.GameplayData.LevelsTotal, LevelsCountMax);
  _scrollContent->Show(event.Packs().Screen.Scroll, event.Assets(), levelsCount, shownProgress);
  _progressPanel->SetData(event, shownProgress);
  // Both buttons stay locked while a result is pending. OnAnimationsDone() unlocks them at the end
  // of the routine.
  _playButton->SetInteractable(!hasResult);
  _infoButton->SetInteractable(!hasResult);
  // The debug panel can call ShowProgress() again, and two result routines must not drive the same
  // scene.
  _resultRoutine.Stop();
  _resultRoutine = Start(ShowTutorialAndResult(questData));
}

// Takes a copy of the quest's data, because the next try may begin before the animations end.
engine::Routine CrocoQuestEventScreenVc::ShowTutorialAndResult(CrocoQuestEventData questData) {
  if (_isWaitTutorial)
    co_await ShowFirstTutorial();
  else
    co_await engine::Seconds(AutoProgressDelay);
  // Without a result the buttons were never locked, so there is nothing for OnAnimationsDone() to
  // undo.
  if (!questData.ProgressDiff.HasProgressToShowOnScreen) co_return;
  co_await AnimateResult(questData);
  co_await engine::Seconds(AnimationDoneDelay);
  OnAnimationsDone(questData.ProgressDiff.IsPlayerFailed);
}

engine::Routine CrocoQuestEventScreenVc::ShowFirstTutorial() {
  co_await engine::Seconds(AutoTutorialDelay);
  // Cleared before the tutorial opens, because OnSubscribe() runs when it closes and would
  // otherwise skip the buttons. The flag below is also set first, so the tutorial counts as shown
  // even if its window can't be opened.
  _isWaitTutorial = false;
  _settings.Ev->CommonData().SetFlag(CommonFlags::TutorialShown);
  const AwaitedCallback onTutorialClosed;
  const bool isTutorialOpen = _settings.Ev->Ui().OpenTutorial(0, onTutorialClosed);
  if (isTutorialOpen)
    co_await onTutorialClosed;  // the window manager calls OnSubscribe() after the tutorial
  else
    SubscribeButtons();
}

engine::Routine CrocoQuestEventScreenVc::AnimateResult(CrocoQuestEventData questData) {
  CrocoQuestEvent& event = *_settings.Ev;
  // Refers to the routine's own copy of the data, so it stays valid across each `co_await` below.
  const CrocoQuestEventCurrentProgressData& diff = questData.ProgressDiff;
  const FailedPlayers failedPlayers{.IncludesUser = diff.IsPlayerFailed,
                                    .DisplayedBotIds = diff.EnemiesFailed,
                                    .AllBotsCount = GetRealFailedEnemiesCount(questData)};
  const AwaitedCallback onMoved;
  _scrollContent->MoveToNextPoint(failedPlayers, onMoved);
  // Marks the result as shown as soon as the move has started. If the player leaves halfway, the
  // next opening starts from the actual progress and doesn't repeat the animation.
  event.Progress().SetProgressShownOnScreen();
  co_await onMoved;

  _progressPanel->SetData(event, questData.ProgressActual);
  if (diff.IsPlayerFailed) event.Assets().PlaySound(Sounds::UserFail);
  // A quest that isn't complete ends here, after the move and the panel update. The chest and the
  // finish popup belong to the last level only.
  if (!IsComplete(questData)) co_return;
  event.Assets().PlaySound(Sounds::Finish);
  const AwaitedCallback onChestOpen, onPopupClosed;
  _scrollContent->ShowChestAnimation(onChestOpen);
  co_await onChestOpen;
  // Waits only if the popup was reported as shown. Otherwise the routine goes straight on to
  // OnAnimationsDone().
  if (event.ShowFinishPopup(events::FinishPopupLocation::EventScreen, onPopupClosed)) co_await onPopupClosed;
}

void CrocoQuestEventScreenVc::OnAnimationsDone(bool hasPlayerFailed) {
  _playButton->SetInteractable(true);
  _infoButton->SetInteractable(true);
  _isPreWinScreenWait = _settings.IsPreWinScreen;  // if true, OnUnload() calls PreWinScreenCallback
  // The pre-win case is tested first, so such a screen closes even if the player has failed. After
  // an ordinary success the screen stays open with its buttons unlocked.
  if (_settings.IsPreWinScreen)
    Manager().Close<CrocoQuestEventScreenVc>();
  else if (hasPlayerFailed)
    _settings.Ev->Framework().Ui().OpenStartScreen();
}

// --- buttons

void CrocoQuestEventScreenVc::OnSubscribe() {
  // A recreated screen has no quest to show, so it goes back. The call is deferred, so that the
  // window manager isn't re-entered while it is still calling OnSubscribe().
  if (!_settings.Ev) After(0, [this] { Manager().Back(); });
  if (_settings.Ev && !_isWaitTutorial) SubscribeButtons();
}

void CrocoQuestEventScreenVc::SubscribeButtons() {
  CrocoQuestEvent& event = *_settings.Ev;
  _clicks.Add(_backButton, [this] { OnBack(); });
  // Capturing the quest by reference works because `_settings.Ev` owns it for as long as the
  // screen holds these handlers.
  _clicks.Add(_infoButton, [&event] {
    ReportAction(event, ScreenActionType::tutorial);
    event.Ui().OpenTutorial();
  });
  _clicks.Add(_playButton, [this, &event] {
    ReportAction(event, ScreenActionType::play);
    event.Onboarding().ClickPlay();
    event.RequestStartLevel(_playButton->node());
  });
  if (_debug) _debug->Subscribe(event, [this] { ShowProgress(); });
}

void CrocoQuestEventScreenVc::OnUnsubscribe() {
  _clicks.Clear();
  if (_debug) _debug->Unsubscribe();
}

// If the screen is shown before the win screen, the player can't go back, because the game waits for
// PreWinScreenCallback.
bool CrocoQuestEventScreenVc::OnBackKey() {
  // The key is ignored in the same states in which OnSubscribe() gives the buttons no handlers,
  // and also before the win screen.
  if (!_settings.Ev || _isWaitTutorial || _settings.IsPreWinScreen) return true;
  ui::PlaySound(base::SoundType::Button);
  OnBack();
  return true;
}

void CrocoQuestEventScreenVc::OnBack() {
  ReportAction(*_settings.Ev, ScreenActionType::back);
  const events::EventsUi& windows = _settings.Ev->Framework().Ui();
  if (_settings.IsFromWinScreen)
    windows.ReturnToWinScreen();
  else
    windows.OpenStartScreen();
}

}  // namespace croco
