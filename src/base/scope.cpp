#include "base/scope.h"

#include <string>

#include "base/runtime.h"
#include "base/type_name.h"

namespace base {

void LogCurrentException(std::string_view source) {
  try {
    throw;
  } catch (const std::exception& error) {
    Log(LogKind::Exception, source, UnqualifiedName(typeid(error)) + ": " + error.what());
  } catch (...) {
    Log(LogKind::Exception, source, "Exception: unknown");
  }
}

void LogCurrentException(const Caller& subscriber) {
  const std::string_view path = subscriber.file_name();
  LogCurrentException("Listener () (at " + std::string(path.substr(path.rfind('/') + 1)) + ":" +
                      std::to_string(subscriber.line()) + ")");
}

void Scope::Own(Subscription subscription) {
  _subscriptions.push_back(std::move(subscription));
}

// Ending a subscription may clear this scope or add subscriptions to it. Therefore, Clear() and Dispose()
// move the list out of the scope before they iterate over it.
void Scope::Clear() {
  _lifeToken.reset();
  while (HasSubscriptions())
    for (Subscription& subscription : std::exchange(_subscriptions, {})) subscription = {};
}

void Scope::Dispose() {
  _lifeToken.reset();
  while (HasSubscriptions())
    for (Subscription& subscription : std::exchange(_subscriptions, {})) subscription.Dispose();
}

std::weak_ptr<const void> Scope::LifeToken() const {
  if (!_lifeToken) _lifeToken = std::make_shared<char>();
  return _lifeToken;
}

}  // namespace base
