/*
 * Keeps track of the row whose pane is open, and moves from one pane to the next. A tap arrives in
 * Open, which takes the tablet or the phone path. Both paths make the row current through
 * SetCurrentRow, which spawns the pane on first use and reuses it later. A pane is subscribed
 * after its show animation and unsubscribed before it is hidden. `_row` survives Hide, so that
 * Restore can reopen the same pane.
 */
#include "features/me/screens/me_pane_area.h"

#include "core/device/screen_utils.h"

namespace me {

using core::ScreenUtils;

void MePaneArea::Open(Row& row) {
  // While another row waits in `_nextRow`, the current pane is closing, so a tap on its row must
  // go on and queue it again.
  const bool isAlreadyOpen = _row == &row && !_nextRow;
  if (isAlreadyOpen) return;
  if (ScreenUtils::IsTablet()) return _row ? ReplaceOnTablet(row) : OpenOnTablet(row);
  if (!_row) OpenOnPhone(row);
}

void MePaneArea::SetCurrentRow(Row& row) {
  _view.ConfigureContentLayout(row.Settings->CustomContentPadding);
  if (!row.SpawnedContent) _view.SpawnContent(row);
  _row = &row;
}

void MePaneArea::ConfigureLayout() {
  _view.ConfigureContentLayout(_row ? _row->Settings->CustomContentPadding : std::nullopt);
}

void MePaneArea::ShowHeader() {
  _view.SetContentHeader(_row->Settings->LocalizationKeyContentTitle,
                         _row->Settings->ShowContentHeaderSeparator);
}

// --- tablets

void MePaneArea::ReplaceOnTablet(Row& row) {
  const bool hasPane = row.SpawnedContent || row.Settings->GetContentTemplateFunc;
  if (!hasPane) return;
  // A row that only runs an action can be current too, if it was tapped first. It has no pane to
  // close.
  if (!Pane()) return OpenOnTablet(row);
  // If the player taps several rows while the old pane is closing, only open the last one.
  const bool isOldPaneClosing = std::exchange(_nextRow, &row) != nullptr;
  // With A open, a tap on B starts the fade-out. A tap on C then only replaces B in `_nextRow`,
  // and C opens at the end.
  if (isOldPaneClosing) return;

  // The callback holds the pane itself, because Forget may clear `_row` before the fade-out ends.
  const base::Ref<AbstractWindowContent> oldPane = Pane();
  _row->SpawnedControl->Deselect();
  Unsubscribe();
  const auto hideOldPane = [oldPane] { oldPane->HideLogic(); };
  const auto openNextPane = [this] {
    if (Row* next = std::exchange(_nextRow, nullptr)) OpenOnTablet(*next);
  };
  if (ui::IHideAnimation* fadeOut = _row->HideAnimation) return fadeOut->PlayHide(hideOldPane, openNextPane);
  hideOldPane();
  openNextPane();
}

void MePaneArea::OpenOnTablet(Row& row) {
  SetCurrentRow(row);
  const base::Ref<AbstractWindowContent> pane = row.SpawnedContent;
  if (!pane) return;
  row.ShowAnimation = pane->node().Get<ui::IShowAnimation>();
  row.HideAnimation = pane->node().Get<ui::IHideAnimation>();
  row.SpawnedControl->Select();
  ShowHeader();
  if (row.ShowAnimation)
    return row.ShowAnimation->PlayShow([pane] { pane->ShowLogic(); }, [this] { Subscribe(); });
  pane->ShowLogic();
  Subscribe();
}

// --- phones

void MePaneArea::OpenOnPhone(Row& row) {
  SetCurrentRow(row);
  const base::Ref<AbstractWindowContent> pane = row.SpawnedContent;
  if (!pane) {
    // Open ignores taps on phones while `_row` is set, so a row without a pane must not stay
    // current.
    _row = nullptr;
    return;
  }
  _view.PlayShowModalContent([this] { Subscribe(); });
  pane->ShowLogic();
  ShowHeader();
}

void MePaneArea::CloseOnPhone() {
  if (_row->Settings->PressActionContentBack) _row->Settings->PressActionContentBack(*_row);
  Unsubscribe();
  _view.PlayHideModalContent([this] {
    Unsubscribe();  // a popup that was closed during the slide may have subscribed it again
    if (Pane()) Pane()->HideLogic();
    _row = nullptr;
  });
}

// --- while the window opens or closes

void MePaneArea::Restore(Row* defaultRow, bool reopensAnyRow) {
  const bool canReopen = _row && _row->IsAvailable() && (_row == defaultRow || reopensAnyRow);
  if (!canReopen) _row = nullptr;
  _nextRow = nullptr;
  if (!Pane()) {
    _view.HideModalContentImmediately();
    const bool opensDefaultRow = !_row && ScreenUtils::IsTablet() && defaultRow && defaultRow->IsAvailable();
    if (opensDefaultRow) OpenOnTablet(*defaultRow);
    return;
  }
  if (ScreenUtils::IsTablet()) _row->SpawnedControl->Select();
  _view.ShowModalContentImmediately();
  ConfigureLayout();
  Pane()->ShowLogic();
  Subscribe();
  ShowHeader();
}

void MePaneArea::Hide() {
  if (!Pane()) return;
  _row->SpawnedControl->Deselect();
  Unsubscribe();
  Pane()->HideLogic();
}

void MePaneArea::Forget(const Row& removedRow) {
  if (_row == &removedRow) _row = nullptr;
  if (_nextRow == &removedRow) _nextRow = nullptr;
}

// --- input

void MePaneArea::Subscribe() {
  // An animation may end while the window accepts no input. The pane then waits until the window's
  // OnSubscribe calls this again.
  if (!_window.IsSubscribed() || !Pane() || _isSubscribed) return;
  _isSubscribed = true;
  Pane()->OnSubscribe();
}

void MePaneArea::Unsubscribe() {
  const bool wasSubscribed = std::exchange(_isSubscribed, false);
  if (wasSubscribed && Pane()) Pane()->OnUnsubscribe();
}

}  // namespace me
