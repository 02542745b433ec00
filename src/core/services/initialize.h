// Services that become ready some time after they were started, and the errors of those who start or
// bind them wrongly.
//
//   class Configuration final : public EInitializeBase {
//     std::vector<TypeKey> Dependencies() const override { return Types<VardAppController>(); }
//     void OnInitialize() override { Fetch([this] { SetInitialized(); }); }
//   };
#pragma once

#include <stdexcept>
#include <vector>

#include "base/signal.h"
#include "core/services/type_key.h"

namespace core {

struct EMultipleInitializationException : std::logic_error {
  using logic_error::logic_error;
};
struct EMultipleInstanceException : std::logic_error {
  using logic_error::logic_error;
};
struct EMultipleContextException : std::logic_error {
  using logic_error::logic_error;
};
struct ENotInitializedException : std::logic_error {
  using logic_error::logic_error;
};

template <class... T>
std::vector<TypeKey> Types() {
  return {TypeKey::Of<T>()...};
}

class IEInitialize {
 public:
  virtual ~IEInitialize() = default;
  virtual bool IsInitialized() const = 0;
  // Called by the context that holds the service, once.
  virtual void Initialize() = 0;
  // What must be bound and ready before this service is started. A derived class adds to its base's.
  virtual std::vector<TypeKey> Dependencies() const { return {}; }

  base::Signal<IEInitialize&> Initialized;
};

// What a service does when the context that holds it ends.
class IEUnload {
 public:
  virtual ~IEUnload() = default;
  virtual bool IsUnloaded() const = 0;
  virtual void Unload() = 0;
};

class EInitializeBase : public IEInitialize {
 public:
  bool IsInitialized() const final { return _state == InitState::Initialized; }
  void Initialize() final;

 protected:
  virtual void OnInitialize() = 0;
  // Once, at once or later; also without having been started.
  void SetInitialized();

 private:
  enum class InitState { None, Started, Initialized };
  InitState _state = InitState::None;
};

}  // namespace core
