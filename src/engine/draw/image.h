// Fills its node's rectangle with a picture or plain white, tinted.
#pragma once

#include <optional>
#include <string>

#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace engine {

class Image : public Graphic {
 public:
  enum class Form { Simple, Sliced, FilledAlong, FilledAround, Tiled };
  // For Form::FilledAround.
  enum class Origin { Bottom = 0, Right = 1, Top = 2, Left = 3 };

  Image() { _isTarget = true; }
  // picture, form, keepsAspect, corners, radius, flipX, flipY, amount, origin, isClockwise, crisp, soft
  void Describe(Fields& fields) override;
  void BuildMesh(Mesh& mesh) override;
  Texture* GetTexture() const override;

  void SetPicture(std::string name) { SetPicture(Asset<Picture>(std::move(name))); }
  void SetPicture(Asset<Picture> picture);
  void SetPicture(Picture* picture);
  Picture* GetPicture() const;
  void SetForm(Form form);
  Form GetForm() const { return _form; }
  void SetFillAmount(float amount);  // 0..1
  float FillAmount() const { return _amount; }
  void SetFlip(bool x, bool y);          // before the node's rotation
  void SetSliceScale(float multiplier);  // corners of a nine-slice scale with 1 / multiplier
  // A plain image with round corners needs no picture: canvas units, crisp at every size.
  void SetRadius(float radius);
  void SetNativeSize();

 private:
  Asset<Picture> _asset;
  base::Ref<Picture> _picture;
  Form _form = Form::Simple;
  Origin _origin = Origin::Top;
  bool _isClockwise = true;
  bool _keepsAspect = false;
  bool _flipX = false;
  bool _flipY = false;
  bool _isCrisp = false;  // put on whole device pixels
  float _amount = 1;
  float _sliceScale = 1;
  float _radius = 0;
  base::Insets _radii;  // top left, top right, bottom left, bottom right when they differ
  float _blur = 0;      // a soft edge of that width: shadows
  float _outline = 0;   // only a line of that width along the edge
};

// A target for pointers that draws nothing.
class EmptyGraphic final : public Graphic {
 public:
  EmptyGraphic() { _isTarget = true; }
  void BuildMesh(Mesh&) override {}
  bool DrawsSomething() const override { return false; }
};

}  // namespace engine
