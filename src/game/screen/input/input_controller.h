// Stands between the number pad and the rest of the game: touches on digits and tools become what the player
// means by them, in each of the three ways to enter digits.
//
//   cell first     a tap on a digit is NumberClick, for the selected cell
//   number first   the same, and a digit that is held stays chosen: taps on cells place it, until the next
//                  tap on any digit lets it go
//   fast mode      a tap on a digit makes it the active one, which taps on cells place (active_digit.h)
//
// While notes are on, a finger may slide over several digits and note them all.
#pragma once

#include "base/scope.h"
#include "game/levels/hints_data.h"
#include "game/screen/input/input_model.h"
#include "game/screen/pad/input_view_base.h"

namespace game {

class FastModeController;
class FastModeHelper;
enum class BoardUpdateType;

class InputController final : public IInputController {
 public:
  // All of them outlive it.
  InputController(FastModeHelper& fastMode, FastModeController& board, HintsData& hints)
      : _fastMode(fastMode), _board(board), _hints(hints) {}
  ~InputController() override;
  InputController(const InputController&) = delete;
  InputController& operator=(const InputController&) = delete;

  // The pad of the present layout. It shows what the one before has shown.
  void SetView(InputViewBase& view);
  InputViewBase* View() const { return _view.Get(); }
  InputModel& Model() { return _model; }  // to read and to listen to

  base::Signal<> UndoPressed;
  base::Signal<> ClearPressed;
  base::Signal<bool> EditsPressed;                    // notes are on now
  base::Signal<std::optional<bool>> FastModePressed;  // so is fast mode
  base::Signal<bool> HintPressed;                     // there is one left
  base::Signal<> AutocompletePressed;                 // to skip it
  base::Signal<int> NumberClick;

  void Initialize(LevelData& data) override;
  void UnInitialize() override;

  int MaxNumber() const { return _model.MaxNumber; }
  void SetMaxNumber(int number) override;
  game::NumericInputType NumericInputType() const override { return _model.NumericInputType; }
  void SetNumericInputType(game::NumericInputType type) override;
  std::optional<int> NumberFirstInput() const override { return _model.NumberFirstInput; }
  bool IsActiveFastMode() const override { return NumericInputType() == game::NumericInputType::FastMode; }
  // Lets a chosen digit go.
  void Reset();

  // A number that no board has changes nothing.
  void SetNumberVisible(int number, bool visible) override;
  void SetNumberAvailable(int number, bool available) override;
  bool NumberIsActive(int number) const override { return _model.IsAvailable(number); }
  bool IsAutocompleteButtonActive() const override { return _model.IsSkipAutocompleteShown; }
  void SetSkipAutocompleteButtonActive(bool active) override;

  bool Interactable() const { return _model.Interactable(); }
  bool Paused() const override { return _model.Paused; }
  void SetPaused(bool value) override;
  void AddInactivityReason(InactivityReason reason) override;
  void RemoveInactivityReason(InactivityReason reason) override;
  void SetPlayGameInter(bool value) { _model.PlayGameInter = value; }

  int HintsCount() const { return _model.HintsCount; }
  void SetHintRewardedAvailable(bool isAvailable);
  // Of the pad's lower edge; a negative height is that of the layout.
  float BannerHeight() const { return _view ? _view->BannerHeight() : 0; }
  void SetBannerHeight(float height);

  bool EditsSwipeEnabled = false;

 private:
  // What one finger did on the digits since it came down.
  struct Touch {
    int First = 0;
    bool IsFirstNoted = false;
    bool BeganWithChosenDigit = false;
  };

  void ListenToView(InputViewBase& view);
  void OnEditsPressed(bool isOn);
  void OnFastPressed(bool isOn);
  void OnNumberPressed();
  void OnNumberEntered(int number);
  void OnPointerExit();
  void OnPointerUp(const engine::Pointer& pointer);

  bool IsNotesSwipe() const;
  void SwipeNote(int number);
  void EnterNumber(int number);
  void SetNumberFirstInput(std::optional<int> number);
  void SetNumberFlag(int number, bool InputModel::Number::*flag, bool value);
  void SetInactivityReasons(int reasons);
  void CountHints();

  void ChooseActiveDigit(int number);
  void ActivateSelectedDigit();
  void FollowBoard(int value, int answer, BoardUpdateType type);

  FastModeHelper& _fastMode;
  FastModeController& _board;
  HintsData& _hints;
  InputModel _model;
  LevelData* _data = nullptr;  // while a level is played
  base::Ref<InputViewBase> _view;
  Touch _touch;
  bool _skipNumberClick = false;  // the next click only lets the chosen digit go
  base::Scope _viewSubscriptions;
  base::Scope _levelSubscriptions;
};

}  // namespace game
