// Base class for tests that show controls and windows in different states, for players with different
// devices, languages and themes. Each test creates its pages from layouts in tests/ui/pages, and fails if any
// text is cut off.
#pragma once

#include "tests/support/folders.h"
#include "tests/support/windows_test.h"

namespace test {

class PagesTest : public WindowsUiTest, public testing::WithParamInterface<Player> {
 protected:
  PagesTest() : WindowsUiTest(GetParam().screen, GetParam().isLandscape) {
    _texts.localization.SetLanguage(GetParam().language);
    _themes.SetTheme(GetParam().theme);
  }
  engine::Node& CreatePage(const std::string& name) {
    const auto page = base::ReadFile(test::CheckoutFolder() / "tests/ui/pages" / (name + ".xml"));
    engine::Node& node =
        engine::CreateLayoutFromText(_engine, std::string(page->begin(), page->end()), name, &_canvas);
    node.SetScale({_texts.localization.IsArabic() ? -1.0f : 1.0f, 1});
    node.SetAsFirstSibling();
    return node;
  }
  void CheckTextsAndSaveScreenshot(const std::string& name) {
    RunFrames(1);
    for (const auto* text : _canvas.GetAllInChildren<engine::Text>(engine::NodeFilter::OnlyActive))
      EXPECT_FALSE(text->IsCut()) << text->node().Path() << ": " << text->GetText();
    SaveScreenshot(name + "-" + GetParam().name);
  }
};

}  // namespace test
