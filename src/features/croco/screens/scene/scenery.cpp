#include "features/croco/screens/scene/scenery.h"

#include <algorithm>

#include "core/device/screen_utils.h"
#include "engine/draw/image.h"

namespace croco {

using core::ScreenUtils;

void CrocoQuestEventScreenFinishChest::ShowChestAnimation(Action onDone) {
  _onDone = std::move(onDone);
  if (!RaiseEvent("open")) OnCue("done");
}

bool CrocoQuestEventScreenFinishChest::OnCue(std::string_view key) {
  if (key != "done") return false;
  const Action onDone = std::exchange(_onDone, nullptr);
  if (onDone) onDone();
  return true;
}

// --- sky, shore and water

void CrocoQuestEventScreenBackground::Describe(engine::Fields& fields) {
  fields("sky", _sky);
  fields("shore", _finishSection);
  fields("water", _tiledWater);
  fields("chestHolder", _chestHolder);
  fields("tabletCloud", _tabletClouds);
}

void CrocoQuestEventScreenBackground::Configure(const engine::Template& chest,
                                                const AnimatedPiece::SoundPlayer& playSound) {
  _chestHolder->DestroyChildren();
  _chest = chest.Make<CrocoQuestEventScreenFinishChest>(*_chestHolder);
  _chest->SetSoundPlayer(playSound);
  for (const auto& cloud : _tabletClouds) cloud->SetActive(ScreenUtils::IsTablet());
}

void CrocoQuestEventScreenBackground::SetSkyHeight(float height) {
  _sky->SetActive(height > 0);
  _sky->SetSize(engine::Axis::Vertical, height);
  _finishSection->SetY(-height);
  _tiledWater->SetUpperRightOffset({_tiledWater->UpperRightOffset().x, -height - _finishSection->Size().y});
}

// --- islands

void CrocoQuestEventScreenDecorations::Decoration::Describe(engine::Fields& fields) {
  fields("type", TypeId);
  fields("image", Image);
}

void CrocoQuestEventScreenDecorations::Describe(engine::Fields& fields) {
  fields("islands", _dynamicIslandsParent);
  fields("decoration", _decorations);
}

void CrocoQuestEventScreenDecorations::Show(const DecorationsSettings& settings,
                                            std::span<const base::Vec2> islandSpots) {
  for (const Decoration& decoration : _decorations) {
    const auto variant = std::ranges::find(settings.IslandsVariants, decoration.TypeId,
                                           &DecorationsSettings::Island::DecorationTypeId);
    const bool hasPicture = variant != settings.IslandsVariants.end() && !variant->Sprite.empty();
    decoration.Image->node().SetActive(hasPicture);
    if (hasPicture) decoration.Image->SetPicture(variant->Sprite);
  }
  PlaceIslands(settings, islandSpots);
  UpdateDynamicTabletIslands();
}

void CrocoQuestEventScreenDecorations::PlaceIslands(const DecorationsSettings& settings,
                                                    std::span<const base::Vec2> spots) {
  _dynamicIslandsParent->DestroyChildren();
  _tabletIslands.clear();
  const int islandsInARow = settings.DynamicIslandsTabletShowQueue;
  const int gapsInARow = settings.DynamicIslandsTabletHideQueue;
  const int cycleLength = std::max(1, islandsInARow + gapsInARow);
  const bool hasTabletIslands = ScreenUtils::IsTablet() && settings.DynamicIslandTemplateTablet.IsSet();
  for (int index = 0; index < std::ssize(spots); ++index) {
    const base::Vec2 spot = spots[static_cast<std::size_t>(index)];
    const base::Vec2 mirroring{spot.x > 0 ? 1.f : -1.f, 1};
    if (settings.DynamicIslandTemplate.IsSet()) {
      engine::Node& island = settings.DynamicIslandTemplate.Make(*_dynamicIslandsParent);
      island.SetPosition(spot + settings.DynamicIslandOffset * mirroring);
    }
    const bool isTabletSpot = index % cycleLength < islandsInARow;
    if (hasTabletIslands && isTabletSpot)
      AddTabletIsland(settings.DynamicIslandTemplateTablet, spot.y, mirroring);
  }
}

void CrocoQuestEventScreenDecorations::AddTabletIsland(const engine::Template& layout, float y,
                                                       base::Vec2 mirroring) {
  engine::Node& island = layout.Make(*_dynamicIslandsParent);
  island.SetPosition({0, y});
  island.SetScale(mirroring);
  _tabletIslands.emplace_back(island);
}

void CrocoQuestEventScreenDecorations::UpdateDynamicTabletIslands() {
  for (const auto& island : _tabletIslands) island->SetActive(ScreenUtils::IsLandscape());
}

}  // namespace croco
