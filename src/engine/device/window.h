// The window that shows the screen of the simulated device, scaled to fit. It creates the drawing context and
// passes the operating system's events to the engine. If the engine draws off-screen, there is no visible
// window.
#pragma once

#include <memory>

#include "base/geometry.h"

namespace engine {

class Engine;
struct Bitmap;

class Window {
 public:
  explicit Window(Engine& engine);
  ~Window();

  void SetIcon(const Bitmap& icon);  // does nothing if no window is open

  void HandleEvents();  // called first in each frame: handles window events, touches and keys
  void Show();          // shows the finished frame
  void Wait();          // waits for an event and handles it
  bool IsInBackground() const;
  void Minimise();  // like sending the game to the background on a phone
  // The size of the window's content in physical pixels. If the game runs without a visible window, this is
  // the size of the device's screen.
  int Width() const;
  int Height() const;
  // The part of the window that shows the device's screen, in physical pixels. The origin is at the bottom
  // left.
  base::Rect PictureArea() const;

  // Makes the drawing context current. The first call creates it, which takes longer than the rest of the
  // startup. If the machine can't draw, this logs an error and returns false.
  bool MakeCurrent();

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
