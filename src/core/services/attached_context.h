// A group of services that is made once others are ready, and found by everybody from then on. It is bound
// like a service: the context that holds it starts it, and ends it with itself.
//
//   class EventServices final : public AttachedContext {
//     std::vector<TypeKey> Dependencies() const override { return Types<IConfigController>(); }
//     void InitContainer() override { Services().Bind(std::make_unique<EventCalendar>()); }
//   };
#pragma once

#include "core/services/project_context.h"

namespace core {

class AttachedContext : public EInitializeBase, public IEUnload {
 public:
  void Unload() final { _services.Unload(); }  // nothing before it has started
  bool IsUnloaded() const final { return _services.IsUnloaded(); }

 protected:
  virtual void InitContainer() = 0;
  ContextBase& Services() { return _services; }

 private:
  void OnInitialize() final {
    InitContainer();
    ProjectContext::GetGlobalContext().RegisterContext(_services);
    _services.Initialize();
    SetInitialized();
  }

  ContextBase _services{ProjectContext::GetGlobalContext()};
};

}  // namespace core
