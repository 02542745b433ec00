#include "base/scope.h"

#include <gtest/gtest.h>

#include "base/ref.h"
#include "tests/support/log_watch.h"

namespace base {
namespace {

TEST(Scope, AListenerThatThrowsIsLoggedAndTheOthersStillRun) {
  test::LogWatch log;
  Signal<int> signal;
  Scope scope;
  int heard = 0;
  scope.Listen(signal, [](int) { throw std::runtime_error("no luck"); });
  scope.Listen(signal, [&](int value) { heard = value; });
  log.Expect("scope_test.cpp");
  signal.Invoke(7);
  EXPECT_EQ(heard, 7);
  EXPECT_EQ(log.Entries().back().message, "runtime_error: no luck");
}

TEST(Scope, ClearingEndsListenersAndCallbacksEvenWithinARaise) {
  Signal<> signal;
  Scope scope;
  std::string heard;
  scope.Listen(signal, [&] { scope.Clear(); });
  scope.Listen(signal, [&] { heard += "listener "; });
  const auto before = scope.WhileAlive([&] { heard += "before "; }, [&] { heard += "otherwise "; });
  before();
  signal.Invoke();
  const auto after = scope.WhileAlive([&] { heard += "after"; });
  before();
  after();
  EXPECT_EQ(heard, "before otherwise after");
  EXPECT_FALSE(signal.HasHandlers());
}

TEST(Ref, ThrowsWhenUsedEmpty) {
  struct Thing : Tracked {
    int value = 0;
  };
  Ref<Thing> ref;
  EXPECT_THROW(ref->value = 1, std::logic_error);
  {
    Thing thing;
    ref = thing;
  }
  EXPECT_THROW((*ref).value = 1, std::logic_error);
}

}  // namespace
}  // namespace base
