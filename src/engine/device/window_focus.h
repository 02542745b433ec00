// Notifies the engine when the window loses or regains the focus, and when it is minimised or restored. A
// locked screen counts as a loss of focus.
#pragma once

#include <optional>

struct SDL_SysWMmsg;

namespace engine {

class Engine;
class PointingDevices;

class WindowFocus {
 public:
  WindowFocus(Engine& engine, PointingDevices& pointingDevices)
      : _engine(engine), _pointingDevices(pointingDevices) {}

  bool HasFocus() const { return _hasFocus; }
  bool IsMinimised() const { return _isMinimised; }
  void SetFocus(bool hasFocus);
  void SetMinimised(bool isMinimised);  // also removes the focus from a minimised window

  void DetectScreenLock(const SDL_SysWMmsg& message);
  void LoseFocusIfLocked();  // call this in each frame

 private:
  Engine& _engine;
  PointingDevices& _pointingDevices;
  bool _hasFocus = true;
  bool _isMinimised = false;
  // The time at which another program took the keyboard. That program may be a screen locker, or it may just
  // be handling a global shortcut.
  std::optional<double> _possibleLockTime;
};

}  // namespace engine
