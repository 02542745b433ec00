#include "menu/win/win_game_field.h"

#include "engine/motion/animate.h"
#include "engine/scene/node.h"

namespace menu {

namespace {
constexpr float FadeAnimationDuration = 0.1f;
}

void WinGameField::Init(engine::Node& fieldParent, engine::Picture& sprite) {
  _fieldSprite->SetPicture(&sprite);
  AttachInParent(fieldParent);
}

void WinGameField::AttachInParent(engine::Node& parent) {
  node().SetParent(&parent);
  node().SetAnchors({{0, 0}, {1, 1}});
  node().SetLowerLeftOffset({});
  node().SetUpperRightOffset({});
  _fieldSprite->SetMirrored(parent.WorldTransform().Determinant() < 0);
}

void WinGameField::Show(bool playAnimation) {
  node().SetActive(true);
  if (playAnimation) engine::FadeTo(*_fieldSprite, 1, FadeAnimationDuration).From(0.0f);
}

void WinGameField::Hide(bool playAnimation) {
  if (!playAnimation) return node().SetActive(false);
  engine::FadeTo(*_fieldSprite, 0, FadeAnimationDuration).From(1.0f);
  After(FadeAnimationDuration, [this] { node().SetActive(false); });
}

}  // namespace menu
