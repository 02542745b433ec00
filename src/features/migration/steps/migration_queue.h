// Steps that run one after another, some on a worker thread. All that is told of them is told on the main
// one.
#pragma once

#include <atomic>
#include <deque>
#include <exception>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "core/scene/tasks.h"

namespace migration {

using Action = std::function<void()>;

// A step that fails doesn't stop the others.
class MigrationQueue {
 public:
  // Calls `onDone` once; on a worker thread before it returns.
  using Step = std::function<void(Action onDone)>;
  struct Callbacks {
    std::function<void(int index, const std::string&name)> OnStartStep, OnFinishStep;
    std::function<void(int index, const std::string& name, const std::exception&)> OnStepFail;
    Action OnResult;
  };

  explicit MigrationQueue(engine::Engine& engine) : _tasks(engine) {}
  // These two throw MigrationQueueException during a run.
  void Add(std::string name, Step step, bool newThread);
  void Start(Callbacks callbacks);
  // For a step that takes several frames; what `part` throws is the step's failure.
  void GoOnNextFrame(Action part);

  float StepProgress() const { return _stepProgress; }
  void SetStepProgress(float progress);
  float Progress() const;  // counts the running step as done, so it may pass 1
  int StepsCount() const { return _stepsCount; }
  bool IsRunning() const { return _isRunning; }

  bool IsInterrupted = false;  // no further step runs, and no result is told
  std::function<void(float)> OnProgressChanged;

 private:
  struct StepData {
    std::string name;
    Step step;
    bool newThread;
  };
  void RunNext();
  void RunPart(const Action& part);
  void EndStep(const std::exception_ptr& failure);

  std::deque<StepData> _steps;
  Callbacks _callbacks;
  std::string _stepName;
  int _stepIndex = -1;
  int _stepsCount = 0;
  std::atomic<float> _stepProgress = 0;
  bool _isRunning = false;
  core::Tasks _tasks;
};

// Ends at the first link that fails or asks for it.
class Chain {
 public:
  using Link = std::function<void(std::function<void(std::exception_ptr error, bool interrupt)> onResult)>;
  using Told = std::function<void(int index, const std::string& name)>;
  using Result = std::function<void(int index, const std::string& name, const std::exception* error)>;

  explicit Chain(engine::Engine& engine) : _engine(engine) {}
  // These two throw ChainException during a run.
  void Add(std::string name, Link link, bool newThread);
  void Start(Told onStartStep, Told onSuccessFinishStep, Result callback);
  float Progress() const { return _queue ? _queue->Progress() : 1; }
  bool IsRunning() const { return _isRunning; }

  bool IsInterrupted = false;

 private:
  struct LinkData {
    std::string name;
    Link link;
    bool newThread;
  };
  void Enqueue(LinkData link);
  void End(const std::exception* error);

  engine::Engine& _engine;
  std::vector<LinkData> _links;
  Result _callback;
  int _linkIndex = -1;
  std::string _linkName;
  bool _isRunning = false;
  bool _isLastLink = false;
  std::vector<std::unique_ptr<MigrationQueue>> _runs;  // an ended one may still be calling back
  MigrationQueue* _queue = nullptr;
};

// What steps on a worker thread leave for the main one.
class MainThreadActions {
 public:
  void Add(Action action);
  void Invoke();  // when one throws, the rest are dropped

 private:
  std::mutex _lock;
  std::vector<Action> _actions;
};

// A log that any thread may write to.
class MDebug {
 public:
  enum class ELogType { Info = 1, Warning = 2, Error = 4 };
  struct LogMessage {
    ELogType LogType;
    std::string Message;
  };
  void LogD(std::string message) { Append({ELogType::Info, std::move(message)}); }
  void LogW(std::string message) { Append({ELogType::Warning, std::move(message)}); }
  void LogE(std::string message) { Append({ELogType::Error, std::move(message)}); }
  std::vector<LogMessage> PrintLogs();  // hands them out and forgets them

 private:
  void Append(LogMessage message);
  std::mutex _lock;
  std::vector<LogMessage> _messages;
};

}  // namespace migration
