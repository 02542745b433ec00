#include "base/scope.h"

#include <string>

#include "base/runtime.h"
#include "base/type_name.h"

namespace base {

void ReportEscaped(std::string_view place) {
  try {
    throw;
  } catch (const std::exception& failure) {
    Log(LogKind::Exception, place, PlainName(typeid(failure)) + ": " + failure.what());
  } catch (...) {
    Log(LogKind::Exception, place, "Exception: unknown");
  }
}

void ReportEscaped(const Caller& subscriber) {
  const std::string_view path = subscriber.file_name();
  ReportEscaped("Listener () (at " + std::string(path.substr(path.rfind('/') + 1)) + ":" +
                std::to_string(subscriber.line()) + ")");
}

void Scope::Own(Subscription subscription) {
  _subscriptions.push_back(std::move(subscription));
}

// Ending a subscription may clear this scope or add subscriptions to it. Therefore, Clear() and Dispose()
// move the list out of the scope before they iterate over it.
void Scope::Clear() {
  _life.reset();
  while (HasSubscriptions())
    for (Subscription& each : std::exchange(_subscriptions, {})) each = {};
}

void Scope::Dispose() {
  _life.reset();
  while (HasSubscriptions())
    for (Subscription& each : std::exchange(_subscriptions, {})) each.Dispose();
}

std::weak_ptr<const void> Scope::Life() const {
  if (!_life) _life = std::make_shared<char>();
  return _life;
}

}  // namespace base
