#include "features/holiday/rules/field_settings.h"

#include "base/text_list.h"
#include "engine/scene/fields.h"

namespace holiday {

namespace {
std::string FaultsOfItem(const EventPreparationItemSettings& item, const HasPicture& hasPicture) {
  base::TextList faults('_');
  faults.AddIf(item.Id.empty(), "id");
  faults.AddIf(!hasPicture(item.Picture), "sprite");
  faults.AddIf(item.Position.x < 0, "pos_x");
  faults.AddIf(item.Position.y < 0, "pos_y");
  return faults.Text();
}

// Items and lightings share their ids and their sorting indices.
template <class One, class Other>
void CheckTwins(base::TextList& faults, const std::string& prefix, const One& one,
                const std::vector<Other>& others, std::size_t first) {
  for (std::size_t i = first; i < others.size(); ++i) {
    faults.AddIf(others[i].Id == one.Id, "{0}_{1}_id", prefix, i);
    faults.AddIf(others[i].SortingIndex == one.SortingIndex, "{0}_{1}_sort", prefix, i);
  }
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

std::string EventPreparationFieldSettings::FaultsOf(const HasPicture& hasPicture) const {
  base::TextList faults;
  faults.AddIf(!hasPicture(Background), "sprite_center_null");
  faults.AddIf(Items.empty(), "items_empty");
  if (Items.empty()) return faults.Text();
  for (std::size_t i = 0; i < Items.size(); ++i) {
    const std::string own = FaultsOfItem(Items[i], hasPicture);
    faults.AddOfPart(base::Format("item_{0}_", i), own);
    if (!own.empty()) continue;
    CheckTwins(faults, base::Format("item_{0}_same", i), Items[i], Items, i + 1);
    CheckTwins(faults, base::Format("item_{0}_same_lighting", i), Items[i], Lighting, 0);
  }
  for (std::size_t i = 0; i < Lighting.size(); ++i) {
    faults.AddIf(Lighting[i].Id.empty(), "lighting_{0}_id", i);
    if (!Lighting[i].Id.empty())
      CheckTwins(faults, base::Format("lighting_{0}_same", i), Lighting[i], Lighting, i + 1);
  }
  return faults.Text();
}

void EventPreparationFieldTabletSettings::Describe(engine::Fields& fields) {
  fields("left", LeftSide);
  fields("right", RightSide);
}

std::string EventPreparationFieldTabletSettings::FaultsOf(const HasPicture& hasPicture) const {
  base::TextList faults;
  faults.AddIf(!hasPicture(LeftSide), "sprite_left_null");
  faults.AddIf(!hasPicture(RightSide), "sprite_right_null");
  return faults.Text();
}

float CoveringScale(base::Vec2 picture, base::Vec2 field) {
  if (picture.x <= 0 || picture.y <= 0) return 1;
  return std::max(field.x / picture.x, field.y / picture.y);
}

}  // namespace holiday
