#include "menu/menu_logo.h"

namespace menu {

namespace {
constexpr float WrittenSize = 46;  // the font size of the name in the layout, before scaling
constexpr float CapitalHeight = 0.74f;
}  // namespace

void MenuLogo::Sizes::Describe(engine::Fields& fields) {
  fields("mark", Mark);
  fields("name", Name);
}

void MenuLogo::Describe(engine::Fields& fields) {
  fields("mark", _mark);
  fields("nameRoom", _nameRoom);
  fields("name", _name);
  fields("roomy", _roomy);
  fields("crowded", _crowded);
}

void MenuLogo::SetCrowded(bool isCrowded) {
  const Sizes& sizes = isCrowded ? _crowded : _roomy;
  _mark->SetPreferred({sizes.Mark.Value(), sizes.Mark.Value()});
  _nameRoom->SetPreferred({_nameRoom->Preferred().x, sizes.Name.Value() * CapitalHeight});
  _name->SetScale(sizes.Name.Value() / WrittenSize);
}

}  // namespace menu
