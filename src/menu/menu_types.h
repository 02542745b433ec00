#pragma once

namespace engine {
class Types;
}

namespace menu {

// The components that layouts find here.
void RegisterMenuTypes(engine::Types& types);

}  // namespace menu
