// A group of services that is created as soon as the services it depends on are ready. Bind it like a single
// service; all code can then find the services in it.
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
  void Unload() final { _services.Unload(); }  // does nothing if the group hasn't been started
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
