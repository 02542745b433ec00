#include "features/tutorial/animations/classic_animations.h"

#include "engine/motion/animate.h"

namespace tutorial {

// --- areas of the board

void ClassicTutorialAnimationStep1::AddSteps(engine::Sequence& sequence) {
  constexpr float DurationStep = 0.3f;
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
  constexpr TimeRange Field{0, 0.8f}, Numbers{0.3f, 0.8f}, ToCell{0.5f, 0.8f}, Select{0.8f, 1}, Lift{1, 1.2f},
      ToKey{1.2f, 1.8f}, Press{1.8f, 2.2f}, Release{2.2f, 2.6f}, Leave{2.6f, 3};
  _field->AddScaleAnimation(sequence, Field);
  _numbers->AddScaleAnimation(sequence, Numbers);
  AddFade(sequence, Numbers, *_numbersCanvasGroup, 1);

  _finger->AddFadeAnimation(sequence, ToCell, 1);
  _finger->AddMoveAnimation(sequence, ToCell, _selectedCell->node());
  AddFade(sequence, Select, *_fieldSelection, 1);
  _finger->AddScaleAnimation(sequence, Select, true);
  _finger->AddScaleAnimation(sequence, Lift, false);

  _finger->AddMoveAnimation(sequence, ToKey, _pressedNumber->node());
  _finger->AddScaleAnimation(sequence, Press, true);
  AddFade(sequence, Press, *_selectedCell, 1);
  AddFade(sequence, Press, *_pressedNumber, 1);
  AddFade(sequence, Release, *_pressedNumber, 0);
  _finger->AddScaleAnimation(sequence, Leave, false);
  _finger->AddFadeAnimation(sequence, Leave, 0);
}

void ClassicTutorialAnimationStep2::Stop() {
  BaseTutorialPageAnimation::Stop();
  _finger->Reset();
}

void ClassicTutorialAnimationStep2::ResetParts() {
  _field->Reset();
  _numbers->Reset();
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
  constexpr TimeRange Numbers{0, 0.4f}, Buttons{0.1f, 0.5f}, Leave{3.6f, 3.8f};
  constexpr std::array ToKeys{TimeRange{1.4f, 2}, TimeRange{2.4f, 2.6f}, TimeRange{3, 3.4f}};
  constexpr float PressedDuration = 0.2f;
  _numberPad.Numbers->AddScaleAnimation(sequence, Numbers);
  _buttons->AddScaleAnimation(sequence, Buttons);
  AddFade(sequence, Buttons, *_buttonsCanvasGroup, 1);
  AddNotesSwitch(sequence);
  for (std::size_t i = 0; i < ToKeys.size(); ++i) {
    const Note& note = _notes.at(i);
    const TimeRange press{ToKeys[i].To, ToKeys[i].To + PressedDuration};
    const TimeRange release{press.To, press.To + PressedDuration};
    _finger->AddMoveAnimation(sequence, ToKeys[i], note.PressedButton->node());
    _finger->AddScaleAnimation(sequence, press, true);
    AddFade(sequence, press, *note.PressedButton, 1);
    AddFade(sequence, press, *note.NoteInCell, 1);
    _finger->AddScaleAnimation(sequence, release, false);
    AddFade(sequence, release, *note.PressedButton, 0);
  }
  _finger->AddFadeAnimation(sequence, Leave, 0);
}

void ClassicTutorialAnimationStep3::AddNotesSwitch(engine::Sequence& sequence) {
  constexpr TimeRange ToSwitch{0.7f, 1}, Press{1, 1.2f}, Lift{1.2f, 1.4f};
  _finger->AddFadeAnimation(sequence, ToSwitch, 1);
  _finger->AddMoveAnimation(sequence, ToSwitch, *_notesButton);
  AddFade(sequence, Press, *_notesOnCanvasGroup, 1);
  AddFade(sequence, Press, *_notesOffCanvasGroup, 0);
  sequence.Insert(Press.From, engine::Animate(*this, 0.0f, 1.0f, Press.Length(),
                                              [this](float noteFraction) { ShowNoteColour(noteFraction); }));
  _finger->AddScaleAnimation(sequence, Press, true);
  _finger->AddScaleAnimation(sequence, Lift, false);
}

void ClassicTutorialAnimationStep3::ShowNoteColour(float noteFraction) {
  _noteFraction = noteFraction;
  _numberPad.Text->SetColour(base::Lerp(_numberPad.DigitColour, _numberPad.NoteColour, noteFraction));
}

void ClassicTutorialAnimationStep3::Stop() {
  BaseTutorialPageAnimation::Stop();
  _finger->Reset();
}

void ClassicTutorialAnimationStep3::ResetParts() {
  _numberPad.Numbers->Reset();
  _buttons->Reset();
  _buttonsCanvasGroup->SetAlpha(0);
  _notesOnCanvasGroup->SetAlpha(0);
  _notesOffCanvasGroup->SetAlpha(1);
  for (const Note& note : _notes) {
    note.PressedButton->SetAlpha(0);
    note.NoteInCell->SetAlpha(0);
  }
  ShowNoteColour(0);
}

}  // namespace tutorial
