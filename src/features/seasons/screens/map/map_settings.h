// The data from which a map is built: its stages, and the appearance that the event's pack defines.
#pragma once

#include <string>
#include <vector>

#include "base/enum_names.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout.h"

namespace seasons {

enum class MapType {
  WithBackObjects = 0,  // a gradient, with scenery beside the path
  WithBackImage = 1     // one large picture
};
constexpr auto NamesOf(MapType) {
  return base::EnumNames<MapType>(
      {{MapType::WithBackObjects, "withBackObjects"}, {MapType::WithBackImage, "withBackImage"}});
}

struct MapBuildSettings {
  std::vector<int> LevelsByStage;
  std::vector<int> MedalsByIncreasing;  // numbers of the levels that earn a medal, from 1
  seasons::MapType MapType = seasons::MapType::WithBackObjects;
  void Describe(engine::Fields& fields);  // Fields: stage and medal (lists), type
};

// Scenery is given as the name of a picture or as a key of the theme.
struct MapVisualSettings {
  engine::Template BeforeStart;
  engine::Template Start;
  engine::Template Middle;
  std::vector<engine::Template> Finishes;
  engine::Template AfterFinish;
  engine::Template StageBridge;
  engine::Template Level;
  engine::Template LevelProgressBar;

  std::vector<std::string> BackgroundObjectsLeft;
  std::vector<std::string> BackgroundObjectsRight;
  std::string BackgroundBottomObject;
  std::string SingleBack;
  std::vector<std::string> MapMedals;  // the last one is repeated if there are more medals

  base::Colour GradientTop, GradientBottom;
  base::Colour BottomObjectTop, BottomObjectBottom;
  base::Colour PathColor;
  base::Colour BackColor;
  base::Colour CloudsSolidColor, CloudsTransparentColor;

  float PathMinIndent = 16;
  float PathMaxWidth = 324;
  float BridgeVerticalOffset = 30;  // how much of an unlocked bridge stays in view
  // The distance from the top of a bridge to the lowest view of the stage above it.
  float BridgeVerticalOffset2 = 100;

  void Describe(engine::Fields& fields);
};

}  // namespace seasons
