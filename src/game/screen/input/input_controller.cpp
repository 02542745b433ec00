/*
 * Connects the number pad to the level: the pad's signals change _model or are passed on as
 * signals of this class, and Changed tells listeners about a new state. The level and the pad may
 * arrive in either order, and whichever of Initialize and SetView comes second initializes the
 * pad. A clicked digit becomes the active one in fast mode, ends an earlier selection, or goes out
 * through NumberClick. While notes can be swiped, _noteSwipe sends the digits instead of the
 * clicks.
 */
#include "game/screen/input/input_controller.h"

#include "game/core/level/level_data.h"
#include "game/screen/input/active_digit.h"

namespace game {

using base::SettingsItemType;
using InputType = game::NumericInputType;

InputController::InputController(FastModeHelper& fastModeHelper, FastModeController& fastModeController,
                                 HintsData& hints)
    : _fastModeHelper(fastModeHelper),
      _fastModeController(fastModeController),
      _hints(hints),
      _noteSwipe([this](int digit) {
        // Checked again on delivery, because the mode may have changed since the finger reached
        // the digit.
        if (CanSwipeNotes()) NumberClick.Invoke(digit);
      }) {}

InputController::~InputController() {
  if (_view) _view->Uninitialize();
}

// --- the level

void InputController::Initialize(LevelData& data) {
  // Ends the subscriptions to the previous level, whose signals would otherwise still update this
  // model.
  UnInitialize();
  _data = &data;
  _noteSwipe.Cancel();
  _model.Numbers = {};
  _model.EditsMode = data.EditEnabled;
  _model.FastMode = data.FastMode;
  _levelSubscriptions.Listen(data.HintsCount, [this](int) { UpdateHintsCount(); });
  _levelSubscriptions.Listen(_hints.CountChanged, [this] { UpdateHintsCount(); });
  _levelSubscriptions.Listen(
      _fastModeController.BoardUpdated,
      [this](int value, int answer, BoardUpdateType type) { UpdateActiveDigit(value, answer, type); });
  // Comes last so that the pad starts with the values of the new level.
  if (_view) _view->Initialize(_model);
}

void InputController::UnInitialize() {
  // UpdateHintsCount uses _data without a null check, so its subscriptions must end before _data
  // is cleared.
  _levelSubscriptions.Clear();
  _data = nullptr;
}

void InputController::UpdateHintsCount() {
  // The level's own hints and the extra ones are shown as one number: 2 and 3 give 5.
  _model.HintsCount = _data->HintsCount.Value() + _hints.HintsCount();
  _model.Changed.Invoke();
}

void InputController::SetHintRewardedAvailable(bool isAvailable) {
  _model.HintRewardedAvailable = isAvailable;
  _model.HintRewardedAvailableChanged.Invoke(isAvailable);
  _model.Changed.Invoke();
}

void InputController::SetMaxNumber(int number) {
  _model.MaxNumber = number;
  _model.Changed.Invoke();
}

void InputController::SetNumericInputType(InputType type) {
  if (type == _model.NumericInputType) return;
  _model.NumericInputType = type;
  // The active digit is settled before the signals below, so their listeners already see the new
  // one.
  if (type == InputType::None) SetNumberFirstInput(std::nullopt);
  if (type == InputType::FastMode) ActivateSelectedDigit();
  _model.NumericInputTypeChanged.Invoke(type);
  _model.Changed.Invoke();
}

void InputController::SetNumberFirstInput(std::optional<int> number) {
  // A long press can choose a digit between the press and the click. Clearing the flag keeps that
  // click from deselecting the digit again.
  _skipNumberClick = false;
  _model.NumberFirstInput = number;
  NumberFirstInputChanged.Invoke(number);
  _model.Changed.Invoke();
}

void InputController::Reset() {
  if (_model.NumberFirstInput) SetNumberFirstInput(std::nullopt);
}

void InputController::SetNumberFlag(int number, bool InputModel::Number::*flag, bool value) {
  if (_view) _view->LogIfButtonMissing(number);
  // The digit is used directly as an index into Numbers, so 0 and other values outside the range
  // must stop here.
  const bool isValidNumber = number >= 1 && number <= InputModel::LargestNumber;
  if (!isValidNumber) return;
  bool& currentValue = _model.Numbers[number].*flag;
  // Setting the same value again sends no Changed signal.
  if (currentValue == value) return;
  currentValue = value;
  _model.Changed.Invoke();
}

void InputController::SetNumberVisible(int number, bool visible) {
  SetNumberFlag(number, &InputModel::Number::IsVisible, visible);
  if (!visible && _model.NumberFirstInput == number) Reset();
}

void InputController::SetNumberAvailable(int number, bool available) {
  SetNumberFlag(number, &InputModel::Number::IsAvailable, available);
  // The active digit can't stay selected once the pad has disabled it. The flag is stored first,
  // so listeners to the deselection already see the digit as unavailable.
  if (!available && _model.NumberFirstInput == number) Reset();
}

void InputController::SetSkipAutocompleteButtonActive(bool isActive) {
  _model.IsSkipAutocompleteShown = isActive;
  _model.Changed.Invoke();
}

void InputController::SetPaused(bool value) {
  _model.Paused = value;
  _model.Changed.Invoke();
}

void InputController::AddInactivityReason(InactivityReason reason) {
  // The reasons are bits of one number and can overlap in time. With the bits 1 and 4 set,
  // removing 1 leaves 4, so the other reason remains in force.
  SetInactivityReasons(_model.InactivityReasons | static_cast<int>(reason));
}

void InputController::RemoveInactivityReason(InactivityReason reason) {
  SetInactivityReasons(_model.InactivityReasons & ~static_cast<int>(reason));
}

void InputController::SetInactivityReasons(int reasons) {
  _model.InactivityReasons = reasons;
  _model.InteractableChanged.Invoke(_model.Interactable());
  _model.Changed.Invoke();
}

void InputController::SetBannerHeight(float height) {
  if (_view) _view->SetBannerHeight(height);
}

// --- the number pad

void InputController::SetView(InputViewBase& view) {
  if (_view == &view) return;  // don't interrupt a touch on this pad
  // The old pad is released and its signals are dropped before the new one is connected, so only
  // one pad at a time can send input.
  if (_view) _view->Uninitialize();
  _viewSubscriptions.Clear();
  _view = &view;
  _noteSwipe.Cancel();
  ListenToView(view);
  // Without a level there is nothing to show yet; Initialize then does this later.
  if (_data) view.Initialize(_model);
}

void InputController::ListenToView(InputViewBase& view) {
  const auto listen = [this](auto& signal, auto handler) {
    _viewSubscriptions.Listen(signal, std::move(handler));
  };
  listen(view.UndoPressed, [this] { UndoPressed.Invoke(); });
  listen(view.ClearPressed, [this] { ClearPressed.Invoke(); });
  listen(view.AutocompletePressed, [this] { AutocompletePressed.Invoke(); });
  listen(view.HintPressed, [this] { HintPressed.Invoke(HintsCount() > 0); });
  listen(view.EditsPressed, [this](bool isOn) { OnEditsPressed(isOn); });
  listen(view.FastPressed, [this](bool isOn) { OnFastPressed(isOn); });
  listen(view.NumberClick, [this](int number) {
    // While notes can be swiped, _noteSwipe handles the same touch, and a click handled here as
    // well could send the digit twice.
    if (!CanSwipeNotes()) EnterNumber(number);
  });
  listen(view.NumberPressed, [this](int) {
    // Remembers that a digit was already active when the touch began. Outside fast mode, the click
    // that follows then deselects it and enters nothing.
    if (_model.NumberFirstInput) _skipNumberClick = true;
  });
  listen(view.NumberLongPress, [this](int number) { SetNumberFirstInput(number); });
  listen(view.NumberEntered, [this](int number) {
    if (CanSwipeNotes()) _noteSwipe.OnDigitReached(number);
  });
  listen(view.PointerExit, [this] { _noteSwipe.OnDigitLeft(); });
  listen(view.PointerUp, [this](const engine::Pointer& pointer) {
    // A touch that the system cancels must not count as a lifted finger, which may enter a note.
    if (pointer.isCancelled)
      _noteSwipe.Cancel();
    else
      _noteSwipe.OnFingerLifted();
  });
  listen(view.ResetLongPress, [this] { Reset(); });
}

void InputController::OnEditsPressed(bool isOn) {
  _model.EditsMode = isOn;
  EditsPressed.Invoke(isOn);
  const int selectedDigit = isOn ? _fastModeHelper.SelectedCellValue() : 0;
  // An active digit takes precedence. Otherwise, turning notes on offers the selected cell's
  // digit: if that is 7, 7 becomes active. Turning notes off with no active digit gives 0, which
  // counts as an empty cell and changes nothing. The value can also stand in for the solution,
  // because FindNextActiveDigit compares that only for Undo.
  const int newActiveDigit = _model.NumberFirstInput.value_or(selectedDigit);
  UpdateActiveDigit(newActiveDigit, newActiveDigit, BoardUpdateType::Select);
  _model.Changed.Invoke();
}

void InputController::OnFastPressed(bool isOn) {
  _model.FastMode = isOn;
  // Sent before the input type changes, so BoardButtonsPanel stores the digit that was active
  // before the switch.
  FastModePressed.Invoke(isOn);
  if (isOn) _fastModeHelper.ShowPopupIfNeed();
  SetNumericInputType(isOn ? InputType::FastMode : InputType::None);
}

// --- entering digits

void InputController::EnterNumber(int number) {
  if (IsActiveFastMode()) return ChooseActiveDigit(number);
  if (_skipNumberClick) return SetNumberFirstInput(std::nullopt);
  NumberClick.Invoke(number);
}

bool InputController::CanSwipeNotes() const {
  // FastMode is optional: both an unset value and false allow swiping.
  return EditsSwipeEnabled && _model.EditsMode && _model.FastMode != true && !_model.NumberFirstInput;
}

// --- fast mode

void InputController::ChooseActiveDigit(int number) {
  // The cell is saved even if the digit is already active; only the signals and the scaling are
  // skipped then.
  _fastModeHelper.SaveSelectedCell(number);
  if (_model.NumberFirstInput == number) return;
  SetNumberFirstInput(number);
  if (_view) _view->ScaleNumber(number);
}

// Makes the selected cell's digit the active one, unless it is disabled on the number pad. A wrong digit only
// becomes active if the highlighting of repeated digits is turned off.
void InputController::ActivateSelectedDigit() {
  const int cellDigit = _fastModeHelper.SelectedCellValue();
  const bool isMistake = cellDigit != _fastModeHelper.SelectedCellAnswer();
  // Without a level, mistakes count as not shown, so a wrong digit doesn't prevent the selection.
  const bool areMistakesShown = _data && _data->LocalSettings.GetValue(SettingsItemType::HighlightDuplicates);
  const bool isVisibleMistake = isMistake && areMistakesShown;
  if (_model.IsAvailable(cellDigit) && !isVisibleMistake) SetNumberFirstInput(cellDigit);
}

void InputController::UpdateActiveDigit(int cellDigit, int solution, BoardUpdateType type) {
  if (!IsActiveFastMode()) return;
  // When a saved level is loaded, fast mode is turned on before FastModeHelper knows the board, so the digit
  // can't be chosen until now.
  const bool isLevelStarting = type == BoardUpdateType::None;
  if (isLevelStarting) return ActivateSelectedDigit();
  const std::optional<int> oldActiveDigit = _model.NumberFirstInput;
  const std::optional<int> newActiveDigit = FindNextActiveDigit(_model, cellDigit, solution, type);
  // Avoids signals for an unchanged digit, and keeps _skipNumberClick as it is, which
  // SetNumberFirstInput would clear.
  if (newActiveDigit == oldActiveDigit) return;
  SetNumberFirstInput(newActiveDigit);
  const bool areNotesOn = _model.EditsMode;
  if (newActiveDigit && !areNotesOn && _view) _view->ScaleNumber(*newActiveDigit);
}

}  // namespace game
