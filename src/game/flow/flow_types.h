// The components of this folder that scenes can name.
#pragma once

namespace engine {
class Types;
}

namespace game {

void RegisterFlowTypes(engine::Types& types);

}  // namespace game
