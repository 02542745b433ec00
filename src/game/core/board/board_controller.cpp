/*
 * Connects the model of a level with the view, the number pad, the buttons and the window. Taps on
 * cells either select a cell or enter the digit chosen beforehand. Changes of the model, the
 * settings and the chosen digit come back through subscriptions and refresh the number pad and the
 * zoom. These subscriptions also tell whether a level is running, so they are made when a level
 * starts and cleared when it ends. Many methods use the model without a check and need a level to
 * have been initialized.
 */
#include "game/core/board/board_controller.h"

#include <algorithm>

#include "base/runtime.h"
#include "game/core/level/level_data_builder.h"

namespace game {

using base::GameMode;
using base::SettingsItemType;
using base::SoundType;

namespace {
// In pixels. A width of exactly 700 no longer counts as small.
constexpr int SmallScreenWidth = 700;
constexpr double SoundsCooldownSeconds = 1;
constexpr int MinDigitsForZoom = 16;
constexpr int DigitsOfBoardsWithInfoPopups = 9;
}  // namespace

// The playback receives a reference to a controller that is still being constructed. This works
// because its constructor only stores the reference.
BoardController::BoardController(const BoardDependencies& dependencies)
    : _dependencies(dependencies),
      _autocomplete(*this, dependencies.Input, dependencies.Window, dependencies.Reports) {}

BoardController::~BoardController() {
  UnInitialize();
}

// A new level gets fresh data and an initial selected cell. The overload for saved levels skips
// that step, so the selection in the saved data is kept.
void BoardController::Initialize(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo) {
  // Create the data before `config` is moved into the model.
  auto data = CreateLevelData(config, metaInfo.get(), _dependencies.Settings, _dependencies.Rules);
  auto model = CreateBoardModel(std::move(config), std::move(data));
  model->InitializeDataSelectedCell();
  InitializeInternal(std::move(model), metaInfo);
}

void BoardController::Initialize(LevelConfig config, std::shared_ptr<LevelData> data,
                                 std::shared_ptr<ILevelMetaInfo> metaInfo) {
  InitializeInternal(CreateBoardModel(std::move(config), std::move(data)), metaInfo);
}

std::shared_ptr<BoardModel> BoardController::CreateBoardModel(LevelConfig config,
                                                              std::shared_ptr<LevelData> data) {
  auto model = std::make_shared<BoardModel>(std::move(config), std::move(data), _dependencies.Rules);
  model->Data().LocalSettings.ConnectToPlayerSettings(_dependencies.Settings, _dependencies.Rules);
  if (model->Config().Mode == GameMode::Kakuro) HideCombinationsOnSmallScreens(model->Data());
  return model;
}

// Switches the combinations off for this level and hides the option in the settings panel, so that
// the player can't find a switch for it there. A screen of 699 pixels is affected, one of 700
// isn't.
void BoardController::HideCombinationsOnSmallScreens(LevelData& data) {
  if (_dependencies.ScreenWidth >= SmallScreenWidth) return;
  data.LocalSettings.SetValue(SettingsItemType::KakuroCombinations, false);
  data.LocalSettings.SetHideInSettingsPanelValue(SettingsItemType::KakuroCombinations, true);
}

void BoardController::InitializeInternal(std::shared_ptr<BoardModel> model,
                                         const std::shared_ptr<ILevelMetaInfo>& metaInfo) {
  // End the previous level before replacing `_model`, because UnInitialize() still pauses the
  // timer of the old model and clears its listeners.
  UnInitialize();
  _model = std::move(model);
  LevelData& data = _model->Data();
  const int maxNumber = _model->Config().MaxNumber;

  _dependencies.Input.Initialize(data);
  // DisableWonBoard() may have added this reason in the previous level. The number pad would
  // otherwise stay disabled.
  _dependencies.Input.RemoveInactivityReason(InactivityReason::Won);
  _dependencies.Buttons.Initialize(*this, metaInfo);
  _subscriptions.Listen(_dependencies.Input.NumberFirstInputChanged,
                        [this](std::optional<int> number) { OnNumberFirstInputChanged(number); });
  // A board with 16 digits gets the zoom on a phone but not on a tablet. A board with 9 digits has
  // it on neither.
  _squareZoomEnabled = maxNumber >= MinDigitsForZoom && !_dependencies.IsTablet;
  _dependencies.View.Initialize(*_model);
  _subscriptions.Listen(_dependencies.View.Cells().CellClick,
                        [this](CellPosition position) { OnCellClick(position); });
  _subscriptions.Listen(data.LocalSettings.Changed, [this](SettingsItemType) { OnLocalSettingsChanged(); });
  _dependencies.Input.SetMaxNumber(maxNumber);
  _subscriptions.Listen(_model->CellChanged, [this](const CellChangedMeta& meta) { OnCellChanged(meta); });
  UpdateNumberInput();
  _dependencies.Input.SetNumericInputType(GetNumericInputType());

  // Select the saved cell. Don't use OnCellClick() for this. If a digit is already chosen on the number pad,
  // OnCellClick() would enter that digit into the cell.
  const CellPosition selected = data.SelectedCellPosition;
  if (!_dependencies.Input.NumberFirstInput()) SelectCell(selected);
  // Listeners learn about the initial selection as if the cell had been tapped. The last value is
  // false because no digit was entered.
  _dependencies.Signals.CellClicked.Invoke({selected.x, selected.y, false});
  _subscriptions.Listen(_dependencies.Window.OnPause, [this](bool isPaused) {
    if (isPaused)
      Pause();
    else
      Resume();
  });
  // Restoring the number pad can choose a digit, which shouldn't be heard when a level opens.
  SetSoundsCooldown();
}

// Can be called repeatedly and before the first level: without subscriptions it returns before it
// touches the model. `_model` isn't reset, so Model() still returns the finished level afterwards.
void BoardController::UnInitialize() {
  const bool isLevelRunning = _subscriptions.HasSubscriptions();
  if (!isLevelRunning) return;
  // Unsubscribe first, so that changes caused by the steps below no longer reach this controller.
  _subscriptions.Clear();
  // Cancel before the input is uninitialized, because this may still remove an inactivity reason
  // from it.
  _autocomplete.Cancel();
  _dependencies.Buttons.UnInitialize();
  _dependencies.Input.UnInitialize();
  _dependencies.View.UnInitialize();
  _model->PauseTimer();
  _model->ClearBoardStateListeners();
}

void BoardController::SetIsInteractive(bool value) {
  // Autocomplete asks for an interactive board whenever it unlocks, even after it has placed the
  // last digit. The check for a solved board keeps that request from taking effect.
  _dependencies.View.SetIsInteractive(value && !_model->IsResolved());
}

void BoardController::DisableWonBoard() {
  SetIsInteractive(false);
  // This reason stays until InitializeInternal() removes it for the next level.
  _dependencies.Input.AddInactivityReason(InactivityReason::Won);
}

void BoardController::Pause() {
  _model->PauseTimer();
  _dependencies.Input.SetPaused(true);
  _dependencies.View.SetIsPaused(true);
  _dependencies.View.HideZoom();
  _autocomplete.OnPause();
}

void BoardController::Resume() {
  _dependencies.View.SetIsPaused(false);
  // Pause() hid the zoom. Whether it is shown again depends on the selected cell and on whether
  // the player is writing notes.
  UpdateSquareZoomState(_model->Data().SelectedCellPosition);
  _dependencies.Input.SetPaused(false);
  _model->StartTimer();
  // Autocomplete continues last, when the view and the input are no longer paused. It may finish a
  // sequence here that a loss of focus cut short.
  _autocomplete.OnResume();
}

void BoardController::OnApplicationPause(bool paused) {
  // The application can be paused before the first level exists.
  if (!_model) return;
  // Change just the flag of the application pause. If the timer is also frozen for another reason,
  // it stays frozen after the application returns.
  const TimerFreezeFactors otherFactors =
      _model->TimerFreezeFactors() & ~TimerFreezeFactors::ApplicationPaused;
  _model->SetTimerFreezeFactors(paused ? otherFactors | TimerFreezeFactors::ApplicationPaused : otherFactors);
}

// Needs no check for a missing model, because the playback does nothing unless a sequence was
// started.
void BoardController::OnApplicationFocus(bool hasFocus) {
  _autocomplete.OnApplicationFocus(hasFocus);
}

void BoardController::OnOrientationChange() {
  SetSoundsCooldown();
}

void BoardController::RefreshBoardSize() {
  _dependencies.View.ChangeBoardSize();
  if (_dependencies.Input.IsAutocompleteButtonActive()) UpdateNumberInput();
}

void BoardController::AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) {
  _dependencies.View.AnimateBoardAlpha(boardAlpha, cellAlpha, time);
}

