// Converts touches, mouse events and keys to the events in pointer.h, and finds the node at a point. This is
// the topmost node that accepts touches and isn't hidden by a mask.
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
  Other  // only shows that the player is active
};

class Input {
 public:
  static constexpr int Mouse = 0;  // the number of the mouse; other numbers are fingers

  explicit Input(Engine& engine);
  ~Input();

  // --- for the game
  bool WentDown(Key key) const;  // whether it was pressed in this frame
  bool IsAnythingDown() const;   // any key, mouse button or finger
  std::span<const Pointer* const> Pointers() const;
  bool isMultiTouch = true;
  base::Signal<> Pressed;  // raised when a press begins, before a node receives it
  // If the input is off, no node receives touches or keys, and current presses and drags are cancelled.
  bool IsOn() const;
  void SetOn(bool isOn);
  // Sets the node whose ISubmit component receives the enter key.
  void SetFocused(Node* node);
  Node* Focused() const;

  // Returns the topmost node that accepts touches at this position, or null if there is none. Nodes that
  // aren't on a canvas, such as the board, are never returned.
  Node* FindTarget(base::Vec2 pixels) const;
  // Returns the node that covers the centre of `node` and would receive its taps, or null if nothing covers
  // it.
  Node* FindCover(const Node& node) const;
  // Whether a press at this position is ignored, because it was probably meant for something that is no
  // longer there. This applies to the second tap of a double tap if the first one has replaced the content.
  // After AwaitRest, it applies to all presses until the player pauses for a moment.
  bool IgnoresPress(base::Vec2 pixels) const;
  // Accepts the next tap even if it follows immediately. Call this if the last tap only removed something
  // that was in the way, or if the new content is meant to be tapped.
  void ForgetTap();
  // Call this when something opens by itself. The player may still be busy with the content that it covers.
  void AwaitRest();
  // Returns the nearest node with an enabled component that handles this kind of event, starting with
  // `target`.
  template <class Handler>
  static Node* FindHandler(Node* target);
  // Pass calls all handlers of this kind on one node, in order. PassUp calls those of all ancestors:
  //   Input::PassUp<IDrag>(node(), [&](IDrag& above) { above.OnDrag(pointer); });
  template <class Handler>
  static void Pass(Node& to, const std::function<void(Handler&)>& call);
  template <class Handler>
  static void PassUp(const Node& from, const std::function<void(Handler&)>& call);

  // --- for the window, tools and tests: events since the last frame
  void Press(int finger, base::Vec2 pixels, bool isPrimary = true);
  void Move(int finger, base::Vec2 pixels);
  void Release(int finger);
  void Wheel(base::Vec2 pixels, base::Vec2 amount);
  void PressKey(Key key);
  void CancelAll();  // cancels all presses and drags, for example when the window loses the focus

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
  // Use an index, because a handler may add components.
  for (std::size_t i = 0; i < to.Components().size(); ++i)
    if (Component& component = *to.Components()[i]; component.IsEnabled())
      if (auto* handler = dynamic_cast<Handler*>(&component)) call(*handler);
}

template <class Handler>
void Input::PassUp(const Node& from, const std::function<void(Handler&)>& call) {
  for (Node* node = from.Parent(); node; node = node->Parent()) Pass<Handler>(*node, call);
}

}  // namespace engine
