// Where the world is seen from. The main camera of a scene stands at the origin and shows 10 units of height.
// Another one draws nothing by itself: it says what a photograph shows, see ui::RawImageUtils.
#pragma once

#include <memory>
#include <span>

#include "base/colour.h"
#include "engine/draw/picture.h"
#include "engine/scene/component.h"

namespace engine {

using base::Colour;
class Node;

// The newest main camera colours the ground that everything stands on.
class Camera final : public Component {
 public:
  void Describe(Fields& fields) override;  // halfHeight, background, isMain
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

// What a photograph shows: a rectangle of the world, as wide as the picture's proportions ask.
struct View {
  base::Vec2 centre;
  float halfHeight = 5;
  Colour background = Colour::Clear();
};

// Draws these subtrees into a new picture, now. They are shown as they are in themselves: no mask or opacity
// from above them counts. None where nothing can be drawn.
std::shared_ptr<Picture> Photograph(Engine& engine, std::span<Node* const> subtrees, const View& view,
                                    int width = 1024, int height = 1024);

struct ScreenPart {
  std::shared_ptr<Picture> picture;  // none where nothing can be drawn
  base::Rect area;                   // that it shows, in the world
};
// The same with the very pixels that the subtrees have on the screen, as many as `area` touches. Shown in its
// own area the picture can't be told from them.
ScreenPart PhotographScreen(Engine& engine, std::span<Node* const> subtrees, const base::Rect& area,
                            Colour background);

}  // namespace engine
