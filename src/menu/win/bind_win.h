// Registers the win screen: its services, its window, and the components that its layouts use.
#pragma once

namespace core {
class ContextBase;
}
namespace engine {
class Types;
}
namespace ui {
class WindowsByRecord;
}

namespace menu {

void BindWinScreen(core::ContextBase& services, ui::WindowsByRecord& windowRegistry);
void RegisterWinTypes(engine::Types& types);

}  // namespace menu