// Handles a tap in one of two ways. With a digit chosen on the number pad, the tap is a move;
// without one, it just selects the cell. Clue cells ignore taps.
void BoardController::OnCellClick(CellPosition position) {
  const LevelConfig& config = _model->Config();
  if (config.IsClueCell(config.IndexOf(position))) return;
  const std::optional<int> chosenDigit = _dependencies.Input.NumberFirstInput();
  // Only moves are blocked here. Without a chosen digit, the player can still select cells while
  // autocomplete is running.
  if (chosenDigit && !IsInteractive()) return;
  // Store the position before the calls below. SelectCurrentCell() isn't told the position, and
  // UpdateSquareZoomState() ignores cells other than the stored one.
  _model->Data().SelectedCellPosition = position;
  bool isCellChanged = false;
  if (chosenDigit) {
    const bool asNote = _model->Data().EditEnabled;
    isCellChanged = TrySetValue(position, *chosenDigit, asNote);
  } else {
    SelectCell(position);
  }
  _dependencies.Signals.CellClicked.Invoke({position.x, position.y, isCellChanged});
  const bool doDigitsDependOnSelectedCell = config.Mode == GameMode::EvenOdd;
  // The digits that the pad offers depend on the parity of the selected cell's answer, so a mere
  // selection has to refresh them too.
  if (doDigitsDependOnSelectedCell) UpdateNumberInput();
}

