#include "ui/popups/pack_landscape.h"

#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace ui {

void PackLandscape::Describe(engine::Fields& fields) {
  fields("light", _light);
  fields("ground", _ground);
}

void PackLandscape::OnCreate() {
  const engine::Node* landscape = node().Find("landscape");
  if (!landscape) return;
  const auto& image = *landscape->Get<engine::Image>();
  _ground->SetPicture(image.PictureName());
  _light->SetColour(image.GetColour());
  _light->SetThemeColours(image.GetThemeColours());
}

}  // namespace ui
