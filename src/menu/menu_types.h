#pragma once

namespace engine {
class Types;
}

namespace menu {

// Registers the components of this module, so that layouts can use them.
void RegisterMenuTypes(engine::Types& types);

}  // namespace menu
