// Runs coroutines, delayed calls and background work for an object that isn't a component. Make this the last
// member of its owner: its destructor ends everything, so callbacks may safely capture `this`.
//
//   _tasks.CallAfter(30, [this] { Retry(); });
//   _tasks.RunInBackground([file] { return base::ReadFile(file); }, [this](auto bytes) { Show(bytes); });
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

#include "engine/motion/job.h"
#include "engine/motion/routine.h"

namespace core {

class Tasks {
 public:
  explicit Tasks(engine::Engine& engine) : _engine(engine) {}
  ~Tasks();  // waits for background work, but no longer calls `onFinished`
  Tasks(const Tasks&) = delete;
  Tasks& operator=(const Tasks&) = delete;

  engine::RoutineHandle Start(engine::Routine routine);
  engine::RoutineHandle CallAfter(float gameSeconds, std::function<void()> action);

  // Runs `work` on another thread, after any work that this object has already queued. `work` must not use
  // shared data (see engine::Job). `onFinished` receives the result on the main thread.
  template <class Work, class OnFinished>
  void RunInBackground(Work work, OnFinished onFinished) {
    const auto result = std::make_shared<std::optional<std::invoke_result_t<Work>>>();
    Run([result, work = std::move(work)] { result->emplace(work()); },
        [result, onFinished = std::move(onFinished)] { onFinished(std::move(**result)); });
  }

 private:
  void Run(std::function<void()> work, std::function<void()> onFinished);

  engine::Engine& _engine;
  std::vector<engine::RoutineHandle> _routines;
  engine::Job _lastJob;
};

}  // namespace core
