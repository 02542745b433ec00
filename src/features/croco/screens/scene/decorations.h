// The islands beside the crocodiles' path.
#pragma once

#include "features/croco/screens/scene/scene_settings.h"

namespace engine {
class Image;
}

namespace croco {

class CrocoQuestEventScreenDecorations final : public engine::Component {
 public:
  // Fields: islands (the node that Show() fills with islands), decoration (list of types and images).
  void Describe(engine::Fields& fields) override;
  void Show(const DecorationsSettings& settings, std::span<const base::Vec2> islandSpots);
  void UpdateDynamicTabletIslands();  // shows the tablet islands only in landscape mode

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
