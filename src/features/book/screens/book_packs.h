// Reads a story book's banner pack and resource pack. Incomplete packs are reported and deleted, so that they
// are downloaded again.
#pragma once

#include "features/book/screens/pack_records.h"

namespace events {
class ChainEvent;
}

namespace book {

// The localization key of a chapter's story. {0} is the 1-based number of the chapter.
inline constexpr std::string_view StoryTextKey = "um_book_story_text_{0}";

class BookPacks {
 public:
  explicit BookPacks(events::ChainEvent& event) : _event(event) {}

  // GetBanner() and GetResources() return null if the pack is missing or invalid. Both cases are reported.
  const EventsBookStoryBannerData* GetBanner();
  const EventsBookStoryData* GetResources();
  // These functions load the resource pack, and only check that it contains text or colours. If it doesn't,
  // they reject the pack and return false.
  bool TrySetResourcesLocalization();
  bool TrySetResourcesThemes();
  // Returns true if each chapter has a story. Reports each missing one.
  bool IsValidLocalization(int chaptersCount) const;

 private:
  template <class Data, class FindErrorsFunction>
  const Data* ReadRecord(events::EventPackageType type, std::string_view fileName,
                         std::optional<Data>& cachedData, FindErrorsFunction findErrors);

  events::ChainEvent& _event;
  std::optional<EventsBookStoryBannerData> _banner;
  std::optional<EventsBookStoryData> _resources;
};

}  // namespace book
