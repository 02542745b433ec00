// The animation that shows the stages won since the player's last visit to the holiday event. For each stage:
//
//   1. The gift flies from the row of stages into the scene and bursts.
//   2. Trails of particles fly to the items that change.
//   3. Old items disappear, new ones appear, and the lighting changes.
//   4. The row moves to the next stage.
#pragma once

#include "features/holiday/screens/items_container.h"
#include "features/holiday/screens/levels_panel.h"
#include "features/holiday/screens/particle_systems.h"

namespace holiday {

class EventPreparationGiftBoxAnimation;
class PreparationEvent;

// The parts of the event screen that a reveal animates.
struct RevealParts {
  base::Ref<EventPreparationField> Field;
  base::Ref<EventPreparationItemsContainer> Items;
  base::Ref<EventPreparationParticleSystemsContainer> Particles;
  base::Ref<EventPreparationLevelsPanel> Panel;
  // The parent of the flying gift. It lies in front of the other parts, and outside of the panel, which would
  // clip it.
  base::Ref<engine::Node> FlyingGiftParent;
};

class Reveal {
 public:
  // Scrolls the row of stages to the first of `levels`.
  Reveal(const RevealParts& parts, PreparationEvent& event, std::vector<AwardedLevel> levels);
  Reveal(const Reveal&) = delete;
  ~Reveal();  // stops the animation where it is

  // Starts the animation. From then on, all won stages count as shown, even if the animation is interrupted.
  void Start(std::function<void()> onComplete);
  bool WasStarted() const { return _wasStarted; }
  bool IsRunning() const { return _sequence.IsActive(); }

 private:
  using Items = EventPreparationItemsContainer::Items;

  void CreateFlyingGift();
  void PlaySoundAndShowFlyingGift();
  void AppendSceneChanges(const LevelBalance& wonLevel);
  void AppendHiding(const ItemIds& ids);
  void AppendReplacement(const ItemIds& ids);
  void AppendShowing(const ItemIds& ids);
  void AppendInstantHiding(const ItemIds& ids);
  void AppendTrails(const Items& items);
  void AppendEffects(const Items& items, bool changesLighting);
  void AppendPanelChange(const AwardedLevel& awardedLevel);
  Items ShowTransparentItems(const ItemIds& ids);

  const RevealParts _parts;
  const std::shared_ptr<PreparationEvent> _event;
  const std::vector<AwardedLevel> _newlyWonLevels;
  PanelData _panelData;
  base::Ref<EventPreparationGiftBoxAnimation> _flyingGift;  // a copy of the gift in the panel
  engine::Sequence _sequence;
  bool _wasStarted = false;
};

}  // namespace holiday
