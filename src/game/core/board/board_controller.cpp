#include "game/core/board/board_controller.h"

#include <algorithm>

#include "base/runtime.h"
#include "game/core/level/level_data_builder.h"

namespace game {

using base::GameMode;
using base::SettingsItemType;
using base::SoundType;

namespace {
constexpr int SmallScreenWidth = 700;
constexpr double SoundsCooldown = 1;  // seconds
}  // namespace

BoardController::BoardController(const BoardSurroundings& around)
    : _around(around), _autocomplete(*this, around.Input, around.Window, around.Reports) {}

BoardController::~BoardController() {
  UnInitialize();
}

void BoardController::Initialize(LevelConfig config, std::shared_ptr<ILevelMetaInfo> metaInfo) {
  auto data = CreateLevelData(config, metaInfo.get(), _around.Settings, _around.Rules);
  auto model = CreateModel(std::move(config), std::move(data));
  model->InitializeDataSelectedCell();
  InitializeInternal(std::move(model), metaInfo);
}

void BoardController::Initialize(LevelConfig config, std::shared_ptr<LevelData> data,
                                 std::shared_ptr<ILevelMetaInfo> metaInfo) {
  InitializeInternal(CreateModel(std::move(config), std::move(data)), metaInfo);
}

std::shared_ptr<BoardModel> BoardController::CreateModel(LevelConfig config,
                                                         std::shared_ptr<LevelData> data) {
  auto model = std::make_shared<BoardModel>(std::move(config), std::move(data), _around.Rules);
  model->Data().LocalSettings.Link(_around.Settings, _around.Rules);
  if (model->Config().Mode == GameMode::Kakuro) HideCombinationsOnSmallScreens(model->Data());
  return model;
}

void BoardController::HideCombinationsOnSmallScreens(LevelData& data) {
  if (_around.ScreenWidth >= SmallScreenWidth) return;
  data.LocalSettings.SetValue(SettingsItemType::KakuroCombinations, false);
  data.LocalSettings.SetHideInSettingsPanelValue(SettingsItemType::KakuroCombinations, true);
}

void BoardController::InitializeInternal(std::shared_ptr<BoardModel> model,
                                         const std::shared_ptr<ILevelMetaInfo>& metaInfo) {
  UnInitialize();
  _model = std::move(model);
  LevelData& data = _model->Data();
  const int maxNumber = _model->Config().MaxNumber;

  _around.Input.Initialize(data);
  _around.Input.RemoveInactivityReason(InactivityReason::Won);
  _around.Buttons.Initialize(*this, metaInfo);
  _subscriptions.Listen(_around.Input.NumberFirstInputChanged,
                        [this](std::optional<int> number) { OnNumberFirstInputChanged(number); });
  _squareZoomEnabled = maxNumber > 15 && !_around.IsTablet;
  _around.View.Initialize(*_model);
  _subscriptions.Listen(_around.View.Cells().CellClick, [this](CellPosition at) { OnCellClick(at); });
  _subscriptions.Listen(data.LocalSettings.Changed, [this](SettingsItemType) { OnLocalSettingsChanged(); });
  _around.Input.SetMaxNumber(maxNumber);
  _subscriptions.Listen(_model->CellChanged, [this](const CellChangedMeta& meta) { OnCellChanged(meta); });
  UpdateNumberInput();
  _around.Input.SetNumericInputType(GetNumericInputType());

  // Selects the saved cell as a tap does, but places nothing: the pad may have a digit chosen already.
  const CellPosition selected = data.SelectedCellPosition;
  if (!_around.Input.NumberFirstInput()) SelectCell(selected);
  _around.Signals.CellClicked.Invoke({selected.x, selected.y, false});
  _subscriptions.Listen(_around.Window.OnPause, [this](bool paused) { paused ? Pause() : Resume(); });
  SetSoundsCooldown();
}

void BoardController::UnInitialize() {
  if (!_subscriptions.HasSubscriptions()) return;
  _subscriptions.Clear();
  _autocomplete.Forget();
  _around.Buttons.UnInitialize();
  _around.Input.UnInitialize();
  _around.View.UnInitialize();
  _model->PauseTimer();
  _model->ClearBoardStateListeners();
}

void BoardController::SetIsInteractive(bool value) {
  _around.View.SetIsInteractive(value && !_model->IsResolved());
}

void BoardController::CloseWonBoard() {
  SetIsInteractive(false);
  _around.Input.AddInactivityReason(InactivityReason::Won);
}

void BoardController::Pause() {
  _model->PauseTimer();
  _around.Input.SetPaused(true);
  _around.View.SetIsPaused(true);
  _around.View.HideZoom();
  _autocomplete.OnPause();
}

void BoardController::Resume() {
  _around.View.SetIsPaused(false);
  UpdateSquareZoomState(_model->Data().SelectedCellPosition);
  _around.Input.SetPaused(false);
  _model->StartTimer();
  _autocomplete.OnResume();
}

void BoardController::OnApplicationPause(bool paused) {
  if (!_model) return;
  const TimerFreezeFactors others = _model->TimerFreezeFactors() & ~TimerFreezeFactors::ApplicationPaused;
  _model->SetTimerFreezeFactors(paused ? others | TimerFreezeFactors::ApplicationPaused : others);
}

void BoardController::OnApplicationFocus(bool hasFocus) {
  _autocomplete.OnApplicationFocus(hasFocus);
}

void BoardController::OnOrientationChange() {
  SetSoundsCooldown();
}

void BoardController::RefreshBoardSize() {
  _around.View.ChangeBoardSize();
  if (_around.Input.IsAutocompleteButtonActive()) UpdateNumberInput();
}

void BoardController::AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) {
  _around.View.AnimateBoardAlpha(boardAlpha, cellAlpha, time);
}

