// The implementation of tweens and sequences, which are stored in one pool. Each of them has its own
// timeline, which consists of its delay and then all of its loops. A sequence advances the timelines of its
// children in steps. Each step ends when a child starts or ends. This way, all callbacks are called in the
// right order, however long a frame lasts.
//
// Times are whole microseconds, so that durations add up exactly. Any callback may end any tween, so check
// after each callback whether the tween is still running. Ended tweens aren't deleted while a BusyScope
// exists.
#pragma once

#include <cstddef>
#include <limits>
#include <optional>
#include <vector>

#include "engine/motion/tween.h"

namespace engine {

using Ticks = std::int64_t;
constexpr Ticks Forever = std::numeric_limits<Ticks>::max() / 4;
Ticks ToTicks(double seconds);

struct TweenCallbacks {
  std::function<void()> start, update, complete, kill;
};

// Identifies a tween. When the tween ends, its generation changes, so that old handles don't find the next
// tween at the same index.
struct TweenId {
  std::uint32_t index = 0;
  std::uint32_t generation = 0;
};

// The tweens inside a sequence.
struct ChildTweens {
  struct Child {
    TweenId id;
    Ticks start = 0;
  };
  std::vector<Child> all;  // sorted by start time; equal times keep the order in which they were added
  Ticks lastStart = 0;     // start time of the last appended child
  Ticks time = 0;          // how far the children have been advanced
};

struct TweenState {
  // --- settings
  TweenAction action;
  TweenAction::Numbers from{};
  std::unique_ptr<TweenCallbacks> callbacks;
  std::optional<ChildTweens> children;  // std::nullopt unless the tween is a sequence
  Ticks delay = 0;
  Ticks duration = 0;  // of one loop
  int loops = 1;       // −1 means endless
  LoopKind loopKind = LoopKind::Restart;
  Ease ease = Ease::OutQuad;
  float overshoot = 0;
  base::Curve curve;
  bool hasCurve = false;
  bool isUnscaled = false;
  bool isRelative = false;

  // --- target and linked objects
  TweenId id;
  TweenState* parent = nullptr;
  const base::Tracked* target = nullptr;
  // Error messages name this component or, if it is null, this node.
  const Component* componentInErrors = nullptr;
  const Node* nodeInErrors = nullptr;  // the target, or the node of the target component
  // If one of these objects is destroyed, the tween ends.
  std::array<base::Ref<const base::Tracked>, 4> linkedObjects;
  std::size_t linkCount = 0;

  // --- progress
  double clock = -1;  // seconds since the first step, −1 before it; not used inside a sequence
  int loop = 0;       // the current loop, 0-based
  bool isAlive = false;
  bool isPaused = false;
  bool hasStart = false;  // the start value is known
  // `hasBegun` and `isDone` refer to the current loop of the sequence that contains the tween.
  bool hasBegun = false;
  bool isDone = false;

  void EndWhenDestroyed(const base::Tracked& linkedObject);
  bool HasLostLink() const {
    for (std::size_t i = 0; i < linkCount; ++i)
      if (!linkedObjects[i]) return true;
    return false;
  }
  bool IsOver() const { return !isAlive || isDone || HasLostLink() || (parent && parent->IsOver()); }
  bool IsBackwardLoop(int loopIndex) const {
    return loopKind == LoopKind::BackAndForth && loopIndex % 2 != 0;
  }
  Ticks TotalDuration() const;            // of all loops, without the delay
  float ApplyEase(float progress) const;  // for a progress from 0 to 1 in one loop
  // Only for sequences. `elapsed` is the time since the start of the current loop. Returns the corresponding
  // time for the children, which also depends on the sequence's ease and on the direction of the loop.
  Ticks ToChildTime(Ticks elapsed) const;
};

class Tweens::Impl {
 public:
  TweenState& CreateTween(Ticks duration);
  TweenState* Find(TweenId id);
  void Step(float scaled, float unscaled);
  void Complete(TweenState& tween);
  enum class Ending { Completed, Killed, Silent };
  void End(TweenState& tween, Ending ending);

  // Returns the matching tweens, oldest first. Tweens inside a matching sequence are left out.
  std::vector<TweenId> FindMatching(const std::function<bool(const TweenState&)>& matches);
  std::vector<TweenId> FindByTarget(const base::Tracked& target);
  std::size_t CountRunning();

 private:
  // While a BusyScope exists, ended tweens aren't deleted, because one of their callbacks may still be
  // running.
  struct BusyScope {
    explicit BusyScope(Impl& pool) : pool(pool) { ++pool._busyScopes; }
    ~BusyScope() {
      if (pool._busyScopes == 1) pool.DeleteEnded();
      --pool._busyScopes;
    }
    Impl& pool;
  };

  // Advances a tween to `time` on its timeline, and calls the callbacks up to that time.
  void Play(TweenState& tween, Ticks time);
  void Begin(TweenState& tween);
  void PrepareStartAndTarget(TweenState& tween);
  void PlayAnimation(TweenState& tween, Ticks time);
  void PlaySequence(TweenState& sequence, Ticks time);
  void StartNextLoop(TweenState& sequence);
  struct ChildStartOrEnd {
    const ChildTweens::Child* child = nullptr;  // null if no child starts or ends
    Ticks time = 0;
  };
  ChildStartOrEnd FindNextChildStartOrEnd(const TweenState& sequence, Ticks latestTime);
  void AdvanceChildrenWithCallbacks(TweenState& sequence, Ticks to);
  void Finish(TweenState& tween);
  void CompleteSequence(TweenState& sequence);
  void SeekToEndOfLastLoop(TweenState& sequence);
  Ticks FindNextStartOrEnd(const TweenState& tween);

  // These functions move a tween forwards or backwards to a time. They only set values and don't call any
  // callbacks.
  void ApplyValue(TweenState& tween, int loopIndex, float progress);
  void SeekTo(TweenState& tween, Ticks time);
  void SeekChildrenWithoutCallbacks(TweenState& sequence, Ticks to);
  void ResetChildren(TweenState& sequence);

  void CollectMatching(TweenId id, const std::function<bool(const TweenState&)>& matches,
                       std::vector<TweenId>& found);
  void Notify(TweenState& tween, std::function<void()> TweenCallbacks::*callback, const char* callbackName);
  template <class Action>
  void RunCallback(TweenState& tween, const char* callbackName, Action&& action) {
    try {
      action();
    } catch (...) {
      EndAfterException(tween, callbackName);
    }
  }
  // Logs the current exception and ends the tween, or the outermost sequence that contains it. Call this
  // inside a `catch` block.
  void EndAfterException(TweenState& tween, const char* callbackName);
  void DeleteEnded();
  void AddChunk();
  TweenState& GetSlot(std::uint32_t index) const;
  void CollectWithChildren(TweenState& tween, std::vector<TweenState*>& tweens) const;

  std::vector<std::unique_ptr<TweenState[]>> _chunks;  // never moved, so that references stay valid
  // All tweens outside sequences, oldest first. Until the next step, also contains tweens that have ended or
  // joined a sequence.
  std::vector<TweenId> _topLevelCandidates;
  std::vector<std::uint32_t> _freeIndices;
  std::vector<std::uint32_t> _endedIndices;
  int _busyScopes = 0;
};

}  // namespace engine
