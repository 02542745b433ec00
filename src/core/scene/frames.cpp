/*
 * Defers calls in two ways. One-time delays become small coroutines, which run on the host
 * component if there is one and otherwise on the engine's own routine list. Calls for the next
 * update and per-frame callbacks go through a single component on the persistent root node, which
 * is created on first use and passes the engine's update events on.
 */
#include "core/scene/frames.h"

#include "engine/engine.h"
#include "engine/scene/component.h"
#include "engine/scene/scenes.h"

namespace core {

namespace {
// Provides per-frame callbacks for objects that aren't components. Survives scene changes.
class FrameEvents final : public engine::Component {
 public:
  static FrameEvents& GetOrCreate() {
    engine::Node& root = engine::Engine::Current().GetScenes().PersistentRoot();
    auto* events = root.Get<FrameEvents>();
    return events ? *events : root.Add<FrameEvents>();
  }

  void OnUpdate() override {
    // Empties the list before running it. An action that calls RunNextFrame() again then adds to
    // the new list, which waits for the next update, and doesn't disturb this loop.
    for (const auto& action : std::exchange(nextActions, {})) engine::RunSafely("RunNextFrame", action);
    updating.Invoke();
  }
  void OnLateUpdate() override { updatingLate.Invoke(); }

  std::vector<std::function<void()>> nextActions;
  base::Signal<> updating;
  base::Signal<> updatingLate;
};

// Like Signal::Subscribe(), but exceptions from `callback` are only logged, with `origin` as their source,
// and `callback` is never called after the subscription has ended.
base::Subscription SubscribeGuarded(base::Signal<>& signal, std::string_view origin,
                                    std::function<void()> callback) {
  // `origin` is captured as a view, so its text must outlive the subscription. The callers in this
  // file pass string literals.
  auto subscription = std::make_shared<base::Subscription>(
      signal.Subscribe([origin, callback = std::move(callback)] { engine::RunSafely(origin, callback); }));
  return base::Subscription([subscription] { *subscription = {}; });
}

engine::RoutineHandle Start(engine::Routine routine, engine::Component* host) {
  return host ? host->Start(std::move(routine)) : CoroutineManager::StartCor(std::move(routine));
}

// Takes `action` by value because the coroutine still needs it after it has been suspended. With 0
// frames, the loop is skipped and nothing is awaited.
engine::Routine CallAfterFrames(std::function<void()> action, int frames) {
  for (int i = 0; i < frames; ++i) co_await engine::EndOfFrame();
  if (action) action();
}

engine::Routine CallAfterWait(std::function<void()> action, engine::Wait wait) {
  co_await wait;
  if (action) action();
}
}  // namespace

engine::RoutineHandle DelayFrames(std::function<void()> action, int frames, engine::Component* host) {
  return Start(CallAfterFrames(std::move(action), frames), host);
}

engine::RoutineHandle InvokeAction(std::function<void()> action, float delay, RealTime realTime,
                                   engine::Component* host) {
  constexpr float ShortestDelay = 0.001f;
  // Must come before the check for negative delays: -0.0005 counts as zero and waits for the next
  // frame, while -0.5 goes on to DelayFrames() with 0 frames.
  if (std::abs(delay) < ShortestDelay)
    return Start(CallAfterWait(std::move(action), engine::NextFrame()), host);
  if (delay < 0) return DelayFrames(std::move(action), 0, host);
  const engine::Wait wait = realTime == RealTime::Yes ? engine::RealSeconds(delay) : engine::Seconds(delay);
  return Start(CallAfterWait(std::move(action), wait), host);
}

void RunNextFrame(std::function<void()> action) {
  if (action) FrameEvents::GetOrCreate().nextActions.push_back(std::move(action));
}

base::Subscription EUpdater::Add(IEUpdate& object) {
  // The callback holds only a reference, so the subscription must end before `object` is
  // destroyed.
  return SubscribeGuarded(FrameEvents::GetOrCreate().updating, "EUpdater", [&object] { object.EUpdate(); });
}

base::Subscription ELateUpdater::Add(IELateUpdate& object) {
  return SubscribeGuarded(FrameEvents::GetOrCreate().updatingLate, "ELateUpdater",
                          [&object] { object.ELateUpdate(); });
}

engine::RoutineHandle CoroutineManager::StartCor(engine::Routine routine) {
  return engine::Engine::Current().GetRoutines().Start(std::move(routine), nullptr);
}

void EnqueueOnMainThread(std::function<void()> action) {
  if (action) engine::Engine::Current().Post(std::move(action));
}

}  // namespace core
