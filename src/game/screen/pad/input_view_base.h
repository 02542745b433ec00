// The number pad of one layout: digit keys and the tools beside them. It says what fingers do and looks as
// the model says; what a touch means is the input controller's affair.
//
// How the keys lie is up to the two pads below it: portrait_input_view.h and landscape_input_view.h.
#pragma once

#include <vector>

#include "engine/canvas/canvas.h"
#include "engine/scene/layout.h"
#include "game/screen/input/input_model.h"
#include "game/screen/pad/hint_button.h"
#include "game/screen/pad/number_button.h"
#include "game/screen/pad/toggle_button_with_text.h"

namespace game {

class InputViewBase : public engine::Component {
 public:
  // undo, erase, fastMode (it takes the place of erase), notes, hint, skip; tools and numbers (their groups);
  // key (template of a digit key)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnDestroy() override { Uninitialize(); }

  base::Signal<> UndoPressed;
  base::Signal<> ClearPressed;
  base::Signal<> HintPressed;
  base::Signal<> AutocompletePressed;
  base::Signal<bool> EditsPressed;
  base::Signal<bool> FastPressed;
  base::Signal<int> NumberClick;
  base::Signal<int> NumberPressed;  // when it may become a long press
  base::Signal<int> NumberLongPress;
  base::Signal<int> NumberEntered;  // by a finger that is down, at once or from another digit
  base::Signal<engine::Pointer&> PointerUp;
  base::Signal<> PointerExit;
  base::Signal<> ResetLongPress;  // the digits have moved under the finger

  // Shows the model, which outlives it, until it is uninitialised.
  virtual void Initialize(InputModel& model);
  virtual void Uninitialize();

  const std::vector<base::Ref<NumberButton>>& NumberButtons() const { return _numberButtons; }
  // The game speaks of this digit: a pad may complain when it has no key for it.
  virtual void CheckNumber(int /*number*/) const {}
  void ScaleNumber(int number);
  void ResetNumbersState();
  virtual std::vector<engine::OpacityGroup*> GetControls() const;
  // Once the pad has its place in the window.
  virtual void UpdateNumbersLayoutController() {}

  // How far its lower edge is above that of its parent; negative: as far as in the layout.
  float BannerHeight() const { return node().LowerLeftOffset().y; }
  void SetBannerHeight(float height);

 protected:
  // Makes place for so many digits. Those that don't exist yet are made by MakeNumber.
  virtual void ArrangeNumbers(int count) = 0;
  virtual void SetInteractable(bool /*isInteractable*/) {}
  virtual NumberButton& MakeNumber(engine::Node& parent);
  bool IsInitialized() const { return _model != nullptr; }
  const InputModel& Model() const { return *_model; }

 private:
  void Refresh();
  void ShowTools(bool isInteractable);
  void ShowNumbers(bool isInteractable);
  NumberButton::State StateOf(int number, bool isInteractable) const;

  base::Ref<engine::Button> _undoButton;
  base::Ref<engine::Button> _clearButton;
  base::Ref<ToggleButtonWithText> _fastToggle;
  base::Ref<ToggleButtonWithText> _editsToggle;
  base::Ref<HintButton> _hintButton;
  base::Ref<engine::Button> _skipAutocompleteButton;
  base::Ref<engine::OpacityGroup> _buttonsCanvasGroup;
  base::Ref<engine::OpacityGroup> _numbersCanvasGroup;
  engine::Template _keyTemplate;

  std::vector<base::Ref<NumberButton>> _numberButtons;  // by their digits, from 1 on; only ever added
  int _numbersCount = 0;
  bool _isDimmed = false;
  InputModel* _model = nullptr;
  base::Subscription _modelChanged;
  float _defaultBannerHeight = 0;
};

}  // namespace game
