// UI components for live event banners, screens and widgets.
#pragma once

#include <memory>

#include "engine/motion/tween.h"
#include "ui/controls/vard_button.h"

namespace engine {
class Graphic;
class Text;
}  // namespace engine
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

// Shows text from one event's packs, even if another event has text with the same key.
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

// A button whose colours come from an event's packs. They depend on its state, such as "pressed".
//
//   <CommonEventsThemedStatesButton animated="true">
//     <look state="normal"> <element graphic="#face" key="play_bg"/> </look>
//     <look state="pressed" alpha="0.8"> <element graphic="#face" key="play_bg" useAlpha="false"/> </look>
//   </CommonEventsThemedStatesButton>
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

// Makes a gift box wobble at regular intervals.
class CommonEventsGiftBox final : public engine::Component {
 public:
  // Fields:
  //   box                      the node that wobbles
  //   startAngle, targetAngle  in degrees
  //   delay                    seconds between two wobbles
  //   duration                 seconds per swing
  //   cycles                   number of swings per wobble
  //   point1, point2           control points of the easing curve
  void Describe(engine::Fields& fields) override;
  void OnEnable() override;
  void OnDisable() override;
  void SetStartAngle(float angle);

 private:
  base::Ref<engine::Node> _box;
  float _startAngle = 9;
  float _targetAngle = 12;
  float _delay = 3;
  float _duration = 0.1f;
  int _cycles = 6;
  base::Vec2 _curvePoint1{0.42f, 0};
  base::Vec2 _curvePoint2{0.58f, 1};
  engine::Sequence _wobble;
};

}  // namespace events
