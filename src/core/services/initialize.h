// The base class of services that need time to get ready, and exceptions for incorrect use.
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
  // Called once, by the service's container.
  virtual void Initialize() = 0;
  // Returns the services that must be ready before this one is started. An override must include the result
  // of its base class.
  virtual std::vector<TypeKey> Dependencies() const { return {}; }

  base::Signal<IEInitialize&> Initialized;
};

// Implemented by services that must do something when their container is unloaded.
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
  // Marks the service as ready. Call this once, in OnInitialize() or later.
  void SetInitialized();

 private:
  enum class InitState { None, Started, Initialized };
  InitState _state = InitState::None;
};

}  // namespace core
