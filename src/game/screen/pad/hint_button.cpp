#include "game/screen/pad/hint_button.h"

namespace game {

void HintButton::Describe(engine::Fields& fields) {
  VardButton::Describe(fields);
  fields("badge", _badge);
  fields("count", _count);
  fields("ad", _adIcon);
}

void HintButton::ShowCount(int hintCount) {
  const bool hasHints = hintCount > 0;
  _adIcon->SetActive(!hasHints);
  _count->node().SetActive(hasHints);
  if (hasHints) _count->SetText(std::to_string(hintCount));
}

}  // namespace game
