// Cameras define which part of the world is visible. The main camera always shows an area that is 10 units
// high and centred on the origin. Other cameras don't draw to the screen. They define what ui::RawImageUtils
// draws into a picture.
#pragma once

#include <memory>
#include <span>

#include "base/colour.h"
#include "engine/draw/picture.h"
#include "engine/scene/component.h"

namespace engine {

using base::Colour;
class Node;

// If there are several main cameras, the screen gets the background colour of the one that was enabled last.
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

// The part of the world to draw into a picture. Its width depends on the picture's aspect ratio.
struct View {
  base::Vec2 centre;
  float halfHeight = 5;
  Colour background = Colour::Clear();
};

// Immediately draws the subtrees into a new picture. Masks and opacity groups above the subtrees are ignored.
// Returns null if drawing isn't possible.
std::shared_ptr<Picture> DrawToPicture(Engine& engine, std::span<Node* const> subtrees, const View& view,
                                       int width = 1024, int height = 1024);

struct ScreenPart {
  std::shared_ptr<Picture> picture;  // null if drawing isn't possible
  base::Rect area;                   // the part of the world that the picture shows
};
// Draws the subtrees into a new picture, with exactly the same pixels as on the screen. The picture contains
// all screen pixels that `area` touches, so the returned area can be slightly larger.
ScreenPart DrawScreenToPicture(Engine& engine, std::span<Node* const> subtrees, const base::Rect& area,
                               Colour background);

}  // namespace engine