void BoardController::SelectCell(CellPosition position) {
  _dependencies.View.Cells().SelectCurrentCell();
  UpdateSquareZoomState(position);
}

bool BoardController::NeedShowPopup() const {
  return IsSettingOn(SettingsItemType::AutoCheckMistakes);
}

// Checks whether the cell accepts input and leaves the actual change to EnterDigit(). Preinstalled
// digits are refused, and so are cells whose correct digit has been confirmed by the mistake
// check.
bool BoardController::TrySetValue(CellPosition position, int digit, bool asNote) {
  const BoardModelCells& cells = _model->Cells();
  if (!cells.IsCellMutable(position)) {
    const bool isExplained = ExplainRejection(position, ReasonType::Preinst_digit);
    // The sound belongs to the explanation. In fast mode or without mistake checking, the tap is
    // ignored silently.
    if (isExplained) _dependencies.PlaySound(SoundType::Error);
    return false;
  }
  const bool isCorrect = cells.GetCell(position) == cells.GetCellAnswer(position);
  // If mistakes aren't checked, a correct digit stays editable. Refusing the move would reveal
  // that the digit is right.
  const bool isKnownToBeCorrect = isCorrect && cells.AreMistakesChecked();
  if (isKnownToBeCorrect) {
    ExplainRejection(position, FindRejectionReason(position, digit, asNote));
    return false;
  }
  EnterDigit(position, digit, asNote);
  return true;
}

// Returns why a digit or note can't be entered in a cell that already contains the correct digit.
ReasonType BoardController::FindRejectionReason(CellPosition position, int digit, bool asNote) const {
  // With a correct 5 in the cell and mistakes checked, a note gives `Notes`, a 3 gives
  // `Wrong_digit` and another 5 gives `Same_digit`.
  if (asNote) return ReasonType::Notes;
  return IsReportedAsMistake(position, digit) ? ReasonType::Wrong_digit : ReasonType::Same_digit;
}

