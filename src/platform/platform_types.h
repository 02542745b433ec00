// Registers the components of this module, so that layouts can use them by name.
#pragma once

namespace engine {
class Types;
}

namespace platform {

void RegisterPlatformTypes(engine::Types& types);

}  // namespace platform
