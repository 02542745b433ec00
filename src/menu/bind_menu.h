#pragma once

namespace core {
class ContextBase;
}
namespace ui {
class WindowsByRecord;
}

namespace menu {

// What other screens ask of the menu, and its windows for those who open them by their records.
void BindMenu(core::ContextBase& services, ui::WindowsByRecord& windows);

}  // namespace menu
