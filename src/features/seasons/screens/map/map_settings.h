// Settings for building a map: its stages, medals and appearance.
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
  std::vector<int> MedalsByIncreasing;  // 1-based numbers of the levels that earn a medal
  seasons::MapType MapType = seasons::MapType::WithBackObjects;
  void Describe(engine::Fields& fields);  // Fields: stage and medal (lists), type
};

// The appearance of a map. Scenery is listed by picture name or by theme key.
struct MapVisualSettings {
  engine::Template BeforeStart;
  engine::Template Start;
  engine::Template Middle;
  std::vector<engine::Template> FinishPieces;
  engine::Template AfterFinish;
  engine::Template StageBridge;
  engine::Template Level;
  engine::Template LevelProgressBar;

  std::vector<std::string> BackgroundObjectsLeft;
  std::vector<std::string> BackgroundObjectsRight;
  std::string BackgroundBottomObject;
  std::string SingleBack;              // the picture of MapType::WithBackImage
  std::vector<std::string> MapMedals;  // the last one is repeated if there are more medals

  base::Colour GradientTop, GradientBottom;
  base::Colour BottomObjectTop, BottomObjectBottom;
  base::Colour PathColor;
  base::Colour BackColor;
  base::Colour CloudsSolidColor, CloudsTransparentColor;

  float PathMinIndent = 16;  // margin on each side of the path
  float PathMaxWidth = 324;
  float BridgeVerticalOffset = 30;  // how much of a bridge stays in view after it has been unlocked
  // Distance from the top of a bridge to the beginning of the next stage. When the map scrolls to a level, it
  // shows only the level's own stage, unless the stage is smaller than the screen.
  float BridgeVerticalOffset2 = 100;

  void Describe(engine::Fields& fields);
};

}  // namespace seasons