// Wrong digits are entered like correct ones, and just the sound differs. If the answer is 7, a 4
// is stored and plays the error sound when mistakes are checked. Entering 4 once more clears the
// cell.
void BoardController::EnterDigit(CellPosition position, int digit, bool asNote) {
  BoardModelCells& cells = _model->Cells();
  if (asNote) {
    _model->Edits().ToggleEdit(position, digit);
    _dependencies.PlaySound(SoundType::EditNote);
  } else if (cells.GetCell(position) == digit) {
    cells.ClearCell(position);
    _dependencies.PlaySound(SoundType::EditValue);
  } else {
    const bool isMistake = IsReportedAsMistake(position, digit);
    cells.SetCell(position, digit);
    _dependencies.PlaySound(isMistake ? SoundType::Error : SoundType::EditValue);
  }
}

bool BoardController::IsReportedAsMistake(CellPosition position, int digit) const {
  const bool isWrong = digit != _model->Cells().GetCellAnswer(position);
  return isWrong && _dependencies.Settings.GetValue(SettingsItemType::AutoCheckMistakes);
}

// Shows the player why a digit was rejected. Does nothing and returns false if mistakes aren't checked or if
// fast mode is active.
bool BoardController::ExplainRejection(CellPosition position, ReasonType reason) {
  if (!NeedShowPopup() || _dependencies.Input.IsActiveFastMode()) return false;
  const bool isUnchangeable = reason == ReasonType::Preinst_digit;
  ShowInfoPopup(position, isUnchangeable, reason);
  return true;
}

void BoardController::ShowInfoPopup(CellPosition position, bool isUnchangeable, ReasonType reason) {
  // The number of digits must match exactly, so boards with 6 or 16 digits show no message.
  const bool hasInfoPopups = _model->Config().MaxNumber == DigitsOfBoardsWithInfoPopups;
  if (hasInfoPopups) _dependencies.Window.ShowInfoMessage(position, isUnchangeable, reason);
}

void BoardController::OnCellChanged(const CellChangedMeta& meta) {
  UpdateNumberInput();
  // The saved game needs the chosen digit in fast mode, where the player chooses a digit first and then taps
  // cells.
  _model->Data().ChosenDigit = _dependencies.Input.NumberFirstInput().value_or(0);
  // A digit in the selected cell hides the zoom, and clearing the cell while writing notes brings
  // it back.
  UpdateSquareZoomState(meta.CellPosition);
}

namespace {
// Returns the digits to disable on the number pad because all their copies are already on the board.
std::vector<int> FindUsedUpDigits(const BoardModel& model) {
  std::vector<int> usedUpDigits;
  const bool isWritingNotes = model.Data().EditEnabled;
  // Notes may contain digits that are used up, so the list stays empty while the player writes
  // them.
  if (isWritingNotes || !model.GetSettingsValue(SettingsItemType::DisableUsedNumbers)) return usedUpDigits;
  // If the board is full but wrong, keep all digits enabled, so that the player can correct mistakes.
  const bool isFullButWrong = model.Cells().IsAllCellsFull() && !model.IsResolved();
  if (!isFullButWrong) model.GetUsedNumbers(usedUpDigits);
  return usedUpDigits;
}

// Returns false if the selected cell of an even/odd board doesn't accept `digit`. Each cell of such a board
// accepts either only even or only odd digits.
bool HasParityOfSelectedCell(const BoardModel& model, int digit) {
  if (model.Config().Mode != GameMode::EvenOdd) return true;
  if (model.Data().FastMode == true) return true;  // in fast mode, the digit is chosen before the cell
  // If the answer of the selected cell is 6, 6 % 2 = 0 lets 2, 4, 6 and 8 pass and disables the
  // odd digits.
  return digit % 2 == model.Cells().GetCellAnswer(model.Data().SelectedCellPosition) % 2;
}
}  // namespace

// Recomputes the state of the whole number pad from the model, so it can be called after any
// change. Kakuro boards are left alone.
void BoardController::UpdateNumberInput() {
  const LevelConfig& config = _model->Config();
  if (config.Mode == GameMode::Kakuro) return;
  const std::vector<int> usedUpDigits = FindUsedUpDigits(*_model);
  const bool areDigitsVisible = !_dependencies.Input.IsAutocompleteButtonActive();
  for (int digit = 1; digit <= config.MaxNumber; ++digit) {
    _dependencies.Input.SetNumberVisible(digit, areDigitsVisible);
    // Hidden digits keep their old availability. It is computed anew when this method shows them
    // again.
    if (!areDigitsVisible) continue;
    const bool isUsedUp = std::ranges::find(usedUpDigits, digit) != usedUpDigits.end();
    _dependencies.Input.SetNumberAvailable(digit, !isUsedUp && HasParityOfSelectedCell(*_model, digit));
  }
}

