// Routines, delayed calls and work on other threads on behalf of an object that is no component. All of it
// ends with this member, so it may capture `this`; declare it last.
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
  ~Tasks();  // waits for the background work, but nobody hears of it any more
  Tasks(const Tasks&) = delete;
  Tasks& operator=(const Tasks&) = delete;

  engine::RoutineHandle Start(engine::Routine routine);
  engine::RoutineHandle After(float gameSeconds, std::function<void()> action);

  // `work` runs on another thread, after all that was given to this object before; it takes copies only (see
  // engine::Job). `then` gets its result on the main thread, in a later frame.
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
