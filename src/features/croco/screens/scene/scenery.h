// The surroundings of the crocodiles' path: sky, far shore, treasure chest, water and islands.
#pragma once

#include "features/croco/screens/scene/scene_events.h"
#include "features/croco/screens/scene/scene_settings.h"
#include "features/croco/terms.h"

namespace engine {
class Image;
}

namespace croco {

// The treasure chest on the far shore. Its layout defines the clip for the event "open", which must end with
// the cue "done".
class CrocoQuestEventScreenFinishChest final : public AnimatedPiece {
 public:
  void ShowChestAnimation(Action onDone);

 private:
  bool OnCue(std::string_view key) override;
  Action _onDone;
};

class CrocoQuestEventScreenBackground final : public engine::Component {
 public:
  // Fields: sky, shore, water, chestHolder, tabletCloud (list).
  void Describe(engine::Fields& fields) override;
  void Configure(const engine::Template& chest, const AnimatedPiece::SoundPlayer& playSound);
  void SetSkyHeight(float height);  // also moves the shore and the water, which lie below the sky
  CrocoQuestEventScreenFinishChest& Chest() const { return *_chest; }
  engine::Node& FinishSection() const { return *_finishSection; }

 private:
  base::Ref<engine::Node> _sky;
  base::Ref<engine::Node> _finishSection;
  base::Ref<engine::Node> _tiledWater;
  base::Ref<engine::Node> _chestHolder;
  std::vector<base::Ref<engine::Node>> _tabletClouds;
  base::Ref<CrocoQuestEventScreenFinishChest> _chest;
};

// The islands beside the path.
class CrocoQuestEventScreenDecorations final : public engine::Component {
 public:
  // Fields: islands (the node that Show() fills with islands), decoration (list of types and images).
  void Describe(engine::Fields& fields) override;
  void Show(const DecorationsSettings& settings, std::span<const base::Vec2> islandSpots);
  void UpdateDynamicTabletIslands();  // shows the tablet islands only in landscape mode
  engine::Node& Islands() const { return *_dynamicIslandsParent; }

 private:
  struct Decoration {
    int TypeId = 0;
    base::Ref<engine::Image> Image;
    void Describe(engine::Fields& fields);
  };
  void PlaceIslands(const DecorationsSettings& settings, std::span<const base::Vec2> spots);
  void AddTabletIsland(const engine::Template& layout, float y, base::Vec2 mirroring);

  base::Ref<engine::Node> _dynamicIslandsParent;
  std::vector<Decoration> _decorations;
  std::vector<base::Ref<engine::Node>> _tabletIslands;
};

}  // namespace croco
