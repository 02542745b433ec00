#include "engine/device/window.h"

#include <SDL.h>

#include <algorithm>
#include <vector>

#include "base/runtime.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/input/input.h"

// Include this header last, because X11 defines macros with common names.
#include <SDL_syswm.h>

namespace engine {

namespace {
constexpr int MouseFinger = Input::Mouse;
constexpr int MirroredFinger = 1;
constexpr int FirstTouch = 2;
// Unless the player resizes it, the window covers at most this fraction of the desktop's width and height.
constexpr float MaxDesktopFraction = 0.9f;
// If another program takes the keyboard for more than this many seconds, the screen counts as locked.
constexpr double MaxShortcutSeconds = 1;

Key ToKey(SDL_Keycode code) {
  switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Enter;
    default:
      return Key::Other;
  }
}
}  // namespace

struct Window::Impl {
  explicit Impl(Engine& owner) : engine(owner) {}

  Engine& engine;
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  bool hasVideo = false;
  bool hasFailed = false;
  bool hasFocus = true;
  bool isPaused = false;
  // The time at which another program took the keyboard while the window still had the focus.
  std::optional<double> keyboardGrabTime;
  bool isMirroring = false;
  base::Vec2 fittedDeviceSize;                  // the device's size when the window was last fitted to it
  std::vector<SDL_FingerID> touches;            // the index of a touch determines its finger number
  std::vector<SDL_Event> eventsOfOtherWindows;  // for other engines in this process

  bool IsOffscreen() const { return engine.Settings().isOffscreen; }
  bool Open();
  void SetHints() const;
  bool Fail(const char* what);
  base::Vec2 FitToDesktop();
  base::Vec2 DeviceSize() const;
  void QuitIfRequested();
  void Handle(const SDL_Event& event);
  void HandleWindow(const SDL_WindowEvent& event);
  void HandleMouse(const SDL_Event& event);
  void HandleTouch(const SDL_TouchFingerEvent& event);
  void HandleSystem(const SDL_SysWMmsg& message);
  void LoseFocusIfLocked();
  void SetFocus(bool newHasFocus);
  void SetPaused(bool newIsPaused);
  base::Vec2 Size() const;
  base::Rect PictureArea() const;
  base::Vec2 ToDevice(float x, float y) const;
  base::Vec2 Mirror(base::Vec2 pixels) const;
};

bool Window::Impl::Fail(const char* what) {
  base::LogError("Window.Open", std::string(what) + ": " + SDL_GetError());
  hasFailed = true;
  return false;
}

void Window::Impl::SetHints() const {
  // Use the highest priority, because many Wayland users set the environment variable for the video driver,
  // which would take precedence over a normal hint.
  if (IsOffscreen()) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  // Let a click that brings the window to the front also count as a tap.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // With the simulated clock, there can be long pauses between frames. SDL's signal handlers would then delay
  // requests to end the program, such as SIGTERM. Without these handlers, the program ends immediately.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, engine.Settings().hasSimulatedClock ? "1" : "0");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
}

// If SDL finds no display, it silently falls back to a driver that shows nothing. This is only acceptable if
// such a driver was requested.
bool IsDriverInvisible() {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return !SDL_GetHint(SDL_HINT_VIDEODRIVER) && (driver == "offscreen" || driver == "dummy");
}

