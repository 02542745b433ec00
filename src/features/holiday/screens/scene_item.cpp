#include "features/holiday/screens/scene_item.h"

#include "engine/draw/picture.h"
#include "engine/motion/animate.h"
#include "features/holiday/screens/field.h"

namespace holiday {

namespace {
constexpr float ItemAppearDuration = 0.4f;
constexpr int BlinkSteps = 5;
}  // namespace

void EventPreparationItem::Describe(engine::Fields& fields) {
  fields("image", _image);
}

void EventPreparationItem::Init(const EventPreparationItemSettings& settings) {
  _settings = settings;
  node().SetName(settings.Id);
  _image->SetPicture(settings.Picture);
  ResetColor();
}

base::Vec2 EventPreparationItem::PictureSize() const {
  const engine::Picture* picture = _image->GetPicture();
  return picture ? picture->NativeSize() : base::Vec2{};
}

base::Vec2 EventPreparationItem::WorldCentre() const {
  const base::Rect rect = node().LocalRect();
  return node().WorldTransform().Apply(rect.Min() + rect.Size() * 0.5f);
}

void EventPreparationItem::PlaceInField(const EventPreparationField& field) {
  if (_settings.Size == SizeType::FullField) return node().SetSizeDelta(field.CentreSize());
  if (_settings.Size == SizeType::FullFieldLandscape) return node().SetSizeDelta(field.LandscapeSize());
  if (_settings.Size == SizeType::FullScreen) return node().SetSizeDelta(field.node().Size());
  node().SetAnchors({{0, 0}, {0, 0}});
  node().SetPivot({0, 0});
  node().SetSizeDelta(PictureSize() * field.BgScaleFactor());
  node().SetPosition(_settings.Position * field.BgScaleFactor());
}

engine::Tween EventPreparationItem::CreateColourTween(Visibility endState, float seconds) {
  const base::Colour shownColour = _settings.Color;
  const bool appears = endState == Visibility::Shown;
  return engine::ColourTo(*_image, appears ? shownColour : shownColour.WithAlpha(0), seconds)
      .SetEase(engine::Ease::OutSine)
      .OnStart([this, startAlpha = appears ? 0 : shownColour.a] { _image->SetAlpha(startAlpha); });
}

engine::Tween EventPreparationItem::CreateBlinkTween(Visibility endState) {
  const Visibility oppositeState = endState == Visibility::Shown ? Visibility::Hidden : Visibility::Shown;
  engine::Sequence animation = engine::MakeSequence(*this);
  for (int step = 0; step < BlinkSteps; ++step)
    animation.Append(CreateColourTween(step % 2 == 0 ? endState : oppositeState, ItemAppearDuration));
  return animation;
}

engine::Tween EventPreparationItem::CreateFadeTween(Visibility end) {
  return CreateColourTween(end, LightingAppearDuration).SetDelay(LightingAppearDelay);
}

engine::Tween EventPreparationItem::GetReplaceTween() {
  return IsLightSource() ? CreateFadeTween(Visibility::Shown)
                         : CreateColourTween(Visibility::Shown, ItemAppearDuration);
}

}  // namespace holiday
