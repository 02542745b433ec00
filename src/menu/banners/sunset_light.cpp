/*
 * Repaints the light upper vertices of a banner's mesh towards the menu's sky colour. The theme
 * callback stores that colour in _sky and then invalidates the mesh, and ModifyMesh reads it. A
 * clear _sky means that the mesh stays untouched.
 */
#include "menu/banners/sunset_light.h"

#include "core/services/project_context.h"
#include "ui/themes/game_theme_manager.h"

namespace menu {

namespace {
constexpr float Strength = 0.75f;

base::Colour FromRgba8(std::uint32_t rgba) {
  // Red is in the lowest byte, and >> binds tighter than &.
  const auto channel = [rgba](int shift) { return static_cast<float>(rgba >> shift & 255) / 255; };
  return {channel(0), channel(8), channel(16), channel(24)};
}

bool IsLight(base::Colour colour) {
  constexpr float LeastBrightness = 0.65f;
  // For example, (0.5, 0.8, 0.6) gives 0.69 and counts as light.
  return 0.3f * colour.r + 0.6f * colour.g + 0.1f * colour.b > LeastBrightness;
}
}  // namespace

void SunsetLight::OnCreate() {
  ui::FollowTheme(*this, [this](const ui::Palette& palette) {
    const auto theme = core::ProjectContext::Get<ui::GameThemeManager>().CurrentTheme();
    _sky = theme == ui::ThemeState::Color ? palette.MenuSkyTop : base::Colour::Clear();
    node().Get<engine::Graphic>()->InvalidateMesh();
  });
}

void SunsetLight::ModifyMesh(engine::Mesh& mesh) {
  if (_sky == base::Colour::Clear()) return;
  const float middle = node().LocalRect().Center().y;
  for (engine::Vertex& vertex : mesh.vertices) {
    const base::Colour colour = FromRgba8(vertex.colour);
    if (vertex.position.y > middle && IsLight(colour)) vertex.colour = Lerp(colour, _sky, Strength).ToRgba8();
  }
}

}  // namespace menu
