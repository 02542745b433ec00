// Reads the contents of a croco quest's banner pack and resource pack.
#pragma once

#include "features/croco/screens/scene/scene_settings.h"
#include "features/events/screens/popup_pages.h"

namespace ui {
class Pack;
}

namespace croco {

struct CrocoQuestEventScreenPackSettings {
  static constexpr std::string_view RecordName = "CrocoQuestEventScreenSettings";
  std::string PausePopupContent;  // a picture
  ScrollSettings Scroll;

  void Describe(engine::Fields& fields);  // Fields: pausePicture, scroll
};

struct CrocoQuestEventRewardsSliderPages : events::RewardPageLayouts {
  static constexpr std::string_view RecordName = "CrocoQuestRewardPages";
};

struct PackContents {
  engine::Template Banner;
  engine::Template Widget;
  engine::Template FinishContentLose;
  events::EventPages Tutorials;
  CrocoQuestEventRewardsSliderPages Rewards;
  CrocoQuestEventScreenPackSettings Screen;
  bool UseCustomActionSheet = false;

  // These functions return an error for the first missing part, or an empty string if nothing is missing.
  std::string ReadBanner(ui::Pack& pack);
  std::string ReadResources(ui::Pack& pack);
};

}  // namespace croco
