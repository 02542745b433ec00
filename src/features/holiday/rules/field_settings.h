// The scene as the resources pack describes it. Lengths are units of the background's picture.
#pragma once

#include <functional>

#include "base/colour.h"
#include "base/enum_names.h"
#include "base/geometry.h"
#include "features/holiday/rules/balance.h"

namespace engine {
class Fields;
}

namespace holiday {

enum class SizeType { Original = 0, FullField = 1, FullFieldLandscape = 2, FullScreen = 3 };
constexpr auto NamesOf(SizeType) {
  using enum SizeType;
  return base::EnumNames<SizeType>({{Original, "original"},
                                    {FullField, "fullField"},
                                    {FullFieldLandscape, "fullFieldLandscape"},
                                    {FullScreen, "fullScreen"}});
}

// An object blinks in where a trail has flown to; a light fades in with the lighting.
enum class AnimationType { Object = 0, Lighting = 1 };
constexpr auto NamesOf(AnimationType) {
  return base::EnumNames<AnimationType>(
      {{AnimationType::Object, "object"}, {AnimationType::Lighting, "lighting"}});
}

enum class LightingOverlayType { Multiply = 0, Overlay = 1 };
constexpr auto NamesOf(LightingOverlayType) {
  return base::EnumNames<LightingOverlayType>(
      {{LightingOverlayType::Multiply, "multiply"}, {LightingOverlayType::Overlay, "overlay"}});
}

struct EventPreparationItemSettings {
  std::string Id;
  std::string Picture;
  base::Vec2 Position;  // of its lower left corner, from that of the landscape
  int SortingIndex = 0;
  base::Colour Color;
  AnimationType Animation = AnimationType::Object;
  SizeType Size = SizeType::Original;

  void Describe(engine::Fields& fields);  // id, picture, position, order, color, animation, size
};

// Tints the background, and the items whose sorting index is below its own.
struct EventPreparationLightingSettings {
  std::string Id;
  int SortingIndex = 0;
  LightingOverlayType Type = LightingOverlayType::Multiply;
  base::Colour Color = base::Colour::Clear();

  void Describe(engine::Fields& fields);  // id, order, type, color
};

using HasPicture = std::function<bool(const std::string& name)>;

struct EventPreparationFieldSettings {
  static constexpr std::string_view RecordName = "EventPreparationFieldSettings";
  std::string Background;
  base::Vec2 LandscapeSize;  // of the background with its sides
  std::vector<EventPreparationItemSettings> Items;
  std::vector<EventPreparationLightingSettings> Lighting;

  void Describe(engine::Fields& fields);  // background, landscapeSize; lists: item, lighting
  ItemIds AllIds() const;
  std::string FaultsOf(const HasPicture& hasPicture) const;  // as reported; empty when there are none
};

struct EventPreparationFieldTabletSettings {
  static constexpr std::string_view RecordName = "EventPreparationFieldTabletSettings";
  std::string LeftSide;
  std::string RightSide;

  void Describe(engine::Fields& fields);  // left, right
  std::string FaultsOf(const HasPicture& hasPicture) const;
};

// Canvas units for one of the picture's, so that `picture` covers `field`.
float CoveringScale(base::Vec2 picture, base::Vec2 field);

}  // namespace holiday
