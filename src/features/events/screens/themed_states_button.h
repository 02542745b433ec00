// A button whose colours come from an event's packs. They depend on its state, such as "pressed".
//
//   <CommonEventsThemedStatesButton animated="true">
//     <look state="normal"> <element graphic="#face" key="play_bg"/> </look>
//     <look state="pressed" alpha="0.8"> <element graphic="#face" key="play_bg" useAlpha="false"/> </look>
//   </CommonEventsThemedStatesButton>
#pragma once

#include <memory>

#include "engine/motion/tween.h"
#include "features/events/screens/event_bound.h"
#include "ui/controls/vard_button.h"

namespace engine {
class Graphic;
}

namespace events {

class CommonEventsThemedStatesButton final : public ui::VardButton, public IEventBound {
 public:
  // Fields, in addition to those of VardButton:
  //   animated    whether colours change gradually
  //   duration    seconds that a gradual change takes
  //   look        the colours for one button state
  //   stopsAtGap  if a graphic or colour is missing, skip the rest of the look, not just that element
  void Describe(engine::Fields& fields) override;
  void Initialize(EventInstance& event) override;
  void OnDisable() override;
  void SetAnimated(bool isAnimated) { _isAnimated = isAnimated; }  // whether colours change gradually

 protected:
  void OnStateChanged(engine::ControlState state, bool isImmediate) override;

 private:
  struct Element {
    base::Ref<engine::Graphic> graphic;
    std::string key;
    bool keepsOwnAlpha = true;  // if false, the look's alpha replaces the colour's own
    void Describe(engine::Fields& fields);
  };
  struct StateColours {
    engine::ControlState state = engine::ControlState::Normal;
    float alpha = 1;
    std::vector<Element> elements;
    void Describe(engine::Fields& fields);
  };
  const StateColours* FindShownColours() const;
  void ApplyColours(bool isImmediate);
  void ApplyColour(engine::Graphic& graphic, base::Colour colour, bool isImmediate);

  bool _isAnimated = false;
  bool _stopsAtMissingColour = false;
  float _animationDuration = 0.3f;
  std::vector<StateColours> _stateColours;
  engine::ControlState _shownState = engine::ControlState::Normal;
  std::weak_ptr<EventInstance> _event;
  bool _isInitialized = false;
  engine::Sequence _transition;
};

}  // namespace events
