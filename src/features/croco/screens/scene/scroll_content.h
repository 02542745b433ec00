// The scrollable lagoon of the croco quest. Creates the scene, and scrolls to the players' position.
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
  // Fields: view, crocodiles, players, background, decorations, and:
  //   active  contains the path, the players and the islands
  //   veil    overlay behind the header that appears when the player scrolls down
  // The scroll view's content can contain an inactive node "horizon" with the treasure in the distance. It
  // stays below the veil while the lagoon scrolls. It isn't a field, because older versions of the game open
  // the same packs, and reject layouts with unknown fields.
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // `settings` and `assets` must outlive this component.
  void Show(const ScrollSettings& settings, const events::EventAssets& assets, std::uint32_t totalLevels,
            const CrocoQuestEventTotalProgressData& progress);
  void OnOrientationChanged();
  void MoveToNextPoint(const FailedPlayers& failed, Action onMoveDone);
  void ShowChestAnimation(Action onDone) { _background->Chest().ShowChestAnimation(std::move(onDone)); }

 private:
  SceneHeights ConfigureHeight();
  void MoveToCenter(const SceneHeights& heights);
  void OnScrolled();

  base::Ref<engine::ScrollView> _view;
  base::Ref<engine::Node> _activeContentRoot;
  base::Ref<CrocoQuestEventScreenCrocodiles> _crocodiles;
  base::Ref<CrocoQuestEventScreenPlayers> _players;
  base::Ref<CrocoQuestEventScreenBackground> _background;
  base::Ref<CrocoQuestEventScreenDecorations> _decorations;
  base::Ref<engine::OpacityGroup> _headerOverlay;
  base::Ref<engine::Node> _horizon;  // can be null
  const ScrollSettings* _settings = nullptr;
  float _pathHeight = 0;
  engine::Tween _scrollAnimation;
  bool _isShoreVisible = true;
  engine::Tween _shoreFade;
};

}  // namespace croco