void SetGraphicsAttributes() {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

bool Window::Impl::Open() {
  if (window) return true;
  if (hasFailed) return false;
  SetHints();
  const bool isFirst = SDL_WasInit(SDL_INIT_VIDEO) == 0;
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return Fail("cannot open the display");
  hasVideo = true;
  SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
  if (IsDriverInvisible()) {
    SDL_SetError("SDL found no usable video driver");
    return Fail("cannot open the display");
  }
  SetGraphicsAttributes();
  if (isFirst) {
    // Initialise the video system and load the driver a second time, so that both stay loaded until the
    // process ends. Loading the driver takes longer than the rest of the startup, and unloading it leaks
    // memory every time.
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_GL_LoadLibrary(nullptr);
  }
  // Off-screen, frames are drawn into a texture, so the window itself can be tiny.
  const base::Vec2 size = IsOffscreen() ? base::Vec2{16, 16} : FitToDesktop();
  const Uint32 flags = IsOffscreen() ? 0u : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  window = SDL_CreateWindow(engine.Settings().title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                            base::RoundToInt(size.x), base::RoundToInt(size.y), flags | SDL_WINDOW_OPENGL);
  return window || Fail("cannot create the window");
}

// Returns the size for the window: the size of the device in its current orientation, reduced if it doesn't
// fit on the desktop.
base::Vec2 Window::Impl::FitToDesktop() {
  fittedDeviceSize = DeviceSize();
  SDL_Rect desktop{0, 0, 1280, 800};
  SDL_GetDisplayUsableBounds(window ? std::max(0, SDL_GetWindowDisplayIndex(window)) : 0, &desktop);
  const base::Vec2 fractions =
      base::Vec2{static_cast<float>(desktop.w), static_cast<float>(desktop.h)} / fittedDeviceSize;
  return fittedDeviceSize * std::min(1.0f, std::min(fractions.x, fractions.y) * MaxDesktopFraction);
}

base::Vec2 Window::Impl::DeviceSize() const {
  const Device& device = engine.GetDevice();
  return {static_cast<float>(device.Width()), static_cast<float>(device.Height())};
}

base::Vec2 Window::Impl::Size() const {
  if (!window || IsOffscreen()) return DeviceSize();
  int width = 0;
  int height = 0;
  SDL_GL_GetDrawableSize(window, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

base::Rect Window::Impl::PictureArea() const {
  const base::Vec2 device = DeviceSize();
  const base::Vec2 size = Size();
  const float scale = std::min(size.x / device.x, size.y / device.y);
  const base::Vec2 fitted{std::round(device.x * scale), std::round(device.y * scale)};
  const base::Vec2 corner = (size - fitted) * 0.5f;
  return {std::floor(corner.x), std::floor(corner.y), fitted.x, fitted.y};
}

// Converts window coordinates (origin top left) to pixels of the device (origin bottom left).
base::Vec2 Window::Impl::ToDevice(float x, float y) const {
  int width = 1;
  int height = 1;
  SDL_GetWindowSize(window, &width, &height);
  const base::Vec2 size = Size();
  const base::Rect area = PictureArea();
  const base::Vec2 pixels{x * size.x / static_cast<float>(width),
                          size.y - y * size.y / static_cast<float>(height)};
  const float scale = static_cast<float>(engine.GetDevice().Width()) / area.width;
  return (pixels - area.Min()) * scale;
}

base::Vec2 Window::Impl::Mirror(base::Vec2 pixels) const {
  return DeviceSize() - pixels;
}

void Window::Impl::SetFocus(bool newHasFocus) {
  keyboardGrabTime.reset();
  if (hasFocus == newHasFocus) return;
  hasFocus = newHasFocus;
  engine.SetFocus(newHasFocus);
}

void Window::Impl::SetPaused(bool newIsPaused) {
  if (isPaused == newIsPaused) return;
  if (newIsPaused) SetFocus(false);
  isPaused = newIsPaused;
  engine.SetPaused(newIsPaused);
}

// Off-screen, the only event that needs to be handled is a request to end the program.
void Window::Impl::QuitIfRequested() {
  if (!window || engine.Settings().hasSimulatedClock) return;
  SDL_PumpEvents();
  if (SDL_HasEvent(SDL_QUIT)) engine.Quit();
}

// Returns the id of the window that an event belongs to, or 0 if it doesn't belong to a single window.
Uint32 WindowOf(const SDL_Event& event) {
  switch (event.type) {
    case SDL_WINDOWEVENT:
      return event.window.windowID;
    case SDL_KEYDOWN:
      return event.key.windowID;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return event.button.windowID;
    case SDL_MOUSEMOTION:
      return event.motion.windowID;
    case SDL_MOUSEWHEEL:
      return event.wheel.windowID;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return event.tfinger.windowID;
    default:
      return 0;
  }
}

void Window::Impl::Handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_WINDOWEVENT:
      return HandleWindow(event.window);
    case SDL_QUIT:
      return engine.Quit();
    case SDL_KEYDOWN:
      if (!event.key.repeat) engine.GetInput().PressKey(ToKey(event.key.keysym.sym));
      return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_MOUSEMOTION:
    case SDL_MOUSEWHEEL:
      return HandleMouse(event);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return HandleTouch(event.tfinger);
    case SDL_SYSWMEVENT:
      return HandleSystem(*event.syswm.msg);
    default:
      return;
  }
}

// Detects a screen locker on X11, which takes the keyboard but not the focus. Global shortcuts do the same,
// but only for a moment, so LoseFocusIfLocked waits before it reacts.
void Window::Impl::HandleSystem(const SDL_SysWMmsg& message) {
#ifdef SDL_VIDEO_DRIVER_X11
  if (message.subsystem != SDL_SYSWM_X11) return;
  const XEvent& event = message.msg.x11.event;
  if (event.type == FocusOut && event.xfocus.mode == NotifyGrab && hasFocus)
    keyboardGrabTime = engine.GetRuntime().clock->Monotonic();
  if (event.type == FocusIn && event.xfocus.mode == NotifyUngrab) SetFocus(true);
#endif
}

void Window::Impl::LoseFocusIfLocked() {
  if (keyboardGrabTime && engine.GetRuntime().clock->Monotonic() - *keyboardGrabTime > MaxShortcutSeconds)
    SetFocus(false);
}

void Window::Impl::HandleWindow(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_LOST:
      return SetFocus(false);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      SetPaused(false);
      return SetFocus(true);
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
      return SetPaused(true);
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_SHOWN:
      return SetPaused(false);
    case SDL_WINDOWEVENT_SIZE_CHANGED:
    case SDL_WINDOWEVENT_EXPOSED:
      return engine.GetRenderer().RequestRedraw();
    case SDL_WINDOWEVENT_CLOSE:
      return engine.Quit();
    default:
      return;
  }
}

