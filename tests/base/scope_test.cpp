#include "base/scope.h"

#include <gtest/gtest.h>

#include "base/ref.h"
#include "tests/support/log_watch.h"

namespace base {
namespace {

TEST(Scope, LogsAnExceptionOfAHandlerAndCallsTheOthers) {
  test::LogWatch log;
  Signal<int> signal;
  Scope scope;
  int receivedValue = 0;
  scope.Listen(signal, [](int) { throw std::runtime_error("no luck"); });
  scope.Listen(signal, [&](int value) { receivedValue = value; });
  const std::string throwingFile = "scope_test.cpp";
  log.Expect(throwingFile);
  signal.Invoke(7);
  EXPECT_EQ(receivedValue, 7);
  EXPECT_EQ(log.Entries().back().message, "runtime_error: no luck");
}

TEST(Scope, ClearEndsSubscriptionsEvenWhileTheSignalIsRaised) {
  Signal<> signal;
  Scope scope;
  bool isSecondHandlerCalled = false;
  scope.Listen(signal, [&] { scope.Clear(); });
  scope.Listen(signal, [&] { isSecondHandlerCalled = true; });
  signal.Invoke();
  EXPECT_FALSE(isSecondHandlerCalled);
  EXPECT_FALSE(signal.HasHandlers());
}

TEST(Scope, ClearDisablesEarlierCallbacksButNotLaterOnes) {
  Scope scope;
  std::string lastCall;
  const auto oldCallback = scope.WhileAlive([&] { lastCall = "old"; }, [&] { lastCall = "expired"; });
  oldCallback();
  EXPECT_EQ(lastCall, "old");
  scope.Clear();
  oldCallback();
  EXPECT_EQ(lastCall, "expired");
  const auto newCallback = scope.WhileAlive([&] { lastCall = "new"; });
  newCallback();
  EXPECT_EQ(lastCall, "new");
}

TEST(Ref, ThrowsIfItsObjectIsMissingOrDestroyed) {
  struct Counter : Tracked {
    int value = 0;
  };
  Ref<Counter> ref;
  EXPECT_THROW(ref->value = 1, std::logic_error);
  {
    Counter counter;
    ref = counter;
  }
  EXPECT_THROW((*ref).value = 1, std::logic_error);
}

}  // namespace
}  // namespace base
