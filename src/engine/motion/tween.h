// Values that move over time, alone and in sequences.
//
//   FadeTo(title, 0, 0.3f).OnComplete([this] { Close(); });
//
//   Sequence opening = MakeSequence(*this);
//   opening.Append(MoveTo(card, {0, 0}, 0.4f).SetEase(Ease::OutBack))
//       .Join(FadeTo(scrim, 1, 0.2f).From(0))
//       .AppendInterval(0.5f)
//       .AppendCallback([this] { Show(); });
//
// A tween starts by itself in the tween step of this frame, or of the next one if that is over, unless it
// was put into a sequence before; that step counts as time 0. The handles are plain values: nobody has to
// keep them, and every call is harmless once the tween has ended. The factories for nodes and graphics are
// in animate.h.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>

#include "base/colour.h"
#include "base/enum_names.h"
#include "base/geometry.h"
#include "base/ref.h"

namespace engine {

class Component;
class Engine;
class Node;
class Tweens;
struct TweenState;

enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack
};
constexpr auto NamesOf(Ease) {
  using enum Ease;
  return base::EnumNames<Ease>({{Linear, "linear"},         {InSine, "inSine"},   {OutSine, "outSine"},
                                {InOutSine, "inOutSine"},   {InQuad, "inQuad"},   {OutQuad, "outQuad"},
                                {InOutQuad, "inOutQuad"},   {InCubic, "inCubic"}, {OutCubic, "outCubic"},
                                {InOutCubic, "inOutCubic"}, {InQuart, "inQuart"}, {OutQuart, "outQuart"},
                                {InOutQuart, "inOutQuart"}, {InExpo, "inExpo"},   {OutExpo, "outExpo"},
                                {InOutExpo, "inOutExpo"},   {InCirc, "inCirc"},   {OutCirc, "outCirc"},
                                {InOutCirc, "inOutCirc"},   {InBack, "inBack"},   {OutBack, "outBack"},
                                {InOutBack, "inOutBack"}});
}
// 0 up to the time 0, 1 from the time 1 on.
float Evaluate(Ease ease, float time, float overshoot = 1.70158f);

// Restart goes back to the start values; Add begins each time where the last one ended (not for sequences).
enum class LoopKind { Restart, BackAndForth, Add };

class Tween {
 public:
  Tween() = default;

  // --- how it runs; only before it starts or is put into a sequence
  Tween& SetEase(Ease ease, float overshoot = 1.70158f);  // unless named, OutQuad; of a sequence, Linear
  Tween& SetEase(const base::Curve& curve);
  Tween& SetDelay(float seconds);                                 // the start value is read after it
  Tween& SetLoops(int count, LoopKind kind = LoopKind::Restart);  // −1: endless
  Tween& SetUnscaled(bool isUnscaled = true);
  Tween& SetRelative();      // the end value adds to the start value
  Tween& From(float start);  // given instead of read, and set at once
  Tween& From(base::Vec2 start);
  Tween& From(base::Colour start);
  // For KillAll and CompleteAll, instead of what the factory moves. The end of either ends it silently.
  Tween& SetTarget(const Node& target);
  Tween& SetTarget(const Component& target);
  Tween& SetTarget(const base::Tracked& target);
  Tween& LinkTo(const Node& node);  // dies with it, too, without any callback
  Tween& LinkTo(const Component& component);

  // --- what it tells; a second action of a kind replaces the first
  Tween& OnStart(std::function<void()> action);  // just before the start value is read
  Tween& OnUpdate(std::function<void()> action);
  Tween& OnComplete(std::function<void()> action);
  Tween& OnKill(std::function<void()> action);  // after either end; in a sequence, when that ends

  // --- what can be done with it, also from its own callbacks
  void Kill();      // the value stays where it is; only OnKill is called
  void Complete();  // end values at once, all callbacks still to come, in order; an endless one just ends
  void Pause();     // from the next frame on; what is in a sequence follows that
  void Resume();
  bool IsActive() const;   // neither ended nor killed
  bool IsPlaying() const;  // active and not paused

 protected:
  friend class Tweens;
  friend class Sequence;
  Tween(Tweens& tweens, std::uint32_t index, std::uint32_t generation);
  TweenState* Find() const;
  Tween& Begin(const std::array<float, 4>& start);

  base::Ref<Tweens> _tweens;
  std::uint32_t _index = 0;
  std::uint32_t _generation = 0;
};

// Holds tweens, sequences, pauses and callbacks, and is filled before it starts. Its clock is linear unless
// an ease is set, which bends all of it. Time left over from one step flows into the next, so lengths add up
// exactly. With BackAndForth only the values move on the way back.
class Sequence : public Tween {
 public:
  Sequence() = default;
  Sequence& Append(const Tween& tween);  // after everything so far
  Sequence& Join(const Tween& tween);    // with what was appended last; a callback or a pause counts
  Sequence& Insert(float time, const Tween& tween);
  Sequence& AppendInterval(float seconds);
  Sequence& AppendCallback(std::function<void()> action);
  Sequence& InsertCallback(float time, std::function<void()> action);

 private:
  friend class Tweens;
  explicit Sequence(const Tween& tween) : Tween(tween) {}
  void Put(const Tween& tween, std::int64_t startMicroseconds);
};

// What a tween moves: a number, a point or a colour, as up to four figures.
struct TweenAction {
  using Figures = std::array<float, 4>;
  std::function<Figures()> get;  // the start value, read when it begins to move
  std::function<void(const Figures& value, float way)>
      set;  // and the eased progress, for arcs; none: it only waits
  Figures to{};
};

class Tweens : public base::Tracked {
 public:
  explicit Tweens(Engine& engine);
  ~Tweens();

  Tween Add(float seconds, TweenAction action);
  Sequence AddSequence();

  // Of everything whose target is this node, component or asset, also inside sequences.
  void KillAll(const base::Tracked& target);
  void CompleteAll(const base::Tracked& target);

  void Step(float scaled, float unscaled);  // step 5 of a frame
  void ForgetDestroyed();                   // ends what was linked to destroyed nodes
  std::size_t CountRunning() const;

 private:
  friend class Tween;
  friend class Sequence;
  class Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
