// The engine: one object that begins and ends with a running game and holds everything that must be found
// from everywhere. Many may live one after another, or side by side in a test.
//
//   Engine engine({.device = DeviceProfile::Phone(), .dataFolder = dir, .isOffscreen = true});
//   RegisterTypes(engine.GetTypes());
//   engine.GetScenes().Load("Menu");
//   engine.Run();                       // or engine.Frame(), as often as a test wants
//
// A frame: 1 size, focus, pointers, keys; 2 OnStart of what is new, then OnUpdate; 3 routines that are due;
// 4 actions posted by other threads; 5 tweens and delayed calls; 6 OnLateUpdate; 7 layout; 8 drawing, only
// when something visible changed; 9 routines that wait for the end of the frame; 10 destroyed nodes are
// freed, then scenes change. Each call into the game catches what escapes, logs it with its place, ends
// that one thing and goes on.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "base/files.h"
#include "base/runtime.h"
#include "base/scope.h"
#include "engine/device/device.h"

namespace engine {

class Assets;
class Audio;
class Component;
class IColourSource;
class Input;
class LayoutSystem;
class Node;
class NodeLife;
class Preferences;
class Renderer;
class Routines;
class Scenes;
class Tweens;
class Types;
class Web;
class Window;

struct EngineSettings {
  DeviceProfile device = DeviceProfile::Phone();
  bool isLandscape = false;
  base::Path dataFolder;              // the player's folder; DIR/files is the persistent one
  base::Path assetsFolder;            // the packages that were built from assets/
  bool isOffscreen = true;            // real drawing without a window
  bool isStepped = true;              // a frame lasts exactly 1/60 s; else the system's clock rules
  std::optional<base::DateTime> now;  // where the clock begins
  std::uint64_t seed = 0;
  std::string language;  // empty: the system's
  std::string title;     // of the window
};

class Engine {
 public:
  explicit Engine(EngineSettings settings);
  ~Engine();
  Engine(const Engine&) = delete;
  Engine& operator=(const Engine&) = delete;
  static Engine& Current();  // the newest alive

  void Frame();
  void Run();   // frames until the game is closed; sleeps while nothing happens
  void Quit();  // as in the background, then OnQuit, then the end
  bool IsQuitting() const;
  // What the window, or the driver in its place, reports. In the background there are no frames.
  void SetFocus(bool hasFocus);
  void SetPaused(bool isPaused);
  base::Signal<bool> FocusChanged;  // for services; components have OnFocus and OnPause
  base::Signal<bool> PauseChanged;

  float DeltaTime() const;          // scaled, at most 0.25 s
  float UnscaledDeltaTime() const;  // at most 0.25 s
  float RealDeltaTime() const;      // as long as it took
  void SetTimeScale(float scale);
  std::uint32_t FrameNumber() const;
  double Time() const;  // scaled seconds since the start

  // From any thread: runs in step 4; what a running action posts runs in the same pass.
  void Post(std::function<void()> action);
  // After every frame's drawing: what else must happen once a frame, such as saving.
  base::Signal<> FrameEnding;

  const EngineSettings& Settings() const;
  base::Runtime& GetRuntime() const;
  Types& GetTypes() const;
  Scenes& GetScenes() const;
  Routines& GetRoutines() const;
  Tweens& GetTweens() const;
  Renderer& GetRenderer() const;
  Input& GetInput() const;
  LayoutSystem& GetLayout() const;
  NodeLife& GetLife() const;
  Device& GetDevice() const;
  Window& GetWindow() const;
  Assets& GetAssets() const;
  Preferences& GetPreferences() const;
  Audio& GetAudio() const;
  Web& GetWeb() const;

  // Where layouts find `@key`; none until the theme code gives one, then white.
  IColourSource* Colours() const;
  void SetColours(IColourSource* source);

  struct Parts;

 private:
  void RunPosted();
  void LayOut();
  std::unique_ptr<Parts> _parts;
};

// The failure barrier: runs `action`; what escapes is logged with its place ("Component.Hook () (at
// node/path:0)") and answered with false.
void ReportEscaped(const Component& component, std::string_view hook);
using base::ReportEscaped;

template <class Action>
bool Guard(const Component& component, std::string_view hook, Action&& action) {
  try {
    action();
    return true;
  } catch (...) {
    ReportEscaped(component, hook);
    return false;
  }
}

template <class Action>
bool Guard(std::string_view place, Action&& action) {
  try {
    action();
    return true;
  } catch (...) {
    ReportEscaped(place);
    return false;
  }
}

}  // namespace engine
