// Where the world is seen from. The main camera of a scene stands at the origin and shows 10 units of
// height; a second one can draw into a texture, at once or every frame.
#pragma once

#include <memory>
#include <span>

#include "engine/draw/graphic.h"

namespace engine {

class Camera final : public Component {
 public:
  void Describe(Fields& fields) override;  // halfHeight, background, isMain
  void OnEnable() override;
  void OnFieldsChanged() override;

  float HalfHeight() const { return _halfHeight; }
  void SetHalfHeight(float units);
  Colour Background() const { return _background; }
  void SetBackground(Colour colour);

 private:
  float _halfHeight = 5;
  Colour _background;
  bool _isMain = true;
};

// What a photograph shows: a square or rectangle of the world.
struct View {
  base::Vec2 centre;
  float halfHeight = 5;
  float aspect = 1;
  Colour background = Colour::Clear();
};

// Draws these subtrees into a new picture, now. The target in use before is restored.
std::shared_ptr<Picture> Photograph(Engine& engine, std::span<Node* const> subtrees, const View& view,
                                    int width = 1024, int height = 1024);

}  // namespace engine
