#include "menu/menu_logo.h"

namespace menu {

namespace {
constexpr float LayoutFontSize = 46;  // the font size of the name in the layout, before scaling
constexpr float CapitalHeightPerFontSize = 0.74f;
}  // namespace

void MenuLogo::LogoSizes::Describe(engine::Fields& fields) {
  fields("mark", Mark);
  fields("name", Name);
}

void MenuLogo::Describe(engine::Fields& fields) {
  fields("mark", _mark);
  fields("nameRoom", _nameSpace);
  fields("name", _name);
  fields("roomy", _sizesWithoutBanners);
  fields("crowded", _sizesWithBanners);
}

void MenuLogo::SetHasBanners(bool hasBanners) {
  _hasBanners = hasBanners;
  const LogoSizes& sizes = hasBanners ? _sizesWithBanners : _sizesWithoutBanners;
  _mark->SetPreferred({sizes.Mark.Value(), sizes.Mark.Value()});
  _nameSpace->SetPreferred({_nameSpace->Preferred().x, sizes.Name.Value() * CapitalHeightPerFontSize});
  _name->SetScale(sizes.Name.Value() / LayoutFontSize);
}

}  // namespace menu
