// The first thing that goes into the container: the stand-in for the native modules, and analytics and crash
// reports on top of it. `laidOver` names a script that changes the shipped one, config/native; throws
// std::runtime_error with the file and the reason when it is broken.
//
//   NativeStandIn& native = BindNativeStandIn(project.Services(), engine);
#pragma once

#include "core/services/context.h"
#include "platform/native/native_stand_in.h"

namespace platform {

NativeStandIn& BindNativeStandIn(core::ContextBase& services, engine::Engine& engine,
                                 const base::Path& laidOver = {});
NativeStandIn& BindNativeStandIn(core::ContextBase& services, engine::Engine& engine, NativeScript script);

}  // namespace platform
