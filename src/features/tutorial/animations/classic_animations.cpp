/*
 * Builds the timelines of the three tutorial pages for classic Sudoku. AddSteps places each
 * movement and fade at a fixed time in seconds, and ResetParts restores the look from which that
 * timeline starts. Most fades only name their final opacity, so a part that AddSteps changes also
 * needs its starting value. Page 3 additionally blends the colour of its number pad and remembers
 * the blend for a change of colours.
 */
#include "features/tutorial/animations/classic_animations.h"

#include "engine/motion/animate.h"

namespace tutorial {

// --- areas of the board

void ClassicTutorialAnimationStep1::AddSteps(engine::Sequence& sequence) {
  constexpr float DurationStep = 0.3f;
  // Each selection starts when the previous one ends: three of them run at 0–0.3, 0.3–0.6 and
  // 0.6–0.9 s. The length of the animation follows from the size of the list.
  for (float start = 0; const auto& selection : _selections) {
    selection->AddAnimation(sequence, {start, start + DurationStep});
    start += DurationStep;
  }
}

void ClassicTutorialAnimationStep1::ResetParts() {
  for (const auto& selection : _selections) selection->Reset();
}

// --- entering a digit

void ClassicTutorialAnimationStep2::Describe(engine::Fields& fields) {
  fields("field", _field);
  fields("fieldSelection", _fieldSelection);
  fields("selectedCell", _selectedCell);
  fields("numbers", _numbers);
  fields("numbersGroup", _numbersCanvasGroup);
  fields("finger", _finger);
  fields("pressedNumber", _pressedNumber);
}

void ClassicTutorialAnimationStep2::AddSteps(engine::Sequence& sequence) {
  // The ranges overlap on purpose while the page builds up: the numbers start growing at 0.3 s and
  // the finger sets off at 0.5 s, before the field is complete at 0.8 s. From then on, each range
  // starts where the previous one ends, so the finger never moves while it presses.
  constexpr TimeRange ShowField{0, 0.8f}, ShowNumbers{0.3f, 0.8f}, MoveToCell{0.5f, 0.8f}, PressCell{0.8f, 1},
      LiftFromCell{1, 1.2f}, MoveToNumber{1.2f, 1.8f}, PressNumber{1.8f, 2.2f}, ReleaseNumber{2.2f, 2.6f},
      HideFinger{2.6f, 3};
  _field->AddScaleAnimation(sequence, ShowField);
  _numbers->AddScaleAnimation(sequence, ShowNumbers);
  AddFade(sequence, ShowNumbers, *_numbersCanvasGroup, 1);

  _finger->AddFadeAnimation(sequence, MoveToCell, 1);
  // The digit in this cell is still invisible at this time; its node only serves as the target.
  _finger->AddMoveAnimation(sequence, MoveToCell, _selectedCell->node());
  AddFade(sequence, PressCell, *_fieldSelection, 1);
  _finger->AddPress(sequence, PressCell);
  _finger->AddLift(sequence, LiftFromCell);

  _finger->AddMoveAnimation(sequence, MoveToNumber, _pressedNumber->node());
  _finger->AddPress(sequence, PressNumber);
  // The digit appears in the cell while its button is pressed. Only the button's highlight fades
  // out again on release, so the digit remains until the end.
  AddFade(sequence, PressNumber, *_selectedCell, 1);
  AddFade(sequence, PressNumber, *_pressedNumber, 1);
  AddFade(sequence, ReleaseNumber, *_pressedNumber, 0);
  // The finger stays down while the highlight fades out, then lifts and disappears at the same
  // time.
  _finger->AddLift(sequence, HideFinger);
  _finger->AddFadeAnimation(sequence, HideFinger, 0);
}

void ClassicTutorialAnimationStep2::ResetParts() {
  _field->Reset();
  _numbers->Reset();
  // All four are faded in by AddSteps, so they have to start invisible.
  for (const auto& part : {_numbersCanvasGroup, _fieldSelection, _pressedNumber, _selectedCell})
    part->SetAlpha(0);
}

// --- writing notes

void ClassicTutorialAnimationStep3::Note::Describe(engine::Fields& fields) {
  fields("key", PressedButton);
  fields("inCell", NoteInCell);
}

void ClassicTutorialAnimationStep3::Describe(engine::Fields& fields) {
  fields("numbers", _numberPad.Numbers);
  fields("numbersText", _numberPad.Text);
  fields("digitColor", _numberPad.DigitColour);
  fields("noteColor", _numberPad.NoteColour);
  fields("buttons", _buttons);
  fields("buttonsGroup", _buttonsCanvasGroup);
  fields("notes", _notesButton);
  fields("notesOn", _notesOnCanvasGroup);
  fields("notesOff", _notesOffCanvasGroup);
  fields("finger", _finger);
  fields("note", _notes);
}

void ClassicTutorialAnimationStep3::AddSteps(engine::Sequence& sequence) {
  constexpr TimeRange ShowNumbers{0, 0.4f}, ShowButtons{0.1f, 0.5f}, HideFinger{3.6f, 3.8f};
  // A tap takes 0.4 s after each move, so the next move may start no earlier than that. The first
  // move ends at 2 s, its tap at 2.4 s, when the second one starts. The last tap ends at 3.8 s,
  // together with HideFinger. The first move waits for the end of AddNotesSwitch at 1.4 s.
  constexpr std::array MoveToNumbers{TimeRange{1.4f, 2}, TimeRange{2.4f, 2.6f}, TimeRange{3, 3.4f}};
  _numberPad.Numbers->AddScaleAnimation(sequence, ShowNumbers);
  _buttons->AddScaleAnimation(sequence, ShowButtons);
  AddFade(sequence, ShowButtons, *_buttonsCanvasGroup, 1);
  AddNotesSwitch(sequence);
  for (std::size_t i = 0; i < MoveToNumbers.size(); ++i) {
    // Throws an exception if fewer than three notes are configured. Further notes would stay
    // hidden, as they're reset but never tapped.
    const Note& note = _notes.at(i);
    _finger->AddMoveAnimation(sequence, MoveToNumbers[i], note.PressedButton->node());
    AddNotePress(sequence, note, MoveToNumbers[i].To);
  }
  _finger->AddFadeAnimation(sequence, HideFinger, 0);
}

// Adds a press and a release of 0.2 s each. The button's highlight fades out again, whereas the
// note stays in the cell.
void ClassicTutorialAnimationStep3::AddNotePress(engine::Sequence& sequence, const Note& note,
                                                 float startTime) {
  constexpr float PressDuration = 0.2f;
  const TimeRange press{startTime, startTime + PressDuration};
  const TimeRange release{press.To, press.To + PressDuration};
  _finger->AddPress(sequence, press);
  AddFade(sequence, press, *note.PressedButton, 1);
  AddFade(sequence, press, *note.NoteInCell, 1);
  _finger->AddLift(sequence, release);
  AddFade(sequence, release, *note.PressedButton, 0);
}

void ClassicTutorialAnimationStep3::AddNotesSwitch(engine::Sequence& sequence) {
  constexpr TimeRange MoveToSwitch{0.7f, 1}, Press{1, 1.2f}, Lift{1.2f, 1.4f};
  _finger->AddFadeAnimation(sequence, MoveToSwitch, 1);
  _finger->AddMoveAnimation(sequence, MoveToSwitch, *_notesButton);
  AddFade(sequence, Press, *_notesOnCanvasGroup, 1);
  AddFade(sequence, Press, *_notesOffCanvasGroup, 0);
  const auto showNoteColour = [this](float noteFraction) { ShowNoteColour(noteFraction); };
  // Runs from 1 to 1.2 s, at the same time as the switch changes from off to on, so that the pad
  // takes on the colour of notes as the button is pressed.
  sequence.Insert(Press.From, engine::Animate(*this, 0.0f, 1.0f, Press.Length(), showNoteColour));
  _finger->AddPress(sequence, Press);
  _finger->AddLift(sequence, Lift);
}

void ClassicTutorialAnimationStep3::ShowNoteColour(float noteFraction) {
  // Stored so that OnColoursChanged can repaint the same blend with new colours, even halfway
  // through the change.
  _noteFraction = noteFraction;
  _numberPad.Text->SetColour(base::Lerp(_numberPad.DigitColour, _numberPad.NoteColour, noteFraction));
}

void ClassicTutorialAnimationStep3::ResetParts() {
  _numberPad.Numbers->Reset();
  _buttons->Reset();
  _buttonsCanvasGroup->SetAlpha(0);
  _notesOnCanvasGroup->SetAlpha(0);
  // The button starts switched off, the opposite of what AddNotesSwitch leaves behind.
  _notesOffCanvasGroup->SetAlpha(1);
  for (const Note& note : _notes) {
    note.PressedButton->SetAlpha(0);
    note.NoteInCell->SetAlpha(0);
  }
  // Also resets the stored fraction; otherwise, a repeated animation would start with the colour
  // of notes.
  ShowNoteColour(0);
}

}  // namespace tutorial
