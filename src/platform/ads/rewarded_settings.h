// What can be earned by watching a video, and how it is offered. Read from assets/config/rewarded*.xml.
#pragma once

#include "engine/scene/fields.h"
#include "engine/scene/layout.h"

namespace engine {
class Picture;
}

namespace platform {

struct RewardedItem {
  std::string Key;        // what callers ask for
  std::string Placement;  // what the advertising module is asked for; the key unless it is named
  int CountRewards = 1;
  int FreeAfter = -1;      // after so many failed tries it is granted without a video; −1 never
  bool ShowPopup = false;  // offered in the popup before a video is shown

  // The popup. Its content is a template of its own, or the picture, or the description.
  std::string TitleKey;
  std::string DescriptionLocalizationKey;
  engine::Template CustomContent;
  bool IsGraphicPopup = false;
  bool WithCounter = false;  // the picture with the number of rewards
  engine::Asset<engine::Picture> Sprite;
  engine::Template CustomOkAdButton;
  std::string ButtonOkKey;
  engine::Template CustomCancelButton;
  std::string ButtonCancelKey;
  // One more button, which grants the reward without a video.
  engine::Template SpecialButton;
  int SpecialCountReward = 0;
  int SpecialPrice = 0;

  void Describe(engine::Fields& fields);
};

struct RewardedManagerSettings {
  static constexpr const char* RecordName = "RewardedManagerSettings";

  int WaitSeconds = 7;  // for a video that is not there yet
  std::vector<RewardedItem> Items;

  void Describe(engine::Fields& fields);
};

}  // namespace platform
