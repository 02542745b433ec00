// Reads a story book's banner pack and resource pack. Incomplete packs are reported and deleted, so that they
// are downloaded again.
#pragma once

#include "features/events/screens/popup_pages.h"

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

class BookPacks {
 public:
  explicit BookPacks(events::ChainEvent& event) : _event(event) {}

  // GetBanner() and GetResources() return null if the pack is missing or invalid. Both cases are reported.
  const EventsBookStoryBannerData* GetBanner();
  const EventsBookStoryData* GetResources();
  // Call one of these functions instead if you need only the resource pack's text or only its colours. They
  // return false if these are missing.
  bool TrySetResourcesLocalization();
  bool HasResourcesThemes();

 private:
  template <class Data, class FindErrorsFunction>
  const Data* ReadRecord(events::EventPackageType type, std::string_view fileName,
                         std::optional<Data>& cachedData, FindErrorsFunction findErrors);

  events::ChainEvent& _event;
  std::optional<EventsBookStoryBannerData> _banner;
  std::optional<EventsBookStoryData> _resources;
};

}  // namespace book
