// Clips what is drawn and what is hit: its node's rectangle, a rounded one, or a picture's shape. May turn,
// nest and be inverted. It clips all below its node, or instead a subtree elsewhere that is given to it. The
// graphics of its own node stay whole.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace engine {

class Picture;

class Mask final : public Component {
 public:
  void Describe(Fields& fields) override;  // radius, picture, inverted
  void OnEnable() override;
  void OnDisable() override;
  void OnFieldsChanged() override;

  void SetRadius(float radius);
  float Radius() const { return _radius; }
  void SetInverted(bool isInverted);
  bool IsInverted() const { return _isInverted; }
  void SetPicture(Picture* picture);
  Picture* GetPicture() const;
  // The game window's mask clips the board, which lives in another scene.
  void Clip(Node* elsewhere);
  Node* Elsewhere() const { return _elsewhere.Get(); }

  bool Shows(base::Vec2 world) const;

 private:
  float _radius = 0;
  bool _isInverted = false;
  Asset<Picture> _asset;
  base::Ref<Picture> _picture;
  base::Ref<Node> _elsewhere;
};

}  // namespace engine
