// The inside of the tweens. All of them, also the sequences, are entries of one pool. Each runs along a line
// of its own: first its delay, then its passes, one for each loop. A sequence moves its children along their
// lines from its own clock, from one thing that happens to the next, so that everything comes in the order
// of its time however long a frame lasts.
//
// Instants are whole microseconds, so that lengths add up exactly. Any callback may end any tween: whoever
// has called one looks at the entry again before going on. Entries that ended are used again only when
// nobody is at work in the pool.
#pragma once

#include <cstddef>
#include <limits>
#include <vector>

#include "engine/motion/tween.h"

namespace engine {

using Ticks = std::int64_t;
constexpr Ticks Forever = std::numeric_limits<Ticks>::max() / 4;
Ticks ToTicks(double seconds);

struct TweenCallbacks {
  std::function<void()> start, update, complete, kill;
};

// Where an entry is, as long as it is the same one.
struct TweenPlace {
  std::uint32_t index = 0;
  std::uint32_t generation = 0;
};

struct TweenState {
  struct Child {
    TweenPlace place;
    Ticks start = 0;
  };

  // --- what it is
  TweenAction action;
  TweenAction::Figures from{};
  std::unique_ptr<TweenCallbacks> callbacks;
  std::vector<Child> children;  // by their start, equal ones as they were put in
  Ticks delay = 0;
  Ticks duration = 0;   // of one pass
  Ticks lastStart = 0;  // of what was appended last
  int loops = 1;        // −1: endless
  LoopKind loopKind = LoopKind::Restart;
  Ease ease = Ease::OutQuad;
  float overshoot = 0;
  base::Curve curve;
  bool hasCurve = false;
  bool isSequence = false;
  bool isUnscaled = false;
  bool isRelative = false;

  // --- whom it belongs to
  TweenPlace place;
  TweenState* parent = nullptr;
  const base::Tracked* target = nullptr;
  const Node* node = nullptr;                          // of the target
  const Component* owner = nullptr;                    // whom the log names
  std::array<base::Ref<const base::Tracked>, 4> ties;  // with the end of any of them it ends
  std::size_t tieCount = 0;

  // --- how far it is
  double clock = -1;  // seconds since its first step; only of one that stands alone
  Ticks inside = 0;   // of a sequence: where its children are
  int loop = 0;       // the present pass
  bool isAlive = false;
  bool isPaused = false;
  bool hasStart = false;  // the start value is known
  bool hasBegun = false;  // in the present pass of its sequence, as is:
  bool isDone = false;

  void Tie(const base::Tracked& to);
  bool IsOrphan() const {
    for (std::size_t i = 0; i < tieCount; ++i)
      if (!ties[i]) return true;
    return false;
  }
  bool IsOver() const { return !isAlive || isDone || IsOrphan() || (parent && parent->IsOver()); }
  bool GoesBack(int pass) const { return loopKind == LoopKind::BackAndForth && pass % 2 != 0; }
  Ticks Length() const;           // of all passes
  float Bend(float way) const;    // by its ease; 0..1 of a pass
  Ticks Inside(Ticks way) const;  // the children's time, `way` ticks into the present pass
};

class Tweens::Impl {
 public:
  TweenState& Make(Ticks duration);
  TweenState* Find(TweenPlace place);
  void Step(float scaled, float unscaled);
  void Complete(TweenState& tween);
  enum class Ending { Completed, Killed, Silent };
  void End(TweenState& tween, Ending ending);

  // Those that match, oldest first, without what is inside them.
  std::vector<TweenPlace> Select(const std::function<bool(const TweenState&)>& matches);
  std::size_t CountRunning();

 private:
  struct AtWork;

  // Forward along its line, with all callbacks that it passes. False: it is over.
  bool Play(TweenState& tween, Ticks time);
  bool Begin(TweenState& tween);
  bool ReadStart(TweenState& tween);
  bool PlayValue(TweenState& tween, Ticks time);
  bool PlaySequence(TweenState& sequence, Ticks time);
  bool Advance(TweenState& sequence, Ticks to);
  void Finish(TweenState& tween);
  Ticks NextInstant(const TweenState& tween);

  // Forward or backward, without callbacks: only the values move.
  bool Show(TweenState& tween, int pass, float way);
  void Put(TweenState& tween, Ticks time);
  void PutChildren(TweenState& sequence, Ticks to);
  void Forget(TweenState& sequence);

  bool Tell(TweenState& tween, std::function<void()> TweenCallbacks::*callback, const char* hook);
  template <class Action>
  void Try(TweenState& tween, const char* hook, Action&& action) {
    try {
      action();
    } catch (...) {
      Fail(tween, hook);
    }
  }
  void Fail(TweenState& tween, const char* hook);  // inside a handler: logs, and ends all that hangs on it
  void Sweep();

  std::vector<std::unique_ptr<TweenState[]>> _chunks;  // never moved, so that references stay good
  std::vector<TweenPlace> _standing;                   // those outside of sequences, oldest first
  std::vector<std::uint32_t> _free;
  std::vector<std::uint32_t> _ended;
  int _workers = 0;
};

}  // namespace engine
