// Runs actions ("links") one after another, until one of them fails or asks to stop. Currently unused.
#pragma once

#include <deque>
#include <exception>
#include <functional>
#include <string>

#include "core/scene/tasks.h"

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

  explicit Chain(engine::Engine& engine) : _tasks(engine) {}
  // Add and Start throw ChainException while the chain is running.
  void Add(std::string name, Link link, bool newThread);
  void Start(LinkCallback onLinkStart, LinkCallback onLinkSuccess, EndCallback onChainEnd);
  float Progress() const;  // the fraction of links that were started
  bool IsRunning() const { return _isRunning; }

  bool IsInterrupted = false;  // if true, no further link starts and `onChainEnd` isn't called

 private:
  struct LinkData {
    std::string name;
    Link link;
    bool newThread;
  };
  void RunNext();
  void RunOnWorkerThread(const Link& link);
  void EndLink(const std::exception_ptr& error, bool mustStopChain);
  void End(const std::exception_ptr& error);

  std::deque<LinkData> _links;
  LinkCallback _onLinkStart, _onLinkSuccess;
  EndCallback _onChainEnd;
  int _linkIndex = -1;
  std::string _linkName;
  int _linksCount = 0;
  bool _isRunning = false;
  core::Tasks _tasks;
};

}  // namespace migration
