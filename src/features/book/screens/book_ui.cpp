/*
 * Decides whether one of the book's windows may open, fills its settings from the event and its
 * resources, and passes them to the windows manager or to the popups shared by live events. Flags
 * in the event's data that record a shown popup are set and saved only once that popup has really
 * opened. `_isOpened` links these functions to the menu: TryShowWin() and TryShowLose() set it,
 * the callbacks of their popups clear it, and CloseEventScreens() does nothing without it. Those
 * callbacks hold a shared pointer to the event, because they run long after the function that made
 * them has returned.
 */
#include "features/book/screens/book_ui.h"

#include "base/text.h"
#include "features/book/book_controller.h"
#include "features/book/rules/balance.h"
#include "features/book/screens/book_screen.h"
#include "features/events/screens/common_popups.h"
#include "ui/windows/windows_manager.h"

namespace book {

using events::EventPackageType;
using events::ExceptionReason;

namespace {
// These popup types are shared, so a true result doesn't prove that the popup belongs to this
// book.
bool IsPopupOnTop(const events::EventsUi& ui) {
  return events::IsOnTop<events::CommonPagedPopupVc, events::CommonFinishPopupVc>(ui.GetWindowsManager());
}
}  // namespace

bool IsBookOrPopupOnTop(const events::EventsUi& ui) {
  return IsPopupOnTop(ui) || events::IsOnTop<EventsBookStoryScreenController>(ui.GetWindowsManager());
}

BookUi::BookUi(BookStoryEvent& event) : _event(event), _packs(event) {}

// --- event screen

bool BookUi::OpenEventScreen(const std::string& placement, bool isOpenedFromBanner) {
  if (_event.IsRetired()) return false;
  const EventsBookStoryData* resources = _packs.GetResources();
  // The balance must exist before CanShowBook() runs, because that function dereferences
  // SegmentBalance().
  if (!resources || !_event.HasBalance()) return false;
  // Comes before CanShowBook(), so that the check applies to the balance as it is after the
  // update.
  _event.TryUpdateBalance();
  if (!CanShowBook(*resources)) return false;
  // An empty id means that no level has been chosen yet, so the book starts at the first one. This
  // waits until the checks have passed, so a book that can't be shown leaves the level unset.
  if (_event.Data().CurrentLevelId.empty()) _event.SetCurrentLevel(0);
  if (!OpenScreenWindow(*resources, placement, isOpenedFromBanner)) return false;
  _event.SetEventScreenShown();
  return true;
}

bool BookUi::OpenScreenWindow(const EventsBookStoryData& resources, const std::string& placement,
                              bool isOpenedFromBanner) {
  ui::WindowsManager* windows = _event.Windows();
  const EventsBookStoryScreenUiSettings settings{
      .Event = _event.Shared<BookStoryEvent>(),
      .StoryPictures = resources.StoryPictures,
      .SortingOrder = _event.Framework().Settings().SortingOrder,
      .Placement = placement,
      .IsOpenedFromBanner = isOpenedFromBanner,
      .IsPageFlipBySwipeEnabled = _event.Controller().Settings().IsPageFlipBySwipeEnabled};
  // Without a windows manager nothing opens, and the caller gets false.
  return windows && windows->Open<EventsBookStoryScreenController>(settings);
}

bool BookUi::CanShowBook(const EventsBookStoryData& resources) {
  // The number of pictures defines the number of chapters: with 4 pictures, both the balance and
  // the localization are checked against 4 chapters.
  const auto chaptersCount = static_cast<int>(resources.StoryPictures.size());
  const std::string errors = FindErrors(*_event.SegmentBalance(), chaptersCount);
  if (errors.empty()) return _packs.IsValidLocalization(chaptersCount);
  _event.Packages().Report(EventPackageType::Levels, ExceptionReason::invalid_value, "balance",
                           " error:" + errors);
  return false;
}

// Closes the event screen before any popups above it, because the window manager ignores requests to go back
// while a popup is fading out.
void BookUi::CloseEventScreens() {
  const events::EventsUi& ui = _event.Framework().Ui();
  ui::WindowsManager* windows = ui.GetWindowsManager();
  // Resets the flag before any window closes, so a second call, or one made by a callback while
  // the windows are closing, returns at the next check.
  const bool wasOpened = std::exchange(_isOpened, false);
  if (!wasOpened || !windows) return;
  windows->Close<EventsBookStoryScreenController>();
  ui.CloseCommonTutorial();
  ui.CloseCommonFinish();
  ui.CloseCommonReward();
  ui.OpenStartScreen();
}

// --- popups

events::Action BookUi::GetClickSound() const {
  // Captures the sounds object by reference when the popup's settings are created, so that object
  // must outlive the popup.
  return [&sounds = _event.Controller().Sounds()] { sounds.PlayClickSound(); };
}

events::CommonPagedPopupSettings BookUi::CreatePagedPopupSettings(std::string_view titleKey) const {
  const events::EventAssets& assets = _event.Assets();
  return {.Popup = {.Title = assets.Text(titleKey), .SoundClick = GetClickSound()},
          .ButtonNext = assets.Text("um_book_continue"),
          .ButtonDone = assets.Text("um_book_ok")};
}

bool BookUi::OpenTutorial(int startIndex) {
  const EventsBookStoryData* resources = _packs.GetResources();
  if (!resources) return false;
  events::CommonPagedPopupSettings popupSettings = CreatePagedPopupSettings("um_book_tutorial_title");
  popupSettings.Pages = resources->TutorialPages.ToPages();
  popupSettings.StartIndex = startIndex;
  return _event.OpenTutorialPopup(std::move(popupSettings));
}

bool BookUi::TryOpenWinPopup(events::Action onClosed) {
  const events::EventsUi& ui = _event.Framework().Ui();
  // The saved flag makes the popup appear once. If another popup is on top, the flag stays unset,
  // so a later call can still succeed.
  if (!_event.Data().IsCompleted || _event.Data().IsWinPopupShown || IsPopupOnTop(ui)) return false;
  const EventsBookStoryData* resources = _packs.GetResources();
  if (!resources) return false;
  events::CommonPagedPopupSettings popupSettings = CreatePagedPopupSettings("um_book_finish_win_title");
  popupSettings.Pages = resources->RewardsPages->ToPages(_event, _event.GetRewards(), "um_book_counter_");
  popupSettings.Popup.OnClosed = std::move(onClosed);
  if (!ui.OpenCommonReward(_event, std::move(popupSettings))) return false;
  // Set only after the popup has opened, so a failed attempt doesn't use up the single showing.
  // CreateTimeOverPopupSettings() reads the same flag later to choose its text.
  _event.Data().IsWinPopupShown = true;
  _event.Save();
  return true;
}

bool BookUi::TryShowWin(const events::Action& onPopupClosed) {
  // `_isOpened` is cleared before the caller's callback runs, so whatever the callback opens can
  // set it again without losing it.
  const auto onClosed = [event = _event.Shared<BookStoryEvent>(), onPopupClosed] {
    event->Ui().SetOpened(false);
    ui::Run(onPopupClosed);
  };
  const bool isShown = TryOpenWinPopup(onClosed);
  if (isShown) _isOpened = true;
  return isShown;
}

events::CommonFinishPopupSettings BookUi::CreateTimeOverPopupSettings(
    const EventsBookStoryData& resources) const {
  const events::EventAssets& assets = _event.Assets();
  // Depends on whether the win popup was shown, and not on `IsCompleted`.
  const char* textKey = _event.Data().IsWinPopupShown ? "um_book_completed_text" : "um_book_finish_lose_text";
  return {
      .Popup = {.Title = assets.Text("um_book_title"), .OpenPlacement = events::OpenPlacement::g_startscreen},
      .Text = assets.Text(textKey),
      .Button = assets.Text("um_book_ok"),
      .Timer = assets.Text("um_book_finish_lose_timer"),
      .Content = resources.FinishLoseContent};
}

bool BookUi::TryShowLose(const events::Action& onPopupClosed) {
  if (!_event.CanShowFinishPopUpByTime()) return false;
  const EventsBookStoryData* resources = _packs.GetResources();
  if (!resources) return false;
  // The event is finished before the caller's callback runs, so the callback already finds it
  // finished.
  const auto onClosed = [event = _event.Shared<BookStoryEvent>(), onPopupClosed] {
    event->Ui().SetOpened(false);
    event->FinishEvent();
    ui::Run(onPopupClosed);
  };
  events::CommonFinishPopupSettings popupSettings = CreateTimeOverPopupSettings(*resources);
  popupSettings.Popup.OnClosed = onClosed;
  // Normally the event finishes when the popup closes. With no popup there is nothing to close, so
  // it has to be finished here.
  if (!_event.Framework().Ui().OpenCommonFinish(_event, std::move(popupSettings))) {
    _event.FinishEvent();
    return false;
  }
  _isOpened = true;
  _event.Data().IsFinishPopupShown = true;
  _event.Save();
  return true;
}

}  // namespace book
