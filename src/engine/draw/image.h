// Fills its node's rectangle with a picture or plain white, tinted.
//
//   <Image picture="icons/star" color="@Settings_ControlColor"/>
//   <Image radius="18" color="@Settings_HeaderColor"/>                       a card, crisp at every size
//   <Image radius="18" soft="14" color="@ButtonShadowColor" target="false"/>  its shadow
//   <Image topCorners="28 28"/>                                               a sheet
#pragma once

#include <string>

#include "engine/canvas/layout_system.h"
#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace engine {

class Picture;

class Image : public Graphic, public ILayoutElement {
 public:
  enum class Form { Simple, Sliced, FilledAlong, FilledAround, Tiled };
  // Where a filled one begins.
  enum class Origin { Bottom = 0, Right = 1, Top = 2, Left = 3 };

  Image() { _isTarget = true; }
  // picture, form, keepsAspect, radius, topCorners and bottomCorners (left and right), outline, soft, flipX,
  // flipY, sliceScale, amount, origin, clockwise, crisp
  void Describe(Fields& fields) override;
  void OnFieldsChanged() override;
  void OnColoursChanged() override { MarkMesh(); }
  void BuildMesh(Mesh& mesh) override;
  Texture* GetTexture() const override;
  AskedSize Ask(Axis axis) override;  // the size of the picture, or the borders of a nine-slice

  void SetPicture(std::string name) { SetPicture(Asset<Picture>(std::move(name))); }
  void SetPicture(Asset<Picture> picture);
  void SetPicture(Picture* picture);
  Picture* GetPicture() const;
  const std::string& PictureName() const { return _asset.Name(); }  // empty for one without a name
  void SetForm(Form form);
  void SetFillAmount(float amount);  // 0..1
  float FillAmount() const { return _amount; }
  void SetOrigin(Origin origin, bool isClockwise = true);
  void SetFlip(bool x, bool y);          // before the node's rotation
  void SetSliceScale(float multiplier);  // corners of a nine-slice scale with 1 / multiplier
  void SetCrisp(bool isCrisp);           // on whole device pixels
  void SetNativeSize();

  // Canvas units, or outside a canvas the node's.
  void SetRadius(float radius);
  void SetCorners(base::Vec2 top, base::Vec2 bottom);  // left and right
  void SetOutline(float width);  // only a line of that width along the inside of the edge; 0 fills
  void SetSoftness(float blur);  // the blur of a shadow

 private:
  struct Spot;
  Spot GetSpot() const;
  void BuildSliced(Mesh& mesh, const Spot& spot, const Picture& picture) const;
  void BuildTiled(Mesh& mesh, const Spot& spot, const Picture& picture) const;
  void BuildFilledAlong(Mesh& mesh, const Spot& spot) const;
  void BuildFilledAround(Mesh& mesh, const Spot& spot) const;
  float UnitsPerPixel(const Picture& picture) const;

  Asset<Picture> _asset;
  base::Ref<Picture> _picture;
  Form _form = Form::Simple;
  Origin _origin = Origin::Top;
  bool _isClockwise = true;
  bool _keepsAspect = false;
  bool _flipX = false;
  bool _flipY = false;
  bool _isCrisp = false;
  float _amount = 1;
  float _sliceScale = 1;
  base::Vec2 _topCorners;  // left and right
  base::Vec2 _bottomCorners;
  float _outline = 0;
  float _softness = 0;
};

// A target for pointers that draws nothing.
class EmptyGraphic final : public Graphic {
 public:
  EmptyGraphic() { _isTarget = true; }
  void BuildMesh(Mesh&) override {}
  bool DrawsSomething() const override { return false; }
};

}  // namespace engine
