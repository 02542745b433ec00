// Shows text from one event's packs, even if another event has text with the same key.
#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "features/events/screens/event_bound.h"

namespace engine {
class Text;
}

namespace events {

class CommonEventsLocalizedText final : public engine::Component, public IEventBound {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: key, text (default: the one on this node)
  void Initialize(EventInstance& event) override;
  void SetNewKey(std::string key);
  void ManualUpdateLocalization();
  base::Signal<> Changed;

 private:
  std::string _key;
  base::Ref<engine::Text> _text;
  std::weak_ptr<EventInstance> _event;
  bool _isInitialized = false;
};

}  // namespace events
