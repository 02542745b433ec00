// Bodies that are being written; each goes to its own file and leaves here.
#include "engine/audio/audio.h"
#include "engine/canvas/layout_system.h"
#include "engine/content/assets.h"
#include "engine/device/preferences.h"
#include "engine/device/window.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"
#include "engine/motion/routine.h"
#include "engine/motion/tween.h"
#include "engine/scene/layout.h"
#include "engine/web/web.h"

namespace engine {

// device
Device::Device(DeviceProfile profile, bool, std::string) : _profile(std::move(profile)) {}
int Device::Width() const {
  return _profile.width;
}
int Device::Height() const {
  return _profile.height;
}
Preferences::Preferences(base::Path file) : _file(std::move(file)) {}
bool Preferences::Flush() {
  return true;
}
void Preferences::EndFrame(double) {}

// content, audio, web
struct Assets::Impl {};
Assets::Assets(Engine&, const base::Path&) {}
Assets::~Assets() = default;
struct Audio::Impl {};
Audio::Audio(Engine&) {}
Audio::~Audio() = default;
void Audio::Step() {}
struct Web::Impl {};
Web::Web(Engine&) {}
Web::~Web() = default;
void Web::Step() {}

// drawing
struct Window::Impl {};
Window::Window(Engine&) {}
Window::~Window() = default;
void Window::Pump() {}
void Window::Wait() {}
bool Window::IsInBackground() const {
  return false;
}
struct Renderer::Impl {};
Renderer::Renderer(Engine&) {}
Renderer::~Renderer() = default;
void Renderer::MarkChanged() {}
bool Renderer::Draw() {
  return false;
}

// layout groups, input
struct LayoutSystem::Impl {};
LayoutSystem::LayoutSystem(Engine&) {}
LayoutSystem::~LayoutSystem() = default;
void LayoutSystem::Mark(Node&) {}
void LayoutSystem::Run() {}
struct Input::Impl {};
Input::Input(Engine&) {}
Input::~Input() = default;
void Input::Run() {}
void Input::CancelAll() {}

// motion, layouts
struct Tweens::Impl {};
Tweens::Tweens(Engine&) {}
Tweens::~Tweens() = default;
void Tweens::Step(float, float) {}
Tween Tweens::Add(float, TweenAction) {
  return {};
}
Tween& Tween::SetUnscaled(bool) {
  return *this;
}
Tween& Tween::LinkTo(Component&) {
  return *this;
}
Tween& Tween::OnComplete(std::function<void()>) {
  return *this;
}
struct Routines::Impl {};
Routines::Routines(Engine&) {}
Routines::~Routines() = default;
RoutineHandle Routines::Start(Routine, Component*) {
  return {};
}
void Routines::StopAll(const Component&) {}
void Routines::RunDue() {}
void Routines::RunEndOfFrame() {}
Node& CreateLayout(Engine&, std::string_view, Node* parent) {
  return *parent;
}

}  // namespace engine
