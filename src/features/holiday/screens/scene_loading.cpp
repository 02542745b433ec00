/*
 * Builds the holiday scene behind a paused cover, so that the player doesn't see it half loaded.
 * ShowScene() works out which items are needed, looks up their pictures and polls the decoding
 * once a frame. Then it sets up the field and the items, and lets the cover go on.
 */
#include "features/holiday/screens/scene_loading.h"

#include <algorithm>

#include "engine/content/assets.h"
#include "engine/draw/decoding.h"
#include "engine/draw/picture.h"
#include "engine/engine.h"
#include "features/holiday/preparation_event.h"

namespace holiday {

namespace {
std::vector<base::Ref<engine::Picture>> FindScenePictures(engine::Assets& assets,
                                                          const EventPreparationData& resources,
                                                          const ItemIds& itemIds) {
  std::vector<std::string> names{resources.FieldSettings.Background, resources.FieldTabletSettings.LeftSide,
                                 resources.FieldTabletSettings.RightSide};
  // `itemIds` may hold an id twice, but the loop runs over the item settings, so each of them adds
  // its picture at most once.
  for (const EventPreparationItemSettings& item : resources.FieldSettings.Items)
    if (std::ranges::count(itemIds, item.Id) > 0) names.push_back(item.Picture);
  std::vector<base::Ref<engine::Picture>> pictures;
  for (const std::string& name : names)
    if (!name.empty()) pictures.emplace_back(assets.Find<engine::Picture>(name));
  return pictures;
}
}  // namespace

engine::Routine ShowScene(std::shared_ptr<PreparationEvent> event, const EventPreparationData& resources,
                          RevealParts parts, EventPreparationScreenAppearAnimation& cover) {
  const SegmentBalance& segment = *event->SegmentBalance();
  const ItemIds shownIds = GetOpenedItemIds(segment, event->LastAwardedLevelIndex());
  // The items of newly awarded levels are only decoded ahead here. Configure() below gets
  // `shownIds` alone, so they stay out of the scene for now.
  ItemIds neededIds = shownIds;
  for (const AwardedLevel& awarded : GetNewAwardedLevels(segment, event->GetPlayerProgress()))
    neededIds.insert(neededIds.end(), awarded.Level.ShowItemIds.begin(), awarded.Level.ShowItemIds.end());
  cover.SetPaused(true);
  engine::Engine& engine = cover.engine();
  const auto loadingPictures = FindScenePictures(engine.GetAssets(), resources, neededIds);
  // PrepareToShow() is asked again each frame until it returns true. A null picture counts as
  // loaded, or the cover would stay forever.
  const auto isLoading = [&](const auto& picture) { return picture && !PrepareToShow(engine, *picture); };
  // Count all pictures instead of stopping at the first one, so that they are decoded at the same time.
  do co_await engine::NextFrame();
  while (std::ranges::count_if(loadingPictures, isLoading) > 0);
  parts.Field->Init(resources.FieldSettings, resources.FieldTabletSettings);
  co_await engine::NextFrame();
  parts.Items->Configure(resources.FieldSettings, shownIds);
  cover.SetPaused(false);
}

}  // namespace holiday
