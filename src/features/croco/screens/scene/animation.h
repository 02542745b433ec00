// Lets the layouts of a pack say how their parts move. Code names what happens ("inactiveToActive"); the
// layout answers with clips, and a clip tells the code by a cue when it has come to something.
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

// An end whose control point lies on its corner is flat.
base::Curve CreateCurve(base::Curve points);

// So that several who play one clip don't move as one.
struct Manner {
  float Delay = 0;
  bool IsMirrored = false;  // sideways moves and turns go the other way
};

enum class Moves { X, Y, Scale, ScaleX, ScaleY, Rotation, Alpha };
constexpr auto NamesOf(Moves) {
  using enum Moves;
  return base::EnumNames<Moves>({{X, "x"},
                                 {Y, "y"},
                                 {Scale, "scale"},
                                 {ScaleX, "scaleX"},
                                 {ScaleY, "scaleY"},
                                 {Rotation, "rotation"},
                                 {Alpha, "alpha"}});
}

struct AnimationClip {
  // From whatever the value is when its time comes; without a time it is set.
  struct Track {
    base::Ref<engine::Node> Node;
    croco::Moves Moves = Moves::X;
    float To = 0;
    float At = 0;
    float Time = 0;
    engine::Ease Ease = engine::Ease::OutQuad;
    void Describe(engine::Fields& fields);  // node, moves, to, at, time, ease
  };
  struct Cue {
    float At = 0;
    std::string Key;
    void Describe(engine::Fields& fields);  // at, key
  };
  std::string Name;
  bool Loops = false;
  std::vector<Track> Tracks;
  std::vector<Cue> Cues;

  void Describe(engine::Fields& fields);  // name, loops, track and cue (lists)
};

// Plays one clip at a time. A clip that it doesn't have only stops the one before.
class CrocoQuestAnimationRunner final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // clip (list)
  void Play() { PlayByClipIndex(0); }
  void PlayByClipIndex(std::size_t index);
  void PlayByClipName(std::string_view name, Manner manner = {});
  void PlayAnimationClip(const AnimationClip& clip);  // which joins its own, unless one has that name
  base::Signal<const std::string&> Cued;

 private:
  engine::Tween Move(const AnimationClip::Track& track, bool isMirrored);

  std::vector<AnimationClip> _clips;
  engine::Sequence _playing;
};

// Other places for its node, by key.
class CrocoQuestRectTransformSetter final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // variant (list)
  void SetVariant(std::string_view key);

 private:
  struct Variant {
    std::string Key;
    bool SetSize = false, SetPosition = false, SetScale = false;
    base::Vec2 SizeDelta, AnchoredPosition, Scale{1, 1};
    void Describe(engine::Fields& fields);  // key, setsSize, size, setsPosition, position, setsScale, scale
  };
  std::vector<Variant> _variants;
};

class CrocoQuestEngineEventsInvoker final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // event (list)
  void InvokeEventByIndex(std::size_t index, Manner manner = {});
  bool InvokeEventByKey(std::string_view key, Manner manner = {});  // the first; whether there is one

 private:
  struct Call {
    base::Ref<engine::Node> Show, Hide;
    base::Ref<CrocoQuestAnimationRunner> Runner;
    std::string Clip;
    base::Ref<CrocoQuestRectTransformSetter> Setter;
    std::string Variant;
    base::Ref<ui::PictureSequence> Pictures;
    // any of: show, hide, runner and clip, setter and variant, pictures
    void Describe(engine::Fields& fields);
  };
  struct Event {
    std::string Key;
    std::vector<Call> Calls;
    void Describe(engine::Fields& fields);  // key, call (list)
  };
  std::vector<Event> _events;
};

// A crocodile, a figure or the chest: it has an invoker on its node, and hears the cues of all runners below.
// A cue that its code doesn't know is the key of another event, or else the id of a sound.
class AnimatedPiece : public engine::Component {
 public:
  using Sound = std::function<void(std::string_view id)>;
  void OnCreate() override;
  void SetSounds(Sound sounds) { _sounds = std::move(sounds); }

 protected:
  virtual bool OnCue(std::string_view key) = 0;            // whether it knows it
  bool Raise(std::string_view event, Manner manner = {});  // whether the layout has it
  void PlaySoundId(std::string_view id) const;

 private:
  Sound _sounds;
};

}  // namespace croco
