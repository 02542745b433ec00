#include "game/screen/pad/hint_button.h"

namespace game {

void HintButton::Describe(engine::Fields& fields) {
  VardButton::Describe(fields);
  fields("badge", _badge);
  fields("count", _count);
  fields("ad", _adIcon);
}

void HintButton::ShowCount(int hints) {
  _adIcon->SetActive(hints <= 0);
  _count->node().SetActive(hints > 0);
  if (hints > 0) _count->SetText(std::to_string(hints));
}

}  // namespace game
