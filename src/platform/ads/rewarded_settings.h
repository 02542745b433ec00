// The rewards that players can get for watching a video. They are read from assets/config/rewarded*.xml.
#pragma once

#include "engine/scene/fields.h"
#include "engine/scene/layout.h"

namespace engine {
class Picture;
}

namespace platform {

struct RewardedItem {
  std::string Key;        // the name that is passed to GetReward()
  std::string Placement;  // for the advertising module; by default, the same as Key
  int CountRewards = 1;
  // The reward is free after this many failed attempts; −1 means never.
  int FreeAfter = -1;
  bool ShowPopup = false;  // whether a popup offers the video first

  // The popup shows CustomContent if it is set, otherwise a picture if `IsGraphicPopup` is true, and
  // otherwise the description.
  std::string TitleKey;
  std::string DescriptionLocalizationKey;
  engine::Template CustomContent;
  bool IsGraphicPopup = false;
  bool WithCounter = false;  // the picture also shows the number of rewards
  engine::Asset<engine::Picture> Sprite;
  engine::Template CustomOkAdButton;
  std::string ButtonOkKey;
  engine::Template CustomCancelButton;
  std::string ButtonCancelKey;
  // An additional button that gives the reward without a video.
  engine::Template SpecialButton;
  int SpecialCountReward = 0;
  int SpecialPrice = 0;

  void Describe(engine::Fields& fields);
};

struct RewardedManagerSettings {
  static constexpr const char* RecordName = "RewardedManagerSettings";

  int WaitSeconds = 7;  // how long the popup waits for a video that isn't ready
  std::vector<RewardedItem> Items;

  void Describe(engine::Fields& fields);
};

}  // namespace platform
