// In the theme Color, gives the upper end of a banner's gradient the colour of the menu's evening sky. Events
// have no colours of their own for this theme. Dark banners stay as they are, because the text on them is
// white.
//
//   <Image/> <Gradient …/> <SunsetLight/>
#pragma once

#include "engine/draw/graphic.h"

namespace menu {

class SunsetLight final : public engine::Component, public engine::IMeshModifier {
 public:
  void OnCreate() override;
  void ModifyMesh(engine::Mesh& mesh) override;

 private:
  base::Colour _sky = base::Colour::Clear();  // transparent in the other themes
};

}  // namespace menu
