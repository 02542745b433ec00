// The animations in the tutorial for classic Sudoku.
#pragma once

#include "engine/draw/graphic.h"
#include "features/tutorial/animations/page_animation.h"

namespace tutorial {

// Highlights a row, a column and a box, one after another.
class ClassicTutorialAnimationStep1 final : public BaseTutorialPageAnimation {
 public:
  void Describe(engine::Fields& fields) override { fields("selection", _selections); }

 private:
  void AddSteps(engine::Sequence& sequence) override;
  void ResetParts() override;

  std::vector<base::Ref<SelectionItem>> _selections;
};

// A finger taps a cell, then the digit that belongs there.
class ClassicTutorialAnimationStep2 final : public BaseTutorialPageAnimation {
 public:
  // Fields: field, fieldSelection, selectedCell, numbers, numbersGroup, finger, pressedNumber
  void Describe(engine::Fields& fields) override;

 private:
  void AddSteps(engine::Sequence& sequence) override;
  void ResetParts() override;

  base::Ref<ScaleObject> _field;
  base::Ref<engine::OpacityGroup> _fieldSelection;
  base::Ref<engine::OpacityGroup> _selectedCell;  // the digit that appears in the cell
  base::Ref<ScaleObject> _numbers;
  base::Ref<engine::OpacityGroup> _numbersCanvasGroup;
  base::Ref<engine::OpacityGroup> _pressedNumber;
};

// A finger taps the notes button, then enters three notes.
class ClassicTutorialAnimationStep3 final : public BaseTutorialPageAnimation {
 public:
  // Fields: numbers, numbersText, digitColor, noteColor, buttons, buttonsGroup, notes, notesOn, notesOff,
  // finger, note
  void Describe(engine::Fields& fields) override;
  void OnColoursChanged() override { ShowNoteColour(_noteFraction); }

 private:
  struct Note {
    base::Ref<engine::OpacityGroup> PressedButton;  // the pressed look of the digit button
    base::Ref<engine::OpacityGroup> NoteInCell;
    void Describe(engine::Fields& fields);  // Fields: key, inCell
  };

  void AddSteps(engine::Sequence& sequence) override;
  void AddNotesSwitch(engine::Sequence& sequence);
  void AddNotePress(engine::Sequence& sequence, const Note& note, float startTime);
  void ResetParts() override;
  void ShowNoteColour(float noteFraction);

  struct NumberPad {
    base::Ref<ScaleObject> Numbers;
    base::Ref<engine::Graphic> Text;
    base::Colour DigitColour;
    base::Colour NoteColour;
  };
  NumberPad _numberPad;
  float _noteFraction = 0;  // 0: the number pad has the colour of digits, 1: the colour of notes
  base::Ref<ScaleObject> _buttons;
  base::Ref<engine::OpacityGroup> _buttonsCanvasGroup;
  base::Ref<engine::Node> _notesButton;
  base::Ref<engine::OpacityGroup> _notesOnCanvasGroup;
  base::Ref<engine::OpacityGroup> _notesOffCanvasGroup;
  std::vector<Note> _notes;
};

}  // namespace tutorial
