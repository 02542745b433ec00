// Plays animations that the layouts in a pack define as clips. A clip can contain cues, which notify the code
// at a given time.
//
//   <CrocoQuestAnimationRunner>
//     <clip name="shake">
//       <track node="#lid" moves="rotation" to="5" time="0.2"/> <cue at="0.2" key="done"/>
//     </clip>
//   </CrocoQuestAnimationRunner>
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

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

}  // namespace croco
