#include "base/disposable.h"

#include <stdexcept>

namespace base {

namespace {
class UndoLink final : public Subscription::Link {
 public:
  explicit UndoLink(std::function<void()> undo) : _undo(std::move(undo)) {}
  void End(bool) override { _undo(); }

 private:
  std::function<void()> _undo;
};

class HelperLink final : public Subscription::Link {
 public:
  explicit HelperLink(DisposableObject& helper) : _helper(helper) {}
  void End(bool) override { _helper.Dispose(); }

 private:
  DisposableObject& _helper;
};
}  // namespace

Subscription::Subscription(std::function<void()> undo) : _link(std::make_unique<UndoLink>(std::move(undo))) {}

void DisposableObject::Dispose() {
  _scope.Clear();
  OnDispose();
  _disposed = true;
}

void DisposableObject::AddDisposable(Subscription subscription) {
  if (!subscription) throw std::invalid_argument("disposable");
  _scope.Own(std::move(subscription));
}

void DisposableObject::AddOwned(std::unique_ptr<DisposableObject> owned) {
  if (!owned) throw std::invalid_argument("disposable");
  _scope.Own(Subscription(std::make_unique<HelperLink>(*owned)));
  _helpers.push_back(std::move(owned));
}

}  // namespace base
