// Connects components with the live event whose text, colours or remaining time they show.
#pragma once

#include <functional>
#include <string>

namespace engine {
class Node;
}
namespace ui {
class Countdown;
}

namespace events {

class EventInstance;

// A component that needs the text or colours of one event. For banners, widgets and popup contents, the
// framework calls BindToEvent(). Event screens must call it themselves.
class IEventBound {
 public:
  virtual ~IEventBound() = default;
  // May be called several times, always with the same event.
  virtual void Initialize(EventInstance& event) = 0;
};
void BindToEvent(engine::Node& root, EventInstance& event);

// Starts a countdown to the end of the event, based on the device clock. The localization keys of the time
// units are `unitsPrefix` followed by "d", "h", "m" or "s".
void StartTimer(ui::Countdown& countdown, EventInstance& event, std::string unitsPrefix,
                std::function<void()> onEnd = {});

}  // namespace events
