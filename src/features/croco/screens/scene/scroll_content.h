// The lagoon as a whole: it puts the scene together, and scrolls to the flock.
#pragma once

#include "features/croco/screens/scene/players.h"
#include "features/croco/screens/scene/scenery.h"

namespace engine {
class OpacityGroup;
class ScrollView;
}  // namespace engine

namespace croco {

class CrocoQuestEventScreenScrollContent final : public engine::Component {
 public:
  // view, active (holds path, flock and islands), crocodiles, players, background, decorations, veil (behind
  // the header; it comes as the view leaves the top)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // Settings and assets must outlive it.
  void Show(const ScrollSettings& settings, const events::EventAssets& assets, std::uint32_t totalLevels,
            const CrocoQuestEventTotalProgressData& progress);
  void OnOrientationChanged();
  void MoveToNextPoint(const Move& move, Action onMoveDone);
  void ShowChestAnimation(Action onDone) { _background->Chest().ShowChestAnimation(std::move(onDone)); }

 private:
  SceneHeights ConfigureHeight();
  void MoveToCenter(const SceneHeights& heights);
  void FollowWithVeil();

  base::Ref<engine::ScrollView> _view;
  base::Ref<engine::Node> _activeContentRoot;
  base::Ref<CrocoQuestEventScreenCrocodiles> _crocodiles;
  base::Ref<CrocoQuestEventScreenPlayers> _players;
  base::Ref<CrocoQuestEventScreenBackground> _background;
  base::Ref<CrocoQuestEventScreenDecorations> _decorations;
  base::Ref<engine::OpacityGroup> _veil;
  const ScrollSettings* _settings = nullptr;
  float _pathHeight = 0;
  engine::Tween _centring;
};

}  // namespace croco
