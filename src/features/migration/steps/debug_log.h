// A log that any thread can write to. Currently unused.
#pragma once

#include <mutex>
#include <string>
#include <utility>
#include <vector>

namespace migration {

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
  // Returns the messages and deletes them.
  std::vector<LogMessage> PrintLogs() {
    const std::lock_guard guard(_lock);
    return std::exchange(_messages, {});
  }

  // Hooks for the steps of an import. They don't log anything.
  void StepStarted(int /*index*/, const std::string& /*name*/) {}
  void StepFinished(int /*index*/, const std::string& /*name*/) {}
  void StepFailed(int /*index*/, const std::string& /*name*/, const std::string& /*error*/) {}

 private:
  void Append(LogMessage message) {
    const std::lock_guard guard(_lock);
    _messages.push_back(std::move(message));
  }

  std::mutex _lock;
  std::vector<LogMessage> _messages;
};

}  // namespace migration
