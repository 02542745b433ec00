// What a map is built from: its stages, and the look that its pack gives it.
#pragma once

#include <string>
#include <vector>

#include "base/enum_names.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout.h"

namespace seasons {

enum class MapType {
  WithBackObjects = 0,  // a gradient, and scenery beside the path
  WithBackImage = 1     // one picture
};
constexpr auto NamesOf(MapType) {
  return base::EnumNames<MapType>(
      {{MapType::WithBackObjects, "withBackObjects"}, {MapType::WithBackImage, "withBackImage"}});
}

struct MapBuildSettings {
  std::vector<int> LevelsByStage;
  std::vector<int> MedalsByIncreasing;  // numbers of levels, from 1
  seasons::MapType MapType = seasons::MapType::WithBackObjects;
  void Describe(engine::Fields& fields);  // stage and medal (lists), type
};

// Scenery is named by its picture, or by the theme's key for one.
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
  std::vector<std::string> MapMedals;  // the last one stands for all further ones

  base::Colour GradientTop, GradientBottom;
  base::Colour BottomObjectTop, BottomObjectBottom;
  base::Colour PathColor;
  base::Colour BackColor;
  base::Colour CloudsSolidColor, CloudsTransparentColor;

  float PathMinIndent = 16;
  float PathMaxWidth = 324;
  float BridgeVerticalOffset = 30;    // how much of an opened bridge stays in view
  float BridgeVerticalOffset2 = 100;  // how far above its bridge the view of a stage begins

  void Describe(engine::Fields& fields);
};

}  // namespace seasons
