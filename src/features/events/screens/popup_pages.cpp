#include "features/events/screens/popup_pages.h"

#include <algorithm>

#include "engine/scene/fields.h"
#include "features/events/event_instance.h"

namespace events {

void EventPages::Describe(engine::Fields& fields) {
  fields("page", Pages);
}

std::vector<CommonPage> EventPages::ToPages() const {
  std::vector<CommonPage> pages;
  for (const engine::Template& layout : Pages) pages.push_back({.Layout = layout});
  return pages;
}

void RewardPageLayouts::Item::Describe(engine::Fields& fields) {
  fields("type", RewardType);
  fields("page", RewardPage);
}

void RewardPageLayouts::Describe(engine::Fields& fields) {
  fields("solo", AwardPageSolo);
  fields("additional", AwardPageAdditional);
  fields("reward", CommonRewardPages);
}

std::vector<CommonPage> RewardPageLayouts::ToPages(const EventInstance& event,
                                                   std::span<const EventsReward> rewards,
                                                   std::string_view counterKeysPrefix) const {
  std::vector<CommonPage> pages;
  for (const EventsReward& reward : rewards) {
    const engine::Template layout = GetRewardPage(reward.RewardType);
    if (!layout.IsSet()) continue;
    const std::string amountText = event.Assets().CounterTextWithPlus(reward.Amount, counterKeysPrefix);
    pages.push_back({.Layout = layout, .Counter = amountText});
  }
  const engine::Template& awardLayout = pages.empty() ? AwardPageSolo : AwardPageAdditional;
  const std::uint32_t awardId = event.FirstAwardId();
  // A popup without pages can't open, and the player wouldn't learn that the event is won.
  const bool needsAwardPage = awardId != 0 || pages.empty();
  if (needsAwardPage && awardLayout.IsSet())
    pages.insert(pages.begin(), {.Layout = awardLayout, .AwardId = awardId});
  return pages;
}

engine::Template RewardPageLayouts::GetRewardPage(EventsRewardType type) const {
  const auto found = std::ranges::find(CommonRewardPages, type, &Item::RewardType);
  return found == CommonRewardPages.end() ? engine::Template() : found->RewardPage;
}

}  // namespace events
