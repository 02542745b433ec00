// For callbacks that others keep, and may run when their owner is gone: an offer, a window, `GlobalFade`.
//
//   settings.OnClosed = _lifetime.Guard([this] { Resume(); });
#pragma once

#include <memory>
#include <utility>

namespace game {

class Lifetime {
 public:
  Lifetime() = default;
  Lifetime(const Lifetime&) = delete;
  Lifetime& operator=(const Lifetime&) = delete;

  // Runs `action` as long as the owner lives, afterwards `otherwise`, which must do without it.
  template <class Action, class Otherwise>
  auto Guard(Action action, Otherwise otherwise) const {
    return [action = std::move(action), otherwise = std::move(otherwise),
            alive = std::weak_ptr(_alive)](auto&&... arguments) {
      if (alive.expired())
        otherwise(arguments...);
      else
        action(arguments...);
    };
  }
  template <class Action>
  auto Guard(Action action) const {
    return Guard(std::move(action), [](auto&&...) {});
  }
  // Before the owner is destroyed.
  void End() { _alive.reset(); }

 private:
  std::shared_ptr<const bool> _alive = std::make_shared<bool>(true);
};

}  // namespace game