void Window::Impl::HandleMouse(const SDL_Event& event) {
  Input& input = engine.GetInput();
  if (event.type == SDL_MOUSEWHEEL)
    return input.Wheel(
        ToDevice(static_cast<float>(event.wheel.mouseX), static_cast<float>(event.wheel.mouseY)),
        {event.wheel.preciseX, event.wheel.preciseY});
  if (event.type == SDL_MOUSEMOTION) {
    const base::Vec2 pixels =
        ToDevice(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y));
    input.Move(MouseFinger, pixels);
    if (isMirroring) input.Move(MirroredFinger, Mirror(pixels));
    return;
  }
  const base::Vec2 pixels = ToDevice(static_cast<float>(event.button.x), static_cast<float>(event.button.y));
  if (event.type == SDL_MOUSEBUTTONDOWN) {
    input.Press(MouseFinger, pixels, event.button.button == SDL_BUTTON_LEFT);
    // The second finger is meant for zooming. Only press it if both fingers touch the same target. Otherwise,
    // it would tap something else.
    isMirroring =
        (SDL_GetModState() & KMOD_CTRL) != 0 && input.FindTarget(pixels) == input.FindTarget(Mirror(pixels));
    if (isMirroring) input.Press(MirroredFinger, Mirror(pixels));
    return;
  }
  input.Release(MouseFinger);
  if (isMirroring) input.Release(MirroredFinger);
  isMirroring = false;
}

