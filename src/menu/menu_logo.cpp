/*
 * Fits the picture and the name of the logo to the space that the menu leaves. Resize picks one of
 * three sets of sizes and keeps a pointer to it. ApplySizes reads the values from that set, so a
 * change of orientation can apply the same choice again without asking what the menu shows.
 */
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
  fields("roomy", _roomySizes);
  fields("crowded", _crowdedSizes);
  fields("full", _fullSizes);
}

void MenuLogo::Resize(bool hasBanners, bool hasSavedLevel) {
  // A saved level matters only if there are banners. Without them, the roomy sizes are used in
  // both cases.
  const LogoSizes& sizesWithBanners = hasSavedLevel ? _fullSizes : _crowdedSizes;
  _sizes = hasBanners ? &sizesWithBanners : &_roomySizes;
  ApplySizes();
}

void MenuLogo::ApplySizes() {
  const float markSize = _sizes->Mark.Value(), fontSize = _sizes->Name.Value();
  _mark->SetPreferred({markSize, markSize});
  // Only the height follows the font size, and the width stays as it was. At font size 46, the
  // height is 46 * 0.74 = 34.04 and the scale below is 1.
  _nameSpace->SetPreferred({_nameSpace->Preferred().x, fontSize * CapitalHeightPerFontSize});
  _name->SetScale(fontSize / LayoutFontSize);
}

}  // namespace menu
