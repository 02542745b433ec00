// Shows the number of won levels, the remaining players and the remaining time. When the timer disappears,
// raises the event "untimed" of its CrocoQuestEngineEventsInvoker.
#pragma once

#include "features/croco/screens/quest_timer.h"
#include "features/croco/screens/scene/scene_events.h"
#include "features/croco/wire/quest_saves.h"

namespace engine {
class Text;
}

namespace croco {

class CrocoQuestEventScreenProgressPanel final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: levels, players, timer, events
  void Show(CrocoQuestEvent& event);
  void Hide() { _timer->OnHide(); }
  void SetData(CrocoQuestEvent& event, const CrocoQuestEventTotalProgressData& progress);

 private:
  base::Ref<engine::Text> _levelText;
  base::Ref<engine::Text> _playersText;
  base::Ref<CrocoQuestTimer> _timer;
  base::Ref<CrocoQuestEngineEventsInvoker> _events;
};

}  // namespace croco
