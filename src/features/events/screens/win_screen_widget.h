// Base class for the widget that an event shows on the win screen. Initialize() must set the animation fields
// of game::AbstractWidgetController, and is called again each time the player returns to the win screen.
#pragma once

#include <memory>

#include "game/flow/hooks/widget_controller.h"

namespace events {

class EventInstance;

class EventWinScreenWidgetBase : public game::AbstractWidgetController {
 public:
  // Called before Initialize().
  void SetEvent(std::shared_ptr<EventInstance> event) { _event = std::move(event); }
  virtual bool IsWallet() const { return false; }

 protected:
  template <class T>
  T& EventAs() const {
    return static_cast<T&>(*_event);
  }

 private:
  std::shared_ptr<EventInstance> _event;
};

}  // namespace events
