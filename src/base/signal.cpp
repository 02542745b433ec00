#include "base/signal.h"

namespace base {

namespace {
class CallbackLink final : public Subscription::Link {
 public:
  explicit CallbackLink(std::function<void()> undo) : _undo(std::move(undo)) {}
  void End(bool) override { _undo(); }

 private:
  std::function<void()> _undo;
};
}  // namespace

Subscription::Subscription(std::function<void()> undo)
    : _link(std::make_unique<CallbackLink>(std::move(undo))) {}

}  // namespace base
