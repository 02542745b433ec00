// The real window, or the off-screen surface: makes the drawing context, turns the system's events into the
// engine's, and shows the device's picture fitted into it.
#pragma once

#include <memory>

namespace engine {

class Engine;

class Window {
 public:
  explicit Window(Engine& engine);
  ~Window();

  void Pump();  // step 1 of a frame: size, focus, pause, pointers, keys
  void Show();  // the finished picture
  void Wait();  // until something happens
  bool IsInBackground() const;
  void Minimise();  // "send to background"; off-screen only recorded
  // Pixels of the real window, which the picture is drawn for, sharp.
  int Width() const;
  int Height() const;

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
