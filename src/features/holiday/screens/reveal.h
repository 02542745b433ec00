// Pays the player for the stages that were won since the last visit. For each of them its gift flies from the
// panel into the scene and bursts, trails fly to what changes, old things go and new ones come, the light
// turns, and the panel moves on.
#pragma once

#include "features/holiday/screens/items_container.h"
#include "features/holiday/screens/levels_panel.h"
#include "features/holiday/screens/particle_systems.h"

namespace holiday {

class EventPreparationGiftBoxAnimation;
class PreparationEvent;

// The parts of the screen that take part.
struct RevealStage {
  base::Ref<EventPreparationField> Field;
  base::Ref<EventPreparationItemsContainer> Items;
  base::Ref<EventPreparationParticleSystemsContainer> Particles;
  base::Ref<EventPreparationLevelsPanel> Panel;
  base::Ref<engine::Node> Flight;  // over all of them, and outside the panel's clipping
};

class Reveal {
 public:
  Reveal(const RevealStage& stage, PreparationEvent& event, std::vector<AwardedLevel> levels);
  Reveal(const Reveal&) = delete;
  ~Reveal();  // stops it where it is

  void InitLevelsPanel();
  // All its stages count as shown from here on, however far it gets.
  void Start(std::function<void()> onComplete);
  bool IsRunning() const { return _sequence.IsActive(); }

 private:
  using Items = EventPreparationItemsContainer::Items;

  void CopyGift();
  void PlaceGift();
  void AppendChanges(const LevelBalance& level);
  void AppendTrails(const Items& items);
  void AppendEffects(const Items& items, bool changesLighting);
  void AppendPanelStep(const AwardedLevel& shown);
  Items ShowUnseen(const ItemIds& ids);

  const RevealStage& _stage;
  const std::shared_ptr<PreparationEvent> _event;
  const std::vector<AwardedLevel> _levels;
  PanelData _panel;
  base::Ref<EventPreparationGiftBoxAnimation> _gift;  // the copy that flies
  engine::Sequence _sequence;
};

}  // namespace holiday
