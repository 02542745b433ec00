// A scope for a screen's subscriptions. Buttons that are added with Add() play the click sound.
//
//   _clicks.Add(_resume, [this] { Resume(); });
//   _clicks.Clear();  // when the screen no longer takes input
#pragma once

#include <functional>

#include "base/ref.h"
#include "base/scope.h"

namespace ui {

class VardButton;

class Clicks : public base::Scope {
 public:
  // Does nothing if `button` is null, so that layouts may omit the button.
  void Add(const base::Ref<VardButton>& button, std::function<void()> onClick = {});
};

}  // namespace ui
