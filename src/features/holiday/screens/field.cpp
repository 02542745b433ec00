#include "features/holiday/screens/field.h"

#include "core/device/screen_utils.h"
#include "engine/draw/picture.h"
#include "engine/scene/node.h"

namespace holiday {

namespace {
base::Vec2 GetPictureSize(const engine::Image& image) {
  const engine::Picture* picture = image.GetPicture();
  return picture ? picture->NativeSize() : base::Vec2{};
}
}  // namespace

void EventPreparationField::Describe(engine::Fields& fields) {
  fields("centre", _centre);
  fields("left", _left);
  fields("right", _right);
}

void EventPreparationField::Init(const EventPreparationFieldSettings& settings,
                                 const EventPreparationFieldTabletSettings& sides) {
  _landscapeSize = settings.LandscapeSize;
  _centre->SetPicture(settings.Background);
  _left->SetPicture(sides.LeftSide);
  _right->SetPicture(sides.RightSide);
  // The sides are shown only if there are pictures for both.
  for (const auto& side : {_left, _right})
    side->node().SetActive(!sides.LeftSide.empty() && !sides.RightSide.empty());
  ConfigureFieldLayout();
}

void EventPreparationField::SetMaterial(const std::shared_ptr<engine::Material>& material) {
  for (const auto& image : {_centre, _left, _right}) image->SetMaterial(material);
}

void EventPreparationField::ConfigureFieldLayout() {
  const base::Vec2 backgroundSize = core::ScreenUtils::IsTablet() ? _landscapeSize : GetPictureSize(*_centre);
  _scale = CalculateCoveringScale(backgroundSize, node().Size());
  for (const auto& image : {_centre, _left, _right})
    image->node().SetSize(base::Vec2{GetPictureSize(*image).x, _landscapeSize.y} * _scale);
  _left->node().SetX(-CentreSize().x / 2);
  _right->node().SetX(CentreSize().x / 2);
  LayoutChanged.Invoke();
}

}  // namespace holiday
