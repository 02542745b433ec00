// The pages that show the controls in all their states: layouts of the tests, not of the game.
#pragma once

#include "tests/support/ui_test.h"

namespace test {

inline engine::Node& MakePage(engine::Engine& engine, engine::Node& parent, const std::string& name) {
  const auto page = base::ReadFile(base::Path(PAGES_FOLDER) / (name + ".xml"));
  return engine::CreateLayoutFromText(engine, std::string(page->begin(), page->end()), name, &parent);
}

}  // namespace test
