#include "features/events/screens/popup_contents.h"

#include "engine/scene/fields.h"
#include "engine/scene/node.h"
#include "engine/text/text.h"
#include "features/awards/awards_manager.h"
#include "features/events/event_instance.h"
#include "ui/controls/picture_holder.h"

namespace events {

void CommonFinishAwardContent::Describe(engine::Fields& fields) {
  fields("award", _award);
}

void CommonFinishAwardContent::Show(EventInstance& event) {
  if (const std::uint32_t id = event.FirstAwardId())
    _award->Load(event.Framework().Game().Awards.SpriteRequest(id, awards::AwardResourceType::Thumbnail));
  else
    _award->Clear();
}

void CommonFinishAwardContent::OnEnable() {
  _award->Retry();
}

void CommonSliderPage::Describe(engine::Fields& fields) {
  fields("key", _localizationKey);
  fields("words", _text);
  fields.Optional("award", _award);
  fields.Optional("withAward", _shownWithAward);
  fields.Optional("counter", _counter);
}

void CommonSliderPage::Show(EventInstance& event, const CommonPage& page) {
  if (!_localizationKey.empty()) _text->SetText(event.Assets().Text(_localizationKey));
  if (_counter) _counter->SetText(page.Counter);
  if (!_award) return;
  if (_shownWithAward) {
    _shownWithAward->SetActive(false);
    Listen(_award->StateChanged, [this](ui::PictureHolder::State state) {
      const bool isAwardVisible = state == ui::PictureHolder::State::Shown;
      _shownWithAward->SetActive(isAwardVisible);
    });
  }
  if (page.AwardId != 0)
    _award->Load(
        event.Framework().Game().Awards.SpriteRequest(page.AwardId, awards::AwardResourceType::Thumbnail));
}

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
