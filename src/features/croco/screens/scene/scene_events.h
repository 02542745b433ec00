// Lets the layouts in a pack define what happens when the code raises an event, such as "inactiveToActive".
//
//   <CrocoQuestEngineEventsInvoker>
//     <event key="open"> <call runner="#chest" clip="shake"/> <call show="#glow"/> </event>
//   </CrocoQuestEngineEventsInvoker>
#pragma once

#include "features/croco/screens/scene/animation.h"

namespace ui {
class PictureSequence;
}

namespace croco {

// Changes the size, position and scale of its node to one of several variants.
class CrocoQuestRectTransformSetter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: variant (list)
  void SetVariant(std::string_view key);

 private:
  struct Variant {
    std::string Key;
    bool ChangesSize = false, ChangesPosition = false, ChangesScale = false;
    base::Vec2 SizeDelta, AnchoredPosition, Scale{1, 1};
    // Fields: key, setsSize, size, setsPosition, position, setsScale, scale.
    void Describe(engine::Fields& fields);
  };
  std::vector<Variant> _variants;
};

class CrocoQuestEngineEventsInvoker final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: event (list)
  void InvokeEventByIndex(std::size_t index, ClipVariation variation = {});
  // Raises the first event with this key. Returns false if there is none.
  bool InvokeEventByKey(std::string_view key, ClipVariation variation = {});

 private:
  struct Call {
    base::Ref<engine::Node> NodeToShow, NodeToHide;
    base::Ref<CrocoQuestAnimationRunner> AnimationRunner;
    std::string ClipName;
    base::Ref<CrocoQuestRectTransformSetter> VariantSetter;
    std::string VariantKey;
    base::Ref<ui::PictureSequence> PictureSequence;
    // Fields, all optional:
    //   show, hide       nodes to activate or deactivate
    //   runner, clip     an animation to play
    //   setter, variant  a variant to apply
    //   pictures         a picture sequence to play
    void Describe(engine::Fields& fields);
  };
  struct Event {
    std::string Key;
    std::vector<Call> Calls;
    void Describe(engine::Fields& fields);  // Fields: key, call (list)
  };
  static void PerformCalls(const Event& event, ClipVariation variation);

  std::vector<Event> _events;
};

// Base class for the animated parts of the croco quest's scene. When a clip reaches a cue, OnCue() is called
// with the cue's key. If it returns false, the event with this key is raised. If there is no such event, the
// key is used as the id of a sound to play.
class AnimatedPiece : public engine::Component {
 public:
  using SoundPlayer = std::function<void(std::string_view id)>;
  void OnCreate() override;
  void SetSoundPlayer(SoundPlayer playSound) { _playSound = std::move(playSound); }

 protected:
  virtual bool OnCue(std::string_view key) = 0;  // returns false if it doesn't know the cue
  // Returns false if there is no such event.
  bool RaiseEvent(std::string_view eventKey, ClipVariation variation = {});
  void PlaySoundId(std::string_view id) const;

 private:
  SoundPlayer _playSound;
};

}  // namespace croco
