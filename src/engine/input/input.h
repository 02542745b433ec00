// Turns fingers and keys into events, and finds what lies under a point: the topmost target in reversed
// drawing order that no mask cuts off.
#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/input/pointer.h"
#include "engine/scene/node.h"

namespace engine {

enum class Key {
  Back,
  Enter,
  Tab,
  Space,
  Left,
  Right,
  Up,
  Down,
  Delete,
  Digit0,
  Digit1,
  Digit2,
  Digit3,
  Digit4,
  Digit5,
  Digit6,
  Digit7,
  Digit8,
  Digit9
};

class Input {
 public:
  explicit Input(Engine& engine);
  ~Input();

  // --- for the game
  bool WentDown(Key key) const;  // in this frame
  bool IsAnythingDown() const;   // any key, button or finger
  std::span<const Pointer* const> Pointers() const;
  int TouchCount() const;
  bool isMultiTouch = true;
  // Off: pointers and keys reach nobody, and a press under way ends as cancelled.
  bool IsOn() const;
  void SetOn(bool isOn);
  void SetFocused(Node* node);

  Node* FindTarget(base::Vec2 pixels) const;
  // The handler of that kind which an event at this target reaches.
  template <class Handler>
  static Node* FindHandler(Node* target) {
    for (Node* node = target; node; node = node->Parent())
      if (node->Get<Handler>()) return node;
    return nullptr;
  }
  // Passes an event on to all components of one node, or of every ancestor that handles it.
  template <class Handler>
  static void Pass(Node& to, const std::function<void(Handler&)>& call);

  // --- for the window, the driver and tests: what happened since the last frame
  void Press(int finger, base::Vec2 pixels, bool isPrimary = true);
  void Move(int finger, base::Vec2 pixels);
  void Release(int finger);
  void Wheel(base::Vec2 pixels, base::Vec2 amount);
  void PressKey(Key key);
  void CancelAll();

  void Run();  // step 1 of a frame

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

template <class Handler>
void Input::Pass(Node& to, const std::function<void(Handler&)>& call) {
  for (std::size_t i = 0; i < to.Components().size(); ++i)
    if (auto* handler = dynamic_cast<Handler*>(to.Components()[i].get())) call(*handler);
}

}  // namespace engine
