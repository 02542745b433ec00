// Hands the back key to the windows manager of its node.
#pragma once

#include "engine/engine.h"
#include "engine/input/input.h"
#include "ui/windows/window.h"

namespace ui {

class DefaultBackButtonListener final : public engine::Component, public IBackButtonListener {
 public:
  void OnUpdate() override {
    if (engine().GetInput().WentDown(engine::Key::Back)) Run(BackClick);
  }
};

// For a manager whose key somebody else handles.
class EmptyBackButtonListener final : public engine::Component, public IBackButtonListener {};

}  // namespace ui
