// What a book takes from its banner pack and its resources. Each has a record that names the rest. A pack
// that lacks something is reported and deleted, so that it is fetched again.
#pragma once

#include "features/events/screens/popup_contents.h"

namespace events {
class ChainEvent;
}
namespace ui {
class Pack;
}

namespace book {

struct EventsBookStoryBannerData {
  static constexpr std::string_view RecordName = "EventsBookStoryBannerData";
  engine::Template BannerPhone;
  engine::Template BannerTablet;  // may be left out

  void Describe(engine::Fields& fields);  // phone, tablet
  const engine::Template& GetBanner() const;
  std::string Errors(ui::Pack& pack) const;
};

struct EventsBookStoryRewardsSliderPages : events::RewardPageLayouts {
  static constexpr std::string_view RecordName = "EventsBookStoryRewardsSliderPages";
  std::string Errors(const ui::Pack& pack) const;
};

struct EventsBookStoryData {
  static constexpr std::string_view RecordName = "EventsBookStoryData";
  std::vector<std::string> StoryPictures;  // one for each chapter
  events::EventPages TutorialPages;
  engine::Template FinishWinContent;  // no window shows it
  engine::Template FinishLoseContent;
  std::string RewardsPagesPath;
  std::optional<EventsBookStoryRewardsSliderPages> RewardsPages;  // read from there

  void Describe(engine::Fields& fields);  // the lists picture and tutorial, finishWin, finishLose, rewards
  std::string Errors(ui::Pack& pack, engine::Engine& engine) const;
};

class BookPacks {
 public:
  explicit BookPacks(events::ChainEvent& event) : _event(event) {}

  // None while the pack isn't there, which is reported too.
  const EventsBookStoryBannerData* GetBanner();
  const EventsBookStoryData* GetResources();
  // For those who need only the texts, or only the colours.
  bool TrySetResourcesLocalization();
  bool HasResourcesThemes();

 private:
  template <class Record, class Check>
  const Record* Read(events::EventPackageType type, std::string_view name, std::optional<Record>& known,
                     Check check);

  events::ChainEvent& _event;
  std::optional<EventsBookStoryBannerData> _banner;
  std::optional<EventsBookStoryData> _resources;
};

}  // namespace book
