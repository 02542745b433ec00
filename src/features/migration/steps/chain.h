// Runs actions ("links") one after another, until one of them fails or asks to stop. Currently unused.
#pragma once

#include "features/migration/steps/migration_queue.h"

namespace migration {

class Chain {
 public:
  // A link calls `onEnd` once. On a worker thread, it must do so before it returns. Instead of passing an
  // error, a link can also throw it.
  using OnLinkEnd = std::function<void(const std::exception_ptr& error, bool mustStopChain)>;
  using Link = std::function<void(const OnLinkEnd& onEnd)>;
  using LinkCallback = std::function<void(int index, const std::string& name)>;
  // Receives the last link that was started, and its error or null.
  using EndCallback =
      std::function<void(int index, const std::string& name, const std::exception_ptr& error)>;

  explicit Chain(engine::Engine& engine) : _queue(engine) {}
  // Add and Start throw ChainException while the chain is running.
  void Add(std::string name, const Link& link, bool newThread);
  void Start(const LinkCallback& onLinkStart, const LinkCallback& onLinkSuccess,
             const EndCallback& onChainEnd);
  float Progress() const { return _queue.Progress(); }
  bool IsRunning() const { return _queue.IsRunning(); }

  void Interrupt() { _queue.IsInterrupted = true; }  // has the same effect as for the queue
  bool IsInterrupted() const { return _queue.IsInterrupted; }

 private:
  MigrationQueue _queue;
  int _linkIndex = -1;
  std::string _linkName;
  std::exception_ptr _error;
  bool _mustStop = false;  // set by the running link
};

}  // namespace migration
