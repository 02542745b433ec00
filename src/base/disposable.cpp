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
}  // namespace

Subscription::Subscription(std::function<void()> undo) : _link(std::make_unique<UndoLink>(std::move(undo))) {}

void DisposableObject::Dispose() {
  for (std::size_t i = 0; i < _entries.size(); ++i) {
    Entry& entry = *_entries[i];
    entry.subscription.Dispose();
    if (entry.owned) entry.owned->Dispose();
  }
  OnDispose();
  _disposed = true;
}

void DisposableObject::AddDisposable(Subscription subscription) {
  if (!subscription) throw std::invalid_argument("disposable");
  _entries.push_back(std::make_unique<Entry>(Entry{std::move(subscription), nullptr}));
}

void DisposableObject::AddOwned(std::unique_ptr<DisposableObject> owned) {
  if (!owned) throw std::invalid_argument("disposable");
  _entries.push_back(std::make_unique<Entry>(Entry{{}, std::move(owned)}));
}

}  // namespace base
