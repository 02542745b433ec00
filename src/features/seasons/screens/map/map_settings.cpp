#include "features/seasons/screens/map/map_settings.h"

namespace seasons {

void MapBuildSettings::Describe(engine::Fields& fields) {
  fields("stage", LevelsByStage);
  fields("medal", MedalsByIncreasing);
  fields("type", MapType);
}

void MapVisualSettings::Describe(engine::Fields& fields) {
  fields("beforeStart", BeforeStart);
  fields("start", Start);
  fields("middle", Middle);
  fields("finish", FinishPieces);
  fields("afterFinish", AfterFinish);
  fields("stageBridge", StageBridge);
  fields("level", Level);
  fields("levelProgressBar", LevelProgressBar);
  fields("left", BackgroundObjectsLeft);
  fields("right", BackgroundObjectsRight);
  fields("bottomObject", BackgroundBottomObject);
  fields("singleBack", SingleBack);
  fields("medal", MapMedals);
  fields("gradientTop", GradientTop);
  fields("gradientBottom", GradientBottom);
  fields("bottomObjectTop", BottomObjectTop);
  fields("bottomObjectBottom", BottomObjectBottom);
  fields("pathColor", PathColor);
  fields("backColor", BackColor);
  fields("cloudsSolidColor", CloudsSolidColor);
  fields("cloudsTransparentColor", CloudsTransparentColor);
  fields("pathMinIndent", PathMinIndent);
  fields("pathMaxWidth", PathMaxWidth);
  fields("bridgeVerticalOffset", BridgeVerticalOffset);
  fields("bridgeVerticalOffset2", BridgeVerticalOffset2);
}

}  // namespace seasons
