// Describes the scene that the player decorates in the holiday event. It is defined in the resource pack.
// Lengths are in units of the background picture.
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

// How an item appears. Objects blink after a trail of particles has reached them, or just fade in if they
// replace other items. Lights fade in together with the scene's lighting.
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
  base::Vec2 Position;  // lower left corner, relative to the landscape's lower left corner
  int SortingIndex = 0;
  base::Colour Color;
  AnimationType Animation = AnimationType::Object;
  SizeType Size = SizeType::Original;

  void Describe(engine::Fields& fields);  // Fields: id, picture, position, order, color, animation, size
};

// A lighting effect, which tints the background and all items with a lower sorting index.
struct EventPreparationLightingSettings {
  std::string Id;
  int SortingIndex = 0;
  LightingOverlayType Type = LightingOverlayType::Multiply;
  base::Colour Color = base::Colour::Clear();

  void Describe(engine::Fields& fields);  // Fields: id, order, type, color
};

using HasPicture = std::function<bool(const std::string& name)>;

struct EventPreparationFieldSettings {
  static constexpr std::string_view RecordName = "EventPreparationFieldSettings";
  std::string Background;
  base::Vec2 LandscapeSize;  // size of the background including its sides
  std::vector<EventPreparationItemSettings> Items;
  std::vector<EventPreparationLightingSettings> Lighting;

  void Describe(engine::Fields& fields);  // Fields: background, landscapeSize, item and lighting (lists)
  ItemIds AllIds() const;
  std::string FindErrors(const HasPicture& hasPicture) const;  // empty if there are no errors
};

struct EventPreparationFieldTabletSettings {
  static constexpr std::string_view RecordName = "EventPreparationFieldTabletSettings";
  std::string LeftSide;
  std::string RightSide;

  void Describe(engine::Fields& fields);  // Fields: left, right
  std::string FindErrors(const HasPicture& hasPicture) const;
};

// Returns the scale at which a picture of size `pictureSize` covers the area `fieldSize`.
float CalculateCoveringScale(base::Vec2 pictureSize, base::Vec2 fieldSize);

}  // namespace holiday
