// A queue that ends as soon as one of its steps ("links") fails or asks it to end. Currently unused.
#pragma once

#include <list>

#include "features/migration/steps/migration_queue.h"

namespace migration {

class Chain {
 public:
  using Link = std::function<void(std::function<void(std::exception_ptr error, bool interrupt)> onResult)>;
  using StepCallback = std::function<void(int index, const std::string& name)>;
  using Result = std::function<void(int index, const std::string& name, const std::exception* error)>;

  explicit Chain(engine::Engine& engine) : _engine(engine) { _queues.emplace_back(engine); }
  // Add and Start throw ChainException while the chain is running.
  void Add(std::string name, const Link& link, bool newThread);
  void Start(StepCallback onLinkStart, StepCallback onLinkSuccess, Result onChainEnd);
  float Progress() const { return _runningQueue ? _runningQueue->Progress() : 1; }
  bool IsRunning() const { return _isRunning; }

  bool IsInterrupted = false;

 private:
  void End(const std::exception* error);

  engine::Engine& _engine;
  // The last queue collects the links for the next Start. The others are kept because their callbacks may
  // still be running.
  std::list<MigrationQueue> _queues;
  MigrationQueue* _runningQueue = nullptr;
  Result _onChainEnd;
  int _linkIndex = -1;
  std::string _linkName;
  bool _isRunning = false;
  bool _mustEndAfterStep = false;  // set by the running link
};

}  // namespace migration