void BoardController::OnCellClick(CellPosition at) {
  const LevelConfig& config = _model->Config();
  if (config.CellsData[config.IndexOf(at)] == 0) return;  // a clue cell of kakuro
  const auto number = _around.Input.NumberFirstInput();
  if (number && !IsInteractive()) return;
  _model->Data().SelectedCellPosition = at;
  bool isChanged = false;
  if (number) {
    isChanged = TrySetValue(at, *number, _model->Data().EditEnabled);
  } else {
    SelectCell(at);
  }
  _around.Signals.CellClicked.Invoke({at.x, at.y, isChanged});
  if (config.Mode == GameMode::EvenOdd) UpdateNumberInput();
}

void BoardController::SelectCell(CellPosition at) {
  _around.View.Cells().SelectCurrentCell();
  UpdateSquareZoomState(at);
}

bool BoardController::NeedShowPopup() const {
  return IsOn(SettingsItemType::AutoCheckMistakes);
}

bool BoardController::TrySetValue(CellPosition at, int number, bool editsMode) {
  const BoardModelCells& cells = _model->Cells();
  if (!cells.IsCellMutable(at)) {
    if (RefuseNumber(at, true, ReasonType::Preinst_digit)) _around.PlaySound(SoundType::Error);
    return false;
  }
  const int answer = cells.GetCellAnswer(at);
  const bool isProtected = NeedShowPopup() && cells.GetCell(at) == answer;
  if (!isProtected) {
    EnterNumber(at, number, editsMode);
    return true;
  }
  const bool isWrong = number != answer && _around.Settings.GetValue(SettingsItemType::AutoCheckMistakes);
  RefuseNumber(at, false,
               editsMode ? ReasonType::Notes
               : isWrong ? ReasonType::Wrong_digit
                         : ReasonType::Same_digit);
  return false;
}

void BoardController::EnterNumber(CellPosition at, int number, bool editsMode) {
  BoardModelCells& cells = _model->Cells();
  if (editsMode) {
    _model->Edits().ToggleEdit(at, number);
    _around.PlaySound(SoundType::EditNote);
  } else if (cells.GetCell(at) == number) {
    cells.ClearCell(at);
    _around.PlaySound(SoundType::EditValue);
  } else {
    const bool isWrong =
        number != cells.GetCellAnswer(at) && _around.Settings.GetValue(SettingsItemType::AutoCheckMistakes);
    cells.SetCell(at, number);
    _around.PlaySound(isWrong ? SoundType::Error : SoundType::EditValue);
  }
}

// Explains the refusal where mistakes are checked, except in fast mode; true when it did.
bool BoardController::RefuseNumber(CellPosition at, bool isConst, ReasonType reason) {
  if (!NeedShowPopup() || _around.Input.IsActiveFastMode()) return false;
  ShowInfoPopup(at, isConst, reason);
  return true;
}

