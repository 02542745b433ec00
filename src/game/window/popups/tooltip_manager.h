// Remembers which tooltip is open over a level. Call CanShowTooltip() before you show another one.
#pragma once

#include <utility>

#include "base/ref.h"

namespace game {

class ITooltip {
 public:
  virtual ~ITooltip() = default;
  virtual void Close() = 0;
};

class TooltipManager {
 public:
  enum class Type { None = 0, Hint = 1, FastMode = 2 };

  bool AnyTooltipShowed() const { return _activeTooltipType != Type::None; }
  bool CanShowTooltip() const { return !AnyTooltipShowed(); }
  Type ActiveType() const { return _activeTooltipType; }
  void TooltipShowed(Type type, ITooltip& tooltip) {
    _activeTooltipType = type;
    _activeTooltip = tooltip;
  }
  void TooltipClosed() {
    _activeTooltipType = Type::None;
    _activeTooltip = nullptr;
  }
  // Closes the open tooltip, if any.
  void CloseActiveTooltip() const {
    if (_activeTooltip) _activeTooltip->Close();
  }

 private:
  Type _activeTooltipType = Type::None;
  base::Ref<ITooltip> _activeTooltip;
};

}  // namespace game
