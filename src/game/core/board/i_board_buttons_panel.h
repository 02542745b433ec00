// The interface through which BoardController controls the buttons next to the number pad, such as undo,
// erase and hint.
#pragma once

#include <functional>
#include <memory>

#include "game/core/level/level_meta_info.h"

namespace game {

class BoardController;

class IBoardButtonsPanel {
 public:
  virtual ~IBoardButtonsPanel() = default;
  virtual void Initialize(BoardController& controller, const std::shared_ptr<ILevelMetaInfo>& metaInfo) = 0;
  virtual void UnInitialize() = 0;
  virtual void SetSkipAutocompleteButtonCallback(std::function<void()> onSkip) = 0;
};

}  // namespace game
