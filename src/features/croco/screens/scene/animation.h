// Plays animations that the layouts in a pack define. The code raises an event by its key, such as
// "inactiveToActive", and the layout defines which clips to play for it. A clip can contain cues, which
// notify the code at a given time.
//
//   <CrocoQuestEngineEventsInvoker>
//     <event key="open"> <call runner="#chest" clip="shake"/> <call show="#glow"/> </event>
//   </CrocoQuestEngineEventsInvoker>
//   <CrocoQuestAnimationRunner>
//     <clip name="shake">
//       <track node="#lid" moves="rotation" to="5" time="0.2"/> <cue at="0.2" key="done"/>
//     </clip>
//   </CrocoQuestAnimationRunner>
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace ui {
class PictureSequence;
}

namespace croco {

// Creates an easing curve from two control points. A control point that lies on the start or the end of the
// curve is moved along the time axis, so that the curve is flat there.
base::Curve CreateCurve(base::Curve points);

// Varies a clip, so that nodes that play the same clip don't move in unison.
struct ClipVariation {
  float Delay = 0;
  bool IsMirrored = false;  // horizontal movements and rotations are reversed
};

enum class AnimatedProperty { X, Y, Scale, ScaleX, ScaleY, Rotation, Alpha };
constexpr auto NamesOf(AnimatedProperty) {
  using enum AnimatedProperty;
  return base::EnumNames<AnimatedProperty>({{X, "x"},
                                            {Y, "y"},
                                            {Scale, "scale"},
                                            {ScaleX, "scaleX"},
                                            {ScaleY, "scaleY"},
                                            {Rotation, "rotation"},
                                            {Alpha, "alpha"}});
}

struct AnimationClip {
  // Changes a property from its current value to `TargetValue`, beginning `StartTime` seconds after the start
  // of the clip. If `Duration` is 0, the value is set immediately.
  struct Track {
    base::Ref<engine::Node> Node;
    croco::AnimatedProperty Property = AnimatedProperty::X;
    float TargetValue = 0;
    float StartTime = 0;
    float Duration = 0;
    engine::Ease Ease = engine::Ease::OutQuad;
    void Describe(engine::Fields& fields);  // Fields: node, moves, to, at, time, ease
  };
  struct Cue {
    float StartTime = 0;
    std::string Key;
    void Describe(engine::Fields& fields);  // Fields: at, key
  };
  std::string Name;
  bool Loops = false;
  std::vector<Track> Tracks;
  std::vector<Cue> Cues;

  void Describe(engine::Fields& fields);  // Fields: name, loops, track and cue (lists)
};

// Plays one clip at a time. PlayByClipName() stops the previous clip, even if the new one doesn't exist.
class CrocoQuestAnimationRunner final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: clip (list)
  void Play() { PlayByClipIndex(0); }
  void PlayByClipIndex(std::size_t index);
  void PlayByClipName(std::string_view clipName, ClipVariation variation = {});
  // Plays the clip with the same name as `clip`. If there is none, adds `clip` first.
  void PlayAnimationClip(const AnimationClip& clip);
  base::Signal<const std::string&> CueReached;

 private:
  engine::Tween CreateTween(const AnimationClip::Track& track, bool isMirrored);

  std::vector<AnimationClip> _clips;
  engine::Sequence _playingClip;
};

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
