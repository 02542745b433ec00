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
  // Call one of these functions instead if you need only the resource pack's text or only its colours. They
  // return false if these are missing.
  bool TrySetResourcesLocalization();
  bool HasResourcesThemes();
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
