// Decides what touches on the number pad do. There are three ways to enter digits:
//
//   cell first     A tap on a digit enters it into the selected cell.
//   number first   Works like "cell first", but the player can also hold a digit to choose it. After that,
//                  each tap on a cell enters this digit, until the player taps any digit again.
//   fast mode      A tap on a digit makes it the active digit. Each tap on a cell enters it. See also
//                  active_digit.h.
#pragma once

#include "base/scope.h"
#include "game/levels/saves/hints_data.h"
#include "game/screen/input/input_model.h"
#include "game/screen/input/note_swipe.h"
#include "game/screen/pad/input_view_base.h"

namespace game {

class FastModeController;
class FastModeHelper;
enum class BoardUpdateType;

class InputController final : public IInputController {
 public:
  // All arguments must outlive this object.
  InputController(FastModeHelper& fastModeHelper, FastModeController& fastModeController, HintsData& hints);
  ~InputController() override;
  InputController(const InputController&) = delete;
  InputController& operator=(const InputController&) = delete;

  // Sets the number pad of the current layout. It shows the same state as the previous one.
  void SetView(InputViewBase& view);
  InputViewBase* View() const { return _view.Get(); }
  InputModel& Model() { return _model; }  // read-only for other classes

  base::Signal<> UndoPressed;
  base::Signal<> ClearPressed;
  base::Signal<bool> EditsPressed;                    // true if notes were turned on
  base::Signal<std::optional<bool>> FastModePressed;  // true if fast mode was turned on
  base::Signal<bool> HintPressed;                     // whether the player has a hint left
  base::Signal<> AutocompletePressed;                 // the player skips the autocomplete animation
  base::Signal<int> NumberClick;

  void Initialize(LevelData& data) override;
  void UnInitialize() override;

  int MaxNumber() const { return _model.MaxNumber; }
  void SetMaxNumber(int number) override;
  game::NumericInputType NumericInputType() const override { return _model.NumericInputType; }
  void SetNumericInputType(game::NumericInputType type) override;
  std::optional<int> NumberFirstInput() const override { return _model.NumberFirstInput; }
  bool IsActiveFastMode() const override { return NumericInputType() == game::NumericInputType::FastMode; }
  // Deselects the chosen digit.
  void Reset();

  // Digits outside the range from 1 to 16 are ignored.
  void SetNumberVisible(int number, bool visible) override;
  void SetNumberAvailable(int number, bool available) override;
  bool NumberIsActive(int number) const override { return _model.IsAvailable(number); }
  bool IsAutocompleteButtonActive() const override { return _model.IsSkipAutocompleteShown; }
  void SetSkipAutocompleteButtonActive(bool isActive) override;

  bool Interactable() const { return _model.Interactable(); }
  bool Paused() const override { return _model.Paused; }
  void SetPaused(bool value) override;
  void AddInactivityReason(InactivityReason reason) override;
  void RemoveInactivityReason(InactivityReason reason) override;
  void SetInterruptedByAd(bool value) { _model.PlayGameInter = value; }

  int HintsCount() const { return _model.HintsCount; }
  // The distance between the number pad and the lower edge of its parent. A negative value restores the
  // default.
  float BannerHeight() const { return _view ? _view->BannerHeight() : 0; }
  void SetBannerHeight(float height);

  bool EditsSwipeEnabled = false;  // the player can slide over several digits to enter them as notes

  // Currently unused:
  void SetHintRewardedAvailable(bool isAvailable);

 private:
  void ListenToView(InputViewBase& view);
  void OnEditsPressed(bool isOn);
  void OnFastPressed(bool isOn);

  bool CanSwipeNotes() const;
  void EnterNumber(int number);
  void SetNumberFirstInput(std::optional<int> number);
  void SetNumberFlag(int number, bool InputModel::Number::*flag, bool value);
  void SetInactivityReasons(int reasons);
  void UpdateHintsCount();

  void ChooseActiveDigit(int number);
  void ActivateSelectedDigit();
  void UpdateActiveDigit(int cellDigit, int solution, BoardUpdateType type);

  FastModeHelper& _fastModeHelper;
  FastModeController& _fastModeController;
  HintsData& _hints;
  InputModel _model;
  LevelData* _data = nullptr;  // null if no level is running
  base::Ref<InputViewBase> _view;
  NoteSwipe _noteSwipe;
  bool _skipNumberClick = false;  // the next click only deselects the chosen digit
  base::Scope _viewSubscriptions;
  base::Scope _levelSubscriptions;
};

}  // namespace game
