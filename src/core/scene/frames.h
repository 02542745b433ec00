// Runs code in later frames for objects that aren't components:
//   once, after some time            InvokeAction, or DelayFrames if only the number of frames matters
//   in every frame                   EUpdater, ELateUpdater
//   in several steps                 CoroutineManager
//   on the main thread, from others  EnqueueOnMainThread
//
//   InvokeAction([this] { Retry(); }, 5, RealTime::Yes);
//   _fading = CoroutineManager::StartCor(Fade());
//   std::jthread([=] { EnqueueOnMainThread([=] { done(Read(path)); }); });
//
// If you capture `this`, keep the returned handle and stop the call before the object is destroyed. A
// component can pass itself as `host` instead. The call then ends together with the component.
#pragma once

#include <functional>

#include "base/signal.h"
#include "engine/motion/routine.h"

namespace engine {
class Component;
}

namespace core {

enum class RealTime { No, Yes };

// Calls `action` at the end of a frame: the current one if `frames` is 1, the next one if it is 2, and so on.
// If `frames` is 0, calls it immediately.
engine::RoutineHandle DelayFrames(std::function<void()> action, int frames,
                                  engine::Component* host = nullptr);
// Calls `action` after `delay` seconds of game time or real time. A delay of about 0 means the next frame,
// and a negative delay means immediately.
engine::RoutineHandle InvokeAction(std::function<void()> action, float delay,
                                   RealTime realTime = RealTime::No, engine::Component* host = nullptr);
// Calls `action` the next time that components are updated. If a tap handler calls this function, that is
// later in the same frame.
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

// EUpdater and ELateUpdater call an object once per frame until the returned handle is destroyed, even if the
// scene changes.
struct EUpdater {
  [[nodiscard]] static base::Subscription Add(IEUpdate& object);
};
struct ELateUpdater {
  [[nodiscard]] static base::Subscription Add(IELateUpdate& object);
};

struct CoroutineManager {
  // The routine runs until it ends or is stopped, even if the scene changes.
  static engine::RoutineHandle StartCor(engine::Routine routine);
  static void StopCor(const engine::RoutineHandle& routine) { routine.Stop(); }
};

// Can be called on any thread. Actions run on the main thread, in the order in which they were added.
void EnqueueOnMainThread(std::function<void()> action);

}  // namespace core
