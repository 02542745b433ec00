/*
 * Builds the settings for each window of the quest and passes them to the window manager or to the
 * shared event windows. The ordinary path to the event screen goes through FindOpeningError() and
 * the quest's TryOpen(), while the pre-win and debug paths go straight to OpenScreen(), which adds
 * the quest and the fade setting. Settings and callbacks that need the quest later hold a shared
 * pointer to it, not the reference stored here.
 */
#include "features/croco/screens/quest_ui.h"

#include "features/croco/quest_event.h"
#include "features/croco/screens/pause_popup.h"
#include "features/croco/screens/quest_screen.h"
#include "ui/windows/windows_manager.h"

namespace croco {

using events::EventFlags;
using events::OpenPlacement;

// --- event screen

std::string_view CrocoQuestUi::FindOpeningError() const {
  // The first match decides which text is returned, so a terminated quest whose finish popup was
  // shown is reported as terminated. TryOpenEventScreen() only tests whether the text is empty.
  if (_event.IsTerminated()) return "After event was terminated";
  if (!_event.HasFlag(EventFlags::ConditionsPassed)) return "Before start conditions passed";
  if (_event.HasFlag(EventFlags::FinishPopupShown)) return "After finish popup shown";
  if (_event.HasFlag(EventFlags::BannerShownAfterFinish)) return "After visit main screen on finish event";
  return {};
}

bool CrocoQuestUi::TryOpenEventScreen(const std::string& placement, bool isFromWinScreen) {
  // A quest that finished with a win may still be opened, until the finish popup or the banner has
  // been shown after the finish. A lost quest is refused as soon as it finishes.
  const bool isLost = _event.IsFinished() && !_event.IsWon();
  if (isLost || !FindOpeningError().empty()) return false;
  // The callback has its own copy of `placement`, so it doesn't depend on the caller's string.
  return _event.TryOpen(placement, [this, placement, isFromWinScreen] {
    return OpenScreen({.Placement = placement, .IsFromWinScreen = isFromWinScreen});
  });
}

// Leaves out the checks of TryOpenEventScreen(), so the screen can also play the result that made
// the player lose. `onDone` is handed over in the settings, so if this returns false, the caller
// has to continue by itself.
bool CrocoQuestUi::TryOpenEventScreenFromPreWin(Action onDone) {
  return OpenScreen({.Placement = OpenPlacement::ge_screen,
                     .IsPreWinScreen = true,
                     .PreWinScreenCallback = std::move(onDone)});
}

bool CrocoQuestUi::OpenEventScreenForDebug() {
  return _event.IsActive() && OpenScreen({.HasDebugPanel = true});
}

bool CrocoQuestUi::OpenScreen(CrocoQuestEventScreenSettings settings) {
  // A null manager stands for both reasons not to open, a UI that can't be shown in full and no
  // manager at all. The return below then gives false without trying to open anything.
  ui::WindowsManager* windows = _event.IsCanShowFullUi() ? _event.Windows() : nullptr;
  settings.Ev = _event.Shared<CrocoQuestEvent>();
  // Overwrites the default in the settings, so the value given to the constructor applies to each
  // way of opening the screen.
  settings.WithFade = _withFade;
  return windows && windows->Open<CrocoQuestEventScreenVc>(std::move(settings));
}

void CrocoQuestUi::CloseEventScreen() {
  // Takes the manager from the framework and doesn't ask IsCanShowFullUi(), so the screen can be
  // closed even when a new one couldn't be opened.
  if (ui::WindowsManager* windows = _event.Framework().Ui().GetWindowsManager())
    windows->Close<CrocoQuestEventScreenVc>();
}

// --- popups

bool CrocoQuestUi::OpenPausePopup(const std::string& placement, Action onOpen, Action onClosed,
                                  bool isAnimated) {
  ui::WindowsManager* windows = _event.IsCanShowFullUi() ? _event.Windows() : nullptr;
  if (!windows) return false;
  CrocoQuestPausePopupSettings settings{.Ev = _event.Shared<CrocoQuestEvent>(),
                                        .Placement = placement,
                                        .Card = {.OnOpen = std::move(onOpen),
                                                 .OnClosed = std::move(onClosed),
                                                 .SortingOrder = _event.Framework().Settings().SortingOrder,
                                                 .IsAnimated = isAnimated}};
  constexpr bool isPopup = true;
  // Kept as a sign that this quest opened the popup. Close() finds the window by type alone, so
  // ClosePausePopup() needs this reference to leave another quest's popup open.
  _pausePopup = windows->Open<CrocoQuestPausePopupVc>(std::move(settings), isPopup);
  return _pausePopup != nullptr;
}

void CrocoQuestUi::ClosePausePopup() {
  if (ui::WindowsManager* windows = _event.Framework().Ui().GetWindowsManager(); windows && _pausePopup)
    windows->Close<CrocoQuestPausePopupVc>();
}

bool CrocoQuestUi::OpenTutorial(int startIndex, Action onClosed, bool isAnimated) {
  // Captured by the callbacks below, so the quest stays alive while the tutorial can still report
  // its opening and page changes.
  const auto event = _event.Shared<CrocoQuestEvent>();
  return _event.Framework().Ui().OpenCommonTutorial(
      _event, {.Popup = {.ScreenId = ScreenIds::Tutorial,
                         .Title = GetText("um_croco_tutorial_title"),
                         .OnOpen = [event] { event->Onboarding().OpenTutorial(); },
                         .OnClosed = std::move(onClosed),
                         .IsAnimated = isAnimated},
               .Pages = _event.Packs().Tutorials.ToPages(),
               .ButtonNext = GetText("um_croco_continue"),
               .ButtonDone = GetText("um_croco_ok"),
               .StartIndex = startIndex,
               .OnPageChanged = [event](int page) { event->Onboarding().ChangeTutorialSlide(page); }});
}

bool CrocoQuestUi::OpenFinishPopupLose(events::CommonPopupSettings popup) {
  if (!_event.IsCanShowFullUi()) return false;
  // The screen id and the title are set here and replace whatever the caller passed. The other
  // popup settings, such as callbacks, are kept. OpenRewardPopup() follows the same rule.
  popup.ScreenId = ScreenIds::FinishLose;
  popup.Title = GetText("um_croco_title");
  return _event.Framework().Ui().OpenCommonFinish(_event, {.Popup = std::move(popup),
                                                           .Text = GetText("um_croco_finish_lose_text"),
                                                           .Button = GetText("um_croco_ok"),
                                                           .Timer = GetText("um_croco_finish_lose_timer"),
                                                           .Content = _event.Packs().FinishContentLose});
}

bool CrocoQuestUi::OpenRewardPopup(events::CommonPopupSettings popup,
                                   std::span<const events::EventsReward> rewards, int startIndex) {
  if (!_event.IsCanShowFullUi()) return false;
  popup.ScreenId = ScreenIds::FinishWin;
  popup.Title = GetText("um_croco_finish_win_title");
  return _event.Framework().Ui().OpenCommonReward(
      _event, {.Popup = std::move(popup),
               .Pages = _event.Packs().Rewards.ToPages(_event, rewards, "um_croco_counter_"),
               .ButtonNext = GetText("um_croco_continue"),
               .ButtonDone = GetText("um_croco_ok"),
               .StartIndex = startIndex});
}

std::string CrocoQuestUi::GetText(std::string_view key) const {
  return _event.Assets().OwnText(key);
}

}  // namespace croco
