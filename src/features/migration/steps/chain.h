// A queue that ends as soon as one of its steps ("links") fails or asks it to end. Currently unused.
#pragma once

#include "features/migration/steps/migration_queue.h"

namespace migration {

class Chain {
 public:
  using Link = std::function<void(std::function<void(std::exception_ptr error, bool interrupt)> onResult)>;
  using StepCallback = std::function<void(int index, const std::string& name)>;
  using Result = std::function<void(int index, const std::string& name, const std::exception* error)>;

  explicit Chain(engine::Engine& engine) : _engine(engine) {}
  // Add and Start throw ChainException while the chain is running.
  void Add(std::string name, Link link, bool newThread);
  void Start(StepCallback onLinkStart, StepCallback onLinkSuccess, Result onChainEnd);
  float Progress() const { return _queue ? _queue->Progress() : 1; }
  bool IsRunning() const { return _isRunning; }

  bool IsInterrupted = false;

 private:
  struct LinkData {
    std::string name;
    Link link;
    bool newThread;
  };
  void CreateQueueOfLinks();
  void RunLink(const Link& runLink, bool isOnWorker, const Action& onStepDone);
  void EndLink(const std::exception_ptr& error, bool isOnWorker, const Action& onDone);
  void End(const std::exception* error);

  static constexpr const std::exception* NoError = nullptr;
  engine::Engine& _engine;
  std::vector<LinkData> _links;
  Result _onChainEnd;
  int _linkIndex = -1;
  std::string _linkName;
  bool _isRunning = false;
  bool _mustEndAfterStep = false;  // set by the running link
  // All queues are kept because their callbacks may still be running.
  std::vector<std::unique_ptr<MigrationQueue>> _startedQueues;
  MigrationQueue* _queue = nullptr;
};

}  // namespace migration
