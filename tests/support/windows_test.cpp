#include "tests/support/windows_test.h"

namespace test {

WindowsUiTest::WindowsUiTest(const Screen& screen, bool isLandscape)
    : UiTest(screen, isLandscape), _windows(_canvas.AddChild("windows").Add<ui::WindowsManager>()) {
  _windows.node().SetAnchors({{0, 0}, {1, 1}});
  _windows.Initialize({_common.get()}, _texts.project.GetInstance<ui::ILocalizationListener>());
}

}  // namespace test
