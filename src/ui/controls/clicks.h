// What a screen listens to while it takes input. Buttons click audibly, then act.
//
//   _clicks.Add(_resume, [this] { Resume(); });
//   _clicks.Clear();                             // when the screen no longer takes input
#pragma once

#include <functional>
#include <vector>

#include "base/ref.h"
#include "base/signal.h"

namespace ui {

class VardButton;

class Clicks {
 public:
  // A button that the layout leaves out is no error.
  void Add(const base::Ref<VardButton>& button, std::function<void()> onClick = {});
  void Add(base::Subscription subscription) { _all.push_back(std::move(subscription)); }
  void Clear() { _all.clear(); }

 private:
  std::vector<base::Subscription> _all;
};

}  // namespace ui