void BoardController::UpdateSquareZoomState(CellPosition position) {
  // Ignore changes to other cells. For example, placing a digit may also remove notes elsewhere on the board.
  if (!_squareZoomEnabled || position != _model->Data().SelectedCellPosition) return;
  const bool isWritingNotes = _model->Data().EditEnabled;
  const bool isCellEmpty = _model->Cells().GetCell(position) == 0;
  // The zoom serves for writing notes, so it needs note mode and a cell without a digit.
  if (isWritingNotes && isCellEmpty) {
    _dependencies.View.ShowZoom(position);
  } else {
    _dependencies.View.HideZoom();
  }
}

NumericInputType BoardController::GetNumericInputType() const {
  // Fast mode takes priority over the player's setting for choosing the digit first.
  if (_model->Data().FastMode == true) return NumericInputType::FastMode;
  return IsSettingOn(SettingsItemType::NumberFirstInput) ? NumericInputType::NumberFirstInput
                                                         : NumericInputType::None;
}

void BoardController::OnLocalSettingsChanged() {
  const NumericInputType inputType = GetNumericInputType();
  // Compare before the new type is set below. Afterwards the two would be equal and the change
  // would go unnoticed.
  const bool isChanged = inputType != _dependencies.Input.NumericInputType();
  // When the player leaves a mode in which the digit comes first, the next digit goes into the
  // selected cell, so that cell must be shown as selected.
  if (inputType == NumericInputType::None && isChanged && !_dependencies.View.IsPaused())
    _dependencies.View.Cells().SelectCurrentCell();
  _dependencies.Input.SetNumericInputType(inputType);
  UpdateNumberInput();
}

void BoardController::OnNumberFirstInputChanged(std::optional<int> chosenDigit) {
  // The model stores 0 for no digit. This and the highlight in the view are updated even during a
  // pause, while selection and sound are left out.
  _model->Data().ChosenDigit = chosenDigit.value_or(0);
  _dependencies.View.SetNumberFirstInputNumber(chosenDigit);
  if (_dependencies.View.IsPaused()) return;
  _dependencies.View.Cells().SelectCurrentCell();
  if (!chosenDigit) return;
  // Choosing a digit that is disabled as used up makes no sound.
  const bool isDigitDisabled =
      IsSettingOn(SettingsItemType::DisableUsedNumbers) && !_dependencies.Input.NumberIsActive(*chosenDigit);
  if (!isDigitDisabled) PlaySoundWithFreeze(SoundType::EditValue);
}

void BoardController::SetSoundsCooldown() {
  // Uses the monotonic clock, so changing the system time can't prolong the silence. If this runs
  // at 12.5, a digit chosen at 13.2 is silent and one chosen at 13.5 is heard. Sounds of entering
  // digits aren't affected.
  _soundsFreezeEnd = base::Runtime::Current().clock->Monotonic() + SoundsCooldownSeconds;
}

void BoardController::PlaySoundWithFreeze(SoundType sound) {
  if (base::Runtime::Current().clock->Monotonic() >= _soundsFreezeEnd) _dependencies.PlaySound(sound);
}

void BoardController::PlayAutocompleteAnimation(const AutocompleteSequence& sequence) {
  _autocomplete.Play(sequence);
}

void BoardController::SetSkipAutocompleteButton(bool active, std::function<void()> onSkip) {
  _dependencies.Buttons.SetSkipAutocompleteButtonCallback(std::move(onSkip));
  _dependencies.Input.SetSkipAutocompleteButtonActive(active);
  // Showing or hiding the button decides whether the digits are visible, so refresh them after it
  // has changed.
  UpdateNumberInput();
}

}  // namespace game
