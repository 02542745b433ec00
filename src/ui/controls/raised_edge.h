// Makes a button look like a raised tile: the lower end of its face becomes an edge in a darker shade of the
// same colour. While the button is pressed, the face moves down onto the edge.
//
//   <VardButton graphic="#face"/>
//   <node name="face" anchors="fill">
//     <Image radius="18"/> <RaisedEdge surface="#surface" color="@RaisedEdge"/>
//   </node>
//   <node name="surface" anchors="fill"> … </node>  what is on the face, such as the label
#pragma once

#include "engine/draw/image.h"
#include "engine/motion/tween.h"
#include "engine/scene/fields.h"

namespace ui {

class RaisedEdge final : public engine::Component, public engine::IMeshModifier {
 public:
  // Fields:
  //   color    the face's colour is multiplied by this one to get the colour of the edge
  //   surface  a node that fills the button; it always covers the face without the edge
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override;
  void OnCreate() override { PlaceSurface(); }
  void OnRectChanged() override { PlaceSurface(); }
  void ModifyMesh(engine::Mesh& mesh) override;

  // Call this function also when the button gets a new colour.
  void SetPressed(bool isPressed, bool isInstant);

 private:
  float Height() const;  // of the edge, while the button isn't pressed
  base::Colour EdgeColour(const engine::Image& face) const;
  void SetDepth(float depth);
  void PlaceSurface();

  base::Colour _colour;
  base::Ref<engine::Node> _surface;
  bool _isPressed = false;
  float _depth = 0;  // how far the face has moved down, as a fraction of the edge's height
  engine::Tween _movement;
};

}  // namespace ui
