#include "features/events/screens/event_bound.h"

#include "engine/scene/node.h"
#include "features/events/event_instance.h"
#include "ui/texts/countdown_text.h"

namespace events {

void BindToEvent(engine::Node& root, EventInstance& event) {
  for (IEventBound* bound : root.GetAllInChildren<IEventBound>()) bound->Initialize(event);
}

void StartTimer(ui::Countdown& countdown, EventInstance& event, std::string unitsPrefix,
                std::function<void()> onEnd) {
  countdown.SetUnits(std::move(unitsPrefix), event.Assets().TextKeySuffix());
  const auto getTimeLeft = [event = event.weak_from_this()] {
    const auto runningEvent = event.lock();
    return core::LocalTime::FromUnix(runningEvent ? runningEvent->FinishDate() : 0) - core::LocalNow();
  };
  countdown.Start(getTimeLeft, std::move(onEnd));
}

}  // namespace events
