#include "platform/simulated_device/crash_reports.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <link.h>
#include <sys/stat.h>
#include <unistd.h>
#include <unwind.h>

#include <charconv>
#include <csignal>
#include <cstring>
#include <ctime>

#include "base/terms/constants.h"

namespace platform {

namespace {
// The program may also crash while it ends, so these paths are never freed.
const char* ReportFolder = nullptr;
const char* ReportPath = nullptr;
int ReportDescriptor = -1;

// The following functions run after a crash, when the heap may be damaged and locks may never be released. So
// they don't allocate memory, and only call functions that are safe in signal handlers.

void Write(std::string_view text) {
  for (const int descriptor : {ReportDescriptor, STDERR_FILENO})
    std::ignore = write(descriptor, text.data(), text.size());
}

void WriteNumber(std::uintptr_t number, int base) {
  char digits[24];
  Write({digits, std::to_chars(std::begin(digits), std::end(digits), number, base).ptr});
}

// Writes where a function was called, as an address relative to the program or library that contains it.
_Unwind_Reason_Code WriteCall(_Unwind_Context* context, void* remainingCalls) {
  int wasInterrupted = 0;
  std::uintptr_t address = _Unwind_GetIPInfo(context, &wasInterrupted);
  // A call returns to the next instruction, which may belong to another line or even another function.
  if (!wasInterrupted) --address;
  dl_find_object module{};
  if (_dl_find_object(reinterpret_cast<void*>(address), &module) != 0) return _URC_END_OF_STACK;
  const std::string_view path = module.dlfo_link_map->l_name;  // empty for the program itself
  Write(path.empty() ? program_invocation_short_name : path.substr(path.rfind('/') + 1));
  Write("+0x");
  WriteNumber(address - module.dlfo_link_map->l_addr, 16);
  Write(" ");
  return --*static_cast<int*>(remainingCalls) > 0 ? _URC_NO_REASON : _URC_END_OF_STACK;
}

// Writes each part of the report immediately, because the unwinder may crash, too. This happens if the stack
// is damaged, or if the program has called an invalid function pointer.
void WriteCrashReport(int signal) {
  std::signal(SIGPIPE, SIG_IGN);  // if stderr is a closed pipe, still complete the report in the file
  mkdir(ReportFolder, 0777);      // doesn't exist yet during the first start
  ReportDescriptor = open(ReportPath, O_WRONLY | O_APPEND | O_CREAT | O_CLOEXEC, 0666);
  Write(R"({"kind":"crash","version":")");
  Write(base::ModuleConstants::Version);
  Write(R"(","time":)");
  WriteNumber(static_cast<std::uintptr_t>(std::time(nullptr)), 10);
  Write(R"(,"signal":"SIG)");
  Write(sigabbrev_np(signal));
  Write(R"(","calls":")");
  int remainingCalls = 100;  // after a stack overflow, there may be hundreds of thousands
  _Unwind_Backtrace(WriteCall, &remainingCalls);
  Write("\"}\n");
  // SA_RESETHAND has restored the default action, which ends the program.
  raise(signal);
}
}  // namespace

void StartWritingCrashReports(const base::Path& path) {
  struct sigaction current {};
  sigaction(SIGSEGV, nullptr, &current);
  const bool isHandledBySanitizer = current.sa_handler != SIG_DFL;
  if (isHandledBySanitizer) return;
  ReportFolder = strdup(path.parent_path().c_str());
  ReportPath = strdup(path.c_str());
  // The unwinder may allocate memory when it is used for the first time.
  _Unwind_Backtrace([](_Unwind_Context*, void*) { return _URC_END_OF_STACK; }, nullptr);
  // After a stack overflow, the signal handler needs another stack. Only the main thread gets one, so a stack
  // overflow in another thread isn't reported.
  static char signalStack[64 * 1024];
  const stack_t stack{.ss_sp = signalStack, .ss_flags = 0, .ss_size = sizeof signalStack};
  sigaltstack(&stack, nullptr);
  struct sigaction action {};
  action.sa_handler = WriteCrashReport;
  action.sa_flags = SA_ONSTACK | SA_RESETHAND;
  for (const int signal : {SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL}) sigaction(signal, &action, nullptr);
}

}  // namespace platform
