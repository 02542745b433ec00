#include "features/holiday/rules/field_settings.h"

#include "base/text_list.h"
#include "engine/scene/fields.h"

namespace holiday {

namespace {
std::string FindItemErrors(const EventPreparationItemSettings& item, const HasPicture& hasPicture) {
  base::TextList errors('_');
  errors.AddIf(item.Id.empty(), "id");
  errors.AddIf(!hasPicture(item.Picture), "sprite");
  errors.AddIf(item.Position.x < 0, "pos_x");
  errors.AddIf(item.Position.y < 0, "pos_y");
  return errors.Text();
}

// Reports each of `others` that has the same id or sorting index as `element`. These must be unique among all
// items and lighting effects.
template <class Element, class Other>
void AddDuplicateErrors(base::TextList& errors, const std::string& prefix, const Element& element,
                        const std::vector<Other>& others, std::size_t firstIndex) {
  for (std::size_t i = firstIndex; i < others.size(); ++i) {
    errors.AddIf(others[i].Id == element.Id, "{0}_{1}_id", prefix, i);
    errors.AddIf(others[i].SortingIndex == element.SortingIndex, "{0}_{1}_sort", prefix, i);
  }
}

void AddItemErrors(base::TextList& errors, const EventPreparationFieldSettings& field, std::size_t index,
                   const HasPicture& hasPicture) {
  const EventPreparationItemSettings& item = field.Items[index];
  const std::string itemErrors = FindItemErrors(item, hasPicture);
  errors.AddWithPrefix(base::Format("item_{0}_", index), itemErrors);
  if (!itemErrors.empty()) return;
  const std::size_t nextItem = index + 1, firstLighting = 0;
  AddDuplicateErrors(errors, base::Format("item_{0}_same", index), item, field.Items, nextItem);
  AddDuplicateErrors(errors, base::Format("item_{0}_same_lighting", index), item, field.Lighting,
                     firstLighting);
}

void AddLightingErrors(base::TextList& errors, const EventPreparationFieldSettings& field,
                       std::size_t index) {
  const EventPreparationLightingSettings& lighting = field.Lighting[index];
  errors.AddIf(lighting.Id.empty(), "lighting_{0}_id", index);
  if (lighting.Id.empty()) return;
  const std::size_t nextLighting = index + 1;
  AddDuplicateErrors(errors, base::Format("lighting_{0}_same", index), lighting, field.Lighting,
                     nextLighting);
}
}  // namespace

void EventPreparationItemSettings::Describe(engine::Fields& fields) {
  fields("id", Id);
  fields("picture", Picture);
  fields("position", Position);
  fields("order", SortingIndex);
  fields("color", Color);
  fields("animation", Animation);
  fields("size", Size);
}

void EventPreparationLightingSettings::Describe(engine::Fields& fields) {
  fields("id", Id);
  fields("order", SortingIndex);
  fields("type", Type);
  fields("color", Color);
}

void EventPreparationFieldSettings::Describe(engine::Fields& fields) {
  fields("background", Background);
  fields("landscapeSize", LandscapeSize);
  fields("item", Items);
  fields("lighting", Lighting);
}

ItemIds EventPreparationFieldSettings::AllIds() const {
  ItemIds ids;
  for (const auto& item : Items) ids.push_back(item.Id);
  for (const auto& lighting : Lighting) ids.push_back(lighting.Id);
  return ids;
}

std::string EventPreparationFieldSettings::FindErrors(const HasPicture& hasPicture) const {
  base::TextList errors;
  errors.AddIf(!hasPicture(Background), "sprite_center_null");
  errors.AddIf(Items.empty(), "items_empty");
  if (Items.empty()) return errors.Text();
  for (std::size_t i = 0; i < Items.size(); ++i) AddItemErrors(errors, *this, i, hasPicture);
  for (std::size_t i = 0; i < Lighting.size(); ++i) AddLightingErrors(errors, *this, i);
  return errors.Text();
}

void EventPreparationFieldTabletSettings::Describe(engine::Fields& fields) {
  fields("left", LeftSide);
  fields("right", RightSide);
}

std::string EventPreparationFieldTabletSettings::FindErrors(const HasPicture& hasPicture) const {
  base::TextList errors;
  errors.AddIf(!hasPicture(LeftSide), "sprite_left_null");
  errors.AddIf(!hasPicture(RightSide), "sprite_right_null");
  return errors.Text();
}

float CalculateCoveringScale(base::Vec2 pictureSize, base::Vec2 fieldSize) {
  if (pictureSize.x <= 0 || pictureSize.y <= 0) return 1;
  return std::max(fieldSize.x / pictureSize.x, fieldSize.y / pictureSize.y);
}

}  // namespace holiday
