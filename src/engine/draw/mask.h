// Clips drawing and touches to the node's rectangle, to a rectangle with rounded corners, or to the shape of
// a picture. Masks can be rotated, nested and inverted, and rectangles can fade out towards their border. A
// mask applies to everything below its node, but not to graphics on the node itself. To apply it to another
// subtree instead, call ClipSubtree.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace engine {

class Picture;

class Mask final : public Component {
 public:
  void Describe(Fields& fields) override;  // Fields: radius, soft, picture, inverted
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

  void SetRadius(float radius);
  float Radius() const { return _radius; }
  // Sets how far from its border the mask starts to fade out. This has no effect on masks with a picture.
  // Touches reach what is at least half visible.
  void SetSoftness(float softness);
  float Softness() const { return _softness; }
  void SetInverted(bool isInverted);
  bool IsInverted() const { return _isInverted; }
  void SetPicture(Picture* picture);
  Picture* GetPicture() const;
  // Clips `subtree` instead of the mask's own descendants. Null restores the normal behaviour.
  void ClipSubtree(Node* subtree);
  Node* ClippedSubtree() const { return _clippedSubtree.Get(); }

  bool Shows(base::Vec2 world) const;

 private:
  float _radius = 0;
  float _softness = 0;
  bool _isInverted = false;
  Asset<Picture> _asset;
  base::Ref<Picture> _picture;
  base::Ref<Node> _clippedSubtree;
};

}  // namespace engine
