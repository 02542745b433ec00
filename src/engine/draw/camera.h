// Cameras describe which part of the world is visible. The main camera always shows 10 units of height around
// the origin. Other cameras draw nothing themselves: they describe the content of a picture, see
// ui::RawImageUtils.
#pragma once

#include <memory>
#include <span>

#include "base/colour.h"
#include "engine/draw/picture.h"
#include "engine/scene/component.h"

namespace engine {

using base::Colour;
class Node;

// If there are several main cameras, the one that was enabled last determines the background colour of the
// screen.
class Camera final : public Component {
 public:
  void Describe(Fields& fields) override;  // Fields: halfHeight, background, isMain
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

  bool IsMain() const { return _isMain; }
  float HalfHeight() const { return _halfHeight; }
  Colour Background() const { return _background; }
  void SetBackground(Colour colour);

 private:
  float _halfHeight = 5;
  Colour _background;
  bool _isMain = true;
};

// The part of the world that a picture shows. Its width follows from the proportions of the picture.
struct View {
  base::Vec2 centre;
  float halfHeight = 5;
  Colour background = Colour::Clear();
};

// Draws the subtrees into a new picture immediately. Masks and opacity groups above them are ignored. Returns
// null if nothing can be drawn.
std::shared_ptr<Picture> Photograph(Engine& engine, std::span<Node* const> subtrees, const View& view,
                                    int width = 1024, int height = 1024);

struct ScreenPart {
  std::shared_ptr<Picture> picture;  // null if nothing can be drawn
  base::Rect area;                   // the part of the world that the picture shows
};
// Draws the subtrees into a new picture with exactly the same pixels as on the screen. The picture contains
// all pixels that `area` touches. If it is shown in the returned area, it looks the same as the subtrees.
ScreenPart PhotographScreen(Engine& engine, std::span<Node* const> subtrees, const base::Rect& area,
                            Colour background);

}  // namespace engine
