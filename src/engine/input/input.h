// Turns fingers and keys into events, and finds what lies under a point: the topmost target in reversed
// drawing order that no mask cuts off.
#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "base/signal.h"
#include "engine/input/pointer.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace engine {

enum class Key {
  Back,
  Enter,
  Other  // shows only that somebody is there
};

class Input {
 public:
  static constexpr int Mouse = 0;  // as a finger; all others are real ones

  explicit Input(Engine& engine);
  ~Input();

  // --- for the game
  bool WentDown(Key key) const;  // in this frame
  bool IsAnythingDown() const;   // any key, button or finger
  std::span<const Pointer* const> Pointers() const;
  bool isMultiTouch = true;
  base::Signal<> Pressed;  // anywhere, and before anything gets that press
  // Off: pointers and keys reach nobody, and a press under way ends as cancelled.
  bool IsOn() const;
  void SetOn(bool isOn);
  // Who hears the enter key: the ISubmit of that node.
  void SetFocused(Node* node);
  Node* Focused() const;

  // The topmost node that takes pointers at that place; none where there is only the board or nothing.
  Node* FindTarget(base::Vec2 pixels) const;
  // What is drawn over the middle of a node and would get its taps; none when the node can be reached.
  Node* FindCover(const Node& node) const;
  // A press that is meant for what was there before reaches nobody: the second one of a double tap, unless
  // what the first has clicked is still there, and after AwaitRest any until the player has paused.
  bool IgnoresPress(base::Vec2 pixels) const;
  // The next tap may follow at once: the last one only took something out of its way, or what stands there
  // now stands there on purpose.
  void ForgetTap();
  // Something is about to open by itself, maybe under a finger that is still busy with what it covers.
  void AwaitRest();
  // The node that an event of that kind at this target reaches: the nearest with an enabled handler.
  template <class Handler>
  static Node* FindHandler(Node* target);
  // Passes an event on to all components of one node that handle it, in order; or of every ancestor.
  //   Input::PassUp<IDrag>(node(), [&](IDrag& above) { above.OnDrag(pointer); });
  template <class Handler>
  static void Pass(Node& to, const std::function<void(Handler&)>& call);
  template <class Handler>
  static void PassUp(const Node& from, const std::function<void(Handler&)>& call);

  // --- for the window, the driver and tests: what happened since the last frame
  void Press(int finger, base::Vec2 pixels, bool isPrimary = true);
  void Move(int finger, base::Vec2 pixels);
  void Release(int finger);
  void Wheel(base::Vec2 pixels, base::Vec2 amount);
  void PressKey(Key key);
  void CancelAll();  // a lost focus: every press ends as cancelled

  void Run();  // step 1 of a frame

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

template <class Handler>
Node* Input::FindHandler(Node* target) {
  for (Node* node = target; node; node = node->Parent())
    for (const auto& component : node->Components())
      if (component->IsEnabled() && dynamic_cast<Handler*>(component.get())) return node;
  return nullptr;
}

template <class Handler>
void Input::Pass(Node& to, const std::function<void(Handler&)>& call) {
  // By index: a handler may add components.
  for (std::size_t i = 0; i < to.Components().size(); ++i)
    if (Component& component = *to.Components()[i]; component.IsEnabled())
      if (auto* handler = dynamic_cast<Handler*>(&component)) call(*handler);
}

template <class Handler>
void Input::PassUp(const Node& from, const std::function<void(Handler&)>& call) {
  for (Node* node = from.Parent(); node; node = node->Parent()) Pass<Handler>(*node, call);
}

}  // namespace engine