void Window::Impl::HandleTouch(const SDL_TouchFingerEvent& event) {
  constexpr SDL_FingerID UnusedFinger = -1;
  int width = 0;
  int height = 0;
  SDL_GetWindowSize(window, &width, &height);
  const base::Vec2 pixels =
      ToDevice(event.x * static_cast<float>(width), event.y * static_cast<float>(height));
  auto touch =
      std::find(touches.begin(), touches.end(), event.type == SDL_FINGERDOWN ? UnusedFinger : event.fingerId);
  if (touch == touches.end()) {
    if (event.type != SDL_FINGERDOWN) return;
    touch = touches.insert(touch, UnusedFinger);
  }
  const int finger = FirstTouch + static_cast<int>(touch - touches.begin());
  if (event.type == SDL_FINGERDOWN) {
    *touch = event.fingerId;
    engine.GetInput().Press(finger, pixels);
  } else if (event.type == SDL_FINGERMOTION) {
    engine.GetInput().Move(finger, pixels);
  } else {
    *touch = UnusedFinger;
    engine.GetInput().Release(finger);
  }
}

Window::Window(Engine& engine) : _impl(std::make_unique<Impl>(engine)) {}

Window::~Window() {
  if (_impl->context) SDL_GL_DeleteContext(_impl->context);
  if (_impl->window) SDL_DestroyWindow(_impl->window);
  if (_impl->hasVideo) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::SetIcon(const Bitmap& icon) {
  if (!_impl->window) return;
  // The const_cast is safe, because SDL only reads and copies the pixels.
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(icon.rgba.data()), icon.width, icon.height,
                                         32, icon.width * 4, SDL_PIXELFORMAT_RGBA32);
  if (surface) SDL_SetWindowIcon(_impl->window, surface);
  SDL_FreeSurface(surface);
}

void Window::HandleEvents() {
  Impl& impl = *_impl;
  if (impl.IsOffscreen()) return impl.QuitIfRequested();
  if (!impl.Open()) return;
  if (impl.fittedDeviceSize != impl.DeviceSize()) {  // the device was rotated
    const base::Vec2 size = impl.FitToDesktop();
    SDL_SetWindowSize(impl.window, base::RoundToInt(size.x), base::RoundToInt(size.y));
    SDL_SetWindowPosition(impl.window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
  }
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    const Uint32 owner = WindowOf(event);
    if (owner == 0 || owner == SDL_GetWindowID(impl.window))
      impl.Handle(event);
    else if (SDL_GetWindowFromID(owner))
      impl.eventsOfOtherWindows.push_back(event);
  }
  for (SDL_Event& other : impl.eventsOfOtherWindows) SDL_PushEvent(&other);
  impl.eventsOfOtherWindows.clear();
  impl.LoseFocusIfLocked();
  // Do this after handling the events, because no further frames run while the game is minimised.
  const bool keepsScreenOn = impl.hasFocus && impl.engine.GetDevice().neverSleeps;
  keepsScreenOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Window::Show() {
  if (!_impl->IsOffscreen()) SDL_GL_SwapWindow(_impl->window);
}

void Window::Wait() {
  if (!_impl->window || _impl->IsOffscreen()) return;
  SDL_WaitEvent(nullptr);
  HandleEvents();
}

bool Window::IsInBackground() const {
  return _impl->isPaused;
}

void Window::Minimise() {
  if (_impl->window && !_impl->IsOffscreen()) SDL_MinimizeWindow(_impl->window);
}

int Window::Width() const {
  return static_cast<int>(_impl->Size().x);
}

int Window::Height() const {
  return static_cast<int>(_impl->Size().y);
}

base::Rect Window::PictureArea() const {
  return _impl->PictureArea();
}

bool Window::MakeCurrent() {
  Impl& impl = *_impl;
  if (!impl.Open()) return false;
  if (!impl.context) {
    impl.context = SDL_GL_CreateContext(impl.window);
    if (!impl.context) return impl.Fail("OpenGL ES 3 is not available");
    SDL_GL_SetSwapInterval(impl.IsOffscreen() ? 0 : 1);
  }
  return SDL_GL_GetCurrentContext() == impl.context || SDL_GL_MakeCurrent(impl.window, impl.context) == 0;
}

}  // namespace engine
