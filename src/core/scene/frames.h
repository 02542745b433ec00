// Work of later frames for objects that are no components: delayed calls, updates, routines that outlive
// scenes, and actions posted from other threads.
//
//   InvokeAction([this] { Retry(); }, 5, RealTime::Yes);
//   _fading = CoroutineManager::StartCor(Fade());
//   std::jthread([=] { EnqueueOnMainThread([=] { done(Read(path)); }); });
//
// What captures `this` must be stopped by its owner: keep the handle. A component passes itself as the host;
// then the call ends with it, and on an inactive one nothing starts.
#pragma once

#include <functional>

#include "base/signal.h"
#include "engine/motion/routine.h"

namespace engine {
class Component;
}

namespace core {

enum class RealTime { No, Yes };

// After the end of that many frames, this one included; with none, at once, before this returns.
engine::RoutineHandle DelayFrames(std::function<void()> action, int frames,
                                  engine::Component* host = nullptr);
// After seconds of game or real time. About 0 means the next frame; less than 0, at once.
engine::RoutineHandle InvokeAction(std::function<void()> action, float delay,
                                   RealTime realTime = RealTime::No, engine::Component* host = nullptr);
// With the next updates, in order: for a tap those of this frame, for an action that runs so the next one's.
void RunNextFrame(std::function<void()> action);

class IEUpdate {
 public:
  virtual ~IEUpdate() = default;
  virtual void EUpdate() = 0;
};
class IELateUpdate {
 public:
  virtual ~IELateUpdate() = default;
  virtual void ELateUpdate() = 0;
};

// Once in every frame, in the order of adding, whatever scene comes, until the handle ends. One that fails is
// logged, and the others go on.
struct EUpdater {
  [[nodiscard]] static base::Subscription Add(IEUpdate& object);
};
struct ELateUpdater {
  [[nodiscard]] static base::Subscription Add(IELateUpdate& object);
};

struct CoroutineManager {
  // Lives until it ends or is stopped, whatever scene comes.
  static engine::RoutineHandle StartCor(engine::Routine routine);
  static void StopCor(const engine::RoutineHandle& routine) { routine.Stop(); }
};

// From any thread, while the game runs: the action runs on the main thread in the next frame, in order.
void EnqueueOnMainThread(std::function<void()> action);

}  // namespace core
