// Runs routines, delayed calls and background work for an object that isn't a component. Make the Tasks
// object the last member of its owner. When it is destroyed, it ends everything that it runs, so routines and
// callbacks may capture `this`.
//
//   _tasks.After(30, [this] { Retry(); });
//   _tasks.InBackground([file] { return base::ReadFile(file); }, [this](auto bytes) { Show(bytes); });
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
  ~Tasks();  // waits for background work, but no longer calls `then`
  Tasks(const Tasks&) = delete;
  Tasks& operator=(const Tasks&) = delete;

  engine::RoutineHandle Start(engine::Routine routine);
  engine::RoutineHandle After(float gameSeconds, std::function<void()> action);

  // Runs `work` on another thread, after all previous work of this object. `work` may only use copies of data
  // (see engine::Job). `then` receives the result on the main thread, in a later frame.
  template <class Work, class Then>
  void InBackground(Work work, Then then) {
    const auto result = std::make_shared<std::optional<std::invoke_result_t<Work>>>();
    Run([result, work = std::move(work)] { result->emplace(work()); },
        [result, then = std::move(then)] { then(std::move(**result)); });
  }

 private:
  void Run(std::function<void()> work, std::function<void()> then);

  engine::Engine& _engine;
  std::vector<engine::RoutineHandle> _routines;
  engine::Job _lastJob;
};

}  // namespace core
