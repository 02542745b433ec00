// A fixture with a window manager, which can open the windows that are listed in `config/windows/common`.
#pragma once

#include "tests/support/ui_test.h"
#include "ui/windows/windows_manager.h"

namespace test {

class WindowsUiTest : public UiTest {
 protected:
  explicit WindowsUiTest(const Screen& screen = TallPhone, bool isLandscape = false);

  std::unique_ptr<ui::UiSceneSettings> _common = ui::UiSceneSettings::Load(_engine, "config/windows/common");
  ui::WindowsManager& _windows;
};

}  // namespace test
