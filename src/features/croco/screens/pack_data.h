// What a quest takes from its packs. Each of the two has a record that names the rest.
#pragma once

#include "features/croco/screens/scene/scene_settings.h"
#include "features/events/screens/popup_contents.h"

namespace ui {
class Pack;
}

namespace croco {

struct CrocoQuestEventScreenPackSettings {
  static constexpr std::string_view RecordName = "CrocoQuestEventScreenSettings";
  std::string PausePopupContent;  // a picture
  ScrollSettings Scroll;

  void Describe(engine::Fields& fields);  // pausePicture, scroll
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

  // Each answers with the first thing that the pack lacks, or with nothing.
  std::string ReadBanner(ui::Pack& pack);
  std::string ReadResources(ui::Pack& pack);
};

}  // namespace croco
