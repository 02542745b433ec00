// Fills the node's rectangle with a picture, multiplied by a colour. If there is no picture, fills it with
// the colour.
//
//   <Image picture="icons/star" color="@Settings_ControlColor"/>
//   <Image radius="18" color="@Settings_HeaderColor"/>                        a card with rounded corners
//   <Image radius="18" soft="14" color="@ButtonShadowColor" target="false"/>  the shadow of the card
//   <Image topCorners="28 28"/>                                               rounded upper corners
#pragma once

#include <string>

#include "engine/canvas/layout_system.h"
#include "engine/draw/graphic.h"
#include "engine/scene/fields.h"

namespace engine {

class Picture;

class Image : public Graphic, public ILayoutElement {
 public:
  enum class Form { Simple, Sliced, FilledLinearly, FilledRadially, Tiled };
  // The side where a partly filled image begins.
  enum class Origin { Bottom = 0, Right = 1, Top = 2, Left = 3 };

  Image() { _isTarget = true; }
  // Fields: picture, form, keepsAspect (shrinks the picture), crops (cuts off the parts of the picture that
  // don't fit, instead of stretching it), radius, topCorners and bottomCorners (left and right), outline,
  // soft, flipX, flipY, sliceScale, amount, origin, clockwise, crisp
  void Describe(Fields& fields) override;
  void OnFieldsChanged() override;
  void OnColoursChanged() override { InvalidateMesh(); }
  void BuildMesh(Mesh& mesh) override;
  Texture* GetTexture() const override;
  // Returns false for a picture without any width or height. Layouts hide pictures this way on some devices,
  // and the picture is never loaded there.
  bool DrawsSomething() const override;
  // Returns the size of the picture, or the size of its borders if the form is Sliced.
  RequestedSize GetRequestedSize(Axis axis) override;

  void SetPicture(std::string name) { SetPicture(Asset<Picture>(std::move(name))); }
  void SetPicture(Asset<Picture> picture);
  void SetPicture(Picture* picture);
  Picture* GetPicture() const;
  const std::string& PictureName() const { return _asset.Name(); }  // empty if the picture has no name
  void SetForm(Form form);
  void SetFillAmount(float amount);  // from 0 to 1
  float FillAmount() const { return _fillAmount; }
  void SetOrigin(Origin origin, bool isClockwise = true);
  void SetMirrored(bool isMirrored);     // mirrors the picture horizontally inside the node's rectangle
  void SetSliceScale(float multiplier);  // the borders of a sliced picture are divided by this number
  void SetCrisp(bool isCrisp);           // aligns the edges with whole pixels of the device
  void SetNativeSize();

  // These lengths are in the node's local units, like its size.
  void SetRadius(float radius);
  // In both arguments, x is the radius of the left corner, and y that of the right one.
  void SetCorners(base::Vec2 top, base::Vec2 bottom);
  void SetOutline(float width);  // draws only an outline of this width, inside the edge; 0 fills the image
  void SetSoftness(float blur);  // softens the edge like the blur of a shadow

 private:
  struct Placement;
  Placement GetPlacement() const;
  void BuildSliced(Mesh& mesh, const Placement& placement, const Picture& picture) const;
  void BuildTiled(Mesh& mesh, const Placement& placement, const Picture& picture) const;
  void BuildFilledLinearly(Mesh& mesh, const Placement& placement) const;
  void BuildFilledRadially(Mesh& mesh, const Placement& placement) const;
  float UnitsPerPixel(const Picture& picture) const;

  Asset<Picture> _asset;
  base::Ref<Picture> _picture;
  Form _form = Form::Simple;
  Origin _fillOrigin = Origin::Top;
  bool _isFilledClockwise = true;
  bool _keepsAspect = false;
  bool _crops = false;
  bool _flipX = false;
  bool _flipY = false;
  bool _isCrisp = false;
  float _fillAmount = 1;
  float _sliceScale = 1;
  base::Vec2 _topCorners;  // x is the radius of the left corner, y of the right one
  base::Vec2 _bottomCorners;
  float _outline = 0;
  float _softness = 0;
};

// Draws nothing, but touches and clicks can hit it.
class EmptyGraphic final : public Graphic {
 public:
  EmptyGraphic() { _isTarget = true; }
  void BuildMesh(Mesh&) override {}
  bool DrawsSomething() const override { return false; }
};

}  // namespace engine
