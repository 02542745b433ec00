// An event's card on the win screen. It sets the animation fields of its base in Initialize, which runs again
// whenever the win screen comes back.
#pragma once

#include <memory>

#include "ui/views/widget_controller.h"

namespace events {

class EventInstance;

class EventWinScreenWidgetBase : public ui::AbstractWidgetController {
 public:
  void SetEvent(std::shared_ptr<EventInstance> event) { _event = std::move(event); }  // before Initialize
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