void BoardController::ShowInfoPopup(CellPosition at, bool isConst, ReasonType reason) {
  if (_model->Config().MaxNumber == 9) _around.Window.ShowInfoMessage(at, isConst, reason);
}

void BoardController::OnCellChanged(const CellChangedMeta& meta) {
  UpdateNumberInput();
  // Not sooner: until something is played, a continued game is saved with the cell that it came with.
  _model->Data().ChosenDigit = _around.Input.NumberFirstInput().value_or(0);
  UpdateSquareZoomState(meta.CellPosition);
}

void BoardController::UpdateNumberInput() {
  const LevelConfig& config = _model->Config();
  if (config.Mode == GameMode::Kakuro) return;
  const bool isVisible = !_around.Input.IsAutocompleteButtonActive();
  // On a full board every digit may be used up, and it is put right by exchanging them.
  const bool isFullButWrong = _model->Cells().IsAllCellsFull() && !_model->IsResolved();
  _usedNumbers.clear();
  if (!_model->Data().EditEnabled && !isFullButWrong && IsOn(SettingsItemType::DisableUsedNumbers))
    _model->GetUsedNumbers(_usedNumbers);
  for (int number = 1; number <= config.MaxNumber; ++number) {
    _around.Input.SetNumberVisible(number, isVisible);
    const bool isUsed = std::ranges::find(_usedNumbers, number) != _usedNumbers.end();
    if (isVisible) _around.Input.SetNumberAvailable(number, !isUsed && HasRightParity(number));
  }
}

// For the selected cell of an even/odd board.
bool BoardController::HasRightParity(int number) const {
  if (_model->Config().Mode != GameMode::EvenOdd) return true;
  if (_model->Data().FastMode == true) return true;  // the digit is chosen before its cell
  return number % 2 == _model->Cells().GetCellAnswer(_model->Data().SelectedCellPosition) % 2;
}

void BoardController::UpdateSquareZoomState(CellPosition at) {
  // A move may also change the notes of cells that aren't selected.
  if (!_squareZoomEnabled || at != _model->Data().SelectedCellPosition) return;
  if (_model->Data().EditEnabled && _model->Cells().GetCell(at) == 0) {
    _around.View.ShowZoom(at);
  } else {
    _around.View.HideZoom();
  }
}

NumericInputType BoardController::GetNumericInputType() const {
  if (_model->Data().FastMode == true) return NumericInputType::FastMode;
  return IsOn(SettingsItemType::NumberFirstInput) ? NumericInputType::NumberFirstInput
                                                  : NumericInputType::None;
}

void BoardController::OnLocalSettingsChanged() {
  const NumericInputType type = GetNumericInputType();
  const bool isChanged = type != _around.Input.NumericInputType();
  if (type == NumericInputType::None && isChanged && !_around.View.IsPaused())
    _around.View.Cells().SelectCurrentCell();
  _around.Input.SetNumericInputType(type);
  UpdateNumberInput();
}

void BoardController::OnNumberFirstInputChanged(std::optional<int> number) {
  _model->Data().ChosenDigit = number.value_or(0);
  _around.View.SetNumberFirstInputNumber(number);
  if (_around.View.IsPaused()) return;
  _around.View.Cells().SelectCurrentCell();
  if (!number) return;
  if (!IsOn(SettingsItemType::DisableUsedNumbers) || _around.Input.NumberIsActive(*number))
    PlaySoundWithFreeze(SoundType::EditValue);
}

void BoardController::SetSoundsCooldown() {
  _soundsFreezeEnd = base::Runtime::Current().clock->Monotonic() + SoundsCooldown;
}

void BoardController::PlaySoundWithFreeze(SoundType sound) {
  if (base::Runtime::Current().clock->Monotonic() >= _soundsFreezeEnd) _around.PlaySound(sound);
}

void BoardController::PlayAutocompleteAnimation(const AutocompleteSequence& sequence) {
  _autocomplete.Play(sequence);
}

void BoardController::SetSkipAutocompleteButton(bool active, std::function<void()> onSkip) {
  _around.Buttons.SetSkipAutocompleteButtonCallback(std::move(onSkip));
  _around.Input.SetSkipAutocompleteButtonActive(active);
  UpdateNumberInput();
}

}  // namespace game
