// Values that move over time, alone and in sequences.
//
//   FadeTo(title, 0, 0.3f).OnComplete([this] { Close(); });
//
//   Sequence opening = MakeSequence(*this);
//   opening.Append(MoveTo(card, {0, 0}, 0.4f).SetEase(Ease::OutBack))
//       .Join(FadeTo(scrim, 1, 0.2f))
//       .AppendInterval(0.5f)
//       .AppendCallback([this] { Show(); });
//
// A tween starts by itself in the tween step of this frame, or of the next one if that is over, unless it
// was put into a sequence before. The handles are plain values: nobody has to keep them, and every call is
// harmless once the tween has ended. The factories for nodes and graphics are in animate.h.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "base/geometry.h"

namespace engine {

class Component;
class Engine;
class Node;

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
float Evaluate(Ease ease, float time, float overshoot = 1.70158f);

enum class LoopKind { Restart, BackAndForth, Add };

class Tween {
 public:
  Tween() = default;

  // --- how it runs; only before it starts
  Tween& SetEase(Ease ease, float overshoot = 1.70158f);
  Tween& SetEase(const base::Curve& curve);
  Tween& SetDelay(float seconds);                                 // the start value is read after it
  Tween& SetLoops(int count, LoopKind kind = LoopKind::Restart);  // −1: endless
  Tween& SetUnscaled(bool isUnscaled = true);
  Tween& SetRelative();                           // the end value adds to the start value
  Tween& SetTarget(const base::Tracked& target);  // for KillAll and CompleteAll; factories have set it
  Tween& LinkTo(Node& node);                      // dies with it, without completion
  Tween& LinkTo(Component& component);

  // --- what it tells; a second action of a kind replaces the first
  Tween& OnStart(std::function<void()> action);
  Tween& OnUpdate(std::function<void()> action);
  Tween& OnLoop(std::function<void()> action);  // at most once a frame
  Tween& OnComplete(std::function<void()> action);
  Tween& OnKill(std::function<void()> action);  // after either end

  // --- what can be done with it
  void Kill();      // the value stays where it is; only OnKill is called
  void Complete();  // end values at once, all callbacks still to come, in order; an endless one just ends
  void Pause();
  void Resume();
  void Restart();
  bool IsActive() const;   // neither ended nor killed
  bool IsPlaying() const;  // active and not paused
  float Elapsed() const;   // without the delay, of the present loop
  float Duration() const;

 protected:
  friend class Tweens;
  friend class Sequence;
  Tween(Engine& engine, std::uint32_t index, std::uint32_t generation)
      : _engine(&engine), _index(index), _generation(generation) {}

  Engine* _engine = nullptr;
  std::uint32_t _index = 0;
  std::uint32_t _generation = 0;
};

// Holds tweens, sequences, pauses and callbacks. Its clock is linear unless an ease is set, which bends
// all of it. Time left over from one step flows into the next, so lengths add up exactly.
class Sequence : public Tween {
 public:
  Sequence() = default;
  Sequence& Append(Tween tween);  // after everything so far
  Sequence& Join(Tween tween);    // with what was appended last; a callback or a pause counts
  Sequence& Insert(float time, Tween tween);
  Sequence& AppendInterval(float seconds);
  Sequence& AppendCallback(std::function<void()> action);
  Sequence& InsertCallback(float time, std::function<void()> action);

 private:
  friend class Tweens;
  explicit Sequence(Tween tween) : Tween(tween) {}
};

// What a tween moves: the start value is read once, when it begins to move.
struct TweenAction {
  std::function<void()> begin;       // reads the start value
  std::function<void(float)> apply;  // eased progress, 0..1 and beyond; writes the value
  std::function<void()> addLoop;     // for LoopKind::Add: the end becomes the new start
  bool* isRelative = nullptr;        // where `begin` finds whether SetRelative was asked for
};

class Tweens {
 public:
  explicit Tweens(Engine& engine);
  ~Tweens();

  Tween Add(float seconds, TweenAction action);
  Sequence AddSequence();

  // Of everything whose target is this node, component or asset.
  void KillAll(const base::Tracked& target);
  void CompleteAll(const base::Tracked& target);
  // Of the node, what it carries and all below it.
  void KillSubtree(const Node& node);
  void CompleteSubtree(const Node& node);

  void Step(float scaled, float unscaled);  // step 5 of a frame
  std::size_t CountRunning() const;

 private:
  friend class Tween;
  friend class Sequence;
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
