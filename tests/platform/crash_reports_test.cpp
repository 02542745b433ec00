#include "platform/simulated_device/crash_reports.h"

#include <gmock/gmock.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>

#include "base/programs.h"
#include "base/text.h"
#include "core/json/json_value.h"
#include "tests/core/temporary_folder.h"

namespace platform {
namespace {

using testing::HasSubstr;

void WriteToInvalidAddress() {
  int* volatile address = reinterpret_cast<int*>(8);  // a sanitizer would detect a null pointer
  *address = 1;
}

void ThrowUncaughtException() {
  throw std::runtime_error("uncaught");
}

int CallItselfEndlessly(int depth) {
  volatile int nextDepth = depth + 1;
  return nextDepth < 0 ? 0 : CallItselfEndlessly(nextDepth) + nextDepth;
}

void OverflowStack() {
  constexpr rlimit StackLimit{8'000'000, 8'000'000};  // some systems have no limit
  setrlimit(RLIMIT_STACK, &StackLimit);
  CallItselfEndlessly(0);
}

void ReceiveSignal() {
  // Without the loop, the compiler may replace the call with a jump, and this function wouldn't be in the
  // trace.
  while (true) kill(getpid(), SIGSEGV);
}

// Because of `noexcept`, an exception ends the program.
void CrashWithReport(const base::Path& path, void (*crash)()) noexcept {
  prctl(PR_SET_DUMPABLE, 0);      // don't write a core file
  std::signal(SIGSEGV, SIG_DFL);  // in case this test runs with a sanitizer
  StartWritingCrashReports(path);
  crash();
}

// Returns the names of the functions of this test program in a stack trace.
std::string FindFunctionNames(const std::string& calls) {
  const std::string program = program_invocation_short_name;
  std::vector<std::string> arguments{"-Cfe", (base::ProgramFolder() / program).string()};
  for (const std::string& call : base::Split(calls, ' '))
    if (call.starts_with(program + "+")) arguments.push_back(call.substr(program.size() + 1));
  const auto result = base::RunProgram("/usr/bin/addr2line", arguments);
  return result ? result->output : "addr2line can't be run";
}

// Google Test runs death tests first, before other tests start any threads.
TEST(CrashReportsDeathTest, ReportsTheCrashedFunctionAndEndsWithTheSameSignal) {
  struct Case {
    void (*crash)();
    int signal;
    const char* signalName;
    const char* crashedFunction;
  };
  for (const auto& [crash, signal, signalName, crashedFunction] :
       {Case{WriteToInvalidAddress, SIGSEGV, "SIGSEGV", "WriteToInvalidAddress"},
        Case{ThrowUncaughtException, SIGABRT, "SIGABRT", "ThrowUncaughtException"},
        Case{OverflowStack, SIGSEGV, "SIGSEGV", "CallItselfEndlessly"},
        Case{ReceiveSignal, SIGSEGV, "SIGSEGV", "ReceiveSignal"}}) {
    SCOPED_TRACE(crashedFunction);
    const core::TemporaryFolder folder;
    const base::Path path = folder.path / "native" / "reports.jsonl";
    EXPECT_EXIT(CrashWithReport(path, crash), testing::KilledBySignal(signal), R"("kind":"crash")");
    const auto report = core::Json::Parse(base::ReadText(path).value_or(""));
    ASSERT_TRUE(report);
    EXPECT_EQ(report->Get("signal").AsText(), signalName);
    EXPECT_THAT(FindFunctionNames(report->Get("calls").AsText().value_or("")), HasSubstr(crashedFunction));
  }
}

}  // namespace
}  // namespace platform
