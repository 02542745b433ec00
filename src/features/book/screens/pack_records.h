// The records in a story book's packs. FindErrors() returns what is missing in the record or in its pack,
// such as "themes_null,localization_null", or an empty string.
#pragma once

#include "features/events/screens/popup_pages.h"

namespace ui {
class Pack;
}

namespace book {

struct EventsBookStoryBannerData {
  static constexpr std::string_view RecordName = "EventsBookStoryBannerData";
  engine::Template BannerPhone;
  engine::Template BannerTablet;  // optional

  void Describe(engine::Fields& fields);  // Fields: phone, tablet
  const engine::Template& GetBanner() const;
  std::string FindErrors(ui::Pack& pack) const;
};

struct EventsBookStoryRewardsSliderPages : events::RewardPageLayouts {
  static constexpr std::string_view RecordName = "EventsBookStoryRewardsSliderPages";
  std::string FindErrors(const ui::Pack& pack) const;
};

struct EventsBookStoryData {
  static constexpr std::string_view RecordName = "EventsBookStoryData";
  std::vector<std::string> StoryPictures;  // one for each chapter
  events::EventPages TutorialPages;
  engine::Template FinishWinContent;  // not used by any window
  engine::Template FinishLoseContent;
  std::string RewardsPagesPath;
  std::optional<EventsBookStoryRewardsSliderPages> RewardsPages;  // the record at RewardsPagesPath

  // Fields: picture and tutorial (lists), finishWin, finishLose, rewards.
  void Describe(engine::Fields& fields);
  std::string FindErrors(ui::Pack& pack, engine::Engine& engine) const;
};

}  // namespace book
