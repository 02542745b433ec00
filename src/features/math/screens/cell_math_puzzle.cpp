#include "features/math/screens/cell_math_puzzle.h"

#include "base/text.h"
#include "engine/motion/animate.h"

namespace math {

using game::Correctness;
using game::GridChar;

void CellMathPuzzle::Describe(engine::Fields& fields) {
  fields("back", _back);
  fields("border", _border);
  fields("label", _text);
  fields("cell", _colours.cell);
  fields("hole", _colours.hole);
  fields("tile", _colours.tile);
  fields("right", _colours.right);
  fields("wrong", _colours.wrong);
  fields("givenText", _colours.givenText);
  fields("ownText", _colours.ownText);
  fields("wrongText", _colours.wrongText);
}

void CellMathPuzzle::Setup(char16_t character, Look look) {
  if (look == Look::Hole)
    _text->SetText({});
  else if (look != Look::Sign && character >= GridChar::Of(0))
    _text->SetText(std::to_string(GridChar::ValueOf(character)));
  else
    _text->SetText(base::ToUtf8(std::u32string(1, character == GridChar::Minus ? U'−' : character)));
  SetLook(look);
}

void CellMathPuzzle::SetLook(Look look) {
  _look = look;
  if (look == Look::InBank) _correct = Correctness::Neutral;
  _border->node().SetActive(look != Look::InBank);
  _border->SetOutline(look == Look::Hole ? 2 : 1);
  OnRectChanged();
  Paint(false);
}

void CellMathPuzzle::OnRectChanged() {
  const float side = node().Size().x;
  const bool isInBank = _look == Look::InBank;
  const bool isLong = _text->GetText().size() > 2;
  for (engine::Image* image : {_back.Get(), _border.Get()})
    image->SetRadius(side * (isInBank ? 0.27f : 0.2f));
  _text->SetSize(side * (_look == Look::Sign ? 0.62f : isLong ? 0.42f : isInBank ? 0.5f : 0.56f));
}

void CellMathPuzzle::ShowCorrect(Correctness correct, bool animate) {
  if (std::exchange(_correct, correct) != correct) Paint(animate);
}

void CellMathPuzzle::Paint(bool animate) {
  constexpr float Duration = 0.3f;
  if (!_back) return;
  base::Colour back = _look == Look::Hole     ? _colours.hole
                      : _look == Look::InBank ? _colours.tile
                                              : _colours.cell;
  base::Colour text = _look == Look::Given || _look == Look::Sign ? _colours.givenText : _colours.ownText;
  if (_correct == Correctness::Right) back = _colours.right;
  if (_correct == Correctness::Wrong) std::tie(back, text) = std::pair(_colours.wrong, _colours.wrongText);

  _fading.Kill();
  if (animate) {
    _fading = engine::MakeSequence(*this);
    _fading.Append(engine::ColourTo(*_back, back, Duration)).Join(engine::ColourTo(*_text, text, Duration));
    return;
  }
  _back->SetColour(back);
  _text->SetColour(text);
}

void CellMathPuzzle::OnPointerClick(engine::Pointer& pointer) {
  if (EnabledTap && !pointer.isDragging && _look != Look::Given && _look != Look::Sign) OnSelect.Invoke();
}

}  // namespace math
