// The components of this folder, by the names that layouts use.
#pragma once

namespace engine {
class Types;
}

namespace platform {

void RegisterPlatformTypes(engine::Types& types);

}  // namespace platform
