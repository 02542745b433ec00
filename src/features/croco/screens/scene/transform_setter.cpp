#include "features/croco/screens/scene/transform_setter.h"

#include <algorithm>

namespace croco {

void CrocoQuestRectTransformSetter::Variant::Describe(engine::Fields& fields) {
  fields("key", Key);
  fields("setsSize", ChangesSize);
  fields("size", SizeDelta);
  fields("setsPosition", ChangesPosition);
  fields("position", AnchoredPosition);
  fields("setsScale", ChangesScale);
  fields("scale", Scale);
}

void CrocoQuestRectTransformSetter::Describe(engine::Fields& fields) {
  fields("variant", _variants);
}

void CrocoQuestRectTransformSetter::SetVariant(std::string_view key) {
  const auto variant = std::ranges::find(_variants, key, &Variant::Key);
  if (variant == _variants.end()) return;
  if (variant->ChangesSize) node().SetSizeDelta(variant->SizeDelta);
  if (variant->ChangesPosition) node().SetPosition(variant->AnchoredPosition);
  if (variant->ChangesScale) node().SetScale(variant->Scale);
}

}  // namespace croco
