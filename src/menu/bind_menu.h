#pragma once

namespace core {
class ContextBase;
}
namespace ui {
class WindowsByRecord;
}

namespace menu {

// Creates the services of the menu and registers its windows.
void BindMenu(core::ContextBase& services, ui::WindowsByRecord& windowRegistry);

}  // namespace menu
