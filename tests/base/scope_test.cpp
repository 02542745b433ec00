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

TEST(Scope, ClearEndsSubscriptionsAndCallbacksEvenWhileTheSignalIsRaised) {
  Signal<> signal;
  Scope scope;
  std::string calls;
  scope.Listen(signal, [&] { scope.Clear(); });
  scope.Listen(signal, [&] { calls += "handler "; });
  const auto oldCallback = scope.WhileAlive([&] { calls += "old "; }, [&] { calls += "expired "; });
  oldCallback();
  signal.Invoke();
  const auto newCallback = scope.WhileAlive([&] { calls += "new"; });
  oldCallback();
  newCallback();
  EXPECT_EQ(calls, "old expired new");
  EXPECT_FALSE(signal.HasHandlers());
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
